/*
 * Writes the accounts of club 1: monthly fees and costs for two seasons, the remittances that
 * collect fees, and recent movements that show many payment methods and states. In
 * createMovements, `add` completes and numbers each movement, `remit` does so for remittances, and
 * `fees` adds one movement for each player. Ids come from the length of the lists, so a call
 * placed earlier renumbers what follows. The function also changes its input: it withdraws one
 * bank mandate and may give a sign-up request a purchase id.
 */
import type {
  CardGatewayResult,
  CardProcessorResult,
  SepaRequest,
  TransactionRecord,
} from '../../src/app/core/records/accounting.ts';
import { apiAddress } from '../settings.ts';
import { categoryIds, partyIds, savingIds, taxIds } from './accounting.ts';
import type { BankAccount } from './accounting.ts';
import { seasonIds } from './clubs.ts';
import type { Season } from './clubs.ts';
import type { Person, Squad } from './people.ts';

export interface Movement extends TransactionRecord {
  clubId: string;
  /**
   * Shared with the sign-up request that the movement pays for, where there is one.
   */
  purchaseId: string | null;
  taxId: string | null;
  /** The movement of which this one is a copy. */
  parentId: string | null;
  paymentOrderId: string | null;
  stripe: CardProcessorResult | null;
  redsys: CardGatewayResult | null;
}

export type Remittance = SepaRequest & { id: string; clubId: string; createdAt: string };

/** Writes the UTC day of a date as the platform answers it. */
export const dayStamp = (date: Date | string): string =>
  `${new Date(date).toISOString().slice(0, 10)}T00:00:00.000+00:00`;

/** Returns the stamp of the platform's calendar day, some days from `now`. */
export const stampOfToday = (now = new Date(), days = 0): string =>
  dayStamp(new Date(Date.UTC(now.getFullYear(), now.getMonth(), now.getDate() + days)));

/**
 * These four fields have no sensible default, so each draft must give them. The rest may be left
 * out.
 */
export type MovementDraft = Pick<Movement, 'concept' | 'value' | 'date' | 'savingId'> & Partial<Movement>;

/**
 * The draft replaces the defaults, but `id` and `clubId` follow it, so a draft cannot change them.
 */
export const blankMovement = (id: string, clubId: string, draft: MovementDraft): Movement => ({
  ...{ paymentStatus: 'PENDING', paymentMethod: 'CAS', paymentDate: null, seasonId: seasonIds.running },
  ...{ sectionId: null, teamId: null, categoryId: null, userId: null, payUserId: null, billId: null, sepaId: null },
  ...{ purchaseId: null, taxId: null, parentId: null, paymentOrderId: null, stripe: null, redsys: null },
  description: '',
  ...draft,
  id,
  clubId,
});

interface Records {
  people: Person[];
  squads: Record<string, Squad>;
  seasons: Season[];
  bankAccounts: BankAccount[];
  inscriptionRequests: { id: string; status: number; userId: string | null; purchaseId: string | null }[];
}

/**
 * `savingId` may be missing because `add` fills in the main account. An entry that still carries
 * one through a spread keeps it.
 */
type Entry = Omit<MovementDraft, 'savingId'>;

/**
 * Reads in UTC, as the stamps are written in UTC.
 */
const monthName = new Intl.DateTimeFormat('es', { month: 'long', timeZone: 'UTC' });

/** Returns the fifth of each month of a season, up to a day. */
function monthsOf({ start, end }: Season, until: string): string[] {
  const months: string[] = [];
  const day = new Date(`${start.slice(0, 8)}05`);
  // ISO texts of the same form sort by time, so they can be compared as strings. The season's end
  // is excluded and `until` is included. The fifth exists in every month, so moving on by a month
  // never skips one, and December rolls into the next year.
  for (; day.toISOString() < end && dayStamp(day) <= until; day.setUTCMonth(day.getUTCMonth() + 1)) {
    months.push(dayStamp(day));
  }
  return months;
}

/** The books of club 1. The other clubs have no movements. Ids follow the order of entry. */
export function createMovements(today: Date, records: Records) {
  const { people, squads, seasons, bankAccounts, inscriptionRequests } = records;
  const movements: Movement[] = [];
  const remittances: Remittance[] = [];
  // Days before the start of the month roll back correctly: 19 days before the 5th is day -14,
  // which Date.UTC places in the month before.
  const daysAgo = (days: number) => stampOfToday(today, -days);
  const idOf = (username: string) => people.find((person) => person.username === username)!.id;
  // The payer is the person who supervises the user, or the user when nobody does.
  const paidBy = (userId: string) => ({
    userId,
    payUserId: people.find(({ supervised }) => supervised.includes(userId))?.id ?? userId,
  });
  const add = (entry: Entry): Movement => {
    const given = { savingId: savingIds.main, sectionId: '101', paymentStatus: 'PAID' as const, ...entry };
    // Only a paid movement gets a payment date, the day of the movement itself. An entry can still
    // give another, because `given` is spread after it.
    const paymentDate = given.paymentStatus === 'PAID' ? given.date : null;
    movements.push(blankMovement(String(movements.length + 1), '1', { paymentDate, ...given }));
    return movements.at(-1)!;
  };
  const remit = (name: string, date: string): string => {
    const id = String(remittances.length + 1);
    // Counts back 63 hours from the payment day or from today, whichever is earlier, so a
    // remittance for next week is not created in the future.
    const createdAt = new Date(Math.min(Date.parse(date), today.getTime()) - 63 * 3_600_000).toISOString();
    // Keeps the year and month of the date and sets day 01, so the period runs from the first of
    // the month to the payment day.
    const period = { startDate: `${date.slice(0, 8)}01T00:00:00.000+00:00`, endDate: date, payDate: date };
    remittances.push({ id, clubId: '1', name, savingId: savingIds.main, createdAt, ...period });
    return id;
  };
  // The result follows the order of `players`, which lets a caller pick one fee by position.
  // `entry` comes last and can replace the method or the category.
  const fees = (players: string[], entry: Omit<Entry, 'value'>) =>
    players.map((id) =>
      add({ value: 3500, paymentMethod: 'DOM', categoryId: categoryIds.monthlyFees, ...paidBy(id), ...entry }),
    );

  const running = seasons.find(({ id }) => id === seasonIds.running)!;
  const cadets = squads['14'].players;

  // These fees wait for a remittance. One payer has no bank account and one has not signed the mandate.
  const [unsigned] = squads['13'].players.slice(-1);
  // Changes the shared bank account, so the payer of this player must have one.
  bankAccounts.find(({ userId }) => userId === paidBy(unsigned).payUserId)!.paperMandate = false;
  // The title begins with the year in which the season starts, and March falls in the year after.
  const march = dayStamp(`${Number(running.title.slice(0, 4)) + 1}-03-10`);
  fees([...cadets.slice(0, 4), unsigned, idOf('fan1')], {
    ...{ concept: 'Torneo de primavera', date: march, paymentStatus: 'PENDING', categoryId: categoryIds.otherFees },
  });

  for (const season of seasons.filter(({ id }) => id === seasonIds.last || id === seasonIds.running)) {
    const teamId = season === running ? '14' : '114';
    // Stopping 20 days ago leaves the latest weeks to the movements added further down, which are
    // 19 days old or less.
    for (const [index, date] of monthsOf(season, daysAgo(20)).entries()) {
      const month = monthName.format(new Date(date));
      const common = { date, seasonId: season.id, paymentMethod: 'TRA' as const };
      // Last season's fees have no remittance.
      const sepaId = season === running ? remit(`Cuotas de ${month}`, date) : null;
      const due = fees(cadets, { ...common, concept: `Cuota de ${month}`, paymentMethod: 'DOM', teamId, sepaId });
      // In the second month the third cadet's fee is returned. `add` has already set its payment
      // date, so that must be cleared as well.
      if (sepaId && index === 1) Object.assign(due[2], { paymentStatus: 'NOTPAID', paymentDate: null });
      add({
        ...{ ...common, concept: `Pabellón, ${month}`, value: -18_150, taxId: taxIds.general },
        ...{ categoryId: categoryIds.rent, userId: partyIds.townHall },
      });
      add({
        ...{ ...common, concept: `Autobús, ${month}`, value: -9_500 - index * 1_375, sectionId: '102' },
        ...{ categoryId: categoryIds.travel, userId: partyIds.coachHire },
      });
      // The remainder varies the takings within 12,040 and 21,039: for index 3, 11,310 leaves
      // 2,310, which makes 14,350.
      add({
        ...{ ...common, concept: `Caja del bar, ${month}`, value: 12_040 + ((index * 3_770) % 9_000) },
        ...{ paymentMethod: 'CAS', savingId: savingIds.bar },
      });
    }
  }

  const nextWeek = stampOfToday(today, 7);
  const sepaId = remit('Seguro deportivo', nextWeek);
  fees(cadets.slice(0, 5), { concept: 'Seguro deportivo', date: nextWeek, paymentStatus: 'PENDING', sepaId });
  // No movement refers to this remittance, so it stands for an empty one.
  remit('Remesa de prueba', daysAgo(40));

  // There may be no such request, and then this movement is left out and later ids move down by
  // one.
  const request = inscriptionRequests.find(({ status, userId }) => status === 5 && userId);
  if (request) {
    add({
      ...{ concept: 'Inscripción al campus', value: 8500, date: daysAgo(19), paymentMethod: 'TRA' },
      ...{ categoryId: categoryIds.registrations, purchaseId: (request.purchaseId ??= '8001') },
      ...paidBy(request.userId!),
    });
  }

  const player = { ...paidBy(idOf('pla1')), teamId: '11' };
  const member = paidBy(idOf('mem1'));
  // Kept in a variable because the second attempt, the first row below, names it as its parent.
  const returned = add({
    ...{ concept: 'Licencia federativa', value: 4200, date: daysAgo(18), ...player },
    ...{ paymentMethod: 'DOM', paymentStatus: 'NOTPAID', description: 'Recibo devuelto por el banco' },
  });
  const declined = { error: true, errorType: 'card_declined', message: 'Your card was declined.' };
  // Each row holds concept, value, method, state and perhaps more fields, which are spread last
  // and win. Negative values are money that leaves the club.
  const recent: [concept: string, value: number, Movement['paymentMethod'], Movement['paymentStatus'], object?][] = [
    ['Licencia federativa, segundo cobro', 4200, 'TRA', 'PAID', { ...player, parentId: returned.id }],
    ['Saldo de la cuenta antigua', 25_000, 'INT', 'PAID', { savingId: savingIds.old }],
    ['Traspaso al bar', -5000, 'INT', 'PENDING'],
    ['Abono de tribuna', 6000, 'GBT', 'PENDING', member],
    ['Cena de socios', 2800, 'GBT', 'PENDINGCONFIRM', member],
    ['Bufanda del club', 1200, 'GBT', 'CONFIRM', member],
    ['Cuota de socio', 9000, 'GBT', 'PAID', { ...member, categoryId: categoryIds.fees }],
    ['Entradas de la copa', 1600, 'RDS', 'PAID', { ...member, paymentOrderId: '0141A7', redsys: { order: '0141A7' } }],
    [
      'Sudadera',
      3200,
      'RDS',
      'ERRORPAID',
      { ...member, redsys: { order: '0141B2', error: true, errorType: 'DENIED' } },
    ],
    ['Mochila', 2400, 'RDS', 'PENDING', member],
    ['Tecnificación', 4500, 'STR', 'ERRORPAID', { ...player, stripe: declined }],
    ['Fisioterapia', 3000, 'STR', 'PENDING', player],
    ['Rifa de Navidad', 1000, 'CAS', 'VOIDED', player],
    ['Multa por retraso', 500, 'CAS', 'NOTPAID', { userId: player.userId }],
    ['Balones', -23_595, 'TRA', 'PENDING', { userId: partyIds.sportsShop, taxId: taxIds.general }],
    ['Arbitrajes', -7200, 'CAS', 'PAID', { categoryId: categoryIds.travel, teamId: '11' }],
    ['Redes de las canastas', -3890, 'CAS', 'NOTPAID', { categoryId: categoryIds.otherFacilities }],
    ['Subvención municipal', 150_000, 'TRA', 'PENDING', paidBy(partyIds.townHall)],
    [
      ...(['Valla publicitaria', 10_000, 'TRA', 'PAID'] as const),
      { ...paidBy(partyIds.bakery), taxId: taxIds.general, categoryId: categoryIds.sponsors },
    ],
    [
      ...(['Equipación de juego', 10_000, 'STR', 'PAID'] as const),
      { ...player, taxId: taxIds.general, purchaseId: '8002', stripe: { stripeRecipe: apiAddress('/assets/receipt') } },
    ],
  ];
  recent.forEach(([concept, value, paymentMethod, paymentStatus, more], index) => {
    // The rows run from oldest to newest: with 20 of them, the first is 16 days old and the last
    // is from yesterday.
    const date = daysAgo(Math.ceil((recent.length - index) * 0.8));
    add({ concept, value, paymentMethod, paymentStatus, date, ...more });
  });

  return { movements, remittances };
}
