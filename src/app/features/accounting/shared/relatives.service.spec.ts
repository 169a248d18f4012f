/*
 * Checks that a parent who sees just the movements they pay reads the same open amounts as an
 * office that sees all of them. Flat entries become rows that name their copies and original, and
 * `Relatives` settles one parent's share of them against stubbed services. One test traces a fixed
 * case by hand, the other compares both parents with the office after random stories.
 */
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { ApiAccountingService } from '@communications/api-accounting.service';
import { ApiClubsService } from '@communications/api-clubs.service';
import { ApiUsersService } from '@communications/api-users.service';
import { settled, settlementOf } from '@features/accounting/shared/movement-copies';
import type { Id, TransactionRow, TransactionStatus } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { Relatives } from './relatives.service';

interface Entry {
  id: Id;
  originalId?: Id;
  payer: string;
  paymentStatus: TransactionStatus;
  value: number;
}

/** Returns the rows as the platform sends them: each names its copies and its original. */
const rowsOf = (entries: readonly Entry[]): TransactionRow[] =>
  entries.map(({ id, originalId, payer, paymentStatus, value }) => {
    // An entry without `originalId` finds no original here, so its three parent fields become
    // null. The listed copies are bare entries that do not name copies of their own, which is why
    // a row alone may not tell what it owes.
    const original = entries.find((one) => one.id === originalId);
    return {
      ...{ id, paymentStatus, value, user_id: 'child', payUser_id: payer },
      childrenTransactions: entries.filter((one) => one.originalId === id),
      parentTransaction_id: original?.id ?? null,
      parentTransaction_value: original?.value ?? null,
      parentTransaction_paymentStatus: original?.paymentStatus ?? null,
    } as unknown as TransactionRow;
  });

/** What each movement of a person's own page asks for. */
async function readBy(parent: string, entries: readonly Entry[], children = ['child']) {
  const all = rowsOf(entries);
  // One test calls this several times, and a testing module that has already created a service
  // cannot be configured again without a reset.
  TestBed.resetTestingModule();
  // Without a bookkeeping role, `Relatives` fills the gaps from the lists of the supervised
  // children, not through the export. The child's list holds all rows, whoever pays them.
  TestBed.configureTestingModule({
    providers: [
      { provide: AuthService, useValue: { hasSomeRole: () => false, getId: () => parent } },
      { provide: ApiClubsService, useValue: { getExportData: () => of({ rows: [] }) } },
      { provide: ApiUsersService, useValue: { getSupervisedUsers: () => of(children.map((id) => ({ id }))) } },
      { provide: ApiAccountingService, useValue: { getTransactionsByUser: () => of(all) } },
    ],
  });
  const own = all.filter(({ payUser_id: payer }) => payer === parent);
  return amountsOf(await TestBed.inject(Relatives).settle(own));
}

const amountsOf = (rows: readonly TransactionRow[]) =>
  Object.fromEntries(rows.map((row) => [`${row.id} ${row.paymentStatus}`, settlementOf(row).amount]));

it('asks no parent for what the other one has paid', async () => {
  const entries: Entry[] = [
    { id: '1', payer: 'father', paymentStatus: 'NOTPAID', value: 35 },
    { id: '2', originalId: '1', payer: 'mother', paymentStatus: 'NOTPAID', value: 35 },
    { id: '3', originalId: '1', payer: 'father', paymentStatus: 'PAID', value: 35 },
  ];
  expect(await readBy('mother', entries)).toEqual({ '2 NOTPAID': 0 });
  expect(await readBy('father', entries)).toEqual({ '1 NOTPAID': 0, '3 PAID': 35 });
  // With no supervised child, the original is rebuilt from what row 2 says of its parent: 35,
  // unpaid, with row 2 as its one known copy. The father's payment stays unknown, so 35 is still
  // owed.
  expect(await readBy('mother', entries, []), 'who only pays, and may not read the list').toEqual({ '2 NOTPAID': 35 });
});

it('tells both parents what the office reads, whoever pays, copies and returns', async () => {
  let seed = 1;
  const pick = <T>(from: readonly T[]): T => from[(seed = (seed * 48_271) % 2_147_483_647) % from.length];
  for (let story = 0; story < 100; story++) {
    const entries: Entry[] = [{ id: '0', payer: pick(['mother', 'father']), paymentStatus: 'NOTPAID', value: 500 }];
    for (let step = 0; step < 10; step++) {
      const row = pick(settled(rowsOf(entries)));
      const { rest } = settlementOf(row);
      const entry = entries.find(({ id }) => id === row.id)!;
      if (entry.paymentStatus === 'PENDING') entry.paymentStatus = pick(['PAID', 'NOTPAID']);
      else if (entry.paymentStatus === 'NOTPAID' && rest) {
        const [payer, value] = [pick(['mother', 'father']), pick([rest, Math.ceil(rest / 3)])];
        entries.push({ id: String(entries.length), originalId: entry.id, payer, paymentStatus: 'PENDING', value });
      }
    }
    const office = amountsOf(settled(rowsOf(entries)));
    // Each row has one payer, so the two results share no key and together cover all that the
    // office reads.
    const parents = { ...(await readBy('mother', entries)), ...(await readBy('father', entries)) };
    expect(parents, JSON.stringify(entries)).toEqual(office);
  }
});
