import { Component, computed, inject, Injector, input, linkedSignal, signal } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe } from '@ngx-translate/core';
import { AppService } from '@core/services/app.service';
import { ClubEditService } from '@features/club/shared/club-edit.service';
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
  private readonly appService = inject(AppService);
  private readonly clubEditService = inject(ClubEditService);
  private readonly injector = inject(Injector);

  readonly rowData = input.required<ClubRow>();

  protected readonly isListed = linkedSignal(() => this.rowData().appStatus);
  protected readonly isSending = signal(false);
  protected readonly switchName = computed(() =>
    this.isListed() ? 'module.admin.hide_in_app' : 'module.admin.show_in_app',
  );

  protected async edit(): Promise<void> {
    const club = await openClubDataDialog(this.injector, this.rowData());
    if (club) this.appService.broadcast('validateClub', club);
  }

  protected async toggleListed(): Promise<void> {
    this.isSending.set(true);
    this.setListed(!this.isListed());
    const saved = await this.clubEditService.updateClub().then(
      () => true,
      () => false,
    );
    if (!saved) this.setListed(!this.isListed());
    this.isSending.set(false);
    this.appService.broadcast('genericPublishClub', { saved });
  }

  private setListed(appStatus: boolean): void {
    const row = this.rowData();
    row.appStatus = appStatus;
    this.isListed.set(appStatus);
    this.clubEditService.saveClubSettings({ id: row.id, appStatus });
  }
}
