import { booleanAttribute, Component, input } from '@angular/core';
import type { FormControl } from '@angular/forms';
import { TextFieldComponent } from './text-field.component';

/** A person's two surnames. They take two places in the layout of the form around them. */
@Component({
  selector: 'app-surname-fields',
  imports: [TextFieldComponent],
  template: `
    <app-text-field
      label="global.placeholder.surname"
      [autocomplete]="own() ? 'family-name' : 'off'"
      [control]="first()"
    />
    <app-text-field label="global.placeholder.second_surname" autocomplete="off" [control]="second()" />
  `,
  styles: ':host { display: contents; }',
})
export class SurnameFieldsComponent {
  readonly first = input.required<FormControl>();
  readonly second = input.required<FormControl>();
  /** The typist's own surnames may be suggested by the browser. */
  readonly own = input(false, { transform: booleanAttribute });
}
