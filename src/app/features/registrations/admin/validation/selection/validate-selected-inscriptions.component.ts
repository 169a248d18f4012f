/*
 * Reads the requests of an order and keeps a decision for each one that is still pending. If
 * exactly one is open, the stepper starts by itself; otherwise the office decides and continues.
 * Requests to validate lead to the stepper, which receives the whole choice in its route, while a
 * choice of rejections alone is carried out here and closes the tab. Reads begun along with the
 * order are handed to the stepper, so that it need not wait for them again.
 */
import { Component, computed, effect, inject, Injector, linkedSignal, resource, untracked } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import type { MatCheckboxChange } from '@angular/material/checkbox';
import { ActivatedRoute, Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import { ApiUsersService } from '@communications/api-users.service';
import { sendNow } from '@communications/rest';
import { PageAlerts } from '@core/page-alerts';
import { RecordChanges } from '@core/requests/record-changes';
import { injectRecordTab } from '@layout/table-tabs/record-tab';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { BusyLabelComponent } from '@shared/feedback/busy-label.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { SpinnerComponent } from '@shared/feedback/spinner.component';
import { submission } from '@shared/forms/submission';
import { askBeforeLosing } from '@shared/forms/unsaved-changes';
import { LabelPipe } from '@shared/text/label.pipe';
import { StatusChipComponent } from '@shared/zaldek-table/cells/status-chip.component';
import { rejectPending } from '../../../requests/reject-pending';
import { RequestStatus, statusChip } from '../../../requests/request-status';
import type { ValidationChoice } from '../validation-choice';
import { injectOrderReader } from '../request-order';
import type { ListedRequest, OrderedRequest, ValidationReads } from '../request-order';

/**
 * The type below is derived from this list, so a new decision is added here. 'pending' means that
 * the request is left as it is.
 */
const decisions = ['validate', 'reject', 'pending'] as const;
type Decision = (typeof decisions)[number];

/** Only a request that waits for validation has a decision. */
type ValidationChoiceRow = OrderedRequest & { decision: Decision | null };

/** Lets the office validate, reject or leave each request of an order. A single pending one goes straight on. */
@Component({
  selector: 'app-registration-id-validate-selected-inscriptions',
  imports: [
    AlertsComponent,
    BusyLabelComponent,
    LabelPipe,
    LoadStateComponent,
    MatButton,
    MatCheckbox,
    SpinnerComponent,
    StatusChipComponent,
    TranslatePipe,
  ],
  templateUrl: './validate-selected-inscriptions.component.html',
  styleUrls: ['../../../requests/request-page.scss', './validate-selected-inscriptions.component.scss'],
})
export class ValidateSelectedInscriptionsComponent {
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly injector = inject(Injector);
  private readonly recordChanges = inject(RecordChanges);
  private readonly route = inject(ActivatedRoute);
  private readonly router = inject(Router);
  private readonly tab = injectRecordTab<ListedRequest>();
  private readonly readOrder = injectOrderReader();
  /** Sent together with each request for the order, so that "try again" repeats them all. */
  private reads: ValidationReads = {};

  protected readonly decisions = decisions;
  protected readonly chipOf = (status: number) => statusChip(status, false);
  protected readonly order = resource({ loader: () => this.load() });
  /**
   * Starts with 'validate' for each pending request, and starts over whenever the order is read
   * again, which discards the decisions made so far. `hasValue` comes first because `value` throws
   * after a failed read.
   */
  protected readonly rows = linkedSignal((): ValidationChoiceRow[] =>
    (this.order.hasValue() ? this.order.value() : []).map((request) => ({
      ...request,
      decision: request.status === RequestStatus.pending ? 'validate' : null,
    })),
  );
  /**
   * Drops the requests already decided, whose decision is null. Those left as 'pending' stay in,
   * since that is a decision too.
   */
  protected readonly open = computed(() => this.rows().filter(({ decision }) => decision));
  /**
   * False while all open requests are left pending, and also when none is open.
   */
  protected readonly canContinue = computed(() => this.open().some(({ decision }) => decision !== 'pending'));
  protected readonly rejecting = submission();
  private isOpeningStepper = false;

  constructor() {
    inject(PageAlerts).turnToNext();
    // No question is asked while the stepper opens or rejections are under way, as leaving is then
    // part of the work.
    askBeforeLosing(
      () => this.open().length > 0 && !this.isOpeningStepper && !this.rejecting.busy(),
      'exit-validation',
    );
    effect(() => {
      const [only, ...others] = this.open();
      // The data was read for the request of this tab. If the open one is another of the order,
      // undefined makes `openStepper` fall back to the users alone. Untracked, so that signals
      // read during the navigation cannot run this effect again.
      if (only && !others.length)
        untracked(() => void this.openStepper(only.id === this.tab.info.id ? this.reads : undefined));
    });
  }

  protected isChosenForAll(decision: Decision): boolean {
    return this.open().every((row) => row.decision === decision);
  }

  /** Without a row, the decision is for all. A box stays ticked until another one is chosen. */
  protected decide({ source }: MatCheckboxChange, decision: Decision, only?: ValidationChoiceRow): void {
    // A click on a ticked box unticks it, although the decision stays the same and its binding has
    // nothing to update. So the tick is put back by hand.
    source.checked = true;
    // Rows are compared by identity, so the given row must come from the present list. Choosing
    // 'reject' for all turns validate, null, pending into reject, null, reject.
    this.rows.update((rows) =>
      rows.map((row) => (row.decision && (!only || row === only) ? { ...row, decision } : row)),
    );
  }

  protected async continue(): Promise<void> {
    const { selected, rejected } = this.choice();
    // One request to validate is enough to go to the stepper. The rejections travel along in the
    // choice, and nothing is rejected here.
    if (selected.length) return this.openStepper();
    if (!(await openConfirmDialog(this.injector, { type: 'confirm-reject-inscriptions' }))) return;
    if (await this.rejecting.run(() => this.reject(rejected), 'module.registrations.not_deleted')) this.tab.close();
  }

  private async load(): Promise<OrderedRequest[]> {
    // Begun before the order is awaited, so that all three reads overlap.
    this.reads = {
      // Most orders have one request, so that the steps need no other data.
      data: sendNow(this.apiInscriptionsService.getMergedInscriptionData([this.tab.info.id])),
      users: sendNow(this.apiUsersService.getUsersAndRoles()),
    };
    const order = await this.readOrder();
    // Somebody else has decided on all of them, which the list behind this tab does not show yet.
    if (!order.some(({ status }) => status === RequestStatus.pending)) this.recordChanges.announce(['request', 'task']);
    return order;
  }

  private choice(): ValidationChoice {
    // Requests left pending are in neither list. With validate, reject and pending for three
    // requests, the first is selected, the second rejected, and the third not mentioned.
    const marked = (wanted: Decision) => this.rows().filter(({ decision }) => decision === wanted);
    return {
      selected: marked('validate').map(({ id }) => id),
      rejected: marked('reject').map(({ id, inscription }) => ({ id, inscriptionId: inscription.id })),
    };
  }

  /**
   * By default only the users go along, because the data covers a single request and the choice
   * may hold several.
   */
  private async openStepper(info: ValidationReads = { users: this.reads.users }): Promise<void> {
    const queryParams = { pos: this.tab.link.id };
    const options = { relativeTo: this.route, queryParams, skipLocationChange: true, info };
    // Set before navigating, or the question about losing changes would come up. If the navigation
    // does not succeed, the flag becomes false and the question is back.
    this.isOpeningStepper = true;
    this.isOpeningStepper = await this.router.navigate([JSON.stringify(this.choice())], options);
  }

  /** Waits for every answer. */
  private async reject(requests: ValidationChoice['rejected']): Promise<void> {
    // One failure does not keep the other rejections from being carried out. If the second and
    // third of three fail, the first stays rejected and the reason of the second is thrown.
    const answers = await Promise.allSettled(requests.map((request) => rejectPending(this.injector, request)));
    const failure = answers.find((answer) => answer.status === 'rejected');
    if (failure) throw failure.reason;
  }
}
