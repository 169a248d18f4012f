/*
 * Decides whether a person counts as verified and shows a check mark if so, or nothing.
 */
import { Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

type Verifiable = { verified?: boolean | null; userClubOne_verified?: boolean };

/**
 * The second field counts only when the first is null or undefined: a `verified` of false stays
 * false.
 */
export const isVerified = (row: Verifiable): boolean => !!(row.verified ?? row.userClubOne_verified);

@Component({
  selector: 'app-user-verified-cell',
  imports: [TranslatePipe],
  template: `
    @if (isVerified(rowData())) {
      @let label = 'global.table.headers.user_verified' | translate;
      <i class="fas fa-circle-check" role="img" [title]="label" [attr.aria-label]="label"></i>
    }
  `,
  styles: 'i { color: var(--good); }',
})
export class CustomRenderUserListVerifiedComponent {
  readonly rowData = input.required<Verifiable>();
  protected readonly isVerified = isVerified;
}
