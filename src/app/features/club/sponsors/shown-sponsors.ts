import type { SponsorCategory } from '@core/records';

/** The first two categories get larger logos. */
const logoHeights = [150, 110];

export const withVisibleSponsors = (tree: readonly SponsorCategory[]): SponsorCategory[] =>
  tree.map((category) => ({ ...category, children: category.children.filter(({ visibility }) => visibility) }));

/** Returns the categories that visitors see. Sizes follow the position in the whole tree, hidden categories included. */
export const shownCategories = (tree: readonly SponsorCategory[]) =>
  withVisibleSponsors(tree)
    .map((category, position) => ({ ...category, isLarge: position === 0, logoHeight: logoHeights[position] ?? 90 }))
    .filter(({ visibility, children }) => visibility && children.length);
