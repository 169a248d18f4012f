/*
 * Shows a translated yes or no by truthiness, so 0, null and undefined read as no.
 */
import { Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

@Component({
  selector: 'app-bool-row',
  imports: [TranslatePipe],
  template: `{{ (value() ? 'global.common.yes' : 'global.common.no') | translate }}`,
})
export class BoolRowComponent {
  readonly value = input<unknown>();
}
