import { Component, computed, inject, signal } from '@angular/core';
import type { Injector } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { FormControl, ReactiveFormsModule, Validators } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { MatError, MatFormField, MatLabel } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { MatProgressBar } from '@angular/material/progress-bar';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { GlobalVars } from '@globals/globals.variable';
import { ApiAccountingService } from '@communications/api-accounting.service';
import { AppService } from '@core/services/app.service';
import { DateService } from '@core/services/date.service';
import { DialogFrameComponent } from '../dialog-frame.component';
import { openDialog } from '../open-dialog';
import type { DialogSize } from '../open-dialog';
import { escapeHtml } from '@shared/text/escape-html';
import { FormValidators } from '@shared/forms/form-validators/form-validators';
import { LoadFailedComponent } from '@shared/feedback/load-failed.component';
import { questionOf } from './confirm-questions';
import type { ConfirmDialogData, WaitingQuestion } from './confirm-questions';

/** Asks before something is done. It does nothing itself: only `true` means yes. */
@Component({
  selector: 'app-confirm-dialog',
  imports: [
    DialogFrameComponent,
    LoadFailedComponent,
    MatButton,
    MatError,
    MatFormField,
    MatInput,
    MatLabel,
    MatProgressBar,
    ReactiveFormsModule,
    TranslatePipe,
  ],
  templateUrl: './confirm-dialog.component.html',
  styleUrl: './confirm-dialog.component.scss',
  host: { id: 'confirm-dialog-component' },
})
export class ConfirmDialogComponent {
  private readonly appService = inject(AppService);
  private readonly apiAccountingService = inject(ApiAccountingService);
  private readonly dateService = inject(DateService);
  private readonly globalVars = inject(GlobalVars);
  private readonly dialogRef = inject<MatDialogRef<unknown, true>>(MatDialogRef);
  protected readonly data = inject<ConfirmDialogData>(MAT_DIALOG_DATA);

  protected readonly question = questionOf(this.data);
  protected readonly isRemoval = this.data.type.startsWith('delete');
  protected readonly word = this.data.validationValue || null;
  protected readonly escapedWord = escapeHtml(this.word);
  protected readonly typedWord = new FormControl('', [Validators.required, FormValidators.equal(this.word)]);
  protected readonly waiting = signal(false);

  protected readonly movements = rxResource({
    params: () => this.data.paymentMethod && this.data.userId,
    stream: ({ params: user }) => this.apiAccountingService.getTransactionsByUser(user),
  });
  protected readonly pending = computed(() => {
    if (!this.movements.hasValue()) return null;
    return this.movements
      .value()
      .filter(
        ({ paymentMethod, paymentStatus }) =>
          paymentMethod === this.data.paymentMethod?.code && paymentStatus === 'PENDING',
      )
      .map(({ id, date, concept, value }) => {
        const day = this.dateService.getLocalDate(date.slice(0, 10));
        return {
          id,
          day: day.format('DD'),
          month: day.format('MMM'),
          concept,
          value: this.globalVars.getFormattedStringMoney(value),
        };
      });
  });

  constructor() {
    if (this.data.wait) this.appService.subscribe('close-modal', () => this.dialogRef.close());
  }

  static async open(injector: Injector, data: ConfirmDialogData, size: DialogSize = 'modal-sm'): Promise<boolean> {
    const dialog = openDialog<ConfirmDialogData, true>(injector, ConfirmDialogComponent, data, size);
    return (await firstValueFrom(dialog.afterClosed())) === true;
  }

  protected cancel(): void {
    this.dialogRef.close();
  }

  protected confirm(): void {
    if (this.word && this.typedWord.invalid) {
      this.typedWord.markAsTouched();
    } else if (this.data.wait) {
      // First: whoever listens may have nothing to do, and close the dialog at once.
      this.waiting.set(true);
      this.appService.broadcast(this.data.type as WaitingQuestion, null);
    } else {
      this.dialogRef.close(true);
    }
  }
}
