/*
 * Checks three widgets of the layout by what they leave in the DOM: a sticky column, an element
 * that describes the page to an outside script, and a picture viewer. The tests share a set-up in
 * which every path leads to `PageComponent`, and each creates the component it needs. The script
 * and the viewer are looked up in the whole document, not just in the fixture.
 */
import { provideHttpClient } from '@angular/common/http';
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { GlobalVars } from '@globals/globals.variable';
import { AppService } from '@core/services/app.service';
import { CookieConsent } from '../cookie-consent';
import { FanEngagementComponent } from './aside-news/fan-engagement.component';
import { ImagePhotoSwipeComponent } from './image-photo-swipe/image-photo-swipe.component';
import { StickyAsideComponent } from './sticky-aside/sticky-aside.component';

/**
 * Hosts the widget on a routed page. All addresses match the same route, so the router keeps this
 * instance and the widget has to react to a navigation by itself.
 */
@Component({ selector: 'app-page', imports: [FanEngagementComponent], template: '<app-fan-engagement />' })
class PageComponent {}

beforeEach(() => {
  TestBed.configureTestingModule({
    providers: [
      provideRouter([{ path: '**', component: PageComponent }]),
      provideTranslateService(),
      provideHttpClient(),
    ],
  });
});

it('sticks a column by its foot while it is taller than the room below the bars', () => {
  const fixture = TestBed.createComponent(StickyAsideComponent);
  fixture.componentRef.setInput('position', 'left');
  const element: HTMLElement = fixture.nativeElement;
  vi.stubGlobal('innerHeight', 800);
  // In a window of 800, a column of 900 gets 800 - 900 = -100, and one of 700 gets 100. At 600 the
  // property is empty, so the room below the bars is at least 600 but less than 700.
  const tops = [900, 700, 600].map((height) => {
    vi.spyOn(element, 'offsetHeight', 'get').mockReturnValue(height);
    // Faking a height resizes nothing, so this broadcast is what makes the column measure again.
    TestBed.inject(AppService).broadcast('asideReload', { position: 'left' });
    return element.style.getPropertyValue('--sticky-top');
  });
  expect(tops).toEqual(['-100px', '100px', '']);
});

it('tells the outside script which page is shown, and loads it once, after the consent', async () => {
  const harness = await RouterTestingHarness.create('/es/estadisticas?x=1');
  const place = () => harness.fixture.nativeElement.querySelector('.bp-element').dataset;
  // The language prefix is cut off and the query stays: /es/estadisticas?x=1 is reported as
  // /estadisticas?x=1. The bare language address counts as the start page and gets another type.
  expect({ ...place() }).toEqual({ type: 'ext', contentid: '/estadisticas?x=1' });
  await harness.navigateByUrl('/es');
  expect({ ...place() }).toEqual({ type: 'domain', contentid: '/' });
  const scripts = () => document.querySelectorAll('#bp-script').length;
  // Two pages have been shown by now, and neither may have added the script before the consent.
  expect(scripts()).toBe(0);
  TestBed.inject(CookieConsent).accept();
  await harness.fixture.whenStable();
  expect(scripts()).toBe(1);
  // A further page must change only the description, not add a second script element.
  await harness.navigateByUrl('/es/noticias');
  expect(scripts()).toBe(1);
});

it('shows pictures without what could run in their captions, and says when they are closed', async () => {
  vi.spyOn(console, 'warn').mockReturnValue();
  const { navbarTop } = TestBed.inject(GlobalVars);
  const closed = vi.fn();
  TestBed.inject(AppService).subscribe('openModal', closed);
  const fixture = TestBed.createComponent(ImagePhotoSwipeComponent);
  const slide = (title: string) => ({
    html: `<img src="x" onerror="alert(1)"><a href="/publication/7" download>${title}</a>`,
  });
  fixture.componentRef.setInput('images', [slide('One'), slide('Two')]);
  await fixture.whenStable();
  // Compares the whole element, so any attribute left beside `src` fails the test, not only the
  // handler.
  expect(document.querySelector('.pswp__content img')?.outerHTML).toBe('<img src="x">');
  expect(document.querySelector('.pswp__content a')?.ariaLabel).toBe('global.button.download');
  // This flag lives in shared state: it is up while the pictures are shown and has to fall again
  // once they are closed.
  expect(navbarTop.blockProfile).toBe(true);

  document.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape' }));
  // Closing does not finish within the key event, so the flag is polled before the message and the
  // DOM are checked.
  await vi.waitFor(() => expect(navbarTop.blockProfile).toBe(false));
  expect(closed).toHaveBeenCalledExactlyOnceWith({ open: false, imagesModal: [], imagePointer: 0 });
  expect(document.querySelector('.pswp')).toBeNull();
});
