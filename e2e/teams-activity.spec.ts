/*
 * Checks a team's calendar, attendance and injuries in the browser, signed out and under several
 * accounts. The public pages come first, then the same views inside the admin workspace, where
 * several teams can be open in tabs at once. Tests wait for something known to be on the page
 * before they assert that something else is missing, because a page that is still loading would
 * also pass.
 */
import type { Page } from '@playwright/test';
import { expect, test } from './fixtures.ts';
import { openRecordView } from './frame-steps.ts';
import { rowOf, runRowAction } from './teams-steps.ts';

test.use({ viewport: { width: 1280, height: 900 } });

/**
 * The locator is lazy and looks the page up again at each use, so it still works after a filter or
 * a change of page. An empty title matches every entry.
 */
const entries = (page: Page, title = '') => page.locator('.calendar-entry').filter({ hasText: title });

test("a visitor filters a team's calendar, and is told where there is none", async ({ page, open, request }) => {
  // A plain request runs no scripts, so the title has to be in the HTML that the server sends.
  expect(await (await request.get('/es/team/11/calendar')).text()).toContain(
    '<title>Calendario C.D. VALMARIN SENIOR F',
  );
  await open('/es/team/11/calendar');
  await expect(entries(page, 'Sesión de tiro')).toBeVisible();
  await expect(page).toHaveTitle(/^Calendario C\.D\. VALMARIN SENIOR F - Temporada/);
  await expect(page.getByRole('button', { name: 'Crear evento' })).toBeHidden();
  await page.getByRole('combobox', { name: 'Tipos' }).click();
  await page.getByRole('option', { name: 'Entrenamientos' }).click();
  await expect(entries(page, 'Sesión de tiro')).toBeHidden();
  // This shows that the filter kept other entries, as an empty calendar would also hide the
  // training session.
  await expect(entries(page, 'Sénior Femenino').first()).toBeVisible();

  await page.goto('/es/team/17/calendar');
  await expect(page.getByText('Este equipo todavía no tiene calendario.')).toBeVisible();
});

test('a dragged game stays on its day', async ({ page, open, signIn }) => {
  await signIn('adm1');
  await open('/es/team/11/calendar');
  await expect(entries(page, 'Sesión de tiro')).toBeVisible();
  const game = entries(page, 'Sénior Femenino').first();
  await game.hover();
  // Measured after the hover, which may scroll the page and so move the box.
  const before = (await game.boundingBox())!;
  await page.mouse.down();
  // The intermediate steps give the page a series of mouse moves, as in a real drag.
  await page.mouse.move(before.x - 150, before.y + 10, { steps: 8 });
  await page.mouse.up();
  expect((await game.boundingBox())!.x).toBe(before.x);
});

test("a team's coach takes the attendance, and other people stay out", async ({ page, open, signIn }) => {
  const late = page.getByRole('radiogroup', { name: /Vega Sahuquillo/ }).getByRole('radio', { name: 'Llega tarde' });
  await signIn('coa1');
  await open('/es/team/11/attendance/e3/view');
  await page.getByRole('link', { name: 'Pasar lista' }).click();
  await late.check();
  await page.getByRole('button', { name: 'Aceptar' }).click();
  await expect(page).toHaveURL('/es/team/11/attendance/e3/view');
  await expect(page.getByRole('listitem').filter({ hasText: 'Vega Sahuquillo' })).toContainText('Llega tarde');

  await page.getByRole('link', { name: 'Editar asistencia' }).click();
  await expect(late).toBeChecked();
  await page
    .locator('app-form-actions')
    .getByRole('button', { name: /Volver|Atrás/ })
    .click();
  await expect(page).toHaveURL('/es/team/11/calendar');

  // The same coach is turned away from team 12, while team 11 was open to them.
  await page.goto('/es/team/12/attendance/e3/create');
  await expect(page).not.toHaveURL(/attendance/);
  await signIn('pla1');
  await page.goto('/es/team/11/attendance/e3/edit');
  await expect(page).not.toHaveURL(/attendance/);
});

test("each workspace tab shows its own team's calendar, attendance and injuries", async ({ page, open, signIn }) => {
  await signIn('adm1');
  await open('/es/admin/teams/list/12');
  await openRecordView(page, 'Calendario');
  await expect(entries(page, 'Pista del sénior').first()).toBeVisible();

  await page.locator('app-table-tabs > nav').getByRole('button', { name: 'Equipos' }).click();
  await runRowAction(page, 'Sénior Femenino', 'Gestionar equipo');
  await expect(rowOf(page, 'VEGA').first()).toContainText('74,2');
  await openRecordView(page, 'Calendario');
  await expect(entries(page, 'Sesión de tiro')).toBeVisible();
  // The count includes hidden entries, so the other team's calendar may not even linger in the
  // DOM.
  await expect(entries(page, 'Pista del sénior')).toHaveCount(0);

  await page.getByRole('button', { name: 'Cerrar: Sénior Masculino' }).click();
  await expect(entries(page, 'Sesión de tiro')).toBeVisible();
  await openRecordView(page, 'Asistencia');
  await expect(page.locator('app-attendance-list-view')).toContainText('Elena Casanueva');
  // Listening starts before the click so that a fast request isn't missed. The word boundaries
  // accept 11 but not 110.
  const injuries = page.waitForRequest((request) => /injur/.test(request.url()) && /\b11\b/.test(request.url()));
  await openRecordView(page, 'Lesiones');
  await injuries;
  await expect(page.locator('app-general-injuries-view .content-row').first()).toBeVisible();
  await expect(page).toHaveURL('/es/admin/teams/list');
});

test('an accountant is offered neither the attendance nor the injuries', async ({ page, open, signIn }) => {
  await signIn('acc1');
  await open('/es/admin/teams/list/11');
  // The list must match in full and in order, which is what proves the two pages absent.
  await expect(page.locator('app-record-tab-bar').getByRole('link')).toHaveText([
    'Plantilla',
    'Partidos',
    'Clasificación',
    'Calendario',
    'Informe',
  ]);
  await openRecordView(page, 'Calendario');
  await expect(entries(page, 'Sesión de tiro')).toBeVisible();
});
