import { isPlatformBrowser } from '@angular/common';
import { afterRenderEffect, Component, computed, inject, PLATFORM_ID, viewChild } from '@angular/core';
import type { ElementRef } from '@angular/core';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import type { IFrameComponent } from 'iframe-resizer';
import { GlobalVars } from '@globals/globals.variable';
import { GameService } from '@core/services/game.service';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { SpinnerComponent } from '@shared/feedback/spinner.component';
import { statisticsOf } from './game-tabs';
import { injectGame } from './inject-game';

/** Frames the game's outside statistics page, or links to it if it is not secure. */
@Component({
  selector: 'app-game-stadistics',
  imports: [AlertsComponent, SpinnerComponent, TranslatePipe],
  template: `
    @if (!url()) {
      <app-alerts type="info" mensaje="module.games.no_statistics" />
    } @else if (!isFramed()) {
      <a target="_blank" rel="noopener" [href]="url()">{{ 'module.games.show_statistics' | translate }}</a>
    } @else if (isBrowser) {
      <!-- The resizer trusts the origin that it found at its start, so a new URL gets a new frame. -->
      @for (source of [frameUrl()]; track url()) {
        <iframe
          #frame
          id="iframeStats"
          [src]="source"
          [title]="'global.navbar.navtabs.statistics' | translate"
        ></iframe>
      }
    } @else {
      <app-spinner />
    }
  `,
  styles: `
    @use '../shared/buttons';

    :host {
      display: grid;
    }

    a {
      @include buttons.filled;

      justify-self: center;
      margin-block: var(--space-6);
    }

    /* This height stays if the framed page never reports its own. */
    iframe {
      width: 100%;
      height: 720px;
      border: 0;
    }
  `,
})
export class GameStadisticsComponent {
  private readonly globalVars = inject(GlobalVars);
  private readonly game = injectGame();
  private readonly frame = viewChild<ElementRef<IFrameComponent>>('frame');
  protected readonly isBrowser = isPlatformBrowser(inject(PLATFORM_ID));

  private readonly statistics = computed(() => statisticsOf(this.game().statistics));
  protected readonly url = computed(() => this.statistics()?.url ?? '');
  protected readonly isFramed = computed(() => this.statistics()?.isFramed);
  protected readonly frameUrl = computed(() => this.globalVars.sanitizeUrl(this.url()));

  constructor() {
    inject(GameService).setMeta(inject(Router).url, 'stadistics');
    afterRenderEffect((onCleanup) => {
      const frame = this.frame()?.nativeElement;
      if (!frame) return;
      void followContentHeight(frame);
      onCleanup(() => frame.iFrameResizer?.removeListeners());
    });
  }
}

async function followContentHeight(frame: HTMLIFrameElement): Promise<void> {
  const resizer = await import('iframe-resizer/js/iframeResizer').catch(() => null);
  if (!resizer || !frame.isConnected) return;
  resizer.default(
    // Scrolling stays on, for a page that is taller than the fixed height.
    {
      log: false,
      inPageLinks: true,
      checkOrigin: true,
      sizeHeight: true,
      heightCalculationMethod: 'max',
      scrolling: true,
      warningTimeout: 0,
    },
    frame,
  );
}
