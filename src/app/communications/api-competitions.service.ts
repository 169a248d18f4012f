/*
 * Sends the requests for competitions, their phases, groups, teams and standings, and for the
 * names and clubs that outside data sources use. CompetitionService holds the ids being viewed:
 * loading a competition, its phases or a phase's groups stores them there, and many methods read
 * them back as default arguments, so load in that order before leaving ids out. Some answers also
 * carry an organiser id, which holdOrganization puts into the same service unless the club has
 * changed meanwhile. A separate event stream lets callers broadcast to the subscribers of this
 * shared instance.
 */
import { inject, Injectable } from '@angular/core';
import { EMPTY, tap } from 'rxjs';
import type { Observable } from 'rxjs';
import type {
  AssociatedTeamRecord,
  ClubLinkEntry,
  CompetitionGroupRecord,
  CompetitionPhaseRecord,
  CompetitionRecord,
  FederatioClubRecord,
  Id,
  Json,
  MergeSource,
  OrganizationRecord,
  OwClubRecord,
  PlayoffTieRecord,
  ScraperNameEntry,
  ScraperTeamLink,
  StandingsRowRecord,
  TeamMergeChoice,
  TeamsForMerge,
} from '@core/records';
import { CompetitionService } from '@core/services/competition.service';
import { EventStream } from '@core/services/event-stream';
import { ApiClient, at, omitIfUnset, sendNow, query } from './rest';

/** The kinds of record that have a name of their own in external competition data. */
export type ScraperKind = 'competitions' | 'phases' | 'groups' | 'teams';

/** Ages that were left empty are not sent. */
export type CompetitionBody = Omit<Partial<CompetitionRecord>, 'minAge' | 'maxAge'> & {
  /**
   * Null is accepted here for a cleared form field, and withoutEmptyAges deletes such a key before
   * sending. An age of 0 is not null, so it is kept and sent.
   */
  minAge?: number | null;
  maxAge?: number | null;
};

/** The name that outside data gives to a record. A group's title may be changed with it. */
export type ScraperName = { id: number; scraperName: string; title?: string };
/**
 * Ties a team name, within one outside competition, to a club. Lists of these belong to the kind
 * 'teams' in setScraperName; the signature there accepts either list for each kind, so the caller
 * has to pair them.
 */
export type ScraperTeamClub = Pick<ScraperTeamLink, 'name' | 'scraperCompetition'> & {
  clubId: number;
  scraperId: number;
};

/**
 * Competitions with their phases, groups, teams and standings. An operation that takes no ids uses the competition and
 * phase being viewed.
 */
@Injectable({ providedIn: 'root' })
export class ApiCompetitionsService extends ApiClient {
  private readonly competitionService = inject(CompetitionService);
  /**
   * The root injector makes one instance of this service, so its users share this one stream.
   */
  private readonly events = new EventStream<Record<string, unknown>>();

  /**
   * Bound because a call such as `service.broadcast(...)` would otherwise run with the service as
   * `this` instead of the stream. It also lets the function be passed around on its own.
   */
  readonly broadcast = this.events.broadcast.bind(this.events);
  readonly subscribe = this.events.subscribe.bind(this.events);

  /**
   * Read again at each access, so a default argument takes the id that is being viewed at the
   * moment of the call.
   */
  private get competition(): Id {
    return this.competitionService.getCompetitionId();
  }

  private get phase(): Id {
    return this.competitionService.getPhaseId();
  }

  /**
   * An id of '-1' stands for no choice, and its filter is then left out. Without `withClub` the
   * club filter is left out as well.
   */
  getCompetitions(withClub = false, season: Id = '-1', section: Id = '-1'): Observable<CompetitionRecord[]> {
    const filter = query({
      clubId: withClub ? this.club : undefined,
      seasonId: omitIfUnset(season),
      sectionId: omitIfUnset(section),
      expand: ['season', 'organization'],
    });
    return this.rest.get(at`/competitions${filter}`);
  }

  /** Returns the competitions of all clubs if `clubId` is "" or null. */
  getOrganizationCompetitions(
    organization: Id,
    clubId: Id | null = this.club,
    season?: Id,
  ): Observable<CompetitionRecord[]> {
    // The default for `clubId` applies only to undefined, so leaving the argument out filters by
    // the current club, while null or "" passes through `|| undefined` and drops the filter.
    const filter = query({
      organizationId: organization,
      expand: ['season', 'organization'],
      clubId: clubId || undefined,
      seasonId: omitIfUnset(season),
    });
    return this.rest.get(at`/competitions${filter}`);
  }

  /**
   * The id is stored as soon as the method is called, not when the answer arrives. Later calls
   * without ids therefore use this competition even if the request fails.
   */
  getCompetition(competition: Id = this.competition): Observable<CompetitionRecord> {
    this.competitionService.setCompetitionId(competition);
    const filter = query({ expand: ['season', 'organization', 'rule'] });
    return this.holdOrganization(this.rest.get(at`/competitions/${competition}${filter}`));
  }

  /**
   * Changes the argument: { minAge: null, maxAge: 12 } is sent as { maxAge: 12 }, and the caller's
   * object has lost `minAge` too.
   */
  addCompetition(competition: CompetitionBody): Observable<CompetitionRecord> {
    return this.rest.post('/competitions', withoutEmptyAges(competition));
  }

  editCompetition(id: Id, competition: CompetitionBody): Observable<CompetitionRecord> {
    return this.rest.put(at`/competitions/${id}`, withoutEmptyAges(competition));
  }

  /**
   * The answer to a deletion may still name the organiser, which is kept so that the user can be
   * led back there once the competition is gone.
   */
  removeCompetition(id: Id): Observable<Partial<CompetitionRecord>> {
    return this.holdOrganization(this.rest.delete(at`/competitions/${id}`));
  }

  getCompetitionGamesCount(competition: Id = this.competition): Observable<{ count: number }> {
    return this.rest.get(at`/competitions/${competition}/games_count`);
  }

  /**
   * Makes this competition the viewed one, as getCompetition does, so the phase methods can be
   * called afterwards without its id.
   */
  getCompetitionPhases(competition: Id = this.competition): Observable<CompetitionPhaseRecord[]> {
    this.competitionService.setCompetitionId(competition);
    return this.rest.get(at`/competitions/${competition}/phases`);
  }

  addCompetitionPhase(
    phase: Partial<CompetitionPhaseRecord>[],
    competition: Id = this.competition,
  ): Observable<CompetitionPhaseRecord[]> {
    return this.rest.post(at`/competitions/${competition}/phases`, phase);
  }

  /**
   * The path names only the competition, so the phases to change can be told apart only by what
   * the items of the array carry.
   */
  editCompetitionPhase(
    phases: Partial<CompetitionPhaseRecord>[],
    competition: Id = this.competition,
  ): Observable<CompetitionPhaseRecord[]> {
    return this.rest.put(at`/competitions/${competition}/phases`, phases);
  }

  removeCompetitionPhase(competition: Id, phase: Id): Observable<{ organizationId?: Id }> {
    return this.holdOrganization(this.rest.delete(at`/competitions/${competition}/phases/${phase}`));
  }

  /**
   * Stores the phase but not the competition. If another competition than the viewed one is
   * passed, it serves this request alone, and later defaults still use the stored one.
   */
  getCompetitionPhaseGroups(phase: Id, competition: Id = this.competition): Observable<CompetitionGroupRecord[]> {
    this.competitionService.setPhaseId(phase);
    return this.rest.get(at`/competitions/${competition}/phases/${phase}/groups`);
  }

  createCompetitionPhaseGroups(
    phase: Id,
    groups: { title: string }[],
    competition: Id = this.competition,
  ): Observable<CompetitionGroupRecord[]> {
    return this.rest.post(at`/competitions/${competition}/phases/${phase}/groups`, groups);
  }

  editCompetitionPhaseGroups(
    groups: Partial<CompetitionGroupRecord>[],
    phase: Id,
    competition: Id = this.competition,
  ): Observable<CompetitionGroupRecord[]> {
    return this.rest.put(at`/competitions/${competition}/phases/${phase}/groups`, groups);
  }

  removeGroup(competition: Id, phase: Id, group: Id): Observable<{ organizationId?: Id }> {
    return this.holdOrganization(this.rest.delete(at`/competitions/${competition}/phases/${phase}/groups/${group}`));
  }

  /** Returns standings rows for a league, or ties for a playoff. */
  getCompetitionPhaseGroupsStandings(
    group: Id,
    competition: Id = this.competition,
    phase: Id = this.phase,
  ): Observable<{ standings: StandingsRowRecord[] } | Record<string, PlayoffTieRecord>> {
    // `at` has already returned a finished string here, so the query is added through its `text`.
    // Inside an `at` template the query object itself is placed.
    const path = at`/competitions/${competition}/phases/${phase}/groups/${group}/standings`;
    return this.rest.get(path + query({ expand: ['team', 'team.club'] }).text);
  }

  /**
   * The default is '' and not the viewed competition, because the `||` below then covers both a
   * missing argument and an empty id passed on purpose, for instance to reach `section`.
   */
  getCompetitionsAssociateTeams(competition: Id = '', section: Id = '-1'): Observable<AssociatedTeamRecord[]> {
    const filter = query({ expand: ['club', 'team'], sectionId: omitIfUnset(section) });
    return this.rest.get(at`/competitions/${competition || this.competition}/associated_teams${filter}`);
  }

  competitionsAssociateTeam(team: Id, competition: Id = this.competition): Observable<Json> {
    return this.rest.patch(at`/competitions/${competition}/associated_teams`, { teamId: team });
  }

  /** `association` is the id of the team. */
  deleteCompetitionsAssociateTeam(association: Id, competition: Id = this.competition): Observable<Json> {
    return this.rest.delete(at`/competitions/${competition}/associated_teams/${association}`);
  }

  /**
   * An empty competition falls back to the viewed one, as in getCompetitionsAssociateTeams. The
   * phase has no such fallback for '', only a default for undefined.
   */
  getCompetitionPhaseGroupsTeams(
    group: Id,
    competition: Id = '',
    phase: Id = this.phase,
  ): Observable<AssociatedTeamRecord[]> {
    // The phase '-1' is used in the path but not stored, so the phase being viewed stays as it
    // was. Phase '5' would be both stored and requested.
    if (phase !== '-1') this.competitionService.setPhaseId(phase);
    const path = at`/competitions/${competition || this.competition}/phases/${phase}/groups/${group}/associated_teams`;
    return this.rest.get(path + query({ expand: 'team' }).text);
  }

  /** Takes the ids of all the group's teams. Fails with 409 if the group has finished games. */
  editCompetitionPhaseGroupsTeams(
    phase: Id,
    group: Id,
    teams: Id[],
    competition: Id = this.competition,
  ): Observable<Json> {
    return this.rest.put(at`/competitions/${competition}/phases/${phase}/groups/${group}/associated_teams`, teams);
  }

  /**
   * Comes before mergeTeams: its answer has the type that mergeTeams takes back as `teams`, next
   * to the user's choices. Season and section are sent as given, so '-1' is not filtered out here.
   */
  getMergeTeams(season: Id, section: Id, target: MergeSource): Observable<TeamsForMerge> {
    const filter = query({ seasonId: season, sectionId: section, target });
    return this.rest.get(at`/clubs/${this.club}/teamsForMerge${filter}`);
  }

  /**
   * The target travels in the query and not in the body. Pass the same one that getMergeTeams was
   * called with, so that the choices refer to the same source.
   */
  mergeTeams(merge: { mergeTeams: TeamMergeChoice[]; teams: TeamsForMerge }, target: MergeSource): Observable<Json> {
    return this.rest.post(at`/clubs/${this.club}/mergeTeams${query({ target })}`, merge);
  }

  /** Makes the platform import results from the external data source. */
  BSUpdateGames(): Promise<Json> {
    return sendNow(this.rest.get('/besoccer/games'));
  }

  getOWScraper(organizer: Id = '-1'): Observable<OwClubRecord[]> {
    return this.rest.get(at`/optimal/clubs${query({ organizerId: omitIfUnset(organizer) })}`);
  }

  getFederatioScraper(organizer: Id = '-1'): Observable<FederatioClubRecord[]> {
    return this.rest.get(at`/federatio/clubs${query({ organizerId: omitIfUnset(organizer) })}`);
  }

  /**
   * The list is wrapped in a `body` property of the payload. Entries with an empty id are sent
   * without the key, while the others keep theirs.
   */
  vinculateOWScraper(links: ClubLinkEntry[]): Observable<Json> {
    return this.rest.post('/optimal/clubs', { body: links.map(withoutEmptyId) });
  }

  vinculateFederatioScraper(links: ClubLinkEntry[]): Observable<Json> {
    return this.rest.post('/federatio/clubs', { body: links.map(withoutEmptyId) });
  }

  /** Returns the names used by the external data source in a season. Teams are not filtered by season. */
  getScraper(kind: 'teams'): Observable<ScraperTeamLink[]>;
  /**
   * Only these kinds take a season. The overloads keep callers from passing one for teams, where
   * it would be ignored.
   */
  getScraper(kind: Exclude<ScraperKind, 'teams'>, season?: Id): Observable<ScraperNameEntry[]>;
  getScraper(kind: ScraperKind, season: Id = ''): Observable<unknown[]> {
    // The filter value is the text 'null', because undefined would leave the parameter out.
    if (kind === 'teams') return this.rest.get(at`/scraper/teams${query({ teamId: 'null' })}`);
    // The kind is itself the first part of the path: 'phases' asks /phases/scrapername.
    return this.rest.get(at`/${kind}/scrapername${query({ season })}`);
  }

  /**
   * Teams go to an address of their own under the fixed key `teams`. For the other kinds the name
   * is used twice, in the path and as the key: 'groups' sends { groups: names } to
   * /groups/scrapername.
   */
  setScraperName(kind: ScraperKind, names: ScraperName[] | ScraperTeamClub[]): Observable<Json> {
    if (kind === 'teams') return this.rest.set('/scraper/teams', { teams: names });
    // Guards the path at run time, where the type no longer helps. For an unknown kind no request
    // is sent, and EMPTY completes without a value, so code that waits for an answer must cope
    // with none.
    if (!['competitions', 'phases', 'groups'].includes(kind)) return EMPTY;
    return this.rest.patch(at`/${kind}/scrapername`, { [kind]: names });
  }

  /** Makes the platform import the group's games from the external data source. */
  scrapeGroup(group: Id, season: Id): Observable<Json> {
    return this.rest.get(at`/scraper/all/games/all/group/${group}/season/${season}`);
  }

  /** Whether the current club may edit the organiser. */
  getOrganizationEditionPermissions({ type, ownerClubId }: Pick<OrganizationRecord, 'type' | 'ownerClubId'>): boolean {
    // A community organiser may be edited from any club and a private one only from the club that
    // owns it. Any other type gives false, even if the owner matches.
    return type === 'community' || (type === 'private' && ownerClubId === this.club);
  }

  /** Stores the response's organiser id, which the screens need to link back to the organiser's pages. */
  private holdOrganization<T extends { organizationId?: Id }>(request: Observable<T>): Observable<T> {
    // Remembered at the time of the call, to be compared with the current club when the answer
    // arrives.
    const club = this.club;
    return request.pipe(
      tap(({ organizationId }) => {
        // An answer that comes after a change of club must not put the old club's organiser into
        // the new club's state. An answer without an id leaves the stored one untouched. In both
        // cases the caller still receives the answer, since `tap` passes it on.
        if (organizationId && club === this.club) this.competitionService.setOrganizationId(organizationId);
      }),
    );
  }
}

/** Deletes the null ages from the caller's object; it does not make a copy. */
function withoutEmptyAges(competition: CompetitionBody): CompetitionBody {
  // The strict comparison matters: a plain falsy test would also delete an age of 0.
  if (competition.minAge === null) delete competition.minAge;
  if (competition.maxAge === null) delete competition.maxAge;
  return competition;
}

/**
 * Builds a new object, unlike withoutEmptyAges, so the caller's entry is not changed. An id that
 * is empty, null or missing is left out altogether.
 */
const withoutEmptyId = ({ id, ...link }: ClubLinkEntry): ClubLinkEntry => (id ? { id, ...link } : link);
