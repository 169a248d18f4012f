import type { TransactionStatus } from '@core/records';

export type ViewName = 'positive' | 'negative' | `${'pending' | 'paid' | 'unpay'}${'' | '-positive' | '-negative'}`;

export type NavigationName = 'navbarTransactions' | 'navbarTransactionsPositive' | 'navbarTransactionsNegative';

/** Which movements a list shows. */
export interface View {
  status?: TransactionStatus;
  range?: { from: number; to: number };
  navigation: NavigationName;
}

const statuses: Record<string, TransactionStatus> = { pending: 'PENDING', paid: 'PAID', unpay: 'NOTPAID' };
const largest = Number.MAX_SAFE_INTEGER;

/** Reads the route data `positive`, which the list of all movements lacks. */
export function viewOf(name: ViewName | undefined): View {
  const status = statuses[name?.split('-')[0] ?? ''];
  if (name?.endsWith('positive')) {
    return { status, range: { from: 0, to: largest }, navigation: 'navbarTransactionsPositive' };
  }
  if (name?.endsWith('negative')) {
    return { status, range: { from: -largest, to: 0 }, navigation: 'navbarTransactionsNegative' };
  }
  return { status, navigation: 'navbarTransactions' };
}
