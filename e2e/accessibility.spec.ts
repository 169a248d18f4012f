/*
 * Checks with axe-core that the application's pages can be used by everybody. A long table lists
 * pages with an address, an optional person to sign in and an element that proves the content is
 * there; a loop turns each row into a test at two widths. The helper obstacles returns the
 * violations as texts, so an empty list means success and a failure is readable. The remaining
 * tests cover reduced motion, forced colours and a club's unfortunate choice of colours.
 */
import type { AxeResults, RunOptions } from 'axe-core';
import axe from 'axe-core';
import type { Page } from '@playwright/test';
import { expect, test, withoutMotion } from './fixtures.ts';
import { firstPage, inscriptionIds } from './sign-up-steps.ts';

/**
 * Describes the global that the injected script creates. It is used only inside functions that run
 * in the browser.
 */
declare const window: { axe: { run: (options: RunOptions) => Promise<AxeResults> } };

// Applies to all tests of this file.
test.use(withoutMotion);

/**
 * Returns the accessibility violations with their elements. It waits for animations, which would fail the contrast
 * check.
 */
async function obstacles(page: Page): Promise<string[]> {
  await page.evaluate(() => {
    // Endless animations are left out because their finished promise never resolves, and the check
    // would hang.
    const ending = document.getAnimations().filter(({ effect }) => effect?.getTiming().iterations !== Infinity);
    // A cancelled animation rejects its promise, which allSettled tolerates. The result is
    // replaced by undefined because the Animation objects are of no use outside the browser.
    return Promise.allSettled(ending.map(({ finished }) => finished)).then(() => undefined);
  });
  // Injected on each call, since every navigation discards the page's globals.
  await page.evaluate(axe.source);
  const { violations } = await page.evaluate(() => window.axe.run({ resultTypes: ['violations'] }));
  // Violations of minor or moderate impact are let through. Each remaining one becomes the rule,
  // its help text and one indented line per element.
  return violations
    .filter(({ impact }) => impact === 'serious' || impact === 'critical')
    .map(({ id, help, nodes }) => `${id}: ${help}\n${nodes.map(({ target }) => `  ${target}`).join('\n')}`);
}

// A row without a person is visited signed out. The element in shown must belong to the content
// and not to the frame around it, or axe could judge a page that is still empty.
for (const { name, address, person, shown } of [
  { name: 'the home', address: '/es', shown: (page: Page) => page.getByRole('article') },
  { name: 'the menu of phones', address: '/es/more', shown: (page: Page) => page.getByRole('main').getByRole('link') },
  { name: 'the games', address: '/es/games', person: 'adm1', shown: (page: Page) => page.locator('app-games-game') },
  { name: 'the page of a game', address: '/es/games/20001/map', shown: (page: Page) => page.locator('.map-marker') },
  { name: 'the standings', address: '/es/competitions', shown: (page: Page) => page.getByRole('table') },
  {
    name: 'the received requests',
    address: '/es/admin/registrations/requests',
    person: 'adm1',
    shown: (page: Page) => page.locator('.content-row'),
  },
  {
    name: 'the competitions',
    address: '/es/admin/competitions',
    person: 'adm1',
    shown: (page: Page) => page.getByRole('table'),
  },
  {
    name: 'a competition',
    address: '/es/admin/competitions/43/205',
    person: 'adm1',
    shown: (page: Page) => page.getByRole('table'),
  },
  {
    name: 'the outside clubs',
    address: '/es/admin/competitions/scraper/optimal',
    person: 'sdm',
    shown: (page: Page) => page.getByRole('checkbox'),
  },
  {
    name: 'the administration',
    address: '/es/admin',
    person: 'adm1',
    shown: (page: Page) => page.locator('.content-row'),
  },
  {
    name: 'the registration builder',
    address: '/es/admin/registrations/add',
    person: 'adm1',
    shown: (page: Page) => page.locator('.ql-editor'),
  },
  { name: 'a web page', address: '/es/content/pages/57', shown: (page: Page) => page.getByText('Turnos de coche') },
  { name: 'the sponsors', address: '/es/club/sponsors', shown: (page: Page) => page.getByAltText('Nautilo') },
  {
    name: 'the menu editor',
    address: '/es/admin/content/menu/list',
    person: 'edi1',
    // Exact, so that a button whose longer name contains this word does not match.
    shown: (page: Page) => page.getByRole('button', { name: 'Tienda', exact: true }),
  },
  {
    name: 'the general configuration',
    address: '/es/admin/config/general',
    person: 'sdm',
    shown: (page: Page) => page.getByRole('switch'),
  },
  {
    name: 'the theme editor',
    address: '/es/admin/edit/web',
    person: 'adm1',
    shown: (page: Page) => page.getByRole('group'),
  },
  {
    name: 'the cookie policy',
    address: '/es/static/politica-de-cookies',
    shown: (page: Page) => page.getByRole('table'),
  },
  {
    name: 'the user table',
    address: '/es/admin/users/database',
    person: 'adm1',
    shown: (page: Page) => page.locator('.content-row').first(),
  },
  {
    name: "a user's card",
    address: '/es/admin/users/database/full?user=pla2',
    person: 'adm1',
    shown: (page: Page) => page.getByRole('heading', { name: 'Leo Ribelles' }),
  },
  {
    name: 'a public profile',
    address: '/es/user/pla1/teams',
    shown: (page: Page) => page.getByText('Últimos partidos'),
  },
  {
    name: 'the personal data',
    address: '/es/user/pla1/settings/personalData',
    person: 'pla1',
    shown: (page: Page) => page.getByRole('combobox', { name: 'Ciudad' }),
  },
  {
    name: "a person's summary",
    address: '/es/user/tut1/settings/general',
    person: 'tut1',
    shown: (page: Page) => page.getByRole('table'),
  },
  { name: 'the team selector', address: '/es/team/select', shown: (page: Page) => page.getByRole('combobox') },
  { name: 'a roster', address: '/es/team/11/roster', shown: (page: Page) => page.getByRole('table') },
  { name: 'the team list', address: '/es/admin/teams', person: 'adm1', shown: (page: Page) => page.getByRole('table') },
  {
    name: 'the registrations',
    address: '/es/registrations/public/list',
    shown: (page: Page) => page.getByRole('article'),
  },
  {
    name: 'the start of a sign-up',
    address: firstPage(inscriptionIds.school),
    shown: (page: Page) => page.getByRole('textbox'),
  },
  {
    name: 'the sign-up form',
    address: firstPage(inscriptionIds.playerFile),
    person: 'pla1',
    shown: (page: Page) => page.getByRole('textbox'),
  },
  ...[
    ['the club calendar', 'calendar/view', '.calendar-entry:visible'],
    ['the attendance table', 'attendance/list', 'tbody th'],
    ['the attendance sheet', 'attendance/list?event={"eventId":"e3","teamId":"11"}', '.choices'],
    ['the attendance settings', 'attendance/config', '[role=switch]'],
    ['the injuries', 'injuries/list', '.content-row'],
    ['the medical services', 'injuries/config', 'app-order-tree'],
  ].map(([name, path, selector]) => ({
    name,
    address: `/es/admin/${path}`,
    person: 'adm1',
    // The short rows give a name, a path below /es/admin/ and a selector. Where a selector ends in
    // :visible, it keeps the first match from being a hidden element.
    shown: (page: Page) => page.locator(selector),
  })),
  ...['general', 'transactions/all', 'config'].map((path) => ({
    name: `the accounting's ${path}`,
    address: `/es/admin/accounting/${path}`,
    person: 'adm1',
    shown: (page: Page) => page.locator('.content-row'),
  })),
  ...[
    ['the news desk', 'publications/list', '.content-row'],
    ['the pages of the site', 'content/pages/list', '.content-row'],
    ['the banners', 'banners/top', '.content-row'],
    ["the sponsors' list", 'sponsor/list', '.content-row'],
    ['the sent notifications', 'edit/notifications', '.content-row'],
    ['a new notification', 'edit/notifications/users', 'input[type=checkbox]'],
    ['the received messages', 'messages', '.content-row'],
    ['the list of registrations', 'registrations/list', '.content-row'],
    ['the remittances', 'accounting/sepa/list', '.content-row'],
    ['the store', 'store', '.content-row'],
    ['a new product', 'store/product/new', 'main input'],
    ['the venues', 'stadium', '.content-row'],
    ["a team's workspace", 'teams/list/11', '.content-row:visible'],
    ["the club's data", 'edit/settings', 'main mat-form-field'],
    ['the social networks', 'social', 'main button'],
    ['the clubs', 'sadmin', '.content-row', 'sdm'],
  ].map(([name, path, selector, person = 'adm1']) => ({
    name,
    address: `/es/admin/${path}`,
    person,
    // The fourth value of a row is the person and defaults to adm1; only the list of clubs needs
    // another one.
    shown: (page: Page) => page.locator(selector),
  })),
  {
    name: 'the inbox',
    address: '/es/user/pla1/in_app_notifications',
    person: 'pla1',
    shown: (page: Page) => page.getByRole('main').getByRole('listitem'),
  },
  {
    name: 'the payments dashboard',
    address: '/es/payments',
    person: 'adm1',
    shown: (page: Page) => page.getByRole('main').getByRole('heading'),
  },
  { name: 'the contact form', address: '/es/club/contact', shown: (page: Page) => page.getByRole('textbox') },
  {
    name: 'the sign-in',
    address: '/es/auth/login',
    shown: (page: Page) => page.getByRole('textbox', { name: 'Contraseña' }),
  },
]) {
  // The name becomes part of the title, so it has to be unique: Playwright refuses two tests with
  // the same title in a file.
  test(`${name} can be used by everybody`, async ({ page, signIn }) => {
    if (person) await signIn(person);
    // One sign-in serves both widths, that of a desktop and that of a phone.
    for (const width of [1280, 390]) {
      // Set before the page is opened, so it loads at this width and is not resized afterwards.
      await page.setViewportSize({ width, height: 800 });
      await page.goto(address, { waitUntil: 'networkidle' });
      // Many of the locators match several elements, and without first() Playwright would refuse
      // to choose between them.
      await expect(shown(page).first()).toBeVisible();
      // A deferred widget may be half drawn at the first look.
      await expect.poll(() => obstacles(page), { message: `${width} pixels wide`, timeout: 30_000 }).toEqual([]);
    }
  });
}

test('nothing flickers while a page loads for somebody who wants no movement', async ({ page, stubApi }) => {
  await page.emulateMedia({ reducedMotion: 'reduce' });
  // The promise never resolves, so the answer never comes and the page stays in its loading state
  // for the whole test.
  await stubApi(/^\/clubs\/app/, { until: new Promise(() => undefined) });
  await page.goto('/es/auth/select-club');
  // The indicator must be on the page before its animations are read, or the empty list would
  // prove nothing.
  await expect(page.getByRole('progressbar')).toBeVisible();
  const endless = await page.evaluate(() =>
    document.getAnimations().flatMap((animation) => {
      const { iterations } = animation.effect!.getTiming();
      return iterations === Infinity ? (animation as CSSAnimation).animationName : [];
    }),
  );
  expect(endless).toEqual([]);
});

test('the links to social networks can be seen in forced colours', async ({ page }) => {
  await page.emulateMedia({ forcedColors: 'active' });
  // The emulation is set before the page opens, so the icon is drawn in forced colours from the
  // start.
  await page.goto('/es');
  const icon = page.getByRole('banner').getByRole('link', { name: 'Instagram' }).locator('span');
  // The icon is visible through the background colour of its span. If forced colours gave it the
  // same background as the body, the shape would vanish although the link still worked.
  const [shape, ground] = await icon.evaluate((element) =>
    [element, document.body].map((drawn) => getComputedStyle(drawn).backgroundColor),
  );
  expect(shape).not.toBe(ground);
});

test('a phone lists the calendar in forced colours', async ({ page, signIn, open }) => {
  await page.setViewportSize({ width: 390, height: 844 });
  await page.emulateMedia({ forcedColors: 'active', colorScheme: 'dark' });
  await signIn('pla1');
  await open('/es/team/11/calendar');
  // With the dark scheme, forced colours make ordinary text white. Another value would mean that
  // the entry keeps a colour of its own on a ground it was not chosen for.
  await expect(page.locator('.calendar-entry-time').first()).toHaveCSS('color', 'rgb(255, 255, 255)');
});

test('a club that chose yellow for everything can be read', async ({ page, callAs, signIn }) => {
  // The colour is written as hue, saturation and lightness, so 50,100,50 is the hsl(50, 100%, 50%)
  // awaited below. White text on it has far too little contrast, so the pages pass only if they do
  // not use the pair as it was chosen.
  const [yellow, text] = ['50,100,50', '#ffffff'];
  const grounds = { primaryZaldek: yellow, navbarMenuBg: yellow, navbarSubmenuBg: yellow, linkColor: yellow };
  const texts = { primaryZaldekText: text, navbarMenuText: text, navbarSubmenuText: text };
  // Saved before the first page opens, so each page loads with the club's colours.
  await callAs('adm1', 'POST', '/clubs/1/color', { ...grounds, ...texts });
  const expectReadable = async (address: string) => {
    await page.goto(address, { waitUntil: 'networkidle' });
    // Waits until the club's colour has reached the page. Otherwise axe might measure the default
    // colours and pass for the wrong reason.
    await expect.poll(() => styleOf(page)).toBe('hsl(50, 100%, 50%)');
    await expect.poll(() => obstacles(page), { message: address, timeout: 30_000 }).toEqual([]);
  };
  // These pages are visited signed out, which is why the sign-in follows only after the loop.
  for (const address of ['/es', '/es/auth/login', '/es/games', firstPage(inscriptionIds.school)]) {
    await expectReadable(address);
  }
  await signIn('adm1');
  for (const address of ['/es/admin/users/database/full?user=pla2', '/es/admin/calendar/view']) {
    await expectReadable(address);
  }
});

/**
 * Reads the inline style of the root element, which gives an empty text until the colour is set
 * there. The constant may stand below the tests because they call it only after the whole module
 * has been evaluated.
 */
const styleOf = (page: Page) =>
  page.evaluate(() => document.documentElement.style.getPropertyValue('--primary-zaldek-color'));
