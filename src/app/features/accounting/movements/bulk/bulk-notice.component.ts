import { Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import type { Batch } from './bulk-sender.service';

/** Says how many movements a bulk action left as they were and, if it took several requests, how each one went. */
@Component({
  selector: 'app-bulk-notice',
  imports: [AlertsComponent, TranslatePipe],
  template: `
    @if (failed()) {
      <app-alerts type="info">{{ 'module.accounting.failed_edition' | translate: { numFailed: failed() } }}</app-alerts>
    }
    @if (batches().length > 1) {
      <ul>
        @for (batch of batches(); track batch.from) {
          <li [class.failed]="batch.hasFailed">
            {{
              (batch.hasFailed ? 'module.accounting.batch_failed' : 'module.accounting.batch_done') | translate: batch
            }}
          </li>
        }
      </ul>
    }
  `,
  styles: `
    ul {
      margin: var(--space-3) 0 0;
      padding-left: var(--space-5);
    }

    .failed {
      color: var(--bad);
      font-weight: 600;
    }
  `,
})
export class BulkNoticeComponent {
  readonly failed = input.required<number>();
  readonly batches = input.required<readonly Batch[]>();
}
