import { ElementRef, inject } from '@angular/core';

/**
 * Ignores the second click of a double click anywhere in the component. Call it where one step takes another's place: the
 * second click would press a button of the new step that nobody has seen yet.
 */
export function ignoreRepeatedClicks(): void {
  const ignore = (event: MouseEvent) => {
    if (event.detail < 2) return;
    event.preventDefault();
    event.stopPropagation();
  };
  inject<ElementRef<HTMLElement>>(ElementRef).nativeElement.addEventListener('click', ignore, { capture: true });
}
