/*
 * Keeps the list of sections and carries out what the user does to it: adding, editing, hiding,
 * ordering and removing. The rows come from `loading` and are shown through `sections`, which can
 * be written to, so that a switch or a move is visible before the server has answered. Actions on
 * one section take its record, and those on several take a selection and ask for confirmation
 * first.
 */
import { inject, Injectable, Injector } from '@angular/core';
import { ApiSectionsService } from '@communications/api-sections.service';
import { loaded } from '@core/loaded';
import { followingResource } from '@core/requests/following-resource';
import type { Id, SportSectionRecord } from '@core/records';
import { attemptWithDialog } from '@shared/dialogs/attempt-with-dialog';
import { runConfirmed } from '@shared/dialogs/confirm-dialog/run-confirmed';
import { dialogOpener } from '@shared/dialogs/dialog-opener';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { attempt } from '@shared/feedback/attempt';
import { orderSaver, sendMove } from '@shared/ordering/order-saver';
import type { Reordering } from '@shared/ordering/order-tree.component';
import { changed, shownRows } from '@shared/ordering/tree';
import type { SelectionAction } from '@shared/zaldek-table/selection-actions';

/**
 * The dialog's code is imported when it is first needed. Opened without data it creates a section,
 * and with an id it edits that one.
 */
const openSectionDialog = dialogOpener<{ id: Id } | undefined>(
  async () => (await import('./edit-sport-section-dialog.component')).EditSportSectionDialogComponent,
  {
    size: 'modal-sm',
  },
);

/**
 * Single and multiple removal share these texts, so a refusal reads the same in both.
 */
const removalErrors = {
  ESECTIONHASTEAMS: 'module.club_settings.section_has_teams',
  default: 'module.club.section_not_deleted',
};

/** Holds the club's sections and all actions on them. */
@Injectable()
export class SectionDesk {
  private readonly apiSectionsService = inject(ApiSectionsService);
  private readonly injector = inject(Injector);
  /**
   * Passed as a function because `loading` is declared below: fields are initialised in order, and
   * reading it here directly would give undefined.
   */
  private readonly saveOrder = orderSaver(() => this.loading);

  readonly loading = followingResource(['section'], { stream: () => this.apiSectionsService.getAllSections(true) });
  readonly sections = shownRows(() => loaded(this.loading));

  async addSection(): Promise<void> {
    await openSectionDialog(this.injector);
  }

  async editSection({ id }: SportSectionRecord): Promise<void> {
    await openSectionDialog(this.injector, { id });
  }

  /** Shows the new state at once and takes it back if saving fails. */
  async disableSection({ id, visibility: former }: SportSectionRecord): Promise<void> {
    // Rewrites only the one row. For a visible section `former` is true: the row turns hidden,
    // false is sent, and a failed save shows true again.
    const show = (visibility: boolean) => this.sections.update((sections) => changed(sections, [id], { visibility }));
    show(!former);
    const saving = this.apiSectionsService.updateSection({ visibility: !former }, id);
    if (!(await attemptWithDialog(this.injector, saving))) show(former);
  }

  reorder(order: Reordering<SportSectionRecord>): void {
    // The rows are shown in their new order before anything is sent.
    this.sections.set(order.rows);
    const send = (sections: SportSectionRecord[]) =>
      this.apiSectionsService.updateSectionOrder(sections.map(({ id }, ord) => ({ ord, id })));
    // The list is requested inside the callback, so it is asked for when the save runs and not
    // when the row is dropped.
    void this.saveOrder(() => sendMove(order, this.apiSectionsService.getAllSections(true), send));
  }

  async deleteSection({ id, name }: SportSectionRecord): Promise<void> {
    // A refused question ends here, before any request is made.
    if (!(await openConfirmDialog(this.injector, { type: 'delete-content-page', subject: name }))) return;
    await attempt(this.injector, this.apiSectionsService.deleteSection(id), removalErrors);
  }

  selectMultipleAction(chosen: SelectionAction<SportSectionRecord>): Promise<boolean> {
    // Any key other than 'remove' and 'activate' ends as a deactivation, so a new kind of action
    // needs its own branch here.
    return chosen.key === 'remove' ? this.remove(chosen) : this.changeVisibility(chosen, chosen.key === 'activate');
  }

  private changeVisibility({ rows, leftOut }: SelectionAction<SportSectionRecord>, visibility: boolean) {
    const ids = rows.map(({ id }) => id);
    const type = visibility ? 'activate-sections' : 'deactivate-sections';
    // A function, so that the request is not made before `runConfirmed` calls it. `updateSection`
    // takes a list of ids here and a single id in `disableSection`.
    const save = () => this.apiSectionsService.updateSection({ visibility }, ids);
    return runConfirmed(this.injector, { type, count: ids.length }, save, {
      done: { rows: 'sections', action: visibility ? 'activate' : 'deactivate' },
      leftOut,
    });
  }

  private remove({ rows, leftOut }: SelectionAction<SportSectionRecord>): Promise<boolean> {
    const ids = rows.map(({ id }) => id);
    const question = { type: 'remove-sections', count: ids.length } as const;
    const remove = () => this.apiSectionsService.deleteSection(ids);
    return runConfirmed(this.injector, question, remove, {
      done: { rows: 'sections', action: 'remove' },
      leftOut,
      failed: removalErrors,
    });
  }
}
