import type { Page } from '@playwright/test';
import { button, choose, select } from './controls.ts';
import { demoPassword, expect, test } from './fixtures.ts';
import { receivedPage, rowWith } from './requests-steps.ts';

test("the positions of a registration request follow the chosen team's sport", async ({ page, signIn }) => {
  const dialog = page.getByRole('dialog');
  await signIn('adm1');
  await page.goto(receivedPage);
  await button(rowWith(page, 'Equipo de promoción', 'Asignar equipo').nth(1), /^Asignar equipo/).click();
  await choose(select(dialog, 'Posición'), 'Base');
  await choose(select(dialog, 'Equipo'), 'Fútbol Sala Sénior');
  await expect(select(dialog, 'Posición')).not.toContainText('Base');
  await choose(select(dialog, 'Posición'), 'Portero');
  await button(dialog, 'Asignar equipo').click();
  await expect(page.getByText('Equipo asignado')).toBeVisible();
});

async function enterNewAccount(page: Page): Promise<void> {
  await page.getByRole('main').getByRole('button', { name: 'Inicia sesión' }).click();
  await page.getByRole('dialog').getByLabel('Nombre de usuario').fill('fan1');
  await page.getByRole('dialog').getByLabel('Contraseña').fill(demoPassword);
  await page.keyboard.press('Enter');
  await expect(page.getByRole('link', { name: 'Continuar a CD Valmarín' })).toBeVisible();
}

test('in a season without teams the player role is requested without one', async ({ page, open, stubApi }) => {
  await stubApi(/\/clubs\/1\/teams\?/, { json: [] });
  await open('/es/auth/user-rol');
  await enterNewAccount(page);
  await page
    .getByRole('button', { name: /jugador/i })
    .first()
    .click();
  await expect(select(page.getByRole('dialog'), 'Equipo')).toBeVisible();
  const request = page.waitForRequest((one) => one.method() === 'POST' && one.url().endsWith('/request'));
  await page.getByRole('dialog').getByRole('button', { name: 'Enviar solicitud' }).click();
  expect((await request).postDataJSON()).toEqual({ role: 'PLA' });
});

test('a club that takes no requests for roles invites nobody to send one', async ({ page, open, callAs }) => {
  await callAs('adm1', 'PATCH', '/clubs/config/1', { roleRequestPermission: false });
  await open('/es/auth/user-rol');
  await enterNewAccount(page);
  await expect(page.getByRole('button', { name: /jugador/i })).toHaveCount(0);
});
