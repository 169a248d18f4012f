import { expect, test } from './fixtures.ts';

test('an administrator sees every block, and a week leads to its games', async ({ page, open, signIn }) => {
  await signIn('adm1');
  await page.clock.setFixedTime('2027-01-05T10:00:00+01:00');
  await open('/es/admin');
  await expect(page).toHaveURL('/es/admin/home');
  const main = page.getByRole('main');
  await expect(main.locator('app-games-box').first()).toContainText(/28 al 03.*enero.*2027/);
  await expect(main.getByRole('link', { name: /\d+ Equipos/ })).toHaveAttribute('href', '/es/admin/teams/list');
  await expect(main.locator('app-latest-publications tbody').getByRole('button', { name: 'Acciones' })).toHaveCount(5);
  await expect(main.locator('a[href$="/transactions/positive"]')).toContainText('€');
  await expect(main.locator('app-registrations-requests tbody input[type=checkbox]')).toHaveCount(5);
  await main.locator('app-games-box').first().getByRole('button').click();
  await expect(page).toHaveURL(/competitions\/games\?from=2026-12-27T23/);
});

test('a block that fails offers another try while the others show', async ({ page, open, signIn, stubApi }) => {
  await signIn('edi1');
  const endFailure = await stubApi(/type=season/, { status: 500 });
  await open('/es/admin');
  const main = page.getByRole('main');
  await expect(main.locator('app-games-box')).toHaveCount(3);
  await expect(main.locator('app-figures')).toHaveCount(1);
  await endFailure();
  await main.getByRole('button', { name: 'Reintentar' }).click();
  await expect(main.locator('app-figures')).toHaveCount(2);
  await expect(main.locator('app-general-revision, app-registrations-requests, a[href*="/teams/list"]')).toHaveCount(0);
});

test('a coach gets the users’ figures, with only the pending ones as a link', async ({ page, open, signIn }) => {
  await signIn('coa1');
  await open('/es/admin');
  const main = page.getByRole('main');
  await expect(main.getByRole('link')).toHaveText([/pendientes/i]);
  await expect(main.locator('app-games-box')).toHaveCount(0);
});
