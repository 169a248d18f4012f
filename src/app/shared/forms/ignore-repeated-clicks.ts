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
  const ignore = (event: MouseEvent) => {
    const isEarly = performance.now() - start < doubleClickTime;
    if (isEarly && (event.target as Element).matches('.cdk-overlay-backdrop')) event.stopPropagation();
    // This click begins anew, and a second one after it is meant, as on an arrow that leads to the next month. Whoever still
    // clicks after that time means it, too, but a busy device may handle the second click late.
    else if (event.detail === 1 || (event.detail > 2 && !isEarly))
      document.removeEventListener('click', ignore, { capture: true });
    else ignoreRepeated(event);
  };
  document.addEventListener('click', ignore, { capture: true });
}
