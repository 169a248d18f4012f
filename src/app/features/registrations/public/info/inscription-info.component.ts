/*
 * Loads the registration whose id is in the input, writes the page's meta data from it and offers
 * it for the basket. An effect waits for the resource: a record goes to onLoaded, which may also
 * add it to the basket, and an empty answer sets the status 404 where there is a server response.
 * After that, the button works through press, which adds first and goes on at a later click.
 */
import { isPlatformBrowser } from '@angular/common';
import { Component, computed, effect, inject, input, PLATFORM_ID, RESPONSE_INIT, untracked } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { Router, RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { GlobalVars } from '@globals/globals.variable';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import { numberFormatter } from '@core/money';
import type { Id, InscriptionRecord } from '@core/records';
import { servedResource } from '@core/served';
import { ClubsService } from '@core/services/clubs.service';
import { ImagesService } from '@core/services/images.service';
import { SeoNamesService } from '@core/services/seo-names.service';
import { usePage } from '@layout/use-page';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { HtmlDirective } from '@shared/text/html.directive';
import { LabelPipe } from '@shared/text/label.pipe';
import { SafePipe } from '@shared/text/safe.pipe';
import { RegistrationBasket } from '../../basket/registration-basket.service';
import { isOpen, LongDayPipe } from '../../eligibility/opening-days';
import { signUpPages } from '../../sign-up/sign-up-address';

/** Shows one registration in full, with the button that puts it into the basket. */
@Component({
  selector: 'app-inscription-info',
  imports: [
    AlertsComponent,
    HtmlDirective,
    LabelPipe,
    LazyLoadImageDirective,
    LoadStateComponent,
    LongDayPipe,
    MatButton,
    RouterLink,
    SafePipe,
    TranslatePipe,
  ],
  templateUrl: './inscription-info.component.html',
  styleUrl: './inscription-info.component.scss',
})
export default class InscriptionInfoComponent {
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);
  private readonly clubsService = inject(ClubsService);
  private readonly imagesService = inject(ImagesService);
  private readonly seoNamesService = inject(SeoNamesService);
  private readonly router = inject(Router);
  private readonly basket = inject(RegistrationBasket);
  private readonly isBrowser = isPlatformBrowser(inject(PLATFORM_ID));

  readonly inscriptionId = input.required<Id>();
  /** "true" puts the registration into the basket. */
  readonly value = input<string>();

  protected readonly found = servedResource('registration', {
    params: this.inscriptionId,
    load: (id) => this.apiInscriptionsService.getInscriptionNewByIds([id]),
  });
  /**
   * The request answers with a list. An empty list gives undefined, just as loading and failure
   * do, so code that must tell them apart also asks found.hasValue().
   */
  protected readonly inscription = computed(() => (this.found.hasValue() ? this.found.value().at(0) : undefined));
  protected readonly image = computed(() =>
    this.inscription()?.inscriptionImage ? this.imagesService.getInscriptionImageMedium(this.inscriptionId()) : '',
  );
  protected readonly coinIcon = computed(() => this.clubsService.getCoin().symbol);
  protected readonly isChosen = computed(() => this.basket.has(this.inscriptionId()));

  constructor() {
    usePage({ customBackLink: inject(GlobalVars).setLanguageInUrl(signUpPages.list), bottomBar: true });
    // Null in the browser, where there is no response whose status could be set.
    const response = inject(RESPONSE_INIT, { optional: true });
    effect(() => {
      const inscription = this.inscription();
      // Leaves while loading and after a failed request, so only a loaded but empty list becomes a
      // 404.
      if (!this.found.hasValue()) return;
      // Untracked, because onLoaded reads further signals, such as value(). Tracking them would
      // run the effect again and could put back a registration that had been removed from the
      // basket.
      if (inscription) untracked(() => this.onLoaded(inscription));
      else if (response) response.status = 404;
    });
  }

  /** A rendered page may be cached, so only the browser compares the dates with the present. */
  protected canRegister(inscription: InscriptionRecord): boolean {
    // On the server only the stock counts, so a registration outside its dates is still rendered
    // as available until the browser checks it.
    return !inscription.notStock && (!this.isBrowser || isOpen(inscription));
  }

  /** Adds the registration, or goes on once it is chosen. A double click only adds. */
  protected press(inscription: InscriptionRecord, { detail }: MouseEvent): void {
    // The first click of a double click has detail 1 and adds; the second has detail 2, finds the
    // registration chosen and does nothing. A later single click, or a key press with detail 0,
    // goes on.
    if (!this.isChosen()) this.basket.add(inscription);
    else if (detail < 2) void this.basket.goOn();
  }

  /** Formats a price, which the summary has in major units. */
  protected amountOf(price: number): string {
    // 25 % 1 is 0, so no decimals are forced; 25.5 % 1 is 0.5, so at least two are shown, as in
    // 25.50.
    const minimumFractionDigits = price % 1 ? 2 : 0;
    return numberFormatter(this.clubsService.getLocale(), { minimumFractionDigits }).format(price);
  }

  private onLoaded(inscription: InscriptionRecord): void {
    // Addresses that differ only in their query give the same url.
    const [url] = this.router.url.split('?');
    this.seoNamesService.setMeta({
      title: inscription.title,
      description: () => this.seoNamesService.text('global.title.club_registrations'),
      image: this.image() || this.imagesService.seoImage(),
      url,
    });
    // The server never fills the basket, even if the address asks for it.
    if (this.isBrowser && this.value() === 'true') this.basket.add(inscription);
  }
}
