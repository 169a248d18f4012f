/*
 * Walks through the calendar and the attendance sheets in the browser, from the club's view to a
 * team's page on a phone. A test acts as the signed-in user through the page, while `callAs` plays
 * a colleague behind its back or reads what is stored, and `stubApi` makes chosen requests fail,
 * wait or lose their answer until the function it returns is called. Many tests use the demo's
 * training `e3`, which takes place today. Days are either counted from the real today with
 * `inDays()` or fixed by a page clock, which is set before the page is opened.
 */
import type { Locator, Page } from '@playwright/test';
import { addDays } from '../demo-api/data/calendars.ts';
import { choose, select, turn } from './controls.ts';
import { expect, test } from './fixtures.ts';
import { rowOf, runRowAction } from './list-steps.ts';

test.use({ viewport: { width: 1280, height: 900 } });

/**
 * An empty title matches every entry. Other titles match as a part of the text and in any case.
 */
const entries = (page: Page, title = '') => page.locator('.calendar-entry').filter({ hasText: title });
/**
 * The last match is taken because a dialog or form often repeats the name of a button that stands
 * earlier in the page. `exact` has no effect on a regular expression.
 */
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true }).last();
/**
 * Today as Madrid sees it, in the form "2030-01-09". Around midnight, the zone of the machine that
 * runs the tests could give another day.
 */
const inDays = (days: number) => addDays(new Date().toLocaleDateString('sv-SE', { timeZone: 'Europe/Madrid' }), days);

const pick = (page: Page, label: string, option: string | RegExp) =>
  choose(page.getByRole('dialog').getByRole('combobox', { name: label }).last(), option);

test('the club calendar follows the ticked teams and kinds', async ({ page, signIn, open }) => {
  await signIn('adm1');
  await open('/es/admin/calendar/view');
  await expect(entries(page, 'Táctica en pista').first()).toBeAttached();
  await expect(entries(page, '🎊').first()).toBeAttached();

  await button(page, 'Selección de equipos').click();
  // A handle stays with this one element, whereas a locator would find its replacement. If the
  // list were drawn anew, the handle's element would no longer be connected to the page.
  const other = await entries(page, 'Pista del sénior').first().elementHandle();
  await page.getByRole('checkbox', { name: 'Sénior Femenino', exact: true }).uncheck();
  await expect(entries(page, 'Táctica en pista')).toHaveCount(0);
  expect(await other.evaluate((entry) => entry.isConnected), 'the entry of another team is not drawn anew').toBe(true);
  await page.getByRole('checkbox', { name: 'Baloncesto', exact: true }).click();
  await expect(entries(page, 'Pista del sénior')).toHaveCount(0);

  await page.getByRole('combobox', { name: 'Tipos' }).click();
  // `all()` does not wait. Without a first option in sight it could return an empty list, and the
  // loop would untick nothing.
  await expect(page.getByRole('option').first()).toBeVisible();
  for (const kind of await page.getByRole('option').all()) await kind.click();
  await expect(entries(page)).toHaveCount(0);
});

test('on a phone, the round button opens a menu that can be read', async ({ page, signIn, open }) => {
  await signIn('coa1');
  await page.setViewportSize({ width: 390, height: 844 });
  await open('/es/team/11/calendar');
  await button(page, 'Crear evento').click();
  const text = page.getByRole('menuitem', { name: 'Añadir partido' }).getByText('Añadir partido');
  await expect(text).toBeVisible();
  // The label would still be visible if it were squeezed into several lines, so its height in
  // pixels is measured.
  expect((await text.boundingBox())!.height, 'the text stands on one line').toBeLessThan(30);
});

test('the button of the month before stays under the mouse, although that month shows today at its end', async ({
  page,
  signIn,
  open,
  callAs,
}) => {
  const [start, end] = ['19:00', '20:30'].map((time) => `2029-12-04T${time}:00+01:00`);
  await callAs('coa1', 'POST', '/clubs/1/calendar/events/11', { name: 'Tiro', start, end });
  // 31 December 2029 is a Monday, so the last week of that month's view runs on to 6 January and
  // contains this day. A view that scrolled to today would push the button away.
  await page.clock.setFixedTime('2030-01-02T12:00:00Z');
  await signIn('coa1');
  await open('/es/team/11/calendar');
  await expect(page.getByRole('heading', { name: /enero de 2030/i })).toBeVisible();
  const before = button(page, 'Fechas anteriores');
  await expect(page.locator('[data-date="2030-01-02"]')).toBeVisible();
  // Measured only after January is drawn, as the layout could still move before that.
  const place = await before.boundingBox();
  await before.click();
  // The training of 4 December shows that the earlier month has arrived. A comparison before that
  // would find the old layout unchanged.
  await expect(entries(page, 'Tiro')).toBeVisible();
  expect(await before.boundingBox()).toEqual(place);
});

test('a calendar on paper cuts no entry short and leaves none out', async ({ page, signIn, open }) => {
  await signIn('adm1');
  await open('/es/admin/calendar/view');
  const cut = () =>
    entries(page).evaluateAll((shown) => {
      // Content that is more than two pixels larger than its box counts as cut; the margin allows
      // for rounding. Elements without a width, such as inline ones, have no box to compare. The
      // function has to be defined here because the callback runs in the page.
      const isCut = ({ clientHeight, clientWidth, scrollHeight, scrollWidth }: Element) =>
        clientWidth > 0 && (scrollWidth > clientWidth + 2 || scrollHeight > clientHeight + 2);
      // Counts entries, not elements: one with three cut parts counts once. Text for screen
      // readers is left out, since it is clipped on purpose.
      return shown.filter((entry) => [entry, ...entry.querySelectorAll(':not(.visually-hidden)')].some(isCut)).length;
    });
  for (const span of ['Mes', 'Semana']) {
    await page.getByRole('radio', { name: span }).click();
    // On the screen something must be cut. Otherwise the zero on paper would prove nothing.
    await expect.poll(cut).toBeGreaterThan(0);
    // Switching the media type changes the styles but fires no print events, so the page is told
    // by hand.
    await page.evaluate(() => dispatchEvent(new Event('beforeprint')));
    await page.emulateMedia({ media: 'print' });
    expect(await cut(), span).toBe(0);
    await expect(page.locator('.calendar-more')).toHaveCount(0);
    // The screen has to be restored before the next span is measured, or "Semana" would begin in
    // the state for paper.
    await page.emulateMedia({ media: null });
    await page.evaluate(() => dispatchEvent(new Event('afterprint')));
  }
});

test('a team keeps the colour that is picked for it', async ({ page, signIn, open, callAs }) => {
  await signIn('adm1');
  await open('/es/admin/calendar/view');
  const entry = entries(page, 'Táctica en pista').first();
  // Hides the `pick` of the whole file within this test. `end` names the button that closes the
  // colours, so the same steps serve for keeping a colour and for dropping it.
  const pick = async (preset: Locator, end: string) => {
    await button(page, 'Color de Sénior Femenino').click();
    await preset.click();
    await button(page, end).click();
    await expect(preset).toHaveCount(0);
  };
  await expect(entry).toHaveCSS('border-left-color', 'rgb(31, 95, 191)');
  await button(page, 'Selección de equipos').click();
  await pick(page.locator('.preset-color').first(), 'Aceptar');
  await expect(entry).toHaveCSS('border-left-color', 'rgb(255, 0, 0)');
  const stored = async () => (await callAs('adm1', 'GET', '/clubs/1/teams/colors?teams=11'))['11'].color;
  // The stored text may or may not have spaces after its commas.
  await expect.poll(stored).toMatch(/^rgb\(255, ?0, ?0\)$/);

  const window = page.viewportSize()!;
  await page.setViewportSize({ width: 390, height: 800 });
  // Another colour is tried in a narrow window and then dropped. The entry must still be red once
  // the window is wide again.
  await pick(page.locator('.preset-color').last(), 'Cancelar');
  await page.setViewportSize(window);
  await expect(entry).toHaveCSS('border-left-color', 'rgb(255, 0, 0)');
});

test('an editor reads before a training is added that others have to change it', async ({ page, signIn, open }) => {
  const notice = page.getByText('Después solo podrán cambiarlo');
  // The number is how often the notice must appear: once for the editor, not at all for the
  // administrator.
  for (const [viewer, isTold] of [
    ['edi1', 1],
    ['adm1', 0],
  ] as const) {
    await signIn(viewer);
    await open('/es/admin/calendar/view');
    await button(page, 'Crear evento').click();
    await page.getByRole('menuitem', { name: 'Crear entrenamiento' }).click();
    await pick(page, 'Equipos', 'Sénior Femenino');
    await button(page, 'Aceptar').click();
    // The form has to be there before the notices are counted, as a count of zero would also be
    // met by a page that is still loading.
    await expect(page.getByLabel('Título')).toBeVisible();
    await expect(notice).toHaveCount(isTold);
  }
});

test('a series is created for a team without a calendar, renamed and cut', async ({ page, signIn, open, callAs }) => {
  const trainings = async () => {
    // The window holds the trainings of today, in 7 and in 14 days. The next one, in 21 days, lies
    // outside.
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
  // An end that was typed first stays.
  await page.getByLabel('Hora de fin').fill('23:00');
  // Typed key by key, as a person does it, so the form also sees the unfinished hour. `fill` would
  // set it in one step.
  await page.getByLabel('Hora de inicio').pressSequentially('2230');
  await expect(page.getByLabel('Hora de fin')).toHaveValue('23:00');
  await page.getByLabel('Hora de inicio').fill('18:00');
  // A training that ends when it begins is refused, and the field for the end is marked.
  await page.getByLabel('Hora de fin').fill('18:00');
  await button(page, 'Aceptar').click();
  await expect(page.getByLabel('Hora de fin')).toHaveAttribute('aria-invalid', 'true');
  await page.getByLabel('Hora de fin').fill('19:00');
  // A training that begins at another time is as long as before.
  await page.getByLabel('Hora de inicio').fill('18:30');
  // From 18:00 to 19:00 it lasted an hour, so a start at 18:30 moves the end to 19:30.
  await expect(page.getByLabel('Hora de fin')).toHaveValue('19:30');
  // The start is set before the end, because a new start takes the end along: here to 19:00, which
  // the next line replaces.
  await page.getByLabel('Hora de inicio').fill('18:00');
  await page.getByLabel('Hora de fin').fill('19:30');
  await pick(page, 'Repetición', /Cada semana/);
  await button(page, 'Aceptar').click();
  await expect.poll(trainings).toEqual([0, 7, 14].map((days) => `${inDays(days)} Porteros`));

  await page.getByRole('radio', { name: 'Semana' }).click();
  await button(page, 'Fechas siguientes').click();
  // The former week stays until the next one is drawn, and holds a training of the series, too.
  await page
    .locator(`[data-date="${inDays(7)}"]`)
    .locator(entries(page, 'Porteros'))
    .press('Enter');
  await button(page, 'Editar evento').click();
  await page.getByLabel('Todos los eventos de la serie').check();
  await button(page, 'Continuar').click();
  await page.getByLabel('Título').fill('Paradas');
  // Escape in a changed form asks whether to leave it. "Cancelar" answers that question and not
  // the form, which must still hold the new title when it is saved.
  await page.getByLabel('Título').press('Escape');
  await page.getByRole('alertdialog').getByRole('button', { name: 'Cancelar' }).click();
  await expect(page.getByRole('alertdialog')).toBeHidden();
  await button(page, 'Aceptar').click();
  await expect.poll(trainings).toEqual([0, 7, 14].map((days) => `${inDays(days)} Paradas`));

  // The view shows one week, so a single training of the series matches. Two would make this step
  // fail.
  await entries(page, 'Paradas').press('Enter');
  await button(page, 'Eliminar').click();
  await button(page, 'Continuar').click();
  await page.getByRole('dialog').filter({ hasText: '¿Seguro' }).getByRole('button', { name: 'Cancelar' }).click();
  // Turning down the question leaves the training's own dialog open, and the next attempt starts
  // from it.
  await expect(page.getByRole('dialog')).toHaveCount(1);
  expect(await trainings()).toHaveLength(3);
  await button(page, 'Eliminar').click();
  await page.getByLabel('Este evento y los siguientes').check();
  await button(page, 'Continuar').click();
  await page
    .getByRole('dialog')
    .filter({ hasText: '¿Seguro' })
    .getByRole('button', { name: /Eliminar|Aceptar|Confirmar/ })
    .click();
  await expect(entries(page, 'Paradas')).toHaveCount(0);
  // The deletion starts in the second week. It takes the trainings in 7 and 14 days with it and
  // leaves today's.
  expect(await trainings()).toEqual([`${inDays(0)} Paradas`]);
});

test('the calendar shows what became of a change whose response got lost', async ({ page, signIn, open, stubApi }) => {
  const deleteTraining = async () => {
    await button(page, 'Eliminar').click();
    await page.getByRole('dialog').filter({ hasText: '¿Seguro' }).getByRole('button', { name: 'Eliminar' }).click();
  };
  await signIn('adm1');
  await open('/es/team/13/calendar');
  await button(page, 'Crear evento').click();
  await page.getByRole('menuitem', { name: 'Crear entrenamiento' }).click();
  await page.getByLabel('Título').fill('Porteros');
  await page.getByLabel('Hora de inicio').fill('18:00');
  await page.getByLabel('Hora de fin').fill('19:30');
  // With `lost`, the training is created but the page never learns of it. That differs from a
  // request that does not arrive.
  const reconnect = await stubApi(/calendar\/events/, { method: 'POST', lost: true });
  await button(page, 'Aceptar').click();
  await expect(page.getByRole('dialog').getByRole('alert')).toContainText('no sabemos si se ha hecho');
  await reconnect();
  await button(page, 'Cancelar').click();
  // Exactly one: the lost answer has hidden the training neither for good nor led to a second one.
  await expect(entries(page, 'Porteros')).toHaveCount(1);

  await entries(page, 'Porteros').click();
  // The training is already gone after this first deletion. The second one has to succeed all the
  // same, as the message promises.
  const reconnectAgain = await stubApi(/calendar\/events/, { method: 'DELETE', lost: true });
  await deleteTraining();
  await expect(page.getByText('Puedes repetirlo sin problema')).toBeVisible();
  await reconnectAgain();
  await deleteTraining();
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await expect(entries(page, 'Porteros')).toHaveCount(0);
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
  // A single button is left in the dialog, so no action is offered for another team's training.
  await expect(page.getByRole('dialog').getByRole('button')).toHaveCount(1);

  await open('/es/team/11/calendar');
  await entries(page, 'Sesión de tiro').click();
  await button(page, 'Cancelar entrenamiento').click();
  await page.getByLabel('Motivo de la cancelación').fill('Pista mojada');
  // The same name as two steps before: the first button opens the form for the reason, this one
  // sends it.
  await button(page, 'Cancelar entrenamiento').click();
  await expect(page.getByRole('dialog')).toContainText(/Entrenamiento cancelado\s*Pista mojada/);
  await expect(button(page, 'Pasar lista')).toBeHidden();
});

test('a marked sheet asks before it is left, also without a connection', async ({ page, signIn, open, context }) => {
  await signIn('coa1');
  await open('/es/team/11/calendar');
  await entries(page, 'Sesión de tiro').click();
  await button(page, 'Pasar lista').click();
  await page
    .getByRole('radio', { name: /Lesión/ })
    .first()
    .check();
  const question = page.getByRole('alertdialog');
  await button(page, 'Editar evento').click();
  // Turns down the question, so the sheet stays open with its mark. Asking once also makes the
  // page load what the question needs.
  await question.getByRole('button', { name: 'Cancelar' }).click();
  // The question is loaded meanwhile.
  await page.waitForFunction(() => {
    // Both times count from the start of the page. If the last file was complete at 4000 ms, the
    // wait ends after 5500 ms, when nothing more seems to be on its way. Going offline earlier
    // could cut off the question itself.
    const responses = performance.getEntriesByType('resource') as PerformanceResourceTiming[];
    return performance.now() - Math.max(...responses.map(({ responseEnd }) => responseEnd)) > 1500;
  });
  await context.setOffline(true);
  await button(page, 'Volver').click();
  await expect(question).toBeVisible();
  // The connection belongs to the whole browser context, so it is restored at the end.
  await context.setOffline(false);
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
  // Just the POST fails; reading the sheet still works. The mark has to survive the refused save,
  // and later the question about leaving.
  const undo = await stubApi(/training\/e3/, { method: 'POST', status: 404 });
  await button(page, 'Aceptar').click();
  await expect(page.getByRole('dialog').getByRole('alert')).toBeVisible();
  await expect(late).toBeChecked();
  await undo();
  await button(page, 'Volver').click();
  // Escape within the question means staying, so the sheet must not close together with it.
  await page.getByRole('dialog').filter({ hasText: 'Perderás los cambios' }).getByRole('button').last().press('Escape');
  await expect(late).toBeChecked();
  await button(page, 'Aceptar').click();
  await expect(page.getByRole('img', { name: /4 \/ 5/ })).toBeVisible();
  await button(page, 'Cerrar').click();
  // The table offers to edit the sheet instead of taking attendance, with the day turned round:
  // "2030-01-09" is shown as "09/01/2030".
  await expect(
    page.getByRole('button', { name: `Editar asistencia: ${inDays(0).split('-').reverse().join('/')}` }),
  ).toBeVisible();
});

test('a sheet whose response gets lost is changed at the next try, and keeps what another coach has added', async ({
  page,
  signIn,
  open,
  stubApi,
  callAs,
}) => {
  await signIn('coa1');
  await open('/es/team/11/attendance/e3/create');
  const late = page.getByRole('radiogroup', { name: /Vega Sahuquillo/ }).getByRole('radio', { name: 'Llega tarde' });
  await late.check();
  // The sheet is stored at the first try, although the page shows an error. The next try therefore
  // meets a sheet that exists and has to change it.
  const undo = await stubApi(/training\/e3$/, { method: 'POST', lost: true });
  await button(page, 'Aceptar').click();
  await expect(page.getByRole('alert')).toBeVisible();
  await undo();
  // Meanwhile another coach has rated the training.
  const stored = await callAs('coa1', 'GET', '/clubs/1/team/11/training/e3');
  // The whole stored sheet is sent back with another rating, so the mark from the lost save stays
  // in it.
  await callAs('coa1', 'PATCH', '/clubs/1/team/11/training/e3', { ...stored, rating: 5 });
  await page.getByLabel('Notas del entrenamiento').fill('Buen ritmo');
  await button(page, 'Aceptar').click();
  await expect(page).toHaveURL(/\/view$/);
  const sheet = await callAs('coa1', 'GET', '/clubs/1/team/11/training/e3');
  // The rating comes from the colleague and the notes from this form. Saving the form as a whole
  // would have overwritten the rating.
  expect(sheet).toMatchObject({ rating: 5, notes: 'Buen ritmo' });
  expect(sheet.attendance.filter((row: { faultType: string }) => row.faultType === 'late')).toHaveLength(1);
});

test('a new sheet is stored although a player has left the team meanwhile', async ({ page, signIn, open, callAs }) => {
  await signIn('coa1');
  // Puts the calendar into the browser's history, so that the step back further down has somewhere
  // to lead.
  await open('/es/team/11/calendar');
  await open('/es/team/11/attendance/e3/create');
  await page
    .getByRole('radiogroup', { name: /Beatriz Casanueva/ })
    .getByRole('radio', { name: 'Llega tarde' })
    .check();
  await callAs('adm1', 'DELETE', '/clubs/1/teams/11/players/1006');
  await button(page, 'Aceptar').click();
  await expect(page).toHaveURL(/\/view$/);
  // The pattern allows no comma between the name and the full stop, so a second player in the
  // message would fail the test.
  await expect(page.getByRole('alert')).toContainText(/haber dejado el equipo: Vega Sahuquillo[^,]*\./);
  await page.goBack();
  // The form must have given up its place in the history. Otherwise the step back would offer to
  // create a sheet that exists.
  await expect(page, 'a step back does not open the form again').toHaveURL('/es/team/11/calendar');
  const { attendance } = await callAs('coa1', 'GET', '/clubs/1/team/11/training/e3');
  // The mark of the player who stays is stored, and the row of the one who left is missing. One
  // departure must not cost the whole sheet.
  expect(attendance.filter((row: { faultType: string }) => row.faultType === 'late')).toHaveLength(1);
  expect(attendance.some((row: { userId: string }) => row.userId === '1006')).toBe(false);
});

test('a change to a sheet keeps what another coach has changed since it was opened', async ({
  page,
  signIn,
  open,
  callAs,
}) => {
  const sheet = '/clubs/1/team/11/training/e3';
  const players = await callAs('coa1', 'GET', '/clubs/1/teams/11/players');
  // Gives every player the same entry. `attendance` is true for "assits" alone, which is spelt
  // this way in the stored data.
  const rowsOf = (faultType: string) =>
    players.map(({ id }: { id: string }) => ({ userId: id, faultType, attendance: faultType === 'assits', notes: '' }));
  await callAs('coa1', 'POST', sheet, { rating: 3, notes: '', attendance: rowsOf('assits') });
  await signIn('coa1');
  await open('/es/team/11/attendance/e3/edit');
  await page
    .getByRole('radiogroup', { name: /Vega Sahuquillo/ })
    .getByRole('radio', { name: 'Llega tarde' })
    .check();
  // The colleague changes every row while the form is open, also the one that is marked late here.
  // That row is the real conflict; the others have one change each.
  await callAs('coa1', 'PATCH', sheet, { rating: 5, notes: 'Gripe', attendance: rowsOf('sick') });
  await button(page, 'Aceptar').click();
  // Settles the conflict for the player marked here. The colleague's rating, notes and other rows
  // must stay as they are.
  await button(page, 'Guardar lo mío').click();
  await expect(page).toHaveURL(/\/view$/);
  const { attendance, ...training } = await callAs('coa1', 'GET', sheet);
  expect(training).toMatchObject({ rating: 5, notes: 'Gripe' });
  const faults = attendance.map((row: { faultType: string }) => row.faultType).sort();
  // "late" sorts before "sick". With three players the result would be one "late" and two "sick".
  expect(faults).toEqual(['late', ...players.slice(1).map(() => 'sick')]);
});

test('the attendance typed for a training that a colleague has moved goes to the one in its place', async ({
  page,
  signIn,
  open,
  callAs,
  stubApi,
}) => {
  const path = '/clubs/1/calendar/events/11';
  const create = (name: string, from: string, to: string) => {
    const [start, end] = [from, to].map((time) => `${inDays(0)}T${time}:00+01:00`);
    return callAs('coa1', 'POST', path, { name, start, end, timeZone: 'Europe/Madrid', recurrent: false });
  };
  const { id } = await create('Rebote', '15:00', '16:00');
  await signIn('coa1');
  await open(`/es/team/11/attendance/${id}/create`);
  const late = page.getByRole('radiogroup', { name: /Vega Sahuquillo/ }).getByRole('radio', { name: 'Llega tarde' });
  await late.check();
  // The training is replaced rather than changed: this one goes, and another with its own id
  // appears further down.
  await callAs('coa1', 'DELETE', `${path}?type=one&eventId=${id}`);
  const question = page.getByRole('alertdialog', { name: 'Atención' });
  await button(page, 'Aceptar').click();
  // There is no other training today that could take the sheet yet, so the user is told to create
  // one. The mark has to remain for that.
  await question.getByRole('button', { name: 'Cancelar' }).click();
  await expect(page.getByRole('alert')).toContainText('crea otro para ese día');
  await expect(late).toBeChecked();

  // Starts ten minutes later and overlaps the old one, so it can be offered in its place.
  const { id: other } = await create('Rebote y tiro', '15:10', '16:10');
  await button(page, 'Aceptar').click();
  await expect(question).toContainText('Rebote y tiro');
  // Fails the save to the new training alone, after the user has agreed to the change.
  const work = await stubApi(new RegExp(other), { method: 'POST', status: 500 });
  await question.getByRole('button', { name: 'Aceptar' }).click();
  await expect(page.getByRole('alert')).toContainText('No se ha podido guardar');
  await work();
  // The agreement holds for this try, too: the page goes straight to the sheet of the other
  // training without asking again.
  await button(page, 'Aceptar').click();
  await expect(page).toHaveURL(new RegExp(`${other}/view$`));
  const { attendance } = await callAs('coa1', 'GET', `/clubs/1/team/11/training/${other}`);
  expect(attendance.map(({ faultType }: { faultType: string }) => faultType)).toContain('late');
});

test('a training cannot be cancelled once a colleague has taken its attendance', async ({
  page,
  signIn,
  open,
  callAs,
}) => {
  await signIn('adm1');
  await open('/es/team/11/calendar');
  await entries(page, 'Sesión de tiro').click();
  await button(page, 'Cancelar entrenamiento').click();
  await expect(page.getByLabel('Motivo de la cancelación')).toBeVisible();
  // The form for the reason is open by now, so the page has to find out about the sheet when it
  // sends the cancellation.
  await callAs('coa1', 'POST', '/clubs/1/team/11/training/e3', { rating: 3, notes: '', attendance: [] });
  await button(page, 'Cancelar entrenamiento').click();
  await expect(page.getByRole('dialog').getByRole('alert')).toContainText('Ya se ha pasado lista');
  await button(page, 'Editar asistencia').click();
  // The refusal belongs to the cancellation and must not hang over the sheet that is opened next.
  await expect(page.getByRole('dialog').getByRole('alert')).toHaveCount(0);
});

test('whoever cancels a training that a colleague has cancelled reads that the team gets no notice', async ({
  page,
  signIn,
  open,
  callAs,
}) => {
  const dialog = page.getByRole('dialog');
  await signIn('coa1');
  await open('/es/team/11/calendar');
  await entries(page, 'Sesión de tiro').click();
  await button(page, 'Cancelar entrenamiento').click();
  await page.getByLabel('Motivo de la cancelación').fill('Pista mojada');
  // The colleague comes first, with another reason and without a notice to the team.
  await callAs('adm1', 'PATCH', '/clubs/1/team/11/training/e3/cancel', { notes: 'Goteras', notify: false });
  await button(page, 'Cancelar entrenamiento').click();
  await expect(dialog.getByRole('alert')).toContainText('no se ha enviado ningún aviso');
  // The stored reason counts. The one typed here is dropped, and closing the dialog must not ask
  // about it.
  await expect(dialog).toContainText(/Entrenamiento cancelado\s*Goteras/);
  await button(page, 'Cerrar').click();
  await expect(dialog, 'nothing is left to lose').toHaveCount(0);
});

// Pairs the button that opens a form with the one that sends it. Deleting has no form before its
// action, hence the null.
for (const [form, action] of [
  ['Cancelar entrenamiento', 'Cancelar entrenamiento'],
  ['Pasar lista', 'Aceptar'],
  [null, 'Eliminar'],
]) {
  test(`"${form ?? action}" asks first if a colleague has moved the training`, async ({
    page,
    signIn,
    open,
    callAs,
  }) => {
    await signIn('coa1');
    await open('/es/team/11/calendar');
    await entries(page, 'Sesión de tiro').click();
    if (form) await button(page, form).click();
    // A form has taken the place of the buttons that lead to it, one of which has the name of its own.
    await expect(button(page, 'Pasar lista')).toHaveCount(form ? 0 : 1);
    // Next to null, the compiler takes both values of a pair for optional, although an action is
    // given in every row.
    await expect(button(page, action!)).toBeVisible();
    // Three days ahead, so the day differs and not just the hour. The dialog still shows today.
    const [start, end] = ['17', '18'].map((hour) => `${inDays(3)}T${hour}:00:00Z`);
    const moved = { eventId: 'e3', calendarId: 'calendar-11', start, end, timeZone: 'Europe/Madrid' };
    const training = { name: 'Sesión de tiro', allDay: false, recurrent: false, recurrence: null };
    await callAs('coa1', 'PATCH', '/clubs/1/calendar/events/11', { ...training, ...moved });

    await button(page, action!).click();
    const question = page.getByRole('alertdialog');
    // `Number` turns "09" into 9, as the date is written without a zero. The word boundary keeps 9
    // from matching within "19 de".
    await expect(question).toContainText(new RegExp(`Fecha: .+ → .*\\b${Number(inDays(3).slice(-2))} de `));
    await question.getByRole('button', { name: 'Cancelar' }).click();
    await expect(question).toHaveCount(0);
    const table = `/clubs/1/team/11/attendance/table?start=${inDays(3)}&end=${inDays(4)}`;
    const { events } = await callAs('coa1', 'GET', table);
    // Finding the training on its new day shows that it was not deleted, and the missing
    // attendance that no sheet was stored, after the question was turned down.
    expect(events.find(({ id }: { id: string }) => id === 'e3')).toMatchObject({ hasAttendance: false });
  });
}

test('whoever follows a task to a cancelled training reads why it was cancelled', async ({ page, signIn, open }) => {
  await signIn('coa1');
  // The id joins the series and the day of the training, here six days ago.
  await open(`/es/team/11/attendance/e2_${inDays(-6)}/create`);
  await expect(page.getByText('Pabellón cerrado por goteras.')).toBeVisible();
  await expect(button(page, 'Aceptar')).toHaveCount(0);
});

test('a training whose cancellation gets no answer shows that it is cancelled', async ({
  page,
  signIn,
  open,
  stubApi,
}) => {
  await signIn('coa1');
  await open('/es/team/11/calendar');
  await entries(page, 'Sesión de tiro').click();
  await button(page, 'Cancelar entrenamiento').click();
  await page.getByLabel('Motivo de la cancelación').fill('Pista mojada');
  // The stub catches nothing but the PATCH to this path. The page can still read the training
  // again and see that its cancellation went through.
  await stubApi(/\/cancel$/, { method: 'PATCH', lost: true });
  await button(page, 'Cancelar entrenamiento').click();
  await expect(page.getByRole('dialog')).toContainText(/Entrenamiento cancelado\s*Pista mojada/);
});

for (const user of ['coa1', 'pla1']) {
  test(`the calendar of ${user} marks a cancelled training`, async ({ page, signIn, open }) => {
    await signIn(user);
    await open('/es/team/11/calendar');
    const month = page.getByRole('heading', { name: /20\d\d$/ });
    // The month has to be known before paging. On 3 February, six days earlier is 28 January, so
    // the page goes back; on the 20th it stays.
    await expect(month).toBeVisible();
    // The cancelled training was six days ago.
    if (inDays(-6).slice(0, 7) !== inDays(0).slice(0, 7)) await button(page, 'Fechas anteriores').click();
    await expect(entries(page, 'Cancelado: Preparación física')).toHaveCount(1);
  });
}

test('attendance is switched on for one of two teams with the same name', async ({ page, signIn, open, callAs }) => {
  // Both boxes have the same name, so they can be told apart by their order alone. The first turns
  // out to be team 29, the last team 30.
  const twins = page.getByRole('checkbox', { name: 'Psicomotricitat' });
  const unfold = () => page.getByRole('region', { name: 'Escola esportiva' }).getByRole('button').click();
  await signIn('adm2', '2');
  await open('/es/admin/attendance/config');
  // Waits for the stored setting to arrive, so that it cannot overwrite the change that follows.
  await expect(page.getByRole('switch').first()).toBeChecked();
  await turn(page.getByRole('switch', { name: 'Activar para todos los equipos' }), 'off');
  await unfold();
  await twins.first().check();
  await button(page, 'Guardar cambios').click();
  await expect(page.getByText('Se ha guardado la configuración.')).toBeVisible();

  // A hidden team trains on, whatever is saved next.
  const { team } = await callAs('adm2', 'GET', '/clubs/2/teams/29');
  // Just the visibility changes; the season is sent back as it was read.
  const hidden = { team: { seasonId: team.seasonId }, teamClub: { visibility: false } };
  await callAs('adm2', 'PUT', '/clubs/2/teams/29', hidden);
  await open('/es/admin/attendance/config');
  await unfold();
  // The hidden team keeps its tick after the page is opened anew, and its twin has not received
  // one.
  await expect(twins.first()).toBeChecked();
  await expect(twins.last()).not.toBeChecked();
  // Changes another setting and saves again. This save must not drop the hidden team from those
  // with attendance.
  await page.getByRole('switch').last().click();
  await button(page, 'Guardar cambios').click();
  await expect(page.getByText('Se ha guardado la configuración.')).toBeVisible();
  for (const [team, offers] of [
    [29, 1],
    [30, 0],
  ]) {
    await open(`/es/team/${team}/calendar`);
    await entries(page, 'Circuit').click();
    // The dialog's buttons have to be there before the next line, where a count of zero could
    // otherwise pass too early.
    await expect(button(page, 'Cancelar entrenamiento')).toBeVisible();
    await expect(button(page, 'Pasar lista')).toHaveCount(offers);
  }
});

test('a custom repetition includes the day on which it ends', async ({ page, signIn, open, callAs }) => {
  await signIn('adm1');
  await open('/es/admin/teams/list/13/calendar');
  await button(page, 'Crear evento').click();
  await page.getByRole('menuitem', { name: 'Crear entrenamiento' }).click();
  await page.getByLabel('Título').fill('Bloqueos');
  await page.getByRole('textbox', { name: 'Fecha de inicio' }).fill('03/06/2030');
  await page.getByLabel('Hora de inicio').fill('18:00');
  await page.getByLabel('Hora de fin').fill('19:00');
  await choose(select(page, 'Repetición'), 'Personalizado');
  // 3 June 2030 is a Monday, and that weekday is ticked from the start. This adds Wednesday to it.
  await pick(page, 'Días de la semana', 'Miércoles');
  await page.getByRole('radio', { name: 'En una fecha' }).check();
  // Sought within the part for the repetition, so that another field with this name cannot be
  // filled by mistake.
  await page.locator('app-calendar-recurrence').getByRole('textbox', { name: 'Fecha de fin' }).fill('12/06/2030');
  await button(page, 'Aceptar').click();
  await expect(page.getByRole('dialog')).toBeHidden();
  const feed = '/clubs/1/calendar/events/optimize/final?teams=13&start=2030-06-01&end=2030-07-01';
  const [{ events }] = await callAs('adm1', 'GET', feed);
  // The ids of a series end in the day. Mondays and Wednesdays up to 12 June are the 3rd, 5th,
  // 10th and 12th, with the last day included.
  expect(events.map(({ id }: { id: string }) => id.slice(-2))).toEqual(['03', '05', '10', '12']);
});

for (const { title, team, id, isSeries } of [
  { title: 'a series of first Mondays', team: '12', id: 'e7', isSeries: true },
  { title: 'an all-day training', team: '11', id: 'e5', isSeries: false },
]) {
  test(`renaming ${title} moves no day`, async ({ page, signIn, open, callAs }) => {
    const stored = () => callAs('adm1', 'GET', `/clubs/1/calendar/event/${id}/${team}`);
    const before = await stored();
    // Two first Mondays of a month are at most 35 days apart, so 40 days hold at least one of
    // them, whatever today is.
    const feed = `/clubs/1/calendar/events/optimize/final?teams=${team}&start=${inDays(1)}&end=${inDays(40)}`;
    const [{ events }] = await callAs('adm1', 'GET', feed);
    // The id from the feed is that of one training. For a series it is needed to open the card,
    // while `stored()` reads the series by its own id.
    const eventId = events.find(({ summary }: { summary: string }) => summary === before.summary).id;
    await signIn('adm1');
    await open(`/es/admin/attendance/list?event=${JSON.stringify({ eventId, teamId: team })}`);
    await button(page, 'Editar evento').click();
    if (isSeries) {
      await page.getByLabel('Todos los eventos de la serie').check();
      await button(page, 'Continuar').click();
    }
    await page.getByLabel('Título').fill('Charla');
    await button(page, 'Aceptar').click();
    // Everything but the title is compared, including start, end and rule, so a day that slipped
    // by a time zone would show.
    await expect.poll(stored).toEqual({ ...before, summary: 'Charla' });
  });
}

test('a training that a colleague has moved meanwhile keeps its new hour when it is renamed', async ({
  page,
  signIn,
  open,
  callAs,
}) => {
  const stored = () => callAs('coa1', 'GET', '/clubs/1/calendar/event/e3/11');
  await signIn('coa1');
  await open('/es/team/11/calendar');
  // The calendar must have its entries before the colleague moves the training, so that the page
  // holds the old hours.
  await expect(entries(page, 'Sesión de tiro')).toBeVisible();
  const { summary: name, start, end } = await stored();
  // Adds an hour in milliseconds and writes the result in UTC, the same text that the comparison
  // at the end expects.
  const hourAfter = ({ dateTime }: { dateTime: string }) => new Date(Date.parse(dateTime) + 3_600_000).toISOString();
  const moved = { name, start: hourAfter(start), end: hourAfter(end), timeZone: start.timeZone };
  await callAs('coa1', 'PATCH', '/clubs/1/calendar/events/11', { ...moved, eventId: 'e3' });

  await entries(page, 'Sesión de tiro').click();
  await button(page, 'Editar evento').click();
  await page.getByLabel('Título').fill('Tiro libre');
  await button(page, 'Aceptar').click();
  // The form was opened from an old entry, but the save must not bring back its hours.
  await expect.poll(stored).toMatchObject({ summary: 'Tiro libre', start: { dateTime: moved.start } });
});

test('a training that two people have moved takes the hours of one of them', async ({ page, signIn, open, callAs }) => {
  const stored = () => callAs('coa1', 'GET', '/clubs/1/calendar/event/e3/11');
  await signIn('coa1');
  const { summary: name, start, end } = await stored();
  // Three hours later: 10:00 to 11:00 becomes 13:00 to 14:00.
  const [from, to] = [start, end].map(({ dateTime }) => new Date(Date.parse(dateTime) + 3 * 3_600_000).toISOString());
  await open('/es/team/11/calendar');
  await entries(page, name).click();
  await button(page, 'Editar evento').click();
  // Waits until the form holds the old hours. They are what the later comparison starts from.
  await expect(page.getByLabel('Hora de fin')).toHaveValue('11:00');
  const moved = { name, start: from, end: to, timeZone: start.timeZone, eventId: 'e3' };
  await callAs('coa1', 'PATCH', '/clubs/1/calendar/events/11', moved);
  // Alone, this end would lie before the new start.
  await page.getByLabel('Hora de fin').fill('11:30');
  await button(page, 'Aceptar').click();
  // Start and end are weighed as a pair. Taking the start from one person and the end from the
  // other would give 13:00 to 11:30.
  await expect(page.getByRole('alertdialog')).toContainText('Hora: 13:00 – 14:00, tú: 10:00 – 11:30');
  await button(page, 'Dejar lo guardado').click();
  await expect(page.getByRole('dialog')).toHaveCount(0);
  expect(await stored()).toMatchObject({ start: { dateTime: from }, end: { dateTime: to } });
});

test('whoever moves a training that a colleague has just cancelled is asked first', async ({
  page,
  signIn,
  open,
  callAs,
}) => {
  await signIn('coa1');
  await open('/es/team/11/calendar');
  await entries(page, 'Sesión de tiro').click();
  await button(page, 'Editar evento').click();
  await page.getByLabel('Hora de fin').fill('12:00');
  // The form is open and changed by now, so the cancellation can only come to light when it is
  // saved.
  await callAs('coa1', 'PATCH', '/clubs/1/team/11/training/e3/cancel', { notes: 'Goteras', notify: false });
  await button(page, 'Aceptar').click();
  await expect(page.getByRole('alertdialog')).toContainText('Entrenamiento cancelado');
});

test('a birthday and a game open their cards', async ({ page, signIn, open }) => {
  const dialog = page.getByRole('dialog');
  await signIn('adm1');
  await open('/es/admin/calendar/view');
  // An entry can be in the page without being visible, and a hidden one could not be clicked.
  const birthday = entries(page, '🎊').filter({ visible: true }).first();
  // The first number in the entry is the age. It is compared with the card, because the demo's
  // birthdays depend on the day.
  const [age] = (await birthday.innerText()).match(/\d+/)!;
  // Without the names of its pictures.
  await expect(page.getByRole('button', { name: new RegExp(`^Cumpleaños: ${age} \\p{L}`, 'u') }).first()).toBeVisible();
  await birthday.click();
  await expect(dialog).toContainText(`${age} años`);

  await open('/es/team/11/calendar');
  // Picks a game by the dash between the names of its two teams.
  await entries(page, ' - ').filter({ visible: true }).first().click();
  await expect(dialog.getByRole('link', { name: 'Sénior Femenino' })).toHaveAttribute('href', /\/team\/11/);
  await dialog.getByRole('link', { name: 'Ir al partido' }).click();
  await expect(page).toHaveURL(/\/games\/\d+.*\/competition/);
  // The card must not stay open on top of the page to which its link leads.
  await expect(dialog).toBeHidden();
});

test("a team's sheet page leads to the saved sheet and back to where it was opened, and is closed to visitors", async ({
  page,
  signIn,
  open,
}) => {
  const url = '/es/team/11/attendance/e3/create';
  // Nobody is signed in yet, so the page has to show the sign-in instead of the sheet.
  await page.goto(url);
  await expect(page.getByRole('heading', { name: 'Accede a tu club' })).toBeVisible();

  await signIn('coa1');
  await open(url);
  // The sheet was opened by its address, without a calendar page before it that a step back could
  // rely on.
  await button(page, 'Volver').click();
  await expect(page).toHaveURL(/\/calendar$/);
  await open(url);
  await page.getByRole('radio', { name: '3 / 5' }).check();
  await button(page, 'Aceptar').click();
  await expect(page).toHaveURL(/\/attendance\/e3\/view$/);
  await expect(page.getByRole('img', { name: /3 \/ 5/ })).toBeVisible();

  await page.getByRole('link', { name: 'Editar asistencia' }).click();
  await page.getByRole('radio', { name: '4 / 5' }).check();
  await button(page, 'Aceptar').click();
  await expect(page.getByRole('img', { name: /4 \/ 5/ })).toBeVisible();
  await expect(page.getByText(/Se han guardado los datos/)).toBeVisible();
  await page.goBack();
  // One step back skips both forms and the saved sheet, and ends where the sheet was opened from.
  await expect(page).toHaveURL(/\/calendar$/);
});

test('the attendance table ignores a broken link and goes back across the new year', async ({ page, signIn, open }) => {
  await page.clock.setFixedTime('2024-01-15T12:00:00Z');
  await signIn('adm1');
  // The parameter reads "{broken", which is not valid JSON. The table must come up without a
  // dialog instead of failing.
  await open('/es/admin/attendance/list?event=%7Bbroken');
  await page.getByRole('button', { name: 'Mes anterior' }).click();
  // A month back from January has to lower the year as well.
  await expect(page.getByRole('heading', { name: 'diciembre 2023' })).toBeVisible();
  await expect(page.getByText('No hay entrenamientos este mes.')).toBeVisible();
  await expect(page.getByRole('dialog')).toBeHidden();
});

test("a coach takes attendance in the team's workspace", async ({ page, signIn, open }) => {
  await signIn('coa1');
  await open('/es/admin/teams/list/11/attendance');
  const vega = page.getByRole('row', { name: /VEGA/ });
  const row = vega.getByRole('cell').getByRole('img', { name: 'Llega tarde' });
  const take = button(page, `Pasar lista: ${inDays(0).split('-').reverse().join('/')} - 10:00`);
  await expect(take).toBeVisible();
  // Two months are listed, and their last rows are drawn a moment after the first ones.
  await expect(vega).toHaveCount(2);
  // `count()` does not wait, so it comes after both rows are there. The number is kept because
  // earlier trainings may already have late marks.
  const before = await row.count();
  await take.click();
  await button(page, 'Pasar lista').click();
  await page
    .getByRole('radiogroup', { name: /Vega Sahuquillo/ })
    .getByRole('radio', { name: 'Llega tarde' })
    .check();
  await button(page, /Comentarios/)
    .last()
    .click();
  // The keys below go to whatever has the focus, so opening the comment has to put it into the
  // text field.
  await expect(page.getByRole('dialog').getByRole('textbox').last()).toBeFocused();
  await page.keyboard.type('Sale antes');
  await button(page, 'Aceptar').click();
  await expect(page.locator('app-team-attendance-view').getByRole('listitem').last()).toContainText('Sale antes');
  await expect(page.getByRole('dialog').getByRole('status')).toHaveText(/Se han guardado los datos/);
  await page.getByRole('dialog').getByRole('button', { name: 'Cerrar' }).click();
  // One mark more than before: the table behind the dialog has taken over the new sheet.
  await expect(row).toHaveCount(before + 1);
});

test('a sheet that is still being saved does not close the one that is opened next', async ({
  page,
  signIn,
  open,
  stubApi,
}) => {
  const take = async (time: string) => {
    await button(page, `Pasar lista: ${inDays(0).split('-').reverse().join('/')} - ${time}`).click();
    await button(page, 'Pasar lista').click();
  };
  await signIn('coa1');
  await open('/es/admin/teams/list/11/attendance');
  await take('10:00');
  // Holds back the answer for three seconds, enough to close this sheet and open the next one
  // meanwhile.
  await stubApi(/training\/e3$/, { method: 'POST', wait: 3000 });
  // Starts listening before the click, as an answer that came earlier would be missed.
  const saved = page.waitForResponse(
    (response) => response.request().method() === 'POST' && response.url().endsWith('/training/e3'),
  );
  await button(page, 'Aceptar').click();
  await page.getByRole('dialog').getByRole('button', { name: 'Cerrar' }).click();

  await take('20:00');
  await page.getByRole('radio', { name: '4 / 5' }).check();
  // From here on, the first sheet's answer has fully arrived. If it closed the sheet that is open
  // now, the next step would find no field for the notes.
  await (await saved).finished();
  await page.getByLabel('Notas del entrenamiento').fill('Buen ritmo');
  await button(page, 'Aceptar').click();
  await expect(page.getByRole('img', { name: /4 \/ 5/ })).toBeVisible();
});

test.describe('on a phone', () => {
  test.use({ viewport: { width: 390, height: 844 } });

  test("a coach reaches and saves today's sheet in six taps", async ({ page, signIn, open, callAs }) => {
    await signIn('coa1');
    await open('/es');
    await page.getByRole('link', { name: 'Equipos' }).last().click();
    await expect(page.getByRole('heading', { name: /^Equipos/ })).toBeVisible();
    await page.getByRole('link', { name: 'Sénior Femenino', exact: true }).click();
    await page.getByRole('link', { name: 'Calendario' }).last().click();
    await expect(entries(page, 'Sesión de tiro')).toBeInViewport();
    // Scrolls away by hand, so that "Hoy" has something to do. It is a check on the way and not
    // one of the six taps.
    await page.evaluate(() => scrollTo(0, 0));
    await button(page, 'Hoy').click();
    await expect(entries(page, 'Sesión de tiro')).toBeInViewport();
    const today = new Date().toLocaleDateString('es', { dateStyle: 'long', timeZone: 'Europe/Madrid' });
    // The focus has to land on an entry that is described with today's date, so that the keyboard
    // goes on from there.
    await expect(entries(page).and(page.locator(':focus'))).toHaveAccessibleDescription(today);
    await entries(page, 'Sesión de tiro').click();
    await button(page, 'Pasar lista').click();
    await button(page, 'Aceptar').click();
    await expect(page.locator('app-team-attendance-view')).toBeVisible();
    // Nothing was marked on the sheet, and yet it is stored with rows for the players.
    expect((await callAs('coa1', 'GET', '/clubs/1/team/11/training/e3')).attendance).not.toHaveLength(0);
  });

  test('a menu stays in reach when the entries arrive', async ({ page, signIn, open, stubApi }) => {
    await signIn('coa1');
    // Delays the entries, so that the menu is open before they arrive and push the page about.
    await stubApi(/calendar\/events/, { wait: 1500 });
    await open('/es/team/11/calendar');
    await button(page, 'Crear evento').click();
    await expect(page.getByText('No hay eventos para mostrar')).toBeHidden();
    // Once this entry is there, the list has been redrawn beneath the menu, which must still react
    // to the next click.
    await expect(entries(page, 'Sesión de tiro')).toBeAttached();
    await page.getByRole('menuitem', { name: 'Crear entrenamiento' }).click();
    await expect(page.getByLabel('Título')).toBeVisible();
  });

  test('a list opens at the next day, right below the bar, also towards the end of a month', async ({
    page,
    signIn,
    open,
    callAs,
  }) => {
    const [start, end] = ['19:00', '20:30'].map((time) => `2030-01-01T${time}:00+01:00`);
    const rule = { recurrent: true, recurrence: 'RRULE:FREQ=WEEKLY;BYDAY=TU,TH', timeZone: 'Europe/Madrid' };
    await callAs('coa1', 'POST', '/clubs/1/calendar/events/11', { name: 'Tiro', start, end, ...rule });
    // A Sunday. The trainings are on Tuesdays and Thursdays, so the next one is on the 29th, near
    // the end of the list.
    await page.clock.setFixedTime('2030-01-27T12:00:00Z');
    await signIn('coa1');
    await open('/es/team/11/calendar');
    const distance = async () => {
      const [bar, day] = await Promise.all(
        ['.calendar-bar', '.calendar-listed-day:has([data-date="2030-01-29"])'].map((part) =>
          page.locator(part).boundingBox(),
        ),
      );
      // The gap between the bar's lower edge and the day: a bar at 0 with a height of 56 and a day
      // at 58 give 2. It is null while either of them is not drawn.
      return bar && day && Math.abs(day.y - bar.y - bar.height);
    };
    await expect(entries(page, 'Tiro').first()).toBeAttached();
    await expect.poll(distance).toBeLessThan(4);
    await button(page, 'Fechas siguientes').click();
    await expect(page.getByRole('heading', { name: 'Febrero de 2030' })).toBeInViewport();
  });

  test('the button of the next month stays under the finger, also where months are empty', async ({
    page,
    signIn,
    open,
    callAs,
    stubApi,
  }) => {
    const [start, end] = ['19:00', '20:30'].map((time) => `2030-01-01T${time}:00+01:00`);
    // Daily from the first, 31 times: January is full, and February and March are empty.
    const rule = { recurrent: true, recurrence: 'RRULE:FREQ=DAILY;COUNT=31', timeZone: 'Europe/Madrid' };
    await callAs('coa1', 'POST', '/clubs/1/calendar/events/11', { name: 'Tiro', start, end, ...rule });
    await page.clock.setFixedTime('2030-01-16T12:00:00Z');
    // The demo's people have their birthdays in other months each time.
    await stubApi(/users_birthday/, { json: [] });
    await signIn('coa1');
    await open('/es/team/11/calendar');
    await expect(page.locator('[data-date="2030-01-16"]')).toBeInViewport();
    const next = button(page, 'Fechas siguientes');
    const place = (await next.boundingBox())!;
    for (const month of ['Febrero', 'Marzo']) {
      // Clicks on a fixed spot, as a finger would. A click on the button itself would follow it
      // wherever it went and hide that it had moved.
      await page.mouse.click(place.x + 20, place.y + 20);
      await expect(page.getByRole('heading', { name: `${month} de 2030` })).toBeVisible();
      await expect(page.getByText('No hay eventos para mostrar')).toBeInViewport();
      expect(await next.boundingBox()).toEqual(place);
    }
    // Back from March to 16 January, so that the day view starts there and one step leads to the
    // 17th.
    await button(page, 'Hoy').click();
    await page.getByRole('radio', { name: 'Día' }).click();
    await expect(page.locator('[data-date]')).toHaveCount(1);
    await next.click();
    const day = page.locator('[data-date="2030-01-17"]');
    await expect(day).toBeInViewport();
    await expect(day).toContainText('17 de enero de 2030');
  });

  test("the attendance table opens at today's trainings", async ({ page, signIn, open }) => {
    await signIn('coa1');
    await open('/es/admin/teams/list/11/attendance');
    for (const time of ['10:00', '20:00']) {
      // The whole heading has to be in sight, not just its edge.
      await expect(page.getByRole('columnheader', { name: time })).toBeInViewport({ ratio: 1 });
    }
  });
});

test('a month opens at today, and keeps its name and those of the weekdays in sight', async ({
  page,
  signIn,
  open,
}) => {
  await page.clock.setFixedTime('2030-01-30T12:00:00Z');
  await signIn('adm1');
  await open('/es/admin/calendar/view');
  // The 30th lies in the last week of January's view. The 28th is the Monday with which February's
  // view begins, as 1 February is a Friday.
  const [today, first] = ['2030-01-30', '2030-01-28'].map((day) => page.locator(`[data-date="${day}"]`));
  const heads = [page.getByRole('heading', { name: 'Enero de 2030' }), page.getByRole('columnheader').first()];
  const uncovered = (part: Locator) =>
    part.evaluate((element) => {
      // Looks at what is drawn at the middle of the part. Something on top of it or a place
      // outside the window gives false, while its own children and parents count as the part
      // itself.
      const { left, top, width, height } = element.getBoundingClientRect();
      const shown = document.elementFromPoint(left + width / 2, top + height / 2);
      return !!shown && (element.contains(shown) || shown.contains(element));
    });
  await expect(entries(page, '🎊').first()).toBeAttached();
  await expect(today).toBeInViewport({ ratio: 0.99 });
  for (const part of [...heads, button(page, 'Hoy')]) await expect.poll(() => uncovered(part)).toBe(true);

  await button(page, 'Fechas siguientes').click();
  await expect(page.getByRole('heading', { name: 'Febrero de 2030' })).toBeVisible();
  // The next month opens at its top and does not keep the scroll position of the month before.
  await expect(first).toBeInViewport({ ratio: 0.99 });
  await button(page, 'Hoy').click();
  await expect(today).toBeInViewport({ ratio: 0.99 });
});

test('"today" shows the day in a month without entries', async ({ page, signIn, open, stubApi }) => {
  await page.clock.setFixedTime('2030-01-30T12:00:00Z');
  await signIn('adm1');
  // Without events and games there may be no entry to lead to, so the day itself has to come into
  // view.
  await stubApi(/calendar\/events/, { json: [] });
  await stubApi(/games/, { json: { games: [] } });
  await open('/es/admin/attendance/calendar');
  await button(page, 'Fechas siguientes').click();
  await expect(page.getByRole('heading', { name: 'Febrero de 2030' })).toBeVisible();
  await button(page, 'Hoy').click();
  await expect(page.getByRole('heading', { name: 'Enero de 2030' })).toBeVisible();
  await expect(page.locator('[data-date="2030-01-30"]')).toBeInViewport({ ratio: 0.99 });
});

test('"today" leads there while another month is still being drawn', async ({ page, signIn, open, stubApi }) => {
  await page.clock.setFixedTime('2030-01-31T12:00:00Z');
  // Born on 31 January, so that today has an entry to take the focus.
  const person = { id: '1', username: 'ana', firstName: 'Ana', lastName: 'Sala', birthdate: '2000-01-31' };
  await stubApi(/users_birthday/, { json: [person] });
  await signIn('adm1');
  await open('/es/admin/calendar/view');
  await expect(entries(page, '🎊').first()).toBeVisible();
  // A handle can be passed into the page's own code further down, which a locator cannot.
  const today = await button(page, 'Hoy').elementHandle();
  // The progress bar goes away when the calendar gets the new entries, a frame before they are all drawn.
  const isPressed = page.locator('.calendar-progress').evaluate(
    (progress, today) =>
      new Promise<void>((resolve) => {
        // Runs in the page because the moment to hit is a single frame; a click sent from the test
        // would come too late. It passes over changes while the bar still has content, and stops
        // watching at the first empty one, so the button is pressed once.
        new MutationObserver((_, observer) => {
          if (progress.childElementCount) return;
          observer.disconnect();
          requestAnimationFrame(() => resolve((today as HTMLElement).click()));
        }).observe(progress, { childList: true });
      }),
    today,
  );
  await button(page, 'Fechas siguientes').click();
  // Not awaited where it was started: it ends only after the step to the next month, so waiting
  // there would have blocked that step.
  await isPressed;
  // 31 January is drawn in February's first week as well, so the day alone would not prove that
  // the month has changed back.
  await expect(page.getByRole('heading', { name: 'Enero de 2030' })).toBeVisible();
  await expect(entries(page).and(page.locator(':focus'))).toHaveAccessibleDescription('31 de enero de 2030');
  await expect(page.locator('[data-date="2030-01-31"]')).toBeInViewport({ ratio: 0.99 });
});

test('a week opens at its trainings, and "today" leads to the entries of the day', async ({ page, signIn, open }) => {
  await signIn('adm1');
  await open('/es/admin/calendar/view');
  await page.getByRole('radio', { name: 'Semana' }).click();
  await button(page, 'Hoy').click();
  const today = new Date().toLocaleDateString('es', { dateStyle: 'long', timeZone: 'Europe/Madrid' });
  await expect(entries(page).and(page.locator(':focus'))).toHaveAccessibleDescription(today);
  await button(page, 'Fechas siguientes').click();
  // The next week has to scroll to its training by itself; the test does nothing to bring it into
  // view.
  await expect(entries(page, 'Preparación física')).toBeInViewport();
});

test("a team without a calendar keeps an accountant's tabs open", async ({ page, signIn, open }) => {
  await signIn('acc1');
  await open('/es/admin/teams/list/17/calendar');
  await expect(page.getByText('Este equipo todavía no tiene calendario.')).toBeVisible();
  // The message about the missing calendar must not take the team's tab away.
  await expect(page.locator('app-table-tabs .choose').filter({ hasText: 'Fútbol Sala Cadete' })).toBeVisible();
});

test("the attendance table edits a player's data and opens the player's card", async ({ page, signIn, open }) => {
  await signIn('adm1');
  await open('/es/admin/attendance/list');
  await runRowAction(rowOf(page, /VEGA/).first(), /Editar/);
  await page.getByRole('dialog').getByLabel('Apodo').fill('LA SAHU');
  await page.keyboard.press('Enter');
  await button(page, 'Aceptar').click();
  // The button bears the new nickname, so finding it shows that the table has taken over the
  // change. The card then has the full name.
  await button(page, 'LA SAHU').click();
  await expect(page.getByRole('heading', { level: 2, name: 'Vega Sahuquillo Mengual' })).toBeVisible();
});
