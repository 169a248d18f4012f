/*
 * Lays out publication cards in one column or several, and delays the work of making
 * server-rendered cards interactive. Each card sits in its own deferred block, which hydrates when
 * somebody interacts with it or once `isAwake` turns true. The constructor arranges that switch
 * for after the first render in the browser.
 */
import { afterNextRender, ApplicationRef, Component, inject, input, signal } from '@angular/core';
import { PublicationComponent } from '../../card/publication.component';
import type { CardFilter } from '../../card/publication.component';
import type { PublicationRecord } from '../../publication';
import { MasonryDirective } from './masonry.directive';

/** Publications one below the other, or in several columns where there is room. */
@Component({
  selector: 'app-publication-cards',
  imports: [MasonryDirective, PublicationComponent],
  template: `
    <div class="cards" [class.in-columns]="hasColumns()" [appMasonry]="hasColumns()">
      @for (publication of publications(); track publication.id) {
        <!-- On a page that came rendered the cards can be read at once: what they do is fetched a little later. -->
        @defer (on immediate; hydrate on interaction; hydrate when isAwake()) {
          <app-publication [publication]="publication" [filter]="filter()" [isFirst]="$first" />
        } @placeholder {
          <div class="place"></div>
        }
      }
    </div>
  `,
  styles: `
    :host {
      display: block;
      min-width: 0;
    }

    .cards {
      display: grid;
      gap: var(--space-4);
      grid-template-columns: minmax(0, 1fr);
    }

    .place {
      height: 480px;
    }

    /* As many as the masonry makes of them. */
    .in-columns {
      align-items: start;
      grid-template-columns: repeat(auto-fill, minmax(min(100%, 300px), 1fr));
    }

    /* A column ends where its cards end: all of them are measured. */
    .in-columns app-publication {
      content-visibility: visible;
    }

    @media (min-width: 960px) {
      .cards {
        gap: var(--space-5);
      }
    }
  `,
})
export class PublicationCardsComponent {
  readonly publications = input.required<readonly PublicationRecord[]>();
  readonly filter = input<CardFilter>();
  readonly hasColumns = input(false);

  /**
   * Goes from false to true once and is not reset; it releases all cards still waiting to hydrate.
   */
  protected readonly isAwake = signal(false);

  constructor() {
    // Taken here because `inject` no longer works inside the asynchronous callback.
    const app = inject(ApplicationRef);
    // Angular runs this callback only in the browser, so `isAwake` stays false while rendering on
    // the server.
    afterNextRender(async () => {
      // A click on a card that is just waking up would be lost: earlier ones come first, and the script is here by then.
      await app.whenStable();
      // Same module as the deferred card, so this fills the cache that the blocks then load from.
      await import('../../card/publication.component');
      this.isAwake.set(true);
    });
  }
}
