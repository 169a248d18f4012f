/*
 * Carries out what the cells and buttons of the user tables ask for, and works out the warnings
 * shown before somebody is removed or blocked. `serveCells` links cell events to the actions on
 * one user, `press` handles the buttons, and the bulk actions in `UserDesk` reuse `tiesOf`,
 * `addressesUsed` and `noteMailed`. The warnings are composed of supervised children, open
 * accounting movements and injuries, each read by a private method that may reject. The public
 * methods catch this, so a failed read shortens a warning but does not stop the action.
 */
import { inject, Injectable, Injector } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { catchError, EMPTY, firstValueFrom, from, mergeMap, toArray } from 'rxjs';
import { ApiClubsService } from '@communications/api-clubs.service';
import { ApiUsersService } from '@communications/api-users.service';
import { sumOf } from '@core/money';
import { openStatuses, settlementOf } from '@features/accounting/shared/movement-copies';
import { fullNameOf } from '@core/people';
import type { Id, TransactionRow, UserRecord, UserTableRow } from '@core/records';
import { AppService } from '@core/services/app.service';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { TeamService } from '@core/services/team.service';
import { UserService } from '@core/services/user.service';
import { Relatives } from '@features/accounting/shared/relatives.service';
import type { Settled } from '@features/accounting/shared/relatives.service';
import { GlobalVars } from '@globals/globals.variable';
import { confirmUntilKnown } from '@shared/dialogs/confirm-until-known';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { attempt, showSuccess } from '@shared/feedback/attempt';
import { attemptOnRows } from '@shared/feedback/done-rows';
import type { ButtonEvent } from '@shared/zaldek-table/header/table-buttons.component';
import type { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { openNotificationTableDialog } from '@features/notifications/shared/open-dialogs';
import { listNames } from '@shared/text/list-names';
import { whoIs } from '@shared/people/who';
import type { Known } from '@shared/people/who';
import type { HeldUser } from '../person/person';
import { sharedAddress } from '../roles/role-removal';
import { importUsersFromSheet } from '../shared/open-dialogs';
import type {} from '../user-events';
import { keyErrors, Lock } from '../user-status';
import { advancedList } from './role-lists';

type Listed = Pick<
  UserTableRow,
  'id' | 'username' | 'firstName' | 'lastName' | 'secondSurname' | 'birthdate' | 'email' | 'lockedStatus'
>;

/** The actions that both user tables offer. Each asks first, and reports its own failure. */
@Injectable({ providedIn: 'root' })
export class UserActions {
  private readonly appService = inject(AppService);
  private readonly apiClubsService = inject(ApiClubsService);
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly authService = inject(AuthService);
  private readonly clubsService = inject(ClubsService);
  private readonly globalVars = inject(GlobalVars);
  private readonly relatives = inject(Relatives);
  private readonly teamService = inject(TeamService);
  private readonly translate = inject(TranslateService);
  private readonly userService = inject(UserService);
  private readonly injector = inject(Injector);

  /** The word that confirms a removal. */
  get removalWord(): string {
    return this.translate.instant('global.common.remove');
  }

  /** Carries out what the cells of a user table ask for. Call it while the table's screen is constructed. */
  serveCells(): void {
    this.userService.subscribe('delete', ({ rowData }) => this.remove(rowData as Listed));
    this.userService.subscribe('lock', ({ rowData }) => this.toggleLock(rowData as Listed));
    this.userService.subscribe('validate', ({ rowData }) => this.noteMailed([rowData.id]));
  }

  /** A few at a time leave room for the table's queries. They outlast the page, but must not go on for another club. */
  noteMailed(users: readonly Id[]): void {
    const club = this.clubsService.getClubId();
    // The club is compared when an id's turn comes, not when the list is handed over, so ids still
    // waiting after a change of club end in `EMPTY`. Each failure is caught inside its own
    // request, because an error that reached `mergeMap` would end the notes for all the remaining
    // users.
    const note = (id: Id) =>
      this.clubsService.getClubId() === club
        ? this.apiUsersService.noteMailed(id).pipe(catchError(() => EMPTY))
        : EMPTY;
    from(users).pipe(mergeMap(note, 3)).subscribe();
  }

  private async remove(user: Listed): Promise<void> {
    const question = { type: 'delete-user', user: this.whoIs(user), validationValue: this.removalWord } as const;
    const read = () => this.tiesOf([user.id]);
    if (!(await confirmUntilKnown(this.injector, read, ({ warning }) => ({ ...question, warning })))) return;
    // A removal is an edit that sets `deletedAt`, as in the bulk removal. The tab is closed only
    // if the edit succeeded, so a failure leaves the user's open record alone.
    const removal = this.apiUsersService.editUser(user.id, { deletedAt: true });
    if (await attemptOnRows(this.injector, { rows: 'users', action: 'remove' }, 1, removal)) this.closeTab(user);
  }

  /**
   * Names the people who stay without these users as their tutor or payer, and says what stays open with them: payments and
   * injuries. What cannot be read is left out. Only administrators may read it.
   */
  async tiesOf(users: readonly Id[], tutors = users): Promise<{ warning: string }> {
    if (!this.authService.isClubAdministrator()) return { warning: '' };
    // The three reads run at once, each with its own fallback. Without these, one failure would
    // reject `Promise.all` and lose the other two answers.
    const [children, open, injuries] = await Promise.all([
      this.supervisedBy(tutors, users).catch(() => []),
      this.openMovementsOf(users).catch(() => []),
      this.injuriesOf(users).catch(() => 0),
    ]);
    // Whoever leaves as well is not named as left behind. If users "5" and "6" are removed and "5"
    // pays for "6" and "7", only "7" is named.
    const left = new Set<unknown>(users);
    const paidForNames = open
      .filter((row) => left.has(row.payUser_id) && row.user_id && !left.has(row.user_id))
      .map((row) => fullNameOf({ firstName: row.user_firstName, lastName: row.user_lastName }));
    const [supervised, paidFor] = [children.map((child) => this.whoIs(child)), paidForNames].map((names) =>
      listNames(this.translate, names),
    );
    // Becomes the number of movements followed by their amounts in brackets. Without open
    // movements it is 0, and `filter(Boolean)` drops the line, as it does for 0 injuries.
    const number = open.length && `${open.length} (${this.amountsOf(open)})`;
    const lines = [
      supervised && `${this.translate.instant('global.roles.TUTof')}: ${supervised}.`,
      ...(await this.addressesUsedBy(children, tutors)),
      paidFor && `${this.translate.instant('module.user.pays_for', { names: paidFor })}.`,
      number && `${this.translate.instant('module.user.stays_owed', { number })}.`,
      injuries && `${this.translate.instant('module.user.keeps_injuries', { number: injuries })}.`,
    ];
    return { warning: lines.filter(Boolean).join(' ') };
  }

  /** Returns a warning for each child whose account has the address of a tutor who is about to be blocked. */
  async addressesUsed(tutors: readonly Id[]): Promise<{ warning: string }> {
    if (!this.authService.isClubAdministrator()) return { warning: '' };
    // The tutors are passed as the leaving users too, so a child is skipped only if it is among
    // `tutors` itself.
    const children = await this.supervisedBy(tutors, tutors).catch(() => []);
    return { warning: (await this.addressesUsedBy(children, tutors)).join(' ') };
  }

  private async addressesUsedBy(children: readonly UserRecord[], tutors: readonly Id[]): Promise<string[]> {
    if (!children.length) return [];
    // Both sides are read in one request and separated again below by whether their id is in
    // `tutors`.
    const ids = [...tutors, ...children.map(({ id }) => id)];
    const people = await firstValueFrom(this.apiUsersService.getClubUsersById(ids)).catch(() => []);
    // The first list takes the people whose membership in `tutors` is `true`, the second those for
    // whom it is `false`. The order of the two values must match that of the names.
    const [parents, others] = [true, false].map((is) => people.filter(({ id }) => tutors.includes(id) === is));
    // Compares each child with each tutor, whoever supervises whom: two tutors and three children
    // make six comparisons. Pairs that share no address are dropped in the next step, where
    // `flatMap` flattens their empty arrays away.
    const shared = others.flatMap((child) => parents.map((parent) => sharedAddress(parent, child)));
    return shared.flatMap((found) => (found ? this.translate.instant(found.text, found.values) : []));
  }

  /** Tells what somebody keeps who is about to lose a child: the address of the child's account, and what they pay. */
  async keptByTutor(tutor: UserRecord, child: HeldUser) {
    // The address is compared from the two records at hand, whatever the viewer's rights. The
    // charges have to be requested, and are looked up for administrators only.
    const shared = sharedAddress(tutor, child);
    const lines = [
      shared && this.translate.instant(shared.text, shared.values),
      await this.chargesPaidBy(tutor.id, child),
    ];
    return { shared, warning: lines.filter(Boolean).join(' ') };
  }

  private async chargesPaidBy(tutor: Id, child: HeldUser): Promise<string> {
    if (!this.authService.isClubAdministrator()) return '';
    const open = await this.openMovementsOf([child.id]).catch(() => []);
    // The movements were searched by user and by payer, so those that the child pays for somebody
    // else came back as well. Only the child's own ones that this tutor pays are kept.
    const paid = open.filter((row) => row.payUser_id === tutor && row.user_id === child.id);
    const names = `${fullNameOf(child)} (${this.amountsOf(paid)})`;
    return paid.length ? `${this.translate.instant('module.user.pays_for', { names })}.` : '';
  }

  private whoIs(person: Known): string {
    return whoIs(this.injector, person);
  }

  private async supervisedBy(tutors: readonly Id[], leaving: readonly Id[]): Promise<UserRecord[]> {
    // At most four requests run at a time. `toArray` emits one list when all have ended, and an
    // empty one if there are no tutors; without it, `firstValueFrom` would take only the first
    // answer and reject when there is none. One failed request rejects the whole method, which is
    // why its callers catch.
    const children = from(tutors).pipe(
      mergeMap((id) => this.apiUsersService.getSupervisedUsers(id), 4),
      toArray(),
    );
    const left = new Set(leaving);
    return (await firstValueFrom(children)).flat().filter(({ id }) => !left.has(id));
  }

  /** Returns what concerns these people or is to be paid by them, and is still owed: pending, returned or failed. */
  private async openMovementsOf(users: readonly Id[]): Promise<Settled[]> {
    // Without the accounting module nothing is requested, and the callers see no open movements.
    if (!this.clubsService.hasActiveModule('accounting')) return [];
    // One query finds the movements that concern these people, the other those that they pay. The
    // two run side by side, and a failure of either rejects the method.
    const found = await Promise.all(
      ['userId', 'payUserId'].map((name) => {
        const queries = { [name]: [...users], paymentStatus: [...openStatuses] };
        return firstValueFrom(this.apiClubsService.getExportData<TransactionRow>('Transactions', queries));
      }),
    );
    // Somebody who pays their own movement gets it back from both queries. Keyed by its id it
    // stays once in the map, so it is not counted or summed twice.
    const rows = new Map(found.flatMap((answer) => answer.rows ?? []).map((row) => [row.id, row]));
    // The amounts are known only after `settle`, so this filter has to follow it. A movement whose
    // status matched but whose settlement comes to 0 is dropped.
    return (await this.relatives.settle([...rows.values()])).filter((row) => settlementOf(row).amount);
  }

  /** What is owed to the club, and what the club owes. */
  private amountsOf(movements: readonly Settled[]): string {
    // The two directions are summed apart so that they do not cancel each other out: 50, 30 and
    // -20 give 80 and -20, not 60. A direction without movements is left out of the text.
    const amounts = movements.map((row) => settlementOf(row).amount);
    return [amounts.filter((amount) => amount > 0), amounts.filter((amount) => amount < 0)]
      .filter((some) => some.length)
      .map((some) => this.globalVars.getFormattedStringMoney(sumOf(some)))
      .join(', ');
  }

  private async injuriesOf(users: readonly Id[]): Promise<number> {
    if (!this.clubsService.hasActiveModule('injuries')) return 0;
    // Only `count` is used, so a page of one row is enough.
    const injuries = this.apiClubsService.getFilteredData('Injury', { userId: [...users] }, { size: 1, offset: 0 });
    return (await firstValueFrom(injuries)).count;
  }

  /** Closes the open tab of a removed user, if there is one. */
  closeTab({ username }: Pick<Listed, 'username'>): void {
    // The user is named by `username` here, while the requests in this class use `id`.
    this.appService.broadcast('recordDeleted', { type: 'user', id: username });
  }

  private async toggleLock(user: Listed): Promise<void> {
    // This is the state to set, not the present one. Only an account locked by the club is
    // unlocked; every other status leads to locking.
    const locked = user.lockedStatus !== Lock.byClub;
    const type = locked ? 'lock-user' : 'unlock-user';
    // Only blocking needs the warning about shared addresses. For unblocking, the empty object
    // adds nothing to the question.
    const ties = locked ? await this.addressesUsed([user.id]) : {};
    if (!(await openConfirmDialog(this.injector, { type, user: this.whoIs(user), ...ties }))) return;
    const action = locked ? 'module.user.deactivate_user' : 'module.user.activate_user';
    await attemptOnRows(
      this.injector,
      { rows: 'users', action },
      1,
      this.apiUsersService.editUser(user.id, { locked }),
    );
  }

  /** Carries out what a button above one of the tables stands for. */
  async press<Row extends { id: Id }>(key: ButtonEvent, table: ZaldekTableComponent<Row>): Promise<unknown> {
    // A key without a case of its own is taken for an "add_" or "link_" key and leads to one of
    // the pages that add users. A button that does something else therefore needs a case before
    // `default`.
    switch (key) {
      case 'export':
        return table.exportTable('users');
      case 'import':
        return (await importUsersFromSheet(this.injector)) > 0;
      case 'notify':
        return openNotificationTableDialog(this.injector, { table });
      case 'send_key_all':
        return this.sendKeyAll();
      case 'go_to_advanced':
        return this.globalVars.navigate(['/admin/users/database', advancedList]);
      case 'go_to_simplified':
        return this.globalVars.navigate('/admin/users/database/full');
      default:
        return this.goToAddPage(key as string);
    }
  }

  private async sendKeyAll(): Promise<void> {
    if (!(await openConfirmDialog(this.injector, { type: 'send-key-all' }))) return;
    // The notice of success depends on this result, so it appears neither after a refusal nor
    // after a failed request.
    if (!(await attempt(this.injector, this.apiClubsService.sendKeyAll(), keyErrors))) return;
    showSuccess(this.injector, 'module.user.keys_sent_all');
  }

  /** Takes a button's key: "add_players" leads to the page that creates players, "link_players" to existing users. */
  private goToAddPage(key: string): Promise<boolean> {
    // The part after the underscore becomes the URL fragment: "link_coaches" opens the page for
    // existing users with `coaches`. A group must not contain an underscore itself, or the rest of
    // its name would be lost.
    const [action, fragment] = key.split('_');
    if (action === 'link') this.teamService.setTeamId('-1');
    return this.globalVars.navigate(action === 'link' ? '/admin/users/add/user' : '/admin/users/add/new', { fragment });
  }
}
