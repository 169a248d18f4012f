import { methodOf } from './payment-methods';
import { fullNameOf } from './people';
import type { Id, PaymentMethodCode, TransactionRow } from './records';

export interface OtherPayer {
  id: Id;
  username?: string | null;
  name: string;
}

/** The holder pays a movement unless it names somebody else. */
export const payerIdOf = ({ payUser_id: payer, user_id: holder }: TransactionRow): Id | null | undefined =>
  payer ?? holder;

/**
 * Tells which pending movements will be charged to the bank account or cards that somebody has by then, which are in a
 * remittance already, and who pays the others. `rows` are the movements that concern the person. Without a method, those with
 * any are looked at.
 */
export function pendingChargesOf(person: Id, rows: readonly TransactionRow[], method?: PaymentMethodCode) {
  const pending = rows.filter(
    ({ paymentMethod, paymentStatus }) =>
      paymentStatus === 'PENDING' && (method ? paymentMethod === method : !!methodOf(paymentMethod).payerData),
  );
  const payers = pending
    .filter((row) => payerIdOf(row) !== person)
    .map((row): [Id, OtherPayer] => {
      const { payUser_id: id, payUser_username: username } = row;
      const name = fullNameOf({ firstName: row.payUser_firstName, lastName: row.payUser_lastName });
      return [id!, { id: id!, username, name: name || username || '-' }];
    });
  const own = pending.filter((row) => payerIdOf(row) === person);
  return {
    own: own.filter(({ sepaId }) => !sepaId),
    // The bank may have the remittance's file, and the former account with it.
    remitted: own.filter(({ sepaId }) => sepaId),
    payers: [...new Map(payers).values()],
  };
}
