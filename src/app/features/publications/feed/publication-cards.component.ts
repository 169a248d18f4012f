import { Component, computed, inject, input } from '@angular/core';
import { AuthService } from '../../../core/services/auth.service';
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
        <!-- On a page that came rendered the cards can be read at once: what they do is fetched when it is wanted. -->
        @if ($first) {
          @defer (
            on immediate;
            hydrate on interaction;
            hydrate on hover;
            hydrate on timer(3s);
            hydrate when isSignedIn()
          ) {
            <app-publication [publication]="publication" [filter]="filter()" [isFirst]="true" />
          } @placeholder {
            <div class="place"></div>
          }
        } @else {
          @defer (on immediate; hydrate on viewport) {
            <app-publication [publication]="publication" [filter]="filter()" />
          } @placeholder {
            <div class="place"></div>
          }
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
  private readonly authService = inject(AuthService);

  readonly publications = input.required<readonly PublicationRecord[]>();
  readonly filter = input<CardFilter>();
  readonly hasColumns = input(false);

  /** What came rendered was meant for a visitor. */
  protected readonly isSignedIn = computed(() => this.authService.isLoggedIn());
}
