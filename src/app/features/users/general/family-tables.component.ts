/*
 * Lists the tutors and the supervised people found in a person's roles, and lets staff link or
 * remove tutors. The roles input feeds both resources, which turn each related person into a table
 * row, with a request per person where more data is needed. Every row keeps the whole record,
 * because opening or removing somebody needs more than the visible columns. Linking and removing
 * only send requests: the tables are read again when the roles input changes.
 */
import { Component, inject, Injector, input, resource } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiTeamsService } from '@communications/api-teams.service';
import { ApiUsersService } from '@communications/api-users.service';
import { emailOf, fullNameOf } from '@core/people';
import type { Id, ListedUser, UserRecord, UserRole } from '@core/records';
import { StillEditing } from '@core/requests/api-error';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { UserService } from '@core/services/user.service';
import { GlobalVars } from '@globals/globals.variable';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { attempt, attemptRead, showFailure, showOutcome } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { confirmTutor } from '@shared/people/confirm-tutor';
import { whoIs } from '@shared/people/who';
import { menuColumn } from '@shared/zaldek-table/cells/row-menu.component';
import type { TableConfigPrototype } from '@shared/zaldek-table/table-settings';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { UserActions } from '../list/user-actions.service';
import { injectPerson, isOfAge } from '../person/person';
import { itemsOf } from '../roles/role-rules';
import { phoneOf } from '../settings/forms/user-forms';
import { addUserTab, openUserCreateDialog } from '../shared/open-dialogs';

/**
 * The part that both tables share. The image column takes an object with an id, and person keeps
 * the record for the row's actions.
 */
interface RelativeRow {
  id: Id;
  name: string;
  image: { id: Id };
  person: UserRecord;
}

const relativeRow = (relative: UserRecord): RelativeRow => ({
  id: relative.id,
  name: fullNameOf(relative),
  image: { id: relative.id },
  person: relative,
});

/**
 * The extra columns are spread last, so they follow the photo and the name; one with the same key
 * would replace the shared column.
 */
const relativesTable = (
  noDataMessage: string,
  rowClickEvent: boolean,
  columns: TableConfigPrototype<RelativeRow>['columns'],
): TableConfigPrototype<RelativeRow> => ({
  noDataMessage,
  rowClickEvent,
  showTotalResults: false,
  paginator: { size: 20, paginatorType: 'vertical' },
  columns: {
    image: { configTitle: 'photo', type: 'image', imageType: 'userClub', noExport: true },
    name: { title: 'person', type: 'text' },
    ...columns,
  },
});

/** A person's tutors, and the people in their own care. */
@Component({
  selector: 'app-family-tables',
  imports: [LoadStateComponent, MatButton, TranslatePipe, ZaldekTableComponent],
  template: `
    @if (tutors.hasValue() && (tutors.value().length || isStaff)) {
      <section class="stack" id="tutors">
        <h2>{{ 'global.common.tutors' | translate }}</h2>
        @if (tutors.value().length) {
          <app-zaldek-table
            [settings]="tutorTable"
            [source]="tutors.value()"
            (onRowClicked)="openUser($event, isAdmin)"
          />
        }
        @if (isStaff) {
          <div>
            <button matButton="outlined" type="button" (click)="addTutor()">
              {{ 'global.common.add_tutor' | translate }}
            </button>
          </div>
        }
      </section>
    }
    @if (supervised.hasValue() && supervised.value().length) {
      <section class="stack">
        <h2>{{ 'global.common.supervised' | translate }}</h2>
        <app-zaldek-table
          [settings]="supervisedTable"
          [source]="supervised.value()"
          (onRowClicked)="openUser($event, true)"
        />
      </section>
    }
    <app-load-state size="small" [of]="[tutors, supervised]" />
  `,
  styleUrl: '../person/person.scss',
})
export class FamilyTablesComponent {
  private readonly apiTeamsService = inject(ApiTeamsService);
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly clubId = inject(ClubsService).getClubId();
  private readonly globalVars = inject(GlobalVars);
  private readonly userActions = inject(UserActions);
  private readonly userService = inject(UserService);
  private readonly injector = inject(Injector);
  private readonly translate = inject(TranslateService);
  private readonly person = injectPerson();

  readonly roles = input.required<readonly UserRole[]>();
  readonly seasonId = input<Id>();

  protected readonly isAdmin = inject(AuthService).isClubAdministrator();
  /**
   * Coaches count as staff here. The flag opens the tutor section even when it is empty, adds the
   * buttons for linking and removing, and lets tutorRow ask for club data.
   */
  protected readonly isStaff = this.isAdmin || inject(AuthService).isCoachAnyTeam();

  protected readonly tutors = resource({
    params: this.roles,
    // The codes name the person's own side of the relation: the items under 'SUP' are their
    // tutors, and those under 'TUT' are the people they look after. Promise.all keeps the order of
    // the roles.
    loader: ({ params }) => Promise.all(itemsOf<UserRecord>(params, 'SUP').map((tutor) => this.tutorRow(tutor))),
  });
  protected readonly supervised = resource({
    params: this.roles,
    // One failed team request rejects the whole list, since supervisedRow, unlike tutorRow,
    // catches nothing.
    loader: ({ params }) => Promise.all(itemsOf<UserRecord>(params, 'TUT').map((child) => this.supervisedRow(child))),
  });

  /**
   * Only staff can click a tutor's row. For everybody else the spread of false adds nothing, so
   * the table has no actions column.
   */
  protected readonly tutorTable = relativesTable('no_tutors_found', this.isStaff, {
    phones: { title: 'phones', type: 'contact' },
    email: { title: 'email', type: 'contact' },
    ...(this.isStaff && {
      actions: menuColumn((row: RelativeRow) => [
        { text: 'global.common.remove', icon: 'fas fa-trash', danger: true, run: () => this.deleteTutor(row) },
      ]),
    }),
  });
  protected readonly supervisedTable = relativesTable('no_supervised_found', true, {
    birthdate: { title: 'birthdate', type: 'date', dateFormat: 'L' },
    playerTeams: { title: 'team', type: 'text', class: 'long-text' },
  });

  /** The picker opens only once the minors are known, so that none of them can be chosen. */
  protected async addTutor(): Promise<void> {
    // A person without a birthdate passes this check, because their age cannot be told.
    const { birthdate: ownBirthdate } = this.person.user;
    // The platform would refuse only once somebody new has been created.
    if (ownBirthdate && isOfAge(ownBirthdate)) {
      return showFailure(this.injector, 'module.shared.request.supervised_of_age');
    }
    const everybody = await attemptRead(this.injector, this.apiUsersService.getUsersAndListRoles());
    // Without the list the minors are unknown, so a failed read ends here and no picker opens.
    if (!everybody) return;
    const minors = everybody.filter(({ birthdate }) => birthdate && !isOfAge(birthdate));
    // These are the people the picker must not offer: minors, the person themselves and the tutors
    // they already have. Somebody without a birthdate is not counted as a minor.
    const users = [...minors, this.person.user, ...itemsOf(this.roles(), 'SUP')];
    const person = this.person.held();
    // Runs with the id of the chosen or newly created user. The confirmation has to come before
    // linkTutor: declining throws StillEditing, so nothing is linked and the dialog that called
    // this receives the rejection.
    const use = async (userId: Id) => {
      const viewer = everybody.find(({ id }) => id === userId);
      // Whoever has only just been created is in no list.
      if (viewer && !(await confirmTutor(this.injector, { viewer, person }))) throw new StillEditing();
      await firstValueFrom(this.apiUsersService.linkTutor(userId, person.id));
    };
    const values = { person: whoIs(this.injector, person) };
    const notice = this.translate.instant('module.shared.access.chosen_tutor', values);
    await openUserCreateDialog(this.injector, { users, selectUser: true, ofAge: true, notice, use });
  }

  /**
   * On an admin page the relative opens in a tab. Elsewhere hasPages picks the address: for the
   * viewer 'ana' and the relative 'leo' it is /user/ana/settings/supervised/leo/general when true
   * and /user/leo when false. The id travels as the fragment in both cases.
   */
  protected openUser({ id, person: relative }: RelativeRow, hasPages: boolean): void {
    if (this.person.isAdminPage) return void addUserTab(this.injector, relative);
    const address = hasPages
      ? `/user/${this.userService.getUsername()}/settings/supervised/${relative.username}/general`
      : `/user/${relative.username}`;
    void this.globalVars.navigate(address, { fragment: id });
  }

  /**
   * What the tutor keeps is looked up first, because its warning belongs in the question. The
   * shared message follows only after a removal that succeeded. The request takes the supervised
   * person's id first and the tutor's second.
   */
  private async deleteTutor({ id, person: tutor }: RelativeRow): Promise<void> {
    const { shared, warning } = await this.userActions.keptByTutor(tutor, this.person.held());
    const typeData = whoIs(this.injector, tutor);
    if (!(await openConfirmDialog(this.injector, { type: 'delete-tutor', typeData, warning }))) return;
    const removed = await attempt(this.injector, this.apiUsersService.deleteUserTutor(this.person.user.id, id));
    if (removed && shared) showOutcome(this.injector, { type: 'warning', mensaje: shared });
  }

  /**
   * Staff see the phones from the club's data. A failed request gives null, and then the phones of
   * the tutor's own record are used, so one failure does not cost the whole table. The fallback is
   * for the set, not for single numbers: club data with empty phones is not filled up from the
   * record.
   */
  private async tutorRow(tutor: ListedUser) {
    const inClub = this.isStaff
      ? await firstValueFrom(this.apiUsersService.getUserClubInfo(this.clubId, tutor.id)).catch(() => null)
      : null;
    const { phone1, phone2, phone3 } = inClub ?? tutor;
    // Empty numbers are dropped before joining, so a first and a third phone without a second give
    // two lines with no gap.
    return {
      ...relativeRow(tutor),
      phones: [phone1, phone2, phone3].map(phoneOf).filter(Boolean).join('\n'),
      email: emailOf(tutor),
    };
  }

  /**
   * Two teams named U12 and U14 become 'U12, U14', and a child without teams gets '-'.
   */
  private async supervisedRow(child: UserRecord) {
    const entries = await firstValueFrom(this.apiTeamsService.getClubTeamsByUser(child.id, this.seasonId()));
    return {
      ...relativeRow(child),
      birthdate: child.birthdate,
      playerTeams: entries.map((entry) => entry.team.editableName).join(', ') || '-',
    };
  }
}
