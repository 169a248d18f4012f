import { inject, Injectable, Injector, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { tap } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiSectionsService } from '@communications/api-sections.service';
import { optimistic } from '@core/optimistic';
import type { Id, SportSectionRecord } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { SectionsService } from '@core/services/sections.service';
import { attemptWithDialog } from '@shared/dialogs/attempt-with-dialog';
import { runConfirmed } from '@shared/dialogs/confirm-dialog/run-confirmed';
import { dialogOpener } from '@shared/dialogs/dialog-opener';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { attempt } from '@shared/feedback/attempt';
import type { SelectionAction } from '@shared/zaldek-table/zaldek-table.component';
import { SavedClub } from '../../saved-club.service';

type Change = (sections: SportSectionRecord[]) => SportSectionRecord[];

const openSectionDialog = dialogOpener<
  { info: SportSectionRecord } | undefined,
  { update: boolean; info: SportSectionRecord }
>(async () => (await import('./edit-sport-section-dialog.component')).EditSportSectionDialogComponent, {
  size: 'modal-sm',
});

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

const ordering =
  (ids: readonly Id[]): Change =>
  (sections) => {
    const placeOf = ({ id }: SportSectionRecord) => (ids.includes(id) ? ids.indexOf(id) : ids.length);
    return sections.map((section) => ({ ...section, ord: placeOf(section) })).sort((a, b) => a.ord - b.ord);
  };

/** Holds the club's sections and all actions on them. */
@Injectable()
export class SectionDesk {
  private readonly apiSectionsService = inject(ApiSectionsService);
  private readonly clubsService = inject(ClubsService);
  private readonly sectionsService = inject(SectionsService);
  private readonly savedClub = inject(SavedClub);
  private readonly injector = inject(Injector);
  private readonly clubId = this.clubsService.getClubId();
  /** Changes that show ahead of their response are sent one after another, so that the last one counts. */
  private queue: Promise<unknown> = Promise.resolve();

  readonly loading = rxResource({
    stream: () => this.apiSectionsService.getAllSections().pipe(tap((sections) => this.store(() => sections))),
  });
  private readonly stored = signal<SportSectionRecord[]>([]);
  private readonly changes = optimistic(this.stored);
  readonly sections = this.changes.shown;

  async addSection(): Promise<void> {
    const result = await openSectionDialog(this.injector);
    if (result) this.store((sections) => [...sections, result.info]);
  }

  async editSection(info: SportSectionRecord): Promise<void> {
    const result = await openSectionDialog(this.injector, { info });
    if (result) this.store(changing([info.id], result.info));
  }

  disableSection({ id, visibility }: SportSectionRecord): Promise<void> {
    const fields = { visibility: !visibility };
    return this.showAndSend(changing([id], fields), () => this.apiSectionsService.updateSection(fields, id));
  }

  reorder(sections: readonly SportSectionRecord[]): Promise<void> {
    const ids = sections.map(({ id }) => id);
    const order = ids.map((id, ord) => ({ ord, id }));
    return this.showAndSend(ordering(ids), () => this.apiSectionsService.updateSectionOrder(order));
  }

  async deleteSection({ id, name }: SportSectionRecord): Promise<void> {
    if (!(await openConfirmDialog(this.injector, { type: 'delete-content-page', subject: name }))) return;
    if (await attempt(this.injector, this.apiSectionsService.deleteSection(id), removalErrors)) {
      this.store(removing([id]));
    }
  }

  async selectMultipleAction({ key, rows }: SelectionAction<SportSectionRecord>): Promise<void> {
    const ids = rows.map(({ id }) => id);
    await (key === 'remove' ? this.remove(ids) : this.changeVisibility(ids, key === 'activate'));
  }

  private async changeVisibility(ids: Id[], visibility: boolean): Promise<void> {
    const type = visibility ? 'activate-sections' : 'deactivate-sections';
    const save = () => this.apiSectionsService.updateSection({ visibility }, ids);
    if (await runConfirmed(this.injector, { type, count: ids.length }, save)) this.store(changing(ids, { visibility }));
  }

  private async remove(ids: Id[]): Promise<void> {
    const question = { type: 'remove-sections', count: ids.length } as const;
    const remove = () => this.apiSectionsService.deleteSection(ids);
    if (await runConfirmed(this.injector, question, remove, { failed: removalErrors })) this.store(removing(ids));
  }

  private async showAndSend(change: Change, request: () => Observable<unknown>): Promise<void> {
    const send = () => attemptWithDialog(this.injector, request().pipe(tap(() => this.store(change))));
    await this.changes.during(change, () => (this.queue = this.queue.then(send)));
  }

  /** Takes over what the platform has accepted. The site's bars and lists read the sections from the club's record. */
  private store(change: Change): void {
    this.stored.update(change);
    const [club, section] = [this.clubsService.getClubData(), this.stored()];
    if (club?.id !== this.clubId) return;
    this.sectionsService.setSections(section);
    void this.savedClub.take({ ...club, section });
  }
}
