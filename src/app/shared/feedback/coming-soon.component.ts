import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

/** A placeholder for a screen that is not built yet. */
@Component({
  selector: 'app-coming-soon',
  imports: [TranslatePipe],
  template: `<p>{{ 'global.state.coming_soon' | translate }}</p>`,
  styles: `
    :host {
      display: grid;
      min-height: 50vh;
      place-items: center;
      padding: var(--space-5);
      color: var(--ink-soft);
      text-align: center;
    }
  `,
})
export class ComingSoonComponent {}
