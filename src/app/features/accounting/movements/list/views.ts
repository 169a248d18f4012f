/*
 * Translates a route's view name into the statuses, the range of amounts and the tabs of a list.
 * The part before the hyphen picks the statuses and the ending picks the sign.
 */
import { unpaidStatuses } from '@features/accounting/shared/movement-copies';
import type { TransactionStatus } from '@core/records';

export type ViewName = 'positive' | 'negative' | `${'pending' | 'paid' | 'unpay'}${'' | '-positive' | '-negative'}`;

export type NavigationName = 'navbarTransactions' | 'navbarTransactionsPositive' | 'navbarTransactionsNegative';

/** Which movements a list shows. */
export interface View {
  statuses?: readonly TransactionStatus[];
  range?: { from: number; to: number };
  navigation: NavigationName;
}

const statusesOf: Record<string, View['statuses']> = { pending: ['PENDING'], paid: ['PAID'], unpay: unpaidStatuses };
const largest = Number.MAX_SAFE_INTEGER;

/** Reads the route data `positive`, which the list of all movements lacks. */
export function viewOf(name: ViewName | undefined): View {
  // 'unpay-negative' gives 'unpay' and so the unpaid statuses; 'positive' or no name matches no
  // key, which leaves statuses undefined and the list unrestricted by status.
  const statuses = statusesOf[name?.split('-')[0] ?? ''];
  if (name?.endsWith('positive')) {
    return { statuses, range: { from: 0, to: largest }, navigation: 'navbarTransactionsPositive' };
  }
  if (name?.endsWith('negative')) {
    return { statuses, range: { from: -largest, to: 0 }, navigation: 'navbarTransactionsNegative' };
  }
  return { statuses, navigation: 'navbarTransactions' };
}
