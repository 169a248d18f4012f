/*
 * Checks which blocks of the admin dashboard each role gets, and how they behave when calls fail,
 * come late or return nothing. Users, answers and, in one case, the clock are set before the page
 * opens, because the blocks load with it. Checks that something is absent mostly follow a wait for
 * visible content, as they would also pass on a page that is still empty.
 */
import { expect, test } from './fixtures.ts';

test('an administrator sees every block, and a week leads to its games', async ({ page, open, signIn }) => {
  await signIn('adm1');
  // The fixed day is a Tuesday, so the first box must show the last full week, from Monday 28
  // December to Sunday 3 January. Fixing it before the page opens keeps the real date out of the
  // first calls.
  await page.clock.setFixedTime('2027-01-05T10:00:00+01:00');
  await open('/es/admin');
  await expect(page).toHaveURL('/es/admin/home');
  const main = page.getByRole('main');
  await expect(main.locator('app-games-box').first()).toContainText(
    'Del 28 de diciembre de 2026 al 3 de enero de 2027',
  );
  await expect(main.getByRole('link', { name: /\d+ Equipos/ })).toHaveAttribute('href', '/es/admin/teams/list');
  await expect(main.locator('app-latest-publications tbody').getByRole('button', { name: 'Acciones' })).toHaveCount(5);
  await expect(main.locator('a[href$="/transactions/positive"]')).toContainText('€');
  await expect(main.locator('app-registrations-requests tbody input[type=checkbox]')).toHaveCount(5);
  await main.locator('app-games-box').first().getByRole('button').click();
  // Months count from zero, so 11 is December. The date is midnight in the test runner's time
  // zone, which must match the browser's: at +01:00 both give 2026-12-27T23:00:00.000Z.
  await expect(page).toHaveURL((url) => url.searchParams.get('from') === new Date(2026, 11, 28).toISOString());
});

test('a block that fails offers another try while the others show', async ({ page, open, signIn, stubApi }) => {
  await signIn('edi1');
  // The stub fails the season's figures alone, so one of the two `app-figures` blocks is missing
  // until the retry.
  const endFailure = await stubApi(/type=season/, { status: 500 });
  await open('/es/admin');
  const main = page.getByRole('main');
  await expect(main.getByText('partidos jugados')).toBeVisible();
  await expect(main.locator('app-figures')).toHaveCount(1);
  const retry = main.getByRole('button', { name: 'Reintentar' });
  await expect(retry).toBeVisible();
  await endFailure();
  await retry.click();
  await expect(main.locator('app-figures')).toHaveCount(2);
  await expect(main.locator('app-general-revision, app-registrations-requests, a[href*="/teams/list"]')).toHaveCount(0);
});

test('while the platform fails, the page says so once', async ({ page, open, signIn, stubApi }) => {
  await signIn('adm1');
  const endFailure = await stubApi(/(dashboard|stats)/, { status: 500 });
  await open('/es/admin');
  const main = page.getByRole('main');
  const retry = main.getByRole('button', { name: 'Reintentar' });
  // A list of one text also demands that there is exactly one alert, although several calls have
  // failed.
  await expect(main.getByRole('alert')).toHaveText(['No se ha podido cargar.']);
  // A call that comes after the failure has ended would succeed, and leave the others with a message each.
  await page.waitForLoadState('networkidle');
  await endFailure();
  // One press must bring back every failed block, since no second button is offered.
  await retry.click();
  await expect(main.locator('app-figures')).toHaveCount(2);
  await expect(retry).toHaveCount(0);
});

test('figures of games that arrive late do not move the other blocks', async ({ page, signIn, stubApi }) => {
  await signIn('adm1');
  // The figures of games are held until this promise is resolved, so the layout can be measured
  // before and after they arrive.
  const gamesMayLoad = Promise.withResolvers<void>();
  await stubApi(/dashboard\/competition/, { until: gamesMayLoad.promise });
  await page.goto('/es/admin/home');
  const main = page.getByRole('main');
  await expect(main.locator('app-figures')).toHaveCount(2);
  // While the answer is pending, the boxes must not claim that there are no games.
  await expect(main.getByText(/no hay partidos/i)).toHaveCount(0);
  // The requests stand above, and take more room than is kept for them.
  await expect(main.locator('.requests .content-row').first()).toBeVisible();
  const action = main.getByRole('link', { name: 'Enviar notificación' });
  // A font that arrives between the two measurements would move the text by itself and spoil the
  // comparison.
  await page.evaluate(() => document.fonts.ready);
  const before = (await action.boundingBox())!;

  gamesMayLoad.resolve();
  await expect(main.getByText('partidos jugados')).toBeVisible();
  const after = (await action.boundingBox())!;
  // The distance is measured in a straight line: a shift of 3 by 4 pixels gives 5 and passes,
  // while 6 by 6 gives about 8.5 and fails.
  expect(Math.hypot(after.x - before.x, after.y - before.y)).toBeLessThan(8);
});

test('a coach gets the users’ figures, with only the pending ones as a link', async ({ page, open, signIn }) => {
  await signIn('coa1');
  await open('/es/admin');
  const main = page.getByRole('main');
  // The list of one pattern fails if the coach gets a second link anywhere in the main area.
  await expect(main.getByRole('link')).toHaveText([/pendientes/i]);
  await expect(main.locator('app-games-box')).toHaveCount(0);
});

for (const user of ['edi1', 'acc1', 'coa1']) {
  test(`no link of the dashboard refuses ${user}`, async ({ page, open, signIn }) => {
    await signIn(user);
    await open('/es/admin');
    const main = page.getByRole('main');
    // An editor gets the counts, but no list of people.
    await expect(main.getByText(/pendientes/i).first()).toBeVisible();
    await expect(main.locator('a[href*="/users/database"]')).toHaveCount(user === 'edi1' ? 0 : 1);
    await expect(main.locator('app-figures')).toHaveCount(user === 'edi1' ? 2 : 1);
    await expect(main.locator('app-registrations-requests')).toHaveCount(user === 'acc1' ? 1 : 0);
    await expect(main.locator('app-general-revision .figure')).toHaveCount(user === 'acc1' ? 3 : 0);
    const links = main.locator('app-figures a[href], a[matButton]');
    // The addresses are copied as text before the first click, because the elements go away with
    // the dashboard. The set visits an address once even if several links share it.
    for (const href of new Set(await links.evaluateAll((all) => all.map((link) => link.getAttribute('href')!)))) {
      await main.locator(`a[href="${href}"]`).first().click();
      await expect(page).toHaveURL(new RegExp(href));
      // The URL alone would not prove that the target page has opened, so the dashboard must be
      // gone too.
      await expect(main.locator('app-home-admin')).toHaveCount(0);
      // Requests of the opened page settle before going back, so that none of them runs on into
      // the next round of the loop.
      await page.waitForLoadState('networkidle');
      await page.goBack();
    }
  });
}

test('between two seasons, and without figures of games, the rest shows', async ({ page, open, signIn, stubApi }) => {
  await signIn('adm1');
  // The pattern takes `/seasons` with or without a query, but not `/seasons/1`. The single season
  // ended in June 2020, so today falls in none.
  await stubApi(/^\/seasons(\?|$)/, { json: [{ id: '1', title: '2019/20', start: '2019-09-01', end: '2020-06-30' }] });
  await stubApi(/dashboard\/competition/, { status: 204 });
  await open('/es/admin');
  const main = page.getByRole('main');
  // Three patterns demand exactly three boxes, each saying that it has no games.
  await expect(main.locator('app-games-box')).toHaveText([/no hay partidos/i, /no hay partidos/i, /no hay partidos/i]);
  await expect(main.locator('app-latest-publications tbody')).toBeVisible();
  await expect(main.getByRole('progressbar')).toHaveCount(0);
  await expect(main.locator('app-figures')).toHaveText([/equipos/i, /pendientes/i]);
  // An empty 204 answer is no failure, so it must neither offer a retry nor leave a progress bar
  // running.
  await expect(main.getByRole('button', { name: 'Reintentar' })).toHaveCount(0);
});

test('on a phone the bottom bar returns after the admin area', async ({ page, open, signIn }) => {
  await page.setViewportSize({ width: 390, height: 844 });
  await signIn('adm1');
  await open('/es/admin');
  const bottomBar = page.locator('app-navbar-bottom-primary');
  await page.locator('#nav-zaldek a[href="/es/admin/menu"]').click();
  await expect(page).toHaveURL('/es/admin/menu');
  // The bar is checked inside the admin area first, as otherwise its return below would prove
  // nothing.
  await expect(bottomBar).toBeHidden();
  await page.locator('#nav-zaldek a[href="/es"]').click();
  await expect(bottomBar).toBeVisible();
});
