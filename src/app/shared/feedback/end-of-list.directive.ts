import { Directive, output } from '@angular/core';
import { whenInView } from '../in-view';

/** Emits when the end of a list is about to scroll into view. */
@Directive({ selector: '[appEndOfList]' })
export class EndOfListDirective {
  readonly appEndOfList = output();

  constructor() {
    whenInView(() => this.appEndOfList.emit(), { rootMargin: '100px' });
  }
}
