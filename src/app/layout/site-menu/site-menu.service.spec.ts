/*
 * Runs the site menu against a simulated server, with localStorage as the device's memory between
 * visits. Each start() builds new services over the same storage, so a second call in a test
 * stands for the next visit. A full load sends a menu request and a count request, and its result
 * arrives once both are answered, which answer() does. The helpers menus() and counts() take the
 * requests that they return out of the queue, so a later call finds just newer ones.
 */
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import type { ClubLanguageRecord, ClubRecord } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { RegistrationsRequestsService } from '@core/services/registrations-requests.service';
import { SiteMenu } from './site-menu.service';

const menu = (title: string) => [
  { ID: 1, title, url: '/', description: 'contact', type: 'custom', menu_item_parent: 0, post_status: 'publish' },
  { ID: 2, title: 'Sign up', url: '/', description: 'registrations', type: 'custom', menu_item_parent: 0 },
];
/**
 * The code is the same for every id, so the id alone tells languages apart: from '11' to '12', the
 * edition goes from '1 11' to '1 12'.
 */
const language = (id: string) => ({ id, language: { code: 'ES', region: 'ES' } }) as ClubLanguageRecord;

describe('SiteMenu', () => {
  let http: HttpTestingController;
  let clubsService: ClubsService;

  /** Restarts the application, keeping the browser's storage. */
  function start(clubId = '1'): SiteMenu {
    TestBed.resetTestingModule();
    TestBed.configureTestingModule({
      providers: [provideHttpClient(), provideHttpClientTesting(), provideRouter([]), provideTranslateService()],
    });
    http = TestBed.inject(HttpTestingController);
    clubsService = TestBed.inject(ClubsService);
    const clubModules = { inscriptions: 'active' };
    const clubConfig = { gamesMenuActivation: true };
    clubsService.setClubData({ id: clubId, type: 'CLB', clubModules, clubConfig } as ClubRecord);
    clubsService.setLanguageInUse(language('11'));
    // The club must be set by now, because the constructor reads the stored menu at once and takes
    // none without a club. The effect that sends the requests waits for the tick.
    const siteMenu = TestBed.inject(SiteMenu);
    TestBed.tick();
    return siteMenu;
  }
  const menus = () => http.match(({ url }) => url.includes('/menu/'));
  const counts = () => http.match(({ url }) => url.includes('/inscriptions'));
  const answer = (title: string, count = 0) => {
    menus().at(-1)!.flush(menu(title));
    counts().at(-1)!.flush(count);
  };
  const titles = (siteMenu: SiteMenu) => siteMenu.entries().flatMap(({ title, show }) => (show ? title : []));

  beforeEach(() => {
    localStorage.clear();
    vi.spyOn(console, 'error').mockReturnValue();
  });

  it('shows the menu of the last visit at once, and asks only whether registrations are open', () => {
    expect(start().state()).toBe('loading');
    answer('Contact', 2);

    const siteMenu = start();
    expect(titles(siteMenu)).toEqual(['Contact', 'Sign up']);
    expect(menus()).toEqual([]);
    // The stored 'Sign up' was visible, which stands for a count of 1 until this answer sets 0 and
    // hides it.
    counts()[0].flush(0);
    expect(titles(siteMenu)).toEqual(['Contact']);
  });

  it.each(['{}', '[null]', '[{"children":[]}]', '[{"item":{"url":"/","title":"Old"}}]'])(
    'loads the menu anew when the device holds %s',
    (stored) => {
      // Without this flag the stored text would be passed over before its shape is checked, and
      // each case would succeed for the wrong reason.
      localStorage.setItem('menu_top_loaded', 'true');
      localStorage.setItem('menu_top_public', stored);
      const siteMenu = start();
      answer('Contact');
      expect(titles(siteMenu)).toEqual(['Contact']);
    },
  );

  it('keeps the menu that it has when a newer one cannot be loaded, also for the next visit', () => {
    start();
    answer('Contact');
    // With the flag gone, the last expectation holds only if the failed load stores the kept menu
    // again; the copy from the first answer would no longer do.
    localStorage.removeItem('menu_top_loaded');
    TestBed.inject(RegistrationsRequestsService).broadcast('update', {});
    menus()[0].flush(null, { status: 500, statusText: 'Error' });

    expect(titles(TestBed.inject(SiteMenu))).toEqual(['Contact']);
    expect(titles(start())).toEqual(['Contact']);
  });

  it('says that it failed when there is nothing to show', () => {
    const siteMenu = start();
    menus()[0].flush(null, { status: 500, statusText: 'Error' });
    expect(siteMenu.state()).toBe('failed');
  });

  it('takes nothing over from another club', () => {
    start();
    answer('Contact');
    expect(start('2').state()).toBe('loading');
  });

  it.each([
    ['club', 'clubId_menu', '2'],
    ['language', 'languageInUse', JSON.stringify(language('12'))],
  ])('stores no menu for the next visit once another tab has chosen another %s', (_, key, value) => {
    start();
    // This changes the device but not the tab's own services, so the edition stays the same and
    // the menu is still accepted. Only the comparison with storage keeps it from being saved.
    localStorage.setItem(key, value);
    answer('Contact');
    expect(localStorage.getItem('menu_top_loaded')).toBeNull();
  });

  it('follows the language, and only the latest answer counts', () => {
    const siteMenu = start();
    const [first] = menus();
    counts();
    clubsService.setLanguageInUse(language('12'));
    TestBed.tick();
    expect(first.cancelled).toBe(true);
    answer('Contact us');
    expect(titles(siteMenu)).toEqual(['Contact us']);
  });
});
