import { inject, Injectable, Injector, signal } from '@angular/core';
import { tap } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiSectionsService } from '@communications/api-sections.service';
import { optimistic } from '@core/optimistic';
import { followingResource } from '@core/requests/following-resource';
import type { Id, SportSectionRecord } from '@core/records';
import { attemptWithDialog } from '@shared/dialogs/attempt-with-dialog';
import { runConfirmed } from '@shared/dialogs/confirm-dialog/run-confirmed';
import { dialogOpener } from '@shared/dialogs/dialog-opener';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { attempt } from '@shared/feedback/attempt';
import { orderSaver, sendMove } from '@shared/ordering/order-saver';
import type { Reordering } from '@shared/ordering/order-tree.component';
import { moved } from '@shared/ordering/tree';
import type { SelectionAction } from '@shared/zaldek-table/zaldek-table.component';

type Change = (sections: SportSectionRecord[]) => SportSectionRecord[];

const openSectionDialog = dialogOpener<{ id: Id } | undefined>(
  async () => (await import('./edit-sport-section-dialog.component')).EditSportSectionDialogComponent,
  {
    size: 'modal-sm',
  },
);

const removalErrors = {
  ESECTIONHASTEAMS: 'module.club_settings.section_has_teams',
  default: 'module.club.section_not_deleted',
};

const changing =
  (ids: readonly Id[], fields: Partial<SportSectionRecord>): Change =>
  (sections) =>
    sections.map((section) => (ids.includes(section.id) ? { ...section, ...fields } : section));

const removing =
  (ids: readonly Id[]): Change =>
  (sections) =>
    sections.filter(({ id }) => !ids.includes(id));

/** Holds the club's sections and all actions on them. */
@Injectable()
export class SectionDesk {
  private readonly apiSectionsService = inject(ApiSectionsService);
  private readonly injector = inject(Injector);
  private readonly saveOrder = orderSaver(() => this.loading);
  /** Changes that show ahead of their response are sent one after another, so that the last one counts. */
  private queue: Promise<unknown> = Promise.resolve();

  readonly loading = followingResource(['section'], {
    stream: () => this.apiSectionsService.getAllSections(true).pipe(tap((sections) => this.stored.set(sections))),
  });
  private readonly stored = signal<SportSectionRecord[]>([]);
  private readonly changes = optimistic(this.stored);
  readonly sections = this.changes.shown;

  async addSection(): Promise<void> {
    await openSectionDialog(this.injector);
  }

  async editSection({ id }: SportSectionRecord): Promise<void> {
    await openSectionDialog(this.injector, { id });
  }

  disableSection({ id, visibility }: SportSectionRecord): Promise<void> {
    const fields = { visibility: !visibility };
    return this.showAndSend(changing([id], fields), () => this.apiSectionsService.updateSection(fields, id));
  }

  reorder(order: Reordering<SportSectionRecord>): void {
    this.stored.update((sections) => moved(sections, order.row.id, order.place));
    const send = (sections: SportSectionRecord[]) =>
      this.apiSectionsService.updateSectionOrder(sections.map(({ id }, ord) => ({ ord, id })));
    void this.saveOrder(() => sendMove(order, this.apiSectionsService.getAllSections(true), send));
  }

  async deleteSection({ id, name }: SportSectionRecord): Promise<void> {
    if (!(await openConfirmDialog(this.injector, { type: 'delete-content-page', subject: name }))) return;
    if (await attempt(this.injector, this.apiSectionsService.deleteSection(id), removalErrors)) {
      this.stored.update(removing([id]));
    }
  }

  selectMultipleAction({ key, rows }: SelectionAction<SportSectionRecord>): Promise<boolean> {
    const ids = rows.map(({ id }) => id);
    return key === 'remove' ? this.remove(ids) : this.changeVisibility(ids, key === 'activate');
  }

  private async changeVisibility(ids: Id[], visibility: boolean): Promise<boolean> {
    const type = visibility ? 'activate-sections' : 'deactivate-sections';
    const save = () => this.apiSectionsService.updateSection({ visibility }, ids);
    const isDone = await runConfirmed(this.injector, { type, count: ids.length }, save);
    if (isDone) this.stored.update(changing(ids, { visibility }));
    return isDone;
  }

  private async remove(ids: Id[]): Promise<boolean> {
    const question = { type: 'remove-sections', count: ids.length } as const;
    const remove = () => this.apiSectionsService.deleteSection(ids);
    const isDone = await runConfirmed(this.injector, question, remove, { failed: removalErrors });
    if (isDone) this.stored.update(removing(ids));
    return isDone;
  }

  private async showAndSend(change: Change, request: () => Observable<unknown>): Promise<void> {
    const send = () => attemptWithDialog(this.injector, request().pipe(tap(() => this.stored.update(change))));
    await this.changes.during(change, () => (this.queue = this.queue.then(send)));
  }
}
