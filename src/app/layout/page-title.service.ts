import { computed, DestroyRef, effect, inject, Injectable, signal, untracked } from '@angular/core';
import { Title } from '@angular/platform-browser';
import { TranslateService } from '@ngx-translate/core';
import { GlobalVars } from '@globals/globals.variable';
import { ClubsService } from '@core/services/clubs.service';
import { SeoNamesService } from '@core/services/seo-names.service';

/** Returns a catalogue key or a plain text. */
type Name = () => string | null | undefined;

/**
 * Names the window after the top bar's title and the parts of the page that are open: "Ana Ruiz - Medical data - My Club".
 * Pages that search engines read write a title of their own, which stays.
 */
@Injectable({ providedIn: 'root' })
export class PageTitle {
  private readonly seoNamesService = inject(SeoNamesService);
  private readonly parts = signal<readonly Name[]>([]);
  /** The number of titles that had been written when the page opened. Null before the first page. */
  private readonly writtenBefore = signal<number | null>(null);

  constructor() {
    const { navbarTop } = inject(GlobalVars);
    const clubsService = inject(ClubsService);
    const title = inject(Title);
    const translate = inject(TranslateService);
    const text = computed(() => {
      const keys = [navbarTop.title, ...this.parts().map((name) => name())].filter((key) => !!key);
      // While its record is loading, a page bears the club's name alone.
      const names = keys.map((key) => translate.instant(key!));
      return [...new Set([...names, clubsService.getClubPublicName()])].filter(Boolean).join(' - ');
    });
    effect(() => {
      if (this.writtenBefore() === this.seoNamesService.written()) title.setTitle(text());
    });
  }

  /** Call it when a page has opened, with the number of titles that had been written before. */
  follow(writtenBefore: number): void {
    this.writtenBefore.set(writtenBefore);
  }

  /** Adds the open tab or step of a page for as long as the calling component lives. */
  addPart(name: Name): void {
    untracked(() => this.parts.update((parts) => [...parts, name]));
    inject(DestroyRef).onDestroy(() => this.parts.update((parts) => parts.filter((other) => other !== name)));
  }
}
