import { inject, Injectable, Injector, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { tap } from 'rxjs';
import { ApiClubConfigService } from '@communications/api-club-config.service';
import type { UrlRedirection } from '@core/records';
import { dialogOpener } from '@shared/dialogs/dialog-opener';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { attempt, showSuccess } from '@shared/feedback/attempt';
import type { RedirectionDialogData } from './edit-redirection-dialog.component';

const openRedirectionDialog = dialogOpener<RedirectionDialogData, { update: boolean; info: UrlRedirection }>(
  async () => (await import('./edit-redirection-dialog.component')).EditRedirectionDialogComponent,
);

/** Holds the club's redirections and all actions on them. */
@Injectable()
export class RedirectionDesk {
  private readonly apiClubConfigService = inject(ApiClubConfigService);
  private readonly injector = inject(Injector);

  /** This is null until the first list arrives. A later load that fails leaves the rows as they are. */
  readonly redirections = signal<UrlRedirection[] | null>(null);
  readonly loading = rxResource({
    stream: () => this.apiClubConfigService.getAllClubRedirections().pipe(tap((all) => this.redirections.set(all))),
  });

  async addRedirection(): Promise<void> {
    const result = await openRedirectionDialog(this.injector, { others: this.all() });
    if (result) this.show([...this.all(), result.info], 'module.club_settings.redirection_updated');
  }

  async editRedirection(info: UrlRedirection): Promise<void> {
    const result = await openRedirectionDialog(this.injector, { info, others: this.allBut(info) });
    if (!result) return;
    const rows = this.all().map((row) => (row.id === info.id ? result.info : row));
    this.show(rows, 'module.club_settings.redirection_updated');
  }

  async deleteRedirection(row: UrlRedirection): Promise<void> {
    if (!(await openConfirmDialog(this.injector, { type: 'delete-content-page', subject: row.oldUrl }))) return;
    const removing = this.apiClubConfigService.deleteClubRedirection(row.id);
    if (await attempt(this.injector, removing, 'module.club_settings.redirection_remove_error')) {
      this.show(this.allBut(row), 'module.club_settings.redirection_removed');
    }
  }

  private all(): UrlRedirection[] {
    return this.redirections() ?? [];
  }

  private allBut({ id }: UrlRedirection): UrlRedirection[] {
    return this.all().filter((row) => row.id !== id);
  }

  private show(rows: UrlRedirection[], message: string): void {
    this.redirections.set(rows);
    showSuccess(this.injector, message);
    this.loading.reload();
  }
}
