import { Component, computed, inject, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, forkJoin, map, tap } from 'rxjs';
import { ApiCompetitionsService } from '@communications/api-competitions.service';
import type { Id, Json } from '@core/records';
import { CompetitionService } from '@core/services/competition.service';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FormFields } from '@shared/forms/form-fields';
import { submission } from '@shared/forms/submission';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import type { GroupData } from '../open-dialogs';
import { LineButtonComponent } from '../ui/line-button.component';
import { listedTeams, matchesSearch } from './group-teams';

/** Chooses which of the competition's teams play in a group. */
@Component({
  selector: 'app-manage-competition-group-dialog',
  imports: [
    AlertsComponent,
    DialogFrameComponent,
    FormFields,
    LazyLoadImageDirective,
    LineButtonComponent,
    LoadStateComponent,
    TranslatePipe,
  ],
  templateUrl: './manage-competition-group-dialog.component.html',
  styleUrl: './manage-competition-group-dialog.component.scss',
})
export class ManageCompetitionGroupDialogComponent {
  private readonly apiCompetitionsService = inject(ApiCompetitionsService);
  private readonly competitionService = inject(CompetitionService);
  private readonly dialogRef = inject<MatDialogRef<unknown, Json>>(MatDialogRef);
  private readonly data = inject<GroupData>(MAT_DIALOG_DATA);

  /** A save replaces all of the group's teams, so they are read here: the page's own list may be out of date. */
  protected readonly teams = rxResource({
    stream: () => {
      const { phase, group } = this.data;
      return forkJoin([
        this.apiCompetitionsService.getCompetitionsAssociateTeams(phase.competitionId),
        this.apiCompetitionsService.getCompetitionPhaseGroupsTeams(group.id, phase.competitionId, phase.id),
      ]).pipe(
        tap(([, ofGroup]) => this.selected.set(ofGroup.map(({ teamId }) => teamId))),
        map(([ofCompetition, ofGroup]) => listedTeams(ofCompetition, ofGroup)),
      );
    },
  });
  protected readonly search = signal('');
  protected readonly found = computed(() => this.teams.value()?.filter((team) => matchesSearch(team, this.search())));

  protected readonly selected = signal<Id[]>([]);
  private readonly isChanged = signal(false);
  private readonly minimum = this.data.phase.type === 'playoff' ? 2 : 1;
  protected readonly hasTooFew = computed(() => new Set(this.selected()).size < this.minimum);
  protected readonly sending = submission(() => this.isChanged());

  protected setSelected(id: Id, isSelected: boolean): void {
    this.selected.update((ids) => [...ids.filter((other) => other !== id), ...(isSelected ? [id] : [])]);
    this.isChanged.set(true);
  }

  protected async save(): Promise<void> {
    const { phase, group } = this.data;
    const ids = this.teams
      .value()!
      .map(({ id }) => id)
      .filter((id) => this.selected().includes(id));
    const request = this.apiCompetitionsService.editCompetitionPhaseGroupsTeams(
      phase.id,
      group.id,
      ids,
      phase.competitionId,
    );
    await this.sending.run(
      async () => {
        const saved = await firstValueFrom(request);
        this.competitionService.broadcast('refresh', '');
        this.dialogRef.close(saved);
      },
      { 409: 'module.competition.admin_teams_error' },
    );
  }
}
