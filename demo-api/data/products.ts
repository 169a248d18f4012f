/*
 * Builds the demo shop's products, each tied to one registration. Small local builders nest into
 * each other: a payment goes into a price, a price into an option, an option into a group and a
 * group into a product, which takes its club and title from the registration. The registrations
 * must therefore exist first and be passed in. All builders share one id counter, so the order of
 * the calls decides the ids. Birth years and payment series are worked out from the year of
 * `today`.
 */
import type { PaymentMethodCode } from '../../src/app/core/records/platform.ts';
import type {
  PriceOption,
  ProductGroup,
  ProductGroupSub,
  ProductPrice,
  ShopProductRecord,
  StoredPurchase,
} from '../../src/app/core/records/registrations.ts';
import { savingIds, taxIds } from './accounting.ts';
import { inscriptionIds } from './registrations.ts';
import type { Inscription } from './registrations.ts';

export interface Product extends ShopProductRecord {
  clubId: string;
}

/** What a request bought. The request names it in `purchaseId`. */
export interface InscriptionPurchase extends StoredPurchase {
  productId: string;
}

/**
 * The payments built with `taxed` all point to this one array, because spreading copies only the
 * reference. Changing it through one payment would change the others.
 */
const everyMethod: PaymentMethodCode[] = ['DOM', 'CAS', 'STR', 'RDS', 'TRA'];

/** Ids count up in the order of this file. */
export function createProducts(today: Date, { inscriptions }: { inscriptions: Inscription[] }) {
  const year = today.getFullYear();
  let lastId = 1500;
  // Arguments are evaluated before the call that receives them, so inner parts get the lower ids.
  // The campus fee gives its price 1501, its option 1502 and its group 1503; the campus product
  // itself comes last with 1507. Inserting a part shifts every id after it.
  const newId = () => String(++lastId);

  const once = (value: number, more: Partial<PriceOption> = {}): PriceOption => ({
    recurrent: false,
    value,
    tax: taxIds.exempt,
    paymentMethods: ['CAS', 'TRA', 'DOM'],
    ...more,
  });
  /** The series begins next 1 January at midnight in Spain, which in UTC is still December. */
  const monthly = (value: number, end: string, more: Partial<PriceOption> = {}) =>
    once(value, {
      name: 'Mensualidad',
      recurrent: true,
      recurrence: {
        initDate: `${year + 1}-01-01`,
        rrule: `DTSTART:${year}1231T230000Z\nRRULE:FREQ=MONTHLY;INTERVAL=1;${end}`,
      },
      ...more,
    });
  // Midnight on 1 May in Spain, where summer time is two hours ahead of UTC. With `today` in 2025
  // this is 20260430T220000Z.
  const untilMay = `UNTIL=${year + 1}0430T220000Z`;
  const simple = (payment: PriceOption): ProductPrice[] => [{ id: newId(), data: [payment] }];
  const price = (name: string, data: PriceOption[], description?: string): ProductPrice => ({
    id: newId(),
    name,
    description,
    data,
  });
  const option = (
    title: string | null,
    prices: ProductPrice[],
    limits: Partial<ProductGroupSub> = {},
  ): ProductGroupSub => ({
    id: newId(),
    name: title ? { title } : null,
    stock: null,
    minBirthdate: null,
    maxBirthdate: null,
    gender: null,
    productGroupSubPrice: prices,
    ...limits,
  });
  const group = (name: string, mandatory: boolean, options: ProductGroupSub[], description?: string): ProductGroup => {
    // Options without a title add nothing, since flatMap drops the empty array. The test for '{}'
    // rules out the string form of `name`, so that `title` can be read.
    const values = options.flatMap(({ name }) => (name && name !== '{}' ? name.title : []));
    // A group with no titled option gets no attribute and uses up no id here. Otherwise the
    // attribute takes its id before the group does.
    const productGroupAttributes = values.length ? [{ id: newId(), name: 'title' as const, values }] : [];
    return { id: newId(), name, description, mandatory, productGroupAttributes, productGroupSub: options };
  };
  const fee = (name: string, payment: PriceOption, limits?: Partial<ProductGroupSub>) =>
    group(name, true, [option(null, simple(payment), limits)]);
  const product = (inscriptionId: string, productGroup: ProductGroup[], more: Partial<Product> = {}): Product => {
    // The registration has to be in the list: if the id is not found, the destructuring throws and
    // no products are made.
    const { clubId, title } = inscriptions.find(({ id }) => id === inscriptionId)!;
    return {
      id: newId(),
      clubId,
      inscriptionId,
      title,
      savingId: savingIds.main,
      mandatory: false,
      productAdditional: [],
      productImg: [],
      productGroup,
      ...more,
    };
  };

  // Limits are birth years, so the higher age gives the lower year. In 2025, `aged(6, 11)` gives
  // 2014 to 2019, whatever the day of birth.
  const aged = (from: number, to: number) => ({ minBirthdate: year - to, maxBirthdate: year - from });
  // The single payment costs nine months and the series has ten: 2000 gives 18000 at once or 20000
  // in total by the month.
  const schoolPrices = (value: number) => [
    price('Pago único', [once(value * 9, { name: 'Temporada' })], 'Con una mensualidad de descuento'),
    price('Por meses', [monthly(value, 'COUNT=10', { paymentMethods: ['DOM', 'STR'] })]),
  ];
  // Values are hundredths before tax: the supporter's 1000 plus 21 % is 1210, which its
  // registration lists as 12.1.
  const taxed = { tax: taxIds.general, paymentMethods: everyMethod };
  const inCash = { paymentMethods: ['CAS', 'TRA'] } satisfies Partial<PriceOption>;

  const products = [
    product(inscriptionIds.campus, [
      fee('Una semana', once(7025, taxed)),
      group(
        'Balón del campus',
        false,
        [option(null, simple(once(1240, taxed)), { stock: 30 })],
        'Se entrega el último día',
      ),
    ]),
    product(inscriptionIds.school, [
      group('Categoría', true, [
        option('Minibasket', schoolPrices(2000), { ...aged(6, 11), stock: 20 }),
        option('Infantil masculino', schoolPrices(2400), { ...aged(12, 14), gender: 'male', stock: 8 }),
        option('Cadete femenino', schoolPrices(2600), { ...aged(15, 17), gender: 'female', stock: 0 }),
      ]),
    ]),
    product(
      inscriptionIds.futsal,
      [
        group('Plaza', false, [
          option(null, [
            price('Reserva y resto', [
              once(3000, { name: 'Reserva', ...inCash }),
              once(15000, { name: 'Resto', ...inCash }),
            ]),
          ]),
        ]),
      ],
      { mandatory: true, savingId: savingIds.bar },
    ),
    product(inscriptionIds.soldOut, [fee('Equipo', once(2400), { stock: 0 })]),
    product(inscriptionIds.privateByRole, [fee('Cuota anual', once(9000))]),
    product(inscriptionIds.closed, [fee('Cuota anual', once(24000))]),
    product(inscriptionIds.bus, [fee('Ida y vuelta', once(1800))]),
    product(inscriptionIds.clinic, [fee('Semana', once(9500))]),
    product(inscriptionIds.insurance, [fee('Seguro', once(600))]),
    product(inscriptionIds.supporter, [
      group('Carné', true, [
        option(null, [
          price('Un mes', [once(1000, { name: 'Carné', ...taxed })]),
          price('Diez meses', [monthly(1000, 'COUNT=10', taxed)]),
          price('De enero a mayo', [monthly(1000, untilMay, taxed)]),
          price('En dos pagos', [
            once(4000, { name: 'Primer pago', ...taxed }),
            once(4000, { name: 'Segundo pago', ...taxed }),
          ]),
        ]),
      ]),
      group('Acompañante infantil', false, [option(null, simple(once(500, taxed)), aged(0, 12))]),
    ]),
    product(inscriptionIds.deletedTax, [fee('Cubierto', once(2500, { tax: '999' }))]),
    product(inscriptionIds.football, [fee('Quota anual', once(34711, { tax: taxIds.club2, ...inCash }))], {
      savingId: savingIds.club2,
    }),
  ];
  // No purchase exists at the start; the cast gives the empty array its element type.
  return { products, inscriptionPurchases: [] as InscriptionPurchase[] };
}
