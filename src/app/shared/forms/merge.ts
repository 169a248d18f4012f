import { changedFields, isSame } from './changes';

/** A field that the user and somebody else have changed to different values. */
export interface Clash {
  /** The field's name, after that of the list if it belongs to one of its entries, as in "prices.amount". */
  readonly field: string;
  /** The id of that entry, and its title or name. */
  readonly id?: unknown;
  readonly entry?: string;
  /** Both values. One of them is `removed` if one person has changed an entry that the other has removed. */
  readonly theirs: unknown;
  readonly own: unknown;
}

export const removed = Symbol('removed');

/** What the record held when it was read, what the form then showed, what it shows now, and what the record holds now. */
type Versions<Values> = Record<'stored' | 'shown' | 'typed' | 'present', Values>;
type Entry = { id: unknown; title?: string; name?: string };

type Decide = (clash: Clash) => unknown;

const hasId = (entry: unknown): entry is Entry => !!entry && typeof entry === 'object' && 'id' in entry;
const keyOf = (entry: unknown) => (hasId(entry) ? entry.id : JSON.stringify(entry));

/** Whose values count where two people have changed the same. */
export type Choice = 'own' | 'theirs';

/**
 * Returns the present record with what the user has changed, and where somebody else has changed the same. In a list, each
 * entry counts for itself. An entry is known by its id, which is null for a new one, or else by its value.
 */
export function merge<Values extends object>(
  versions: Versions<Values>,
  choice: Choice = 'own',
): { values: Values; clashes: Clash[] } {
  const clashes: Clash[] = [];
  const decide = (clash: Clash) => {
    clashes.push(clash);
    return clash[choice];
  };
  return { values: mergeFields(versions, decide, {}), clashes };
}

/** Returns a list as it is now with what the user has changed in it, which counts without a question. */
export const mergeList = <Entry>(before: Entry[], typed: Entry[], present: Entry[]): Entry[] =>
  merge({
    stored: { list: before },
    shown: { list: before },
    typed: { list: typed },
    present: { list: present },
  }).values.list;

function mergeFields<Values extends object>(
  { stored, shown, typed, present }: Versions<Values>,
  decide: Decide,
  list: Partial<Pick<Clash, 'field' | 'id' | 'entry'>>,
): Values {
  const names = Object.keys(changedFields(shown, typed)) as (keyof Values & string)[];
  const changes = names.map((name) => {
    const versions = { stored: stored[name], shown: shown[name], typed: typed[name], present: present[name] };
    const field = list.field ? `${list.field}.${name}` : name;
    if (isListed(versions)) return [name, mergeEntries(versions, decide, field)];
    const { present: theirs, typed: own } = versions;
    const isClash = !isSame(versions.stored, theirs) && !isSame(own, theirs);
    return [name, isClash ? decide({ ...list, field, theirs, own }) : own];
  });
  return { ...typed, ...present, ...Object.fromEntries(changes) };
}

const emptied = (entry: Entry) =>
  Object.fromEntries(
    Object.entries(entry).map(([name, value]) => [name, Array.isArray(value) ? [] : null]),
  ) as unknown as Entry;

const isListed = (versions: Versions<unknown>): versions is Versions<unknown[]> =>
  Object.values(versions).every(Array.isArray);

/**
 * Who types on while a new entry is being saved has it in the form without an id, and the record already holds it under one.
 * Without that id, it would be added once more.
 */
function withNewIds({ stored, shown, typed }: Versions<unknown[]>): Pick<Versions<unknown[]>, 'shown' | 'typed'> {
  const known = new Set(shown.map(keyOf));
  const added = stored.map(keyOf).filter((key) => !known.has(key));
  const identified = (list: unknown[]) => {
    const ids = added.values();
    return list.map((entry) => (keyOf(entry) === null ? { ...(entry as Entry), id: ids.next().value ?? null } : entry));
  };
  return { shown: identified(shown), typed: identified(typed) };
}

function mergeEntries(versions: Versions<unknown[]>, decide: Decide, field: string): unknown[] {
  const byKey = (list: unknown[]) =>
    new Map(list.filter((entry) => keyOf(entry) !== null).map((entry) => [keyOf(entry), entry]));
  const entries = withNewIds(versions);
  const [stored, shown, typed, present] = [versions.stored, entries.shown, entries.typed, versions.present].map(byKey);
  const own = entries.typed.map((entry) => {
    const key = keyOf(entry);
    const [before, drawn, now] = [stored.get(key), shown.get(key), present.get(key)];
    if (!shown.has(key) && !hasId(now)) return entry;
    if (!hasId(entry)) return present.has(key) ? entry : removed;
    if (!hasId(now)) {
      if (isSame(drawn, entry)) return removed;
      // Whoever keeps it although somebody else has removed it has to be asked only once.
      return before ? decide({ field, id: key, theirs: removed, own: entry }) : entry;
    }
    // Two people may have added the same, such as a section of the same title.
    const known = (entry: unknown) => (hasId(entry) ? entry : emptied(now));
    const list = { field, id: key, entry: now.title ?? now.name };
    return mergeFields({ stored: known(before), shown: known(drawn), typed: entry, present: now }, decide, list);
  });
  const others = [...present].map(([key, entry]) => {
    if (typed.has(key)) return removed;
    if (!shown.has(key)) return entry;
    return isSame(stored.get(key), entry) ? removed : decide({ field, id: key, theirs: entry, own: removed });
  });
  return [...own, ...others].filter((entry) => entry !== removed);
}
