/*
 * Loads and shows the card of one team. The parent's entry is narrowed to the few fields that the
 * request depends on, and a change in these makes the resource load again. The loader joins the
 * team summary with the season's title, the translated position keys and the pages that may be
 * linked, so the template reads everything from one value. The resource is created in ngOnInit,
 * when the inputs have been set.
 */
import { Component, computed, inject, Injector, input, runInInjectionContext } from '@angular/core';
import type { OnInit, ResourceRef } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiClubsService } from '@communications/api-clubs.service';
import { ApiSeasonsService } from '@communications/api-seasons.service';
import { ApiTeamsService } from '@communications/api-teams.service';
import type { Id, TeamInfoRecord, TeamRecord, UserTeamEntry } from '@core/records';
import { sameContent, servedResource } from '@core/served';
import { TeamService } from '@core/services/team.service';
import { injectStandingsRule } from '@features/games/shared/standings-rule';
import { GamesWidgetBoxComponent } from '@layout/widgets/games-widget/games-widget-box.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { ForCountPipe } from '@shared/text/for-count.pipe';
import { LabelPipe } from '@shared/text/label.pipe';
import { TableTexts } from '@shared/zaldek-table/table-texts.service';
import { SportPositions } from '../../sports-data/sport-positions.service';

/** The pages of a team, by the id of their tab. The platform names those that have nothing to show. */
const pages = [
  { id: 'games', text: 'global.common.calendar' },
  { id: 'publications', text: 'global.common.publications' },
  { id: 'photos', text: 'global.common.photos' },
  { id: 'videos', text: 'global.common.videos' },
];

/**
 * The team summary with the additions that load prepares for the template.
 */
type TeamCard = TeamInfoRecord & {
  /**
   * Comes from titleOf: a key still to be translated, not a finished text.
   */
  ownPosition: string;
  /**
   * One for each tutelage entry, in the same order.
   */
  tutoredPositions: string[];
  /**
   * Undefined when the list of seasons has none with the team's season id.
   */
  season?: string;
  pages: typeof pages;
};

/** One team of a person: their place in it, its standing and results, and its latest and next games. */
@Component({
  selector: 'app-user-teams-info',
  imports: [AppLinkDirective, ForCountPipe, GamesWidgetBoxComponent, LabelPipe, LoadStateComponent, TranslatePipe],
  templateUrl: './user-teams-info.component.html',
  styleUrl: '../../person/person.scss',
  styles: `
    h3 {
      margin-bottom: var(--space-2);
    }
  `,
})
export class UserTeamsInfoComponent implements OnInit {
  private readonly injector = inject(Injector);
  private readonly apiClubsService = inject(ApiClubsService);
  private readonly apiSeasonsService = inject(ApiSeasonsService);
  private readonly apiTeamsService = inject(ApiTeamsService);
  private readonly sportPositions = inject(SportPositions);
  private readonly teamService = inject(TeamService);
  /**
   * A function, obtained here because injection works only during construction; load calls it
   * later, after an await.
   */
  private readonly hasPublicStandings = injectStandingsRule();
  protected readonly texts = inject(TableTexts);

  readonly teamId = input.required<Id>();
  readonly userInfo = input.required<UserTeamEntry>();

  protected readonly name = computed(() => this.teamService.getCustomTeamName(this.userInfo().team, true));
  protected readonly address = computed(() => `/team/${this.teamId()}`);
  /** What the card depends on. A signed-in person's entry may have more fields, which must not load it anew. */
  private readonly place = computed(
    () => {
      const { team, player, tutelage } = this.userInfo();
      // The season's id may arrive under either name. The default applies only while season_id is
      // undefined, so season_id wins when both are there.
      const { seasonId, season_id = seasonId, sectionId }: TeamRecord & { season_id?: Id } = team;
      return {
        seasonId: season_id,
        sectionId,
        position: player?.position,
        tutoredPositions: (tutelage ?? []).map((member) => member.player?.position),
      };
    },
    { equal: sameContent },
  );
  /**
   * Unset until ngOnInit has run, so field initializers and the constructor must not read it.
   */
  protected card!: ResourceRef<TeamCard | undefined>;

  /** The resource's name on the page needs the team's id, which the constructor does not have. */
  ngOnInit(): void {
    // Lifecycle hooks run outside an injection context, so the stored injector supplies one. The
    // name is built once, from the id at this moment: team 7 gets userTeam7, which keeps the cards
    // on one page apart.
    this.card = runInInjectionContext(this.injector, () =>
      servedResource(`userTeam${this.teamId()}`, { params: this.place, load: (place) => this.load(place) }),
    );
  }

  /**
   * Receives the narrowed fields as an argument instead of reading the entry again, so a result
   * belongs to the values that started the load.
   */
  private async load(place: ReturnType<typeof this.place>): Promise<TeamCard> {
    const positionOf = (position?: Id | null) => this.sportPositions.titleOf(place.sectionId, position);
    // The requests run in parallel, and the names on the left must follow their order. Only the
    // lookup of hidden tabs has a fallback, which hides no page; a rejection of any other request
    // fails the whole card.
    const [summary, seasons, hidden, ownPosition, tutoredPositions] = await Promise.all([
      firstValueFrom(this.apiTeamsService.getTeamInfo(this.teamId())),
      firstValueFrom(this.apiSeasonsService.getSeasons()),
      this.apiClubsService.getNavTabsToDelete('team', this.teamId()).catch((): string[] => []),
      positionOf(place.position),
      Promise.all(place.tutoredPositions.map(positionOf)),
    ]);
    const season = seasons.find(({ id }) => id === place.seasonId)?.title;
    // The summary gives only the competition's name, but its games know whether the club shows the standings.
    const [lastGames, nextGames] = [summary.lastGames ?? [], summary.nextGames ?? []];
    // Last games are searched before next games, and the first one that has a competition decides.
    const competition = [...lastGames, ...nextGames].find((game) => game.competition)?.competition;
    // Without a competition the rule is asked with the classification turned off. The outcome
    // replaces the summary's standing in the object below, so that property must stay after the
    // spread.
    const isPublic = this.hasPublicStandings(competition ?? { showClassification: false });
    return {
      ...{ ...summary, lastGames, nextGames, ownPosition, tutoredPositions, season },
      standing: isPublic ? summary.standing : undefined,
      pages: pages.filter(({ id }) => !hidden.includes(id)),
    };
  }
}
