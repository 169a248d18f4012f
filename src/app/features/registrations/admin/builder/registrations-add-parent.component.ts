import { Component, DestroyRef, DOCUMENT, inject, Injector, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApiStoreService } from '@communications/api-store.service';
import { errorCode, errorKey } from '@core/api-error';
import type { InscriptionDefinition } from '@core/records';
import { RegistrationsRequestsService } from '@core/services/registrations-requests.service';
import { StoreService } from '@core/services/store.service';
import type { StoreEvents } from '@core/services/store.service';
import { GlobalVars } from '@globals/globals.variable';
import { usePage } from '@layout/use-page';
import { showFailure } from '@shared/feedback/attempt';
import { askBeforeLosing } from '@shared/forms/unsaved-changes';
import { RegistrationsAddPriceComponent } from '../prices/registrations-add-price.component';
import { creationErrors, creationRefusals } from './error-keys';
import { RegistrationsAddComponent } from './registrations-add.component';

/**
 * Creates a registration and its prices with one request. Both phases stay alive until it has succeeded, so whichever
 * the platform refuses can be corrected without typing anything again.
 */
@Component({
  selector: 'app-registrations-add-parent',
  imports: [RegistrationsAddComponent, RegistrationsAddPriceComponent],
  template: `
    <div [hidden]="phase() !== 1"><app-registrations-add /></div>
    @if (inscription()) {
      <div [hidden]="phase() !== 2"><app-registrations-add-price /></div>
    }
  `,
})
export class RegistrationsAddParentComponent {
  private readonly apiStoreService = inject(ApiStoreService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly globalVars = inject(GlobalVars);
  private readonly injector = inject(Injector);
  private readonly registrationsRequestsService = inject(RegistrationsRequestsService);
  private readonly storeService = inject(StoreService);
  private readonly window = inject(DOCUMENT).defaultView;

  protected readonly phase = signal<1 | 2>(1);
  protected readonly inscription = signal<InscriptionDefinition | null>(null);

  private isCreated = false;

  constructor() {
    askBeforeLosing(() => !!this.inscription() && !this.isCreated);
    usePage({ title: 'module.registrations.new_inscription', customLink: '/admin/registrations/list' });
    this.storeService.subscribe('inscriptionFinished', (inscription) => {
      this.inscription.set(inscription);
      this.show(2);
    });
    this.storeService.subscribe('priceFinished', (prices) => void this.submit(prices));
  }

  private async submit(prices: StoreEvents['priceFinished']): Promise<void> {
    const inscriptionData = this.inscription()!;
    const { title } = inscriptionData.inscription;
    const product = { ...prices, title, inscriptionData, productAdditional: [], productImg: [] };
    try {
      await firstValueFrom(this.apiStoreService.createProduct(product));
    } catch (error) {
      return this.reportFailure(error);
    }
    this.isCreated = true;
    this.registrationsRequestsService.registrationAlertMessage = 'module.registrations.inscription_created';
    // The administrator may have gone to another page meanwhile.
    if (!this.destroyRef.destroyed) await this.globalVars.navigate('/admin/registrations/list');
  }

  private reportFailure(error: unknown): void {
    const message = errorKey(error, creationErrors);
    if (this.destroyRef.destroyed) return showFailure(this.injector, message);
    const isAboutRegistration = Object.hasOwn(creationRefusals, errorCode(error));
    this.storeService.broadcast('priceFailed', isAboutRegistration ? '' : message);
    if (!isAboutRegistration) return;
    showFailure(this.injector, message);
    this.show(1);
  }

  private show(phase: 1 | 2): void {
    this.phase.set(phase);
    this.window?.scrollTo({ top: 0 });
  }
}
