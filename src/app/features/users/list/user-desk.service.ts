/*
 * Loads the settings and rows of one server-filtered user list, and runs the bulk actions chosen
 * in it. `loadSettings` joins the viewer's rights with the role and season limits of the list, and
 * the `table` resource pairs the result with a new `UserRows`, which reloads when followed records
 * change. `runOnSelected` picks a method by the action's key. Mailing, locking, removing and
 * verifying each hand a question and a saving function to `runConfirmed`, and resolve to whether
 * the action went through.
 */
import { computed, inject, Injectable, Injector } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom, forkJoin, map, of } from 'rxjs';
import { ApiClubsService } from '@communications/api-clubs.service';
import { ApiSeasonsService } from '@communications/api-seasons.service';
import { ApiTeamsService } from '@communications/api-teams.service';
import { ApiUsersService } from '@communications/api-users.service';
import { beforeSave } from '@core/requests/before-save';
import { followRecords } from '@core/requests/record-changes';
import type { UserTableRow } from '@core/records';
import { mayNotifyListed } from '@core/rights';
import { AuthService } from '@core/services/auth.service';
import { runConfirmed } from '@shared/dialogs/confirm-dialog/run-confirmed';
import { showSuccess } from '@shared/feedback/attempt';
import { withLeftOut } from '@shared/feedback/done-rows';
import type { SelectionAction } from '@shared/zaldek-table/selection-actions';
import { openCategoryAssignDialog, openRoleAssignDialog } from '../shared/open-dialogs';
import { keyErrors } from '../user-status';
import { keyRefusal } from './bulk-rules';
import { roleOptions, seasonOptions } from './filter-options';
import { roleLists } from './role-lists';
import { teamFilter } from './team-filter';
import { UserActions } from './user-actions.service';
import { UserRows } from './user-rows';
import { userTableSettings } from './user-table-settings';

type Rows = readonly UserTableRow[];

const idsOf = (rows: Rows) => rows.map(({ id }) => id);
/**
 * Children are requested tutor by tutor, so passing only the rows with this role saves requests:
 * 50 rows with two tutors cost two, not 50.
 */
const tutorsIn = (rows: Rows) =>
  idsOf(rows.filter(({ userRole }) => userRole.some(({ role_code }) => role_code === 'TUT')));
/**
 * A table row has its surnames together in one field. The dialog gets them as `lastName`, and
 * `secondSurname` is emptied so that no part is named twice.
 */
const namedIn = (rows: Rows) => rows.map((row) => ({ ...row, lastName: row.surnames, secondSurname: null }));

/** Holds the server-filtered table and carries out the actions on its rows. */
@Injectable()
export class UserDesk {
  private readonly actions = inject(UserActions);
  private readonly apiClubsService = inject(ApiClubsService);
  private readonly apiSeasonsService = inject(ApiSeasonsService);
  private readonly apiTeamsService = inject(ApiTeamsService);
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly authService = inject(AuthService);
  private readonly translate = inject(TranslateService);
  private readonly injector = inject(Injector);

  /** The tab strip creates the screen again for another list. */
  readonly tableType: string = inject(ActivatedRoute).snapshot.params['tableType'];

  /**
   * Administrators filter by the teams of the club, others by those returned for their own id.
   * `teamFilter` calls `inject`, so it has to run while the service is constructed, and this field
   * must stay below the services it uses.
   */
  private readonly teams = teamFilter(
    this.authService.isAdministrator()
      ? this.apiTeamsService.getClubTeams(undefined, undefined, 'all')
      : this.apiTeamsService.getClubTeamsByUser(this.authService.getId()),
  );

  /** Every load gives a fresh table. */
  readonly table = rxResource({
    stream: () =>
      this.loadSettings().pipe(map((settings) => ({ settings, rows: new UserRows(this.apiClubsService, 'User') }))),
  });
  /**
   * `hasValue` is asked first because `value()` throws after a failed load. Until a table is
   * there, `rows` is null and a changed record reloads nothing.
   */
  readonly rows = computed(() => (this.table.hasValue() ? this.table.value().rows : null));

  constructor() {
    // `rows()` is read when a change arrives, so the reload reaches the present table even if it
    // has been loaded anew since.
    followRecords(['person', 'person-category', 'team', 'request'], () => this.rows()?.reload());
    this.actions.serveCells();
  }

  async runOnSelected(chosen: SelectionAction<UserTableRow>): Promise<boolean> {
    const { rows, key } = chosen;
    switch (key) {
      case 'send_key':
        return this.sendKeys(chosen);
      case 'block_users':
      case 'unblock_users':
        return this.lockMany(chosen, key === 'block_users');
      case 'delete_users':
        return this.removeMany(chosen);
      case 'verify':
      case 'unverify':
        return this.verifyMany(chosen, key === 'verify');
      case 'assing_roles':
        return !!(await openRoleAssignDialog(this.injector, { users: namedIn(rows) }));
      default:
        return !!(await openCategoryAssignDialog(this.injector, { users: rows }));
    }
  }

  private async sendKeys({ rows: chosen, leftOut }: SelectionAction<UserTableRow>): Promise<boolean> {
    // Reassigned while `send` runs: first to the rows as they are now on the server, then to those
    // that may still be mailed. The steps after the confirmation rely on this final value, and
    // `chosen` stays unchanged for comparison.
    let rows = chosen;
    const question = { type: 'send-key-confirm', numUsers: chosen.length } as const;
    const send = async () => {
      // A colleague may have mailed some of them since the list was loaded.
      const [queries, page] = [{ id: idsOf(rows) }, { size: rows.length, offset: 0 }];
      rows = (await beforeSave(this.apiClubsService.getFilteredData<UserTableRow>('User', queries, page))).rows;
      rows = rows.filter((row) => !keyRefusal(row));
      // If nobody is left to mail, no request is sent.
      if (rows.length) await firstValueFrom(this.apiUsersService.sendMailRegistration({ ids: idsOf(rows) }));
    };
    if (!(await runConfirmed(this.injector, question, send, { leftOut, failed: keyErrors }))) return false;
    const message = this.translate.instant('module.user.keys_sent', { count: rows.length });
    // If 10 were chosen and 3 have since lost their claim to a key, 7 are mailed: the message says
    // 7 and this adds 3. The rows in `leftOut` are counted separately, as they came with the
    // selection.
    const late = { count: chosen.length - rows.length, why: 'module.user.left_without_key' };
    showSuccess(this.injector, withLeftOut(this.injector, withLeftOut(this.injector, message, leftOut), late));
    // Not awaited: the notes go on in the background while the action already counts as done.
    this.actions.noteMailed(idsOf(rows));
    return true;
  }

  private lockMany({ rows, leftOut }: SelectionAction<UserTableRow>, locked: boolean): Promise<boolean> {
    const type = locked ? 'lock-user-multiple' : 'unlock-user-multiple';
    const save = () => this.editAll(rows, { locked });
    const action = locked ? 'module.user.block_users' : 'module.user.unblock_users';
    const done = { rows: 'users', action };
    const question = { type, numUsers: rows.length } as const;
    // For unblocking, `locked && …` is false, and spreading false adds no field. Only blocking
    // reads the addresses of the selected tutors.
    const read = async () => ({ ...question, ...(locked && (await this.actions.addressesUsed(tutorsIn(rows)))) });
    return runConfirmed(this.injector, read, save, { done, leftOut });
  }

  private async removeMany({ rows, leftOut }: SelectionAction<UserTableRow>): Promise<boolean> {
    const question = { type: 'delete-user-multiple', numUsers: rows.length } as const;
    const validationValue = this.actions.removalWord;
    // All the selected ids count as leaving, but only the tutors among them are asked for
    // children. A child who is removed together with its tutor is thus not reported as staying
    // behind.
    const read = async () => ({
      ...question,
      ...(await this.actions.tiesOf(idsOf(rows), tutorsIn(rows))),
      validationValue,
    });
    const remove = () => this.editAll(rows, { deletedAt: true });
    if (!(await runConfirmed(this.injector, read, remove, { done: { rows: 'users', action: 'remove' }, leftOut })))
      return false;
    // Reached only after a confirmed and successful removal, so the tabs stay open otherwise.
    for (const row of rows) this.actions.closeTab(row);
    return true;
  }

  private verifyMany({ rows, leftOut }: SelectionAction<UserTableRow>, verified: boolean): Promise<boolean> {
    const type = verified ? 'verify-users' : 'unverify-users';
    // One flag applies to all the ids, so this takes a plain list, unlike `editAll`, which repeats
    // the change for each row.
    const save = () => this.apiUsersService.verifyUsers(idsOf(rows), { verified });
    const action = verified ? 'module.user.verify' : 'module.user.unverify';
    return runConfirmed(this.injector, { type, numUsers: rows.length }, save, {
      done: { rows: 'users', action },
      leftOut,
    });
  }

  /**
   * The ids go out twice, as a list and inside the changes: "4" and "9" with `{ locked: true }`
   * give the list of both and one `{ id, locked: true }` for each.
   */
  private editAll(rows: Rows, change: { locked: boolean } | { deletedAt: true }) {
    return this.apiUsersService.editUsers(
      idsOf(rows),
      rows.map(({ id }) => ({ id, ...change })),
    );
  }

  private loadSettings() {
    const { authService, teams } = this;
    const viewer = {
      id: authService.getId(),
      isAdministrator: authService.isAdministrator(),
      isCoordinator: authService.isCoordinatorClub(),
      mayNotify: mayNotifyListed(authService),
      isSuperAdmin: authService.isSuperAdmin(),
      roleIds: authService.acceptedRoleIds(),
    };
    // `tableType` must be a key of `roleLists`, since its entry is taken apart without a test. The
    // entry `full` has neither field, so that list is limited by neither role nor season.
    const { role, bySeason } = roleLists[this.tableType];
    const allRoles = this.apiUsersService.getRoles();
    // A list names its role by code, while the settings take ids, so the ids are looked up among
    // all roles. For a list without a role, `of([])` is used instead.
    const roleIds = allRoles.pipe(map((roles) => roles.filter(({ code }) => code === role).map(({ id }) => id)));
    // The first query waits for these, so nothing is loaded here that it does not need.
    return forkJoin({
      roleIds: role ? roleIds : of([]),
      shownSeason: bySeason ? this.apiSeasonsService.getSeasonToShow() : of(undefined),
    }).pipe(
      map((limits) =>
        userTableSettings({
          ...limits,
          viewer,
          tableType: this.tableType,
          // Passed as functions, so that the options of the role and season filters are not loaded
          // along with the limits that the first query waits for.
          roles: () => allRoles.pipe(map(roleOptions)),
          seasons: () => this.apiSeasonsService.getSeasons().pipe(map(seasonOptions)),
          teams,
          translate: (key) => this.translate.instant(key),
        }),
      ),
    );
  }
}
