/*
 * Shows the lines it is given and closes with the user's choice; it changes no values itself. The
 * button for going on closes without a result and has the first focus, so that pressing Enter at
 * once overwrites nobody's values. The id around the text is the one that `askWhoseCount` names as
 * the question when it opens the dialog, so the two must stay the same.
 */
import { Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogFrameComponent } from '../dialogs/dialog-frame.component';
import type { Choice } from './merge';

/** Asks whose values count where two people have changed the same fields. The data are the fields with both values. */
@Component({
  selector: 'app-both-changed-dialog',
  imports: [DialogFrameComponent, MatButton, TranslatePipe],
  template: `
    <app-dialog-frame
      icon="fas fa-triangle-exclamation"
      [heading]="'module.shared.dialog.both_changed.title' | translate"
    >
      <div id="both-changed-question">
        <p>{{ 'module.shared.dialog.both_changed.text' | translate }}</p>
        <ul>
          @for (line of lines; track $index) {
            <li>{{ line }}</li>
          }
        </ul>
      </div>
      <button matButton="outlined" type="button" dialogActions cdkFocusInitial (click)="dialogRef.close()">
        {{ 'module.shared.dialog.both_changed.go_on' | translate }}
      </button>
      <button matButton="outlined" type="button" dialogActions (click)="dialogRef.close('theirs')">
        {{ 'module.shared.dialog.both_changed.take_theirs' | translate }}
      </button>
      <button matButton="filled" type="button" dialogActions (click)="dialogRef.close('own')">
        {{ 'module.shared.dialog.both_changed.replace' | translate }}
      </button>
    </app-dialog-frame>
  `,
  styles: `
    li {
      overflow-wrap: anywhere;
    }
  `,
})
export class BothChangedDialogComponent {
  /**
   * Closing with "theirs" or "own" settles all listed fields at once; there is no choice for a
   * single field.
   */
  protected readonly dialogRef = inject<MatDialogRef<unknown, Choice>>(MatDialogRef);
  /**
   * Finished, translated sentences, so the template uses no pipe on them. Two may read the same,
   * which is why the list is tracked by index.
   */
  protected readonly lines = inject<readonly string[]>(MAT_DIALOG_DATA);
}
