/*
 * Keeps the list of redirections in a signal and runs adding, editing and deleting. Each load
 * writes its result into that signal, from which the dialogs get the other redirections to check
 * against. A message of success follows only when a dialog reports a save or a deletion has gone
 * through.
 */
import { inject, Injectable, Injector, signal } from '@angular/core';
import { tap } from 'rxjs';
import { ApiClubConfigService } from '@communications/api-club-config.service';
import { followingResource } from '@core/requests/following-resource';
import type { UrlRedirection } from '@core/records';
import { dialogOpener } from '@shared/dialogs/dialog-opener';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { attempt, showSuccess } from '@shared/feedback/attempt';
import type { RedirectionDialogData } from './edit-redirection-dialog.component';

/**
 * The dialog's code is imported when it is first opened, and the import of its data type above
 * leaves no trace at run time.
 */
const openRedirectionDialog = dialogOpener<RedirectionDialogData, true>(
  async () => (await import('./edit-redirection-dialog.component')).EditRedirectionDialogComponent,
);

/** Holds the club's redirections and all actions on them. */
@Injectable()
export class RedirectionDesk {
  private readonly apiClubConfigService = inject(ApiClubConfigService);
  private readonly injector = inject(Injector);

  /** The list in memory, or null until it has arrived. A later load that fails leaves the rows as they are. */
  readonly redirections = signal<UrlRedirection[] | null>(null);
  readonly loading = followingResource(['club'], {
    stream: () => this.apiClubConfigService.getAllClubRedirections().pipe(tap((all) => this.redirections.set(all))),
  });

  async addRedirection(): Promise<void> {
    // Closing the dialog without saving gives no true, so nothing is confirmed.
    if (await openRedirectionDialog(this.injector, { others: this.all() })) this.confirmSave();
  }

  async editRedirection({ id }: UrlRedirection): Promise<void> {
    // The edited row is taken out, since it would otherwise clash with its own old path.
    const others = this.all().filter((row) => row.id !== id);
    if (await openRedirectionDialog(this.injector, { id, others })) this.confirmSave();
  }

  async deleteRedirection(row: UrlRedirection): Promise<void> {
    if (!(await openConfirmDialog(this.injector, { type: 'delete-content-page', subject: row.oldUrl }))) return;
    // Built only after the confirmation, so a refusal there leaves the redirection alone.
    const removing = this.apiClubConfigService.deleteClubRedirection(row.id);
    if (await attempt(this.injector, removing, 'module.club_settings.redirection_remove_error')) {
      showSuccess(this.injector, 'module.club_settings.redirection_removed');
    }
  }

  private all(): UrlRedirection[] {
    // Before the first load there is nothing to compare with, so the dialog gets an empty list.
    return this.redirections() ?? [];
  }

  private confirmSave(): void {
    showSuccess(this.injector, 'module.club_settings.redirection_updated');
  }
}
