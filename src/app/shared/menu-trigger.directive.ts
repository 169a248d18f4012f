import type { FocusOrigin } from '@angular/cdk/a11y';
import { Directive } from '@angular/core';
// eslint-disable-next-line no-restricted-imports
import { MatMenuTrigger } from '@angular/material/menu';

/** Gets the focus back when its menu closes. It was in sight, so the page stays where it is. */
@Directive({
  // eslint-disable-next-line @angular-eslint/directive-selector
  selector: '[matMenuTriggerFor]',
  exportAs: 'matMenuTrigger',
})
export class MenuTriggerDirective extends MatMenuTrigger {
  override focus(origin?: FocusOrigin, options?: FocusOptions): void {
    super.focus(origin, { preventScroll: true, ...options });
  }
}
