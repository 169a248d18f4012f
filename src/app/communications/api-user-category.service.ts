/*
 * Reads, changes and orders a club's user categories, and adds users to them or removes them. Both
 * reading methods use the same endpoint with different filters, and edits and deletions go through
 * `this.batches`. Nothing is held here, so a caller has to read again to see the effect of a
 * change.
 */
import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import type { Id, Json, UserCategory } from '@core/records';
import { ApiClient, at, query } from './rest';

/** The club's own groups of people, nested one level deep. */
@Injectable({ providedIn: 'root' })
export class ApiUserCategoryService extends ApiClient {
  getUserCategories(activeOnly = true, withChildren = false, withUsers = false): Observable<UserCategory[]> {
    // With the default arguments only `active=true` is sent, since the other two filters become
    // undefined. Turning `activeOnly` off sends the text `all`, not `false`.
    const filter = query({
      active: activeOnly ? true : 'all',
      expand: withChildren ? 'userCategory' : undefined,
      users: withUsers || undefined,
    });
    return this.rest.get(at`/clubs/${this.club}/users_categories${filter}`);
  }

  /** Returns the category as a one-element list; `children` includes its subcategories. */
  searchUserCategory(category: { id: Id; children?: boolean }, withUsers = false): Observable<UserCategory[]> {
    // The search is not limited to active categories, unlike the default of `getUserCategories`.
    const filter = query({
      active: 'all',
      id: category.id,
      users: withUsers || undefined,
      expand: category.children === true ? 'userCategory' : undefined,
    });
    return this.rest.get(at`/clubs/${this.club}/users_categories${filter}`);
  }

  createUserCategory(category: Partial<UserCategory>): Observable<UserCategory> {
    return this.rest.post(at`/clubs/${this.club}/users_categories`, category);
  }

  editUserCategory(changes: Partial<UserCategory>, categories: Id | Id[]): Observable<Json> {
    // The same `changes` go with each batch, so values that differ between categories need
    // separate calls.
    return this.batches.write(categories, (batch) =>
      this.rest.put(at`/clubs/${this.club}/users_categories/${batch}`, changes),
    );
  }

  orderUserCategories(body: { categories: { id: Id; categoryParent?: Id }[] }): Observable<Json> {
    return this.rest.put(at`/clubs/${this.club}/users_categoriesorder`, body);
  }

  deleteUserCategory(categories: Id | Id[]): Observable<Json> {
    return this.batches.write(categories, (batch) =>
      this.rest.delete(at`/clubs/${this.club}/users_categories/${batch}`),
    );
  }

  linkUserToCategory(users: Id | Id[], category: Id): Observable<Json> {
    return this.link(users, category, 'add');
  }

  removeUserFromCategory(users: Id | Id[], category: Id): Observable<Json> {
    return this.link(users, category, 'remove');
  }

  /** Unwraps a one-element list. Other values are returned unchanged, or as an empty object if missing. */
  extractPlayerFromArray<T>(answer: T | T[] | null | undefined): T | T[] | Record<string, never> {
    // `[a]` gives `a`, while `[a, b]` and `[]` stay lists, so callers still have to expect a list.
    // The single element is not checked: `[null]` gives null, not an empty object.
    if (Array.isArray(answer) && answer.length === 1) return answer[0];
    return answer ?? {};
  }

  private link(userId: Id | Id[], category: Id, process: 'add' | 'remove'): Observable<Json> {
    // One id or a whole list goes into the same `userId` field of a single request, without
    // batches. Only `process` tells adding from removing.
    return this.rest.set(at`/clubs/${this.club}/users_categories/link`, { userId, category, process });
  }
}
