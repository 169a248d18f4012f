/*
 * Checks the calendar, attendance and injury routes through whole calls, as different users. The
 * tests share one store, so what one writes is there for the next. The first two both add events
 * to team 13 and stay apart by reading separate date ranges.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { call, callAs } from '../core/harness.ts';
import { addDays, dayOf } from '../data/calendars.ts';

const events = '/clubs/1/calendar/events';
/**
 * One team is asked for, so its events are in the first entry of the answer.
 */
const feed = async (start: string, end: string) =>
  (await call('GET', `${events}/optimize/final?teams=13&start=${start}&end=${end}`)).answer[0].events;

test('a series keeps its hour across summer time, and its last day', async () => {
  const times = { start: '2030-03-25T18:00:00+01:00', end: '2030-03-25T19:00:00+01:00' };
  // This end is 23:59:59 on 1 April in summer time, so that Monday still belongs to the series.
  const recurrence = 'RRULE:FREQ=WEEKLY;BYDAY=MO;UNTIL=20300401T215959Z';
  await callAs('adm1', 'POST', `${events}/13`, { name: 'Tiro', recurrent: true, recurrence, ...times });
  const starts = (await feed('2030-03-01', '2030-05-01')).map(
    ({ start }: { start: { dateTime: string } }) => start.dateTime,
  );
  // 18:00 is 17:00 UTC at +01:00, and 16:00 UTC a week later at +02:00.
  assert.deepEqual(starts, ['2030-03-25T17:00:00.000Z', '2030-04-01T16:00:00.000Z']);
});

test('an all-day event is written with its last day and read with the day after', async () => {
  await callAs('adm1', 'POST', `${events}/13`, {
    name: 'Campus',
    allDay: true,
    start: '2030-05-03',
    end: '2030-05-05',
  });
  assert.deepEqual((await feed('2030-05-01', '2030-06-01'))[0].end, { date: '2030-05-06' });
});

test('sheets and injuries reach only those whom they concern', async () => {
  // An occurrence id joins the series id and the day, here eight days ago.
  const sheet = `/clubs/1/team/11/training/e1_${addDays(dayOf(new Date()), -8)}`;
  assert.equal((await call('GET', sheet)).status, 401);
  assert.equal((await call('GET', '/clubs/1/injury/image/sample-1')).status, 401);
  assert.equal((await callAs('pla1', 'GET', sheet)).answer.attendance.length, 1);
  for (const [user, verb, path, status] of [
    ['pla1', 'PATCH', sheet, 403],
    ['coa1', 'DELETE', `${events}/12?type=all&eventId=e6`, 403],
    ['coa1', 'GET', '/clubs/1/injury/4', 404],
    ['mem1', 'GET', '/clubs/1/injury/image/sample-1', 404],
    ['pla1', 'GET', '/clubs/1/injury/1', 200],
  ] as const) {
    assert.equal((await callAs(user, verb, path)).status, status, `${user} ${verb} ${path}`);
  }
});
