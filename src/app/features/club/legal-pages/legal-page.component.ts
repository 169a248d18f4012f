/*
 * Shows the legal page named by its input, from two sources: the fixed texts in the route's data
 * and the club's own configuration. A spinner stands until the configuration has answered; then
 * the club's text is shown, or the fixed one filled with the owner's data. The heading comes from
 * the fixed texts in both cases and also titles the page's metadata. Clicks on links in the
 * inserted HTML are caught on the host element.
 */
import { Component, computed, effect, inject, input, untracked, ViewEncapsulation } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router } from '@angular/router';
import { catchError, map, of } from 'rxjs';
import { ApiClubsService } from '@communications/api-clubs.service';
import { servedResource } from '@core/served';
import { ClubsService } from '@core/services/clubs.service';
import { DateService } from '@core/services/date.service';
import { ImagesService } from '@core/services/images.service';
import { SeoNamesService } from '@core/services/seo-names.service';
import { GlobalVars } from '@globals/globals.variable';
import { SpinnerComponent } from '@shared/feedback/spinner.component';
import { isBlankHtml } from '@shared/text/blank-html';
import { HtmlDirective } from '@shared/text/html.directive';
import { SafePipe } from '@shared/text/safe.pipe';
import { legalHtml } from './legal-texts';
import type { LegalPage, LegalTexts } from './legal-texts';
import { siteOwner } from './site-owner';

/** Shows the club's own legal text or, without one, the fixed text. That also stands in after a failure. */
@Component({
  selector: 'app-legal-page',
  imports: [HtmlDirective, SafePipe, SpinnerComponent],
  template: `
    @if (loading()) {
      <app-spinner />
    } @else {
      <h1 [attr.lang]="texts().lang">{{ heading() }}</h1>
      @if (customText(); as html) {
        <div id="static-page" [appHtml]="html | safe"></div>
      } @else {
        <div id="static-page" [attr.lang]="texts().lang" [appHtml]="fixedText()"></div>
      }
    }
  `,
  styleUrl: './legal-page.component.scss',
  // The styles must reach both the projected text and the inserted HTML.
  encapsulation: ViewEncapsulation.None,
  host: { '(click)': 'followLink($event)' },
})
export class LegalPageComponent {
  private readonly apiClubsService = inject(ApiClubsService);
  private readonly dateService = inject(DateService);
  private readonly globalVars = inject(GlobalVars);
  /**
   * The id "-1" means that there is no club, and then no configuration is requested.
   */
  private readonly hasClub = inject(ClubsService).getClubId() !== '-1';

  readonly page = input.required<LegalPage>();

  /** The texts in the language in use, which the route loads. */
  protected readonly texts = toSignal(inject(ActivatedRoute).data.pipe(map(({ texts }): LegalTexts => texts)), {
    requireSync: true,
  });
  protected readonly heading = computed(() => this.texts().pages[this.page()].heading);

  /**
   * A failed request becomes null, as does the lack of a club. Without that, the value would stay
   * undefined and the spinner would never end.
   */
  private readonly config = servedResource('legalConfig', {
    load: () => (this.hasClub ? this.apiClubsService.getLegalConfig().pipe(catchError(() => of(null))) : of(null)),
  });
  private readonly answer = this.config.value;
  /**
   * Only undefined means waiting; null is an answer.
   */
  protected readonly loading = computed(() => this.answer() === undefined);
  /**
   * Text without visible content counts as none, so the template falls through to the fixed text.
   */
  protected readonly customText = computed(() => {
    const text = this.answer()?.legalConfig?.[this.page()];
    return isBlankHtml(text) ? null : text;
  });
  /** The issue date is a calendar day, stored as midnight UTC. */
  private readonly owner = computed(() =>
    siteOwner(this.answer()?.LOPD, (date) => this.dateService.getMoment().utc(date).format('L')),
  );
  /**
   * Built anew when the texts, the page or the owner changes. The callback puts the language into
   * the links to the other legal pages.
   */
  protected readonly fixedText = computed(() =>
    legalHtml(this.texts(), this.page(), this.owner(), (address) => this.globalVars.setLanguageInUrl(address)),
  );

  constructor() {
    const seoNamesService = inject(SeoNamesService);
    const image = inject(ImagesService).seoImage();
    const router = inject(Router);
    // Runs again when the heading changes, by page or by language. `untracked` keeps signals read
    // inside `setMeta` from triggering it as well.
    effect(() => {
      const title = this.heading();
      untracked(() => seoNamesService.setMeta({ title, description: '', image, url: router.url }));
    });
  }

  /** Links to the site's other pages do not load the application anew. */
  protected followLink(event: MouseEvent): void {
    // The click may land on an element inside the link, such as bold text, so the link is sought
    // upwards from there.
    const address = (event.target as Element).closest('a')?.getAttribute('href');
    // Other sites' addresses, other mouse buttons and clicks with Ctrl, Meta or Shift are left to
    // the browser, so opening a new tab still works.
    if (!address?.startsWith('/') || event.button || event.ctrlKey || event.metaKey || event.shiftKey) return;
    event.preventDefault();
    void this.globalVars.navigate(address);
  }
}
