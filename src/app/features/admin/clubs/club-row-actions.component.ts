/*
 * Draws three buttons for a club in the table: enter it, edit it, and list or hide it in the
 * application. Entering is handed on as a broadcast, and editing is left to the club dialog. The
 * toggle is handled here: it shows the new state at once, saves it in the background and goes back
 * if saving fails.
 */
import { Component, computed, inject, Injector, input, linkedSignal, signal } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe } from '@ngx-translate/core';
import { ApiClubsService } from '@communications/api-clubs.service';
import { beforeSave } from '@core/requests/before-save';
import { AppService } from '@core/services/app.service';
import { ClubEditService } from '@features/club/shared/club-edit.service';
import { attempt, showSuccess } from '@shared/feedback/attempt';
import { NamedAfterRowDirective } from '@shared/zaldek-table/cells/row-name';
import type { ClubRow } from './club-row';
import { openClubDataDialog } from './open-dialogs';

/** Edits the club of a row, and toggles whether the general phone application lists it. */
@Component({
  selector: 'app-club-row-actions',
  imports: [MatIconButton, MatTooltip, NamedAfterRowDirective, TranslatePipe],
  template: `
    <button
      appNamedAfterRow
      matIconButton
      type="button"
      [attr.aria-label]="'module.admin.enter_club' | translate"
      [matTooltip]="'module.admin.enter_club' | translate"
      (click)="enter()"
    >
      <i class="fas fa-arrow-right-to-bracket" aria-hidden="true"></i>
    </button>
    <button
      appNamedAfterRow
      matIconButton
      type="button"
      [attr.aria-label]="'module.admin.edit_club' | translate"
      [matTooltip]="'module.admin.edit_club' | translate"
      (click)="edit()"
    >
      <i class="fas fa-pen" aria-hidden="true"></i>
    </button>
    <button
      appNamedAfterRow
      matIconButton
      type="button"
      [attr.aria-label]="switchName() | translate"
      [matTooltip]="switchName() | translate"
      [disabled]="isSending()"
      (click)="toggleListed()"
    >
      <i [class]="isListed() ? 'fas fa-eye' : 'fas fa-eye-slash'" aria-hidden="true"></i>
    </button>
  `,
  styles: `
    :host {
      white-space: nowrap;
    }
  `,
})
export class ClubRowActionsComponent {
  private readonly apiClubsService = inject(ApiClubsService);
  private readonly appService = inject(AppService);
  private readonly clubEditService = inject(ClubEditService);
  private readonly injector = inject(Injector);

  readonly rowData = input.required<ClubRow>();

  /**
   * A writable copy of the row's value. The toggle can change it ahead of the server, and a new
   * row passed in by the table replaces whatever was set locally.
   */
  protected readonly isListed = linkedSignal(() => this.rowData().appStatus);
  /**
   * Disables the toggle while a change is under way, so that a second click cannot start a
   * competing save.
   */
  protected readonly isSending = signal(false);
  /**
   * Names what a click will do, whereas the icon shows the present state: a listed club has the
   * open eye and the text for hiding it.
   */
  protected readonly switchName = computed(() =>
    this.isListed() ? 'module.admin.hide_in_app' : 'module.admin.show_in_app',
  );

  /** A new club has neither a site nor members yet, so this is the only way to its first administrator. */
  protected enter(): void {
    this.appService.broadcast('setClubId', { id: this.rowData().id, url: '/admin' });
  }

  protected async edit(): Promise<void> {
    // The dialog resolves with the saved club, so closing it without saving shows no success
    // message.
    if (await openClubDataDialog(this.injector, { id: this.rowData().id })) showSuccess(this.injector);
  }

  /**
   * Flips the state first and then waits for the server. For a listed club appStatus is false, so
   * the icon changes at once; if saving fails, !appStatus restores true.
   */
  protected async toggleListed(): Promise<void> {
    this.isSending.set(true);
    const appStatus = !this.isListed();
    this.isListed.set(appStatus);
    const saving = this.list(appStatus);
    const isSaved = await attempt(this.injector, saving, 'module.admin.club_not_changed');
    if (isSaved) showSuccess(this.injector, 'module.admin.club_changed');
    else this.isListed.set(!appStatus);
    // Comes after a possible rollback, so the button is enabled again only once isListed has
    // settled.
    this.isSending.set(false);
  }

  /**
   * Reads the club again instead of using the row, so that the update starts from the stored
   * record and not from what the table loaded earlier. The row would not do as it is anyway, since
   * clubRow may have filled its editableName from another name.
   */
  private async list(appStatus: boolean): Promise<void> {
    // If this read fails, no update is sent, and the error reaches the attempt call in
    // toggleListed through the returned promise.
    const club = await beforeSave(this.apiClubsService.getClub(this.rowData().id));
    // The jerseys go along with the change, as an empty list if the club has none.
    await this.clubEditService.updateClub(club, { id: club.id, appStatus, jerseys: club.jerseys ?? [] });
  }
}
