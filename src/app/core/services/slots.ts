/** Returns a copy of a holder's slots with one replaced. A negative position is no slot and changes nothing. */
export function withItem<T>(list: readonly T[], pos: number, item: T): T[] {
  const copy = [...list];
  if (pos >= 0) copy[pos] = item;
  return copy;
}

/** Returns a copy without one slot. Slots that were never filled keep their place. */
export function withoutItem<T>(list: readonly T[], pos: number): T[] {
  // Spreading fills the holes, which `filter` would skip.
  return [...list].filter((_, index) => index !== pos);
}
