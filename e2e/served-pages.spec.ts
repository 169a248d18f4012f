/*
 * Checks how the server's finished pages and the browser's scripts share the work. The first test
 * marks the elements that came with the page, lets the scripts run and measures how many of those
 * elements survive. The others compare the calls to the platform: signed-in people load again what
 * was drawn for visitors, a failing repeat leaves the served text in place, and visitors cause no
 * second call for data that is already there. Handlers and listeners must be in place before the
 * navigation that they observe.
 */
import { apiUrl, expect, holdFiles, test } from './fixtures.ts';

const pages = [
  '/es',
  '/es/games',
  '/es/games/20001/map',
  '/es/competitions/standings',
  '/es/club/sponsors',
  '/es/content/pages/51',
  '/es/publication/7001',
  '/es/static/politica-de-privacidad',
  '/es/user/pla1/teams',
  '/es/team/11/games',
  '/es/team/11/standings',
  '/es/registrations/public/list',
  '/es/registrations/public/1101',
];

// Pages are drawn by the platform's clock. Far from there, an evening's games lie on another day.
test.use({ timezoneId: 'Europe/Madrid' });

for (const user of [null, 'adm1']) {
  test(`the page that the server drew stays for ${user ?? 'a visitor'}`, async ({ page, signIn }) => {
    test.slow();
    if (user) await signIn(user);
    // Gives the share of served elements that are still in the document once the scripts have run.
    // The handle keeps the very nodes, so an element that is replaced by an equal copy counts as
    // lost. With 200 nodes of which 195 stay, the result is 0.975. A page without any gives 0 / 0,
    // which is NaN and fails the comparison.
    const partKept = async (load: () => Promise<unknown>) => {
      const start = await holdFiles(page, /\.js(\?|$)/);
      await load();
      await page.waitForFunction(() => document.readyState === 'interactive');
      const drawn = await page.evaluateHandle(() => [...document.querySelectorAll('#main-content *')]);
      start();
      // Angular takes the ngh mark off a component when it adopts the served elements, so its
      // absence behind the outlet tells that the page itself has been taken over.
      await page.waitForFunction(() => !document.querySelector('router-outlet + [ngh]'));
      await page.waitForLoadState('networkidle');
      await page.unrouteAll({ behavior: 'wait' });
      return drawn.evaluate((nodes) => nodes.filter((node) => node.isConnected).length / nodes.length);
    };
    for (const address of pages) {
      // With "commit" the navigation resolves before the scripts are needed. Waiting for the load
      // event would never end, since the held scripts are released only afterwards.
      expect(await partKept(() => page.goto(address, { waitUntil: 'commit' })), address).toBeGreaterThan(0.95);
    }
    await page.goto('/es/games');
    await expect(page).toHaveURL(/from=/);
    // The server draws the games and teams of all sections, and the browser then applies the filter that was kept.
    expect(await partKept(() => page.reload({ waitUntil: 'commit' }))).toBeGreaterThan(0.7);
  });
}

test('a signed-in person gets what the server left out for visitors', async ({ page, request, signIn }) => {
  await signIn('adm1');
  for (const [address, name] of [
    ['/es/club/sponsors', 'Patrocinadores'],
    ['/es/competitions/standings', 'Sénior Femenino'],
    ['/es/content/pages/51', 'historia'],
    ['/es/user/pla1/teams', 'Primera Femenina'],
  ]) {
    // Only the browser's calls pass here, not the server's.
    await page.route(`${apiUrl}/**`, async (route) => {
      const response = await route.fetch();
      const body = await response.text();
      await route.fulfill({ response, body: body.replaceAll(name, `${name} interna`) });
    });
    expect(await (await request.get(address)).text(), address).not.toContain(`${name} interna`);
    await page.goto(address);
    await expect(page.locator('#main-content'), address).toContainText(`${name} interna`);
    await page.unrouteAll({ behavior: 'wait' });
  }
});

test('a page that a signed-in person cannot load again stays as it was served', async ({ page, signIn, stubApi }) => {
  await signIn('tut1');
  await stubApi(/page\/word/, { abort: true });
  // The wait has to begin before the navigation, or a call that fails early would go unnoticed.
  const triedAgain = page.waitForEvent('requestfailed', (request) => request.url().includes('/page/word/'));
  await page.goto('/es/content/pages/51');
  const text = await page.locator('.page-content').innerText();
  await triedAgain;
  await page.waitForLoadState('networkidle');
  await expect(page.locator('.page-content')).toHaveText(text, { useInnerText: true });
});

test('the browser does not ask again for what the page brought with it', async ({ page, open, signIn }) => {
  const asked: string[] = [];
  page.on('request', (request) => request.url().startsWith(apiUrl) && asked.push(new URL(request.url()).pathname));
  const common = [
    '/clubs/1/color',
    '/clubs/1/config/language/all',
    '/clubs/1/menu/word',
    '/clubs/1/banners',
    '/sports',
  ];

  await open('/es/publication/7001');
  await page.waitForLoadState('networkidle');
  expect(asked.filter((path) => [...common, '/clubs/1/publications/7001'].includes(path))).toEqual([]);

  // The list is not emptied here. The check above has shown that it lacks this post, so finding it
  // below proves a call made after signing in.
  await signIn('tut1');
  await open('/es/publication/7001');
  await page.waitForLoadState('networkidle');
  // A member may see the names of more people in a post.
  expect(asked).toContain('/clubs/1/publications/7001');
  expect(asked.filter((path) => common.includes(path))).toEqual([]);
});
