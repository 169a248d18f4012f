/*
 * Gathers a person's record, roles, seasons and attendance, and derives from them what the
 * template shows. The record and roles are requested for the person of the page, while attendance
 * also depends on the shown season. Computed values fall back to null or empty lists as long as
 * their source has no value, so the template can render before everything has arrived. The actions
 * open dialogs, send requests or navigate; they leave the loaded data alone and rely on the
 * resources following the kinds of change they name.
 */
import { Component, computed, inject, Injector } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { ActivatedRoute, Router } from '@angular/router';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { defaultIfEmpty, map } from 'rxjs';
import { ApiAttendanceService } from '@communications/api-attendance.service';
import type { TeamAttendance } from '@communications/api-attendance.service';
import { ApiUserCategoryService } from '@communications/api-user-category.service';
import { ApiUsersService } from '@communications/api-users.service';
import { loaded } from '@core/loaded';
import { emailOf } from '@core/people';
import { followingResource } from '@core/requests/following-resource';
import type { Id, RoleCode } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { FaultIconComponent } from '@features/calendar/shared/attendance/fault-icon.component';
import { faults } from '@features/calendar/shared/attendance/faults';
import { GlobalVars } from '@globals/globals.variable';
import { RECORD_TAB } from '@layout/table-tabs/record-tab';
import { seasonsResource } from '@communications/seasons-resource';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { attempt } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { ContactTextComponent } from '@shared/text/contact-text.component';
import { LabelPipe } from '@shared/text/label.pipe';
import { usePersonPage, userReader } from '../person/person';
import { PersonHeadingComponent } from '../person/person-heading.component';
import { personParts } from '../person/person-parts';
import { openRoleDialog } from '../roles/open-role-dialog';
import { removeRole } from '../roles/role-removal';
import { whoIs } from '@shared/people/who';
import { currentRoles, formerOffices, isOwnOffice, itemName, itemsOf, removalQuestion } from '../roles/role-rules';
import type { RoleTeam } from '../roles/role-rules';
import { identityDocuments, phoneOf } from '../settings/forms/user-forms';
import { openAddUserCategoryDialog } from '../shared/open-dialogs';
import { FamilyTablesComponent } from './family-tables.component';
import { PaymentSummaryComponent } from './payment-summary.component';

/** Whose changes the page follows. */
const shownKinds = ['person', 'person-category', 'team'] as const;

/** One person at a glance. It changes their roles, tutors and categories, and links to the forms for the rest. */
@Component({
  selector: 'app-user-general',
  imports: [
    ContactTextComponent,
    FamilyTablesComponent,
    FaultIconComponent,
    LabelPipe,
    LoadStateComponent,
    MatButton,
    PaymentSummaryComponent,
    PersonHeadingComponent,
    TranslatePipe,
  ],
  templateUrl: './user-general.component.html',
  styleUrls: ['../person/person.scss', './user-general.component.scss'],
})
export default class UserGeneralComponent {
  private readonly apiAttendanceService = inject(ApiAttendanceService);
  private readonly apiUserCategoryService = inject(ApiUserCategoryService);
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly authService = inject(AuthService);
  private readonly clubsService = inject(ClubsService);
  private readonly globalVars = inject(GlobalVars);
  private readonly translate = inject(TranslateService);
  private readonly route = inject(ActivatedRoute);
  private readonly router = inject(Router);
  private readonly injector = inject(Injector);
  /**
   * The token is optional, so outside a record tab the injection gives null and the flag is false.
   */
  private readonly isInTab = !!inject(RECORD_TAB, { optional: true });

  protected readonly person = usePersonPage('global.navbar.navtabs.general');
  protected readonly isAdmin = this.authService.isClubAdministrator();
  protected readonly isStaff = this.isAdmin || this.authService.isCoachAnyTeam();
  /**
   * The accounting module is a condition for everybody, administrators included. After that an
   * administrator, an accountant or the person themselves may see the sums.
   */
  protected readonly showsPayments =
    this.clubsService.hasActiveModule('accounting') &&
    (this.isAdmin || this.authService.isAccounting() || this.person.isMe);
  /**
   * Only people on their own page can request roles. Somebody with no current role may do so
   * without the module; anybody who has one needs it to be active.
   */
  protected readonly mayRequest = computed(
    () => this.person.isMe && (!this.codes().length || this.clubsService.hasActiveModule('roleRequestPermission')),
  );

  protected readonly record = followingResource(shownKinds, {
    stream: userReader(this.person, ...personParts.general),
  });
  protected readonly seasons = seasonsResource();
  protected readonly roles = followingResource(shownKinds, {
    stream: () => this.apiUsersService.getUserRoles(this.person.user.id, '-1', '', false),
  });
  protected readonly season = computed(() => loaded(this.seasons)?.shown);
  /** The teams whose sheets name the person. */
  protected readonly attendance = followingResource(shownKinds, {
    // There is no id until the seasons are loaded. Undefined params keep an Angular resource idle,
    // so no attendance is requested for an unknown season.
    params: () => this.season()?.id,
    // An answer that completes without a value counts as no teams. Of the rest, a team stays if at
    // least one kind of fault has a count: all zeros drop it, a single 2 keeps it.
    stream: ({ params }) =>
      this.apiAttendanceService.getAttendanceStatsFromUser(this.person.user.id, params).pipe(
        defaultIfEmpty<TeamAttendance[], TeamAttendance[]>([]),
        map((teams) => teams.filter(({ attendance }) => faults.some(({ type }) => attendance[type]))),
      ),
  });

  /**
   * Null until the record is there. Only the first club entry is used; without one the phones are
   * an empty list.
   */
  protected readonly info = computed(() => {
    const user = loaded(this.record);
    if (!user) return null;
    const club = user.userClub?.at(0);
    const phones = [club?.phone1, club?.phone2, club?.phone3].map(phoneOf).filter(Boolean);
    return { user, club, phones, email: emailOf(user), documents: identityDocuments(user) };
  });
  protected readonly categories = computed(() => loaded(this.record)?.userCategories ?? []);
  /**
   * These ids split the held roles: codes and formerOffices get the same two arguments, so both
   * change together when the seasons or the roles arrive.
   */
  private readonly ownSeasonIds = computed(() => (loaded(this.seasons)?.own ?? []).map(({ id }) => id));
  /**
   * hasValue is asked first because reading the value of a failed resource can throw.
   */
  private readonly held = computed(() => (this.roles.hasValue() ? this.roles.value() : []));
  protected readonly codes = computed(() => currentRoles(this.held(), this.ownSeasonIds()));
  protected readonly formerOffices = computed(() => formerOffices(this.held(), this.ownSeasonIds()));
  /**
   * Takes teams from all held roles, not only the current ones, which is why teamName adds the
   * season. A label without teams is left out.
   */
  protected readonly teamRows = computed(() =>
    [
      { code: 'PLA', label: 'global.common.player' },
      { code: 'COA', label: 'global.common.coach' },
    ]
      .map(({ code, label }) => ({ label, teams: itemsOf<RoleTeam>(this.held(), code) }))
      .filter(({ teams }) => teams.length),
  );
  protected readonly faults = faults;

  /**
   * A team U12 in a season titled 2023/24 reads 'U12 (2023/24)'.
   */
  protected teamName(team: RoleTeam): string {
    return `${itemName(team)} (${this.seasonTitle(team)})`;
  }

  /**
   * An unknown season, or a list that is not loaded yet, gives an empty title.
   */
  protected seasonTitle({ seasonId }: RoleTeam): string {
    return loaded(this.seasons)?.all.find(({ id }) => id === seasonId)?.title ?? '';
  }

  /**
   * Only administrators can remove a role here. The listed codes are excluded even for them, and
   * isOwnOffice then rules out what the viewer may not take from themselves.
   */
  protected isRemovable(code: RoleCode): boolean {
    const viewer = { isAdmin: this.isAdmin, isSuperAdmin: this.authService.isSuperAdmin(), isMe: this.person.isMe };
    return this.isAdmin && !['PLA', 'COO', 'TUT', 'SUP', 'COA'].includes(code) && !isOwnOffice(code, viewer);
  }

  /**
   * In a tab the later spread replaces queryParams, so params has to be merged in again: { status:
   * 'PAID' } in slot 3 becomes { status: 'PAID', pos: 3 }. Outside a tab inTab is false and
   * spreads to nothing, which leaves the plain params and a normal change of address.
   */
  protected routerTo(path: string, params: Record<string, string> = {}): void {
    // The page of a record tab has no address of its own.
    const inTab = this.isInTab && { queryParams: { ...params, pos: this.person.slot() }, skipLocationChange: true };
    void this.router.navigate([path], { relativeTo: this.route, queryParams: params, ...inTab });
  }

  /**
   * The payment summary emits no status for its button with all transactions, and then the payment
   * page gets no status parameter.
   */
  protected openPayments(status: string | void): void {
    this.routerTo('../payment', status ? { status } : {});
  }

  /**
   * The admin page stays with the person and passes only the season; elsewhere the team's own page
   * opens.
   */
  protected openTeam({ id, seasonId }: RoleTeam): void {
    if (this.person.isAdminPage) this.routerTo('../teams', { seasonId });
    else void this.globalVars.navigate(`/team/${id}`);
  }

  protected async addRoles(): Promise<void> {
    // The current codes go along, so the dialog knows which roles the person already has.
    await openRoleDialog(this.injector, { userPos: this.person.slot(), infoRoles: this.codes() });
  }

  /**
   * With a team, the question names it as its subject and removeRole receives it too, so the
   * confirmation and the request concern the same team. Without one, the question is about the
   * role itself. Nothing is sent unless the dialog is confirmed.
   */
  protected async deleteRol(code: RoleCode, team?: RoleTeam): Promise<void> {
    const { user } = this.person;
    const question = removalQuestion(code, whoIs(this.injector, user), this.translate.instant(`global.roles.${code}`));
    if (!(await openConfirmDialog(this.injector, team ? { ...question, subject: this.teamName(team) } : question)))
      return;
    await attempt(this.injector, removeRole(this.injector, user.id, code, team));
  }

  protected async addTag(): Promise<void> {
    await openAddUserCategoryDialog(this.injector, { user: this.person.user, categories: this.categories() });
  }

  /**
   * Sends the removal at once, without a question. The id is the category's, and the person's id
   * goes first.
   */
  protected async deleteTag(id: Id): Promise<void> {
    await attempt(this.injector, this.apiUserCategoryService.removeUserFromCategory(this.person.user.id, id));
  }
}
