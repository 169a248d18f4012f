import { methodsOfSomeClubs } from '@core/payment-methods';
import type { PaymentMethodCode, PaymentMethodConfigRecord } from '@core/records';

/** An entry of the settings page's list of payment methods. */
export interface PaymentMethodRow {
  name: string;
  type: Exclude<PaymentMethodCode, 'INT'>;
  description: string | null;
  active: boolean;
}

const basicMethods = { CAS: 'Efectivo', TRA: 'Transferencia', DOM: 'Domiciliacion', STR: 'Pago Online' };

/** Every club has the four basic methods. The gateway and the neobank follow if its configuration lists them. */
export function methodRows(config: readonly PaymentMethodConfigRecord[]): PaymentMethodRow[] {
  const rows = new Map<string, Omit<PaymentMethodRow, 'type'>>(
    Object.entries(basicMethods).map(([code, name]) => [code, { name, description: '', active: false }]),
  );
  for (const { code, name, description, allow } of config) {
    if (rows.has(code) || methodsOfSomeClubs.includes(code))
      rows.set(code, { name, description: description ?? null, active: !!allow });
  }
  return [...rows].map(([type, row]) => ({ ...row, type: type as PaymentMethodRow['type'] }));
}
