import { DOCUMENT, inject, Injectable } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { NextStep } from './next-step.service';
import { OpenedPage } from './opened-page.service';

/** An element, and the children that its parent had. */
interface Level {
  node: Element;
  siblings: readonly Element[];
}

/** An element that had the focus, and what stood around it then. */
interface Place {
  element: HTMLElement;
  /** It is read at once, because a removed field has lost its label. */
  label: string;
  /** The element and its ancestors, innermost first. */
  levels: Level[];
}

const controls = 'a[href], button:enabled, input:enabled, select:enabled, textarea:enabled, [tabindex="0"]';
const modal = 'mat-dialog-container:not(.mdc-dialog--closing), dialog[open]';
/** Elements of these names are items of a list, as are others with a `data-id`. */
const items = /^(tr|li|article|fieldset|form|.+-.+)$/;
/** How long the content that replaces a removed element may take to load, in milliseconds. No read takes longer. */
const patience = 20_000;
const retryAfter = 100;
/** Pressed alone they move nobody. Screen readers fall silent on Control. */
const modifiers = ['Alt', 'AltGraph', 'CapsLock', 'Control', 'Insert', 'Meta', 'Shift'];

/**
 * Keeps people who work by keyboard or listen where they are. Browsers drop the focus when its element is removed, so
 * the next Tab would start at the top of the page.
 *
 * - After a removal the next item of the same list takes the focus, or else the previous one.
 * - The menu of selected rows, which goes away with the selection, gives it back to the table.
 * - Content that replaces a removed element, such as the next step of a dialog, gets it on its heading.
 * - A menu closes when Tab moves the focus on, because it would hide what gets it. The arrow keys move within it.
 */
@Injectable({ providedIn: 'root' })
export class FocusKeeper {
  private readonly document = inject(DOCUMENT);
  private readonly nextStep = inject(NextStep);
  private readonly openedPage = inject(OpenedPage);
  private readonly router = inject(Router);

  private place: Place | null = null;
  /** The last place within the rows of a table. */
  private row: Place | null = null;
  /** Has the focus until the content that replaces a removed element has loaded. */
  private standIn: Element | null = null;
  /** The focused button was disabled, as while a form is sent. It gets the focus back. */
  private isPaused = false;
  private isTabbing = false;
  private waitsUntil = 0;
  private retry?: ReturnType<typeof setTimeout>;

  /**
   * Call it once, in the browser, with the elements that have had the focus before, the latest last, and the address of
   * the page that was open when somebody first acted.
   */
  watch(focused: readonly HTMLElement[], address?: string): void {
    this.openedPage.start(address);
    this.nextStep.watchScrolling();
    for (const element of focused) if (element.isConnected) this.remember(element);
    if (this.isLost) this.forget();

    this.document.addEventListener('focusin', ({ target }) => {
      this.remember(target as HTMLElement);
      // A page that has just opened takes the focus by itself, and leaves a menu that was opened meanwhile.
      if (this.isTabbing) closeLeftMenu(target as HTMLElement);
    });
    this.document.addEventListener('keydown', moveInMenu);
    // Whoever clicks on no control has given the focus up, and whoever presses a key goes on from where they are.
    this.document.addEventListener('pointerup', () => this.isLost && this.forget(), true);
    this.document.addEventListener(
      'keydown',
      ({ key, repeat }) => {
        this.isTabbing = key === 'Tab';
        // A key that is held still belongs to the press that removed the element.
        if ((this.standIn || this.isPaused) && !repeat && !modifiers.includes(key)) this.forget();
      },
      true,
    );
    this.document.addEventListener('keyup', () => (this.isTabbing = false), true);
    this.document.addEventListener('focusout', ({ target }) => {
      this.isPaused = (target as Element).matches(':disabled');
      if (this.isPaused) this.retryLater();
    });
    new MutationObserver(() => this.restore()).observe(this.document.body, { childList: true, subtree: true });
    this.router.events.subscribe((event) => event instanceof NavigationEnd && this.enter(event.urlAfterRedirects));
    // The first action may have opened a page before this script has loaded.
    if (this.router.navigated) this.enter(this.router.url);
  }

  private enter(address: string): void {
    if (!this.openedPage.enter(address, this.place?.element)) return;
    // Nothing on the new page takes the place of what was removed with the old one.
    this.forget();
    this.row = null;
  }

  private get isLost(): boolean {
    const { activeElement, body } = this.document;
    return !activeElement || activeElement === body || activeElement === this.standIn;
  }

  private forget(): void {
    this.place = null;
    this.standIn = null;
    this.isPaused = false;
  }

  private retryLater(): void {
    clearTimeout(this.retry);
    this.retry = setTimeout(() => this.restore(), retryAfter);
  }

  private remember(element: HTMLElement): void {
    if (element === this.standIn) return;
    this.standIn = null;
    this.isPaused = false;
    // A menu or a dialog gives the focus back to the page.
    if (element.closest('.cdk-overlay-container')) return;
    const levels: Level[] = [];
    for (let node: Element = element; node.parentElement && node.id !== 'main-content'; node = node.parentElement) {
      levels.push({ node, siblings: [...node.parentElement.children] });
    }
    this.place = { element, label: labelOf(element), levels };
    if (element.closest('tbody')) this.row = this.place;
  }

  private restore(): void {
    if (!this.isLost) return;
    if (this.router.currentNavigation()) return this.retryLater();
    const dialog = [...this.document.querySelectorAll<HTMLElement>(modal)].at(-1);
    if (dialog) {
      dialog.focus();
    } else if (this.isPaused && this.place?.element.isConnected) {
      if (this.place.element.matches(':disabled')) this.retryLater();
      else this.place.element.focus({ preventScroll: this.nextStep.hasScrolled });
    } else if (this.place && !this.place.element.isConnected) {
      if (this.standIn && performance.now() > this.waitsUntil) return this.forget();
      const next = this.heirOf(this.place);
      if (next)
        return next.matches(controls)
          ? next.focus({ preventScroll: this.nextStep.hasScrolled })
          : this.nextStep.startOn(next);
      this.retryLater();
      if (this.standIn?.isConnected) return;
      this.waitsUntil = performance.now() + patience;
      this.standIn = this.place.levels.find(({ node }) => node.isConnected)?.node.closest('[tabindex]') ?? this.main;
      (this.standIn as HTMLElement | null)?.focus({ preventScroll: true });
    }
  }

  /** Returns what takes the focus of a removed element. */
  private heirOf(place: Place): HTMLElement | undefined {
    const { element, label, levels } = place;
    const top = levels.findIndex(({ node }) => node.isConnected);
    const gone = levels.at(top < 0 ? -1 : top - 1)!;
    const parent = levels[top]?.node ?? this.main;
    const present = [...(parent?.children ?? [])];

    const item = nextItem(gone, present);
    if (item) {
      const order = [...gone.node.querySelectorAll(controls)].indexOf(element);
      return counterpartOf(label, order, controlsIn(item));
    }
    const added = present.filter((child) => !gone.siblings.includes(child));
    if (added.length) return startOf(added);
    return parent && parent !== this.main ? this.beside(place, gone, parent) : undefined;
  }

  /** Nothing has taken the place of what has gone. The menu of selected rows leads back to them. */
  private beside(place: Place, gone: Level, parent: Element): HTMLElement | undefined {
    const neighbour = neighboursOf(gone)
      .filter((other) => other.isConnected)
      .flatMap(controlsIn)[0];
    const { row } = this;
    const isNear = row?.levels.some(({ node }) => parent.contains(node));
    if (!row || row === place || (neighbour && !isNear)) return neighbour;
    return row.element.isConnected ? row.element : this.heirOf(row);
  }

  private get main(): HTMLElement | null {
    return this.document.getElementById('main-content');
  }
}

const openMenu = (document: Document) =>
  document.querySelector<HTMLElement>('[popover]:not([popover=manual]):popover-open');

/** Without it, the arrow keys would scroll the page below an open menu. */
function moveInMenu(event: KeyboardEvent): void {
  const step = { ArrowDown: 1, ArrowUp: -1 }[event.key];
  const focused = event.target as HTMLElement;
  const menu = openMenu(focused.ownerDocument);
  if (!step || !menu) return;
  const entries = controlsIn(menu);
  const place = entries.indexOf(focused);
  if (place < 0 && focused.getAttribute('popovertarget') !== menu.id) return;
  event.preventDefault();
  entries.at(place < 0 && step < 0 ? -1 : (place + step) % entries.length)?.focus();
}

/** Its own button closes a menu by itself. Safari gives the focus to what lies around an entry that is pressed. */
function closeLeftMenu(entered: HTMLElement): void {
  const menu = openMenu(entered.ownerDocument);
  if (!menu || menu.contains(entered) || entered.contains(menu)) return;
  if (entered.getAttribute('popovertarget') !== menu.id) menu.hidePopover();
}

/** Returns the controls that can take the focus, the element itself included. */
function controlsIn(element: Element): HTMLElement[] {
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

/** Returns where to start in new content, which may have nothing to go to yet. */
function startOf(added: readonly Element[]): HTMLElement | undefined {
  const part = added.find((child) => controlsIn(child).length);
  return part && (part.querySelector<HTMLElement>('h1, h2, h3') ?? controlsIn(part)[0]);
}

/** Returns the control of another item that does what the removed one did. */
function counterpartOf(label: string, order: number, offered: HTMLElement[]): HTMLElement {
  const alike = offered.filter((other) => labelOf(other) === label);
  return alike.find((other) => other === offered[order]) ?? alike[0] ?? offered[order] ?? offered[0];
}
