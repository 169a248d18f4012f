/** An element, and the children that its parent had. */
interface Level {
  node: Element;
  siblings: readonly Element[];
}

/** An element that had the focus, and what stood around it then. */
export interface Place {
  element: HTMLElement;
  /** The label is read at once, because a removed field has lost it. */
  label: string;
  /** The element and its ancestors within `main`, innermost first. */
  levels: Level[];
}

export const controls = 'a[href], button:enabled, input:enabled, select:enabled, textarea:enabled, [tabindex="0"]';
/** Elements of these names are items of a list, as are others with a `data-id`. */
const items = /^(tr|li|article|fieldset|form|.+-.+)$/;

export function placeOf(element: HTMLElement): Place {
  const levels: Level[] = [];
  for (let node: Element = element; node.parentElement && node.id !== 'main-content'; node = node.parentElement) {
    levels.push({ node, siblings: [...node.parentElement.children] });
  }
  return { element, label: labelOf(element), levels };
}

/**
 * Returns what takes the focus of a removed element, if that has loaded already:
 *
 * - the same control of the next item of its list, or else of the previous one
 * - the heading of the content that replaces it, such as the next step of a dialog
 * - the latest place within the `row`s of a table, if the menu of selected rows has gone with the selection
 */
export function heirOf(place: Place, row: Place | null, main: Element | null): HTMLElement | undefined {
  const top = place.levels.findIndex(({ node }) => node.isConnected);
  const gone = place.levels.at(top < 0 ? -1 : top - 1)!;
  const parent = place.levels[top]?.node ?? main;
  const present = [...(parent?.children ?? [])];

  const item = nextItem(gone, present);
  if (item) return counterpartIn(item, place, gone.node);
  const added = present.filter((child) => !gone.siblings.includes(child));
  if (added.length) return startOf(added);
  if (!parent || parent === main) return undefined;
  const [neighbour] = neighboursOf(gone)
    .filter(({ isConnected }) => isConnected)
    .flatMap(controlsIn);
  const isNear = row?.levels.some(({ node }) => parent.contains(node));
  if (!row || (neighbour && !isNear)) return neighbour;
  return row.element.isConnected ? row.element : heirOf(row, null, main);
}

/** Returns the controls that can take the focus, the element itself included. */
export function controlsIn(element: Element): HTMLElement[] {
  const found = [...element.querySelectorAll<HTMLElement>(controls)];
  if (element.matches(controls)) found.unshift(element as HTMLElement);
  return found.filter((control) => control.checkVisibility({ visibilityProperty: true }));
}

const isAlike = (one: Element, other: Element) =>
  one.localName === other.localName && (items.test(one.localName) || !!(idOf(one) && idOf(other)));

/** A list that loads again draws new elements for the same records. */
const idOf = (item: Element) => (item as HTMLElement).dataset['id'];

const labelOf = (control: HTMLElement): string =>
  control.ariaLabel ?? ((control as Partial<HTMLInputElement>).labels?.[0] ?? control).textContent.trim();

/** Returns what stood after an element, and then what stood before it, the nearest first. */
function neighboursOf({ node, siblings }: Level): Element[] {
  const position = siblings.indexOf(node);
  return [...siblings.slice(position + 1), ...siblings.slice(0, position).toReversed()];
}

/** Returns the item that is read on from: the same one, drawn anew, or else the next or the previous one. */
function nextItem(gone: Level, present: readonly Element[]): Element | undefined {
  const { node, siblings } = gone;
  const isPeer = (other: Element) => isAlike(other, node) && controlsIn(other).length > 0;
  const successorOf = (item: Element) =>
    item.isConnected ? item : present.find((other) => !!idOf(other) && idOf(other) === idOf(item));
  const known = [node, ...neighboursOf(gone)].map(successorOf).find((other) => other && isPeer(other));
  if (known) return known;
  // All items are new. Those whose record has gone do not count.
  const renewed = present.filter(isPeer);
  const before = siblings.slice(0, siblings.indexOf(node));
  const rank = before.filter((other) => isAlike(other, node) && !idOf(other)).length;
  return renewed[rank] ?? renewed.at(-1);
}

/** Returns the control of another item that does what the removed one did. */
function counterpartIn(item: Element, { element, label }: Place, gone: Element): HTMLElement {
  const offered = controlsIn(item);
  const atSamePlace = offered[[...gone.querySelectorAll(controls)].indexOf(element)];
  const alike = offered.filter((other) => labelOf(other) === label);
  return alike.find((other) => other === atSamePlace) ?? alike[0] ?? atSamePlace ?? offered[0];
}

/** Returns where to start in new content, which may have nothing to go to yet. */
function startOf(added: readonly Element[]): HTMLElement | undefined {
  const part = added.find((child) => controlsIn(child).length);
  return part && (part.querySelector<HTMLElement>('h1, h2, h3') ?? controlsIn(part)[0]);
}
