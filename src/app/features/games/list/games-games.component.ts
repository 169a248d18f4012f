/*
 * The page with the lists of games, shown as two tabs to whoever is signed in and as one plain
 * list otherwise. Clicks and arrow keys set `showsMine`, from which the template derives the
 * selected tab, the visible list and the one that is in the background.
 */
import { Component, inject, signal } from '@angular/core';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { pathOf } from '@core/back-history';
import { AuthService } from '@core/services/auth.service';
import { GameService } from '@core/services/game.service';
import { usePage } from '@layout/use-page';
import { GamesHeaderComponent } from '../shared/browser/games-header.component';

/** The club's games and, for a signed-in person, a second tab with those of their own teams. */
@Component({
  selector: 'app-games-games',
  imports: [GamesHeaderComponent, TranslatePipe],
  template: `
    @if (isLoggedIn) {
      <div role="tablist">
        @for (mine of [false, true]; track mine) {
          <button
            type="button"
            role="tab"
            aria-controls="games-panel"
            [attr.aria-selected]="showsMine() === mine"
            [tabIndex]="showsMine() === mine ? 0 : -1"
            (click)="showsMine.set(mine)"
            (keydown.arrowLeft)="moveTo(false, $event)"
            (keydown.arrowRight)="moveTo(true, $event)"
          >
            {{ (mine ? 'module.games.my_games' : 'module.games.all') | translate }}
          </button>
        }
      </div>
    }
    <div id="games-panel" [attr.role]="isLoggedIn ? 'tabpanel' : null">
      <app-games-header [hidden]="showsMine()" [inBackground]="showsMine()" />
      @if (isLoggedIn) {
        <app-games-header isMyGames [hidden]="!showsMine()" [inBackground]="!showsMine()" />
      }
    </div>
  `,
  styles: `
    [role='tablist'] {
      display: flex;
      margin-bottom: var(--space-4);
      box-shadow: inset 0 -1px var(--line);
    }

    button {
      padding: var(--space-3) var(--space-5);
      color: var(--ink-soft);
      font-weight: 600;
      outline-offset: -3px;
    }

    [aria-selected='true'] {
      box-shadow: inset 0 -3px var(--link-ink);
      color: var(--ink);
    }
  `,
})
export default class GamesGamesComponent {
  /**
   * Read once on creation, so the tabs neither appear nor vanish while the page stays open.
   */
  protected readonly isLoggedIn = inject(AuthService).isLoggedIn();
  /**
   * Switching only hides a list and flags it as in the background; neither is destroyed, so both
   * keep their state.
   */
  protected readonly showsMine = signal(false);

  constructor() {
    usePage({ layout: 'teams', title: 'global.title.games', backLink: false, bottomItem: 'games' });
    inject(GameService).setMeta(pathOf(inject(Router).url), 'selector');
  }

  /** The arrow keys take the focus along to the other tab. */
  protected moveTo(mine: boolean, { currentTarget }: Event): void {
    // The left arrow passes false and the right one true, so pressing towards the outer edge stays
    // on the same tab instead of wrapping round.
    this.showsMine.set(mine);
    // `+mine` turns false into 0 and true into 1, the order in which the template draws the
    // buttons. A tabindex of -1 does not prevent focus from code, so this need not wait for the
    // next rendering.
    (currentTarget as HTMLElement).parentElement?.querySelectorAll('button')[+mine].focus();
  }
}
