/*
 * Looks a state up by its type and draws its icon in the state's colour, with the translated name
 * as the label that screen readers announce.
 */
import { Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { faultOf } from './faults';

/** Shows nothing for a type that it does not know. */
@Component({
  selector: 'app-fault-icon',
  imports: [TranslatePipe],
  template: `
    @if (fault(); as fault) {
      <i role="img" [class]="fault.icon" [style.color]="fault.colour" [attr.aria-label]="fault.text | translate"></i>
    }
  `,
})
export class FaultIconComponent {
  readonly type = input.required<string>();

  /**
   * Follows `type`, so a changed state redraws the icon.
   */
  protected readonly fault = computed(() => faultOf(this.type()));
}
