import { CdkDrag, CdkDragHandle, CdkDropList } from '@angular/cdk/drag-drop';
import type { CdkDragDrop } from '@angular/cdk/drag-drop';
import { afterNextRender, Component, inject, Injector, input, linkedSignal, output } from '@angular/core';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe } from '@ngx-translate/core';
import { switchMap } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiCompetitionsService } from '@communications/api-competitions.service';
import type { CompetitionGroupRecord, Id } from '@core/records';
import { showSuccess } from '@shared/feedback/attempt';
import { orderSaver } from '@shared/ordering/order-saver';
import { LabelPipe } from '@shared/text/label.pipe';
import { RowMenuComponent } from '@shared/zaldek-table/cells/row-menu.component';
import type { RowAction } from '@shared/zaldek-table/cells/row-menu.component';
import { openAddGroupDialog, openDeleteDialog, openEditPhaseDialog } from '../open-dialogs';
import { BoxComponent } from '../ui/box.component';
import { editAndRemove } from '../ui/edit-and-remove';
import { groupOrderBody, inOrderOf, phaseOrderBody, reordered } from './phase-order';
import type { PhaseWithGroups } from './phases-with-groups';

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
  readonly phases = input.required<readonly PhaseWithGroups[]>();
  readonly canEdit = input(false);
  readonly groupSelected = input<CompetitionGroupRecord>();
  readonly groupClicked = output<CompetitionGroupRecord>();
  /** The host loads the stored order again. */
  readonly orderRefused = output();

  /** Runs ahead of the platform while a new order is being saved. */
  protected readonly shown = linkedSignal(this.phases);
  private readonly sendOrder = orderSaver(() => this.orderRefused.emit());

  protected menuOf(phase: PhaseWithGroups): RowAction[] {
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
    event.preventDefault();
    this.move(index, index + step, phase);
    // An element that is moved in the document loses the focus.
    afterNextRender(() => (event.target as HTMLElement).focus(), { injector: this.injector });
  }

  private move(from: number, to: number, phase?: PhaseWithGroups): void {
    if (phase) this.moveGroup(from, to, phase);
    else this.movePhase(from, to);
  }

  private movePhase(from: number, to: number): void {
    const phases = reordered(this.shown(), from, to);
    if (!phases) return;
    this.shown.set(phases);
    const competition = this.competitionId();
    this.saveOrder(
      this.apiCompetitionsService
        .getCompetitionPhases(competition)
        .pipe(
          switchMap((stored) =>
            this.apiCompetitionsService.editCompetitionPhase(phaseOrderBody(inOrderOf(stored, phases)), competition),
          ),
        ),
    );
  }

  private moveGroup(from: number, to: number, phase: PhaseWithGroups): void {
    const groups = reordered(phase.groups, from, to);
    if (!groups) return;
    this.shown.update((phases) => phases.map((other) => (other.id === phase.id ? { ...other, groups } : other)));
    const competition = this.competitionId();
    this.saveOrder(
      this.apiCompetitionsService
        .getCompetitionPhaseGroups(phase.id, competition)
        .pipe(
          switchMap((stored) =>
            this.apiCompetitionsService.editCompetitionPhaseGroups(
              groupOrderBody(inOrderOf(stored, groups)),
              phase.id,
              competition,
            ),
          ),
        ),
    );
  }

  /** An order is sent with the whole records, which are read again first: somebody may have renamed one. */
  private saveOrder(request: Observable<unknown>): void {
    void this.sendOrder(() => request).then((isSaved) => isSaved && showSuccess(this.injector));
  }

  private async removePhase({ id, title, competitionId }: PhaseWithGroups): Promise<void> {
    await openDeleteDialog(this.injector, title, { type: 'delete-phase', competitionId, phaseId: id });
  }
}
