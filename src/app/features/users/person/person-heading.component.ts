import { Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { injectPerson } from './person';

/** The heading of a person's page. Inside a shell with its own title there is none. */
@Component({
  selector: 'app-person-heading',
  imports: [TranslatePipe],
  template: `@if (isShown) {
    <h1>{{ text() | translate }}</h1>
  }`,
  styles: `
    :host {
      display: contents;
    }
    h1 {
      margin: 0;
      font-size: var(--text-xl);
    }
  `,
})
export class PersonHeadingComponent {
  readonly text = input.required<string>();

  protected readonly isShown = !injectPerson().isAdminPage;
}
