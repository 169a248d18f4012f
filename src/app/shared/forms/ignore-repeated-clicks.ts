import { ElementRef, inject } from '@angular/core';

/** The longest time between the two clicks of a double click. */
const doubleClickTime = 500;

function ignore(event: Event): void {
  event.preventDefault();
  event.stopPropagation();
}

function ignoreRepeated(event: MouseEvent): void {
  if (event.detail > 1) ignore(event);
}

/**
 * Ignores the second click of a double click anywhere in the component. Call it where one step takes another's place: the
 * second click would press a button of the new step that nobody has seen yet. Only a checkbox may be pressed twice, which
 * takes the choice back.
 */
export function ignoreRepeatedClicks(): void {
  const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  let first: Element | null = null;
  const listen = (event: MouseEvent) => {
    const checkbox = (event.target as Element).closest('mat-checkbox');
    if (event.detail < 2) first = checkbox;
    // The first click may have pressed a button whose place the checkbox has taken.
    else if (!checkbox || checkbox !== first) ignoreRepeated(event);
  };
  host.addEventListener('click', listen, { capture: true });
}

/**
 * Ignores the second click of a double click that is under way, wherever it lands. A click that dismisses what has just come
 * is ignored, too: somebody pressed the button again because nothing had happened yet.
 */
export function ignoreRestOfDoubleClick(document: Document): void {
  const start = performance.now();
  const listen = (event: MouseEvent) => {
    // A busy device may handle a click long after it was made.
    const isEarly = event.timeStamp - start < doubleClickTime;
    if (isEarly && (event.target as Element).matches('.cdk-overlay-backdrop')) event.stopPropagation();
    // This click begins anew, and a second one after it is meant, as on an arrow that leads to the next month. Whoever still
    // clicks after that time means it, too.
    else if (event.detail === 1 || (event.detail > 2 && !isEarly))
      document.removeEventListener('click', listen, { capture: true });
    else ignoreRepeated(event);
  };
  document.addEventListener('click', listen, { capture: true });
}

/**
 * Ignores Enter while it is still held after it has opened or closed a dialog: it would confirm what nobody has read, or open
 * the dialog again.
 */
export function ignoreHeldEnter(document: Document): void {
  let first: Element | undefined;
  const listen = (event: KeyboardEvent) => {
    if (event.key !== 'Enter') return;
    const dialog = [...document.querySelectorAll('mat-dialog-container:not(.mdc-dialog--closing)')].at(-1);
    if (!event.repeat) first = dialog;
    else if (dialog !== first) ignore(event);
  };
  document.addEventListener('keydown', listen, true);
}
