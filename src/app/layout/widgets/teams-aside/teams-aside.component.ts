/*
 * Lists the teams that belong to the page being shown, with a search filter and the state of the
 * favourite stars. Changes broadcast through `TeamService` pass through `nextScope` into the
 * `scope` signal, and a new scope makes `list` request the teams of either a competition or a
 * season. The result feeds `loaded`, from which the filtered `teams` and the stars are derived.
 * Because `nextScope` returns the same object when nothing has changed, a page that repeats itself
 * leaves the signal as it was.
 */
import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { forkJoin, map } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiAuthService } from '@communications/api-auth.service';
import { ApiCompetitionsService } from '@communications/api-competitions.service';
import { ApiTeamsService } from '@communications/api-teams.service';
import { followingResource } from '@core/requests/following-resource';
import type { Id, TeamRecord } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { TeamService } from '@core/services/team.service';
import type { TeamEvents } from '@core/services/team.service';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { LabelPipe } from '@shared/text/label.pipe';
import { plainText } from '@shared/text/plain-text';
import { reloadAside } from '../aside-reload';
import { favouriteTeams } from './favourite-teams';
import { nextScope } from './team-scope';
import type { TeamScope } from './team-scope';

/**
 * Both loaders return this shape, so whatever reads the list need not know which of them ran. Only
 * `seasonTeams` fills in `sectionName`.
 */
interface TeamList {
  teams: (TeamRecord & { sectionName?: string })[];
  favourites: Id[];
}

/** Lists the teams of the season, section or competition that the current page has broadcast. */
@Component({
  selector: 'app-teams-aside',
  imports: [AppLinkDirective, LabelPipe, LazyLoadImageDirective, LoadStateComponent, TranslatePipe],
  templateUrl: './teams-aside.component.html',
  styleUrl: './teams-aside.component.scss',
  host: { '[class.mobile-list]': 'isMobileList()' },
})
export class TeamsAsideComponent {
  private readonly apiAuthService = inject(ApiAuthService);
  private readonly apiCompetitionsService = inject(ApiCompetitionsService);
  private readonly apiTeamsService = inject(ApiTeamsService);
  protected readonly clubsService = inject(ClubsService);
  protected readonly teamService = inject(TeamService);

  /** "mobileList" embeds the list in a page and always shows the search box. */
  readonly type = input<'mobileList'>();
  protected readonly isMobileList = computed(() => this.type() === 'mobileList');

  protected readonly scope = signal<TeamScope | null>(null);
  /**
   * A null scope becomes undefined, the value with which an Angular resource stays idle. A set
   * competition takes precedence over the season.
   */
  protected readonly list = followingResource(['team', 'section'], {
    params: () => this.scope() ?? undefined,
    stream: ({ params }) => (params.competitionId ? this.competitionTeams(params) : this.seasonTeams(params)),
  });
  /**
   * `hasValue` is asked first because reading the value of a failed Angular resource throws. Null
   * therefore covers both a list that has not arrived and one that failed.
   */
  private readonly loaded = computed(() => (this.list.hasValue() ? this.list.value() : null));

  protected readonly isSearching = signal(false);
  /** The filter resets when a new list loads. */
  protected readonly teamFilter = linkedSignal({ source: this.loaded, computation: () => '' });
  /**
   * The name of the section is among the searched values of a season's team, so typing a section
   * finds its teams.
   */
  protected readonly teams = computed(() => {
    const text = plainText(this.teamFilter().trim());
    return (this.loaded()?.teams ?? []).filter((team) => searchedText(team).includes(text));
  });

  /**
   * Passes a function rather than a value, so that the stars follow each newly loaded list. Until
   * there is one it returns undefined, which counts as no favourites.
   */
  protected readonly favourites = favouriteTeams(() => this.loaded()?.favourites);

  constructor() {
    const follow = (change: TeamEvents['change']) => this.scope.update((scope) => nextScope(scope, change));
    // Covers a change that was announced before this component existed; the subscription below
    // brings the later ones. Both use `follow`, so each scope is derived from the one before.
    const announced = this.teamService.getAnnounced();
    if (announced) follow(announced);
    this.teamService.subscribe('change', follow);
    reloadAside(() => 'left');
    reloadAside(() => 'left', { content: this.loaded });
  }

  protected toggleSearchBox(): void {
    this.isSearching.update((isSearching) => !isSearching);
    // Cleared on opening and on closing alike, so that a closed box does not leave the list
    // filtered.
    this.teamFilter.set('');
  }

  /** Returns the teams in the order of the club's sections, omitting those hidden from the public. */
  private seasonTeams({ season, section }: TeamScope): Observable<TeamList> {
    // The sections form the outer loop and so set the order: with 102, 103 (hidden) and 101, the
    // teams of 102 precede those of 101, and those of 103 are left out. A team whose `sectionId`
    // matches no section is dropped too, and without club data the list is empty.
    return forkJoin({
      entries: this.apiTeamsService.getTeams(season.id, 'true', section?.id),
      favourites: this.apiAuthService.getFavTeams(),
    }).pipe(
      map(({ entries, favourites }) => ({
        favourites,
        teams: (this.clubsService.getClubData()?.section ?? [])
          .filter(({ visibility }) => visibility)
          .flatMap(({ id, name }) =>
            entries.filter(({ team }) => team.sectionId === id).map(({ team }) => ({ ...team, sectionName: name })),
          ),
      })),
    );
  }

  /**
   * Needs a scope with a `competitionId`, which `list` checks before it calls this. An entry
   * without a team disappears, since `flatMap` adds nothing for an empty array. A team stays if
   * its club section is unknown or is the current one. Favourites are not requested here, so none
   * are reported.
   */
  private competitionTeams({ section, competitionId }: TeamScope): Observable<TeamList> {
    return this.apiCompetitionsService.getCompetitionsAssociateTeams(competitionId!).pipe(
      map((entries) => ({
        favourites: [],
        teams: entries
          .flatMap(({ team }) => team ?? [])
          .filter(({ teamClub }) => !teamClub?.sectionId || teamClub.sectionId === section?.id),
      })),
    );
  }
}

/** Returns the text that the search matches against. */
function searchedText(team: object): string {
  // Leaves out nested records and null, whose `typeof` is also 'object'. The line break keeps
  // neighbouring values apart, so that '1' followed by '101' is not read as '1101'.
  const values = Object.values(team).filter((value) => typeof value !== 'object');
  return plainText(values.join('\n'));
}
