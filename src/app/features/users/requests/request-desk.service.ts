/*
 * Loads the pending role requests and the roles to filter them by, and carries out what the page
 * and its row menus ask for. Opening a request leads to the dialog that suits its role, while a
 * rejection is confirmed here and then sent through the shared answering function. Dialogs
 * announce their outcome as bus events, which this service turns into notices and a reload.
 */
import { inject, Injectable, Injector } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { TranslateService } from '@ngx-translate/core';
import { map } from 'rxjs';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import { ApiUsersService } from '@communications/api-users.service';
import { followingResource } from '@core/requests/following-resource';
import { ClubEditService } from '@features/club/shared/club-edit.service';
import { openTeamMembersAddDialog } from '@features/teams/shared/open-dialogs';
import { runConfirmed } from '@shared/dialogs/confirm-dialog/run-confirmed';
import { dialogOpener } from '@shared/dialogs/dialog-opener';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { attempt, showFailure, showSuccess } from '@shared/feedback/attempt';
import { sourceOf } from '@shared/zaldek-table/source-of';
import { whoIs } from '@shared/people/who';
import { roleOptions } from '../list/filter-options';
import { roleRequestRow } from '../role-request-row';
import type { RoleRequestRow } from '../role-request-row';
import { answerRoleRequests } from '../shared/answer-role-requests';

/**
 * The dialog's code is imported when the opener asks for it, which keeps it out of the code that
 * loads with the page.
 */
const openVerifyDialog = dialogOpener<{ param: RoleRequestRow }>(
  async () => (await import('./club-request-verify-dialog.component')).ClubRequestVerifyDialogComponent,
  { size: 'modal-lg', fillsPhone: true },
);

const rejection = { done: 'module.club.rol_request_deny', failed: 'module.club.rol_request_deny_error' };

/** Holds the pending role requests and answers them. Its dialogs report back on the club-edit bus. */
@Injectable()
export class RequestDesk {
  private readonly translate = inject(TranslateService);
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly injector = inject(Injector);

  /** The roles by which the list can be filtered. */
  readonly roles = rxResource({
    // Other roles are dropped before the options are built, so the filter offers at most PLA and
    // TUT.
    stream: () =>
      this.apiUsersService
        .getRoles()
        .pipe(map((roles) => roleOptions(roles.filter(({ code }) => code === 'PLA' || code === 'TUT')))),
  });
  /**
   * The role names are translated while the rows are built, so a row keeps the text of the
   * language in use at that moment until the requests are loaded again.
   */
  readonly requests = followingResource(['task'], {
    stream: () =>
      this.apiInscriptionsService
        .getRequests()
        .pipe(
          map((requests) =>
            requests.map((request) =>
              roleRequestRow(request, (code) => this.translate.instant(`global.roles.${code}`)),
            ),
          ),
        ),
  });
  /**
   * The table gets an empty list as long as the requests have no value.
   */
  readonly rows = sourceOf(() => (this.requests.hasValue() ? this.requests.value() : []));

  constructor() {
    const clubEditService = inject(ClubEditService);
    // A dialog that has answered a request sends both events: `refresh` brings the list up to date
    // and `submit` carries the text of the notice.
    clubEditService.subscribe('refresh', () => this.requests.reload());
    clubEditService.subscribe('submit', ({ error, message }) =>
      (error ? showFailure : showSuccess)(this.injector, message),
    );
  }

  /**
   * A PLA request goes to the dialog that adds members to a team, and any other role to the one
   * that finds the supervised user. The first receives the row's id a second time as `requestId`.
   */
  async open(row: RoleRequestRow): Promise<void> {
    const param = { ...row, requestId: row.id };
    if (row.role === 'PLA') await openTeamMembersAddDialog(this.injector, { type: 'adminRolRequest', param });
    else await openVerifyDialog(this.injector, { param: row });
  }

  /**
   * Nothing is sent unless the question is confirmed, and the notice of success appears only if
   * the attempt succeeds.
   */
  async reject(row: RoleRequestRow): Promise<void> {
    const { id, applicantId, firstName, lastName, birthdate } = row;
    // The row's own `id` is that of the request, so the person in the question needs `applicantId`
    // instead.
    const applicant = { id: applicantId, firstName, lastName, birthdate };
    const subject = whoIs(this.injector, applicant);
    const question = { type: 'delete-request-inscription', subject } as const;
    if (!(await openConfirmDialog(this.injector, question))) return;
    const saving = answerRoleRequests(this.injector, [id], { accepted: false });
    if (await attempt(this.injector, saving, rejection.failed)) showSuccess(this.injector, rejection.done);
  }

  rejectMany(rows: readonly RoleRequestRow[]): Promise<boolean> {
    const ids = rows.map(({ id }) => id);
    let rejected = 0;
    // The count is kept outside the call because `changed` is read as a function, once the answer
    // is there. If three rows are chosen and the call returns 2, `changed` gives 2, whereas
    // `count` in the question is 3.
    const reject = async () => (rejected = await answerRoleRequests(this.injector, ids, { accepted: false }));
    return runConfirmed(this.injector, { type: 'reject-requests', count: ids.length }, reject, {
      done: { rows: 'requests', action: 'refuse' },
      changed: () => rejected,
      failed: rejection.failed,
    });
  }
}
