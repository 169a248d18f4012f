/*
 * Decides how the statistics link of the held game is shown. The raw link goes through
 * `statisticsOf`, and `url` and `isFramed` are derived from that one result, so they agree. The
 * template tests `url` first and `isFramed` second; only a framed page also depends on the
 * platform, because the server draws a spinner in its place.
 */
import { isPlatformBrowser } from '@angular/common';
import { Component, computed, inject, PLATFORM_ID } from '@angular/core';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { GameService } from '@core/services/game.service';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { SpinnerComponent } from '@shared/feedback/spinner.component';
import { SelfSizingFrameComponent } from '@shared/frames/self-sizing-frame.component';
import { statisticsOf } from './game-tabs';
import { injectGame } from './inject-game';

/** Frames the game's outside statistics page, or links to it if it is not secure. */
@Component({
  selector: 'app-game-stadistics',
  imports: [AlertsComponent, SelfSizingFrameComponent, SpinnerComponent, TranslatePipe],
  template: `
    @if (!url()) {
      <app-alerts type="info" mensaje="module.games.no_statistics" />
    } @else if (!isFramed()) {
      <a target="_blank" rel="noopener" [href]="url()">{{ 'module.games.show_statistics' | translate }}</a>
    } @else if (isBrowser) {
      <app-self-sizing-frame
        frameId="iframeStats"
        [url]="url()"
        [name]="'global.navbar.navtabs.statistics' | translate"
      />
    } @else {
      <app-spinner />
    }
  `,
  styles: `
    @use '../buttons';

    :host {
      display: grid;
    }

    a {
      @include buttons.filled;

      justify-self: center;
      margin-block: var(--space-6);
    }
  `,
})
export default class GameStadisticsComponent {
  private readonly game = injectGame();
  protected readonly isBrowser = isPlatformBrowser(inject(PLATFORM_ID));

  /**
   * Null for a missing link, one that cannot be parsed, or a scheme other than http and https.
   */
  private readonly statistics = computed(() => statisticsOf(this.game().statistics));
  /**
   * The empty string stands for no usable link and selects the notice in the template.
   */
  protected readonly url = computed(() => this.statistics()?.url ?? '');
  protected readonly isFramed = computed(() => this.statistics()?.isFramed);

  constructor() {
    inject(GameService).setMeta(inject(Router).url, 'stadistics');
  }
}
