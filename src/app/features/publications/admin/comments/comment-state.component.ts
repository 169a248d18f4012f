import { Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

/** Whether a reported comment still waits for a decision, or has been hidden. */
@Component({
  selector: 'app-comment-state',
  imports: [TranslatePipe],
  template: `
    @if (value()) {
      <span class="pending">
        <i class="fas fa-hourglass-half" aria-hidden="true"></i> {{ 'module.publications.pending' | translate }}
      </span>
    } @else {
      <span class="deleted">
        <i class="fas fa-circle-xmark" aria-hidden="true"></i> {{ 'module.publications.deleted' | translate }}
      </span>
    }
  `,
  styles: `
    span {
      padding: 2px var(--space-2);
      border-radius: var(--radius-m);
      font-size: var(--text-s);
      font-weight: 600;
    }

    .pending {
      background: #fdf0d5;
      color: #7a4b00;
    }

    .deleted {
      background: color-mix(in srgb, var(--bad) 10%, var(--surface));
      color: var(--bad);
    }
  `,
})
export class CommentStateComponent {
  /** The comment is visible. */
  readonly value = input.required<boolean>();
}
