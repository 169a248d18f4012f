/*
 * Frames the user list in a dialog and closes with the picked user as the result, so one click on
 * a row both picks and closes.
 */
import { Component, inject } from '@angular/core';
import { MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import type { PickedUser } from './pick-row';
import { UserPickListComponent } from './user-pick-list.component';

@Component({
  selector: 'app-user-select-dialog',
  imports: [DialogFrameComponent, TranslatePipe, UserPickListComponent],
  template: `
    <app-dialog-frame icon="fas fa-user" [heading]="'global.common.user_selector' | translate">
      <app-user-pick-list (picked)="dialogRef.close($event)" />
    </app-dialog-frame>
  `,
})
export class UserSelectDialogComponent {
  /**
   * Closing without a pick, by Escape for example, gives the opener undefined as the result.
   */
  protected readonly dialogRef = inject<MatDialogRef<unknown, PickedUser>>(MatDialogRef);
}
