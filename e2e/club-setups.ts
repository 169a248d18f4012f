/*
 * Creates registrations with varying forms, options and payments through the API, and alters them
 * later as a club would. First createRegistrations posts them and returns what the family chooses,
 * together with the messages that are expected about it. Then change fetches the product behind
 * one chosen payment and runs one of the named changes on it. Each change that touches payments
 * updates the expectations in the same objects, so the caller's registration describes the new
 * state afterwards. All random choices go through the pick function that the caller passes in.
 */
import type { PriceOption, ShopProductRecord } from '../src/app/core/records/registrations.ts';
import { savingIds, taxIds } from '../demo-api/data/accounting.ts';
import { baseSchemas, subsetOf } from '../demo-api/data/base-schemas.ts';
import { seasonIds } from '../demo-api/data/clubs.ts';
import type { CallAs } from './fixtures.ts';
import { formAccount, methodNames } from './sent-requests.ts';
import type { Payment, Registration, Told } from './sent-requests.ts';
import { sizes } from './validation-decisions.ts';

// Registrations as clubs set them up for themselves, and what a club changes while a request waits.

/** Picks one of the items. */
type Pick = <Item>(items: readonly Item[]) => Item;

const account = { IBAN: formAccount };
const holder = { 'Titular de la cuenta': 'Breixo Rial' };
const phone = { 'Teléfono de contacto 1': '600 111 220' };

interface Form {
  /** The fields by their names on the screen, and what families write there if they find nothing. */
  asks: Record<string, string>;
  /**
   * Names of schema fields, separated by spaces. They select what definitionOf keeps of the base
   * schemas.
   */
  fields: string;
  /** The shirt's size is asked for by a question of the club's own, or by the field for it. */
  size?: Registration['size'];
}
/**
 * What is asked for by the fields need not all appear in asks: identification and allergies, for
 * example, have no entry there.
 */
const forms: Form[] = [
  { fields: 'phone1', asks: phone },
  { fields: '', asks: {} },
  { fields: 'phone1', asks: phone, size: 'Talla' },
  { fields: 'identification', asks: {} },
  { fields: 'phone1 identification IBAN', asks: { ...phone, ...account }, size: 'Talla' },
  { fields: 'phone1 IBAN', asks: { ...phone, ...account } },
  { fields: 'phone1 sizeShirt owner IBAN', asks: { ...phone, ...holder, ...account }, size: 'Talla de camiseta' },
  {
    fields: 'phone1 owner ownerIdentificationDocument IBAN',
    asks: { ...phone, ...holder, 'Documento del titular': 'PA7654321', ...account },
  },
  { fields: 'phone1 memberage allergies', asks: phone },
];
/**
 * The club's own question about the size. It is added only to a form whose size is "Talla"; "Talla
 * de camiseta" belongs to the sizeShirt field instead.
 */
const ownQuestions = {
  Camiseta: {
    ...{ type: 'object', description: '', required: ['Talla'] },
    properties: { Talla: { type: 'SELECTOR', options: sizes.Talla } },
  },
};

/**
 * A payment as the club offers it, before the family picks one of its methods. The year tells when
 * the dues start and is given only together with them.
 */
type Offer = Omit<Payment, 'concept' | 'method' | 'of' | 'section'> & {
  name?: string;
  methods: string[];
  year?: number;
};
const everyMethod = ['CAS', 'TRA', 'DOM', 'STR'];
/**
 * Dues that start next year still lie ahead, while those of two years earlier are over. Run in
 * 2025, Curso falls due from January to March 2026, and Taller fell due in January and February
 * 2024.
 */
const nextYear = new Date().getFullYear() + 1;
/** The payments of each option. */
const options: Record<string, Offer[]> = {
  Ficha: [{ what: 'Ficha', value: 1200, methods: everyMethod }],
  Equipación: [{ what: 'Equipación', value: 3000, methods: ['DOM', 'CAS'] }],
  Carné: [{ what: 'Carné', value: 0, methods: ['CAS', 'TRA'] }],
  Campus: [
    { what: 'Señal', name: 'Señal', value: 1000, methods: ['TRA', 'STR', 'CAS'] },
    { what: 'Resto', name: 'Resto', value: 2500, methods: ['CAS', 'DOM'] },
  ],
  Curso: [{ what: 'Curso', name: 'Mensualidad', value: 700, methods: ['TRA', 'DOM', 'CAS'], dues: 3, year: nextYear }],
  Taller: [{ what: 'Taller', name: 'Mes', value: 300, methods: ['DOM', 'TRA'], dues: 2, year: nextYear - 2 }],
  Seguro: [{ what: 'Seguro', value: 0, methods: ['DOM', 'STR'] }],
};

/**
 * The recurrence is built in any case but handed over only if there are dues. For three dues in
 * 2026 the rule starts at 20260105T110000Z and has COUNT=3.
 */
function priceOption({ name, value, methods, dues, year }: Offer): PriceOption {
  const recurrence = {
    initDate: `${year}-01-05`,
    rrule: `DTSTART:${year}0105T110000Z\nRRULE:FREQ=MONTHLY;INTERVAL=1;COUNT=${dues}`,
  };
  return {
    ...{ value, tax: taxIds.exempt, paymentMethods: methods as PriceOption['paymentMethods'], recurrent: !!dues },
    ...(name && { name }),
    ...(dues && { recurrence }),
  };
}

/** Registrations that only this world has and that are sent in one order, with what the family chooses there. */
export interface OwnRegistration extends Registration {
  /**
   * The registrations created along with this one, with the ids under which change finds their
   * products.
   */
  others: { id: string; title: string }[];
  payments: Payment[];
  asks: Record<string, string>;
  /**
   * The messages expected about the payments. The changes below add to them.
   */
  told: Told[];
}

const titles = ['Escuela de verano', 'Escuela de otoño', 'Escuela de invierno'];

/** Only the first one has a question of its own. Each option is sold with one of them, so that some may be free. */
export async function createRegistrations(callAs: CallAs, pick: Pick): Promise<OwnRegistration> {
  const form = pick(forms);
  // The 1 stands there twice to make a single registration more likely. With one section the
  // payments can name it, with two they cannot.
  const created = titles.slice(0, pick([1, 1, 2, 3])).map((title) => ({
    ...{ title, id: '', sections: pick([['101'], ['101', '102']]) },
    offers: [] as [string, Offer[]][],
  }));
  // Each option goes to exactly one registration, so its name identifies it among all of them.
  for (const offer of Object.entries(options)) pick(created).offers.push(offer);
  for (const registration of created) {
    const { title, sections, offers } = registration;
    const definition = definitionOf(title, sections, registration === created[0] ? form : { ...form, size: undefined });
    // A registration that got no option has no prices and is created on its own. With options it
    // is created through its product, and the id is then the product's inscriptionId, not the id
    // of the product.
    registration.id = offers.length
      ? (await callAs<ShopProductRecord>('adm1', 'POST', '/clubs/1/shop/product', productOf(title, offers, definition)))
          .inscriptionId
      : (await callAs<{ id: string }>('adm1', 'POST', '/clubs/1/inscription', definition)).id;
  }
  // The family takes or leaves each option as a whole. Taking Campus brings both of its payments,
  // and taking nothing at all leaves the list empty.
  const payments = created.flatMap(({ title, sections, offers }) =>
    offers
      .filter(() => pick([true, false]))
      .flatMap(([option, payments]) =>
        payments.map(({ what, name, value, dues, methods }): Payment => {
          // A missing name becomes an empty list, which flat removes: "Ficha" stays alone, while
          // Campus yields "Campus - Señal". The changes split at the same separator to get the
          // option back.
          const concept = [option, name ?? []].flat().join(' - ');
          const method = pick(methods);
          const section = sections.length === 1 ? 'Baloncesto' : undefined;
          // The choice is kept twice. A later change may set the method to "any", but what the
          // family sent stays the same.
          return { of: title, section, what, concept, value, dues, method, sent: method };
        }),
      ),
  );
  // Taller is the offer whose dues are already over, so its message is expected even if the club
  // changes nothing.
  const told = payments
    .filter(({ what }) => what === 'Taller')
    .map(({ of, what }) => ({ text: 'hay cobros con fecha ya pasada', of, what }));
  const [{ id, title }, ...others] = created;
  return { id, title, others, asks: form.asks, size: form.size, payments, told };
}

function definitionOf(title: string, sections: string[], { fields, size }: Form) {
  // Both base schemas are cut down with the same names, so a field is found whichever of the two
  // it belongs to.
  const asked = fields.split(' ');
  const subset = (schema: typeof baseSchemas.zaldekForm) =>
    subsetOf(
      schema,
      (name) => asked.includes(name),
      () => false,
    );
  return {
    inscription: {
      ...{ title, sections, description: '', seasonId: seasonIds.running, active: true, private: false },
      ...{ forTeam: false, tutorNumber: 0, childInscriptions: [], childInscriptionsOptionalGroups: [] },
    },
    ...{ zaldekForm: subset(baseSchemas.zaldekForm), playerForm: subset(baseSchemas.playerForm) },
    auxForm: { type: 'object', properties: size === 'Talla' ? ownQuestions : {}, required: [] },
    ...{ inscriptionInternalTitles: {}, inscriptionPrices: [], inscriptionRelationCheckForms: [] },
  };
}

function productOf(title: string, offers: [string, Offer[]][], inscriptionData: object) {
  // Each option becomes a group with a single subgroup and a single price, which holds all
  // payments of the option as its data. The lookup in change relies on this shape.
  const productGroup = offers.map(([name, payments]) => ({
    ...{ name, mandatory: false, productGroupAttributes: [] },
    productGroupSub: [
      {
        ...{ name: null, stock: null, minBirthdate: null, maxBirthdate: null, gender: null },
        productGroupSubPrice: [{ data: payments.map(priceOption) }],
      },
    ],
  }));
  return {
    ...{ title, savingId: savingIds.main, mandatory: false, productGroup, productAdditional: [], productImg: [] },
    inscriptionData,
  };
}

interface Setup {
  callAs: CallAs;
  product: ShopProductRecord;
  registration: OwnRegistration;
  /** One of the payments that the family has chosen, with its entry in the product. */
  payment: Payment;
  /**
   * This is the very object inside the product, so changing it changes what editPrices sends.
   */
  offer: PriceOption;
}

/** The office chooses another method, or takes the one that it is shown. It must read that the family has chosen differently. */
function loseMethod({ registration }: Setup, code: string): void {
  // A payment set to "any" no longer matches a code, so a second call does not report it again.
  // Free payments lose their method too, but without a message.
  for (const payment of registration.payments.filter(({ method }) => method === code)) {
    payment.method = 'any';
    const text = `${payment.concept}: se eligió «${methodNames[code]}»`;
    if (payment.value) registration.told.push({ text, of: payment.of });
  }
}

/**
 * Sends the whole product back, so the changes have to alter it before they call this.
 */
const editPrices = ({ callAs, product }: Setup) => callAs('adm1', 'POST', '/clubs/1/shop/product', product);

/** What the club changes meanwhile. */
export const changes: Record<string, (setup: Setup) => Promise<unknown>> = {
  'changes nothing': () => Promise.resolve(),
  'deletes an option': (setup) => {
    const { product, registration, payment } = setup;
    // Without any option left, there would be no prices to save.
    if (product.productGroup.length === 1) return Promise.resolve();
    // The concept starts with the option: "Campus - Resto" gives "Campus". Both payments of Campus
    // therefore vanish together below.
    const option = payment.concept.split(' - ')[0];
    product.productGroup = product.productGroup.filter(({ name }) => name !== option);
    registration.payments = registration.payments.filter(({ concept }) => concept.split(' - ')[0] !== option);
    registration.told.push({ text: 'ya no está disponible', of: payment.of });
    return editPrices(setup);
  },
  'renames an option': (setup) => {
    const { product, registration, payment } = setup;
    const option = payment.concept.split(' - ')[0];
    // Only a text that begins with the option changes. "Campus - Señal" becomes "Nueva Campus -
    // Señal", while the payment's own name "Señal" stays.
    const renamed = (text: string) => text.replace(new RegExp(`^${option}`), `Nueva ${option}`);
    product.productGroup.find(({ name }) => name === option)!.name = renamed(option);
    for (const entry of registration.payments)
      Object.assign(entry, { what: renamed(entry.what), concept: renamed(entry.concept) });
    // Messages already expected may refer to the payment by its old name, as those about Taller
    // do.
    for (const told of registration.told)
      Object.assign(told, { text: renamed(told.text), what: told.what && renamed(told.what) });
    return editPrices(setup);
  },
  'asks for another price': (setup) => {
    // A family that pays nothing may have left no account.
    if (!setup.payment.value) return Promise.resolve();
    // Sets the expected and the offered price at once. None of the options costs 1500, so it is a
    // real change.
    setup.payment.value = setup.offer.value = 1500;
    return editPrices(setup);
  },
  'unticks a method': (setup) => {
    const { offer, payment } = setup;
    offer.paymentMethods = offer.paymentMethods.filter((code) => code !== payment.method);
    // Only this payment loses its method; others with the same one keep it. The copy is shallow:
    // the payment and the list of messages are still those of the original registration, so the
    // updates reach the caller.
    loseMethod({ ...setup, registration: { ...setup.registration, payments: [payment] } }, payment.method!);
    return editPrices(setup);
  },
  'gives up direct debits': (setup) => {
    // This concerns the whole club, so direct debits are lost in all payments, whichever
    // registration they belong to.
    loseMethod(setup, 'DOM');
    const config = { name: 'Domiciliación', description: null, active: false, savings: [] };
    return setup.callAs('adm1', 'POST', '/clubs/1/payment/dom/config', config);
  },
  'collects with another account': (setup) => {
    const { registration, payment } = setup;
    const payments = registration.payments.filter(({ of }) => of === payment.of);
    // Just the payments of the registration whose product moves to the other account are affected.
    // Those by CAS or TRA keep their method. The messages go into the shared list despite the
    // copy.
    for (const code of ['DOM', 'STR']) loseMethod({ ...setup, registration: { ...registration, payments } }, code);
    setup.product.savingId = savingIds.bar;
    return editPrices(setup);
  },
  'closes the registration': ({ callAs, product }) =>
    callAs('adm1', 'PATCH', `/clubs/1/inscription/${product.inscriptionId}`, { inscription: { active: false } }),
};

/** The club changes something after the family has signed up. */
export async function change(callAs: CallAs, registration: OwnRegistration, name: string, pick: Pick): Promise<void> {
  // Without a payment there is no product to look up, so nothing is changed.
  if (!registration.payments.length) return;
  const payment = pick(registration.payments);
  // The payment knows its registration only by the title, which is different for each one created.
  const { id } = [registration, ...registration.others].find(({ title }) => title === payment.of)!;
  const product = await callAs<ShopProductRecord>('adm1', 'GET', `/clubs/1/shop/product/${id}`);
  const [option] = payment.concept.split(' - ');
  const { data } = product.productGroup.find(({ name }) => name === option)!.productGroupSub[0].productGroupSubPrice[0];
  // With several payments, as in Campus, the entry's name equals the payment's. A single one must
  // be taken by position: Curso's entry is called "Mensualidad", so a search for "Curso" would
  // find nothing.
  const offer = data.length > 1 ? data.find(({ name }) => name === payment.what)! : data[0];
  await changes[name]({ callAs, product, registration, payment, offer });
}
