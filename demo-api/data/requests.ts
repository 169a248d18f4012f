/*
 * Adds the registrations that the office works through, with their forms and products, and then
 * the requests and purchases made for them. It pushes into the arrays it is given and returns only
 * the mails. Requests, purchases, products and prices are tied together by ids built from fixed
 * rules, not by lookups, so a change to an id scheme in one half must be made in the other too.
 */
import type { PaymentMethodCode } from '../../src/app/core/records/platform.ts';
import type { Tutor } from '../../src/app/core/records/registration-forms.ts';
import type { PriceOption, ProductGroup } from '../../src/app/core/records/registrations.ts';
import type { InscriptionMailBody } from '../../src/app/core/records/request-validation.ts';
import { savingIds, taxIds } from './accounting.ts';
import { membersOfClub } from './people.ts';
import type { Person } from './people.ts';
import type { InscriptionPurchase, Product } from './products.ts';
import type { InscriptionForm } from './registration-forms.ts';
import { inscriptionIds } from './registrations.ts';
import type { Inscription, InscriptionRequest } from './registrations.ts';

export interface RegistrationMail extends InscriptionMailBody {
  id: string;
  clubId: string;
  inscriptionIds: string[];
}

/** The registrations whose requests are there for the office to work through. */
export const officeIds = {
  /** Two sections; three fees of 0.99, three dues of 0.99, a free item, and one to pay by card. */
  league: '1131',
  /** Free. */
  tournament: '1132',
  /** Free; puts into a team. */
  squad: '1133',
  /** Asks for every field; 45 requests with up to three tutors. */
  census: '1134',
  /** A mandatory child, and no optional groups. */
  easter: '1135',
  easterInsurance: '1136',
};

/**
 * The caller's own arrays. All but `people` receive new rows in place, so they must not be copies
 * if the additions are to be seen.
 */
interface Records {
  people: Person[];
  inscriptions: Inscription[];
  inscriptionForms: InscriptionForm[];
  inscriptionRequests: InscriptionRequest[];
  inscriptionPurchases: InscriptionPurchase[];
  products: Product[];
}

/**
 * Call it once for each set of records: the ids are fixed or counted from a fixed start, so a
 * second call on the same arrays would add them again.
 */
export function createRequests(today: Date, records: Records) {
  addRegistrations(today, records);
  addRequests(today, records);
  const inscriptionMails: RegistrationMail[] = [
    {
      id: '1',
      clubId: '1',
      subject: 'Bienvenida al campus',
      message: 'Os esperamos el lunes a las 9:00 en el pabellón.\nTraed agua y crema solar.',
      actionUrl: 'http://localhost/es',
      actionTitle: 'Ver la web del club',
      inscriptionIds: [inscriptionIds.campus, inscriptionIds.bus],
    },
    {
      id: '2',
      clubId: '1',
      subject: 'Reunión de familias',
      message: 'La reunión de principio de temporada es el primer viernes.',
      actionUrl: '',
      actionTitle: '',
      inscriptionIds: [],
    },
  ];
  return { inscriptionMails };
}

/** Each registration is a copy of an older one, whose form it takes too. */
function addRegistrations(today: Date, { inscriptions, inscriptionForms, products }: Records): void {
  // Every added registration starts from this one, whatever form it takes; it has to be in the
  // list already.
  const blank = inscriptions.find(({ id }) => id === inscriptionIds.playerFile)!;
  // Only the form is chosen by `formId`. The deep copies keep nested objects from being shared
  // with the source rows, and `more` is spread last so that it can replace any field.
  const add = (id: string, title: string, formId: string, more: Partial<Inscription> = {}) => {
    inscriptions.push(structuredClone({ ...blank, id, title, description: '', ...more }));
    inscriptionForms.push(
      structuredClone({ ...inscriptionForms.find((form) => form.inscriptionId === formId)!, inscriptionId: id }),
    );
  };
  // Used on both sides of the link: the parent lists this child, and the child, added under the
  // same id, names its parent.
  const child = { id: officeIds.easterInsurance, title: 'Mutualidad de Semana Santa' };
  add(officeIds.league, 'Liga de otoño', inscriptionIds.campus, { sections: ['101', '102'] });
  add(officeIds.tournament, 'Trofeo de Navidad', inscriptionIds.openDay);
  add(officeIds.squad, 'Equipo de promoción', inscriptionIds.school, { forTeam: true });
  add(officeIds.census, 'Censo de jugadores', inscriptionIds.playerFile);
  add(officeIds.easter, 'Stage de Semana Santa', inscriptionIds.openDay, { childInscriptions: [child] });
  add(child.id, child.title, inscriptionIds.openDay, { parentInscriptions: [{ id: officeIds.easter }] });

  // 5 January of next year, so the dues are still to come. In 2030 this is 20310105, and the rule
  // below falls on 5 January, 5 February and 5 March.
  const start = `${today.getFullYear() + 1}0105`;
  const recurrence = {
    initDate: `${start.slice(0, 4)}-01-05`,
    rrule: `DTSTART:${start}T110000Z\nRRULE:FREQ=MONTHLY;INTERVAL=1;COUNT=3`,
  };
  // Values are in cents: 99 is 0.99. Whatever is given in `more` wins over the defaults.
  const pay = (value: number, more: Partial<PriceOption> = {}): PriceOption => ({
    ...{ value, recurrent: false, tax: taxIds.general, paymentMethods: ['CAS', 'TRA', 'DOM', 'STR'] },
    ...more,
  });
  /** A group, its only option and its only price share one id. */
  const group = (id: string, name: string, data: PriceOption[], title?: string): ProductGroup => ({
    id,
    name,
    mandatory: false,
    productGroupAttributes: [],
    productGroupSub: [
      {
        ...{ id, name: title ? { title } : '{}', stock: null, minBirthdate: null, maxBirthdate: null, gender: null },
        productGroupSubPrice: [{ id, data }],
      },
    ],
  });
  // The product id is a 7 before the registration id, so 1131 sells product 71131; addRequests
  // builds the same id for its purchases. The title is looked up, so the registration must have
  // been added first.
  const sell = (inscriptionId: string, ...productGroup: ProductGroup[]) =>
    products.push({
      ...{ id: `7${inscriptionId}`, clubId: '1', inscriptionId, savingId: savingIds.main, mandatory: false },
      ...{
        title: inscriptions.find(({ id }) => id === inscriptionId)!.title,
        productAdditional: [],
        productImg: [],
        productGroup,
      },
    });
  // The ids 7001 to 7006 are repeated as price ids in the purchases of addRequests.
  sell(
    officeIds.league,
    group('7001', 'Ficha', [pay(99)]),
    group('7002', 'Mutua', [pay(99)]),
    group('7003', 'Arbitraje', [pay(99)]),
    group('7004', 'Cuota', [pay(99, { name: 'Mensual', recurrent: true, recurrence })]),
    group('7005', 'Calendario', [pay(0)]),
    group('7006', 'Equipación', [pay(3000)]),
  );
  // One price of 7011 has two parts, 5.00 and 20.00, so a purchase of it names two payment
  // methods, one for each part in this order.
  sell(
    officeIds.census,
    group('7011', 'Licencia', [pay(500, { name: 'Señal' }), pay(2000, { name: 'Resto' })], 'Autonómica'),
    group('7012', 'Chándal', [pay(3500)]),
  );
  sell(officeIds.easter, group('7021', 'Cuatro días', [pay(8000)]));
  sell(child.id, group('7022', 'Póliza', [pay(500)]));
}

/**
 * Adds nine single requests and then one for each of up to 44 members of club 1, with a purchase
 * wherever prices are given.
 */
function addRequests(today: Date, { people, inscriptionRequests, inscriptionPurchases }: Records): void {
  const user = (name: string) => people.find(({ username }) => username === name)!;
  // Someone with an account, who is both the subject and the owner of the request.
  const applicant = ({ id: userId, firstName, lastName, secondSurname, email, birthdate, gender }: Person) => ({
    userId,
    ownerId: userId,
    userData: { firstName, lastName, secondSurname, email, birthdate, gender },
  });
  // Someone without an account: no user id is set, so the null that `add` fills in remains.
  const stranger = (firstName: string, lastName: string, birthdate: string) => ({
    userData: {
      firstName,
      lastName,
      secondSurname: 'Outeiro',
      birthdate,
      gender: 'female',
      email: `${firstName.toLowerCase()}@correo.example`,
    },
  });
  const newTutor = (firstName: string, birthdate: string, more: Tutor = {}): Tutor => ({
    ...stranger(firstName, 'Bouzas', birthdate),
    userClub: { phone1: '600112233' },
    userDocumentation: { identificationDocumentType: 'NIF', identificationDocument: '12345678Z' },
    ...more,
  });
  // One tutor of each kind: an existing account, a new person marked as owner, and a new person
  // who points to a minor. The loop at the end takes the first few, so the order matters.
  const tutors = [
    { userId: user('tut1').id },
    newTutor('Sabela', '1984-02-11', { owner: true }),
    newTutor('Herminia', '1956-07-30', { menorId: user('pla2').id }),
  ];

  let count = 0;
  const add = (
    inscriptionId: string,
    status: InscriptionRequest['status'],
    more: Pick<InscriptionRequest, 'userData'> & Partial<InscriptionRequest>,
    prices?: Record<string, PaymentMethodCode[]>,
  ) => {
    // The count goes up here, so the date below uses the new value: the first request is half an
    // hour old, the second two hours, the third four and a half. Higher ids are therefore older.
    const id = String(1401 + count++);
    // A free request has no purchase. Otherwise request 1401 gets purchase 91401.
    const purchaseId = prices ? `9${id}` : null;
    const productPrices = Object.entries(prices ?? {}).map(([priceId, paymentMethod]) => ({ priceId, paymentMethod }));
    if (purchaseId) inscriptionPurchases.push({ id: purchaseId, productId: `7${inscriptionId}`, productPrices });
    // Cloned because `order` and `tutors` go into several requests; without it, editing one would
    // change the others.
    inscriptionRequests.push(
      structuredClone({
        ...{ id, inscriptionId, status, purchaseId, userId: null, forTeam: inscriptionId === officeIds.squad },
        createdAt: new Date(today.getTime() - count * count * 1_800_000).toISOString(),
        inscriptionRelation: `order-${id}`,
        inscriptionRelationIdentifier: id,
        data: { UserClub: { phone1: `6001${id}0` } },
        playerData: {},
        auxForm: inscriptionId === officeIds.league ? { Camiseta: { '1101__1__Talla': 2 } } : {},
        tutorData: [],
        inscriptionRequestCheckForm: [{ inscriptionCheckFormId: '1', checked: true }],
        ...more,
      }),
    );
  };

  const { league, tournament, squad, census } = officeIds;
  const fees: Record<string, PaymentMethodCode[]> = { 7001: ['CAS'], 7002: ['CAS'], 7003: ['CAS'] };
  add(
    league,
    2,
    { ...stranger('Iria', 'Bouzas', user('pla2').birthdate!), tutorData: tutors },
    { ...fees, 7005: ['CAS'] },
  );
  // The shared relation replaces the default one made from each id, which joins the next three
  // requests into one order.
  const order = { ...applicant(user('fan1')), inscriptionRelation: 'order-of-three' };
  add(league, 2, order, { 7004: ['TRA'], 7006: ['TRA'] });
  add(tournament, 2, order);
  add(census, 5, order, { 7011: ['TRA', 'DOM'], 7012: ['CAS'] });
  // `more` replaces `data` as a whole, so the phone has to be given again beside the payment
  // details.
  const refusedCard = { UserClub: { phone1: '600990341' }, UserPaymentInfo: { id: 'pm_visa_0341_seed' } };
  add(league, 2, { ...stranger('Antela', 'Rial', '1999-03-14'), data: refusedCard }, { 7006: ['STR'] });
  add(squad, 2, stranger('Xiana', 'Mosquera', '2001-09-02'));
  // The player pla1 is in team 11 already.
  add(squad, 4, applicant(user('pla1')));
  add(squad, 4, applicant(user('mem1')));
  // The product no longer has this price.
  add(league, 5, applicant(user('mem1')), { 7099: ['CAS'] });

  // `place` runs from 0 to 43 at most, which keeps the number added to the phone below at two
  // digits.
  for (const [place, person] of membersOfClub(people, '1')
    .filter(({ type }) => type === 'NOR')
    .slice(-44)
    .entries()) {
    const answers = {
      data: {
        User: { gender: person.gender },
        UserClub: {
          phone1: `6110000${10 + place}`,
          school: 'CEIP do Faro',
          userPhoto: '0a1b2c3d-1006-4000-8000-000000000000.jpg;image.jpeg',
        },
        UserDataSeason: { equipment: { sizeShirt: ['S', 'M', 'L'][place % 3] } },
      },
      playerData: { Info: { dorsalSuggested: [{ number: place + 4 }] } },
      auxForm: {
        Entrenamientos: {
          '1119__3__Días disponibles': [2, 0],
          '1119__4__Mano dominante': place % 2,
          '1119__9__Tiempo en 1.000 m': 245_000,
        },
      },
    };
    // Both parts of 7011 are paid the same way. Places 0, 4, 8 and so on buy 7012 as well; for the
    // others the spread of false adds nothing.
    const prices: Record<string, PaymentMethodCode[]> = {
      7011: ['TRA', 'TRA'],
      ...(place % 4 === 0 && { 7012: ['CAS'] }),
    };
    // Places run through none, one, two and three tutors in turn, so those who buy 7012 are the
    // ones without tutors.
    add(census, 5, { ...applicant(person), ...answers, tutorData: tutors.slice(0, place % 4) }, prices);
  }
}
