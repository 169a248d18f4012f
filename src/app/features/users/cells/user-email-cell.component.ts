import { Component, input } from '@angular/core';
import { emailOf } from '@core/people';
import { ContactTextComponent } from '@shared/text/contact-text.component';

/** Rows that come straight from the server still hold the placeholder address. */
@Component({
  selector: 'app-user-email-cell',
  imports: [ContactTextComponent],
  host: { '[title]': 'emailOf(rowData())' },
  template: `<app-contact-text [text]="emailOf(rowData()) || '-'" />`,
  styles: ':host { overflow-wrap: anywhere; }',
})
export class UserEmailCellComponent {
  readonly rowData = input.required<{ email?: string }>();
  protected readonly emailOf = emailOf;
}
