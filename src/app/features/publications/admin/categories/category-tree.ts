import type { Id } from '@core/records';
import type { PublicationCategoryRecord } from '../../publication';

/** A category as the list shows it, with its sub-categories. There are two levels. */
export interface CategoryRow {
  id: Id;
  name: string;
  description: string | null;
  slug: string;
  /** Whether visitors see the category. */
  show: boolean;
  numPublications: number;
  children: CategoryRow[];
}

export const categoryRow = (category: PublicationCategoryRecord): CategoryRow => ({
  id: category.id,
  name: category.name,
  description: category.description,
  slug: category.lastSlug,
  show: category.active,
  numPublications: category.publicationlabel?.length ?? 0,
  children: (category.publicationCategory ?? []).map(categoryRow),
});
