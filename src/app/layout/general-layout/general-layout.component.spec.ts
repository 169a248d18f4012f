/*
 * Runs the layout in a real router around an empty page, and reads its reactions to navigation,
 * events and clicks from `GlobalVars`, the DOM and `localStorage`. Within a layout test the
 * navigations stay below `es`, so one instance of the layout sees them all, and bars hidden on one
 * page have to come back on the next. The last test checks the consent dates alone.
 */
import { provideHttpClient } from '@angular/common/http';
import { provideHttpClientTesting } from '@angular/common/http/testing';
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { GlobalVars } from '@globals/globals.variable';
import { AppService } from '@core/services/app.service';
import { acceptedConsent, declinedConsent } from '../cookie-consent';
import { GeneralLayoutComponent } from './general-layout.component';

@Component({ selector: 'app-page', template: '' })
class PageComponent {}

describe('GeneralLayoutComponent', () => {
  let harness: RouterTestingHarness;
  let globalVars: GlobalVars;

  /** The desktop bar, the phone's top bar and the phone's bottom bar. */
  const bars = () => [globalVars.navbarTop.showDesktop, globalVars.navbarTop.show, globalVars.navbarBottom.show];

  beforeEach(async () => {
    // Must come before the layout is created, because `CookieConsent` reads the stored answer at
    // once and would take over that of an earlier test.
    localStorage.clear();
    TestBed.configureTestingModule({
      providers: [
        provideRouter([
          { path: 'es', component: GeneralLayoutComponent, children: [{ path: '**', component: PageComponent }] },
        ]),
        provideTranslateService(),
        provideHttpClient(),
        provideHttpClientTesting(),
      ],
    });
    globalVars = TestBed.inject(GlobalVars);
    harness = await RouterTestingHarness.create('/es');
  });

  it.each([
    ['/es/team/1/login-fc', [true, true, true]],
    ['/es/auth/login?x=1', [false, false, false]],
    ['/es/auth/pass-recovery', [false, true, false]],
  ])('%s has its bars, and the next page all of them', async (address, expected) => {
    await harness.navigateByUrl(address);
    expect(bars()).toEqual(expected);
    await harness.navigateByUrl('/es');
    expect(bars()).toEqual([true, true, true]);
  });

  it('leaves a bar hidden that a screen has hidden by itself', async () => {
    globalVars.navbarTop.show = false;
    // This event also withdraws the layout's own permission for the bottom bar, so the next page
    // shows that bar again. The phone's top bar was hidden directly, while the layout still counts
    // it as allowed, and is therefore left alone.
    TestBed.inject(AppService).broadcast('navbarBottomVisibility', { show: false });
    await harness.navigateByUrl('/es/team/1');
    expect(bars()).toEqual([true, false, true]);
  });

  it('asks about cookies until they are accepted', async () => {
    const notice = () => harness.fixture.nativeElement.querySelector('.cookies');
    // Creating `CookieConsent` has already stored the default answer.
    expect(JSON.parse(localStorage.getItem('cookies_acceptance')!).status).toBe('declined');
    notice().querySelector('button').click();
    await harness.fixture.whenStable();
    expect(notice()).toBeNull();
    expect(JSON.parse(localStorage.getItem('cookies_acceptance')!).status).toBe('accepted');
  });
});

it('notes the days of a consent', () => {
  // This is 29 February at 15:00. Neither 2029 nor 2030 has that day, so both results roll over to
  // 1 March, and the hour is dropped.
  const leapDay = new Date(2028, 1, 29, 15);
  expect(acceptedConsent(leapDay).expires).toBe(new Date(2029, 2, 1).toISOString());
  expect(declinedConsent(leapDay).expires).toBe('03.01.2030');
});
