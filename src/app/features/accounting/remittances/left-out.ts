import type { Injector } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApiClubsService } from '@communications/api-clubs.service';
import { ApiUsersService } from '@communications/api-users.service';
import type { Day, Id, TransactionRow } from '@core/records';
import { shownRow } from '../movements/movement';
import type { LeftOutRow } from './remittance';

/** Each payer takes up to two requests, so the reasons of others are not looked up. */
const mostPayers = 50;

/**
 * Returns the direct debits that are due in a period, and why none of them can be collected. The platform only gives the
 * reasons together with a remittance, so for one that it refuses they are looked up here.
 */
export async function uncollectable(injector: Injector, saving: Id, from: Day, to: Day): Promise<LeftOutRow[]> {
  const queries = { paymentMethod: ['DOM'], paymentStatus: ['PENDING'], savingId: [saving] };
  const answer = await firstValueFrom(
    injector
      .get(ApiClubsService)
      .getExportData<TransactionRow>('Transactions', queries, { date: 'ASC' }, { date: { from, to } }),
  );
  const due = (answer.rows ?? []).filter(({ sepaId }) => !sepaId).map(shownRow);
  const payers = [...new Set(due.map(({ payUser_id: payer = null }) => payer))].slice(0, mostPayers);
  // One reason that cannot be read does not hide the others.
  const reasons = await Promise.all(payers.map((payer) => reasonOf(injector, payer).catch(() => null)));
  return due.map(({ date, concept, user_firstName: titular, payUser_id: payer = null }) => ({
    ...{ date, name: concept, titular: titular ?? '' },
    error: reasons[payers.indexOf(payer)] ?? null,
  }));
}

async function reasonOf(injector: Injector, payer: Id | null): Promise<string | null> {
  const api = injector.get(ApiUsersService);
  if (!payer) return 'SEPANOPAYER';
  if (!(await firstValueFrom(api.getIBAN(payer))).iban) return 'SEPANOIBAN';
  return (await firstValueFrom(api.getAllSEPADocuments(payer))).length ? null : 'SEPANOMANDATE';
}
