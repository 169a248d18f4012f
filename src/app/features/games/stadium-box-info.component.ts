import { Component, input } from '@angular/core';

/** A name with an address under it, as an entry of a list to choose from. */
@Component({
  selector: 'app-stadium-box-info',
  template: `
    <strong>{{ stadiumName()?.trim() }}&nbsp;</strong>
    <small>{{ address()?.trim() }}</small>
  `,
  styles: `
    :host {
      display: grid;
      padding-block: var(--space-1);
      line-height: 1.3;
    }

    strong {
      font-size: var(--text-m);
      text-transform: uppercase;
    }

    small {
      font-size: var(--text-s);
    }
  `,
})
export class StadiumBoxInfoComponent {
  readonly stadiumName = input<string | null>();
  readonly address = input<string | null>();
}
