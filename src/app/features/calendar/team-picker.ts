/*
 * Supplies the data and the state behind selects for season, section and team. `clubLists` loads
 * the seasons and sections, and `teamPicker` puts a form on top: the loaded lists preset season
 * and section, the season and section decide which teams are loaded, and each new list of teams
 * sets the team again. Both functions call `inject`, so they have to be called in an injection
 * context.
 */
import { computed, effect, inject, resource } from '@angular/core';
import { rxResource, toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { firstValueFrom } from 'rxjs';
import { ApiSeasonsService } from '@communications/api-seasons.service';
import { ApiSectionsService } from '@communications/api-sections.service';
import { ApiTeamsService } from '@communications/api-teams.service';
import { loadSeasons, seasonForNew } from '@communications/seasons-resource';
import { loaded } from '@core/loaded';
import type { Id } from '@core/records';
import { TeamService } from '@core/services/team.service';

/** Loads the club's seasons and sections. `seasonId` is the season to show, `newSeasonId` that of something new. */
export function clubLists(isNeeded = () => true) {
  const apiSeasons = inject(ApiSeasonsService);
  const apiSections = inject(ApiSectionsService);
  return resource({
    // False becomes undefined, which keeps the resource idle until `isNeeded` returns true.
    params: () => isNeeded() || undefined,
    loader: async () => {
      // Both requests run side by side, and if either fails the whole resource fails.
      const [seasons, sections] = await Promise.all([
        loadSeasons(apiSeasons),
        firstValueFrom(apiSections.getAllSections()),
      ]);
      return {
        seasons: seasons.all.map(({ title, ...season }) => ({ ...season, name: title })),
        sections: sections.map(({ id, name }) => ({ id, name })),
        seasonId: seasons.shown?.id ?? null,
        newSeasonId: seasonForNew(seasons)?.id ?? null,
      };
    },
  });
}

/**
 * The state of three selects: season, section, and a visible team of those. `picksFirst` preselects the first ones, `isForNew`
 * the season in which something new begins.
 */
export function teamPicker(isNeeded: () => boolean, { picksFirst = false, isForNew = false } = {}) {
  const apiTeams = inject(ApiTeamsService);
  const teamService = inject(TeamService);
  const form = new FormGroup({
    season: new FormControl<Id | null>(null),
    section: new FormControl<Id | null>(null),
    team: new FormControl<Id | null>(null, Validators.required),
  });
  // The destructuring relies on the order of the keys in the group: season, section, team. The
  // initial null matches the controls, whose `valueChanges` tell nothing until the first change.
  const [season, section, teamId] = Object.values(form.controls).map((control) =>
    toSignal(control.valueChanges, { initialValue: null }),
  );
  const lists = clubLists(isNeeded);
  const entries = rxResource({
    // Without a season no teams are requested; without a section the teams of the whole season
    // are.
    params: () => (season() ? { season: season()!, section: section() ?? undefined } : undefined),
    stream: ({ params }) => apiTeams.getTeams(params.season, 'true', params.section),
  });
  const teams = computed(() =>
    (loaded(entries) ?? []).map(({ teamId: id, team }) => ({
      id,
      name: teamService.getTeamGameName(team, true) ?? '',
    })),
  );
  // Also runs before the lists are there and then sets both controls to null. A later reload of
  // the lists replaces what the user has chosen.
  effect(() => {
    const { seasonId = null, newSeasonId = null, sections = [] } = loaded(lists) ?? {};
    form.patchValue({
      season: isForNew ? newSeasonId : seasonId,
      section: picksFirst ? (sections.at(0)?.id ?? null) : null,
    });
  });
  // Another season or section brings another list, so the former team must not stay selected.
  // Without `picksFirst` the team becomes null, which `Validators.required` rejects until the user
  // picks one.
  effect(() => {
    const first = teams().at(0);
    form.controls.team.setValue(picksFirst && first ? first.id : null);
  });
  return { form, lists, entries, teams, teamId };
}
