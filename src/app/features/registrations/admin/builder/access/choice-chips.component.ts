/*
 * Draws one chip for each item and hides the whole element while the list is empty. The items are
 * a two-way model, so a removal here reaches the parent that bound the list.
 */
import { Component, input, model } from '@angular/core';
import { MatChip, MatChipRemove, MatChipSet } from '@angular/material/chips';
import { TranslatePipe } from '@ngx-translate/core';
import { LabelPipe } from '@shared/text/label.pipe';

/** Shows what has been chosen, each with a button to take it out again. */
@Component({
  selector: 'app-choice-chips',
  imports: [LabelPipe, MatChip, MatChipRemove, MatChipSet, TranslatePipe],
  template: `
    <mat-chip-set>
      @for (item of items(); track item) {
        @let name = nameOf()(item) | translate;
        <mat-chip (removed)="remove(item)">
          {{ name }}
          <button
            matChipRemove
            type="button"
            tabindex="0"
            [attr.aria-label]="'global.common.remove' | translate | label: name"
          >
            <i class="fas fa-times" aria-hidden="true"></i>
          </button>
        </mat-chip>
      }
    </mat-chip-set>
  `,
  host: { '[hidden]': '!items().length' },
})
export class ChoiceChipsComponent<Item> {
  readonly items = model.required<Item[]>();
  /** Returns a text or a catalogue key. */
  readonly nameOf = input.required<(item: Item) => string>();

  /**
   * Compares by identity: an object must be the very one from the list, not an equal copy. The
   * filter builds a new array, which is what makes the model notify its readers.
   */
  protected remove(item: Item): void {
    this.items.update((items) => items.filter((other) => other !== item));
  }
}
