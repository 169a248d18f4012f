import type { Injector } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApiClubsService } from '@communications/api-clubs.service';
import { ApiUsersService } from '@communications/api-users.service';
import type { Day, Id, TransactionRow } from '@core/records';
import { shownRow } from '../movements/movement';
import type { LeftOutRow } from './remittance';

/** Each payer takes up to two requests. */
const longestList = 50;

/**
 * Returns the direct debits that are due in a period, and why none of them can be collected. The platform only gives the
 * reasons together with a remittance, so for one that it refuses they are looked up here.
 */
export async function uncollectable(injector: Injector, saving: Id, from: Day, to: Day): Promise<LeftOutRow[]> {
  const queries = { paymentMethod: ['DOM'], paymentStatus: ['PENDING'], savingId: [saving] };
  const page = { size: longestList, offset: 0 };
  const answer = await firstValueFrom(
    injector
      .get(ApiClubsService)
      .getFilteredData<TransactionRow>('Transactions', queries, page, { date: 'ASC' }, { date: { from, to } }),
  );
  const due = (answer.rows ?? []).filter(({ sepaId }) => !sepaId).map(shownRow);
  const reasons = new Map<Id | null, Promise<string | null>>();
  for (const { payUser_id: payer = null } of due) {
    if (!reasons.has(payer)) reasons.set(payer, reasonOf(injector, payer));
  }
  return Promise.all(
    due.map(async ({ date, concept, user_firstName: titular, payUser_id: payer = null }) => ({
      ...{ date, name: concept, titular: titular ?? '' },
      // One reason that cannot be read does not hide the others.
      error: await reasons.get(payer)!.catch(() => null),
    })),
  );
}

async function reasonOf(injector: Injector, payer: Id | null): Promise<string | null> {
  const api = injector.get(ApiUsersService);
  if (!payer) return 'SEPANOPAYER';
  if (!(await firstValueFrom(api.getIBAN(payer))).iban) return 'SEPANOIBAN';
  return (await firstValueFrom(api.getAllSEPADocuments(payer))).length ? null : 'SEPANOMANDATE';
}
