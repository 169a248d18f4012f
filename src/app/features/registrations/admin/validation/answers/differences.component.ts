/*
 * Draws a pair of radio buttons for each difference in `Answers` and binds them to the control of
 * that difference, so a choice needs no further saving. The same controls sit in the group of the
 * answers, which is how an open question makes the form invalid. Where a difference names a payer,
 * the pending debits of that person are loaded and listed below it, because the choice of the
 * account affects them.
 */
import { Component, computed, inject, input } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { ReactiveFormsModule } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatRadioButton, MatRadioGroup } from '@angular/material/radio';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';
import { ApiAccountingService } from '@communications/api-accounting.service';
import { pendingChargesOf } from '@core/pending-charges';
import type { TransactionRow } from '@core/records';
import { GlobalVars } from '@globals/globals.variable';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { redrawWith } from '@shared/forms/redraw-with';
import { LabelPipe } from '@shared/text/label.pipe';
import { StoredImageComponent } from '../../../requests/detail/stored-image.component';
import type { Answers } from './answers';
import type { Source } from './answers';

/** Lets the office choose between what the club knows and what came with a request. */
@Component({
  selector: 'app-differences',
  imports: [
    LabelPipe,
    LoadStateComponent,
    MatButton,
    MatRadioButton,
    MatRadioGroup,
    ReactiveFormsModule,
    StoredImageComponent,
    TranslatePipe,
  ],
  template: `
    @if (answers().differences().length) {
      <section>
        <h2>{{ 'module.registrations.differences' | translate }}</h2>
        <p class="note">{{ 'module.registrations.differences_description' | translate }}</p>
        @if (answers().differences().length > 1) {
          <div class="buttons">
            <button matButton="outlined" type="button" (click)="chooseAll('sent')">
              {{ 'module.registrations.keep_all_sent' | translate }}
            </button>
            <button matButton="outlined" type="button" (click)="chooseAll('known')">
              {{ 'module.registrations.keep_all_known' | translate }}
            </button>
          </div>
        }
        @for (difference of answers().differences(); track difference) {
          @let label = difference.name | translate | label: difference.person ?? '';
          <fieldset>
            <legend>{{ label }}</legend>
            <mat-radio-group [formControl]="difference.choice" [aria-label]="label">
              @for (source of sources; track source) {
                <mat-radio-button [value]="source">
                  <span class="source">{{ sourceNames[source] | translate | label }}&ngsp;</span>
                  @if (difference.isPicture) {
                    <app-stored-image [file]="difference[source]" [label]="label" />
                  } @else {
                    <b>{{ difference[source] }}</b>
                  }
                </mat-radio-button>
              }
            </mat-radio-group>
            @if (difference.choice.invalid && difference.choice.touched) {
              <p class="field-error">{{ 'global.validator.required' | translate }}</p>
            }
            @if (difference.payerId && difference.payerId === payerId()) {
              @if (debits.hasValue()) {
                @if (debits.value().length) {
                  <p class="note">{{ 'module.registrations.difference_debits' | translate | label }}</p>
                  <ul>
                    @for (debit of debits.value(); track $index) {
                      <li>{{ debit }}</li>
                    }
                  </ul>
                }
              } @else {
                <app-load-state size="small" [of]="debits" />
              }
            }
          </fieldset>
        }
      </section>
    }
  `,
  styles: `
    section {
      display: grid;
      gap: var(--space-3);
      padding: var(--space-4);
      border: 1px solid var(--line);
      border-radius: var(--radius-m);
    }

    h2 {
      font-size: var(--text-l);
    }

    p,
    ul {
      margin: 0;
    }

    .note,
    .source,
    li {
      color: var(--ink-soft);
    }

    .buttons,
    mat-radio-group {
      display: flex;
      flex-wrap: wrap;
      gap: var(--space-2) var(--space-5);
    }

    .field-error {
      padding-inline: 0;
    }
  `,
})
export class DifferencesComponent {
  private readonly apiAccountingService = inject(ApiAccountingService);
  private readonly globalVars = inject(GlobalVars);

  readonly answers = input.required<Answers>();

  /**
   * Sets the order of the radio buttons. The values are also the keys by which the template reads
   * a difference and `sourceNames`, so the three have to agree.
   */
  protected readonly sources: readonly Source[] = ['sent', 'known'];
  protected readonly sourceNames = {
    sent: 'module.registrations.difference_sent',
    known: 'module.registrations.difference_known',
  };
  /**
   * The first payer named by a difference. Without one it is `undefined`, and the template shows
   * debits only below a question with this very payer.
   */
  protected readonly payerId = computed(
    () =>
      this.answers()
        .differences()
        .find(({ payerId }) => payerId)?.payerId,
  );
  /**
   * A resource whose params are `undefined` stays idle, so nothing is requested until a payer is
   * in question. Another payer loads the list again.
   */
  protected readonly debits = rxResource({
    params: this.payerId,
    // Of the rows of the user, only the pending `DOM` charges counted as the user's `own` are
    // listed.
    stream: ({ params: user }) =>
      this.apiAccountingService
        .getTransactionsByUser(user)
        .pipe(map((rows) => this.listed(pendingChargesOf(user, rows, 'DOM').own))),
  });

  constructor() {
    // Whether a choice is touched or invalid is no signal, so the template must be told to draw
    // the missing-choice message. `ask` puts in a new array each time; reading `differences` first
    // makes this follow it, and gives `null` while there is nothing to decide.
    redrawWith(() => (this.answers().differences().length ? this.answers().group.controls['differences'] : null));
  }

  /**
   * Overwrites choices that were already made one by one, those about pictures and accounts
   * included.
   */
  protected chooseAll(source: Source): void {
    for (const { choice } of this.answers().differences()) choice.setValue(source);
  }

  /** The dues of a series take one line. */
  private listed(rows: readonly TransactionRow[]): string[] {
    // Two rows are alike if both concept and value agree; the same concept at another price keeps
    // its own line.
    const likeRow = (row: TransactionRow) => rows.filter((r) => r.concept === row.concept && r.value === row.value);
    // Keeps a row only if it is the first of its kind. The comparison is by identity, so of two
    // equal rows of 3500 the second is dropped, and the order of the rest stays.
    return rows
      .filter((row) => likeRow(row)[0] === row)
      .map((row) => {
        // Two such dues give `Cuota, 2 × ` and the price of one of them, not the sum. A single due
        // gets no count.
        const count = likeRow(row).length;
        const amount = this.globalVars.getFormattedStringMoney(row.value);
        return `${row.concept}, ${count > 1 ? `${count} × ` : ''}${amount}`;
      });
  }
}
