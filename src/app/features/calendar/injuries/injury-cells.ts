/*
 * Renders cells of the injuries table: an icon for the state of an injury, and text for columns
 * that work out their own. Both components take the row through `rowData`. The state comes from
 * `statusOf`, the text from the function in the column's settings.
 */
import { Component, computed, input } from '@angular/core';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe } from '@ngx-translate/core';
import type { InjuryRecord } from '@core/records';
import type { TableRowConfig } from '@shared/zaldek-table/table-settings';
import { statusOf } from './injury-rules';

/**
 * The keys are the results of `statusOf`, so a new state needs an entry here before `look` can
 * index it.
 */
const looks = {
  recovered: { icon: 'fas fa-circle-check', colour: 'var(--good)', text: 'module.injuries.sportRecovered' },
  medical: { icon: 'fas fa-circle-plus', colour: '#0b7285', text: 'module.injuries.medicalRecovered' },
  injured: { icon: 'fas fa-circle-plus', colour: 'var(--bad)', text: 'module.injuries.injured' },
};

@Component({
  selector: 'app-custom-render-injury-status',
  imports: [MatTooltip, TranslatePipe],
  template: `
    @let text = look().text | translate;
    <i role="img" [class]="look().icon" [style.color]="look().colour" [matTooltip]="text" [attr.aria-label]="text"></i>
  `,
})
export class CustomRenderInjuryStatusComponent {
  readonly rowData = input.required<InjuryRecord>();

  protected readonly look = computed(() => looks[statusOf(this.rowData())]);
}

/** Shows the text that its column would export. */
@Component({ selector: 'app-injury-text-cell', template: '{{ header().customExportFunction?.(rowData()) }}' })
export class InjuryTextCellComponent {
  readonly rowData = input.required<InjuryRecord>();
  readonly header = input.required<TableRowConfig<InjuryRecord>>();
}
