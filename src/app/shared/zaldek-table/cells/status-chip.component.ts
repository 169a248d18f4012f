import { Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { TableRowConfig } from '../table-settings';

/** The tones are fixed: a state never takes the club's colour. */
export type StatusTone = 'success' | 'warning' | 'danger' | 'info' | 'neutral';

export interface Status {
  /** A translation key or a fixed text. */
  text: string;
  /** The values for the text's placeholders. */
  values?: Record<string, string>;
  tone: StatusTone;
  /** Icon font classes. */
  icon?: string;
}

/** A state as a coloured label. Lists get it through `statusColumn`; any other screen can place it directly. */
@Component({
  selector: 'app-status-chip',
  imports: [TranslatePipe],
  template: `
    @if (status().icon; as icon) {
      <i [class]="icon" aria-hidden="true"></i>
    }
    @let text = status().text | translate: status().values;
    <span [title]="text">{{ text }}</span>
  `,
  styleUrl: './status-chip.component.scss',
  host: { '[attr.data-tone]': 'status().tone' },
})
export class StatusChipComponent {
  readonly status = input.required<Status>();
}

interface StatusColumn<Row extends object> extends TableRowConfig<Row> {
  statusOf: (row: Row) => Status | null | undefined;
}

@Component({
  selector: 'app-status-cell',
  imports: [StatusChipComponent],
  template: `
    @if (header().statusOf(rowData()); as status) {
      <app-status-chip [status]="status" />
    } @else {
      -
    }
  `,
})
class StatusCellComponent {
  readonly rowData = input.required<object>();
  readonly header = input.required<StatusColumn<object>>();
}

/** Returns the settings of a column of status chips. `settings` adds its title, filter and so on. */
export function statusColumn<Row extends object>(
  statusOf: StatusColumn<Row>['statusOf'],
  settings: TableRowConfig<Row> = {},
): StatusColumn<Row> {
  return { title: 'state', ...settings, type: 'custom', renderComponent: StatusCellComponent, statusOf };
}
