/*
 * Lists the parts found by `formerPartsOf` and lets the user show the registration anyway or go
 * and change something. The parts are turned into text once, in two blocks, one for the
 * registration's information and one for its prices. Blocks without lines are not displayed, and
 * their buttons appear only if the opener can follow them. Whichever button is used, the dialog
 * closes with an `OpeningAnswer`: "show" or the view of the block.
 */
import { Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { DateService } from '@core/services/date.service';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import type { FormerParts } from './former-parts';
import type { OpeningAnswer, OpeningQuestion } from './open-question';

/** Names what a registration may still have from last season, before families see it, with a way to each. */
@Component({
  selector: 'app-opening-question',
  imports: [DialogFrameComponent, MatButton, TranslatePipe],
  template: `
    <app-dialog-frame verb="global.button.show" [heading]="data.title" (accepted)="answer('show')">
      <p>{{ 'module.registrations.former_parts' | translate }}</p>
      @for (block of blocks; track block.view) {
        @if (block.lines.length) {
          <section>
            <dl>
              @for (line of block.lines; track line.label) {
                <dt>{{ line.label | translate }}</dt>
                <dd>{{ line.value }}</dd>
              }
            </dl>
            @if (data.hasLinks) {
              <button matButton="outlined" type="button" (click)="answer(block.view)">
                {{ block.text | translate }}
              </button>
            }
          </section>
        }
      }
    </app-dialog-frame>
  `,
  styles: `
    section {
      margin-top: var(--space-4);
    }

    dl {
      display: grid;
      grid-template-columns: auto 1fr;
      gap: var(--space-2) var(--space-4);
      margin: 0 0 var(--space-3);
    }

    dd {
      margin: 0;
      font-weight: 600;
    }
  `,
})
export class OpeningQuestionComponent {
  private readonly dateService = inject(DateService);
  private readonly dialogRef = inject<MatDialogRef<unknown, OpeningAnswer>>(MatDialogRef);
  protected readonly data = inject<OpeningQuestion>(MAT_DIALOG_DATA);
  /**
   * Calls `blocksOf` while the fields are being set, so `dateService` and `data` have to be above
   * it.
   */
  protected readonly blocks = this.blocksOf(this.data.parts);

  protected answer(answer: OpeningAnswer): void {
    this.dialogRef.close(answer);
  }

  /**
   * Turns each part into a labelled line. Parts that were not found are undefined and drop out in
   * `lines`.
   */
  private blocksOf({ season, lastDay, teams, accessYears, dues, places, birthYears }: FormerParts) {
    const day = (value: string, format: string) => this.dateService.getLocalDate(value, 'string', format);
    // Skips undefined and empty texts. A part with the number 0 is kept, as it is already text by
    // then: no places left in "Cuota" gives "Cuota: 0".
    const lines = (...all: [label: string, value: string | undefined][]) =>
      all.flatMap(([label, value]) => (value ? [{ label, value }] : []));
    // `as const` keeps each `view` a literal type, so the template can pass it to `answer`, and a
    // view that is no `OpeningAnswer` fails to compile. The template tracks lines by label, so a
    // label may occur once per block; the one for dates is in both blocks, which does no harm.
    return [
      {
        view: 'info',
        text: 'module.registrations.edit_information',
        lines: lines(
          ['global.common.season', season],
          ['module.registrations.inscription_end_date', lastDay && day(lastDay, 'L')],
          ['global.common.teams', teams?.map((team) => `${team.name} (${team.season})`).join(', ')],
          ['module.registrations.dates', accessYears?.map(yearsText).join(', ')],
        ),
      },
      {
        view: 'edit-prices',
        text: 'module.registrations.configure_prices',
        lines: lines(
          ['global.table.headers.dues', dues?.map((due) => day(due, 'MMMM YYYY')).join(' – ')],
          ['module.store.available_seats', places?.map(({ name, stock }) => `${name}: ${stock}`).join(', ')],
          ['module.registrations.dates', birthYears?.map((range) => `${range.name}: ${yearsText(range)}`).join(', ')],
        ),
      },
    ] as const;
  }
}

/** Returns "2013–2014", "2013", "2013–" or "–2014". */
function yearsText({ min, max }: { min: number | null; max: number | null }): string {
  // At least one bound has to be set, since two nulls are equal and would give the text "null".
  // `formerPartsOf` keeps to this by leaving out ranges without bounds. With 2014 and null the
  // result is "2014–".
  return min === max ? String(min) : `${min ?? ''}–${max ?? ''}`;
}
