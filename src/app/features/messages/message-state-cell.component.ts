import { Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

/** An open envelope for a message that has been read, a closed one for a new message. */
@Component({
  selector: 'app-message-state-cell',
  imports: [TranslatePipe],
  template: `
    @if (rowData().state) {
      <i class="far fa-envelope-open" aria-hidden="true"></i>
    } @else {
      <i class="fas fa-envelope" role="img" [attr.aria-label]="'module.publications.pending' | translate"></i>
    }
  `,
  styles: `
    i {
      color: var(--ink-soft);
    }

    .fa-envelope {
      color: var(--link-ink);
    }
  `,
})
export class MessageStateCellComponent {
  readonly rowData = input.required<{ state: boolean }>();
}
