import type { Page } from '@playwright/test';
import { expect, test } from './fixtures.ts';

test.use({ viewport: { width: 1280, height: 900 } });

const entries = (page: Page, title = '') => page.locator('.calendar-entry').filter({ hasText: title });
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true }).last();
const inDays = (days: number) =>
  new Date(Date.now() + days * 86_400_000).toLocaleDateString('sv-SE', { timeZone: 'Europe/Madrid' });

async function pick(page: Page, label: string, option: string | RegExp) {
  await page.getByRole('combobox', { name: label }).last().click();
  await page.getByRole('option', { name: option }).click();
}

test('the club calendar follows the ticked teams and kinds', async ({ page, signIn, open }) => {
  await signIn('adm1');
  await open('/es/admin/calendar/view');
  await expect(entries(page, 'Táctica en pista').first()).toBeAttached();
  await expect(entries(page, '🎊').first()).toBeAttached();

  await page.getByRole('checkbox', { name: 'Sénior Femenino', exact: true }).uncheck();
  await expect(entries(page, 'Táctica en pista')).toHaveCount(0);
  await expect(entries(page, 'Pista del sénior').first()).toBeAttached();
  await page.getByRole('checkbox', { name: 'Baloncesto', exact: true }).click();
  await expect(entries(page, 'Pista del sénior')).toHaveCount(0);

  await page.getByRole('combobox', { name: 'Tipos' }).click();
  for (const kind of await page.getByRole('option').all()) await kind.click();
  await expect(entries(page)).toHaveCount(0);
});

test('a team keeps the colour that is picked for it', async ({ page, signIn, open, callAs }) => {
  await signIn('adm1');
  await open('/es/admin/calendar/view');
  await button(page, 'Color de Sénior Femenino').click();
  await page.locator('.preset-color').first().click();
  await button(page, 'Aceptar').click();
  await expect(entries(page, 'Táctica en pista').first()).toHaveCSS('background-color', 'rgb(255, 0, 0)');
  const stored = async () => (await callAs('adm1', 'GET', '/clubs/1/teams/colors?teams=11'))['11'].color;
  await expect.poll(stored).toMatch(/^rgb\(255, ?0, ?0\)$/);
});

test('a series is created for a team without a calendar, renamed and cut', async ({ page, signIn, open, callAs }) => {
  const trainings = async () => {
    const window = `start=${inDays(-1)}&end=${inDays(20)}`;
    const [{ events }] = await callAs('adm1', 'GET', `/clubs/1/calendar/events/optimize/final?teams=17&${window}`);
    return events.map(
      (event: { summary: string; start: { dateTime: string } }) =>
        `${event.start.dateTime.slice(0, 10)} ${event.summary}`,
    );
  };
  await signIn('adm1');
  await open('/es/admin/calendar/view');
  await button(page, 'Crear evento').click();
  await page.getByRole('menuitem', { name: 'Crear entrenamiento' }).click();
  await pick(page, 'Equipos', 'Fútbol Sala Cadete');
  await button(page, 'Aceptar').click();
  await page.getByLabel('Título').fill('Porteros');
  await page.getByLabel('Hora de inicio').fill('18:00');
  await page.getByLabel('Hora de fin').fill('18:00');
  await button(page, 'Aceptar').click();
  await expect(page.getByLabel('Hora de fin')).toHaveAttribute('aria-invalid', 'true');
  await page.getByLabel('Hora de fin').fill('19:30');
  await pick(page, 'Repetición', /Cada semana/);
  await button(page, 'Aceptar').click();
  await expect.poll(trainings).toEqual([0, 7, 14].map((days) => `${inDays(days)} Porteros`));

  await page.getByRole('radio', { name: 'Semana' }).click();
  await button(page, 'Fechas siguientes').click();
  await entries(page, 'Porteros').press('Enter');
  await button(page, 'Editar evento').click();
  await page.getByLabel('Todos los eventos de la serie').check();
  await button(page, 'Continuar').click();
  await page.getByLabel('Título').fill('Paradas');
  await button(page, 'Aceptar').click();
  await expect.poll(trainings).toEqual([0, 7, 14].map((days) => `${inDays(days)} Paradas`));

  await entries(page, 'Paradas').press('Enter');
  await button(page, 'Eliminar').click();
  await page.getByLabel('Este evento y los siguientes').check();
  await button(page, 'Continuar').click();
  await page
    .getByRole('dialog')
    .filter({ hasText: '¿Seguro' })
    .getByRole('button', { name: /Eliminar|Aceptar|Confirmar/ })
    .click();
  await expect(entries(page, 'Paradas')).toHaveCount(0);
  expect(await trainings()).toEqual([`${inDays(0)} Paradas`]);
});

test('a coach cancels a training of the own team, and may not touch those of another', async ({
  page,
  signIn,
  open,
}) => {
  await signIn('coa1');
  await open('/es/team/12/calendar');
  await entries(page, 'Pista del sénior').first().click();
  await expect(page.getByRole('dialog')).toContainText('Sénior Masculino');
  await expect(page.getByRole('dialog').getByRole('button')).toHaveCount(1);

  await open('/es/team/11/calendar');
  await entries(page, 'Sesión de tiro').click();
  await button(page, 'Cancelar entrenamiento').click();
  await page.getByLabel('Motivo de la cancelación').fill('Pista mojada');
  await button(page, 'Guardar cambios').click();
  await expect(page.getByRole('dialog')).toContainText(/Entrenamiento cancelado\s*Pista mojada/);
  await expect(button(page, 'Pasar lista')).toBeHidden();
});

test('a linked sheet keeps its entries when the save fails, and is then stored', async ({
  page,
  signIn,
  open,
  stubApi,
}) => {
  await signIn('adm1');
  await open(`/es/admin/attendance/list?event=${encodeURIComponent('{"eventId":"e3","teamId":"11"}')}`);
  const late = page.getByRole('radiogroup', { name: /Vega Sahuquillo/ }).getByRole('radio', { name: 'Llega tarde' });
  await late.check();
  await page.getByRole('radio', { name: '4 / 5' }).check();
  const undo = await stubApi(/training\/e3/, { method: 'POST', status: 404 });
  await button(page, 'Aceptar').click();
  await expect(page.getByRole('dialog').getByRole('alert')).toBeVisible();
  await expect(late).toBeChecked();
  await undo();
  await button(page, 'Aceptar').click();
  await expect(page.getByRole('img', { name: /4 \/ 5/ })).toBeVisible();
  await button(page, 'Cerrar').click();
  await expect(
    page.getByRole('button', { name: `Editar asistencia: ${inDays(0).split('-').reverse().join('/')}` }),
  ).toBeVisible();
});

test('attendance is switched on for one team only', async ({ page, signIn, open }) => {
  const team = (name: string) => page.getByRole('checkbox', { name, exact: true });
  await signIn('adm1');
  await open('/es/admin/attendance/config');
  await page.getByRole('switch', { name: 'Activar para todos los equipos' }).click();
  await page.getByRole('button', { name: 'Equipos por temporada' }).first().click();
  await team('Sénior Masculino').check();
  await button(page, 'Guardar cambios').click();
  await expect(page.getByText('Se ha guardado la configuración.')).toBeVisible();

  await open('/es/admin/attendance/config');
  await page.getByRole('button', { name: 'Equipos por temporada' }).first().click();
  await expect(team('Sénior Masculino')).toBeChecked();
  await expect(team('Sénior Femenino')).not.toBeChecked();
  await open('/es/team/11/calendar');
  await entries(page, 'Sesión de tiro').click();
  await expect(button(page, 'Cancelar entrenamiento')).toBeVisible();
  await expect(button(page, 'Pasar lista')).toBeHidden();
});
