import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import type { ContentMenuItem, ContentPageRecord, Id, Json, NativePage } from '@core/records';
import { ApiClient, at, omitIfUnset, query } from './rest';

type MenuItemField =
  | 'db-id'
  | 'object-id'
  | 'object'
  | 'parent-id'
  | 'type'
  | 'position'
  | 'description'
  | 'title'
  | 'url'
  | 'classes'
  | 'status';

/** A menu item as the content site takes it. Values that were read go back in the form in which they came. */
export type PostedMenuItem = Record<'menu' | `menu-item-${MenuItemField}`, string | number>;

/** What the content site needs of a row to put it in its place. */
export interface OrderedMenuRow {
  id: number;
  menu: ContentMenuItem;
  children: OrderedMenuRow[];
}

/** The pages and menus of a club's content site, reached through the platform. */
@Injectable({ providedIn: 'root' })
export class ApiWordpressService extends ApiClient {
  private get languageId(): Id | undefined {
    return this.clubsService.getLanguageInUse()?.id;
  }

  private get languageCode(): string {
    return this.clubsService.getLanguageInUseCode();
  }

  getMenu(menu: string): Observable<ContentMenuItem[]> {
    return this.rest.getPublic(at`/clubs/${this.club}/menu/word${query({ menu, languageId: this.languageId })}`);
  }

  getAllPages(languageCode = this.languageCode, languageId = this.languageId): Observable<ContentPageRecord[]> {
    return this.rest.get(at`/clubs/${this.club}/pages/word${query({ languageCode, languageId })}`);
  }

  getPublicPages(languageCode = this.languageCode, languageId = this.languageId): Observable<NativePage[]> {
    const filter = query({ languageCode, languageId, native: true });
    return this.rest.get(at`/clubs/${this.club}/public_pages/word${filter}`);
  }

  /** With `pageMasterId`, creates a translation of that page. */
  createPage(
    page: Record<'title' | 'status' | 'content', string>,
    languageId: Id | null | undefined = this.languageId,
    pageMasterId: Id = '-1',
  ): Observable<{ metas: { pageMasterId: Id[] } }> {
    const body = { ...page, languageId, pageMasterId: omitIfUnset(pageMasterId) };
    return this.rest.post(at`/clubs/${this.club}/create_page/word`, body);
  }

  updatePage(page: Id, change: Partial<Record<'title' | 'status' | 'content', string>>): Observable<Json> {
    return this.rest.patch(at`/clubs/${this.club}/page/word/${page}`, change);
  }

  /** Returns the URL of the page's editor on the content site. */
  getEditPageUrl(page: Id): Observable<{ url: string }> {
    return this.rest.get(at`/clubs/${this.club}/edit_url/word/${page}`);
  }

  getPage(
    page: Id,
    languageCode = this.languageCode,
    languageId = this.languageId,
  ): Observable<{ page: NativePage; url: string }> {
    const filter = query({ languageCode, languageId, native: true });
    return this.rest.getWithoutTransferCache(at`/clubs/${this.club}/page/word/${page}${filter}`);
  }

  /** The page with exactly that id, whatever its language. */
  getPageNative(page: Id): Observable<{ page: NativePage }> {
    return this.rest.get(at`/clubs/${this.club}/page/word/native/${page}`);
  }

  deletePage(page: Id | Id[]): Observable<Json> {
    return this.batches.write(page, (batch) => this.rest.delete(at`/clubs/${this.club}/page/word/${batch}`));
  }

  /** The items of a menu by its name, or one item by its id. */
  getAdminMenu(menu: { menu: string }, languageId?: Id): Observable<ContentMenuItem[]>;
  getAdminMenu(menu: { id: Id }, languageId?: Id): Observable<ContentMenuItem>;
  getAdminMenu(menu: { menu: string } | { id: Id }, languageId = this.languageId): Observable<unknown> {
    return this.rest.search(at`/clubs/${this.club}/menu/word`, { ...menu, languageId });
  }

  /** A `menu-item-db-id` of "0" creates a new item. */
  postMenu(item: PostedMenuItem, languageId = this.languageId): Observable<Json> {
    return this.rest.post(at`/clubs/${this.club}/create_menu/word`, { ...item, languageId });
  }

  deleteMenu(item: { id: Id }): Observable<Json> {
    return this.rest.set(at`/clubs/${this.club}/delete_menu/word`, item);
  }

  /** Takes the top rows in their new order, each with its children. */
  reorderMenu(rows: OrderedMenuRow[], languageId = this.languageId): Observable<Json> {
    return this.rest.set(at`/clubs/${this.club}/reorder_menu/word${query({ languageId })}`, rows);
  }
}
