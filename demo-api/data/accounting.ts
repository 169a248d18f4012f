/*
 * Builds the accounting part of the demo data for clubs 1 and 2, and exports the ids by which
 * other data refers to it. `createAccounting` is the entry point and changes the `people` list
 * that it receives. It first derives bank accounts from the people already there, and only then
 * appends the billing profiles, customers and suppliers, so these are never considered for an
 * account. Accounts and fiscal data both point to a billing profile by its id in that list.
 */
import type {
  AccountingCategory,
  AccountingTax,
  FiscalData,
  PaymentMethodConfigRecord,
  SavingRecord,
} from '../../src/app/core/records/accounting.ts';
import type { UserPaymentData } from '../../src/app/core/records/users.ts';
import { blankPerson, clubPart } from './people.ts';
import type { Person } from './people.ts';

export interface Saving extends Omit<SavingRecord, 'cash' | 'facturaction'> {
  clubId: string;
  /** Uploaded documents as data URLs, by the name that the account holds. */
  files: Record<string, string>;
}
export type Tax = Omit<AccountingTax, 'deleteable'> & { clubId: string };
/** The list is kept in the order shown. */
export type Category = Omit<AccountingCategory, 'children'> & { clubId: string };
export type PaymentMethod = PaymentMethodConfigRecord & { clubId: string };
/** The bank account from which a person pays a club. Direct debits also need a mandate, on paper or uploaded. */
export type BankAccount = UserPaymentData & { clubId: string; userId: string; paperMandate: boolean };

/**
 * Ids are unique across clubs, not per club, so the account of club 2 continues the numbering of
 * club 1.
 */
export const savingIds = { main: '1', bar: '2', old: '3', club2: '4' };
export const taxIds = { general: '1', exempt: '2', club2: '3' };
export const categoryIds = {
  fees: '1',
  monthlyFees: '2',
  registrations: '3',
  otherFees: '4',
  facilities: '5',
  rent: '6',
  otherFacilities: '7',
  sponsors: '8',
  lottery: '9',
  travel: '10',
  equipment: '11',
};
/**
 * These are ids of `Person` records in the common `people` list, so they must not clash with the
 * id of anyone else there. `party` also builds the username and phone from them: 2001 gives
 * "empresa2001" and the nine digits 960002001.
 */
export const partyIds = {
  mainProfile: '2001',
  spareProfile: '2002',
  club2Profile: '2003',
  bakery: '2004',
  townHall: '2005',
  sportsShop: '2006',
  coachHire: '2007',
};

/** Returns a Spanish IBAN with valid check digits, at a bank that does not exist. */
export function demoIban(number: string): string {
  // Weighs the digits by 1, 2, 4, 8 and so on from the left, and takes the sum modulo 11 from 11.
  // For "0099990001" the sum is 36 + 72 + 144 + 288 + 512 = 1052, which leaves 7, so the digit is
  // 4.
  const checkDigit = (digits: string) => {
    const rest = 11 - ([...digits].reduce((sum, digit, place) => sum + Number(digit) * 2 ** place, 0) % 11);
    // Remainders 0 and 1 would give 11 and 10, which do not fit in one digit, so they become 0 and
    // 1.
    return rest === 11 ? 0 : rest === 10 ? 1 : rest;
  };
  // A Spanish account number has two check digits of its own: one for bank and branch, one for the rest.
  const own = number.padStart(10, '0');
  // Bank and branch have eight digits, so two zeros in front bring them to the ten places that the
  // weights expect. The number "141" gives the check digits 4 and 8. A number of more than ten
  // digits is not cut, and would make the account too long.
  const account = `99990001${checkDigit('0099990001')}${checkDigit(own)}${own}`;
  // The IBAN check moves the country code and "00" to the end, with E as 14 and S as 28, and
  // subtracts the remainder modulo 97 from 98. For "141" the remainder is 7, so the prefix is
  // ES91. BigInt is needed because 26 digits exceed the exact range of a number, and it throws if
  // the text holds anything but digits.
  return `ES${String(98n - (BigInt(`${account}142800`) % 97n)).padStart(2, '0')}${account}`;
}

/**
 * Gives every field a value, with all payment options off. Callers spread the result first and
 * their own fields after it, since the later value wins. Each call creates a new `files` object,
 * so no two accounts share uploads.
 */
export function blankSaving(id: string, clubId: string, name: string, facturactionProfile: string): Saving {
  return {
    ...{ id, clubId, name, facturactionProfile, description: null, IBAN: null, active: false, files: {} },
    ...{ allowTransfer: false, allowDom: false, allowStripe: false, allowRedsys: false, allowGlobaTalent: false },
    ...{ stripeClient: null, bankIdentifier: null, domDocument: null, globaTalentDocument: null, globaTalentId: null },
  };
}

/** Every club has these four methods, switched off until it sets them up. */
export const basicMethods = (clubId: string): PaymentMethod[] => [
  { clubId, code: 'STR', name: 'Pago con tarjeta', description: null, allow: false, publicKey: null },
  { clubId, code: 'TRA', name: 'Transferencia', description: null, allow: false },
  { clubId, code: 'DOM', name: 'Domiciliación', description: null, allow: false },
  { clubId, code: 'CAS', name: 'Efectivo', description: null, allow: false },
];

/**
 * The last name follows from the type, so a new person type needs an entry in that table. An empty
 * `cif` gives an empty list, and an empty `mailbox` gives an empty email instead of a bare
 * ".example", as for the coach hire company.
 */
function party(id: string, clubId: string, type: Person['type'], firstName: string, cif: string, mailbox = '') {
  const lastName = { NOR: '', CLI: 'Cliente', PRO: 'Proveedor', PEF: 'EMP' }[type];
  const email = mailbox && `${mailbox}.example`;
  const person: Person = { ...blankPerson(id), username: `empresa${id}`, type, firstName, lastName, email };
  person.cif = cif ? [cif] : [];
  person.clubs = [{ ...clubPart(person, clubId), phone1: `96000${id}` }];
  return person;
}

function createParties(): Person[] {
  const main = party(partyIds.mainProfile, '1', 'PEF', 'Club Deportivo Valmarín', 'G00000141', 'cuentas@valmarin');
  main.addresses = [
    { id: '20011', address: 'Avenida del Faro, 14', countryId: '724', regionId: '', townId: '', postalCodeId: '46991' },
  ];
  return [
    main,
    party(partyIds.spareProfile, '1', 'PEF', 'Fundación Valmarín', 'G00000142', 'fundacion@valmarin'),
    party(partyIds.club2Profile, '2', 'PEF', 'Unió Esportiva Puigserena', 'G00000268', 'comptes@puigserena'),
    party(partyIds.bakery, '1', 'CLI', 'Horno La Espiga', 'B00000301', 'pedidos@laespiga'),
    party(partyIds.townHall, '1', 'CLI', 'Ayuntamiento de Valmarín', 'P0000030B', 'deportes@ayuntamiento'),
    party(partyIds.sportsShop, '1', 'PRO', 'Deportes Marejada', 'B00000303', 'ventas@marejada'),
    party(partyIds.coachHire, '1', 'PRO', 'Autocares del Litoral', ''),
  ];
}

function createSavings(): Saving[] {
  const { mainProfile, club2Profile } = partyIds;
  return [
    {
      ...blankSaving(savingIds.main, '1', 'Principal', mainProfile),
      ...{ description: 'Cuenta corriente del club', IBAN: demoIban('141'), active: true },
      ...{ allowTransfer: true, allowDom: true, allowStripe: true, allowRedsys: true, allowGlobaTalent: true },
      ...{ stripeClient: 'acct_club', bankIdentifier: '9999', domDocument: 'mandato.pdf' },
    },
    { ...blankSaving(savingIds.bar, '1', 'Bar', mainProfile), active: true, allowTransfer: true },
    { ...blankSaving(savingIds.old, '1', 'Antigua', mainProfile), IBAN: demoIban('87') },
    {
      ...blankSaving(savingIds.club2, '2', 'Compte corrent', club2Profile),
      ...{ IBAN: demoIban('268'), active: true, allowTransfer: true, allowDom: true, bankIdentifier: '9999' },
    },
  ];
}

/**
 * A parent is named by id, and null marks a top-level category. Both entries called "Varios" are
 * therefore told apart only by id and parent. The array order is what gets listed, so lottery
 * comes last despite its lower id.
 */
function createCategories(): Category[] {
  const category = (id: string, name: string, categoryParent: string | null = null, active = true): Category => ({
    ...{ id, clubId: '1', name, description: null, active, categoryParent },
  });
  const { fees, facilities } = categoryIds;
  return [
    category(fees, 'Cuotas'),
    category(categoryIds.monthlyFees, 'Mensualidades', fees),
    category(categoryIds.registrations, 'Inscripciones', fees),
    category(categoryIds.otherFees, 'Varios', fees),
    category(facilities, 'Instalaciones'),
    category(categoryIds.rent, 'Alquiler de pistas', facilities),
    category(categoryIds.otherFacilities, 'Varios', facilities),
    category(categoryIds.sponsors, 'Patrocinios'),
    category(categoryIds.travel, 'Viajes, dietas y arbitrajes'),
    category(categoryIds.equipment, 'Equipaciones'),
    category(categoryIds.lottery, 'Lotería', null, false),
  ];
}

function createPaymentMethods(): PaymentMethod[] {
  // The names are taken by position, so they rely on `basicMethods` returning card, transfer,
  // debit and cash in this order. A different order there would attach the card's keys to another
  // method.
  const [card, transfer, debit, cash] = basicMethods('1').map((method) => ({ ...method, allow: true }));
  return [
    { ...card, description: 'Se cobra al validar', publicKey: 'pk_demo_valmarin', stripeSecretKey: 'sk_demo_valmarin' },
    { ...transfer, description: 'Indica el nombre del jugador en el concepto' },
    { ...debit, description: 'El recibo se pasa a primeros de mes' },
    { ...cash, description: 'En la secretaría del club' },
    {
      ...{ clubId: '1', code: 'RDS', name: 'TPV virtual', description: null, allow: true },
      ...{ merchantCode: '999000141', merchantKey: 'demo-merchant-key', useToken: true },
    },
    { clubId: '1', code: 'GBT', name: 'Pago desde tu banco', description: '', allow: true },
    ...basicMethods('2').map((method) => ({ ...method, allow: method.code !== 'STR' })),
  ];
}

/** Guardians, pla1 and mem1 have given their bank account. The other demo accounts have not. */
function createBankAccounts(people: Person[]): BankAccount[] {
  // Whoever passes the filter must have at least one club and one document, because the first of
  // each is read without a check. The id must consist of digits, as it becomes the account number.
  return people
    .filter(({ supervised, username }) => supervised.length || ['pla1', 'mem1'].includes(username))
    .map(({ id, clubs, firstName, lastName, documents }) => ({
      ...{
        clubId: clubs[0].clubId,
        userId: id,
        owner: `${firstName} ${lastName}`,
        IBAN: demoIban(id),
        paperMandate: true,
      },
      ownerIdentificationDocument: documents[0].identificationDocument,
    }));
}

export function createAccounting(_today: Date, { people }: { people: Person[] }) {
  const bankAccounts = createBankAccounts(people);
  people.push(...createParties());
  const taxes: Tax[] = [
    { id: taxIds.general, clubId: '1', title: 'IVA', percent: 21 },
    { id: taxIds.exempt, clubId: '1', title: 'Exento', percent: 0 },
    { id: taxIds.club2, clubId: '2', title: 'IVA', percent: 21 },
  ];
  /** By the id of the billing profile. */
  const fiscalData: Record<string, FiscalData> = {
    [partyIds.mainProfile]: { fiscalDay: 1, fiscalMonth: 9, code: 'CV14' },
    [partyIds.spareProfile]: { fiscalDay: 1, fiscalMonth: 1, code: null },
    [partyIds.club2Profile]: { fiscalDay: 15, fiscalMonth: 10, code: 'UP26' },
  };
  // The parties are missing from the result because the caller already has them in `people`.
  return {
    savings: createSavings(),
    taxes,
    accountingCategories: createCategories(),
    paymentMethods: createPaymentMethods(),
    fiscalData,
    bankAccounts,
  };
}
