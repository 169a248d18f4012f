import { platformDayOf } from '@core/days/dates';
import type { Day, Id, InscriptionRecord, Instant } from '@core/records';

/** What the lists of child registrations need of a registration. */
export type RegistrationName = { id: Id; title: string };

type RequestCounts = Partial<
  Pick<InscriptionRecord, 'pendingRequest' | 'validatedRequest' | 'rejectedRequest' | 'inscriptionRequestCount'>
>;

/** One request in any state, even a rejected one, is enough to freeze the form of a registration. */
export function hasRequests(counts: RequestCounts): boolean {
  const { pendingRequest, validatedRequest, rejectedRequest, inscriptionRequestCount } = counts;
  return [pendingRequest, validatedRequest, rejectedRequest, inscriptionRequestCount].some((n) => Number(n) > 0);
}

/** Reads the first or last day of a registration. It is the club's day, whatever the zone of the browser. */
export function storedDay(value: Day | Instant | null | undefined): Day | null {
  if (!value) return null;
  return value.includes('T') ? platformDayOf(value) : value;
}
