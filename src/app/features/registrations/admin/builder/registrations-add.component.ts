/*
 * Loads a blank draft and the answer to whether prices can be created, and shows the form once
 * both are there. On submit the form calls `onRegister`, which turns the draft into a definition.
 * With price setup switched on, the definition is emitted and nothing is posted here; otherwise it
 * is posted and the user goes to the list. A snapshot of the blank draft serves to tell real
 * changes from none.
 */
import { Component, computed, inject, Injector, input, linkedSignal, output, resource } from '@angular/core';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import { loaded } from '@core/loaded';
import type { Message } from '@core/requests/api-error';
import type { InscriptionDefinition } from '@core/records';
import { accountingRoles } from '@core/rights';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { RegistrationsRequestsService } from '@core/services/registrations-requests.service';
import { GlobalVars } from '@globals/globals.variable';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { isSame } from '@shared/forms/changes';
import { isLeft } from '@shared/forms/go-on';
import { CameBackDirective, readChoicesAgain } from '@shared/forms/read-again';
import { submission } from '@shared/forms/submission';
import { PriceSetup } from '../prices/price-setup.service';
import { creationErrors } from './error-keys';
import { schemasOf, valuesOf, wholeOf } from './registration-draft';
import type { WholeRegistration } from './registration-draft';
import { RegistrationDrafts } from './registration-drafts.service';
import { RegistrationFormComponent } from './registration-form.component';
import { inscriptionDefinition } from './registration-values';

/** Builds a new registration. It posts it, or hands it to the wizard if prices come next. */
@Component({
  selector: 'app-registrations-add',
  imports: [
    AlertsComponent,
    CameBackDirective,
    LoadStateComponent,
    MatSlideToggle,
    RegistrationFormComponent,
    TranslatePipe,
  ],
  template: `
    @if (draft.hasValue() && canCreatePrices.hasValue()) {
      @if (!canCreatePrices.value()) {
        <app-alerts type="warning" [mensaje]="pricesNotice" (appCameBack)="lookAgain()" />
      }
      <app-registration-form
        [draft]="draft.value()"
        [verb]="verb()"
        [save]="onRegister"
        [submission]="sending"
        [errorKeys]="errorKeys"
        [refusal]="refusal()"
      >
        @if (hasAccounting && canCreatePrices.value()) {
          <section>
            <h2>{{ 'module.registrations.price_management' | translate }}</h2>
            <mat-slide-toggle [checked]="configurePrices()" (change)="configurePrices.set($event.checked)">
              {{ 'module.registrations.configure_payment_options' | translate }}
            </mat-slide-toggle>
          </section>
        }
      </app-registration-form>
    } @else {
      <app-load-state [of]="[draft, canCreatePrices]" />
    }
  `,
  styleUrl: '../widgets/card-section.scss',
})
export class RegistrationsAddComponent {
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);
  private readonly drafts = inject(RegistrationDrafts);
  private readonly globalVars = inject(GlobalVars);
  /**
   * Kept for `isLeft()`, which is called after an await, where `inject()` no longer works.
   */
  private readonly injector = inject(Injector);
  private readonly priceSetup = inject(PriceSetup);
  private readonly registrationsRequestsService = inject(RegistrationsRequestsService);

  /** Why the platform refused the registration together with its prices. */
  readonly refusal = input<Message>('');
  /** The registration is complete, and its prices are next. */
  readonly finished = output<InscriptionDefinition>();

  /**
   * Replaces the form's default keys, which are those for modifying a registration.
   */
  protected readonly errorKeys = creationErrors;
  /**
   * Has to stand above `pricesNotice`, whose initializer reads it during construction.
   */
  protected readonly hasAccounting = inject(ClubsService).hasActiveModule('accounting');
  /** Only who may open the accounting settings is led there. */
  protected readonly pricesNotice: Message = {
    text: 'module.registrations.cant_create_prices',
    ...(this.hasAccounting &&
      inject(AuthService).hasSomeRole(accountingRoles) && {
        link: '/admin/accounting/config',
        linkText: 'global.navigation.config',
      }),
  };
  protected readonly draft = resource({
    loader: async () => {
      const draft = await this.drafts.blank();
      // Taken before the form is shown, so it holds the draft as it was before any input.
      this.blank = wholeOf(draft);
      return draft;
    },
  });
  private blank?: WholeRegistration;
  /**
   * The form is passed as a function because it does not exist until the draft has loaded; until
   * then the result is null.
   */
  protected readonly sending = submission(() => loaded(this.draft)?.form ?? null, {
    // A dirty flag alone is not enough: typing "A" into the title and deleting it leaves the form
    // dirty, yet the draft equals the blank one again and counts as unchanged. The flag is tested
    // first, which spares the comparison for an untouched form.
    isChanged: () => {
      const draft = loaded(this.draft);
      return !!draft?.form.dirty && !isSame(wholeOf(draft), this.blank);
    },
  });
  protected readonly canCreatePrices = resource({ loader: () => this.priceSetup.canCreatePrices() });
  /**
   * On by default where accounting is active and prices can be created; an answer still missing
   * counts as off. The user may switch it, but a changed answer from `canCreatePrices` sets it
   * back to the default.
   */
  protected readonly configurePrices = linkedSignal(() => this.hasAccounting && !!this.canCreatePrices.value());
  protected readonly verb = computed(() =>
    this.configurePrices() ? 'module.registrations.configure_prices' : 'module.registrations.create_inscription',
  );

  /**
   * Called from the warning, which is shown while prices cannot be created. Once the resource
   * holds true, the warning goes and, with accounting active, the price switch appears.
   */
  protected lookAgain(): void {
    readChoicesAgain(this.canCreatePrices, this.priceSetup.canCreatePrices());
  }

  /**
   * An arrow function, because it is handed to the form as a value and would lose `this` as a
   * method.
   */
  protected readonly onRegister = async (): Promise<void> => {
    // The form is rendered only when the draft has a value, hence the assertion.
    const { form, questions } = this.draft.value()!;
    // `getRawValue()` includes the access rules even while their group is disabled;
    // `inscriptionDefinition()` leaves them out unless `private` is set.
    const definition = inscriptionDefinition(
      form.getRawValue(),
      schemasOf(questions.fields, valuesOf(questions)),
      questions.conditions.links(),
    );
    // The save ends here without a request. The receiver of the event has to create the
    // registration along with its prices.
    if (this.configurePrices()) return this.finished.emit(definition);
    // A failed request rejects here, so neither the success message nor the navigation follows.
    await firstValueFrom(this.apiInscriptionsService.postInscriptionSchema(definition));
    this.registrationsRequestsService.registrationAlertMessage = 'module.registrations.inscription_created';
    // Whoever has already left stays where they are; the message above is set in either case.
    if (!isLeft(this.injector)) await this.globalVars.navigate('/admin/registrations/list');
  };
}
