/*
 * Drives the strip of record tabs through a real router, with the real guards and positional
 * holders; the three API services are replaced by stubs that answer through respond(). A test
 * opens tabs by broadcasting `addNewTab`, clicks in the strip, and then compares screen(), which
 * is what the user sees, with held(), which is what the holders keep at a position. The stubs and
 * components report into variables of this module, which beforeEach resets. Nearly every action
 * has to be followed by settle(), because navigation is asynchronous; the tests that skip it do so
 * to act in the middle of one.
 */
import { Location } from '@angular/common';
import { HttpErrorResponse, provideHttpClient } from '@angular/common/http';
import { provideLocationMocks } from '@angular/common/testing';
import { Component, computed, inject, input } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MatDialog } from '@angular/material/dialog';
import {
  provideRouter,
  Router,
  RouteReuseStrategy,
  RouterLink,
  RouterOutlet,
  withComponentInputBinding,
} from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { from } from 'rxjs';
import { GlobalVars } from '@globals/globals.variable';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import { ApiTeamsService } from '@communications/api-teams.service';
import { ApiUsersService } from '@communications/api-users.service';
import { EqualParametersReuseStrategy } from '@core/equal-parameters-reuse-strategy';
import { RecordChanges } from '@core/requests/record-changes';
import { AppService } from '@core/services/app.service';
import { RegistrationsRequestsService } from '@core/services/registrations-requests.service';
import { TeamService } from '@core/services/team.service';
import { UserService } from '@core/services/user.service';
import { askBeforeLosing } from '@shared/forms/unsaved-changes';
import type { TabBarItem } from '../navbar-tabs/tab-schemas';
import { injectRecordTab, injectSlot } from './record-tab';
import { RecordTabBarComponent } from './record-tab-bar.component';
import { recordRoute } from './record-route';
import { listTab } from './table-tab';
import type { TableTab, TableTabLink } from './table-tab';
import { TableTabsComponent } from './table-tabs.component';

/**
 * Serves both as the `type` of the tab and as the first segment of its URL.
 */
type Kind = 'request' | 'team' | 'user';

let harness: RouterTestingHarness;
/**
 * Pages in the order they were built, including destroyed ones: after opening A, B and C, pages[2]
 * belongs to C for the rest of the test.
 */
let pages: PageComponent[];
/**
 * Counts how often a list was built, which shows whether it stayed alive behind the records.
 */
let lists: number;
/** Responses that a test holds back, by record name. */
let delayed: Record<string, Promise<void>>;
/** The record that somebody else has deleted. */
let gone: string;
/** The first name of everybody, and who was read. */
let firstName: string;
let reads: string[];

@Component({ selector: 'app-list', template: '<p>list</p>' })
class ListComponent {
  constructor() {
    lists++;
  }
}

/**
 * The link has no `pos` on purpose: StayInTabGuard has to add it.
 */
@Component({
  selector: 'app-page',
  imports: [RouterLink],
  template: '<p>{{ name() }}</p><a routerLink="../more">on</a>',
})
class PageComponent {
  readonly tab = injectRecordTab();
  readonly slot = injectSlot();
  /**
   * Reads the holders through the slot, so the text is wrong as soon as the slot points to another
   * tab's record.
   */
  protected readonly name = computed(() => held(this.slot()));
  private readonly requests = inject(RegistrationsRequestsService);
  isChanged = false;

  constructor() {
    askBeforeLosing(() => this.isChanged);
    pages.push(this);
  }

  /** Uses the holder's current slot, as most request pages do. */
  write(note: string): void {
    // The spread keeps the id, so held() still finds the record after the note is added.
    this.requests.setData({ ...this.requests.getData()!, note });
  }
}

@Component({
  selector: 'app-shell',
  imports: [RecordTabBarComponent, RouterOutlet],
  template: '<app-record-tab-bar [base]="info()" [tabs]="tabs" /><router-outlet />',
})
class ShellComponent {
  /**
   * Filled by createScreen from the tab's `data`, which send() sets to the record's relative URL.
   */
  readonly info = input.required<string>();
  /**
   * The route of 'secret' is refused by its guard, so its link is there to be clicked in vain.
   */
  protected readonly tabs = ['info', 'more', 'secret'].map((id) => ({ id, link: `./${id}` }) as TabBarItem);
}

@Component({ selector: 'app-host', imports: [TableTabsComponent], template: '<app-table-tabs [tableTab]="list()" />' })
class HostComponent {
  readonly tableType = input.required<string>();
  /**
   * A new `tableType` yields a new list tab, which is how a test replaces the list.
   */
  protected readonly list = computed(() => listTab(this.tableType(), `../${this.tableType()}`, ListComponent));
}

/**
 * Joins what all three holders keep at one position. An empty slot gives '', and a record left
 * behind by another kind of tab would show up as something like 'A+T'.
 */
function held(pos: number): string {
  const names = [
    TestBed.inject(RegistrationsRequestsService).getData(pos)?.id,
    TestBed.inject(TeamService).getData(pos)?.id,
    TestBed.inject(UserService).getUsername(pos),
  ];
  return names.filter(Boolean).join('+');
}

async function respond<T>(name: string, response: T): Promise<T> {
  // A name without an entry in `delayed` goes on at once. The failures below come after the wait,
  // and `gone` is read only then, so a test can set it after the record was first opened.
  await delayed[name];
  if (name === 'broken') throw new HttpErrorResponse({ status: 503 });
  if (name === gone) throw new HttpErrorResponse({ status: 404 });
  return response;
}

const all = (selector: string) => [...(harness.fixture.nativeElement as HTMLElement).querySelectorAll(selector)];
const texts = (selector: string) => all(selector).map((element) => element.textContent.trim());
/** The tabs, the active one in brackets, and what is shown below them. The list alone has no tab. */
const screen = () =>
  `${all('.choose')
    .map((tab) => (tab.hasAttribute('aria-current') ? `[${tab.textContent.trim()}]` : tab.textContent.trim()))
    .join(' ')}: ${texts('app-table-tabs-view > :not([hidden]) p').join()}`;
const settle = () => harness.fixture.whenStable();

/**
 * Only broadcasts and does not wait, so that a test can act while the tab is still opening. The
 * URL names no page, and the empty child route leads on to 'info'.
 */
function send(name: string, kind: Kind = 'request', more: Partial<TableTab> = {}): void {
  const base = `./${kind}/${name}`;
  const tab = { title: name, type: kind, url: base, data: base, renderComponent: ShellComponent, ...more };
  TestBed.inject(AppService).broadcast('addNewTab', tab);
}

/**
 * 'T:team' opens T as a team; a name without a colon leaves the kind undefined, so send() takes
 * 'request'. Each tab settles before the next is sent, which makes them take positions in the
 * given order.
 */
async function open(...names: string[]): Promise<void> {
  for (const name of names) {
    const [id, kind] = name.split(':');
    send(id, kind as Kind | undefined);
    await settle();
  }
}

async function click(selector: string, index = 0): Promise<void> {
  (all(selector)[index] as HTMLElement).click();
  await settle();
}
const choose = (position: number) => click('.choose', position);
/**
 * The list has no close button, so the button of position 1 has index 0.
 */
const close = (position: number) => click('.close', position - 1);

beforeEach(async () => {
  [pages, lists, delayed, gone, firstName, reads] = [[], 0, {}, '', '', []];
  localStorage.clear();
  const children = [
    { path: '', pathMatch: 'full' as const, redirectTo: 'info' },
    { path: 'secret', canActivate: [() => false], component: PageComponent },
    ...['info', 'more', 'validate'].map((path) => ({ path, component: PageComponent })),
  ];
  // The three kinds share the child routes and differ in the name of the parameter that carries
  // the record.
  const records = ['request/:requestId', 'team/:teamId', 'user/:username'].map((path) =>
    recordRoute({ path, children }),
  );
  TestBed.configureTestingModule({
    providers: [
      provideRouter(
        [
          { path: 'es/away', children: [] },
          {
            path: 'es/db',
            children: [{ path: ':tableType', component: HostComponent, data: { keepScreen: true }, children: records }],
          },
        ],
        withComponentInputBinding(),
      ),
      { provide: RouteReuseStrategy, useClass: EqualParametersReuseStrategy },
      provideLocationMocks(),
      provideHttpClient(),
      provideTranslateService(),
      { provide: ApiTeamsService, useValue: { getTeam: (id: string) => respond(id, { team: { id } }) } },
      {
        provide: ApiUsersService,
        useValue: {
          getPublicUserInfo: (username: string) => {
            // Noted at each call, so repeated reads of one person count separately.
            reads.push(username);
            return from(respond(username, [{ username, firstName }]));
          },
        },
      },
      {
        provide: ApiInscriptionsService,
        useValue: {
          getInscriptionRequestByIdNew: (id: string) =>
            from(respond(id, { inscriptions: [{ inscriptionRequest: [{ id }] }] })),
        },
      },
    ],
  });
  // Leaves addresses as they are, so the tests can compare them literally.
  vi.spyOn(TestBed.inject(GlobalVars), 'setLanguageInUrl').mockImplementation((address) => address);
  // Puts the user's own record in slot 0. Tabs begin at 1, so held(0) must stay 'me' throughout.
  TestBed.inject(UserService).setData({ username: 'me' });
  harness = await RouterTestingHarness.create('/es/db/all');
  await settle();
});

describe('the record tabs', () => {
  it('keep the active tab on its own record when an earlier tab closes', async () => {
    const told: TableTabLink[] = [];
    TestBed.inject(AppService).subscribe('updatePos', ({ link }) => told.push(link));
    await open('A', 'B', 'C');
    const page = pages[2];

    // Not awaited: B closes and C moves from 3 to 2, while the address may still say `pos=3`. The
    // write and the slot must follow the tab and not the address.
    (all('.close')[1] as HTMLElement).click();
    // Also before the router has renewed `pos`.
    page.write('written in C');
    expect(held(page.slot())).toBe('C');
    await settle();

    expect(screen()).toBe('all A [C]: C');
    expect(TestBed.inject(Router).url).toBe('/es/db/all/request/C/info?pos=2');
    // One message in all, for C: opening the three tabs sent none.
    expect(told).toEqual([page.tab.link]);
    await open('D');
    // D takes 3, the position that C left, and nothing remains at 4.
    expect([0, 1, 2, 3, 4].map(held)).toEqual(['me', 'A', 'C', 'D', '']);
    const notes = [1, 2, 3].map((pos) => TestBed.inject(RegistrationsRequestsService).getData(pos)?.['note']);
    // The note moved with C to slot 2, and D did not inherit it from slot 3.
    expect(notes).toEqual([undefined, 'written in C', undefined]);
    // No page was built twice, or in another tab's outlet.
    expect(pages.map(({ tab }) => tab.link.title)).toEqual(['A', 'B', 'C', 'D']);
  });

  it('move the records of every holder, whatever kind of tab closes', async () => {
    await open('A', 'T:team', 'ana.ruiz:user', 'B');
    await close(1);
    // The closed tab was a request, yet the team moves from 2 to 1 and the user from 3 to 2,
    // because the numbering is shared.
    expect([0, 1, 2, 3, 4].map(held)).toEqual(['me', 'T', 'ana.ruiz', 'B', '']);
    await choose(1);
    // Without a position the holder answers for its current slot, so choosing a tab must have
    // moved that too.
    expect(TestBed.inject(TeamService).getTeamId()).toBe('T');

    await harness.navigateByUrl('/es/away');
    // Leaving the host empties the slots of the tabs but spares slot 0.
    expect([0, 1, 2, 3].map(held)).toEqual(['me', '', '', '']);
    expect(TestBed.inject(RegistrationsRequestsService).getActualPos()).toBe(0);
  });

  // A closed active tab hands over to the one that moves into its place, or to the one before it
  // if it was last. Closing another tab leaves the active one alone.
  it.each([
    [2, 2, 'all A [C]: C'],
    [3, 3, 'all A [B]: B'],
    [1, 3, 'all [A] B: A'],
    [0, 1, '[all] B C: list'],
  ])('on tab %i, closing tab %i leaves "%s"', async (active, closed, expected) => {
    await open('A', 'B', 'C');
    await choose(active);
    await close(closed);
    expect(screen()).toBe(expected);
  });

  it('give two tabs of one record a slot each, and end on the list as it was left', async () => {
    await open('A', 'A');
    expect([1, 2].map(held)).toEqual(['A', 'A']);
    await choose(1);
    await close(1);
    expect(screen()).toBe('all [A]: A');
    await close(1);
    // With its last record closed the strip shows no tabs at all. The count of 1 proves that the
    // list was never rebuilt.
    expect([screen(), TestBed.inject(Router).url, lists]).toEqual([': list', '/es/db/all', 1]);
  });

  it('open a record once on a double click', async () => {
    // Unlike open('A', 'A'), which waits in between and rightly gives two tabs, the second message
    // arrives while the first is still being handled.
    send('A');
    send('A');
    await settle();
    expect(screen()).toBe('all [A]: A');
  });

  it('close with a record that is deleted, and leave the others alone', async () => {
    await open('12:team', '1:team', '12:user');
    // The id must match as a whole and together with the type: team 1 and user 12 both stay.
    TestBed.inject(AppService).broadcast('recordDeleted', { type: 'team', id: '12' });
    await settle();
    expect(screen()).toBe('all 1 [12]: 12');
  });

  it('let a screen close its own tab later, and only once', async () => {
    const reloaded = vi.fn();
    TestBed.inject(AppService).subscribe('reloadTable', reloaded);
    // Position 0 is the list and '7' does not exist, so neither message may close or reload
    // anything.
    for (const position of [0, '7']) TestBed.inject(AppService).broadcast('deleteTab', position);
    expect(reloaded).not.toHaveBeenCalled();

    await open('A', 'B', 'C');
    await close(1);
    // pages[1] belongs to B, which has moved to 1 since A closed. The first call closes it and C
    // moves to 1 in turn; the second must not hit C there.
    pages[1].tab.close();
    pages[1].tab.close();
    await settle();
    expect(screen()).toBe('all [C]: C');
    expect(reloaded).toHaveBeenCalledWith(true);
  });

  it('do not hold a user who is on the way to another page when a record is done with', async () => {
    await open('A');
    const router = TestBed.inject(Router);
    // Deliberately not awaited. If closing the tab started a navigation of its own, it would
    // supersede this one, whose promise would then resolve to false.
    const leaving = router.navigateByUrl('/es/away');
    pages[0].tab.close();
    expect([await leaving, router.url]).toEqual([true, '/es/away']);
  });

  it('reopen the page last shown, and never change the address', async () => {
    await open('ana.ruiz:user');
    await click('app-navbar-tabs a', 1);
    // 'secret' is refused, so the address stays on 'more', and that is the page the tab must
    // remember.
    await click('app-navbar-tabs a', 2);
    await choose(0);
    await choose(1);
    expect(TestBed.inject(Router).url).toBe('/es/db/all/user/ana.ruiz/more?pos=1');
    // The router's URL changes while the browser's address does not, because tab navigations skip
    // the location.
    expect(TestBed.inject(Location).path()).toBe('/es/db/all');
  });

  it('keep a plain link inside its tab', async () => {
    send('ana', 'user', { params: { fragment: 'step' } });
    await settle();
    expect(TestBed.inject(Router).url).toBe('/es/db/all/user/ana/info?pos=1#step');
    await click('app-page a');
    expect(TestBed.inject(Router).url).toBe('/es/db/all/user/ana/more?pos=1');
    // Without `pos` the link would have loaded ana into slot 0, over the user's own record.
    expect([held(0), TestBed.inject(Location).path()]).toEqual(['me', '/es/db/all']);
  });

  it('stay on the previous tab when a record cannot be loaded', async () => {
    await open('A', 'broken');
    // The tab stays in the strip without becoming active, and no page is built for it.
    expect(screen()).toBe('all [A] broken: A');
    expect(TestBed.inject(RegistrationsRequestsService).getData()?.id).toBe('A');
    expect([pages.length, TestBed.inject(Location).path()]).toEqual([1, '/es/db/all']);
    await close(1);
    // The tab after A would be next, but its record still fails to load, so the list becomes
    // active.
    expect(screen()).toBe('[all] broken: list');
  });

  it('close with a record that somebody else has deleted, and leave the others alone', async () => {
    const reloaded = vi.fn();
    TestBed.inject(AppService).subscribe('reloadTable', reloaded);
    await open('A', 'B', 'C');
    // B loaded normally before; choosing its tab again reads it anew and now gets the 404.
    gone = 'B';
    await choose(2);
    await vi.waitFor(() => expect(TestBed.inject(GlobalVars).alerts.mensaje).toBe('global.state.gone'));
    expect(screen()).toBe('all A [C]: C');
    expect([1, 2, 3].map(held)).toEqual(['A', 'C', '']);
    expect(reloaded).toHaveBeenCalledOnce();
  });

  it('bear the name of their record, which is read again whenever it may have changed', async () => {
    await open('ana:user');
    await click('app-page a');
    // Moving between pages of one record does not read it again.
    expect(reads).toEqual(['ana']);
    firstName = 'Ana';
    // Marks people as changed, so the next page reads ana again although the tab was never left.
    TestBed.inject(RecordChanges).announce(['person']);
    await click('app-navbar-tabs a');
    expect(screen()).toBe('all [Ana]: ana');
    firstName = 'Anna';
    await choose(0);
    // Returning to the tab is enough for a third read, without any announcement.
    await choose(1);
    expect(screen()).toBe('all [Anna]: ana');
    expect(reads).toHaveLength(3);
  });

  it('drop a slow response whose tab has moved meanwhile', async () => {
    await open('A', 'B');
    let release!: () => void;
    delayed['slow'] = new Promise((resolve) => (release = resolve));
    send('slow');
    // Lets the request start. A timer is used because the navigation cannot end before release()
    // is called.
    await new Promise((resolve) => setTimeout(resolve));
    TestBed.inject(AppService).broadcast('deleteTab', 1);
    await new Promise((resolve) => setTimeout(resolve));
    release();
    await settle();
    expect(screen()).toBe('all B [slow]: slow');
    // The request began for position 3, but its tab is at 2 by the time the answer comes. Nothing
    // may be written to 3.
    expect([1, 2, 3].map(held)).toEqual(['B', 'slow', '']);
  });

  it.each([
    ['choosing another tab', '.choose', '[all] A: list'],
    ['closing it', '.close', ': list'],
  ])('ask about a changed record before %s', async (_action, button, agreed) => {
    await open('A');
    pages[0].isChanged = true;
    const dialogs = TestBed.inject(MatDialog);
    // Refusing leaves the page and its changes in place, so the same click asks again in the
    // second round.
    for (const [answer, expected] of [[false, 'all [A]: A'] as const, [true, agreed] as const]) {
      await click(button);
      await vi.waitFor(() => expect(dialogs.openDialogs).toHaveLength(1), 10_000);
      dialogs.openDialogs[0].close(answer);
      await vi.waitFor(() => expect(dialogs.openDialogs).toHaveLength(0), 10_000);
      await vi.waitFor(() => expect(screen()).toBe(expected));
    }
  });

  it('show the list for a link to it, and keep the tabs when it is replaced', async () => {
    await open('A');
    await harness.navigateByUrl('/es/db/players?user=ana');
    await settle();
    // The second list replaces the first, while A keeps its tab and is merely no longer active.
    expect([screen(), lists]).toEqual(['[players] A: list', 2]);
    expect(TestBed.inject(Router).url).toBe('/es/db/players?user=ana');
    await choose(1);
    expect(screen()).toBe('players [A]: A');
  });
});
