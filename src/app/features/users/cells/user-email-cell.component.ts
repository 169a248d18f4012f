import { Component, input } from '@angular/core';
import { emailOf } from '@core/people';

/** Rows that come straight from the server still hold the placeholder address. */
@Component({ selector: 'app-user-email-cell', template: `{{ emailOf(rowData()) || '-' }}` })
export class UserEmailCellComponent {
  readonly rowData = input.required<{ email?: string }>();
  protected readonly emailOf = emailOf;
}
