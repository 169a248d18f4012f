import { Component, inject, input } from '@angular/core';
import { AppService } from '@core/services/app.service';
import { IconButtonComponent } from '@shared/icon-button.component';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import type { PickRow } from './pick-row';

@Component({
  selector: 'app-user-select-cell',
  imports: [IconButtonComponent],
  template: `
    @let row = rowData();
    <app-icon-button
      icon="fas fa-plus"
      text="global.common.select"
      [subject]="row.name + ' ' + row.surname"
      (click)="pick()"
    />
  `,
})
export class UserSelectCellComponent {
  private readonly appService = inject(AppService);
  private readonly table = inject(ZaldekTableComponent);

  readonly rowData = input.required<PickRow>();

  protected pick(): void {
    const row = this.rowData();
    if (!this.table.isWanted(row)) return;
    this.appService.broadcast('sendUserId', { status: true, userId: row.actions.id, user: row });
  }
}
