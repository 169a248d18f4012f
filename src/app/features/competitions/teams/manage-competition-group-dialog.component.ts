/*
 * Loads the competition's teams and the group's members together, lets the user tick teams and
 * sends the resulting list. The ticks live in `selected` alone: `lists` fills it from the group's
 * members and reads it back through a small adapter, `setSelected` changes it, and `hasTooFew`
 * counts it. `teams` and `found` derive what is on show, so a search hides teams without unticking
 * them.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { forkJoin } from 'rxjs';
import { ApiCompetitionsService } from '@communications/api-competitions.service';
import type { Id } from '@core/records';
import { OrganizationsService } from '@core/services/organizations.service';
import { TeamService } from '@core/services/team.service';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FormFields } from '@shared/forms/form-fields';
import { recordForm } from '@shared/forms/record-form';
import { IconButtonComponent } from '@shared/icon-button.component';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { competitionLink } from '../competition-links';
import type { GroupData } from '../open-dialogs';
import { listedTeams, matchesSearch } from './group-teams';

/** Chooses which of the competition's teams play in a group. */
@Component({
  selector: 'app-manage-competition-group-dialog',
  imports: [
    AlertsComponent,
    DialogFrameComponent,
    FormFields,
    IconButtonComponent,
    LazyLoadImageDirective,
    LoadStateComponent,
  ],
  templateUrl: './manage-competition-group-dialog.component.html',
  styleUrl: './manage-competition-group-dialog.component.scss',
})
export class ManageCompetitionGroupDialogComponent {
  private readonly apiCompetitionsService = inject(ApiCompetitionsService);
  private readonly dialogRef = inject<MatDialogRef<unknown, void>>(MatDialogRef);
  /**
   * `noTeams` and `minimum` read this while the fields are being set up, so it must be declared
   * above them.
   */
  private readonly data = inject<GroupData>(MAT_DIALOG_DATA);
  protected readonly teamService = inject(TeamService);

  protected readonly selected = signal<Id[]>([]);
  /**
   * In place of real controls, `recordForm` gets an object with two methods of a form group. A
   * patch without `teams` leaves the ticks as they are.
   */
  protected readonly lists = recordForm('competition', {
    load: () => {
      const { phase, group } = this.data;
      return forkJoin({
        ofCompetition: this.apiCompetitionsService.getCompetitionsAssociateTeams(phase.competitionId),
        ofGroup: this.apiCompetitionsService.getCompetitionPhaseGroupsTeams(group.id, phase.competitionId, phase.id),
      });
    },
    form: {
      getRawValue: () => ({ teams: this.selected() }),
      patchValue: ({ teams }) => this.selected.set(teams ?? this.selected()),
    },
    values: ({ ofGroup }) => ({ teams: ofGroup.map(({ teamId }) => teamId) }),
  });
  protected readonly teams = computed(() => {
    const lists = this.lists.stored();
    return lists ? listedTeams(lists.ofCompetition, lists.ofGroup) : [];
  });
  /** A competition gets its teams on its own page. */
  protected readonly noTeams = {
    text: 'module.competition.no_associated_teams',
    link: competitionLink(inject(OrganizationsService).getOrganizationId(), this.data.phase.competitionId),
    linkText: 'module.competition.show_competition',
  };
  protected readonly search = signal('');
  protected readonly found = computed(() => this.teams().filter((team) => matchesSearch(team, this.search())));

  /**
   * A playoff needs two different teams, another phase one. The set below keeps a repeated id from
   * counting twice: ['4', '4'] is too few for a playoff.
   */
  private readonly minimum = this.data.phase.type === 'playoff' ? 2 : 1;
  protected readonly hasTooFew = computed(() => new Set(this.selected()).size < this.minimum);

  protected setSelected(id: Id, isSelected: boolean): void {
    // Taking the id out before adding it keeps it from standing twice if it is ticked again. The
    // new array also matters: a signal that gets the same array back doesn't notify its readers.
    this.selected.update((ids) => [...ids.filter((other) => other !== id), ...(isSelected ? [id] : [])]);
  }

  /** The platform replaces all of the group's teams. */
  protected save(): Promise<void> {
    const { phase, group } = this.data;
    return this.lists.submit(
      ({ teams }, present) => {
        const listed = listedTeams(present!.ofCompetition, present!.ofGroup).map(({ id }) => id);
        // The ids are sent in the order of the list, not of ticking, and those not listed drop
        // out: ticks ['9', '7', '2'] with the list 2, 3, 9, 1 give ['2', '9'].
        const ids = listed.filter((id) => teams.includes(id));
        return this.apiCompetitionsService.editCompetitionPhaseGroupsTeams(
          phase.id,
          group.id,
          ids,
          phase.competitionId,
        );
      },
      () => this.dialogRef.close(),
      { 409: 'module.competition.admin_teams_error' },
    );
  }
}
