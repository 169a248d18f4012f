import { Component, inject, Injector, input } from '@angular/core';
import type { CompetitionRecord } from '@core/records';
import { CompetitionService } from '@core/services/competition.service';
import { RowMenuComponent } from '@shared/zaldek-table/cells/row-menu.component';
import { openDeleteDialog, openEditCompetitionDialog } from '../open-dialogs';
import { editAndRemove } from '../ui/edit-and-remove';

declare module '@core/services/competition.service' {
  interface CompetitionEvents {
    updateCompetition: { valid: true };
    removeCompetition: { valid: true };
  }
}

/** The menu of a row in the organizer's table of competitions. */
@Component({
  selector: 'app-competition-actions-cell',
  imports: [RowMenuComponent],
  template: `<app-row-menu [actions]="actions" />`,
})
export class CompetitionActionsCellComponent {
  private readonly competitionService = inject(CompetitionService);
  private readonly injector = inject(Injector);

  readonly rowData = input.required<{ competition: CompetitionRecord }>();

  protected readonly actions = editAndRemove(
    () => this.edit(),
    () => this.remove(),
  );

  private async edit(): Promise<void> {
    if (!(await openEditCompetitionDialog(this.injector, { competition: this.rowData().competition }))) return;
    this.competitionService.broadcast('updateCompetition', { valid: true });
  }

  private async remove(): Promise<void> {
    const { id, name } = this.rowData().competition;
    if (!(await openDeleteDialog(this.injector, name, { type: 'delete-competition', competitionId: id }))) return;
    this.competitionService.broadcast('removeCompetition', { valid: true });
  }
}
