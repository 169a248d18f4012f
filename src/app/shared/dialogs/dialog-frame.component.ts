import { Component, effect, inject, input } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatDialogActions, MatDialogContent, MatDialogRef, MatDialogTitle } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';

/**
 * What every dialog is built of: a title that names it, its content, and the actions, which carry `dialogActions`.
 *
 *     <app-dialog-frame icon="fas fa-user" [heading]="'module.login.title' | translate">
 *       …
 *       <button matButton="filled" dialogActions>…</button>
 *     </app-dialog-frame>
 */
@Component({
  selector: 'app-dialog-frame',
  imports: [MatDialogActions, MatDialogContent, MatDialogTitle, MatIconButton, TranslatePipe],
  template: `
    <header>
      <h2 mat-dialog-title>
        @if (icon(); as icon) {
          <i [class]="icon" aria-hidden="true"></i>
        }
        {{ heading() }}
      </h2>
      @if (!locked()) {
        <button
          matIconButton
          type="button"
          [attr.aria-label]="'global.common.close' | translate"
          (click)="dialogRef.close(closesWith())"
        >
          <span aria-hidden="true">×</span>
        </button>
      }
    </header>
    <mat-dialog-content><ng-content /></mat-dialog-content>
    <mat-dialog-actions align="end"><ng-content select="[dialogActions]" /></mat-dialog-actions>
  `,
  styleUrl: './dialog-frame.component.scss',
  host: { class: 'modal-zaldek' },
})
export class DialogFrameComponent {
  protected readonly dialogRef = inject(MatDialogRef);

  readonly heading = input.required<string>();
  readonly icon = input<string>();
  /** Nobody can close the dialog by hand: no close mark, no Escape, no click outside. */
  readonly locked = input(false);
  /** Something has been typed: a click outside or Escape must not throw it away. */
  readonly keepsOpen = input(false);
  /** What the close mark hands to the opener. */
  readonly closesWith = input<unknown>();

  constructor() {
    effect(() => {
      this.dialogRef.disableClose = this.locked() || this.keepsOpen();
    });
  }
}
