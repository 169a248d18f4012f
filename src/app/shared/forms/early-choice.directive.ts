import { afterNextRender, Directive, ElementRef, inject } from '@angular/core';

/**
 * Keeps what a visitor has chosen in a server-rendered list before the application started. Angular selects the server's
 * option again, and would then replay the choice with it.
 */
@Directive({ selector: 'select[appEarlyChoice]' })
export class EarlyChoiceDirective {
  constructor() {
    const list = inject<ElementRef<HTMLSelectElement>>(ElementRef).nativeElement;
    const { selectedIndex } = list;
    const served = Array.from(list.options ?? []).findIndex(({ defaultSelected }) => defaultSelected);
    if (served >= 0 && selectedIndex !== served) afterNextRender(() => (list.selectedIndex = selectedIndex));
  }
}
