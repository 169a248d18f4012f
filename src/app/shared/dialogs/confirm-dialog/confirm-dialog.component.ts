/*
 * Shows the question that fits the given type and turns a yes into one of two outcomes. Without
 * `wait`, agreeing closes the dialog with true and the opener acts. With `wait`, agreeing
 * broadcasts the type on the app's bus, and the dialog stays until a "close-modal" event, so the
 * listener decides when it goes. Where a payment method comes with a user, it also loads that
 * person's movements, and what these contain can replace the question.
 */
import { Component, computed, inject, Injector, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { FormControl, Validators } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { GlobalVars } from '@globals/globals.variable';
import { ApiAccountingService } from '@communications/api-accounting.service';
import { pendingChargesOf } from '@core/pending-charges';
import { AppService } from '@core/services/app.service';
import { DateService } from '@core/services/date.service';
import { DialogFrameComponent } from '../dialog-frame.component';
import { escapeHtml } from '@shared/text/escape-html';
import { FormValidators } from '@shared/forms/form-validators/form-validators';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { leftOutText, selectedText } from '@shared/feedback/done-rows';
import { LoadFailedComponent } from '@shared/feedback/load-failed.component';
import { OtherPayersComponent } from '@shared/people/other-payers.component';
import { SpinnerComponent } from '@shared/feedback/spinner.component';
import { FormFields } from '@shared/forms/form-fields';
import { isDestructive, questionOf } from './confirm-questions';
import type { ConfirmDialogData, WaitingQuestion } from './confirm-questions';

/** Asks before an action, which the opener then runs. Only the result `true` means yes. */
@Component({
  selector: 'app-confirm-dialog',
  imports: [
    AlertsComponent,
    DialogFrameComponent,
    FormFields,
    LoadFailedComponent,
    MatButton,
    MatCheckbox,
    OtherPayersComponent,
    SpinnerComponent,
  ],
  templateUrl: './confirm-dialog.component.html',
  styleUrl: './confirm-dialog.component.scss',
  host: { id: 'confirm-dialog-component', '[class.destructive]': 'isDestructive' },
})
export class ConfirmDialogComponent {
  private readonly appService = inject(AppService);
  private readonly apiAccountingService = inject(ApiAccountingService);
  private readonly dateService = inject(DateService);
  private readonly injector = inject(Injector);
  private readonly globalVars = inject(GlobalVars);
  private readonly dialogRef = inject<MatDialogRef<unknown, true>>(MatDialogRef);
  protected readonly data = inject<ConfirmDialogData>(MAT_DIALOG_DATA);

  protected readonly question = questionOf(this.data);
  protected readonly selected = selectedText(this.injector, this.data.count ?? 0, this.data.leftOut);
  protected readonly leftOut = this.data.leftOut && leftOutText(this.injector, this.data.leftOut);
  protected readonly verb = verbOf(this.data.type);
  protected readonly isDestructive = isDestructive(this.data.type);
  /**
   * An empty string becomes null too, so that `confirm` asks for no typed word.
   */
  protected readonly word = this.data.validationValue || null;
  protected readonly escapedWord = escapeHtml(this.word);
  /**
   * Without a word this control's validity means nothing, which is why `confirm` tests `word`
   * first.
   */
  protected readonly typedWord = new FormControl('', [Validators.required, FormValidators.equal(this.word)]);
  /**
   * Set by `confirm` and not set back here: once waiting, the dialog ends by being closed.
   */
  protected readonly waiting = signal(false);

  protected readonly movements = rxResource({
    // Undefined unless both a payment method and a user are given. The resource then stays idle
    // and sends no request.
    params: () => this.data.paymentMethod && this.data.userId,
    stream: ({ params: user }) => this.apiAccountingService.getTransactionsByUser(user),
  });
  protected readonly pending = computed(() => {
    // Null while loading, after a failure, and where nothing was to be loaded.
    if (!this.movements.hasValue()) return null;
    const { paymentMethod, userId } = this.data;
    const { own, remitted, payers } = pendingChargesOf(userId!, this.movements.value(), paymentMethod?.code);
    const movements = own.map(({ id, date, concept, value }) => {
      // Only the first ten characters, the length of YYYY-MM-DD, reach the date service, so a time
      // or zone after them cannot move the movement to a neighbouring day.
      const day = this.dateService.getLocalDate(date.slice(0, 10));
      return {
        id,
        day: day.format('DD'),
        month: day.format('MMM'),
        concept,
        value: this.globalVars.getFormattedStringMoney(value),
      };
    });
    const debits = remitted.map(
      ({ concept, value }) => `${concept} (${this.globalVars.getFormattedStringMoney(value)})`,
    );
    return { movements, debits: debits.join(', '), payers };
  });
  /** New payment data serve no pending movement if others pay all of them, or the bank has them. */
  protected readonly questionKey = computed(() => {
    // While `pending` is null all three are undefined, so the question's own key stands until the
    // movements are known.
    const { movements, debits, payers } = this.pending() ?? {};
    // One remitted charge and no own movement gives "are you sure"; with one own movement as well,
    // the original question stays.
    const servesNone = (debits || payers?.length) && !movements?.length;
    return servesNone ? 'module.shared.dialog.confirm.are-you-sure' : this.question.key;
  });

  constructor() {
    // The result is undefined here even after a yes. `runConfirmed` therefore ignores it and
    // awaits the promise of its own run.
    if (this.data.wait) this.appService.subscribe('close-modal', () => this.dialogRef.close());
  }

  protected cancel(): void {
    this.dialogRef.close();
  }

  protected confirm(): void {
    // A wrong or missing word keeps the dialog open. Marking the field as touched lets its error
    // show before the user has left it.
    if (this.word && this.typedWord.invalid) {
      this.typedWord.markAsTouched();
    } else if (this.data.wait) {
      // The dialog waits first, because a listener with nothing to do closes it during the broadcast.
      this.waiting.set(true);
      // `runConfirmed` listens for this type and starts the action on the first broadcast only; a
      // repeated one finds its promise already set.
      this.appService.broadcast(this.data.type as WaitingQuestion, null);
    } else {
      this.dialogRef.close(true);
    }
  }
}

/**
 * The order counts: the exact types come before the general rules, or "delete-publication" and
 * "delete-request-inscription" would get the plain remove label. By those rules "reject-report"
 * gives refuse, "delete-team" gives remove and "verify-users" gives accept.
 */
function verbOf(type: string): string {
  // The post's menus use other words than the general button.
  if (type === 'delete-publication') return 'module.publications.remove_publication';
  if (type === 'hide-publication') return 'module.publications.hide_publication';
  if (type === 'show-publication') return 'module.publications.show_publication';
  if (type === 'delete-request-inscription' || /(^|-)reject-/.test(type)) return 'global.button.refuse';
  return type.startsWith('delete') ? 'global.button.remove' : 'global.button.accept';
}
