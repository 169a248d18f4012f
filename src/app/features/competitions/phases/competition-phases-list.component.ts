/*
 * Shows phases with their groups and lets the user reorder both by dragging or with the arrow
 * keys. Both ways meet in `move`, which works on the groups if a phase is given and on the phases
 * otherwise. The new order goes into `shown` at once, and the request follows through `saveOrder`.
 * The resource in `phases` belongs to the parent, and a new value in it replaces whatever `shown`
 * holds.
 */
import { CdkDrag, CdkDragHandle, CdkDropList } from '@angular/cdk/drag-drop';
import type { CdkDragDrop } from '@angular/cdk/drag-drop';
import { afterNextRender, Component, inject, Injector, input, linkedSignal, output } from '@angular/core';
import type { WritableResource } from '@angular/core';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe } from '@ngx-translate/core';
import { ApiCompetitionsService } from '@communications/api-competitions.service';
import type { CompetitionGroupRecord, CompetitionPhaseRecord, Id } from '@core/records';
import { showSuccess } from '@shared/feedback/attempt';
import { orderSaver, sendMove } from '@shared/ordering/order-saver';
import { changed } from '@shared/ordering/tree';
import { LabelPipe } from '@shared/text/label.pipe';
import { RowMenuComponent } from '@shared/zaldek-table/cells/row-menu.component';
import type { RowAction } from '@shared/zaldek-table/cells/row-menu.component';
import { openAddGroupDialog, openDeleteDialog, openEditPhaseDialog } from '../open-dialogs';
import { BoxComponent } from '../ui/box.component';
import { editAndRemove } from '../ui/edit-and-remove';
import { groupOrderBody, phaseOrderBody, reordered } from './phase-order';
import type { PhaseWithGroups } from './phases-with-groups';

/**
 * Other keys are absent, so a lookup gives undefined and `moveByKey` leaves them alone.
 */
const steps: Partial<Record<string, number>> = { ArrowUp: -1, ArrowDown: 1 };

/** The phases of a competition with their groups. */
@Component({
  selector: 'app-competition-phases-list',
  imports: [BoxComponent, CdkDrag, CdkDragHandle, CdkDropList, LabelPipe, MatTooltip, RowMenuComponent, TranslatePipe],
  templateUrl: './competition-phases-list.component.html',
  styleUrl: './competition-phases-list.component.scss',
})
export class CompetitionPhasesListComponent {
  private readonly apiCompetitionsService = inject(ApiCompetitionsService);
  private readonly injector = inject(Injector);

  readonly competitionId = input.required<Id>();
  readonly phases = input.required<WritableResource<PhaseWithGroups[] | undefined>>();
  readonly canEdit = input(false);
  readonly groupSelected = input<CompetitionGroupRecord>();
  readonly groupClicked = output<CompetitionGroupRecord>();

  /** Runs ahead of the platform while a new order is being saved. */
  protected readonly shown = linkedSignal<readonly PhaseWithGroups[]>(() => this.phases().value() ?? []);
  /**
   * The resource is passed as a function because the required input cannot be read while the
   * fields are being set up.
   */
  private readonly sendOrder = orderSaver(() => this.phases());

  protected menuOf(phase: PhaseWithGroups): RowAction[] {
    // Both callbacks hold on to this phase and run only when their action is chosen.
    return editAndRemove(
      () => openEditPhaseDialog(this.injector, { competitionId: this.competitionId(), id: phase.id }),
      () => this.removePhase(phase),
    );
  }

  protected async add(): Promise<void> {
    await openAddGroupDialog(this.injector, { competitionId: this.competitionId(), phases: this.shown() });
  }

  /** `phase` is given for the list of its groups. A drop outside the list is reported too, and must change nothing. */
  protected drop(event: CdkDragDrop<unknown>, phase?: PhaseWithGroups): void {
    if (event.isPointerOverContainer) this.move(event.previousIndex, event.currentIndex, phase);
  }

  protected moveByKey(event: KeyboardEvent, index: number, phase?: PhaseWithGroups): void {
    const step = steps[event.key];
    if (!step) return;
    // Keeps the arrow key from scrolling the page. It comes after the check above, so Tab and
    // other keys act as usual.
    event.preventDefault();
    // The target is not checked here: ArrowUp on row 0 passes on -1, and ArrowDown on the last of
    // three rows passes on 3. A move ends without a request when `reordered` returns nothing.
    this.move(index, index + step, phase);
    // An element that is moved in the document loses the focus.
    afterNextRender(() => (event.target as HTMLElement).focus(), { injector: this.injector });
  }

  private move(from: number, to: number, phase?: PhaseWithGroups): void {
    if (phase) this.moveGroup(from, to, phase);
    else this.movePhase(from, to);
  }

  private movePhase(from: number, to: number): void {
    const order = reordered(this.shown(), from, to);
    if (!order) return;
    // Set before the request is sent, so the row stays where it was dropped while the save is
    // under way.
    this.shown.set(order.rows);
    // The id is read once, so fetching and sending concern the same competition even if the input
    // changes in between.
    const [api, competition] = [this.apiCompetitionsService, this.competitionId()];
    // The body is built from the rows that `sendMove` hands over, not from `shown`.
    const send = (phases: CompetitionPhaseRecord[]) => api.editCompetitionPhase(phaseOrderBody(phases), competition);
    // Wrapped in a function, so that `sendOrder` decides when the requests start.
    this.saveOrder(() => sendMove(order, api.getCompetitionPhases(competition), send));
  }

  private moveGroup(from: number, to: number, { id, groups }: PhaseWithGroups): void {
    const order = reordered(groups, from, to);
    if (!order) return;
    // Replaces the groups of this one phase in `shown`; the order of the phases themselves stays.
    this.shown.update((phases) => changed(phases, [id], { groups: order.rows }));
    const [api, competition] = [this.apiCompetitionsService, this.competitionId()];
    // `id` is the phase's, and it goes along because the order of groups is saved per phase.
    const send = (rows: CompetitionGroupRecord[]) =>
      api.editCompetitionPhaseGroups(groupOrderBody(rows), id, competition);
    this.saveOrder(() => sendMove(order, api.getCompetitionPhaseGroups(id, competition), send));
  }

  private saveOrder(send: () => Promise<unknown>): void {
    // The handlers do not wait for the save, hence `void`. The success message appears only if the
    // result is truthy.
    void this.sendOrder(send).then((isSaved) => isSaved && showSuccess(this.injector));
  }

  private async removePhase({ id, title, competitionId }: PhaseWithGroups): Promise<void> {
    // The competition id is taken from the phase and not from the input. Nothing is taken out of
    // `shown` here.
    await openDeleteDialog(this.injector, title, { type: 'delete-phase', competitionId, phaseId: id });
  }
}
