import { afterNextRender, afterRenderEffect, Component, ElementRef, inject } from '@angular/core';
import { hidesItself, PageAlerts } from '@core/page-alerts';
import { AlertsComponent } from './alerts.component';

/** Also reaches the open dialogs. One that opens later lies over the alert, and a new size of the window leaves it alone. */
function setRoom(room: string, scope = ''): void {
  const elements = document.querySelectorAll<HTMLElement>(`:is(html, .app-dialog)${scope}`);
  for (const { style } of elements) style.setProperty('--alert-room', room);
}

/** Shows the notices of `PageAlerts` over the page and any dialog. */
@Component({
  selector: 'app-page-alert',
  imports: [AlertsComponent],
  template: `
    @for (notice of alerts.notices(); track notice) {
      <app-alerts dismissable [type]="notice.type" [mensaje]="notice.mensaje" (closed)="alerts.takeBack(notice)" />
    }
  `,
  styles: `
    :host {
      position: fixed;
      inset: auto var(--space-4) calc(var(--space-8) + env(safe-area-inset-bottom));
      z-index: 1000;
      width: auto;
      max-width: 520px;
      max-height: 60dvh;
      margin: 0 auto;
      padding: 0;
      border: 0;
      border-radius: var(--radius-s);
      background: var(--surface);
      box-shadow: 0 8px 24px rgb(16 24 40 / 20%);
    }

    app-alerts + app-alerts {
      margin-top: 2px;
    }
  `,
  host: { popover: 'manual', '(window:resize)': "makeRoom('[style*=alert-room]')" },
})
export class PageAlertComponent {
  protected readonly alerts = inject(PageAlerts);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  constructor() {
    const { host } = this;
    afterNextRender(() => {
      // Screen readers only hear of changes inside a live region that was there before, and that no dialog hides.
      document.getElementById('page-alerts')?.append(host);
    });
    afterRenderEffect((onCleanup) => {
      // Dialogs are in the browser's top layer, where the last element shown is on top.
      host.hidePopover?.();
      host.showPopover?.();
      this.makeRoom();
      onCleanup(() => setRoom(''));
    });
  }

  /** While an alert stays, the page can be scrolled out from under it, and a dialog keeps clear of it. */
  protected makeRoom(scope = ''): void {
    if (this.alerts.notices().every(hidesItself)) return;
    setRoom(`${document.documentElement.clientHeight - this.host.getBoundingClientRect().top}px`, scope);
  }
}
