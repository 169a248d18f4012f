/*
 * Lets the user pick a season and then one of its teams, and closes the dialog with the chosen
 * team id. The signals form a chain: the loaded seasons give the default season, the season drives
 * the team request, the teams are grouped by visible section, and the first team in that grouping
 * becomes the default. A change in one link recomputes those after it, so picking another season
 * also replaces the chosen team.
 */
import { Component, computed, inject, linkedSignal, resource } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { MatDialogRef } from '@angular/material/dialog';
import { MatOptgroup, MatOption, MatSelect } from '@angular/material/select';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiSeasonsService } from '@communications/api-seasons.service';
import { ApiTeamsService } from '@communications/api-teams.service';
import type { Id } from '@core/records';
import { SectionsService } from '@core/services/sections.service';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { LoadFailedComponent } from '@shared/feedback/load-failed.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FormFields } from '@shared/forms/form-fields';

export interface TeamMembersAddDialogData {
  /** Someone asks the club to be verified as a player. */
  type: 'request-rol';
}

export interface TeamMembersAddDialogResult {
  team: Id;
}

const noTeam = '-1';

/** Asks for a team of one of the club's seasons. */
@Component({
  selector: 'app-team-members-add-dialog',
  imports: [
    DialogFrameComponent,
    FormFields,
    LoadFailedComponent,
    LoadStateComponent,
    MatOptgroup,
    MatOption,
    MatSelect,
    TranslatePipe,
  ],
  templateUrl: './team-members-add-dialog.component.html',
  styles: `
    mat-form-field {
      width: 100%;
      margin-top: var(--space-3);
    }
  `,
})
export class TeamMembersAddDialogComponent {
  private readonly apiSeasonsService = inject(ApiSeasonsService);
  private readonly apiTeamsService = inject(ApiTeamsService);
  private readonly sectionsService = inject(SectionsService);
  private readonly dialogRef = inject<MatDialogRef<unknown, TeamMembersAddDialogResult>>(MatDialogRef);

  protected readonly noTeam = noTeam;
  protected readonly seasons = resource({
    loader: async () => ({
      all: await firstValueFrom(this.apiSeasonsService.getSeasons()),
      current: await this.apiSeasonsService.getCurrentSeason(),
    }),
  });
  /**
   * Stays undefined until the seasons have loaded, which keeps the team resource below idle.
   */
  protected readonly season = linkedSignal(() =>
    this.seasons.hasValue() ? this.seasons.value().current?.id : undefined,
  );
  protected readonly teams = rxResource({
    params: () => this.season(),
    stream: ({ params }) => this.apiTeamsService.getClubTeams(params),
  });
  /**
   * Teams whose section is not visible drop out here, because the grouping starts from the
   * sections.
   */
  protected readonly teamsShow = computed(() => {
    const entries = this.teams.hasValue() ? this.teams.value() : [];
    return this.sectionsService.getVisibleSections().map(({ id, name }) => ({
      id,
      name,
      teams: entries.filter(({ sectionId }) => sectionId === id).map(({ team }) => team),
    }));
  });
  /**
   * Section order decides the default, not the order of the response: if section 1 is listed
   * before section 2, a team of section 1 wins even when it arrived last. With no teams, or while
   * they load, the value is noTeam.
   */
  protected readonly team = linkedSignal(() => this.teamsShow().flatMap(({ teams }) => teams)[0]?.id ?? noTeam);

  protected onSubmit(): void {
    this.dialogRef.close({ team: this.team() });
  }
}
