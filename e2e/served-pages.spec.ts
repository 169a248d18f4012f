import { expect, test } from './fixtures.ts';

const pages = [
  '/es',
  '/es/games',
  '/es/competitions/standings',
  '/es/club/sponsors',
  '/es/user/pla1/teams',
  '/es/team/11/games',
  '/es/team/11/standings',
  '/es/registrations/public/list',
];

for (const user of [null, 'adm1']) {
  test(`the page that the server drew stays for ${user ?? 'a visitor'}`, async ({ page, signIn }) => {
    test.slow();
    if (user) await signIn(user);
    for (const address of pages) {
      const scripts = Promise.withResolvers<void>();
      await page.route(/\.js(\?|$)/, (route) => scripts.promise.then(() => route.fallback()));
      await page.goto(address, { waitUntil: 'commit' });
      await page.waitForFunction(() => document.readyState === 'interactive');
      const drawn = await page.evaluateHandle(() => [...document.querySelectorAll('#main-content *')]);
      scripts.resolve();
      await page.waitForFunction(() => !document.querySelector('router-outlet + [ngh]'));
      await page.waitForLoadState('networkidle');
      // Texts written by people are inserted again, as a whole.
      const kept = await drawn.evaluate((nodes) => nodes.filter((node) => node.isConnected).length / nodes.length);
      // For a signed-in person, the week's games below the standings are loaded and drawn again.
      expect(kept, address).toBeGreaterThan(user && address.endsWith('/standings') ? 0.7 : 0.9);
      await page.unrouteAll({ behavior: 'wait' });
    }
  });
}
