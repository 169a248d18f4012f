/*
 * Walks the site and the admin area as different kinds of people and expects a `MenuWalk` to end
 * without faults. The table of viewers produces a group of tests for each entry: one for the site,
 * and a second for those with an `office`. Both go through the menus on a wide screen first and
 * then at the size of a phone. One walk serves a whole test, so what it has followed on the wide
 * screen is skipped later by `followMenu`, but not by `follow`. The tests at the end cover new
 * clubs and one change of page.
 */
import type { Page } from '@playwright/test';
import { expect, test, withoutMotion } from './fixtures.ts';
import { linksOf, MenuWalk } from './menu-walk.ts';

/**
 * Without `user` nobody signs in, and the personal menus are left out. An empty `office` still
 * counts: it demands the link to the admin area and adds the second test, only without lists or
 * pages of its own.
 */
interface Viewer {
  user?: string;
  club?: string;
  language?: string;
  /** Pages with a tab bar that no menu leads to. */
  pages?: string[];
  /** Set for those who work in the admin area. The records of `lists` open with tabs of their own. */
  office?: { lists?: string[]; pages?: string[] };
  /** What the records of an old club have in place of newer members. */
  lack?: 'missing' | 'null';
}

const recordPages = ['/es/team/11', '/es/games/20001', '/es/user/pla1'];
const member = '/es/admin/users/edit/pla1';
const team = '/es/admin/teams/list/11';
/**
 * These are paths below the admin area, put together with the language further down:
 * `users/database` becomes `/es/admin/users/database`.
 */
const [users, players] = ['users/database', 'users/database/players'];
const registrations = ['registrations/list', 'registrations/requests'];

const parent: Viewer = {
  user: 'tut1',
  pages: ['/es/team/14', '/es/user/pla2', '/es/user/tut1/settings/supervised/pla2'],
};
const administrator: Viewer = {
  user: 'adm1',
  pages: recordPages,
  office: { lists: [users, ...registrations], pages: [team, member] },
};

const viewers: Viewer[] = [
  { pages: recordPages },
  { user: 'fan1' },
  { user: 'mem1' },
  { user: 'pla1', pages: recordPages },
  parent,
  { ...parent, lack: 'null' },
  { user: 'coa1', pages: recordPages, office: { lists: [players], pages: [team] } },
  { user: 'coo1', office: { lists: [players], pages: [team] } },
  { user: 'edi1', pages: recordPages, office: {} },
  { user: 'acc1', pages: recordPages, office: { lists: registrations, pages: [team, member] } },
  administrator,
  { ...administrator, lack: 'missing' },
  { user: 'sdm', office: {} },
  { user: 'adm2', club: '2', language: 'ca', office: { lists: [users], pages: ['/ca/admin/teams/list/21'] } },
];

const sideMenu = (page: Page) => page.locator('fuse-navigation:visible');
const phone = { width: 390, height: 844 };

// Five minutes, since one test visits many screens. `MenuWalk` waits up to 15 seconds for a screen
// that never completes, so twenty of those would use up all the time.
test.describe.configure({ timeout: 300_000 });
test.use(withoutMotion);

for (const { user, club, language = 'es', office, pages = [], lack } of viewers) {
  const home = `/${language}`;

  // The suffix keeps titles apart where a user is listed twice, because Playwright refuses two
  // tests with the same full title in a file.
  test.describe(`${user ?? 'a visitor'}${lack ? ' of an old club' : ''}`, () => {
    test.beforeEach(async ({ signIn, callAs }) => {
      // Comes before the sign-in, so that the pages opened afterwards already get the records with
      // gaps.
      if (lack) await callAs(null, 'POST', '/dev/old-club', { lack });
      if (user) await signIn(user, club);
    });

    test('reaches every screen of the site that a menu or a tab offers', async ({ page }) => {
      const walk = new MenuWalk(page);
      await walk.start(home);
      // Checks both directions: the link must be there for those with an office, and must be
      // absent for the others.
      await expect(page.getByRole('banner').locator(`a[href="${home}/admin"]`)).toHaveCount(office ? 1 : 0);
      await walk.followMenu(page.locator('app-menu-strip'));
      if (user && user !== 'sdm') {
        // Following a link closes this menu, and the click opens it again. `followMenu` calls it
        // at the start and whenever the next link is gone.
        await walk.followMenu(page.locator('app-user-menu'), () => page.locator('.account > button').click());
      }
      if (user) await walk.followMenu(sideMenu(page), () => walk.start(`${home}/user/${user}/settings/general`));
      for (const url of pages) await walk.start(url);

      // The size changes before the new start, so the application loads as it would on a phone.
      await page.setViewportSize(phone);
      await walk.start(home);
      const bottomBar = page.locator('app-navbar-bottom-primary');
      // Uses `follow` for each link, because `followMenu` would leave out those that the wide
      // screen has already covered.
      for (const href of await linksOf(bottomBar)) await walk.follow(bottomBar, href);
      // Some screens, such as a sign-up, have no bar at the foot.
      const goTo = async (url: string) =>
        (await bottomBar.isVisible()) ? walk.follow(bottomBar, url) : walk.start(url);
      await walk.followMenu(page.locator('app-club-navigation'), () => goTo(`${home}/more`));
      if (user) {
        await walk.followMenu(page.locator('app-user-drawer'), async () => {
          await goTo(home);
          await page.locator('#nav-zaldek [aria-haspopup]').click();
        });
        // On a phone a person's settings begin with a menu of their own.
        const settings = () => walk.start(`${home}/user/${user}/settings`);
        await walk.followMenu(page.locator('app-user-edit-navigation'), settings);
      }
      // Comparing the whole list, not its length, makes a failure print each fault with the link
      // that led to it.
      expect([...walk.faults]).toEqual([]);
    });

    // Leaves the callback of the group, so the second test is never registered for these viewers.
    if (!office) return;

    test('reaches every screen of the admin area that a menu or a tab offers', async ({ page }) => {
      const walk = new MenuWalk(page);
      await walk.start(`${home}/admin`);
      // Kept from the wide screen to be compared with the menu of phones below.
      const entries = await linksOf(sideMenu(page));
      await walk.followMenu(sideMenu(page));
      for (const list of office.lists ?? []) {
        // The walk through the menu may have been here already, but the list must show again
        // before its first record can be opened.
        await walk.follow(sideMenu(page), `${home}/admin/${list}`);
        await walk.openFirstRecord();
      }
      for (const url of office.pages ?? []) await walk.start(url);

      await page.setViewportSize(phone);
      await walk.start(`${home}/admin`);
      await walk.follow(page.locator('#nav-zaldek'), `${home}/admin/menu`);
      expect(await linksOf(sideMenu(page)), 'the menu of phones').toEqual(entries);
      // One entry is enough to show that the phone's menu leads somewhere. There is a last one,
      // since `linksOf` waits for a first link.
      await walk.follow(sideMenu(page), entries.at(-1)!);
      expect([...walk.faults]).toEqual([]);
    });
  });
}

// All lists of a new club are empty, and a response may have null in their place.
for (const [kind, sport] of Object.entries({ 'without sections': {}, 'with one section': { sportCode: 'BLC' } }))
  test(`a new club ${kind} shows every screen that a menu offers`, async ({ page, signIn, callAs }) => {
    const data = { name: 'Club Nuevo', seasonType: 'SAP', languageCode: 'ES', languageRegion: 'ES', ...sport };
    // The order matters: the club must exist before its id can be used, and the nulls must be set
    // before the sign-in loads anything.
    const { id } = await callAs('sdm', 'POST', '/clubs', data);
    await callAs(null, 'POST', '/dev/old-club', { lack: 'null' });
    await signIn('sdm', id);
    const walk = new MenuWalk(page);
    await walk.start('/es/admin');
    await walk.followMenu(sideMenu(page));
    await walk.start('/es');
    await walk.followMenu(page.locator('app-menu-strip'));
    expect([...walk.faults]).toEqual([]);
  });

test("the account menu opens a coach's team while the team list is showing", async ({ page, signIn }) => {
  await signIn('coa1');
  await page.goto('/es/admin/teams/list');
  // The list must have loaded before the menu opens, since the test is about going from a list
  // that shows to one of its teams.
  await expect(page.locator('.content-row').first()).toBeVisible();
  await page.locator('.account > button').click();
  await page.locator('app-user-menu').getByText('Mis equipos').click();
  await page
    .locator('app-user-menu')
    .getByRole('link', { name: /Sénior Femenino/ })
    .click();
  await expect(page.getByRole('region', { name: 'Jugadores' })).toContainText('Elena Casanueva');
  // An array demands exactly these two marked tabs in this order, so a third one, or one left from
  // the list, would fail.
  await expect(page.locator('app-table-tabs .choose')).toHaveText(['Equipos', /Sénior Femenino/]);
});
