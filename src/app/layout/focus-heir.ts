/** An element that had the focus, and where it stood. */
export interface Place {
  element: HTMLElement;
  /** What lay around it within `main`, innermost first, and how many controls stood there before it. */
  around: { node: Element; before: number }[];
  /** Its row in a table, and all later ones. */
  rows: Element[];
}

export const controls = 'a[href], button:enabled, input:enabled, select:enabled, textarea:enabled, [tabindex="0"]';

export function placeOf(element: HTMLElement): Place {
  const around: Place['around'] = [];
  for (let node = element.parentElement; node && node.id !== 'main-content'; node = node.parentElement) {
    around.push({ node, before: [...node.querySelectorAll(controls)].indexOf(element) });
  }
  const rows = [...(element.closest('tbody')?.children ?? [])];
  return { element, around, rows: rows.slice(rows.findIndex((row) => row.contains(element))) };
}

/**
 * Returns what takes the focus of a removed element: what stands at its place in the next row, or else within the nearest
 * element that is left. Nothing does while that element is empty, as during a load.
 */
export function heirOf({ element, around, rows }: Place): HTMLElement | undefined {
  if (element.isConnected) return element;
  const row = rows.find((one) => one.isConnected && controlsIn(one).length > 0);
  const place = around.find(({ node }) => (row ? node === rows[0] : node.isConnected));
  if (!place) return undefined;
  const left = controlsIn(row ?? place.node);
  return left[place.before] ?? left.at(-1);
}

/** Returns the controls that can take the focus, the element itself included. */
export function controlsIn(element: Element): HTMLElement[] {
  const found = [...element.querySelectorAll<HTMLElement>(controls)];
  if (element.matches(controls)) found.unshift(element as HTMLElement);
  return found.filter((control) => control.checkVisibility({ visibilityProperty: true }));
}
