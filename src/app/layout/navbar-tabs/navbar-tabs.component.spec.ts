/*
 * Tests the tab filter on its own and then the tab bar inside a routed host page. `enter` sets the
 * club's modules and the user's role, and `open` navigates to an address whose :schema part names
 * the tab list. What a page hides must be set before `open`, because the bar reads it once when it
 * is created. The tests then compare the router's address, the links and the marked tab.
 */
import { provideHttpClient } from '@angular/common/http';
import { Component, inject } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, provideRouter, Router, RouterOutlet } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { of, throwError } from 'rxjs';
import { GlobalVars } from '@globals/globals.variable';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import type { ClubRecord, Me, RoleCode } from '@core/records';
import { AppService } from '@core/services/app.service';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { GlobalTabsService } from './global-tabs.service';
import { NavbarTabsComponent } from './navbar-tabs.component';

/**
 * Stands in for every page, as only the addresses matter.
 */
@Component({ selector: 'app-page', template: '' })
class PageComponent {}

/** A host page for the bar, at /es/…/:schema/:id, with child routes. */
@Component({
  selector: 'app-shell',
  imports: [NavbarTabsComponent, RouterOutlet],
  template: `<app-navbar-tabs [navbar]="schema" [params]="{ id: '7' }" (activeChange)="told.push($event)" />
    <router-outlet />`,
})
class ShellComponent {
  readonly schema: string = inject(ActivatedRoute).snapshot.params['schema'];
  /**
   * Makes the shared array reachable from the template, which sees only members of the class.
   */
  readonly told = told;
}

/**
 * Collects the bar's output and the broadcast events in one array, so that their order can be
 * checked too.
 */
const told: unknown[] = [];
/**
 * Answers 3 for a single registration. Without an id it answers an object, which the bar's
 * `Number(count) || 0` turns into 0.
 */
const count = vi.fn((id: string | null) => of(id ? 3 : {}) as unknown);

/**
 * The role's clubId has to equal the club's id, so that the role belongs to the club being viewed.
 */
function enter(modules: object, role: RoleCode = 'ADM'): void {
  const club = { id: '1', clubModules: modules, clubConfig: {} } as unknown as ClubRecord;
  TestBed.inject(ClubsService).setClubData(club);
  TestBed.inject(AuthService).setStorageCurrentUser(
    { id: '7', roles: [{ code: role, clubId: '1' }] } as unknown as Me,
    'token',
  );
}

beforeEach(() => {
  localStorage.clear();
  // Empties the array in place, since the host page refers to this same array.
  told.length = 0;
  // The child route ** accepts paths of any depth, such as requests/pending. `getRequests` always
  // fails, which covers the error path of the badges.
  TestBed.configureTestingModule({
    providers: [
      provideRouter([
        { path: 'es/:schema/:id', component: ShellComponent, children: [{ path: '**', component: PageComponent }] },
        { path: '**', component: PageComponent },
      ]),
      provideHttpClient(),
      provideTranslateService(),
      {
        provide: ApiInscriptionsService,
        useValue: { getInscriptionRequestCount: count, getRequests: () => throwError(() => new Error('500')) },
      },
    ],
  });
});

describe('GlobalTabsService', () => {
  const ids = (name: string, withContext = true) => {
    const context = { authService: TestBed.inject(AuthService), clubsService: TestBed.inject(ClubsService) };
    const tabs = TestBed.inject(GlobalTabsService).getSchemaByType(name, withContext ? context : null);
    return tabs.map(({ id }) => id).join(' ');
  };

  it('gives the tabs that club and person have', () => {
    // The two price tabs accept either accounting or inscriptions, so they stay although
    // accounting is blocked.
    enter({ accounting: 'blocked', inscriptions: 'active' });
    expect(ids('navbarInscriptionEdit')).toBe('registrations-all registrations-products edit edit-prices');
    // With the modules swapped, the inscription tab of `navbarRequest` drops out, while the two
    // tabs that accept either module remain.
    enter({ accounting: 'active', inscriptions: 'blocked' });
    expect(ids('navbarRequest')).toBe('payment-info transactions');
    expect(ids('clubNotifications')).toBe('chevron-left notifications-users notifications-massive');
    enter({}, 'COA');
    expect(ids('clubNotifications')).toBe('chevron-left notifications-users');
    expect(ids('none')).toBe('');
  });

  it('gives without a context only what everybody has', () => {
    // The modules are active on purpose: the gated tabs must be missing because there is no
    // context, not because the club lacks them.
    enter({ accounting: 'active', inscriptions: 'active', calendar: 'active' });
    expect(ids('navbarUser', false)).toBe('team games publications photos albumes videos info');
    expect(ids('clubNotifications', false)).toBe('chevron-left notifications-users');
  });
});

describe('NavbarTabsComponent', () => {
  let harness: RouterTestingHarness;

  const page = () => harness.fixture.nativeElement as HTMLElement;
  const links = () => [...page().querySelectorAll('app-navbar-tabs a')] as HTMLAnchorElement[];
  // Gives -1 when no tab is marked.
  const marked = () => links().findIndex((link) => link.getAttribute('aria-current') === 'page');
  async function open(address: string): Promise<void> {
    harness = await RouterTestingHarness.create(address);
    await harness.fixture.whenStable();
  }

  it.each([
    ['roster', 'games'],
    ['games?pos=1', 'games?pos=1'],
    ['photos', 'games'],
  ])('opens %s of a team without roster and photos as %s', async (asked, shown) => {
    enter({ competition: 'active' });
    // Hides two tabs by id. With the calendar module inactive as well, five of the eight tabs of
    // `navbarTeam` are left, and games becomes the first.
    TestBed.inject(AppService).setNavScheme(['roster', 'photos']);
    await open(`/es/navbarTeam/11/${asked}`);
    expect(TestBed.inject(Router).url).toBe(`/es/navbarTeam/11/${shown}`);
    expect(links().map(({ pathname }) => pathname.split('/').at(-1))).toEqual([
      ...['games', 'standings', 'publications', 'album', 'videos'],
    ]);
    expect(marked()).toBe(0);
    // The replaced page must not become a target of the back button.
    expect(TestBed.inject(GlobalVars).navbarTop.saveUrl).toBe(asked === shown);
  });

  it.each([
    ['blocked', 'calendar'],
    ['active', 'gaming'],
  ])('with achievements %s, opens a profile that has little else on %s', async (achievements, shown) => {
    // These ids cover every ungated tab of `navbarUser`, so only gated ones can be left.
    // Registrations lacks its module, and gaming stands before calendar: active achievements lead
    // to gaming, blocked ones to calendar.
    const others = ['team', 'games', 'publications', 'photos', 'albumes', 'videos', 'info'];
    TestBed.inject(AppService).setNavScheme(others);
    enter({ achievements, calendar: 'active' });
    await open('/es/navbarUser/7/teams');
    expect(TestBed.inject(Router).url).toBe(`/es/navbarUser/7/${shown}`);
  });

  it('is not moved by what the next page goes without', async () => {
    await open('/es/navbarTeam/11/roster');
    // Set only after the bar exists, as the next page would do while this one is still shown. The
    // roster page must stay open.
    TestBed.inject(AppService).setNavScheme(['roster']);
    await harness.fixture.whenStable();
    expect(TestBed.inject(Router).url).toBe('/es/navbarTeam/11/roster');
  });

  it('tells which tab was chosen before it opens it, wherever below the bar the page lies', async () => {
    enter({ inscriptions: 'active' });
    await open('/es/navbarInscriptionsEdit/1/requests/pending');
    expect(marked()).toBe(1);
    // Records the address at the moment of the event, which must still be the old one.
    TestBed.inject(AppService).subscribe('changeTab', (event) => told.push(event, TestBed.inject(Router).url));
    links()[3].click();
    await harness.fixture.whenStable();
    // The broadcast comes first, then the address it saw, then the index from `activeChange`.
    expect(told).toEqual([{ index: 3 }, '/es/navbarInscriptionsEdit/1/requests/pending', 3]);
    expect(TestBed.inject(Router).url).toBe('/es/navbarInscriptionsEdit/1/requests/conditions');
    expect(marked()).toBe(3);
    // No tab link ends in elsewhere, so no tab may stay marked.
    await TestBed.inject(Router).navigateByUrl('/es/navbarInscriptionsEdit/1/elsewhere');
    await harness.fixture.whenStable();
    expect(marked()).toBe(-1);
  });

  // The first row counts for the id 7 that the host passes and gets 3. The second asks without an
  // id and ends at 0, and the third fails and falls back to 0. Neither of these shows a badge.
  it.each([
    ['navbarInscriptionEdit', '3'],
    ['navbarInscriptionsEdit', undefined],
    ['navbarAdminDatabase', undefined],
  ])('shows in %s the number %s', async (schema, number) => {
    enter({ inscriptions: 'active' });
    await open(`/es/${schema}/7/none`);
    // Proves that the bar has been drawn, as an empty bar would have no badge either.
    expect(links().length).toBeGreaterThan(2);
    expect(page().querySelector('.badge')?.textContent).toBe(number);
  });
});
