/*
 * Turns the outcome of a bulk action into two lists. The first groups the movements left unchanged
 * by their reason, names some of them and counts the rest. The second tells how the batches went
 * and appears from two batches on, since a single one needs no breakdown. Both are derived from
 * the inputs and keep no state.
 */
import { Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LabelPipe } from '@shared/text/label.pipe';
import { lockTexts } from '../locks';
import type { BulkOutcome, Skipped } from './bulk-sender.service';

/** So many movements are named for each reason. The others are counted. */
const namedMovements = 10;

/** Says which movements a bulk action left as they were and why, and how each request went if it took several. */
@Component({
  selector: 'app-bulk-notice',
  imports: [AlertsComponent, LabelPipe, TranslatePipe],
  template: `
    @if (reasons().length) {
      <app-alerts type="info">{{ 'module.accounting.failed_edition' | translate: { numFailed: total() } }}</app-alerts>
      <ul>
        @for (reason of reasons(); track reason.key) {
          <li>
            {{ reason.key | translate | label }} {{ reason.count }}
            <ul class="movements">
              @for (movement of reason.named; track movement.id) {
                <li>{{ movement.text }}</li>
              }
              @if (reason.others) {
                <li>{{ 'global.state.and_more' | translate: { count: reason.others } }}</li>
              }
            </ul>
          </li>
        }
      </ul>
    }
    @if (batches().length > 1) {
      <ul>
        @for (batch of batches(); track batch.from) {
          <li [class.failed]="batch.outcome !== 'done'">
            {{ batchTexts[batch.outcome] | translate: { from: batch.from, to: batch.to, changed: batch.answer } }}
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

    .movements {
      margin-top: 0;
      color: var(--ink-soft);
    }

    .failed {
      color: var(--bad);
      font-weight: 600;
    }
  `,
})
export class BulkNoticeComponent {
  readonly skipped = input.required<Skipped>();
  readonly batches = input.required<BulkOutcome['batches']>();

  /**
   * Looked up by the outcome of a batch, so each outcome needs its text here. The template marks
   * everything but `done` as failed.
   */
  protected readonly batchTexts = {
    done: 'module.accounting.batch_done',
    lost: 'module.accounting.batch_lost',
    failed: 'module.accounting.batch_failed',
  };
  /**
   * With 13 movements under one reason, `count` is 13, ten are named and `others` is 3. With ten
   * or fewer, `others` is 0 and its line is left out. A missing concept or name is dropped before
   * joining, so no separator is left dangling.
   */
  protected readonly reasons = computed(() =>
    Object.entries(this.skipped()).map(([name, rows]) => ({
      key: lockTexts[name as keyof Skipped],
      count: rows.length,
      named: rows.slice(0, namedMovements).map((row) => ({
        id: row.id,
        text: [row.concept, row.user_firstName].filter(Boolean).join(' · '),
      })),
      others: Math.max(rows.length - namedMovements, 0),
    })),
  );
  /**
   * The sender files a movement under one reason, so adding the counts does not count it twice.
   */
  protected readonly total = computed(() => this.reasons().reduce((sum, { count }) => sum + count, 0));
}
