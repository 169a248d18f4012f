/**
 * Returns the paths of all members that differ in meaning between two states of the demo's records: what is empty or off
 * means the same as what is missing.
 */
export function changedMembers(before: unknown, after: unknown, path = ''): string[] {
  const [one, other] = [membersOf(before), membersOf(after)];
  if ([before, after].some(isPlainList) || (!one && !other))
    return meaningOf(before) === meaningOf(after) ? [] : [path];
  const changed = Object.keys({ ...one, ...other }).flatMap((name) =>
    changedMembers(one?.[name], other?.[name], path ? `${path}.${name}` : name),
  );
  // A record that is new or gone counts as one change.
  return one && other ? changed : changed.slice(0, 1).map(() => path);
}

/** A list of plain values, such as ids, counts as one value, also if it was empty or is now. */
const isPlainList = (value: unknown) => Array.isArray(value) && value.some((entry) => typeof entry !== 'object');

/** The records of a list go by their ids, since they may change places. */
function membersOf(value: unknown): Record<string, unknown> | undefined {
  if (typeof value !== 'object' || value === null) return undefined;
  if (!Array.isArray(value)) return value as Record<string, unknown>;
  if (isPlainList(value)) return undefined;
  return Object.fromEntries(value.map((entry, place) => [entry?.id ?? place, entry]));
}

const meaningOf = (value: unknown) => String(value || '').trim();
