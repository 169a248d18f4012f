import { Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { GlobalVars } from '@globals/globals.variable';
import { injectPerson } from './person';

/**
 * The heading of a person's page. Inside a shell with its own title there is none. On phones and tablets, one that
 * repeats the top bar is left to screen readers.
 */
@Component({
  selector: 'app-person-heading',
  imports: [TranslatePipe],
  template: `@if (isShown) {
    <h1 [class.repeats-bar]="text() === navbarTop.title">{{ text() | translate }}</h1>
  }`,
  styles: `
    :host {
      display: contents;
    }
    /* Most pages set the space below it themselves. */
    :host(.apart) h1 {
      margin-bottom: var(--space-4);
    }
    @media (max-width: 959.98px) {
      .repeats-bar {
        position: absolute;
        clip-path: inset(50%);
      }
    }
  `,
})
export class PersonHeadingComponent {
  readonly text = input.required<string>();

  protected readonly navbarTop = inject(GlobalVars).navbarTop;
  protected readonly isShown = !injectPerson().isAdminPage;
}
