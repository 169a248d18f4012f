/*
 * Lets an administrator of requests choose the user whom a tutor request concerns. The request
 * comes in the dialog data, the users are loaded and reduced to candidates, and a button switches
 * between the coincident ones and all. The cell in each row does the linking and reports a failure
 * on the club-edit bus, from where it reaches the submission that the frame shows. The dialog
 * itself sends no answer to the request.
 */
import { Component, inject, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { MatButton } from '@angular/material/button';
import { MAT_DIALOG_DATA } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import { emailOf, surnamesOf } from '@core/people';
import type { UserRecord } from '@core/records';
import { ClubEditService } from '@features/club/shared/club-edit.service';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { submission } from '@shared/forms/submission';
import type { TableConfigPrototype } from '@shared/zaldek-table/table-settings';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { dateColumn, emailColumn, nameColumn } from '../cells/columns';
import { ClubRequestInfoDialogComponent } from '../shared/club-request-info-dialog.component';
import type { RoleRequestRow } from '../role-request-row';
import { RequestLinkTutorCellComponent } from './request-link-tutor-cell.component';
import type { Candidate } from './request-link-tutor-cell.component';

/** The sign-up of these users is unfinished. */
const incomplete = 1;

/** Finds the user whom a tutor request is about. It starts with those whose data coincide with the request. */
@Component({
  selector: 'app-club-request-verify-dialog',
  imports: [
    ClubRequestInfoDialogComponent,
    DialogFrameComponent,
    LoadStateComponent,
    MatButton,
    TranslatePipe,
    ZaldekTableComponent,
  ],
  template: `
    <app-dialog-frame [heading]="'module.shared.request.tutor_request' | translate" [submission]="linking">
      <app-club-request-info-dialog />
      <h3>
        {{
          (showsAll() ? 'module.shared.request.showing_all' : 'module.shared.request.showing_coincidents') | translate
        }}
      </h3>
      @if (candidates.hasValue()) {
        <app-zaldek-table [settings]="settings" [source]="candidates.value()" />
      } @else {
        <app-load-state [of]="candidates" />
      }
      <button matButton="outlined" type="button" dialogActions cdkFocusInitial (click)="showsAll.set(!showsAll())">
        {{ (showsAll() ? 'module.shared.request.show_coincidences' : 'global.button.show_all') | translate }}
      </button>
    </app-dialog-frame>
  `,
  styles: 'h3 { color: var(--ink); font-size: var(--text-m); }',
})
export class ClubRequestVerifyDialogComponent {
  private readonly apiUsersService = inject(ApiUsersService);
  /**
   * The link cell injects the same dialog data, so the shape `{ param }` is shared by the opener,
   * this dialog and the cell.
   */
  private readonly request = inject<{ param: RoleRequestRow }>(MAT_DIALOG_DATA).param;

  protected readonly showsAll = signal(false);
  /**
   * The switch is the resource's parameter, so each press loads the users again, and the load
   * state takes the table's place meanwhile. The value `false` is a valid parameter; only
   * `undefined` would keep the resource idle.
   */
  protected readonly candidates = rxResource({
    params: this.showsAll,
    stream: ({ params }) => this.apiUsersService.getUsersAndRoles().pipe(map((users) => this.rowsOf(users, params))),
  });
  /** The frame shows the error of a failed link above its foot, where it is in sight however long the list is. */
  protected readonly linking = submission();

  protected readonly settings: TableConfigPrototype<Candidate> = {
    title: 'users',
    noDataMessage: 'no_user_tutor',
    paginator: { size: 20, paginatorType: 'vertical', verticalButton: true },
    buttonsDesktop: [{ type: 'filter' }],
    columns: {
      firstName: nameColumn('global.inscription.name'),
      lastName: nameColumn('surnames'),
      birthdate: dateColumn('birthdate'),
      email: emailColumn(),
      actions: { type: 'custom', stickedBack: true, renderComponent: RequestLinkTutorCellComponent },
    },
  };

  constructor() {
    // The link cell sends an event with `error: false` before it tries again, which empties the
    // message of the previous failure.
    inject(ClubEditService).subscribe('error', ({ error, message }) => this.linking.error.set(error ? message : ''));
  }

  /**
   * With users 1, 2 and 3, of whom 2 is unfinished, and coincidences 1 and 2, the first view lists
   * 1 and the full view lists 1 and 3. Unfinished users are left out of both.
   */
  private rowsOf(users: readonly UserRecord[], all: boolean): Candidate[] {
    const { id: requestId, data } = this.request;
    // A request without data gives an empty set, so the first view has no candidates and the user
    // must be sought among all.
    const coincident = new Set(data?.userId);
    return users
      .filter(({ id, registrationStatus }) => registrationStatus !== incomplete && (all || coincident.has(id)))
      .map((user) => {
        const { id, username, firstName, birthdate } = user;
        // Each row repeats the id of the request, because the link cell takes both ids from its
        // row when it answers.
        return { id, requestId, username, firstName, lastName: surnamesOf(user), birthdate, email: emailOf(user) };
      });
  }
}
