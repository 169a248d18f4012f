import { inject, Injectable, Injector } from '@angular/core';
import { catchError, firstValueFrom, of, tap } from 'rxjs';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import { Batches } from '@communications/batches';
import { Refused } from '@core/requests/api-error';
import type { Id } from '@core/records';
import { requestDeskRoles } from '@core/rights';
import { AppService } from '@core/services/app.service';
import { AuthService } from '@core/services/auth.service';
import { RegistrationsRequestsService } from '@core/services/registrations-requests.service';
import { openCategoryAssignDialog, openRoleAssignDialog } from '@features/users/shared/open-dialogs';
import { openRecordTab } from '@layout/table-tabs/record-tab';
import { attempt, showSuccess } from '@shared/feedback/attempt';
import type { SelectionAction } from '@shared/zaldek-table/selection-actions';
import {
  assignTeam,
  confirmRejection,
  orInTeam,
  receivedRequestsPage,
  rejectRequest,
  requestTab,
} from './request-actions';
import type { InscriptionRequestRow } from './request-row';
import { awaitsTeam, RequestStatus } from './request-status';

/** What the desk needs to know of the screen that provides it. */
export interface RequestList {
  /** The screen is not in a tab strip of the registrations, so a tab opens on the page of the received requests. */
  isElsewhere(): boolean;
  /** Shows a request in place of the list of its user. */
  open?(request: Pick<InscriptionRequestRow, 'id' | 'inscriptionId'>): void;
  messages: { assigned: string; rejected: string };
}

/** The actions on the rows of a requests table. */
@Injectable()
export class RequestDesk {
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);
  private readonly appService = inject(AppService);
  private readonly authService = inject(AuthService);
  private readonly batches = inject(Batches);
  private readonly holder = inject(RegistrationsRequestsService);
  private readonly injector = inject(Injector);
  private list!: RequestList;

  serve(list: RequestList): void {
    this.list = list;
  }

  mayDecide(): boolean {
    return this.authService.hasSomeRole(requestDeskRoles);
  }

  /** Takes the request's next step, or shows a request that waits for none. */
  advance(row: InscriptionRequestRow): Promise<unknown> {
    if (row.status === RequestStatus.pending) return this.validate(row);
    return row.status === RequestStatus.awaitsTeam ? this.assignTeam(row) : this.seeRequest(row);
  }

  seeRequest(row: InscriptionRequestRow): Promise<unknown> {
    return row.userPage ? attempt(this.injector, this.showFromUserPage(row)) : this.openTab(row, 'request');
  }

  validate(row: InscriptionRequestRow): Promise<unknown> {
    return this.openTab(row, 'validation');
  }

  async assignTeam(row: InscriptionRequestRow): Promise<void> {
    if (await assignTeam(this.injector, row)) showSuccess(this.injector, this.list.messages.assigned);
  }

  async refuse(row: InscriptionRequestRow): Promise<void> {
    // The platform names the registration in a column of its own.
    const registration = String(row['inscription_title'] ?? row['inscription'] ?? '');
    const applicant = { firstName: row.fullName, birthdate: row.birthdate };
    if (!(await confirmRejection(this.injector, applicant, registration))) return;
    if (await rejectRequest(this.injector, row)) showSuccess(this.injector, this.list.messages.rejected);
  }

  async selectMultipleAction({ rows, key, leftOut }: SelectionAction<InscriptionRequestRow>): Promise<boolean> {
    const users = [...new Set(rows.flatMap(({ userId }) => userId ?? []))].map((id) => ({ id }));
    if (key === 'assing_roles') {
      const { seasonId } = rows.find(awaitsTeam) ?? rows[0];
      const closed = new Set<InscriptionRequestRow>();
      const afterJoining = (joined: readonly Id[], teamId: Id) => this.endWaiting(rows, closed, joined, teamId);
      return !!(await openRoleAssignDialog(this.injector, {
        users,
        onlyPlayer: true,
        seasonId,
        leftOut,
        afterJoining,
      }));
    }
    return !!(await openCategoryAssignDialog(this.injector, { users }));
  }

  /** Closes the requests of people who now are in a team. Another try leaves out what is `closed` already. */
  private async endWaiting(
    rows: readonly InscriptionRequestRow[],
    closed: Set<InscriptionRequestRow>,
    joined: readonly Id[],
    teamId: Id,
  ): Promise<void> {
    const isWaiting = (row: InscriptionRequestRow) =>
      awaitsTeam(row) && !closed.has(row) && joined.includes(row.userId!);
    const close = (row: InscriptionRequestRow) => {
      const body = { player: { teamId } };
      const sending = this.apiInscriptionsService.validateInscriptionRequest(row.inscriptionId, row.id, body);
      return orInTeam(this.injector, sending).pipe(
        tap(() => closed.add(row)),
        catchError((error: unknown) => {
          if (error instanceof Refused) return of(null);
          throw error;
        }),
      );
    };
    // A failure names the rows by their place among all that were selected.
    await this.batches.writeEach(rows, (row) => (isWaiting(row) ? close(row) : of(null)));
  }

  private async openTab(row: InscriptionRequestRow, page: 'request' | 'validation'): Promise<void> {
    const tab = requestTab(row.id, row.fullName, page, row.data);
    if (this.list.isElsewhere()) await openRecordTab(this.injector, receivedRequestsPage, tab);
    else this.appService.broadcast('addNewTab', tab);
  }

  private async showFromUserPage({ id, inscriptionId }: InscriptionRequestRow): Promise<void> {
    const slot = this.holder.getActualPos();
    const { inscriptions } = await firstValueFrom(this.apiInscriptionsService.getInscriptionRequestByIdNew(id));
    const [{ seasonId, inscriptionRequest }] = inscriptions;
    this.holder.setData({ ...inscriptionRequest[0], seasonId }, slot);
    this.list.open?.({ id, inscriptionId });
  }
}
