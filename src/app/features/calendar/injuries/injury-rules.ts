import type { Injector } from '@angular/core';
import { dayOf } from '@core/days/dates';
import type { Day, Id, InjuryRecord, InjuryTreatmentRecord, Instant } from '@core/records';
import { staffRoles } from '@core/rights';
import { outcomeFor } from '@shared/feedback/outcome-for';

export interface Saved<Data> {
  success: true;
  data: Data;
}

export type InjuryStatus = 'injured' | 'medical' | 'recovered';

export const maxImages = 30;

/** The list shows whether an injury or a treatment was stored although the response got lost. */
export const creationErrors = (injector: Injector) => ({
  unanswered: outcomeFor(injector, '/admin/injuries/list', staffRoles),
});

export const choicesOf = (...values: string[]) => values.map((id) => ({ id, name: `module.injuries.${id}` }));
export const severities = choicesOf('mild', 'moderate', 'severe');
export const causes = choicesOf('contact', 'contactless');

/** A discharge counts once its date has passed, and the one for sport outranks the medical one. */
export function statusOf(
  injury: Pick<InjuryRecord, 'sportDischargeDate' | 'medicalDischargeDate'>,
  now = Date.now(),
): InjuryStatus {
  const hasPassed = (date: Instant | null) => !!date && Date.parse(date) < now;
  if (hasPassed(injury.sportDischargeDate)) return 'recovered';
  return hasPassed(injury.medicalDischargeDate) ? 'medical' : 'injured';
}

/** Days are stored as midnight UTC. Older records hold the local time at which the day was picked. */
export function storedDay(date: Instant | null | undefined): Day | null {
  if (!date) return null;
  return Date.parse(date) % 86_400_000 === 0 ? new Date(date).toISOString().slice(0, 10) : dayOf(date);
}

/** Returns the instant to send for a day. One that the user left alone goes back as it came. */
export function sentDate(day: Day | null, received?: Instant | null): Instant | null {
  if (!day) return null;
  return received && storedDay(received) === day ? received : `${day}T00:00:00.000Z`;
}

/** Puts a record in the place of the one with its id, or else at the end. */
export const withSaved = <Item extends { id: Id }>(list: readonly Item[], saved: Item): Item[] =>
  list.some(({ id }) => id === saved.id) ? list.map((item) => (item.id === saved.id ? saved : item)) : [...list, saved];

/** Returns what the dialog shows of an injury. */
export function valuesOf(injury: InjuryRecord) {
  const { userId, medicalManagerId, title, description, injuryAs, severity, instant, healthcareId } = injury;
  const idsOf = (terms?: { id: Id }[]) => (terms ?? []).map(({ id }) => id);
  return {
    ...{ userId, medicalManagerId, title, description, injuryAs, severity, instant, healthcareId },
    injuryDate: storedDay(injury.injuryDate),
    estimatedDischargeDate: storedDay(injury.estimatedDischargeDate),
    medicalDischargeDate: storedDay(injury.medicalDischargeDate),
    sportDischargeDate: storedDay(injury.sportDischargeDate),
    bodyPart: idsOf(injury.injuryBodypart),
    type: idsOf(injury.injuryType),
  };
}

export const treatmentsOf = ({ injuryTreatment, injuryTreatmentOne }: InjuryRecord): InjuryTreatmentRecord[] =>
  injuryTreatment ?? (injuryTreatmentOne ? [injuryTreatmentOne] : []);
