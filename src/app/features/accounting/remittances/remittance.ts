import dayjs from 'dayjs/esm';
import { fullNameOf } from '@core/people';
import type { Day, LeftOutMovement, SepaRemittance, TransactionRow } from '@core/records';
import { movementDay, paymentDay, shownRow } from '../movements/movement';

/** A period is at most one month long. */
export const latestEnd = (start: Day): Day => dayjs(start).add(1, 'month').format('YYYY-MM-DD');

/** A start that has moved far past the end takes the end along. */
export function endAfterStartChange(start: Day | null, end: Day | null): Day | null {
  const isFarBehind = start && end && Date.parse(start) - Date.parse(end) > 31 * 86_400_000;
  return isFarBehind ? latestEnd(start) : end;
}

export const isDeletable = ({ transactions }: Partial<SepaRemittance>): boolean =>
  (transactions ?? []).every(({ paymentStatus }) => paymentStatus === 'PENDING');

/** A direct debit that cannot be collected. The reason is missing where only the platform knows it. */
export interface LeftOutRow {
  date: Day;
  name: string;
  titular: string;
  error: string | null;
  /** Where the account, the mandate or the payer is corrected, as far as that is known. */
  page?: string;
}

export function leftOutRow({ movement: { date, concept, user }, error }: LeftOutMovement): LeftOutRow {
  const titular = user?.userType?.type === 'NOR' ? fullNameOf(user) : (user?.firstName ?? '');
  return { date: movementDay(date), name: concept, titular, error };
}

/** Returns the movements of a remittance as its page lists them. */
export function buildRows({ transactions, payDate }: SepaRemittance): TransactionRow[] {
  return (transactions ?? []).map((row) => ({
    ...shownRow(row),
    sepa_paymentDate: paymentDay(payDate),
    team_finalName: row.team_febName || row.team_name || row.team_editableName,
  }));
}
