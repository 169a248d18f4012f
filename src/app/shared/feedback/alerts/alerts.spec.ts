/*
 * Checks how alert boxes appear, close and are announced, both for a message bound by a page and
 * for the alerts of the page as a whole. A small host component shows both kinds, and `create`
 * returns helpers that draw it, read the visible boxes and press a close button. Changes to the
 * message or the alerts become visible only through `shown`, which runs change detection before it
 * reads.
 */
import { Component, inject, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { PageAlerts } from '@core/page-alerts';
import { GlobalVars } from '@globals/globals.variable';
import { AlertsComponent } from './alerts.component';
import { PageAlertComponent } from './page-alert.component';

@Component({
  imports: [AlertsComponent, PageAlertComponent],
  template: `
    <app-alerts type="warning" dismissable [mensaje]="message()" />
    @if (alerts.mensaje) {
      <app-page-alert />
    }
  `,
})
class PageComponent {
  readonly message = signal('first');
  readonly alerts = inject(GlobalVars).alerts;
}

describe('alerts', () => {
  function create() {
    TestBed.configureTestingModule({ providers: [provideRouter([]), provideTranslateService()] });
    const fixture = TestBed.createComponent(PageComponent);
    const { message, alerts } = fixture.componentInstance;
    // Gives one string for each box, its classes and then its text, in document order. No
    // translations are loaded, so a key such as 'first' comes out unchanged.
    const shown = () => {
      fixture.detectChanges();
      const boxes = (fixture.nativeElement as HTMLElement).querySelectorAll('.alert');
      return [...boxes].map((box) => `${box.className}: ${box.querySelector('.message')!.textContent}`);
    };
    // Presses the first close button in the document. The bound alert stands before those of the
    // page, so tests of the latter first set `message` to an empty string, which hides it.
    const close = () => (fixture.nativeElement as HTMLElement).querySelector<HTMLElement>('.close')!.click();
    return { message, alerts, shown, close };
  }

  it('stay closed until there is something new to say', () => {
    const { message, shown, close } = create();
    expect(shown()).toEqual(['alert alert-warning: first']);
    close();
    expect(shown()).toEqual([]);
    // The closed state is reset when the bound message changes, so a different text brings the box
    // back.
    message.set('second');
    expect(shown()).toEqual(['alert alert-warning: second']);
  });

  it('are one live region each, which is there before the message', () => {
    const { message, shown } = create();
    message.set('');
    shown();
    // The selector also matches any element with a role or `aria-live` inside the alert, so a
    // nested region would make the list longer than one.
    const regions = () => [...document.querySelectorAll('app-alerts, app-alerts [role], app-alerts [aria-live]')];
    const [region] = regions();
    // The host's type is "warning", which makes the region assertive even while it has no message;
    // the role arrives only with the text.
    expect(region.getAttribute('aria-live')).toBe('assertive');
    expect(region.getAttribute('role')).toBeNull();
    message.set('first');
    shown();
    expect(regions()).toEqual([region]);
    expect(region.getAttribute('role')).toBe('alert');
  });

  it('of the page tell good news for a while and bad news until it is read', () => {
    // The fake clock has to be in place before the alert is drawn, or its timer would run on real
    // time.
    vi.useFakeTimers();
    const { message, alerts, shown, close } = create();
    message.set('');
    Object.assign(alerts, { type: 'success', mensaje: 'saved' });
    expect(shown()).toEqual(['alert alert-success: saved']);
    vi.advanceTimersByTime(10_000);
    expect(shown()).toEqual([]);
    Object.assign(alerts, { type: 'danger', mensaje: 'lost' });
    // Draws the alert before the clock moves on, so that a timer started by showing it would run
    // out within the 60 seconds.
    shown();
    vi.advanceTimersByTime(60_000);
    expect(shown()).toEqual(['alert alert-danger: lost']);
    close();
    expect(shown()).toEqual([]);
    vi.useRealTimers();
  });

  it('of the page stand one below the other', () => {
    const { message, shown, close } = create();
    message.set('');
    const pageAlerts = TestBed.inject(PageAlerts);
    pageAlerts.add({ type: 'danger', mensaje: 'lost' });
    pageAlerts.add({ type: 'success', mensaje: 'saved' });
    expect(shown()).toEqual(['alert alert-danger: lost', 'alert alert-success: saved']);
    // Closing takes away only the upper box, 'lost', and leaves 'saved' standing.
    close();
    expect(shown()).toEqual(['alert alert-success: saved']);
  });
});
