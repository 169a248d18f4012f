/*
 * Creates, validates and exports a club's money movements. A draft, repeated for each day of a
 * recurrence rule if there is one, becomes full movements that must pass checked before they enter
 * the store; status changes go through the same check. For tables, movementRows joins each
 * movement with its people, team, parent and other related records and flattens them into one
 * level of prefixed columns.
 */
import rrule from 'rrule';
import type { TransactionRow } from '../../src/app/core/records/accounting.ts';
import { findOr404, nextId } from '../core/records.ts';
import { Refusal } from '../core/refusal.ts';
import { db } from '../core/store.ts';
import type { DemoClub, Person } from '../core/store.ts';
import { blankMovement, dayStamp, stampOfToday } from '../data/movements.ts';
import type { Movement, MovementDraft } from '../data/movements.ts';
import { clubPart } from '../data/people.ts';
import { findSaving } from './accounting.ts';

/**
 * The most movements that one recurrence rule may create.
 */
const longestSeries = 400;

/** Returns a club's movements, the latest entry first. */
export const movementsOf = (clubId: string): Movement[] =>
  db.movements.filter((movement) => movement.clubId === clubId).reverse();

/**
 * The club is part of the match, so an id that belongs to another club is treated like one that
 * doesn't exist.
 */
export const findMovement = (clubId: string, id: string | undefined): Movement =>
  findOr404(db.movements, (movement) => movement.id === id && movement.clubId === clubId, 'ETRANSACTIONNOTEXISTS');

/** Stores one movement, or with a `recurrence` rule one for each of its days, and returns them. */
export function addMovements(club: DemoClub, draft: MovementDraft, recurrence?: string | null): Movement[] {
  // Read once, because the new movements are not in the store while they are being built. If the
  // next id is 50, three days get 50, 51 and 52.
  const firstId = Number(nextId(db.movements));
  const created = (recurrence ? daysOf(recurrence) : [draft.date]).map((date, index) =>
    checked(blankMovement(String(firstId + index), club.id, { ...draft, date })),
  );
  // Stored only after every movement has passed the check, so a refusal leaves no partial series
  // behind.
  db.movements.push(...created);
  return created;
}

export function daysOf(recurrence: string): string[] {
  let days: Date[] = [];
  try {
    const options = rrule.RRule.parseString(recurrence.trim());
    // The callback ends the listing once it returns false, which also stops rules without an end.
    // It lets through indexes 0 to 400, so a series that is too long yields 401 days and is
    // refused below instead of being cut short. A rule without a start is not expanded, since the
    // library would count from the current time.
    if (options.dtstart) days = new rrule.RRule(options).all((_, index) => index <= longestSeries);
  } catch {
    // An unreadable rule has no days, which is refused below.
  }
  if (!days.length || days.length > longestSeries) throw new Refusal(400, 'EINVALIDRECURRENCE');
  return days.map(dayStamp);
}

/** Refuses an incomplete movement. Returns it with its dates as stored: only a paid one has a payment date. */
export function checked(movement: Movement): Movement {
  const { concept, value, date, paymentDate, paymentStatus } = movement;
  const isDate = (text: unknown) => typeof text === 'string' && !Number.isNaN(Date.parse(text));
  // The value must be a whole number other than zero; negative values pass.
  if (!concept || !Number.isSafeInteger(value) || !value || !isDate(date) || (paymentDate && !isDate(paymentDate))) {
    throw new Refusal(400, 'EINVALIDTRANSACTION');
  }
  // The result is not used: the call is here so that an unknown saving can stop the movement.
  findSaving(movement.clubId, movement.savingId);
  // A paid movement without a payment date counts as paid today. In any other status the date is
  // dropped, even if one was sent.
  const paidOn = paymentDate ? dayStamp(paymentDate) : stampOfToday();
  return { ...movement, date: dayStamp(date), paymentDate: paymentStatus === 'PAID' ? paidOn : null };
}

export function setStatus(movement: Movement, paymentStatus: Movement['paymentStatus']): void {
  // The check runs on a copy, so a refused change leaves the stored movement as it was. Leaving
  // PAID clears the payment date, and paying again later sets it to today.
  Object.assign(movement, checked({ ...movement, paymentStatus }));
}

export function movementRecord(movement: Movement) {
  // These fields are kept out of the plain record; movementRows exposes what it needs of them
  // under other column names.
  const { clubId: _club, taxId: _tax, parentId: _parent, stripe: _stripe, redsys: _redsys, ...record } = movement;
  return record;
}

/**
 * The key type admits null so that optional references can be looked up directly; a null one
 * simply finds nothing.
 */
const byId = <T extends { id: string }>(records: T[]) =>
  new Map<string | null, T>(records.map((record) => [record.id, record]));

/**
 * Missing values become null, so a row has the same columns whether or not the related record
 * exists: a name of 'A' under 'team' gives team_name: 'A'.
 */
const prefixed = (prefix: string, fields: object) =>
  Object.fromEntries(Object.entries(fields).map(([name, value]) => [`${prefix}_${name}`, value ?? null]));

const related = (movement: Movement | undefined) => {
  const { id, date, value, concept, description, paymentStatus } = movement ?? ({} as Movement);
  return { id, date, value, concept, description, paymentStatus };
};

/** Returns a function that remembers its result for each argument. */
function remembering<Key, Value>(compute: (key: Key) => Value): (key: Key) => Value {
  // A result of null or undefined is not recognised as known and is computed again on the next
  // call.
  const known = new Map<Key, Value>();
  return (key) => known.get(key) ?? known.set(key, compute(key)).get(key)!;
}

/** Flattens movements into table rows. The related records are indexed once, since a club may have many thousands. */
export function movementRows(club: DemoClub, movements: Movement[]): TransactionRow[] {
  const [people, teams, seasons, sections] = [db.people, db.teams, db.seasons, club.record.section] as const;
  const [person, team, season, section] = [byId(people), byId(teams), byId(seasons), byId(sections)];
  const [saving, category, tax] = [byId(db.savings), byId(db.accountingCategories), byId(db.taxes)];
  const movementWith = byId(db.movements);
  // Grouped from the whole store, not from the movements passed in, so a filtered table still
  // shows all children of a row.
  const children = Map.groupBy(db.movements, ({ parentId }) => parentId);

  const party = (found: Person | undefined) => {
    const { id, username, firstName, lastName, secondSurname, email } = found ?? ({} as Person);
    const more = { phone1: found && clubPart(found, club.id).phone1, userType: found && { type: found.type } };
    return { id, username, firstName, lastName, secondSurname, email, ...more };
  };
  const holder = remembering((id: string | null) => prefixed('user', party(person.get(id))));
  const payer = remembering((id: string | null) => prefixed('payUser', party(person.get(id))));
  const parent = remembering((id: string | null) => prefixed('parentTransaction', related(movementWith.get(id))));
  const teamNames = remembering((id: string | null) => {
    const { name, editableName, febName } = team.get(id) ?? {};
    return prefixed('team', { name, editableName, febName, finalName: editableName || name });
  });
  const requestOf = remembering((purchaseId: string) => {
    const request = db.inscriptionRequests.find((entry) => entry.purchaseId === purchaseId);
    const form = db.inscriptions.find(({ id }) => id === request?.inscriptionId);
    return request && form ? { id: request.id, inscription: { id: form.id, title: form.title } } : null;
  });

  // The columns are assigned onto the new object from movementRecord, so the stored movement is
  // not changed.
  return movements.map((movement) =>
    Object.assign(
      movementRecord(movement),
      ...[holder(movement.userId), payer(movement.payUserId), parent(movement.parentId), teamNames(movement.teamId)],
      {
        sportSection_name: section.get(movement.sectionId)?.name ?? null,
        savings_name: saving.get(movement.savingId)?.name ?? null,
        season_title: season.get(movement.seasonId)?.title ?? null,
        accountingCategory_name: category.get(movement.categoryId)?.name ?? null,
        taxValue: tax.get(movement.taxId)?.percent.toFixed(2) ?? null,
        taxName: tax.get(movement.taxId)?.title ?? null,
        extraInfo_stripe: movement.stripe,
        extraInfo_redsys: movement.redsys,
        purchase_id: movement.purchaseId,
        purchase_inscriptionRequest: movement.purchaseId && requestOf(movement.purchaseId),
        childrenTransactions: children.get(movement.id)?.map(related) ?? [],
      },
    ),
  );
}
