import { emailOf, fullNameOf } from '@core/people';
import type { UserCategory } from '@core/records';
import type { CategoryNode } from '@shared/ordering/categories';

export interface UserCategoryRow extends CategoryNode {
  show: boolean;
  description: string | null;
  numUsers: number;
}

const categoryRow = (category: UserCategory): UserCategoryRow => ({
  id: category.id,
  name: category.name,
  description: category.description,
  show: category.active,
  numUsers: category.userRole?.length ?? 0,
  children: (category.user_category ?? []).map(categoryRow),
});

/** The platform lists sub-categories twice: inside their parent and on their own. */
export const categoryTree = (categories: readonly UserCategory[]): UserCategoryRow[] =>
  categories.filter(({ user_category_id }) => !user_category_id).map(categoryRow);

export type MemberRow = ReturnType<typeof memberRows>[number];

/** Returns one row per link: the category's own members first, then those of each sub-category. */
export const memberRows = (viewed: UserCategory) =>
  [viewed, ...(viewed.user_category ?? [])].flatMap((category) =>
    (category.userRole ?? []).map(({ user }) => ({
      id: user.id,
      username: user.username,
      completeName: fullNameOf(user),
      email: emailOf(user),
      category: category.name,
      categoryId: category.id,
    })),
  );
