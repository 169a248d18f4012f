import { changedFields, withChanges } from './changes';

const before = { title: 'Cena', text: '<p>A las 9</p>', tags: ['a'], place: null as string | null };

it('sends only what the user has changed', () => {
  expect(changedFields(before, { ...before, title: 'Cena de gala', tags: ['a'], place: null })).toEqual({
    title: 'Cena de gala',
  });
});

it('keeps what somebody else has changed in a record that is replaced whole', () => {
  const present = { ...before, text: '<p>A las 10</p>', place: 'Sede' };
  expect(withChanges(present, before, { ...before, tags: ['a', 'b'] })).toEqual({ ...present, tags: ['a', 'b'] });
});

it('merges a list by its entries, whoever has added, changed or removed one', () => {
  const entry = (id: string, changes = {}) => ({ id, bar: false, bank: '', ...changes });
  const body = (...accounts: object[]) => ({ accounts });
  const before = body(entry('1'), entry('2'), entry('3'), entry('4'));
  const present = body(entry('1', { bank: '0049' }), entry('2'), entry('4'), entry('5'));
  const after = body(entry('1', { bar: true }), entry('3'), entry('4'), entry('6'));
  expect(withChanges(present, before, after)).toEqual(
    body(entry('1', { bank: '0049', bar: true }), entry('4'), entry('6'), entry('5')),
  );
});

it('merges a list of ids or other values, too', () => {
  const years = (min: number) => ({ min, max: min + 1 });
  const before = { teams: ['11', '12', '13'], ages: [years(2010)] };
  const present = { teams: ['11', '13', '14'], ages: [years(2010), years(2014)] };
  expect(withChanges(present, before, { teams: ['15', '12', '11'], ages: [years(2009)] })).toEqual({
    teams: ['15', '11', '14'],
    ages: [years(2009), years(2014)],
  });
});

it('keeps every new entry of a list, also where there was an empty one to start with', () => {
  const body = (...plans: { id: string | null; title: string }[]) => ({ plans });
  const [blank, mine, theirs] = ['', 'Mine', 'Theirs'].map((title) => ({ id: null, title }));
  const stored = { ...theirs, id: '7' };
  expect(withChanges(body(stored), body(blank), body(mine, mine))).toEqual(body(mine, mine, stored));
});

it('leaves out what the form sends no longer', () => {
  const paid: { status: string; paidOn?: string } = { status: 'paid', paidOn: '2024-03-05' };
  expect(JSON.stringify(withChanges(paid, paid, { status: 'open' }))).toBe('{"status":"open"}');
});
