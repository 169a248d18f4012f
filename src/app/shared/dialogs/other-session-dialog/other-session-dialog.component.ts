import { Component, computed, DOCUMENT, effect, inject, Injector, linkedSignal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import type { Me } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { UnsavedChanges } from '../../forms/unsaved-changes';
import { startOver } from '../../start-over';
import { DialogFrameComponent } from '../dialog-frame.component';
import { signInAgain } from '../open-dialogs';

/**
 * Shown when another tab has signed in or out. What was typed stays behind the dialog, and is there again once this
 * tab's user has signed in anew, in whichever tab.
 */
@Component({
  selector: 'app-other-session-dialog',
  imports: [DialogFrameComponent, MatButton, TranslatePipe],
  template: `
    <app-dialog-frame [heading]="'global.state.session_changed' | translate" [locked]="!!ownName" [closesWith]="true">
      <p id="other-session-question">
        @if (otherName(); as name) {
          {{ 'global.state.session_of' | translate: { name } }}
        } @else {
          {{ 'global.state.session_of_nobody' | translate }}
        }
      </p>
      @if (ownName; as name) {
        <button matButton="outlined" type="button" dialogActions (click)="signIn()">
          {{ 'global.state.continue_as' | translate: { name } }}
        </button>
      }
      <button matButton="filled" type="button" dialogActions cdkFocusInitial (click)="follow()">
        @if (otherName(); as name) {
          {{ 'global.state.continue_as' | translate: { name } }}
        } @else {
          {{ 'global.state.continue_signed_out' | translate }}
        }
      </button>
    </app-dialog-frame>
  `,
})
export class OtherSessionDialogComponent {
  private readonly authService = inject(AuthService);
  private readonly unsavedChanges = inject(UnsavedChanges);
  private readonly injector = inject(Injector);
  private readonly location = inject(DOCUMENT).location;

  /** Empty in a visitor's tab, which shows nothing private and may stay as it is. */
  protected readonly ownName = this.authService.getName();
  /** Stays as it was while the dialog fades out, which takes until a tab in the background is shown again. */
  private readonly other = linkedSignal<{ me?: Me } | null, { me?: Me } | null>({
    source: this.authService.otherSession,
    computation: (session, previous) => session ?? previous?.value ?? null,
  });
  protected readonly otherName = computed(() => this.authService.nameOf(this.other()?.me));

  constructor() {
    const dialogRef = inject<MatDialogRef<unknown, true>>(MatDialogRef);
    effect(() => {
      if (!this.authService.otherSession()) dialogRef.close(true);
    });
  }

  protected signIn(): void {
    void signInAgain(this.injector, { hidesLinks: true });
  }

  protected async follow(): Promise<void> {
    if (this.ownName) return startOver(this.injector);
    if (await this.unsavedChanges.mayLose()) this.location.reload();
  }
}
