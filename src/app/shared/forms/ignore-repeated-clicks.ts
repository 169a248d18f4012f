import { ElementRef, inject } from '@angular/core';

/** The longest time between the two clicks of a double click. */
const doubleClickTime = 500;

function ignoreRepeated(event: MouseEvent): void {
  if (event.detail < 2) return;
  event.preventDefault();
  event.stopPropagation();
}

/**
 * Ignores the second click of a double click anywhere in the component. Call it where one step takes another's place: the
 * second click would press a button of the new step that nobody has seen yet.
 */
export function ignoreRepeatedClicks(): void {
  const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  host.addEventListener('click', ignoreRepeated, { capture: true });
}

/** Ignores the second click of a double click that is under way, wherever it lands. */
export function ignoreRestOfDoubleClick(document: Document): void {
  // One function for all calls would be registered once, and the first call's timer would end it for the later ones.
  const ignore = (event: MouseEvent) => ignoreRepeated(event);
  document.addEventListener('click', ignore, { capture: true });
  setTimeout(() => document.removeEventListener('click', ignore, { capture: true }), doubleClickTime);
}
