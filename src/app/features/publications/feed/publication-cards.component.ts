import { afterNextRender, ApplicationRef, Component, inject, input, signal } from '@angular/core';
import { nextTask } from '@core/next-task';
import { PublicationComponent } from '../card/publication.component';
import type { CardFilter } from '../card/publication.component';
import type { PublicationRecord } from '../publication';
import { MasonryDirective } from './masonry.directive';

/** Publications one below the other, or in several columns where there is room. */
@Component({
  selector: 'app-publication-cards',
  imports: [MasonryDirective, PublicationComponent],
  template: `
    <div class="cards" [class.in-columns]="hasColumns()" [appMasonry]="hasColumns()">
      @for (publication of publications(); track publication.id) {
        <!-- Server-rendered cards are readable at once; their code is loaded a little later. -->
        @defer (on immediate; hydrate on interaction; hydrate when $index < awake()) {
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

    /* Matches the number of columns that the masonry directive creates. */
    .in-columns {
      align-items: start;
      grid-template-columns: repeat(auto-fill, minmax(min(100%, 300px), 1fr));
    }

    /* The masonry layout needs every card's real height, so off-screen cards are rendered too. */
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

  /** How many of the server-rendered cards react. Each has a task of its own, which leaves time for taps. */
  protected readonly awake = signal(0);

  constructor() {
    const app = inject(ApplicationRef);
    afterNextRender(async () => {
      // A click during hydration would be lost, so earlier clicks are replayed and the chunk is loaded first. A list that the
      // server has not drawn loads it beside its publications.
      if (this.publications().length) await app.whenStable();
      await import('../card/publication.component');
      while (this.awake() < this.publications().length) {
        this.awake.update((count) => count + 1);
        await nextTask();
      }
    });
  }
}
