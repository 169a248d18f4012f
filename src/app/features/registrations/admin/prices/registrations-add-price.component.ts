/*
 * Loads what the club has set up for selling and, for an open registration, its stored product,
 * and holds both in a `PriceForm` that the user edits. `recordForm` ties together the loading, the
 * values to compare and the saving, and `model` follows its stored state. `submit` then takes one
 * of two paths: with a registration it builds the product, asks for confirmation if requests are
 * affected, and posts it; without one it hands the prices to `create`.
 */
import {
  afterRenderEffect,
  Component,
  DestroyRef,
  inject,
  Injector,
  input,
  linkedSignal,
  output,
  viewChild,
} from '@angular/core';
import type { ElementRef, WritableSignal } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { firstValueFrom, from } from 'rxjs';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import { ApiStoreService } from '@communications/api-store.service';
import type { AccountingTax, Id, Money, ProductPrices, ShopProductRecord } from '@core/records';
import { errorStatus, StillEditing } from '@core/requests/api-error';
import { beforeSave } from '@core/requests/before-save';
import { GlobalVars } from '@globals/globals.variable';
import { NextStep } from '@layout/next-step.service';
import { changeText } from '@shared/dialogs/confirm-changes';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { recordForm } from '@shared/forms/record-form';
import { SelectFieldComponent } from '@shared/forms/select-field.component';
import { amountText, injectDecimalMark } from '@shared/forms/typed-amount/amount-text';
import { rebuiltForm } from '../../form/rebuilt-form';
import { creationErrors } from '../builder/error-keys';
import { injectOpenRegistration } from '../registration/open-registration';
import type { OpenRegistration } from '../registration/open-registration';
import { editedPrices, priceLabels, priceValuesOf } from './edited-prices';
import type { EditedPrices } from './edited-prices';
import { PriceForm } from './price-form';
import { PriceGroupComponent } from './price-group.component';
import { PricePanelsComponent } from './price-panels.component';
import { PriceSetup } from './price-setup.service';
import { productPrices } from './values-to-product';
import { changesForRequests } from './waiting-requests';

/** Sets the prices of a registration. In its tab it posts them itself; in the wizard it hands them over. */
@Component({
  selector: 'app-registrations-add-price',
  imports: [
    AlertsComponent,
    FormActionsComponent,
    LoadStateComponent,
    MatButton,
    MatSlideToggle,
    PriceGroupComponent,
    PricePanelsComponent,
    ReactiveFormsModule,
    SelectFieldComponent,
    TranslatePipe,
  ],
  templateUrl: './registrations-add-price.component.html',
  styles: `
    @use '../widgets/blocks';
    @use '../widgets/card-section';

    form {
      @include blocks.page;
    }

    form > h2 {
      font-size: var(--text-xl);
    }
  `,
})
export default class RegistrationsAddPriceComponent {
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);
  private readonly apiStoreService = inject(ApiStoreService);
  private readonly decimalMark = injectDecimalMark();
  private readonly destroyRef = inject(DestroyRef);
  private readonly globalVars = inject(GlobalVars);
  private readonly injector = inject(Injector);
  private readonly priceSetup = inject(PriceSetup);
  private readonly translateService = inject(TranslateService);

  /** In the wizard: the registration is complete, and its prices are next. */
  readonly isNext = input(false);
  /** In the wizard: creates the registration with these prices. */
  readonly create = input<(prices: ProductPrices) => Promise<void>>();
  /** In the wizard: back to the registration itself. */
  readonly back = output();

  private readonly heading = viewChild<ElementRef<HTMLElement>>('heading');

  /** Null in the wizard. */
  protected readonly registration = injectOpenRegistration();
  /**
   * Follows the stored form but stays writable, as `rebuiltForm` is given it to work with.
   * `prices` is initialized after this field, so it may be read inside the function but not
   * directly here.
   */
  protected readonly model: WritableSignal<PriceForm | null> = linkedSignal(() => this.prices.stored());
  protected readonly prices = recordForm('registration', {
    load: () => from(this.load()),
    form: rebuiltForm(this.model, {
      formOf: ({ configurationForm }) => configurationForm,
      valuesOf: (model) => this.valuesOf(model),
      // The new form keeps the context and the stored product of the old one; just the edited
      // values are replaced.
      withValues: ({ context, product }, values) => new PriceForm(context, product, priceValuesOf(values)),
    }),
    values: (model) => this.valuesOf(model),
    labels: priceLabels,
  });

  constructor() {
    const nextStep = inject(NextStep);
    // The pressed button is hidden with the previous step.
    afterRenderEffect(() => {
      // The heading is undefined until the form is drawn. Both are signals, so this runs again
      // when the heading appears or the step becomes the next one.
      const heading = this.heading()?.nativeElement;
      if (heading && this.isNext()) nextStep.startOn(heading);
    });
  }

  protected async submit(model: PriceForm): Promise<void> {
    if (model.configurationForm.invalid) model.openFirstInvalid();
    // Both are read once, so the path taken and its error text cannot disagree. Without a
    // registration `create` has to be bound, which the `!` below relies on.
    const [registration, create] = [this.registration, this.create()];
    await this.prices.sending.run(
      () => (registration ? this.submitEdit(registration) : create!(model.prices())),
      registration ? 'module.registrations.inscription_modification_error' : creationErrors,
    );
  }

  /**
   * `getRawValue` includes disabled controls, which `value` would leave out.
   */
  private valuesOf(model: PriceForm): EditedPrices {
    const money = (amount: number) => `${amountText(amount, this.decimalMark)} ${model.context.coin.symbol}`;
    return editedPrices(model.configurationForm.getRawValue(), money);
  }

  private async load(): Promise<PriceForm> {
    // Both requests run side by side. In the wizard `registration` is null, so no product is asked
    // for and the form starts without one.
    const [context, product] = await Promise.all([
      this.priceSetup.context(),
      this.registration && this.productOf(this.registration.id),
    ]);
    return new PriceForm(context, product);
  }

  /** Any failure but "not found" is passed on: an empty form in its place would overwrite the stored prices. */
  private async productOf(id: Id): Promise<ShopProductRecord | null> {
    try {
      const product = await firstValueFrom(this.apiStoreService.getProductOfInscription(id));
      // An answer without an id counts as no product, just like a 404. `submitEdit` then sends a
      // new product instead of naming a stored one.
      return product?.id ? product : null;
    } catch (error) {
      if (errorStatus(error) === 404) return null;
      throw error;
    }
  }

  /** Families that have signed up for one price must not be charged another without a word. */
  private async confirmForRequests(
    id: Id,
    stored: ShopProductRecord,
    edited: ProductPrices,
    taxes: AccountingTax[],
  ): Promise<void> {
    // If this request fails, the error leaves the method before anything is posted.
    const { inscriptions } = await beforeSave(
      this.apiInscriptionsService.getInscriptionsReceivedByIdNew(id, true, true),
    );
    // Missing inscriptions or requests count as none.
    const requests = (inscriptions ?? []).flatMap(({ inscriptionRequest }) => inscriptionRequest ?? []);
    // Undefined means that there is no amount to show and gives the text for a removed price; an
    // amount of 0 is still formatted as money.
    const money = (amount?: Money) =>
      amount === undefined
        ? this.translateService.instant('module.shared.dialog.both_changed.removed')
        : this.globalVars.getFormattedStringMoney(amount);
    // Each change becomes one line of the warning; for three requests it begins with '3 ×'.
    const lines = changesForRequests(stored, edited as ShopProductRecord, requests, taxes).map(
      ({ name, count, before, now }) =>
        `${count} × ${changeText(this.injector, { label: name, before: money(before), now: money(now) })}`,
    );
    const question = { type: 'change-chosen-prices', warning: lines.join('\n') } as const;
    // Without affected requests no question is asked. A refusal throws, so the callback in
    // `submitEdit` ends before it posts the product.
    if (lines.length && !(await openConfirmDialog(this.injector, question))) throw new StillEditing();
  }

  /** The platform replaces the product, of which somebody else may have changed, or sold, a part meanwhile. */
  private async submitEdit(registration: OpenRegistration): Promise<void> {
    await this.prices.save(async (values, present) => {
      // Taking both from `present` keeps the id, the old prices, the taxes and the coin used below
      // from the same state.
      const { product, context } = present!;
      // A stored product is named by its id and keeps its title. A first one takes the title of
      // the registration and is tied to it by `inscriptionId`.
      const target = product
        ? { id: product.id, title: product.title }
        : { title: (await registration.record()).title, inscriptionId: registration.id };
      // `target` is spread after the prices, so its id and title win over entries of the same
      // name.
      const body = {
        ...productPrices(priceValuesOf(values), context.coin),
        ...target,
        productAdditional: [],
        productImg: [],
      };
      // This has to come before the post, while the stored prices can still be compared and the
      // save can still be called off. Without a stored product there is nothing to compare.
      if (product) await this.confirmForRequests(registration.id, product, body, context.taxes);
      return firstValueFrom(this.apiStoreService.createProduct(body));
    });
    // If the save rejects, neither this report nor the change of tab takes place.
    registration.reportSaved();
    // The administrator may have turned to another tab meanwhile.
    if (!this.destroyRef.destroyed) await registration.show('all');
  }
}
