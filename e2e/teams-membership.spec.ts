/*
 * Covers asking for a role and answering such a request, from the list of received requests to a
 * user's own settings. The tests prepare the account or the platform's answers first, then work in
 * the page and check what is shown or sent.
 */
import { button, choose, select } from './controls.ts';
import { demoPassword, expect, test } from './fixtures.ts';
import { receivedPage, rowWith } from './requests-steps.ts';

test("the positions of a registration request follow the chosen team's sport", async ({ page, signIn }) => {
  const dialog = page.getByRole('dialog');
  await signIn('adm1');
  await page.goto(receivedPage);
  // nth() counts from zero, so this is the second matching row, and the list needs at least two.
  await button(rowWith(page, 'Equipo de promoción', 'Asignar equipo').nth(1), /^Asignar equipo/).click();
  await choose(select(dialog, 'Posición'), 'Base');
  await choose(select(dialog, 'Equipo'), 'Fútbol Sala Sénior');
  // The position was chosen before the team, so the check is that a choice already made is
  // dropped.
  await expect(select(dialog, 'Posición')).not.toContainText('Base');
  await choose(select(dialog, 'Posición'), 'Portero');
  await button(dialog, 'Asignar equipo').click();
  await expect(page.getByText('Equipo asignado')).toBeVisible();
});

test('in a season without teams the player role is requested without one', async ({ page, open, stubApi }) => {
  await stubApi(/\/clubs\/1\/teams\?/, { json: [] });
  await open('/es/auth/user-rol');
  await page.getByRole('main').getByRole('button', { name: 'Inicia sesión' }).click();
  await page.getByRole('dialog').getByLabel('Nombre de usuario').fill('fan1');
  await page.getByRole('dialog').getByLabel('Contraseña').fill(demoPassword);
  await page.keyboard.press('Enter');
  await page
    .getByRole('button', { name: /jugador/i })
    .first()
    .click();
  await expect(select(page.getByRole('dialog'), 'Equipo')).toBeVisible();
  // The wait starts before the click, or a quick request could be missed.
  const request = page.waitForRequest((one) => one.method() === 'POST' && one.url().endsWith('/request'));
  await page.getByRole('dialog').getByRole('button', { name: 'Enviar solicitud' }).click();
  // toEqual refuses extra keys, so a team sent as null would fail.
  expect((await request).postDataJSON()).toEqual({ role: 'PLA' });
});

test('somebody without a role may ask for one, also where others may not', async ({ page, open, signIn, callAs }) => {
  await callAs('adm1', 'PATCH', '/clubs/config/1', { roleRequestPermission: false });
  await signIn('fan1');
  await open('/es/user/fan1/settings/general');
  await expect(button(page, 'Solicitar rol')).toBeVisible();
  await signIn('pla1');
  await open('/es/user/pla1/settings/general');
  // Waiting for the role first means that the missing button is checked on a drawn section.
  await expect(page.locator('#roles')).toContainText('Jugador');
  await expect(button(page, 'Solicitar rol')).toHaveCount(0);
});
