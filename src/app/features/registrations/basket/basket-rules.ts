import type { Id, InscriptionRecord, OptionalGroup } from '@core/records';
import { isOpen } from '../eligibility/opening-days';

export interface TitledInscription {
  id: Id;
  title: string;
}

/** The options chosen in one group. */
export interface BasketGroup {
  /** Tells the group from those of other registrations, which may have the same titles. */
  key: string;
  title: string;
  inscriptions: readonly TitledInscription[];
}

type Parent = TitledInscription & Partial<Pick<InscriptionRecord, 'childInscriptions' | 'childInscriptionsGroups'>>;
type Bounds = Partial<Pick<OptionalGroup, 'min' | 'max'>>;

/** An optional group with the options that can be shown. */
export interface OfferedGroup extends Pick<OptionalGroup, 'title' | 'description' | 'min' | 'max'> {
  key: string;
  /** The title of its registration, on that registration's first group. */
  heading?: string;
  inscriptions: InscriptionRecord[];
}

/** Lists each registration with its mandatory children, then the chosen options; each once, at its first place. */
export function coveredBy(held: readonly Parent[], options: readonly TitledInscription[] = []): TitledInscription[] {
  const all = [...held.flatMap((inscription) => [inscription, ...(inscription.childInscriptions ?? [])]), ...options];
  return all
    .map(({ id, title }) => ({ id: String(id), title }))
    .filter(({ id }, position, list) => list.findIndex((other) => other.id === id) === position);
}

const idsIn = ({ childInscriptionsOptional: options }: OptionalGroup): Id[] => (options ?? []).map(({ id }) => id);

export function optionIdsOf(held: readonly Parent[]): Id[] {
  const groups = held.flatMap(({ childInscriptionsGroups }) => childInscriptionsGroups ?? []);
  return [...new Set(groups.flatMap(idsIn))];
}

/** Returns the records with these ids, in their order. */
export function inOrderOf<T extends { id: Id }>(ids: readonly Id[], records: readonly T[]): T[] {
  return ids.flatMap((id) => records.find((record) => record.id === id) ?? []);
}

/** A group whose options have all vanished is dropped, because its minimum could never be met. */
export function offeredGroups(held: readonly Parent[], options: readonly InscriptionRecord[]): OfferedGroup[] {
  return held.flatMap(({ id, title: heading, childInscriptionsGroups }) =>
    (childInscriptionsGroups ?? [])
      .map((group) => ({ ...group, key: `${id}/${group.id}`, inscriptions: inOrderOf(idsIn(group), options) }))
      .filter(({ inscriptions }) => inscriptions.length)
      .map((group, position) => (position ? group : { ...group, heading })),
  );
}

/** Returns the catalogue key that states a group's bounds, or "". 0 is a bound like any other. */
export function boundKey({ min = null, max = null }: Bounds): string {
  if (max === null) return min === null ? '' : 'module.registrations.choose_min';
  if (min === null) return 'module.registrations.choose_max';
  return min === max ? 'module.registrations.choose_exact' : 'module.registrations.choose_between';
}

export function meetsBounds({ min, max }: Bounds, count: number): boolean {
  return count >= (min ?? 0) && count <= (max ?? Infinity);
}

/** Whether an option can be added to those already chosen in its group. */
export function canAdd(
  option: Pick<InscriptionRecord, 'notStock' | 'initialDate' | 'finalDate'>,
  { max }: Bounds,
  count: number,
): boolean {
  return !option.notStock && isOpen(option) && count < (max ?? Infinity);
}
