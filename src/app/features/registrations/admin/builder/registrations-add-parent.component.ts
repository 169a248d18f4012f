import { Location } from '@angular/common';
import {
  afterRenderEffect,
  Component,
  computed,
  DestroyRef,
  DOCUMENT,
  ElementRef,
  inject,
  Injector,
  signal,
  untracked,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { ApiStoreService } from '@communications/api-store.service';
import { errorCode, errorKey, StillEditing } from '@core/requests/api-error';
import type { Message } from '@core/requests/api-error';
import type { InscriptionDefinition, ProductPrices } from '@core/records';
import { RegistrationsRequestsService } from '@core/services/registrations-requests.service';
import { GlobalVars } from '@globals/globals.variable';
import { PageTitle } from '@layout/page-title.service';
import { usePage } from '@layout/use-page';
import { isLeft } from '@shared/forms/go-on';
import { firstField } from '@shared/forms/focus-invalid';
import { askBeforeLosing } from '@shared/forms/unsaved-changes';
import RegistrationsAddPriceComponent from '../prices/registrations-add-price.component';
import { creationErrors, creationRefusals } from './error-keys';
import { RegistrationsAddComponent } from './registrations-add.component';

const pricePhase = 'prices';

/**
 * Creates a registration and its prices with one request. Both phases stay alive until it has succeeded, so whichever
 * the platform refuses can be corrected without typing anything again.
 */
@Component({
  selector: 'app-registrations-add-parent',
  imports: [RegistrationsAddComponent, RegistrationsAddPriceComponent],
  template: `
    <div [hidden]="phase() !== 1"><app-registrations-add [refusal]="refusal()" (finished)="showPrices($event)" /></div>
    @if (inscription()) {
      <div [hidden]="phase() !== 2">
        <app-registrations-add-price [isNext]="phase() === 2" [create]="create" (back)="location.back()" />
      </div>
    }
  `,
})
export default class RegistrationsAddParentComponent {
  private readonly apiStoreService = inject(ApiStoreService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly document = inject(DOCUMENT);
  private readonly globalVars = inject(GlobalVars);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private readonly registrationsRequestsService = inject(RegistrationsRequestsService);
  private readonly route = inject(ActivatedRoute);
  private readonly router = inject(Router);

  protected readonly location = inject(Location);
  protected readonly inscription = signal<InscriptionDefinition | null>(null);
  /** The prices have an entry of their own in the history, so that a step back leads to the registration. */
  private readonly fragment = toSignal(this.route.fragment);
  protected readonly phase = computed(() => (this.inscription() && this.fragment() === pricePhase ? 2 : 1));

  protected readonly refusal = signal<Message>('');

  /** Nothing asks while the registration is being sent. */
  private isSent = false;
  /** Where the registration was left for its prices. */
  private leftAt: Element | null = null;

  constructor() {
    askBeforeLosing(() => !!this.inscription() && !this.isSent);
    usePage(() => ({
      title: 'module.registrations.new_inscription',
      backLink: true,
      customLink: this.phase() === 1 ? '/admin/registrations/list' : null,
    }));
    inject(PageTitle).addPart(() => (this.phase() === 2 ? 'module.store.payment_configuration' : null));
    afterRenderEffect(() => {
      if (this.phase() === 2 || !this.leftAt) return;
      // The reason of a refusal stands at the top.
      const target = untracked(this.refusal) ? firstField(this.host) : (this.leftAt as HTMLElement);
      target?.focus({ preventScroll: true });
    });
  }

  protected showPrices(inscription: InscriptionDefinition): void {
    this.leftAt = this.document.activeElement;
    this.inscription.set(inscription);
    this.refusal.set('');
    void this.router.navigate([], { relativeTo: this.route, fragment: pricePhase });
  }

  protected readonly create = async (prices: ProductPrices): Promise<void> => {
    const inscriptionData = this.inscription()!;
    const { title } = inscriptionData.inscription;
    const product = { ...prices, title, inscriptionData, productAdditional: [], productImg: [] };
    this.isSent = true;
    try {
      await firstValueFrom(this.apiStoreService.createProduct(product));
    } catch (error) {
      this.isSent = false;
      // Whoever has left reads the reason in the page alert.
      if (!Object.hasOwn(creationRefusals, errorCode(error)) || this.destroyRef.destroyed) throw error;
      this.refusal.set(errorKey(error, creationErrors));
      // Unlike a step back, this starts at the top, where the reason stands.
      void this.router.navigate([], { relativeTo: this.route, replaceUrl: true });
      throw new StillEditing();
    }
    this.registrationsRequestsService.registrationAlertMessage = 'module.registrations.inscription_created';
    if (!isLeft(this.injector)) await this.globalVars.navigate('/admin/registrations/list');
  };
}
