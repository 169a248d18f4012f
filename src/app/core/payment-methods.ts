import type { PaymentMethodCode, PaymentMethodConfigRecord, SavingRecord } from './records';

type AccountSwitch = Extract<keyof SavingRecord, `allow${string}`>;

interface PaymentMethod {
  /** The switch of a savings account that lets it take the method. Every account takes the methods without one. */
  accountSwitch: AccountSwitch | null;
  isCard: boolean;
  /** An outside service sets the status, so nobody marks such a payment as paid by hand. */
  isSettledOutside: boolean;
  suitsExpenses: boolean;
  /** The club starts the collection, so it must know whom to charge, and the account must take the method. */
  isCollected: boolean;
  /** The bank pays the money into the account, which therefore needs an IBAN. */
  needsIban: boolean;
  /** What the payer must have left with the club. */
  payerData: 'account' | 'card' | 'token' | null;
}

const byHand: PaymentMethod = {
  accountSwitch: null,
  isCard: false,
  isSettledOutside: false,
  suitsExpenses: true,
  isCollected: false,
  needsIban: false,
  payerData: null,
};
const collected = { ...byHand, suitsExpenses: false, isCollected: true };
const byCard = { ...byHand, suitsExpenses: false, isCard: true, isSettledOutside: true };

const methods: Readonly<Record<PaymentMethodCode, PaymentMethod>> = {
  STR: { ...byCard, accountSwitch: 'allowStripe', payerData: 'card' },
  DOM: { ...collected, accountSwitch: 'allowDom', needsIban: true, payerData: 'account' },
  TRA: { ...byHand, accountSwitch: 'allowTransfer' },
  CAS: byHand,
  RDS: { ...byCard, accountSwitch: 'allowRedsys', isCollected: true, payerData: 'token' },
  GBT: { ...collected, accountSwitch: 'allowGlobaTalent', needsIban: true, isSettledOutside: true },
  INT: byHand,
};

/** Returns what is known of a method. An old movement may have none, or one that has been given up. */
export const methodOf = (code: PaymentMethodCode | null | undefined): PaymentMethod =>
  code && Object.hasOwn(methods, code) ? methods[code] : byHand;

/** Returns whether the account takes the method. One that is older than the method's switch lacks it, and takes it. */
export function accountTakes(
  saving: Partial<SavingRecord> | undefined,
  code: PaymentMethodCode | null | undefined,
): boolean {
  const { accountSwitch } = methodOf(code);
  return !accountSwitch || (saving?.[accountSwitch] ?? true);
}

/** Returns the methods that both the club and the account allow. Nobody buys with internal movements. */
export const offeredMethods = <Method extends Pick<PaymentMethodConfigRecord, 'code' | 'allow'>>(
  configured: readonly Method[],
  saving: Partial<SavingRecord> | undefined,
): Method[] => configured.filter(({ code, allow }) => allow && code !== 'INT' && accountTakes(saving, code));

const codes = Object.keys(methods) as PaymentMethodCode[];

export const incomeOnlyMethods = codes.filter((code) => !methods[code].suitsExpenses);

/** A club has these only if its payment configuration lists them. */
export const methodsOfSomeClubs: readonly PaymentMethodCode[] = ['RDS', 'GBT'];

/**
 * Returns whether payments that a bank pays into the account were switched on, so that it cannot do without its IBAN. An
 * old cash box lacks both.
 */
export const takesBankPayments = (saving: SavingRecord): boolean =>
  codes.some((code) => {
    const { accountSwitch, needsIban } = methods[code];
    return needsIban && accountSwitch && saving[accountSwitch];
  });
