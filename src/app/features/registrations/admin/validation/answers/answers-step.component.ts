import { Component, computed, effect, inject, output, untracked, viewChild } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import type { ValidationBody } from '@core/records';
import { outcomeUnknownKey } from '@core/requests/api-error';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { submission } from '@shared/forms/submission';
import { LabelPipe } from '@shared/text/label.pipe';
import { FormSectionsComponent } from '../../../form/form-sections.component';
import { reversedDay } from '../../../schema/answer-texts';
import { ValidationEnd } from '../end/validation-end.service';
import { LastLookComponent } from '../summary/last-look.component';
import { ValidationRecord } from '../validation-record';
import { DifferencesComponent } from './differences.component';
import { KeptContactsComponent } from './kept-contacts.component';

const errorKeys = {
  404: 'module.registrations.already_validated',
  EREQUESTCLOSED: 'module.registrations.already_validated',
  default: 'module.registrations.send_error',
  unanswered: outcomeUnknownKey,
};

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
  styles: `
    :host,
    form {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: var(--space-4);
    }

    dl {
      padding: var(--space-4);
      border-radius: var(--radius-m);
      background: var(--ground);

      div {
        display: flex;
        flex-wrap: wrap;
        column-gap: var(--space-2);
      }
    }
  `,
})
export class AnswersStepComponent {
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);
  private readonly end = inject(ValidationEnd);
  protected readonly record = inject(ValidationRecord);

  readonly confirmed = output();

  protected readonly lastLook = viewChild(LastLookComponent);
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
  protected readonly sending = submission(() => this.record.answers()?.group ?? null);

  constructor() {
    effect(() => {
      if (this.record.reopened()?.step === 'answers') untracked(() => this.showQuestions());
    });
  }

  protected async confirm(): Promise<void> {
    await this.sending.run(async () => {
      const body = await this.record.bodyNow();
      if (!body) return false;
      if (!this.record.hasPurchases()) return this.validate(body);
      this.record.confirmed.set(body);
      return this.confirmed.emit();
    }, errorKeys);
  }

  /** Shows what the office must decide once more. */
  private showQuestions(): void {
    void this.sending.run(() => false);
  }

  private async validate(body: ValidationBody): Promise<void> {
    const { inscriptionIds, id, forTeam } = this.record.request()!;
    const sent = this.apiInscriptionsService.sendInscriptionValidationMulti(body, inscriptionIds, id);
    const { user } = await firstValueFrom(sent);
    await this.end.start(user?.id ?? null, forTeam);
  }
}
