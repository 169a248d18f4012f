import type { Page } from '@playwright/test';
import { seasonIds } from '../demo-api/data/clubs.ts';
import { choose, field, select } from './controls.ts';
import { expect, test } from './fixtures.ts';
import { bulkMenu } from './members.ts';

/** Checks a season select, whether it is the browser's own or not. */
async function expectSeason(page: Page, title: string): Promise<void> {
  const list = select(page, 'Temporada').last();
  await list.waitFor();
  const read = (element: HTMLElement) =>
    element instanceof HTMLSelectElement ? element.selectedOptions[0]?.text : element.textContent;
  await expect.poll(async () => (await list.evaluate(read))?.trim()).toBe(title);
}

// In summer no season is running, and the oldest one on record must not take its place.
test('between two seasons every screen opens on the one that began last', async ({ page, signIn, callAs }) => {
  test.setTimeout(180_000);
  const seasons = await callAs<{ id: string; title: string }[]>(null, 'POST', '/dev/season-end');
  const { title } = seasons.find(({ id }) => id === seasonIds.running)!;
  await signIn('adm1');

  for (const path of [
    'team/select',
    'competitions/standings',
    'admin/teams/list',
    'admin/calendar/view',
    'admin/attendance/list',
    'admin/users/add/user#players',
    'admin/accounting/general',
  ])
    await test.step(path, async () => {
      await page.goto(`/es/${path}`);
      await expectSeason(page, title);
    });

  await test.step("a player's profile", async () => {
    await page.goto('/es/user/pla1/teams');
    await expect(page.getByRole('main')).toContainText(`Temporada: ${title}`);
  });

  await test.step('a role for several members', async () => {
    await page.goto('/es/admin/users/database/full');
    await page.getByRole('checkbox', { name: 'Seleccionar todo' }).check();
    await bulkMenu(page, 'Asignar rol');
    await select(page.getByRole('dialog'), 'Rol').press('Enter');
    await page.getByRole('option', { name: 'Entrenador', exact: true }).click();
    await expectSeason(page, title);
  });
});

test("new teams that train before their season begins stand beside the former ones on their people's pages", async ({
  page,
  signIn,
  callAs,
}) => {
  const seasons = await callAs<{ id: string; title: string }[]>(null, 'POST', '/dev/season-end');
  const [former, next] = [seasonIds.running, seasonIds.next].map((id) => seasons.find((season) => season.id === id)!);
  const team = { name: 'Sénior Femenino', seasonId: next.id, sectionId: '101' };
  const { id } = await callAs('adm1', 'POST', '/clubs/1/teams', team);
  const { me } = await callAs(null, 'POST', '/dev/sessions', { username: 'coa1' });
  await callAs('adm1', 'PATCH', `/clubs/1/teams/${id}/coaches`, { id: [me.id] });
  await signIn('coa1');

  await page.goto('/es/user/coa1/calendar');
  await expect(select(page, 'Temporada')).toContainText(`${former.title}, ${next.title}`);
  await expect(select(page, 'Equipos')).toContainText(`Sénior Femenino (${next.title})`);
  await page.getByRole('button', { name: 'Nuria' }).click();
  await page.locator('summary', { hasText: 'Mis equipos' }).click();
  for (const { title } of [former, next])
    await expect(page.getByRole('link', { name: `Sénior Femenino (${title})` })).toBeVisible();
  await page.goto('/es/user/coa1/teams');
  for (const { title } of [former, next]) await expect(page.getByText(`Temporada: ${title}`)).toBeVisible();
});

test("in summer a summary knows the next season's roles, and offers the teams of both", async ({
  page,
  signIn,
  callAs,
}) => {
  const seasons = await callAs<{ id: string; title: string }[]>(null, 'POST', '/dev/season-end');
  const { title } = seasons.find(({ id }) => id === seasonIds.next)!;
  const team = { name: 'Sénior Femenino', seasonId: seasonIds.next, sectionId: '101' };
  const { id } = await callAs('adm1', 'POST', '/clubs/1/teams', team);
  const { me } = await callAs(null, 'POST', '/dev/sessions', { username: 'mem1' });
  await callAs('adm1', 'PATCH', `/clubs/1/teams/${id}/coaches`, { id: [me.id] });
  await signIn('adm1');
  await page.goto('/es/user/mem1/settings/general');
  await expect(page.locator('#roles')).toContainText('Entrenador');
  await page.getByRole('button', { name: 'Añadir rol' }).click();
  const dialog = page.getByRole('dialog');
  await choose(select(dialog, 'Rol'), 'Jugador');
  await choose(select(dialog, 'Equipo'), `Sénior Femenino (${title})`);
  await expect(select(dialog, 'Equipo')).toContainText(title);
});

test('a list of players names their teams of the season that it shows', async ({ page, signIn, callAs }) => {
  const seasons = await callAs<{ id: string; title: string }[]>(null, 'POST', '/dev/season-end');
  const [former, next] = [seasonIds.running, seasonIds.next].map((id) => seasons.find((season) => season.id === id)!);
  const team = { name: 'Sénior Nuevo', seasonId: next.id, sectionId: '101' };
  const { id } = await callAs('adm1', 'POST', '/clubs/1/teams', team);
  const { me } = await callAs(null, 'POST', '/dev/sessions', { username: 'pla1' });
  await callAs('adm1', 'PATCH', `/clubs/1/teams/${id}/players`, { id: [me.id] });
  await signIn('adm1');
  await page.goto('/es/admin/users/database/players');
  await field(page, 'Usuario').fill('pla1');
  const row = page.locator('.content-row').filter({ hasText: 'pla1' });
  await expect(row).toContainText(former.title);
  await expect(row).not.toContainText('Sénior Nuevo');
  await choose(select(page, 'Temporada').last(), former.title);
  await choose(select(page, 'Temporada').last(), next.title);
  await expect(row).toContainText('Sénior Nuevo');
  await expect(row).toContainText(next.title);
});
