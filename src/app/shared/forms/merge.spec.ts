/*
 * Checks how a form's values are merged with a record that somebody else may have changed
 * meanwhile. The user's changes are the difference between `shown` and `typed`, and those of
 * others the difference between `stored` and `present`. A clash needs both, with different
 * outcomes; the choice then decides which value is returned. The tests go from plain fields to
 * lists matched by id or by value, and on to new, nested and removed entries.
 */
import { merge, removed } from './merge';

const stored = { title: 'Cena', text: '<p>A las 9</p>', tags: ['a'], place: null as string | null };
/**
 * The form showed the record just as it was stored, so both versions are the same here.
 */
const merged = (typed: typeof stored, present: typeof stored) => merge({ stored, shown: stored, typed, present });

it('keeps what somebody else has changed, and what the user has', () => {
  const present = { ...stored, text: '<p>A las 10</p>', place: 'Sede' };
  const { values, clashes } = merged({ ...stored, title: 'Cena de gala', tags: ['a', 'b'] }, present);
  expect(values).toEqual({ ...present, title: 'Cena de gala', tags: ['a', 'b'] });
  expect(clashes).toEqual([]);
});

it('names what both have changed to different values, and takes the chosen one', () => {
  // Both have set `place` to the same value, which is no clash. Only `title` differs between them.
  const [typed, present] = [
    { ...stored, title: 'Cena de gala', place: 'Sede' },
    { ...stored, title: 'Comida', place: 'Sede' },
  ];
  const { values, clashes } = merged(typed, present);
  expect(values).toEqual(typed);
  expect(clashes).toEqual([{ field: 'title', theirs: 'Comida', own: 'Cena de gala' }]);
  expect(merge({ stored, shown: stored, typed, present }, 'theirs').values).toEqual(present);
});

it('does not take an emptied text for a change if it was empty before', () => {
  // The record went from an empty text to null, which must count as unchanged. Otherwise "Sede"
  // would clash with that null.
  const [before, present] = ['', null].map((place) => ({ ...stored, place }));
  const { clashes } = merge({ stored: before, shown: before, typed: { ...before, place: 'Sede' }, present });
  expect(clashes).toEqual([]);
});

it('does not take what the form has corrected by itself for a change of somebody else', () => {
  // The form shows "Casa" where the record holds null. Others' changes are measured from `stored`,
  // not from `shown`, so null against null is no change and "Sede" wins unasked.
  const shown = { ...stored, place: 'Casa' };
  const { values, clashes } = merge({ stored, shown, typed: { ...shown, place: 'Sede' }, present: stored });
  expect(values.place).toBe('Sede');
  expect(clashes).toEqual([]);
});

it('merges a list by its entries, whoever has added, changed or removed one', () => {
  const entry = (id: string, changes = {}) => ({ id, bar: false, bank: '', ...changes });
  const body = (...accounts: object[]) => ({ accounts });
  const before = body(entry('1'), entry('2'), entry('3'), entry('4'));
  // Somebody else has changed 1, removed 3 and added 5, while the user has changed 1, removed 2
  // and added 6. Entries 2 and 3 go without a question because the other side left them untouched.
  // The user's order comes first, and 5 follows at the end.
  const present = body(entry('1', { bank: '0049' }), entry('2'), entry('4'), entry('5'));
  const typed = body(entry('1', { bar: true }), entry('3'), entry('4'), entry('6'));
  expect(merge({ stored: before, shown: before, typed, present }).values).toEqual(
    body(entry('1', { bank: '0049', bar: true }), entry('4'), entry('6'), entry('5')),
  );
});

it('names the entry in which both have changed the same', () => {
  const prices = (amount: number) => ({ prices: [{ id: '1', title: 'Semana', amount }] });
  const versions = { stored: prices(10), shown: prices(10), typed: prices(20), present: prices(30) };
  // The entry is matched by its id, so the clash is about the amount alone: 10 became 20 here and
  // 30 there.
  expect(merge(versions).clashes).toEqual([{ field: 'prices.amount', id: '1', entry: 'Semana', theirs: 30, own: 20 }]);
  expect(merge(versions, 'theirs').values).toEqual(prices(30));
});

it('merges a list of ids or other values, too', () => {
  const years = (min: number) => ({ min, max: min + 1 });
  const before = { teams: ['11', '12', '13'], ages: [years(2010)] };
  const present = { teams: ['11', '13', '14'], ages: [years(2010), years(2014)] };
  // Values without an id are their own key, so a changed one counts as one removed and another
  // added: 2009 replaces 2010, and 2014 is kept. Likewise 12 and 13 are gone, each removed by one
  // side, and the user's order of 15 before 11 stays.
  const typed = { teams: ['15', '12', '11'], ages: [years(2009)] };
  expect(merge({ stored: before, shown: before, typed, present }).values).toEqual({
    teams: ['15', '11', '14'],
    ages: [years(2009), years(2014)],
  });
});

it('keeps every new entry of a list, also where there was an empty one to start with', () => {
  const body = (...plans: { id: string | null; title: string }[]) => ({ plans });
  const [blank, mine, theirs] = ['', 'Mine', 'Theirs'].map((title) => ({ id: null, title }));
  const saved = { ...theirs, id: '7' };
  // Entries with a null id must not be matched with each other, or the two equal ones would become
  // one. The id 7 is not in `stored`, so no new entry of the form takes it over.
  const versions = { stored: body(), shown: body(blank), typed: body(mine, mine), present: body(saved) };
  expect(merge(versions).values).toEqual(body(mine, mine, saved));
});

it('does not add an entry once more that was changed while it was being saved', () => {
  const body = (...streets: { id: string | null; street: string }[]) => ({ streets });
  const [old, sent, corrected, next] = ['Old', 'Sent', 'Corrected', 'Next'].map((street) => ({ id: null, street }));
  const present = body({ ...old, id: '1' }, { ...sent, id: '2' });
  // The record already holds "Sent" under id 2, but the form does not know that id. It is given to
  // the first entry without one, in `shown` and `typed` alike, so "Corrected" counts as a change
  // of entry 2. No id is left for "Next", which stays new.
  const shown = body({ ...old, id: '1' }, sent);
  const typed = body({ ...old, id: '1' }, corrected, next);
  expect(merge({ stored: present, shown, typed, present })).toEqual({
    values: body({ ...old, id: '1' }, { ...corrected, id: '2' }, next),
    clashes: [],
  });
});

it('puts together what two people have added under the same id, and asks where it differs', () => {
  const fields = (...types: [id: string, type: string][]) => types.map(([id, type]) => ({ id, type }));
  const body = (...sections: object[]) => ({ sections });
  const mine = { id: 'Kit', title: 'Kit', fields: fields(['Size', 'TEXT'], ['Name', 'TEXT']) };
  const theirs = { id: 'Kit', title: 'Kit', fields: fields(['Print', 'TEXT'], ['Size', 'LIST']) };
  // Neither side started with this section, so it is compared with an emptied copy whose `fields`
  // is an empty list. That lets the fields be merged one by one: "Name" and "Print" are both kept,
  // and only the type of "Size" is asked about.
  const { values, clashes } = merge({ stored: body(), shown: body(), typed: body(mine), present: body(theirs) });
  expect(values).toEqual(body({ ...mine, fields: [...mine.fields, ...fields(['Print', 'TEXT'])] }));
  expect(clashes).toEqual([
    { field: 'sections.fields.type', id: 'Size', entry: undefined, theirs: 'LIST', own: 'TEXT' },
  ]);
});

it('leaves out what the form sends no longer', () => {
  const paid: { status: string; paidOn?: string } = { status: 'paid', paidOn: '2024-03-05' };
  const { values } = merge({ stored: paid, shown: paid, typed: { status: 'open' }, present: paid });
  // The present record still brings in `paidOn`, which the merge overwrites with undefined.
  // `JSON.stringify` leaves such a key out, so the text shows what would be sent.
  expect(JSON.stringify(values)).toBe('{"status":"open"}');
});

it('asks about an entry that one person has changed and the other has removed, once', () => {
  const [before, mine, theirs] = ['Calle Vieja', 'Calle Mía', 'Calle Suya'].map((street) => ({ id: '1', street }));
  const list = (...streets: { id: string; street: string }[]) => ({ streets });
  const opened = { stored: list(before), shown: list(before) };
  // The two cases mirror each other: here the user has changed what somebody else has removed, and
  // below it is the other way round. `removed` stands for the missing side in the clash, and the
  // entry is dropped if that side is chosen.
  const isRemoved = { ...opened, typed: list(mine), present: list() };
  const isChanged = { ...opened, typed: list(), present: list(theirs) };
  expect(merge(isRemoved)).toEqual({
    values: list(mine),
    clashes: [{ field: 'streets', id: '1', theirs: removed, own: mine }],
  });
  expect(merge(isRemoved, 'theirs').values).toEqual(list());
  expect(merge(isChanged)).toEqual({
    values: list(),
    clashes: [{ field: 'streets', id: '1', theirs, own: removed }],
  });
  expect(merge(isChanged, 'theirs').values).toEqual(list(theirs));
  // With `stored` brought up to the present record, the other person's change is already known, so
  // the same difference raises no second question.
  for (const versions of [isRemoved, isChanged])
    expect(merge({ ...versions, stored: versions.present }).clashes).toEqual([]);
});
