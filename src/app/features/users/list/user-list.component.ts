/*
 * Shows the user table and opens a person's tab, either from a clicked row or from the "user"
 * query parameter of the address. The desk supplies settings and rows, and the template passes
 * button presses to the actions and bulk actions to the desk. A name from the address first has to
 * be looked up and given its roles, whereas a row is handed over as it is. Both ways end in
 * addUserTab.
 */
import { Component, inject, Injector } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router } from '@angular/router';
import { catchError, EMPTY, filter, map, switchMap } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import { errorKey } from '@core/requests/api-error';
import { fullNameOf } from '@core/people';
import type { UserRecord, UserTableRow } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { TeamService } from '@core/services/team.service';
import { usePage } from '@layout/use-page';
import { showFailure } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import type { CardUser } from '../card/card-user';
import { addUserTab } from '../shared/open-dialogs';
import { AddedNoticeComponent } from './added-notice.component';
import { roleLists } from './role-lists';
import { UserActions } from './user-actions.service';
import { UserDesk } from './user-desk.service';

/** The club's users, or those with one role, filtered and paged by the server. */
@Component({
  selector: 'app-user-list',
  imports: [AddedNoticeComponent, LoadStateComponent, ZaldekTableComponent],
  template: `
    <app-added-notice />
    @if (desk.table.hasValue() && !desk.table.isLoading()) {
      <app-zaldek-table
        #table
        [settings]="desk.table.value().settings"
        [source]="desk.table.value().rows"
        (onRowClicked)="openRow($event)"
        (onButtonClicked)="actions.press($event, table)"
        (onSelectAllActionClicked)="table.clearAfter(desk.runOnSelected($event))"
      />
    } @else {
      <app-load-state [of]="desk.table" />
    }
  `,
  providers: [UserDesk],
})
export class UserListComponent {
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly clubId = inject(ClubsService).getClubId();
  private readonly injector = inject(Injector);
  protected readonly actions = inject(UserActions);
  /**
   * Provided by this component, so each list gets a desk of its own that is destroyed with it.
   * UserActions comes from an outer injector.
   */
  protected readonly desk = inject(UserDesk);

  constructor() {
    usePage({ title: roleLists[this.desk.tableType].topTitle });
    const router = inject(Router);
    inject(TeamService).setUrl(router.url);
    // This has to be built in the constructor, because takeUntilDestroyed() without an argument
    // needs the injection context. The first address passes however it was reached; later ones are
    // held back during a popstate navigation. If a new name arrives while a lookup is running,
    // switchMap drops the older lookup.
    inject(ActivatedRoute)
      .queryParamMap.pipe(
        // A step back from the record leads to the same address, and is to show the list.
        filter((_, index) => !index || router.currentNavigation()?.trigger !== 'popstate'),
        map((query) => query.get('user')),
        filter(Boolean),
        switchMap((username) => this.findUser(username)),
        takeUntilDestroyed(),
      )
      .subscribe((user) => addUserTab(this.injector, user, fullNameOf({ ...user, secondSurname: null })));
  }

  protected openRow(row: UserTableRow): Promise<void> {
    return addUserTab(this.injector, row, fullNameOf({ firstName: row.firstName, lastName: row.surnames }));
  }

  /** Emits nothing if nobody has this user name. */
  private findUser(username: string) {
    // The answer is a list of which the first entry counts; an empty one gives undefined and is
    // filtered out. Errors are caught in this inner stream, so one failed lookup does not end the
    // subscription to later addresses.
    return this.apiUsersService.getPublicUserInfoNew(username, this.clubId).pipe(
      map(([user]) => user),
      filter(Boolean),
      switchMap((user) => this.withRoles(user)),
      catchError((error) => {
        showFailure(this.injector, errorKey(error, 'global.state.load_failed'));
        return EMPTY;
      }),
    );
  }

  private async withRoles(user: UserRecord): Promise<CardUser> {
    const roles = await this.apiUsersService.getUserRoles(user.id, '-1', user.username);
    // Roles PLA and TFN leave [{ role_code: 'PLA', clubId }]. The code is renamed to the field
    // that CardUser uses, and the club is the one this page was opened with.
    const held = roles.filter(({ code }) => code !== 'TFN');
    return { ...user, userRole: held.map(({ code }) => ({ role_code: code, clubId: this.clubId })) };
  }
}
