/*
 * Reads short texts about a movement and its copies into rows, lets `settled` work out what has
 * become of the money, and compares that with tables of expected results. The tables look at the
 * same families from several sides: texts and totals, what is owed, the charges, the next copy and
 * the warnings before a payment. At the end, a seeded walk makes, pays and returns copies in
 * random order and checks that the sum holds throughout.
 */
import { statusOf } from '@features/accounting/movements/rows/transaction-status.component';
import type { GlobalVars } from '@globals/globals.variable';
import {
  countedElsewhere,
  countedTwice,
  isChargedAgain,
  settled,
  settlementOf,
  statusTotals,
  totalWith,
} from './movement-copies';
import type { Counted } from './movement-copies';
import type { RelatedTransaction, TransactionStatus } from '@core/records';

/** Reads "NOTPAID 500 (PAID 200, NOTPAID 300 (PAID 300))", a movement with its copies, as a list of rows. */
function rowsIn(text: string): Counted[] {
  const rows: Counted[] = [];
  // A stack of copy lists, of which the top one takes the next entry. An opening bracket puts the
  // list of the row read last on top, a closing one removes it. The lowest list just receives the
  // original.
  const open: RelatedTransaction[][] = [[]];
  for (const [, entry, mark] of text.matchAll(/(\w+ -?\d+)|([()])/g)) {
    if (mark === ')') open.pop();
    else if (mark) open.push(rows.at(-1)!.childrenTransactions!);
    else {
      const [paymentStatus, value] = entry.split(' ');
      const row = { id: String(rows.length), paymentStatus: paymentStatus as TransactionStatus, value: Number(value) };
      // The object in the original's list has no copies of its own, unlike the one in `rows`.
      // Deeper copies are found by looking up their id, so the whole list has to be passed on.
      open.at(-1)!.push(row as RelatedTransaction);
      rows.push({ ...row, childrenTransactions: [] });
    }
  }
  return rows;
}

/** What a row of a list reads, and in which colour. */
function textOf(row: Counted): string {
  const globalVars = { getFormattedStringMoney: String } as Partial<GlobalVars> as GlobalVars;
  const { text, values, tone } = statusOf(row, globalVars);
  return [text.split('.').at(-1), ...Object.values(values ?? {}), tone].join(' ');
}

/** The totals above the list: paid, pending, unpaid and void. */
const totalsOf = (rows: Counted[]) => statusTotals(rows).map(({ amount }) => amount);

// With "NOTPAID 500 (PAID 200)" the family asks for 500 and 200 is charged, so the original counts
// 300. A copy over 503 raises what is asked to 503 and leaves nothing unpaid. One over -500 has
// the other sign and replaces nothing.
it.each([
  ['PENDING 500', ['PENDING info'], [0, 500, 0, 0]],
  ['PAID 500', ['PAID success'], [500, 0, 0, 0]],
  ['NOTPAID 500', ['NOTPAID danger'], [0, 0, 500, 0]],
  ['ERRORPAID 500', ['ERRORPAID danger'], [0, 0, 500, 0]],
  ['VOIDED 500', ['VOIDED warning'], [0, 0, 0, 500]],
  ['CONFIRM 500', ['CONFIRM neutral'], [0, 0, 0, 0]],
  ['PAID 500 (PAID -500)', ['PAID success', 'PAID success'], [0, 0, 0, 0]],
  ['NOTPAID 500 (PENDING 500)', ['charged_again 500 info', 'PENDING info'], [0, 500, 0, 0]],
  ['NOTPAID 500 (PAID 500)', ['collected_with 500 success', 'PAID success'], [500, 0, 0, 0]],
  ['ERRORPAID 500 (PAID 500)', ['collected_with 500 success', 'PAID success'], [500, 0, 0, 0]],
  ['NOTPAID 500 (PAID 503)', ['collected_with 503 success', 'PAID success'], [503, 0, 0, 0]],
  ['NOTPAID 500 (PAID 200)', ['still_owed 300 danger', 'PAID success'], [200, 0, 300, 0]],
])('%s reads %j and counts %j', (story, texts, totals) => {
  const rows = settled(rowsIn(story));
  expect(rows.map(textOf)).toEqual(texts);
  expect(totalsOf(rows)).toEqual(totals);
});

// Charges count as double if they exceed the movement by at least the smallest of them: 500 + 200
// is 200 too much, which reaches the 200. But 200 + 303 is just 3 too much, and passes as two
// parts with a fee.
it.each([
  ['two parts', 'PAID 200, PAID 300', 'collected_with 200 + 300 success', [500, 0, 0, 0]],
  ['two parts with the bank’s fee', 'PAID 200, PAID 303', 'collected_with 200 + 303 success', [503, 0, 0, 0]],
  ['three of them', 'PAID 100, PAID 100, PAID 309', 'collected_with 100 + 100 + 309 success', [509, 0, 0, 0]],
  ['one of them still open', 'PAID 200, PENDING 303', 'charged_again 200 + 303 info', [200, 303, 0, 0]],
  ['one of them come back', 'PAID 200, NOTPAID 303', 'charged_again 200 + 303 info', [200, 0, 303, 0]],
  ['one of them failed', 'ERRORPAID 200, PAID 303', 'charged_again 200 + 303 info', [303, 0, 200, 0]],
  ['the whole, twice', 'PAID 500, PAID 500', 'charged_again 500 + 500 warning', [1000, 0, 0, 0]],
  ['the whole and a part', 'PAID 500, PENDING 200', 'charged_again 500 + 200 warning', [500, 200, 0, 0]],
])('a returned fee that was charged again by %s reads so', (_case, copies, text, totals) => {
  const rows = settled(rowsIn(`NOTPAID 500 (${copies})`));
  expect(textOf(rows[0])).toBe(text);
  expect(totalsOf(rows)).toEqual(totals);
});

// What is missing goes to the latest returned copies first, then to the original. After returned
// parts of 200 and 300 and a paid 100, 400 is missing: the later part owes 300, the earlier one
// 100. A returned 300 and a pending 300 are the same part twice, so 500 is still asked and 200
// owed. With a pending 203, which is too small to repeat it, both parts are needed: 503 is asked
// and 300 owed.
it.each([
  ['without a copy', 'NOTPAID 500', [500]],
  ['with a cancelled copy', 'NOTPAID 500 (VOIDED 500)', [500]],
  ['charged again', 'NOTPAID 500 (PENDING 500)', [0]],
  ['charged again with a fee', 'NOTPAID 500 (NOTPAID 503)', [0, 503]],
  ['paid in part', 'NOTPAID 500 (PAID 200)', [300]],
  ['an expense in parts', 'NOTPAID -500 (PAID -200)', [-300]],
  ['one part came back', 'NOTPAID 500 (NOTPAID 200, PAID 300)', [0, 200]],
  ['that part was paid again', 'NOTPAID 500 (NOTPAID 200 (PAID 200), PAID 300)', [0, 0]],
  ['that part was paid again in part', 'NOTPAID 500 (NOTPAID 200 (PAID 50), PAID 300)', [0, 150]],
  ['a whole copy came back, then a part was paid', 'NOTPAID 500 (NOTPAID 500, PAID 200)', [0, 300]],
  ['a whole copy came back, then all was paid', 'NOTPAID 500 (NOTPAID 500, PAID 500)', [0, 0]],
  ['two whole copies came back', 'NOTPAID 500 (NOTPAID 500, NOTPAID 500)', [0, 0, 500]],
  ['a copy of a copy came back, then all was paid', 'NOTPAID 500 (NOTPAID 500 (NOTPAID 500), PAID 500)', [0, 0, 0]],
  ['two parts came back, then a third was paid', 'NOTPAID 500 (NOTPAID 200, NOTPAID 300, PAID 100)', [0, 100, 300]],
  [
    'two whole copies came back, and the older one is charged again',
    'NOTPAID 500 (NOTPAID 500 (PENDING 500), NOTPAID 500)',
    [0, 0, 0],
  ],
  ['the bank takes a fee for a part', 'NOTPAID 500 (NOTPAID 200 (NOTPAID 203))', [300, 0, 203]],
  ['a part came back and is charged again as it was', 'NOTPAID 500 (NOTPAID 300, PENDING 300)', [0, 200]],
  ['the same with a fee', 'NOTPAID 500 (NOTPAID 300, PENDING 303)', [0, 200]],
  ['the same, and it was paid', 'NOTPAID 500 (NOTPAID 300, PAID 300)', [0, 200]],
  ['it came back once more', 'NOTPAID 500 (NOTPAID 300, NOTPAID 300)', [0, 200, 300]],
  ['the rest is charged, too', 'NOTPAID 500 (NOTPAID 300, PENDING 300, PENDING 200)', [0, 0]],
  ['of two parts the second came back, and is charged again', 'NOTPAID 500 (PAID 300, NOTPAID 200, PAID 200)', [0, 0]],
  ['a small part came back, the other has a fee', 'NOTPAID 500 (NOTPAID 200, PENDING 303)', [0, 200]],
  ['a large part came back, the other has a fee', 'NOTPAID 500 (NOTPAID 300, PENDING 203)', [0, 300]],
  ['a copy came back, then the original was paid', 'PAID 500 (NOTPAID 500)', [0]],
  ['a copy was cancelled, and charged again', 'NOTPAID 500 (VOIDED 500 (PENDING 500))', [0]],
  ['a copy pays money out', 'NOTPAID 500 (PAID -200)', [500]],
])('counts what is still owed: %s', (_case, text, owed) => {
  const rows = settled(rowsIn(text));
  const unpaid = rows.filter(({ paymentStatus }) => paymentStatus === 'NOTPAID');
  expect(unpaid.map((row) => settlementOf(row).amount)).toEqual(owed);
  expect(totalWith('NOTPAID', rows)).toBe(owed.reduce((sum, amount) => sum + amount, 0));
});

// Returned copies are listed with what they still count, not with what they asked for: 300 of 500
// beside a paid 200. Those that count 0 are left out.
it.each([
  ['NOTPAID 500 (NOTPAID 200 (PAID 200), PAID 300)', ['PAID 200', 'PAID 300']],
  ['NOTPAID 500 (NOTPAID 200, PAID 300)', ['NOTPAID 200', 'PAID 300']],
  ['NOTPAID 500 (PAID 500, PENDING 500)', ['PAID 500', 'PENDING 500']],
  ['NOTPAID 500 (NOTPAID 500, PAID 200)', ['NOTPAID 300', 'PAID 200']],
])('%s is charged by %j', (text, charges) => {
  const [original] = settled(rowsIn(text));
  expect(settlementOf(original).charges.map((one) => `${one.paymentStatus} ${one.value}`)).toEqual(charges);
});

it('says of a returned copy that another one was paid in its place', () => {
  const [, returned, paid] = settled(rowsIn('NOTPAID 500 (NOTPAID 500, PAID 500)'));
  expect(isChargedAgain(returned)).toBe(true);
  // The paid row is no copy of the returned one. It is listed because an unpaid row that lacks
  // money also names the charges of its relatives, as far as they are needed to cover it.
  expect(settlementOf(returned).charges.map(({ id }) => id)).toEqual([paid.id]);
});

// What the movement itself still owes comes first, and if that is nothing, what its unpaid charges
// add up to, here 503. A cancelled movement suggests what its copies lack, 500 - 200.
it.each([
  ['NOTPAID 500 (PAID 200)', 300],
  ['NOTPAID 500 (NOTPAID 503)', 503],
  ['NOTPAID 500 (NOTPAID 200, PAID 100)', 200],
  ['VOIDED 500 (PAID 200)', 300],
])('%s suggests %i for the next copy', (text, rest) => {
  expect(settlementOf(settled(rowsIn(text))[0]).rest).toBe(rest);
});

// A payment is too much if the row is larger than what it and its unpaid charges still count.
// Beside a paid 200, a returned 500 owes 300, so it warns. A returned 300 owes all of its 300 and
// does not.
it.each([
  ['the original of a returned copy is paid', 'PAID 500 (NOTPAID 500 (NOTPAID 500))', ['PAID 500']],
  ['another copy is pending', 'NOTPAID 500 (PENDING 500, NOTPAID 500)', ['PENDING 500']],
  ['a part is paid', 'NOTPAID 500 (PAID 200, NOTPAID 500)', ['PAID 200']],
  ['it asks for the rest', 'NOTPAID 500 (PAID 200, NOTPAID 300)', []],
  ['everything else is unpaid', 'NOTPAID 500 (NOTPAID 500, NOTPAID 500)', []],
])('warns before the last movement is paid: %s', (_case, text, counted) => {
  const last = settled(rowsIn(text)).at(-1)!;
  expect(countedElsewhere(last).map((one) => `${one.paymentStatus} ${one.value}`)).toEqual(counted);
});

it.each([
  ['a movement and one of its copies', 'NOTPAID 500 (PENDING 500, NOTPAID 500)', ['0', '1'], ['0 by 1', '1 by 0']],
  ['two copies', 'NOTPAID 500 (PENDING 500, NOTPAID 500)', ['1', '2'], ['1 by 2', '2 by 1']],
  ['two parts', 'NOTPAID 500 (PENDING 200, NOTPAID 300)', ['1', '2'], []],
])('warns before %s are paid together', (_case, text, ids, found) => {
  // These rows go in without `settled`, as `countedTwice` joins and settles the families itself,
  // with the selected movements taken as paid.
  const rows = rowsIn(text);
  const isSelected = ({ id }: Counted) => ids.includes(id);
  const charged = countedTwice(
    rows.filter(isSelected),
    rows.filter((row) => !isSelected(row)),
  );
  expect([...charged].map(([id, charges]) => `${id} by ${charges.map((one) => one.id).join()}`)).toEqual(found);
});

/** The treasurer's sum: whatever comes back or is paid in parts, the money that was asked for stays the same. */
it('neither loses nor doubles money, in whatever order copies are made, paid and returned', () => {
  // The fixed seed gives the same stories in each run, so that a failure can be repeated. One
  // `pick` more or less changes all that follow.
  let seed = 1;
  const pick = <T>(from: readonly T[]): T => from[(seed = (seed * 48_271) % 2_147_483_647) % from.length];
  for (let story = 0; story < 500; story++) {
    const entries: (RelatedTransaction & { originalId?: string })[] = rowsIn('NOTPAID 500') as never[];
    for (let step = 0; step < 12; step++) {
      const copiesOf = (id: string) => entries.filter(({ originalId }) => originalId === id);
      const rows = settled(entries.map((entry) => ({ ...entry, childrenTransactions: copiesOf(entry.id) })));
      const totals = (['PAID', 'PENDING', 'NOTPAID'] as const).map((status) => totalWith(status, rows));
      expect(
        totals.reduce((sum, total) => sum + total),
        JSON.stringify(rows),
      ).toBe(500);

      const row = pick(rows);
      const { rest } = settlementOf(row);
      if (row.paymentStatus === 'PENDING') row.paymentStatus = pick(['PAID', 'NOTPAID']);
      else if (row.paymentStatus === 'NOTPAID' && rest) {
        // Asks for the whole rest or a third of it, rounded up, such as 167 of 500. Neither adds a
        // fee, so the sum must stay at exactly 500.
        const value = pick([rest, Math.ceil(rest / 3)]);
        // What came back is charged again from its own row, or once more from that of its original.
        const { originalId } = entries.find(({ id }) => id === row.id)!;
        // A copy made from the original repeats the full amount of the returned row. That is tried
        // just while this row still owes all of it and has no copies, or the money would be asked
        // for twice.
        const isOpen = !row.childrenTransactions.length && settlementOf(row).amount === row.value;
        const again = originalId && isOpen ? pick([row.id, originalId]) : row.id;
        const copy = {
          id: String(entries.length),
          originalId: again,
          paymentStatus: 'PENDING',
          value: again === row.id ? value : row.value,
        };
        entries.push(copy as unknown as (typeof entries)[number]);
      }
      // `settled` returns new objects, so a status set on `row` must be written back, or the next
      // step would not see it.
      entries.find(({ id }) => id === row.id)!.paymentStatus = row.paymentStatus;
    }
  }
});

// A copy that counts is settled as a family of its own too, and a paid original keeps its amount.
// Neither takes anything from the other.
it('counts a paid movement and its copy', () => {
  const rows = settled(rowsIn('PAID 500 (PENDING 500)'));
  expect([totalWith('PAID', rows), totalWith('PENDING', rows)]).toEqual([500, 500]);
});
