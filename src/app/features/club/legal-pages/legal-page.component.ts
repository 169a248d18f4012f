import { Component, computed, effect, inject, input, untracked, ViewEncapsulation } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { catchError, of } from 'rxjs';
import { ApiClubsService } from '@communications/api-clubs.service';
import { ClubsService } from '@core/services/clubs.service';
import { DateService } from '@core/services/date.service';
import { ImagesService } from '@core/services/images.service';
import { SeoNamesService } from '@core/services/seo-names.service';
import { SpinnerComponent } from '@shared/feedback/spinner.component';
import { isBlankHtml } from '@shared/text/blank-html';
import { SafePipe } from '@shared/text/safe.pipe';
import { siteOwner } from './site-owner';

/** Shows the club's own legal text or, without one, the projected fixed text. That also stands in after a failure. */
@Component({
  selector: 'app-legal-page',
  imports: [SafePipe, SpinnerComponent],
  template: `
    @if (loading()) {
      <app-spinner />
    } @else {
      <h1 lang="es">{{ heading() }}</h1>
      @if (customText(); as html) {
        <div id="static-page" [innerHTML]="html | safe"></div>
      } @else {
        <div id="static-page" lang="es"><ng-content /></div>
      }
    }
  `,
  styleUrl: './legal-page.component.scss',
  // The styles must reach both the projected text and the inserted HTML.
  encapsulation: ViewEncapsulation.None,
})
export class LegalPageComponent {
  private readonly dateService = inject(DateService);
  private readonly hasClub = inject(ClubsService).getClubId() !== '-1';

  readonly heading = input.required<string>();
  readonly text = input.required<'legal_notice' | 'privacy' | 'cookies'>();

  /** A resource would answer a moment later, and so replace the server-rendered text with a spinner at hydration. */
  private readonly answer = toSignal(
    this.hasClub
      ? inject(ApiClubsService)
          .getLegalConfig()
          .pipe(catchError(() => of(null)))
      : of(null),
  );
  protected readonly loading = computed(() => this.answer() === undefined);
  protected readonly customText = computed(() => {
    const text = this.answer()?.legalConfig?.[this.text()];
    return isBlankHtml(text) ? null : text;
  });
  /** The issue date is a calendar day, stored as midnight UTC. */
  readonly owner = computed(() =>
    siteOwner(this.answer()?.LOPD, (date) => this.dateService.getMoment().utc(date).format('L')),
  );

  constructor() {
    const seoNamesService = inject(SeoNamesService);
    const image = inject(ImagesService).seoImage();
    const router = inject(Router);
    effect(() => {
      const title = this.heading();
      untracked(() => seoNamesService.setMeta({ title, description: '', image, url: router.url }));
    });
  }
}
