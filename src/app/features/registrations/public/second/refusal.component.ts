import { Component, input } from '@angular/core';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';

/** Says why a person cannot be signed up. */
@Component({
  selector: 'app-refusal',
  imports: [AlertsComponent],
  template: '<app-alerts type="warning"><div [innerHTML]="why()"></div></app-alerts>',
  styles: `
    :host {
      display: block;
    }

    div ::ng-deep :is(p, ul) {
      margin: var(--space-1) 0 0;
    }
  `,
})
export class RefusalComponent {
  /** HTML. */
  readonly why = input.required<string>();
}
