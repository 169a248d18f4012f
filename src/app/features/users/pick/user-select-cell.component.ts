import { Component, inject, input } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { AppService } from '@core/services/app.service';
import { LabelPipe } from '@shared/text/label.pipe';
import type { PickRow } from './pick-row';

@Component({
  selector: 'app-user-select-cell',
  imports: [LabelPipe, MatIconButton, TranslatePipe],
  template: `
    @let row = rowData();
    <button
      matIconButton
      type="button"
      [attr.aria-label]="'global.common.select' | translate | label: row.name + ' ' + row.surname"
      (click)="appService.broadcast('sendUserId', { status: true, userId: row.actions.id, user: row })"
    >
      <i class="fas fa-plus" aria-hidden="true"></i>
    </button>
  `,
})
export class UserSelectCellComponent {
  protected readonly appService = inject(AppService);

  readonly rowData = input.required<PickRow>();
}
