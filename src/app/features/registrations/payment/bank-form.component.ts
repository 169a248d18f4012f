/*
 * Shows the payer's account holder, document and IBAN for editing once the account has loaded, and
 * a load state until then. Payer is both ends of the path: it supplies the account that the form
 * starts from and receives the typed one on submit. The submission state inside the record is
 * shared with the template, where it drives the form actions and blocks cancelling while a save
 * runs.
 */
import { Component, inject, output } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NonNullableFormBuilder, Validators } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { ownerLength } from '@core/iban';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { requiredText } from '@shared/forms/controls';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { FormFields } from '@shared/forms/form-fields';
import { FormValidators } from '@shared/forms/form-validators/form-validators';
import { recordForm } from '@shared/forms/record-form';
import { redrawWith } from '@shared/forms/redraw-with';
import { Payer } from './payer.service';

/** Adds or changes the payer's account for direct debits. */
@Component({
  selector: 'app-bank-form',
  imports: [FormActionsComponent, FormFields, LoadStateComponent, MatButton, TranslatePipe],
  template: `
    @let fields = form.controls;
    @let required = 'global.validator.required' | translate;
    @if (account.isReady()) {
      <form class="form-grid" [formGroup]="form" (ngSubmit)="saveDOMInfo()">
        <mat-form-field>
          <mat-label>{{ 'module.user.account_owner' | translate }}</mat-label>
          <input matInput formControlName="owner" autocomplete="name" autocapitalize="words" />
          <mat-error>
            {{ fields.owner.hasError('required') ? required : ('global.validator.length' | translate: ownerLength) }}.
          </mat-error>
        </mat-form-field>
        <mat-form-field>
          <mat-label>{{ 'global.placeholder.identification_document' | translate }}</mat-label>
          <input
            matInput
            formControlName="ownerIdentificationDocument"
            autocomplete="off"
            autocapitalize="characters"
            spellcheck="false"
          />
          <mat-error>
            {{
              fields.ownerIdentificationDocument.hasError('required')
                ? required
                : ('global.validator.identification_document' | translate)
            }}
          </mat-error>
        </mat-form-field>
        <mat-form-field class="wide">
          <mat-label>IBAN</mat-label>
          <input matInput formControlName="iban" autocomplete="off" autocapitalize="characters" spellcheck="false" />
          <mat-error
            >{{ fields.iban.hasError('required') ? required : ('global.validator.iban' | translate) }}.</mat-error
          >
        </mat-form-field>
        <app-form-actions verb="global.common.save" [submission]="account.sending">
          <button
            matButton="outlined"
            type="button"
            [disabled]="!payer.hasData('DOM') || account.sending.busy()"
            (click)="cancelled.emit()"
          >
            {{ 'global.common.cancel' | translate }}
          </button>
        </app-form-actions>
      </form>
    } @else {
      <app-load-state size="small" [of]="account" />
    }
  `,
})
export class BankFormComponent {
  protected readonly payer = inject(Payer);

  /**
   * Comes from the cancel button alone, which is disabled while the payer has no 'DOM' data or a
   * save is running. The form neither closes nor resets itself here, so that is up to whoever
   * listens.
   */
  readonly cancelled = output();

  /**
   * The template can read only members of the class. The validators below use the same limits, so
   * the message and the rule agree.
   */
  protected readonly ownerLength = ownerLength;
  /**
   * Length validators let an empty text pass, so each field also needs its required rule. The
   * template asks for that error first and otherwise shows the message about length or format.
   */
  protected readonly form = inject(NonNullableFormBuilder).group({
    owner: requiredText('', Validators.minLength(ownerLength.minlength), Validators.maxLength(ownerLength.maxlength)),
    // A foreign holder has a passport, so the rule is that of the sign-up form.
    ownerIdentificationDocument: ['', [Validators.required, FormValidators.MinCharacters(7)(true)]],
    iban: ['', [Validators.required, FormValidators.IBAN]],
  });
  /**
   * Has to stand below the form, since fields are initialised from top to bottom and this one
   * reads it at once.
   */
  protected readonly account = recordForm('person', {
    load: () => this.payer.account(),
    form: this.form,
    // The account is handed on as it is, so its keys have to match the names of the controls.
    values: (account) => account,
  });

  constructor() {
    redrawWith(() => this.form);
    // Without an argument, takeUntilDestroyed works only in an injection context such as this
    // constructor. Material shows errors on touched fields, so a 'DOM' reminder reveals what is
    // missing even if the payer has typed nothing.
    this.payer.reminders.pipe(takeUntilDestroyed()).subscribe((code) => {
      if (code === 'DOM') this.form.markAllAsTouched();
    });
  }

  protected async saveDOMInfo(): Promise<void> {
    await this.account.sending.run(() => this.account.save((typed) => this.payer.saveAccount(typed)));
  }
}
