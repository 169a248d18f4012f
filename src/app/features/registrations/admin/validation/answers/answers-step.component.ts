/*
 * Ties the form kept in `ValidationRecord` to one submission, and lets the record decide how the
 * step ends. With purchases, the body is stored in the record and the parent is told to go on;
 * without them, `ValidationSender` takes over the same submission. The record can also reopen the
 * step, which runs the submission without sending.
 */
import { Component, computed, effect, inject, output, untracked, viewChild } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { submission } from '@shared/forms/submission';
import { LabelPipe } from '@shared/text/label.pipe';
import { FormSectionsComponent } from '../../../form/form-sections.component';
import { reversedDay } from '../../../schema/answer-texts';
import { sendErrors, ValidationSender } from '../end/validation-sender';
import { LastLookComponent } from '../summary/last-look.component';
import { ValidationRecord } from '../validation-record';
import { DifferencesComponent } from './differences.component';
import { KeptContactsComponent } from './kept-contacts.component';

/** Shows the answers of the requests to be corrected. Without prices, it is the last step, and sends the validation. */
@Component({
  selector: 'app-answers-step',
  imports: [
    AlertsComponent,
    DifferencesComponent,
    FormActionsComponent,
    FormSectionsComponent,
    KeptContactsComponent,
    LabelPipe,
    LastLookComponent,
    LoadStateComponent,
    ReactiveFormsModule,
    TranslatePipe,
  ],
  templateUrl: './answers-step.component.html',
  styleUrl: '../../../requests/request-part.scss',
})
export class AnswersStepComponent {
  protected readonly sender = inject(ValidationSender);
  protected readonly record = inject(ValidationRecord);

  /**
   * Carries no value: the body is in `record.confirmed`, which is set before this is emitted.
   */
  readonly confirmed = output();

  protected readonly lastLook = viewChild(LastLookComponent);
  /**
   * Needs a loaded request. A missing birthdate is passed on as it is, so `reversedDay` only gets
   * a real one.
   */
  protected readonly identity = computed(() => {
    const { firstName, lastName, secondSurname, birthdate, email } = this.record.request()!.userData;
    return [
      { label: 'global.inscription.name', value: firstName },
      { label: 'global.inscription.surname', value: lastName },
      { label: 'global.inscription.second_surname', value: secondSurname },
      { label: 'global.inscription.birthdate', value: birthdate && reversedDay(birthdate) },
      { label: 'global.inscription.email', value: email },
    ];
  });
  /**
   * The group is looked up through a function, since the answers may not be there yet or may have
   * been replaced by others.
   */
  protected readonly sending = submission(() => this.record.answers()?.group ?? null);

  constructor() {
    // Only `reopened` may trigger this again. Without `untracked`, signals read during the run
    // would become dependencies, too.
    effect(() => {
      // Shows what the office must decide once more.
      if (this.record.reopened()?.step === 'answers') untracked(() => void this.sending.run(() => false));
    });
  }

  protected async confirm(): Promise<void> {
    if (!this.record.hasPurchases()) return this.sender.confirm(this.sending);
    // Without a body, `false` ends the run: nothing is stored and the parent hears nothing.
    await this.sending.run(async () => {
      const body = await this.record.bodyNow();
      if (!body) return false;
      this.record.confirmed.set(body);
      return this.confirmed.emit();
    }, sendErrors);
  }
}
