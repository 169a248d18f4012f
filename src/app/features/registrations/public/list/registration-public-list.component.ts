/*
 * Loads the active registrations and lets the visitor fill the basket from them. The basket is
 * provided by RegistrationsPublicComponent and not here, so the choice outlasts this page while
 * the visitor moves through the sign-up. Pressing a registration adds it or goes on, and the added
 * signal holds the latest title until something is removed.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { MatButton, MatIconButton } from '@angular/material/button';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import type { Id, InscriptionRecord } from '@core/records';
import { servedResource } from '@core/served';
import { ImagesService } from '@core/services/images.service';
import { usePage } from '@layout/use-page';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { LabelPipe } from '@shared/text/label.pipe';
import { FixedSummaryComponent } from '../../basket/fixed-summary.component';
import { RegistrationBasket } from '../../basket/registration-basket.service';
import { RegistrationPublicWidgetComponent } from '../../basket/registration-public-widget.component';
import { LongDayPipe } from '../../eligibility/opening-days';
import { setRegistrationsMeta } from '../registrations-meta';

/** Lists the club's open registrations, each with a button that puts it into the basket. */
@Component({
  selector: 'app-registration-public-list',
  imports: [
    FixedSummaryComponent,
    LabelPipe,
    LazyLoadImageDirective,
    LoadStateComponent,
    LongDayPipe,
    MatButton,
    MatIconButton,
    RegistrationPublicWidgetComponent,
    RouterLink,
    TranslatePipe,
  ],
  templateUrl: './registration-public-list.component.html',
  styleUrl: './registration-public-list.component.scss',
})
export class RegistrationPublicListComponent {
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);
  protected readonly imagesService = inject(ImagesService);
  protected readonly basket = inject(RegistrationBasket);

  protected readonly inscriptions = servedResource('registrations', {
    load: () => this.apiInscriptionsService.getInscriptionsActiveNew(),
  });
  /** The title of the registration that was added last. */
  protected readonly added = signal('');
  protected readonly selectedCount = computed(() => this.basket.inscriptions().length);

  constructor() {
    usePage({ title: 'global.title.inscription' });
    setRegistrationsMeta();
  }

  /** Adds a registration, or goes on once it is chosen. A double click only adds. */
  protected press(newData: InscriptionRecord, { detail }: MouseEvent): void {
    // Asked before adding: when the second click of a double click arrives, the first has already
    // added the registration, and its detail of 2 stops it from going on. A single click has 1 and
    // a key press 0, so both go on.
    if (this.basket.has(newData.id)) {
      if (detail < 2) this.goInscription();
      return;
    }
    this.basket.add(newData);
    this.added.set(newData.title);
  }

  protected deleteInscription(id: Id): void {
    // Cleared whichever registration goes. After adding A and then B, removing A also clears B's
    // title, though B stays in the basket.
    this.added.set('');
    this.basket.remove(id);
  }

  protected goInscription(): void {
    void this.basket.goOn();
  }
}
