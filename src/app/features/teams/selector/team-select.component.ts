/*
 * Turns the query parameters into a season, section and competition, and loads the matching teams
 * as groups of cards. Data flows one way: choose() only navigates, the changed query recomputes
 * the signals, and the resources reload from those. Each stage waits for the one before it: the
 * season, then the section, then for an organization the competitions, and last the teams. An
 * effect passes the result on to TeamService.
 */
import { Component, computed, effect, inject, linkedSignal, untracked } from '@angular/core';
import { rxResource, toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router } from '@angular/router';
import type { Params } from '@angular/router';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { map, of } from 'rxjs';
import type { Observable } from 'rxjs';
import { GlobalVars } from '@globals/globals.variable';
import { ApiCompetitionsService } from '@communications/api-competitions.service';
import { ApiTeamsService } from '@communications/api-teams.service';
import { seasonOf, seasonsResource } from '@communications/seasons-resource';
import type { Id, TeamRecord } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { TeamService } from '@core/services/team.service';
import { usePage } from '@layout/use-page';
import { TeamsAsideComponent } from '@layout/widgets/teams-aside/teams-aside.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { TeamCardComponent } from './team-card.component';
import { TeamChoicesComponent } from './team-choices.component';
import { all, categoryOf, competitionGroups, firstInUse, seasonGroups, sectionIn } from './team-groups';
import type { Choice, TeamCards } from './team-groups';

/** Shows the teams of a season as cards. The choices live in the URL, so that links and the back button keep them. */
@Component({
  selector: 'app-team-select',
  imports: [LoadStateComponent, TeamCardComponent, TeamChoicesComponent, TeamsAsideComponent, TranslatePipe],
  templateUrl: './team-select.component.html',
  styleUrl: './team-select.component.scss',
})
export default class TeamSelectComponent {
  private readonly apiCompetitionsService = inject(ApiCompetitionsService);
  private readonly apiTeamsService = inject(ApiTeamsService);
  private readonly authService = inject(AuthService);
  private readonly clubsService = inject(ClubsService);
  private readonly router = inject(Router);
  private readonly teamService = inject(TeamService);
  private readonly translate = inject(TranslateService);
  /**
   * The router's query parameters emit on subscription, so requireSync holds and the signal has a
   * value from the start.
   */
  private readonly query = toSignal(inject(ActivatedRoute).queryParams, { requireSync: true });
  protected readonly globalVars = inject(GlobalVars);

  /**
   * Kept by reference: isOutdated compares objects, not their contents.
   */
  private readonly openingQuery = this.query();
  /** The server has rendered the fields for a visitor and for the URL that was opened. */
  protected readonly isOutdated = computed(() => this.authService.isLoggedIn() || this.query() !== this.openingQuery);
  private readonly isOrganization = this.clubsService.isClubOrganization();

  protected readonly sections = (this.clubsService.getClubData()?.section ?? []).filter(({ visibility }) => visibility);
  /**
   * There is no previous value on the first computation alone, and that is how sectionIn learns
   * that the page is opening. A query with just seasonId=5 gives undefined then, but "all" when it
   * arrives later.
   */
  private readonly wantedSection = linkedSignal<Params, Id | undefined>({
    source: this.query,
    computation: (query, previous) => sectionIn(query, this.sections, !previous),
  });

  protected readonly seasons = seasonsResource();
  private readonly currentSeason = computed(() =>
    this.seasons.hasValue() ? seasonOf(this.seasons.value(), this.query()['seasonId']) : undefined,
  );
  protected readonly title = computed(() => {
    const season = this.currentSeason()?.title;
    return season ? this.translate.instant('global.title.season_teams', { season }) : 'global.common.teams';
  });

  /** Loaded if the URL names no section, because the page then starts with the first one that has teams. */
  protected readonly seasonTeams = rxResource({
    // Undefined parameters keep a resource idle. The value for "all" is '-1', which is truthy, so
    // it counts as a named section and skips this load too.
    params: () => (this.wantedSection() ? undefined : this.currentSeason()?.id),
    stream: ({ params }) => this.loadSeasonTeams(params, all),
  });
  /**
   * Stays undefined when "all" is wanted, since no section is found under that id. The scope below
   * turns this back into "all".
   */
  protected readonly currentSection = computed(() => {
    const wanted = this.wantedSection();
    if (wanted) return this.sections.find(({ id }) => id === wanted);
    return firstInUse(this.sections, this.seasonTeams.hasValue() ? this.seasonTeams.value() : []);
  });

  private readonly scope = computed(() => {
    const seasonId = this.currentSeason()?.id;
    // Without a wanted section, the first section in use is known only after the season's teams
    // have arrived. Going on earlier would load data for the first section and perhaps again for
    // another.
    if (!seasonId || !(this.wantedSection() || this.seasonTeams.hasValue())) return undefined;
    return { seasonId, sectionId: this.currentSection()?.id ?? all };
  });
  protected readonly competitions = rxResource({
    params: () => (this.isOrganization ? this.scope() : undefined),
    stream: ({ params }) => this.apiCompetitionsService.getCompetitions(true, params.seasonId, params.sectionId),
  });
  protected readonly competitionList = computed(() =>
    this.competitions.hasValue() ? this.competitions.value() : undefined,
  );
  /**
   * An id in the URL that the loaded list lacks, for example after a change of section, falls back
   * to "all".
   */
  private readonly competitionId = computed(
    () => this.competitionList()?.find(({ id }) => id === this.query()['competitionId'])?.id ?? all,
  );
  protected readonly choice = computed((): Choice | undefined => {
    const scope = this.scope();
    return scope && { ...scope, competitionId: this.competitionId() };
  });

  protected readonly teams = rxResource({
    // An organization waits for its competitions, because until then the competition reads as
    // "all" and the teams would be loaded for the wrong choice first.
    params: () => (this.isOrganization && !this.competitions.hasValue() ? undefined : this.choice()),
    stream: ({ params }) => this.loadTeams(params),
  });

  constructor() {
    usePage(() => ({ title: this.title() }));
    effect(() => {
      const [season, section] = [this.currentSeason(), this.currentSection()];
      if (!season || !this.scope()) return;
      // While teams load or after a failure, listeners get an empty list, and the effect runs
      // again once the teams arrive.
      const teams = this.teams.hasValue() ? this.teams.value() : [];
      this.teamService.broadcast('change', { teams, season, section, competition: { id: this.competitionId() } });
      // Untracked, so that signals read inside setMeta do not make this effect run again.
      untracked(() => this.teamService.setMeta(this.router.url, 'select', season));
    });
  }

  protected choose(change: Partial<Choice>): void {
    const choice = { ...this.choice(), ...change };
    // Drops each "all" from the URL. With season 7 and section 3, choosing all sections leaves
    // only seasonId=7, which sectionIn then reads as "all". The season must therefore stay in the
    // query.
    const queryParams = Object.fromEntries(Object.entries(choice).filter(([, id]) => id !== all));
    void this.globalVars.navigate('/team/select', { queryParams });
  }

  protected categoryOf(teamId: Id): string {
    return categoryOf(teamId, this.competitionList() ?? []);
  }

  private loadTeams({ seasonId, sectionId, competitionId }: Choice): Observable<TeamCards[]> {
    const sections = this.sections.filter(({ id }) => sectionId === all || id === sectionId);
    if (competitionId === all) {
      // Without a wanted section, the scope has already waited for the season's teams of all
      // sections. They are reused here instead of requested again, and seasonGroups keeps those of
      // the shown section.
      const known = this.wantedSection() ? undefined : this.seasonTeams.value();
      const teams = known ? of(known) : this.loadSeasonTeams(seasonId, sectionId);
      return teams.pipe(map((teams) => seasonGroups(teams, sections)));
    }
    // A competition's entries may lack a team, and flatMap drops these. The section is taken from
    // teamClub here, not from the team's own sectionId as in a season's list.
    return this.apiCompetitionsService.getCompetitionsAssociateTeams(competitionId).pipe(
      map((entries) =>
        competitionGroups(
          entries.flatMap(({ team }) => team ?? []),
          sections,
        ),
      ),
    );
  }

  /**
   * Unwraps the entries to plain team records, the shape that firstInUse and seasonGroups work on.
   */
  private loadSeasonTeams(seasonId: Id, sectionId: Id): Observable<TeamRecord[]> {
    return this.apiTeamsService
      .getTeams(seasonId, 'true', sectionId)
      .pipe(map((entries) => entries.map(({ team }) => team)));
  }
}
