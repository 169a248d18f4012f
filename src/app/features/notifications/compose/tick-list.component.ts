/*
 * Lets a reader tick items that are shown in groups but handled as one flat list of ids. The
 * groups come in from the parent, `ids` flattens them, and each tick writes a new array to
 * `ticked`, which the parent can bind both ways. The box that selects all appears only when there
 * is more than one id.
 */
import { Component, computed, input, model } from '@angular/core';
import { MatCheckbox } from '@angular/material/checkbox';
import { TranslatePipe } from '@ngx-translate/core';

/**
 * A group without items shows no heading either. Ids have to be unique across all groups, since
 * ticking works on the ids alone.
 */
export interface TickGroup {
  heading?: string;
  /** A name is a translation key or a text. */
  items: readonly { id: string; name: string }[];
}

/** Checkboxes in groups, under one that selects them all. The ticked ids keep the order of the list. */
@Component({
  selector: 'app-tick-list',
  imports: [MatCheckbox, TranslatePipe],
  template: `
    @if (ids().length > 1) {
      <mat-checkbox
        class="all"
        [checked]="ticked().length === ids().length"
        [indeterminate]="ticked().length > 0 && ticked().length < ids().length"
        (change)="ticked.set($event.checked ? ids() : [])"
      >
        {{ allText() | translate }}
      </mat-checkbox>
    }
    @for (group of groups(); track $index) {
      @if (group.heading && group.items.length) {
        <h3>{{ group.heading }}</h3>
      }
      @for (item of group.items; track item.id) {
        <mat-checkbox [checked]="ticked().includes(item.id)" (change)="tick(item.id, $event.checked)">
          {{ item.name | translate }}
        </mat-checkbox>
      }
    }
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: repeat(auto-fill, minmax(220px, 1fr));
      /* The boxes themselves stand in line with the other fields, not the larger round targets around them. */
      margin-left: -11px;
    }

    .all,
    h3 {
      grid-column: 1 / -1;
    }

    h3 {
      margin: var(--space-2) 0 var(--space-1) 11px;
      color: var(--ink-soft);
      font-size: var(--text-m);
    }
  `,
  host: { role: 'group' },
})
export class TickListComponent {
  readonly groups = input.required<readonly TickGroup[]>();
  readonly allText = input('global.common.select_all_o');
  /**
   * Selecting all puts the very array of `ids` in here, so a parent must replace the value and not
   * change it in place.
   */
  readonly ticked = model.required<string[]>();

  protected readonly ids = computed(() => this.groups().flatMap(({ items }) => items.map(({ id }) => id)));

  protected tick(ticked: string, isOn: boolean): void {
    // Filtering the full list, instead of appending, keeps its order: with a, b, c listed and c
    // ticked, ticking a gives a, c. Ticked ids that are in no group drop out here.
    this.ticked.set(this.ids().filter((id) => (id === ticked ? isOn : this.ticked().includes(id))));
  }
}
