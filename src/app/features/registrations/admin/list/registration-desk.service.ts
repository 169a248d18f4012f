/*
 * Loads registrations and seasons together, flattens them into rows and keeps those in one data
 * source for the table. The actions for a single row and for a selection go through here as well:
 * they ask first where needed, then call the API and report the result. Changes to open tabs are
 * told by broadcast, so this service needs no reference to them.
 */
import { inject, Injectable, Injector } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { forkJoin, map } from 'rxjs';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import { ApiSeasonsService } from '@communications/api-seasons.service';
import type { Day, Id, InscriptionRecord, SeasonRecord } from '@core/records';
import { followingResource } from '@core/requests/following-resource';
import { AppService } from '@core/services/app.service';
import { runConfirmed } from '@shared/dialogs/confirm-dialog/run-confirmed';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { attempt, showSuccess } from '@shared/feedback/attempt';
import { attemptOnRows } from '@shared/feedback/done-rows';
import { ClientDataSource } from '@shared/zaldek-table/client-data-source';
import type { SelectionAction } from '@shared/zaldek-table/selection-actions';
import { openDuplicateDialog } from '../dialogs/open-dialogs';
import { OpeningCheck } from '../opening/opening-check.service';
import type { OpeningAnswer } from '../opening/open-question';
import { registrationTab } from '../registration/registration-tab';
import type { RegistrationView } from '../registration/registration-tab';
import { hasRequests, storedDay } from '../stored-registration';

/**
 * What the table needs of a registration, flattened so that columns can sort and filter on plain
 * values.
 */
export interface RegistrationListRow {
  id: Id;
  title: string;
  season: string;
  initialDate: Day | null;
  finalDate: Day | null;
  validated: number;
  pending: number;
  rejected: number;
  hasRequests: boolean;
  price: InscriptionRecord['inscriptionPrice'];
  active: boolean;
}

/**
 * Joins a registration with its season's title. An unknown seasonId gives an empty text, so the
 * row still appears.
 */
function rowOf(registration: InscriptionRecord, seasons: SeasonRecord[]): RegistrationListRow {
  return {
    id: registration.id,
    title: registration.title,
    season: seasons.find(({ id }) => id === registration.seasonId)?.title ?? '',
    initialDate: storedDay(registration.initialDate),
    finalDate: storedDay(registration.finalDate),
    validated: registration.validatedRequest,
    pending: registration.pendingRequest,
    rejected: registration.rejectedRequest,
    hasRequests: hasRequests(registration),
    price: registration.inscriptionPrice,
    active: registration.active,
  };
}

/**
 * Texts by error code for a failed removal, shared by the single and the group removal; default
 * covers the other codes.
 */
const removeErrors = {
  EINSCRIPTIONREQUESTEXISTS: 'module.registrations.inscription_remove_exists',
  default: 'module.registrations.inscription_form_remove_error',
};

/** Holds the club's registrations and all actions on them. */
@Injectable()
export class RegistrationDesk {
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);
  private readonly apiSeasonsService = inject(ApiSeasonsService);
  private readonly appService = inject(AppService);
  private readonly injector = inject(Injector);
  private readonly openingCheck = inject(OpeningCheck);
  private readonly translate = inject(TranslateService);
  /**
   * Keeps a second click from creating another example while the first is under way.
   */
  private isCreatingExample = false;

  /** One source serves every load, so that a reload keeps the filters and the order. */
  readonly source = new ClientDataSource<RegistrationListRow>();
  /**
   * Each load refills the same source and hands it out again, once both requests have completed.
   * If one of them fails, the source keeps the rows it had.
   */
  readonly rows = followingResource(['registration', 'request'], {
    stream: () =>
      forkJoin([this.apiInscriptionsService.getAllInscriptions(), this.apiSeasonsService.getSeasons()]).pipe(
        map(([registrations, seasons]) => {
          this.source.load(registrations.map((registration) => rowOf(registration, seasons)));
          return this.source;
        }),
      ),
  });

  open(row: RegistrationListRow, view?: RegistrationView): void {
    this.appService.broadcast('addNewTab', registrationTab(row, view));
  }

  /**
   * Only showing needs the check beforehand; hiding goes straight to the request. The 1 is the
   * number of rows concerned, as this acts on a single one.
   */
  async setActive(row: RegistrationListRow, active: boolean): Promise<void> {
    if (active && !(await this.mayShow(row))) return;
    const saving = this.apiInscriptionsService.patchInscriptionNew(row.id, { inscription: { active } });
    await attemptOnRows(this.injector, { rows: 'forms', action: active ? 'show' : 'hide' }, 1, saving);
  }

  /** Leads to what the user wants to change before others see it. */
  private async mayShow(row: RegistrationListRow): Promise<boolean> {
    // attempt() tells only whether the call succeeded, so the answer is carried out of the closure
    // through this variable. It stays empty if the question fails or is left without an answer,
    // and then nothing is shown.
    let answer: OpeningAnswer | undefined;
    const asking = async () => (answer = await this.openingCheck.ask(row.id, { hasLinks: true }));
    if (!(await attempt(this.injector, asking())) || !answer) return false;
    // Any answer but "show" names the view to open: the tab opens there and the registration stays
    // hidden.
    if (answer !== 'show') this.open(row, answer);
    return answer === 'show';
  }

  /**
   * A closed dialog gives no copy and ends here. Otherwise the copy, not the original, opens in
   * its info view.
   */
  async duplicate({ id }: RegistrationListRow): Promise<void> {
    const copy = await openDuplicateDialog(this.injector, { id });
    if (!copy) return;
    this.appService.broadcast('addNewTab', registrationTab(copy, 'info'));
  }

  /**
   * Each step depends on the one before: a declined question or a failed request returns early, so
   * tabs hear of a deletion only after it has happened.
   */
  async remove(row: RegistrationListRow): Promise<void> {
    if (!(await openConfirmDialog(this.injector, { type: 'delete-inscription', subject: row.title }))) return;
    if (!(await attempt(this.injector, this.apiInscriptionsService.deleteInscription(row.id), removeErrors))) return;
    this.tellDeleted([row]);
    showSuccess(this.injector, 'module.registrations.form_deleted');
  }

  /**
   * Runs one action on all selected rows with a single request and resolves to whether it was
   * done. Any key other than "remove" and "show" is treated as hiding.
   */
  async runOnSelected({ rows, key, leftOut }: SelectionAction<RegistrationListRow>): Promise<boolean> {
    const ids = rows.map(({ id }) => id);
    const count = ids.length;
    if (key === 'remove') {
      // A function and not a started request, because nothing may be sent before the user has
      // confirmed.
      const remove = () => this.apiInscriptionsService.deleteInscription(ids);
      const question = { type: 'remove-inscriptions', count } as const;
      const isDone = await runConfirmed(this.injector, question, remove, {
        done: { rows: 'forms', action: 'remove' },
        leftOut,
        failed: removeErrors,
      });
      // Follows the confirmed and finished removal only; after a refusal the open tabs must stay.
      if (isDone) this.tellDeleted(rows);
      return isDone;
    }
    const active = key === 'show';
    const save = () => this.apiInscriptionsService.patchInscriptionNew(ids, { inscription: { active } });
    const done = { rows: 'forms', action: active ? 'show' : 'hide' } as const;
    if (!active) return runConfirmed(this.injector, { type: 'hide-inscriptions', count }, save, { done, leftOut });
    // Showing several registrations asks no question for each one. The titles found are put into
    // the one confirmation instead: "A" and "B" become "A, B" in the warning, and with no titles
    // the warning is an empty text.
    let former: string[] = [];
    const reading = async () => (former = await this.openingCheck.titlesOfFormer(ids));
    // If the titles can't be read, the action stops without asking, since the confirmation would
    // lack its warning.
    if (!(await attempt(this.injector, reading()))) return false;
    const names = former.join(', ');
    const warning = names && this.translate.instant('module.registrations.former_parts_of', { names });
    return runConfirmed(this.injector, { type: 'show-inscriptions', count, warning }, save, { done, leftOut });
  }

  /** The example may exist in part after a failure. */
  async createExample(): Promise<void> {
    if (this.isCreatingExample) return;
    this.isCreatingExample = true;
    // The reload is for the failed case, where the rows on screen may no longer match what is
    // stored.
    if (!(await attempt(this.injector, this.apiInscriptionsService.createExample()))) this.rows.reload();
    this.isCreatingExample = false;
  }

  /**
   * Sends one message for each row, so removing three registrations broadcasts three times, each
   * with its own id.
   */
  private tellDeleted(rows: readonly RegistrationListRow[]): void {
    for (const { id } of rows) this.appService.broadcast('recordDeleted', { type: 'registration', id });
  }
}
