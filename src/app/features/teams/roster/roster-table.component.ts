import { Component, computed, input } from '@angular/core';
import { CustomRenderImageItemComponent } from '@shared/zaldek-table/cells/custom-render-image-item.component';
import { ClientDataSource } from '@shared/zaldek-table/client-data-source';
import type { TableConfigPrototype } from '@shared/zaldek-table/table-settings';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import type { PersonRow } from './public-rows';

/** The public table of a team's players or staff. */
@Component({
  selector: 'app-roster-table',
  imports: [ZaldekTableComponent],
  template: '<app-zaldek-table [settings]="settings()" [source]="source()" />',
})
export class RosterTableComponent {
  readonly kind = input.required<'player' | 'coach'>();
  readonly rows = input.required<PersonRow[]>();

  /** The rendering server draws the rows of a data source, but not those of a plain list. */
  protected readonly source = computed(() => new ClientDataSource(this.rows()));
  protected readonly settings = computed((): TableConfigPrototype<PersonRow> => {
    const isPlayer = this.kind() === 'player';
    return {
      title: isPlayer ? 'players' : 'technical_body',
      isFurtherTable: !isPlayer,
      showTotalResults: false,
      // These few columns fit a phone, so the rendered page looks right before the table's script arrives.
      grid: true,
      columns: {
        image: { type: 'custom', class: 'column-xs', renderComponent: CustomRenderImageItemComponent },
        ...(isPlayer && { number: { title: 'dorsal', type: 'number', class: 'column-xs', sort: true } }),
        fullname: { title: 'person', type: 'text', sort: true },
        position: { title: 'position', type: 'text', class: 'long-text', sort: true },
      },
    };
  });
}
