/*
 * Runs `queryRows` and `lookUp` directly on three shared rows, without going through a route. The
 * first test works through a table of queries and compares the ids of each returned page, in
 * order, and the total. The second checks which values a lookup returns for typed and for chosen
 * text.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { lookUp, queryRows } from './tables.ts';

const rows = [
  {
    id: '1',
    concept: 'Cuota de Íñigo',
    value: 1200,
    date: '2026-03-05T00:00:00.000+00:00',
    userId: '4',
    status: 'PAID',
  },
  { id: '2', concept: 'Camisetas', value: -90, date: '2026-03-06T00:00:00.000+00:00', userId: null, status: 'NOTPAID' },
  { id: '3', concept: 'Cuota de Ana', value: 300, date: '2026-04-01T00:00:00.000+00:00', userId: '9', status: 'PAID' },
];

test('filters, sorts and pages', () => {
  // Without `count`, the total must equal the length of the page. The paged case needs its own:
  // the values sort as -90, 300, 1200, so offset 1 and limit 1 leave id 3, while the total stays
  // 3.
  const cases: [what: string, query: Parameters<typeof queryRows>[1], ids: string, count?: number][] = [
    ['numbers fit texts', { filter: { queries: { userId: [4, 9] } } }, '1 3'],
    ['an empty list lets none through', { filter: { queries: { id: [] } } }, ''],
    ['a range holds its last day', { filter: { ranges: { date: { from: '2026-03-05', to: '2026-03-06' } } } }, '1 2'],
    ['half a range', { filter: { ranges: { value: { from: 0 } } } }, '1 3'],
    ['numbers sort as numbers', { filter: { order: { value: 'DESC' } } }, '1 3 2'],
    ['no value comes last', { filter: { order: { userId: 'DESC' } } }, '3 1 2'],
    ['a page of a sorted list', { limit: 1, offset: 1, filter: { order: { value: 'ASC' } } }, '3', 3],
  ];
  for (const [what, query, ids, count] of cases) {
    const page = queryRows(rows, query);
    assert.equal(page.rows.map(({ id }) => id).join(' '), ids, what);
    assert.equal(page.count, count ?? page.rows.length, what);
  }
  assert.throws(() => queryRows(rows, { filter: { queries: { usrId: [4] } } }), { message: 'EINVALIDFILTER' });
});

test('looks up typed text anywhere, and chosen values whole', () => {
  assert.deepEqual(lookUp(rows, 'concept', 'inigo', 'id'), ['1']);
  assert.deepEqual(lookUp(rows, 'status', 'PAID', 'status', true), ['PAID']);
  assert.deepEqual(lookUp(rows, 'status', 'PAID,NOTPAID', 'status', true), ['PAID', 'NOTPAID']);
  // Empty text matches all rows, yet the null `userId` of row 2 is left out.
  assert.deepEqual(lookUp(rows, 'concept', '', 'userId'), ['4', '9']);
});
