import { Component, inject, input } from '@angular/core';
import { GlobalVars } from '@globals/globals.variable';
import type { LeftOutRow } from './remittance';

/** Leads to where a debit that was left out is corrected, in another tab: the list would be lost with its dialog. */
@Component({
  selector: 'app-left-out-name-cell',
  template: `
    @let row = rowData();
    @if (row.page) {
      <a target="_blank" rel="noopener" [href]="globalVars.setLanguageInUrl(row.page)">{{ row.titular || row.name }}</a>
    } @else {
      {{ row.titular }}
    }
  `,
})
export class LeftOutNameCellComponent {
  protected readonly globalVars = inject(GlobalVars);
  readonly rowData = input.required<LeftOutRow>();
}
