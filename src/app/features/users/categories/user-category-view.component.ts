/*
 * Shows one category's members in a table and lets the user add, remove, export and notify them.
 * The route's id feeds the `category` resource, `memberRows` flattens the result to one row per
 * link, and `sourceOf` hands the rows to the table. Header buttons arrive in `press` by their key,
 * while the row menu calls `unlink` directly. Adding and removing both end in `save`, which
 * reports the outcome and leaves the rows as the resource holds them.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { Component, computed, inject, Injector } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { filter, map, throwIfEmpty } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiUserCategoryService } from '@communications/api-user-category.service';
import { followingResource } from '@core/requests/following-resource';
import type { Id } from '@core/records';
import { mayNotify } from '@core/rights';
import { AuthService } from '@core/services/auth.service';
import { usePage } from '@layout/use-page';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { attempt, showSuccess } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { menuColumn } from '@shared/zaldek-table/cells/row-menu.component';
import { sourceOf } from '@shared/zaldek-table/source-of';
import type { TableConfigPrototype } from '@shared/zaldek-table/table-settings';
import { openNotificationTableDialog } from '@features/notifications/shared/open-dialogs';
import type { ButtonEvent } from '@shared/zaldek-table/header/table-buttons.component';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { emailColumn, textColumn } from '../cells/columns';
import { openUserSelectDialog } from '../shared/open-dialogs';
import { memberRows } from './user-category-row';
import type { MemberRow } from './user-category-row';

/** The members of a category and of its sub-categories. */
@Component({
  selector: 'app-user-category-view',
  imports: [LoadStateComponent, ZaldekTableComponent],
  template: `
    @if (category.hasValue()) {
      <app-zaldek-table #table [settings]="zaldekUserConfig" [source]="rows" (onButtonClicked)="press($event, table)" />
    } @else {
      <app-load-state [of]="category" />
    }
  `,
})
export default class UserCategoryViewComponent {
  private readonly apiUserCategory = inject(ApiUserCategoryService);
  private readonly authService = inject(AuthService);
  private readonly injector = inject(Injector);
  /**
   * Taken once from the route, so an instance stays with the category it was created for.
   */
  private readonly categoryId: Id = inject(ActivatedRoute).snapshot.params['categoryId'];

  protected readonly category = followingResource(['person-category'], {
    // The answer is a list, and an empty one makes `category` undefined. The filter drops that,
    // the stream ends without a value and `throwIfEmpty` turns this into a 404, so that a missing
    // category counts as a failed load and not as an empty table.
    stream: () =>
      this.apiUserCategory.searchUserCategory({ id: this.categoryId, children: true }, true).pipe(
        map(([category]) => category),
        filter(Boolean),
        throwIfEmpty(() => new HttpErrorResponse({ status: 404 })),
      ),
  });
  /**
   * A category with 2 members and a sub-category with 3 give 5 rows, and a person linked to both
   * is listed twice. Until there is a value the list is empty.
   */
  private readonly members = computed(() => (this.category.hasValue() ? memberRows(this.category.value()) : []));
  /** Outlives the loads, so that the filters stay. */
  protected readonly rows = sourceOf(this.members);

  /**
   * Each `broadcastKey` below has to match what `press` expects, because a key it does not know
   * opens the dialog for adding.
   */
  protected readonly zaldekUserConfig: TableConfigPrototype<MemberRow> = {
    title: 'users_category',
    class: 'full-height-zaldek-table',
    noDataMessage: 'no_user_found',
    showSticky: true,
    paginator: { size: 20, paginatorType: 'vertical', verticalButton: false },
    buttonsDesktop: [
      { type: 'filter' },
      { type: 'configuration' },
      { type: 'primary', icon: 'fas fa-file-export', text: 'module.user.export_users', broadcastKey: 'export' },
      {
        type: 'custom-icon',
        icon: 'fas fa-bell',
        tooltip: 'module.user.notification',
        broadcastKey: 'notify',
        condition: () => mayNotify(this.authService),
      },
      { type: 'primary', icon: 'fas fa-plus', text: 'global.common.add', broadcastKey: 'add_user' },
    ],
    columns: {
      actions: menuColumn<MemberRow>((row) => [
        { text: 'module.user.show_profile', icon: 'fas fa-user', link: ['/user', row.username] },
        {
          text: 'module.user.edit_profile',
          icon: 'fas fa-pen',
          link: ['/admin/users/edit', row.username, 'personalData'],
        },
        { text: 'module.user.remove_user', icon: 'fas fa-user-minus', danger: true, run: () => this.unlink(row) },
      ]),
      completeName: { ...textColumn('person'), stickedFront: true },
      username: textColumn('user'),
      email: emailColumn(),
      category: { ...textColumn('user_tag'), sort: false },
    },
  };

  constructor() {
    // Passed as a function so that the title can change from the general one to the category's
    // name once it has loaded.
    usePage(() => ({ title: this.category.hasValue() ? this.category.value().name : 'global.common.user-tags' }));
  }

  protected async add(): Promise<void> {
    // Hands over the people listed already, those of sub-categories included.
    const picked = await openUserSelectDialog(this.injector, { users: this.members() });
    if (!picked) return;
    // The link goes to the category of this page, not to one of its sub-categories.
    await this.save(
      this.apiUserCategory.linkUserToCategory(picked.userId, this.categoryId),
      'module.user_category.add_user',
    );
  }

  protected press(key: ButtonEvent, table: ZaldekTableComponent<MemberRow>): unknown {
    if (key === 'notify') return openNotificationTableDialog(this.injector, { table });
    return key === 'export' ? table.exportTable('users') : this.add();
  }

  /** A member who is listed through a sub-category leaves that one. */
  private async unlink({ id, completeName, category, categoryId }: MemberRow): Promise<void> {
    const question = { type: 'delete-user-from-category', user: completeName, category } as const;
    if (!(await openConfirmDialog(this.injector, question))) return;
    // Uses the ids of the row, since the page's own id would miss a link held by a sub-category.
    await this.save(this.apiUserCategory.removeUserFromCategory(id, categoryId), 'module.user_category.remove_user');
  }

  private async save(request: Observable<unknown>, done: string): Promise<void> {
    // The success message depends on the result of `attempt`, which is given the key of the error
    // message.
    if (await attempt(this.injector, request, 'module.user_category.error_general')) showSuccess(this.injector, done);
  }
}
