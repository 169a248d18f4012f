import type { Injector } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApiClubsService } from '@communications/api-clubs.service';
import { ApiUsersService } from '@communications/api-users.service';
import type { Day, Id, LeftOutMovement, TransactionRow } from '@core/records';
import { shownRow } from '../movements/movement';
import { leftOutRow } from './remittance';
import type { LeftOutRow } from './remittance';

/**
 * Which direct debits cannot go into a remittance, and why: nobody is named as the payer, or the payer has no account or no
 * mandate. The platform decides it. This file finds the reason where the platform gives none, and the page that mends it.
 */

/** Each payer takes up to two requests, so the reasons of others are not looked up. */
const mostPayers = 50;

/** No movement is older. */
export const earliestDay: Day = '1900-01-01';

/** Returns the direct debits of an account that are due in a period and in no remittance yet. */
export async function openDebits(injector: Injector, saving: Id, from: Day, to: Day): Promise<TransactionRow[]> {
  const queries = { paymentMethod: ['DOM'], paymentStatus: ['PENDING'], savingId: [saving] };
  const answer = await firstValueFrom(
    injector
      .get(ApiClubsService)
      .getExportData<TransactionRow>('Transactions', queries, { date: 'ASC' }, { date: { from, to } }),
  );
  return (answer.rows ?? []).filter(({ sepaId }) => !sepaId).map(shownRow);
}

/**
 * Returns the direct debits that are due in a period, and why none of them can be collected. The platform only gives the
 * reasons together with a remittance, so for one that it refuses they are looked up here.
 */
export async function uncollectable(injector: Injector, saving: Id, from: Day, to: Day): Promise<LeftOutRow[]> {
  const due = await openDebits(injector, saving, from, to);
  const payers = [...new Set(due.map(({ payUser_id: payer = null }) => payer))].slice(0, mostPayers);
  // One reason that cannot be read does not hide the others.
  const reasons = await Promise.all(payers.map((payer) => reasonOf(injector, payer).catch(() => null)));
  return due.map((row) => ({
    ...{ date: row.date, name: row.concept, titular: row.user_firstName ?? '' },
    error: reasons[payers.indexOf(row.payUser_id ?? null)] ?? null,
    page: pageFor(row),
  }));
}

/** Adds to what a new remittance has left out where that can be corrected, which the platform does not tell. */
export async function withPages(
  entries: readonly LeftOutMovement[],
  reading: Promise<TransactionRow[]>,
): Promise<LeftOutRow[]> {
  const open = await reading.catch(() => []);
  return entries.map(leftOutRow).map((entry) => {
    const isMeant = ({ date, concept, user_firstName: holder }: TransactionRow) =>
      date === entry.date && concept === entry.name && (!holder || entry.titular.startsWith(holder));
    const row = open.find(isMeant);
    return row ? { ...entry, page: pageFor(row) } : entry;
  });
}

/** The payer's account and mandate stand on one page. A movement without a payer gets one in the list of pending incomes. */
const pageFor = ({ payUser_id: payer, payUser_username: username }: TransactionRow): string =>
  payer && username
    ? `/admin/users/edit/${encodeURIComponent(username)}/payment`
    : '/admin/accounting/transactions/pending-positive';

async function reasonOf(injector: Injector, payer: Id | null): Promise<string | null> {
  const api = injector.get(ApiUsersService);
  if (!payer) return 'SEPANOPAYER';
  if (!(await firstValueFrom(api.getIBAN(payer))).iban) return 'SEPANOIBAN';
  return (await firstValueFrom(api.getAllSEPADocuments(payer))).length ? null : 'SEPANOMANDATE';
}
