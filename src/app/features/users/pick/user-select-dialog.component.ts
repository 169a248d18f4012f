import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { UserPickListComponent } from './user-pick-list.component';

@Component({
  selector: 'app-user-select-dialog',
  imports: [DialogFrameComponent, TranslatePipe, UserPickListComponent],
  template: `
    <app-dialog-frame icon="fas fa-user" [heading]="'global.common.user_selector' | translate">
      <app-user-pick-list />
    </app-dialog-frame>
  `,
})
export class UserSelectDialogComponent {}
