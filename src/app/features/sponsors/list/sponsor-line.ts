import type { Sponsor, SponsorCategory } from '@core/records';

/** A category and a sponsor may have the same id, so a line's id is the path of its editor. */
export interface SponsorLine {
  id: string;
  name: string;
  category?: SponsorCategory;
  sponsor?: Sponsor;
  children?: this[];
}

export const lineOf = (category: SponsorCategory): SponsorLine => ({
  id: `category/edit/${category.id}`,
  name: category.name,
  category,
  children: category.children.map((sponsor) => ({ id: `edit/${sponsor.id}`, name: sponsor.name, sponsor })),
});

export const categoryOf = ({ category, children = [] }: SponsorLine): SponsorCategory => ({
  ...category!,
  children: children.map(({ sponsor }) => sponsor!),
});
