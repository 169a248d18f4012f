/*
 * Lets the user gather teams from several lists, one season and section at a time. Loading the
 * choices sets the scope, the scope loads the teams, and offered() takes away those already chosen
 * or picked. Ticks live in the table only while its list is shown, so they must be moved into
 * pickedEarlier before the list changes. Confirming joins both sources and returns the newly
 * picked teams alone.
 */
import { Component, computed, inject, linkedSignal, resource, signal, viewChild } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { MatOption, MatSelect } from '@angular/material/select';
import { firstValueFrom, map } from 'rxjs';
import { ApiSeasonsService } from '@communications/api-seasons.service';
import { ApiSectionsService } from '@communications/api-sections.service';
import { ApiTeamsService } from '@communications/api-teams.service';
import { loadSeasons } from '@communications/seasons-resource';
import type { Id, TeamListEntry } from '@core/records';
import { TeamService } from '@core/services/team.service';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FormFields } from '@shared/forms/form-fields';
import type { TableConfigPrototype } from '@shared/zaldek-table/table-settings';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { accessTeamName } from '../registration-values';
import type { AccessTeamEntry } from '../registration-values';
import { ChoiceChipsComponent } from './choice-chips.component';

interface Scope {
  seasonId?: Id;
  sectionId?: Id;
}

/**
 * A function rather than a constant, so that each dialog gets a settings object of its own.
 */
const tableSettings = (): TableConfigPrototype<AccessTeamEntry> => ({
  title: 'teams',
  showTotalResults: true,
  noDataMessage: 'no_teams_found',
  multipleSelect: { showMultipleSelect: true },
  columns: {
    name: { title: 'name', type: 'text', sort: true, filter: true },
    description: { title: 'description', type: 'text', class: 'long-text', sort: true, filter: true },
  },
});

/** Picks further teams for a private registration, from any season and section. */
@Component({
  selector: 'app-registrations-select-teams-dialog',
  imports: [
    ChoiceChipsComponent,
    DialogFrameComponent,
    FormFields,
    LoadStateComponent,
    MatOption,
    MatSelect,
    ZaldekTableComponent,
  ],
  templateUrl: './select-teams-dialog.component.html',
  styles: 'app-choice-chips:not([hidden]) { display: block; margin-bottom: var(--space-3); }',
})
export class RegistrationsSelectTeamsDialogComponent {
  private readonly apiSeasonsService = inject(ApiSeasonsService);
  private readonly apiSectionsService = inject(ApiSectionsService);
  private readonly apiTeamsService = inject(ApiTeamsService);
  private readonly teamService = inject(TeamService);
  private readonly dialogRef = inject<MatDialogRef<unknown, { teams: AccessTeamEntry[] }>>(MatDialogRef);
  /**
   * Used only to keep these teams out of the list; they are not part of the result, and the opener
   * adds the new ones to them.
   */
  private readonly alreadyChosen = inject<{ teams?: AccessTeamEntry[] }>(MAT_DIALOG_DATA).teams ?? [];
  private readonly table = viewChild<ZaldekTableComponent<AccessTeamEntry>>(ZaldekTableComponent);

  protected readonly settings = tableSettings();
  protected readonly teamName = accessTeamName;
  protected readonly choices = resource({ loader: () => this.loadChoices() });
  /**
   * Starts from the shown season and the first section, either of which may be missing, and can
   * then be overwritten by show(). It stays undefined until the choices have loaded, and if
   * loading fails.
   */
  protected readonly scope = linkedSignal<Scope | undefined>(() => {
    if (!this.choices.hasValue()) return undefined;
    const { seasons, sections } = this.choices.value();
    return { seasonId: seasons.shown?.id, sectionId: sections.at(0)?.id };
  });
  /**
   * While the scope is undefined the resource stays idle, so no teams are requested before the
   * choices are there.
   */
  protected readonly teams = rxResource({
    params: this.scope,
    stream: ({ params: { seasonId, sectionId } }) =>
      this.apiTeamsService
        .getTeamsTable(seasonId, 'true', sectionId)
        .pipe(map((rows) => rows.map((row) => this.entryOf(row, seasonId)))),
  });
  /** The teams that were ticked in the lists shown before this one. */
  protected readonly pickedEarlier = signal<AccessTeamEntry[]>([]);
  /**
   * If team 1 was chosen before, team 2 was picked earlier and the list holds 1, 2 and 3, only 3
   * is offered. This also keeps a team from being picked twice, so confirm() can join its two
   * lists without a check.
   */
  protected readonly offered = computed(() => {
    const taken = new Set([...this.alreadyChosen, ...this.pickedEarlier()].map(({ id }) => id));
    return this.teams.hasValue() ? this.teams.value().filter(({ id }) => !taken.has(id)) : [];
  });

  protected show(change: Scope): void {
    // Must come before the scope changes, because the ticks are read from the table that still
    // shows the old list.
    this.keep(this.pickedEarlier());
    // Only the keys present in the change are replaced: { sectionId } alone keeps the season.
    this.scope.update((scope) => ({ ...scope, ...change }));
  }

  /** The table forgets its selection whenever its rows change, so that joins the earlier picks first. */
  protected keep(earlier: AccessTeamEntry[]): void {
    this.pickedEarlier.set([...earlier, ...this.selected()]);
  }

  protected confirm(): void {
    this.dialogRef.close({ teams: [...this.pickedEarlier(), ...this.selected()] });
  }

  private selected(): AccessTeamEntry[] {
    // The table may not be rendered, for instance while teams are loading, and then nothing counts
    // as selected.
    return this.table()?.getSelectedRows() ?? [];
  }

  private async loadChoices() {
    // Both requests run side by side, and if either fails the whole resource fails.
    const [sections, seasons] = await Promise.all([
      firstValueFrom(this.apiSectionsService.getAllSections()),
      loadSeasons(this.apiSeasonsService),
    ]);
    return { sections, seasons };
  }

  private entryOf({ team }: TeamListEntry, seasonId?: Id): AccessTeamEntry {
    const name = this.teamService.getTeamGameName(team, true) ?? '';
    // The title is stored with the entry because teams from different seasons can end up in one
    // list. It stays undefined if no season has this id.
    const season = this.choices.value()?.seasons.all.find(({ id }) => id === seasonId)?.title;
    return { id: team.id, name, description: team.description, season };
  }
}
