/*
 * Draws the select button of one table row and, on a click, broadcasts the row on AppService with
 * its actions.id as the user id, so the cell needs no binding to the list around it.
 */
import { Component, inject, input } from '@angular/core';
import { AppService } from '@core/services/app.service';
import { IconButtonComponent } from '@shared/icon-button.component';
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
      (click)="appService.broadcast('sendUserId', { status: true, userId: row.actions.id, user: row })"
    />
  `,
})
export class UserSelectCellComponent {
  protected readonly appService = inject(AppService);

  readonly rowData = input.required<PickRow>();
}
