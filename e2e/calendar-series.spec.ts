/*
 * Plays changes to repeated trainings through the calendar's phone layout and compares what is
 * stored afterwards with expected days and hours. Trainings are created through the form or with
 * `callAs`, which also plays the colleague who interferes. `openTraining()` pages to a day and
 * opens its entry, `start()` goes on through the choice of scope, and `accept()` or a confirmed
 * question ends the step once no dialog is left. The page's clock has to be set before the
 * calendar is opened, because the paging starts from there and goes forward. Results are mostly
 * read from `feed`, past the page.
 */
import type { Page } from '@playwright/test';
import { button, choose, field, select } from './controls.ts';
import { expect, test } from './fixtures.ts';

/**
 * The window reaches beyond 26 December, the last day that a test expects, so a training that
 * should have gone is seen as well. The answer is a list of calendars with their `events`.
 */
const feed = '/clubs/1/calendar/events/optimize/final?teams=11&start=2030-01-01&end=2030-12-30';

/** Returns the days of a weekly training from one day to another, as "2030-01-09". */
function weekly(from: string, to: string): string[] {
  const days = [];
  // Days without a time are parsed as midnight UTC, and the step and the output stay in UTC, so no
  // change of the clocks can shift a day. Both ends count: from 2030-05-09 to 2030-06-27 gives
  // eight days. The same Date is moved on in place, which is why its text is collected and not the
  // object.
  for (const day = new Date(from); day <= new Date(to); day.setUTCDate(day.getUTCDate() + 7)) {
    days.push(day.toISOString().slice(0, 10));
  }
  return days;
}

/** Reloads the list that a phone shows, goes to the month of a day, and opens the day's training. */
async function openTraining(page: Page, day: string) {
  // The loop below can only page forward. The reload brings the list back to the month of the
  // page's clock, which matters when an earlier step ended in May and the next day is in January.
  await page.reload();
  const entry = page.getByRole('listitem').filter({ has: page.locator(`[data-date="${day}"]`) });
  const heading = page.getByRole('heading', { name: /20\d\d$/ });
  // `day` is midnight UTC, so it has to be formatted in UTC: west of Greenwich, the first of a
  // month would otherwise give the name of the month before.
  const month = new Date(day).toLocaleDateString('es-ES', { month: 'long', timeZone: 'UTC' });
  // The first pass has nothing shown yet and reads the heading without a click. From January to
  // 2030-03-06 it reads "enero", clicks, reads "febrero", clicks, and stops at "marzo". The year
  // is not compared, so the day must lie less than a year after the month at which the list opens.
  for (let shown = ''; !shown.toLowerCase().startsWith(month);) {
    if (shown) await button(page, 'Fechas siguientes').click();
    // Waits until the heading differs from the one read last; otherwise a slow page would be read
    // twice and clicked once too often. Both readings use the inner text, as the raw text could
    // differ from it in its capitals and end the wait at once.
    await expect(heading).not.toHaveText(shown, { useInnerText: true });
    shown = await heading.innerText();
  }
  // The text matches as a part and in any case, so this still finds the training after it is
  // renamed to "Tiro libre".
  await entry.locator('.calendar-entry', { hasText: 'Tiro' }).click();
}

/**
 * Stops right after the scope is confirmed, with the form or the last question open for the
 * caller. It suits trainings of a series; a single one is not asked for a scope and is opened with
 * `openTraining()` instead.
 */
async function start(action: 'Editar evento' | 'Eliminar', page: Page, day: string, scope: string) {
  await openTraining(page, day);
  await button(page, action).click();
  await page.getByLabel(scope, { exact: true }).check();
  await button(page, 'Continuar').click();
}

const edit = (page: Page, day: string, scope: string) => start('Editar evento', page, day, scope);

async function accept(page: Page) {
  await button(page, 'Aceptar').click();
  // The next step often reloads the page, which could break off a save that is still running. A
  // form that stays open because of an error fails here, too.
  await expect(page.getByRole('dialog')).toHaveCount(0);
}

async function remove(page: Page, day: string, scope: string) {
  await start('Eliminar', page, day, scope);
  // "Eliminar" is also the name of the button that `start()` has pressed, so this one is sought
  // within the dialog that asks the question.
  await button(page.getByRole('dialog').filter({ hasText: '¿Seguro' }), 'Eliminar').click();
  await expect(page.getByRole('dialog')).toHaveCount(0);
}

// The trainings that tests add themselves are at hours of Madrid.
test.use({ viewport: { width: 390, height: 844 }, timezoneId: 'Europe/Madrid' });

const [one, rest, all] = ['Solo este evento', 'Este evento y los siguientes', 'Todos los eventos de la serie'];

// The clocks change in all three zones during the season, in Auckland the other way round. An hour
// kept as a fixed distance from UTC would drift away from 19:00.
for (const timezoneId of ['Europe/Madrid', 'Pacific/Auckland', 'America/Los_Angeles']) {
  test.describe(timezoneId, () => {
    test.use({ timezoneId });

    test('a season of trainings keeps its days and hours through every change', async ({
      page,
      signIn,
      open,
      callAs,
    }) => {
      // Nine changes in a row, most of them after a reload and some paging, need more than the
      // usual time limit.
      test.slow();
      // The Swedish format gives "2030-01-09 19:00", which begins like the days of `weekly()` and
      // sorts by time as plain text. The zone is named because this runs in the test's process and
      // not in the page.
      const clock = new Intl.DateTimeFormat('sv-SE', { timeZone: timezoneId, dateStyle: 'short', timeStyle: 'short' });
      const season = async () => {
        const [{ events }] = await callAs('coa1', 'GET', feed);
        return events
          .map(({ summary, start }: { summary: string; start: { dateTime: string } }) =>
            [clock.format(new Date(start.dateTime)), summary].join(' '),
          )
          .sort();
      };
      // The one training with an hour of its own. It carries that hour in its text, so
      // `expectSeason()` adds the title alone, while "2030-01-09" becomes "2030-01-09 19:00 Tiro".
      const moved = '2030-01-17 20:00';
      const expectSeason = (title: string, ...days: string[]) =>
        expect
          .poll(season)
          .toEqual(days.map((day) => (day === moved ? `${day} ${title}` : `${day} 19:00 ${title}`)).sort());

      // At this moment it is still 9 January in Madrid and Los Angeles, but already 09:00 on the
      // 10th in Auckland. That is why the first day is typed below.
      await page.clock.setFixedTime('2030-01-09T20:00:00Z');
      await signIn('coa1');
      await open('/es/team/11/calendar');
      await button(page, 'Crear evento').click();
      await page.getByRole('menuitem', { name: 'Crear entrenamiento' }).click();
      await field(page, 'Título').fill('Tiro');
      await field(page, 'Fecha de inicio').fill('09/01/2030');
      await page.getByLabel('Hora de inicio').fill('19:00');
      await page.getByLabel('Hora de fin').fill('20:30');
      // No weekday and no end are chosen. The training then repeats on the weekday of its start, a
      // Wednesday, up to the end of the year at least.
      await choose(select(page, 'Repetición'), 'Personalizado');
      await accept(page);

      await edit(page, '2030-01-16', one);
      await field(page, 'Fecha de inicio').fill('17/01/2030');
      await page.getByLabel('Hora de inicio').fill('20:00');
      await page.getByLabel('Hora de fin').fill('21:00');
      await accept(page);
      // There are 51 Wednesdays from 9 January to 25 December. The 16th gives way to the moved
      // training, so the number stays the same.
      const wednesdays = [moved, ...weekly('2030-01-09', '2030-12-25').filter((day) => day !== '2030-01-16')];
      await expectSeason('Tiro', ...wednesdays);

      // The whole series is renamed from its moved training. That training must keep its 17
      // January at 20:00, and the others must not follow it there.
      await edit(page, '2030-01-17', all);
      await expect(field(page, 'Fecha de fin')).toBeHidden();
      await field(page, 'Título').fill('Tiro libre');
      await accept(page);
      await expectSeason('Tiro libre', ...wednesdays);

      // To an earlier day of the week, and later to a later one.
      await edit(page, '2030-03-06', rest);
      await field(page, 'Fecha de inicio').fill('05/03/2030');
      await accept(page);
      // Days compare as text: "2030-02-27" comes before "2030-03" and "2030-03-06" after it. Eight
      // trainings remain, the moved one among them.
      const winter = wednesdays.filter((day) => day < '2030-03');
      await expectSeason('Tiro libre', ...winter, ...weekly('2030-03-05', '2030-12-24'));
      await edit(page, '2030-05-07', rest);
      await field(page, 'Fecha de inicio').fill('09/05/2030');
      await accept(page);
      const spring = weekly('2030-03-05', '2030-04-30');
      // The last Wednesday, 25 December, became Tuesday the 24th with the first move and becomes
      // Thursday the 26th with this one.
      await expectSeason('Tiro libre', ...winter, ...spring, ...weekly('2030-05-09', '2030-12-26'));

      await edit(page, '2030-05-16', all);
      await page.getByRole('radio', { name: 'En una fecha' }).check();
      await field(page, 'Fecha de fin').fill('27/06/2030');
      await accept(page);
      // 27 June is a Thursday and the chosen end, and it still has its training.
      await expectSeason('Tiro libre', ...winter, ...spring, ...weekly('2030-05-09', '2030-06-27'));

      await remove(page, '2030-05-16', one);
      await remove(page, '2030-06-13', rest);
      // Of the eight Thursdays, 16 May went alone, and 13, 20 and 27 June went together.
      const summer = ['2030-05-09', '2030-05-23', '2030-05-30', '2030-06-06'];
      await expectSeason('Tiro libre', ...winter, ...spring, ...summer);
      // The moves have cut the season into series of their own. Deleting from 17 January on
      // therefore empties the rest of the winter and leaves spring and summer standing.
      await remove(page, '2030-01-17', rest);
      await expectSeason('Tiro libre', '2030-01-09', ...spring, ...summer);
    });
  });
}

test('the rest of a series can follow a training that was moved', async ({ page, signIn, open, callAs, stubApi }) => {
  const at = (day: string, start: string, end: string) => ({
    name: 'Tiro',
    start: `2030-01-${day}T${start}:00+01:00`,
    end: `2030-01-${day}T${end}:00+01:00`,
    timeZone: 'Europe/Madrid',
  });
  const path = '/clubs/1/calendar/events/11';
  const rule = { recurrent: true, recurrence: 'RRULE:FREQ=WEEKLY;BYDAY=WE;COUNT=4' };
  const { id } = await callAs('coa1', 'POST', path, { ...at('09', '19:00', '20:30'), ...rule });
  // A training of a series is addressed by the series' id and its original day. It stays
  // "_2030-01-16" although it now takes place on the 17th.
  await callAs('coa1', 'PATCH', path, { ...at('17', '20:00', '21:00'), eventId: `${id}_2030-01-16` });

  await page.clock.setFixedTime('2030-01-09T12:00:00Z');
  await signIn('coa1');
  await open('/es/team/11/calendar');
  await edit(page, '2030-01-17', rest);
  await field(page, 'Fecha de inicio').fill('17/01/2030');
  // The series is changed, but what remains of the old one is not deleted. Another try does only that.
  const reconnect = await stubApi(/calendar/, { method: 'DELETE', abort: true });
  await button(page, 'Aceptar').click();
  await expect(page.getByRole('dialog').getByRole('alert')).toBeVisible();
  await reconnect();
  // If this second try created the new series again, the 17th, 24th and 31st would be listed twice
  // below.
  await accept(page);
  const [{ events }] = await callAs('coa1', 'GET', feed);
  // The times are in UTC, so 18:00 is 19:00 in Madrid: the rest takes the weekday of the moved
  // training but the hour of the series. Four trainings before, four after.
  expect(events.map((event: { start: { dateTime: string } }) => event.start.dateTime.slice(5, 16)).sort()).toEqual([
    '01-09T18:00',
    '01-17T18:00',
    '01-24T18:00',
    '01-31T18:00',
  ]);
});

test('a deletion that stops halfway can be widened to the whole series', async ({ page, signIn, open, callAs }) => {
  const [from, to] = ['19:00', '20:30'].map((time) => `2030-01-09T${time}:00+01:00`);
  const rule = { recurrent: true, recurrence: 'RRULE:FREQ=WEEKLY;BYDAY=WE;COUNT=4' };
  const training = { name: 'Tiro', start: from, end: to, timeZone: 'Europe/Madrid', ...rule };
  await callAs('coa1', 'POST', '/clubs/1/calendar/events/11', training);
  await page.clock.setFixedTime('2030-01-09T12:00:00Z');
  await signIn('coa1');
  await open('/es/team/11/calendar');

  await start('Eliminar', page, '2030-01-16', rest);
  // The platform ends the series, and the trainings that remain of it cannot be read.
  let hasEnded = false;
  // The flag is tested before it is set, so requests up to and including the first DELETE go
  // through, and whatever follows is cut off.
  await page.route(/calendar\/events/, async (route) => {
    if (hasEnded) return route.abort();
    hasEnded = route.request().method() === 'DELETE';
    return route.fallback();
  });
  const confirm = () => button(page.getByRole('dialog').filter({ hasText: '¿Seguro' }), 'Eliminar').click();
  await confirm();
  await button(page, 'Aceptar').click();
  await page.unroute(/calendar\/events/);

  // The training's dialog is still open after the failure. The deletion is started again from
  // there, without a reload that would hide how the page recovers.
  await button(page, 'Eliminar').click();
  await page.getByLabel(all, { exact: true }).check();
  await button(page, 'Continuar').click();
  await expect(page.getByRole('dialog').filter({ hasText: '¿Seguro' })).toContainText(`(${all})`);
  await confirm();
  await expect(page.getByRole('dialog')).toHaveCount(0);
  const calendars = await callAs('coa1', 'GET', feed);
  // Flattening also works for an empty list of calendars, where taking `events` from the first one
  // would throw.
  expect(calendars.flatMap(({ events }: { events: unknown[] }) => events)).toEqual([]);
});

test('other weekdays from a training on leave those before it alone', async ({ page, signIn, open, callAs }) => {
  const path = '/clubs/1/calendar/events/11';
  const rule = { recurrent: true, recurrence: 'RRULE:FREQ=WEEKLY;BYDAY=TU,TH;UNTIL=20300201T225959Z' };
  const [from, to] = ['19:00', '20:30'].map((time) => `2030-01-08T${time}:00+01:00`);
  await callAs('coa1', 'POST', path, { name: 'Tiro', start: from, end: to, timeZone: 'Europe/Madrid', ...rule });
  await page.clock.setFixedTime('2030-01-09T12:00:00Z');
  await signIn('coa1');
  await open('/es/team/11/calendar');
  await edit(page, '2030-01-17', rest);
  await page.getByLabel('Hora de inicio').fill('18:00');
  await page.getByRole('combobox', { name: 'Días de la semana' }).click();
  // A click toggles a weekday. Tuesday and Thursday were ticked and go, Monday and Wednesday come.
  for (const day of ['Lunes', 'Martes', 'Miércoles', 'Jueves']) await page.getByRole('option', { name: day }).click();
  await page.keyboard.press('Escape');
  await accept(page);
  const [{ events }] = await callAs('coa1', 'GET', feed);
  const starts = events.map(({ start }: { start: { dateTime: string } }) => start.dateTime.slice(8, 13));
  const before = ['08T18', '10T18', '15T18'];
  // 19:00 in Madrid is 18:00 UTC, and 18:00 is 17:00 UTC. The new weekdays begin on Wednesday the
  // 16th, a day before the training from which the change was made.
  expect(starts.sort()).toEqual([...before, '16T17', '21T17', '23T17', '28T17', '30T17']);
});

test('attendance in the past outlasts other weekdays and the deletion of its series', async ({
  page,
  signIn,
  open,
  callAs,
}) => {
  const path = '/clubs/1/calendar/events/11';
  const rule = { recurrent: true, recurrence: 'RRULE:FREQ=WEEKLY;BYDAY=MO,WE;UNTIL=20300201T225959Z' };
  const [from, to] = ['19:00', '20:30'].map((time) => `2030-01-07T${time}:00+01:00`);
  const times = { name: 'Tiro', start: from, end: to, timeZone: 'Europe/Madrid' };
  const { id } = await callAs('coa1', 'POST', path, { ...times, ...rule });
  const takeAttendance = (day: string) => {
    // A sheet without any rows is enough for the training to count as one with attendance.
    const sheet = { rating: 3, notes: '', attendance: [] };
    return callAs('coa1', 'POST', `/clubs/1/team/11/training/${id}_2030-01-${day}`, sheet);
  };
  for (const day of ['07', '09', '14']) await takeAttendance(day);
  // The series pauses for a week.
  for (const day of ['21', '23']) await callAs('coa1', 'DELETE', `${path}?type=one&eventId=${id}_2030-01-${day}`);
  const days = async () => {
    const calendars = await callAs('coa1', 'GET', feed);
    return calendars
      .flatMap(({ events }: { events: { start: { dateTime: string } }[] }) => events)
      .map(({ start }: { start: { dateTime: string } }) => start.dateTime.slice(5, 10))
      .sort();
  };
  const question = page.getByRole('dialog').filter({ hasText: '¿Seguro' });
  const confirm = async (text: string) => {
    await expect(question).toContainText(text);
    await button(question, 'Eliminar').click();
    await expect(page.getByRole('dialog')).toHaveCount(0);
  };

  // It is 13:00 in Madrid, hours before the training of the 16th, so that one still belongs to
  // those that the change may touch.
  await page.clock.setFixedTime('2030-01-16T12:00:00Z');
  await signIn('coa1');
  await open('/es/team/11/calendar');
  await edit(page, '2030-01-09', all);
  await expect(page.getByText('Los entrenamientos anteriores al 16/01/2030 se quedan como están.')).toBeVisible();
  await expect(page.getByText('Fechas sin entrenamiento: 21/01/2030 – 27/01/2030')).toBeVisible();
  await page.getByRole('combobox', { name: 'Días de la semana' }).click();
  for (const day of ['Lunes', 'Martes', 'Miércoles', 'Jueves']) await page.getByRole('option', { name: day }).click();
  await page.keyboard.press('Escape');
  // A colleague takes today's attendance meanwhile.
  await takeAttendance('16');
  await button(page, 'Aceptar').click();
  const change = page.getByRole('alertdialog');
  // The form had promised the 16th as the border. With the new sheet that training has to stay, so
  // the border moves by a day and has to be accepted anew.
  await expect(change).toContainText('Los entrenamientos anteriores al 17/01/2030 se quedan como están.');
  await button(change, 'Aceptar').click();
  await expect(page.getByRole('dialog')).toHaveCount(0);
  // The four with attendance keep their days. Tuesdays and Thursdays follow after the pause, on
  // the 29th and 31st.
  await expect.poll(days).toEqual(['01-07', '01-09', '01-14', '01-16', '01-29', '01-31']);

  await start('Eliminar', page, '2030-01-14', one);
  await expect(question).toContainText('asistencia registrada de 1 entrenamiento');
  await button(question, 'Cancelar').click();
  await page.keyboard.press('Escape');
  await start('Eliminar', page, '2030-01-29', all);
  await confirm(`(${all})`);
  // The kept trainings are still a series. Its four sheets are those of the 7th, 9th, 14th and
  // 16th.
  await start('Eliminar', page, '2030-01-09', all);
  await confirm('asistencia registrada de 4 entrenamientos');
  expect(await days()).toEqual([]);
});

test('a deletion asks again if a colleague has taken attendance since the question', async ({
  page,
  signIn,
  open,
  callAs,
}) => {
  const path = '/clubs/1/calendar/events/11';
  const [from, to] = ['19:00', '20:30'].map((time) => `2030-01-09T${time}:00+01:00`);
  const training = { name: 'Tiro', start: from, end: to, timeZone: 'Europe/Madrid' };
  const { id } = await callAs('coa1', 'POST', path, training);
  await page.clock.setFixedTime('2030-01-09T12:00:00Z');
  await signIn('adm1');
  await open('/es/team/11/calendar');
  await openTraining(page, '2030-01-09');
  await button(page, 'Eliminar').click();
  const question = page.getByRole('alertdialog');
  await expect(question).not.toContainText('asistencia');
  await callAs('coa1', 'POST', `/clubs/1/team/11/training/${id}`, { rating: 3, notes: '', attendance: [] });
  // This click deletes nothing yet: the question stays open and now names the attendance. It takes
  // the next click to delete.
  await button(question, 'Eliminar').click();
  await expect(question).toContainText('asistencia registrada de 1 entrenamiento');
  await button(question, 'Eliminar').click();
  await expect(page.getByRole('dialog')).toHaveCount(0);
  const calendars = await callAs('coa1', 'GET', feed);
  expect(calendars.flatMap(({ events }: { events: unknown[] }) => events)).toEqual([]);
});

test('a training whose series a colleague has changed is not reported as deleted', async ({
  page,
  signIn,
  open,
  callAs,
}) => {
  const path = '/clubs/1/calendar/events/11';
  const rule = { recurrent: true, recurrence: 'RRULE:FREQ=WEEKLY;BYDAY=WE;COUNT=4', timeZone: 'Europe/Madrid' };
  const at = (day: string, from: string, to: string) => {
    const [start, end] = [from, to].map((time) => `${day}T${time}:00+01:00`);
    return { name: 'Tiro', start, end, allDay: false, ...rule };
  };
  const { id: eventId } = await callAs('coa1', 'POST', path, at('2030-01-09', '19:00', '20:30'));
  await page.clock.setFixedTime('2030-01-09T12:00:00Z');
  await signIn('coa1');
  await open('/es/team/11/calendar');
  await openTraining(page, '2030-01-16');
  const later = { ...at('2030-01-16', '18:00', '19:30'), eventId, calendarId: 'calendar-11', type: 'multiple' };
  // The dialog is open already and knows nothing of this change, which moves the whole series to
  // 18:00 and its start to the 16th.
  await callAs('coa1', 'PATCH', path, later);

  await button(page, 'Eliminar').click();
  await button(page, 'Continuar').click();
  await expect(page.getByText('Alguien ha movido o eliminado este entrenamiento.')).toBeVisible();
  await button(page, 'Cerrar').last().click();
  // The new hours appear without a reload, so closing the message has to bring the calendar up to
  // date.
  await expect(page.locator('.calendar-entry', { hasText: '18:00–19:30' }).first()).toBeVisible();
});

test('nobody has to wait for a deletion whose response does not come', async ({ page, signIn, open }) => {
  await signIn('coa1');
  await page.clock.install();
  await open('/es/team/11/calendar');
  await page.locator('.calendar-entry', { hasText: 'tiro' }).first().click();
  // A handler that neither answers nor passes on leaves the request hanging for good.
  await page.route(/calendar\/events/, () => undefined);
  const deletion = page.waitForRequest(/calendar\/events/);
  await button(page, 'Eliminar').click();
  await button(page.getByRole('dialog').filter({ hasText: '¿Seguro' }), 'Eliminar').click();
  // The page's clock may only jump once the request is out. A wait that begins after the jump
  // would never run down, as the clock is not moved again.
  await deletion;
  await page.clock.fastForward(21_000);
  await expect(page.getByRole('alert')).toContainText('No ha llegado respuesta');
  await page.keyboard.press('Escape');
  await expect(page.getByRole('dialog')).toHaveCount(0);
});
