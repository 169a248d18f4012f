import { inject, Injectable } from '@angular/core';
import { map } from 'rxjs';
import type { Observable } from 'rxjs';
import type {
  FileText,
  Hex,
  Html,
  Id,
  Json,
  PhantomTeamRecord,
  StandingsRowRecord,
  TeamClubRecord,
  TeamGroupEntry,
  TeamInfoRecord,
  TeamListEntry,
  TeamMemberRecord,
  TeamRecord,
  TeamTableEntry,
  UserTeamEntry,
} from '@core/records';
import { ImagesService } from '@core/services/images.service';
import { TeamService } from '@core/services/team.service';
import type { UploadProgress } from '@core/requests/upload-progress.interceptor';
import { ApiClient, at, omitIfUnset, sendNow, query } from './rest';
import type { Query } from './rest';

/** Which teams a list holds: visible, hidden or all. */
export type TeamVisibility = 'true' | 'false' | 'all';
export type TeamMemberKind = 'players' | 'coaches' | 'coordinators';

/** The response to saving a team. */
export interface SavedTeam {
  Team: TeamRecord;
  visibility: boolean;
  owner: boolean;
}

/** Links a team of external competition data to one of the club's teams, or removes a team from the club. */
export interface EntityLinkRequest {
  clubId: Id;
  entityTeamId?: Id;
  targetSectionId?: Id;
  clubTeamId?: Id;
  /** If a name is given, the external team becomes a new team of the club. */
  teamData: { editableName?: string };
  type?: 'DEL';
  inverse?: true;
}

/** A club without sections sends no `sectionId`. */
export interface NewTeam {
  name: string;
  description?: string;
  seasonId: Id;
  sectionId?: Id | null;
  /** The club that gets the team, if it is created as a rival for a competition. */
  target?: Id;
}

type TeamsByUser = Record<Id, UserTeamEntry>;

/** An entry may name the team's id and section only in the team itself. A missing answer is returned unchanged. */
function withPlace(entry: TeamListEntry): TeamListEntry {
  if (!entry?.team) return entry;
  const { team, teamId = team.id, sectionId = team.sectionId } = entry;
  return { ...entry, teamId, sectionId };
}

const withPlaces = (entries: TeamListEntry[]): TeamListEntry[] =>
  Array.isArray(entries) ? entries.map(withPlace) : entries;

/** Whoever also plays in the team they coach comes with the data of both. Among the coaches, only those of a coach count. */
const asCoaches = (members: TeamMemberRecord[]): TeamMemberRecord[] =>
  Array.isArray(members)
    ? members.map((member) => (member.coachOne ? { ...member, playerOne: undefined } : member))
    : members;

/** The teams of a club: lists, members, images and links to competitions. */
@Injectable({ providedIn: 'root' })
export class ApiTeamsService extends ApiClient {
  private readonly teamService = inject(TeamService);
  private readonly imagesService = inject(ImagesService);

  getTeams(season?: Id, visibility: TeamVisibility = 'true', section: Id = '-1'): Observable<TeamListEntry[]> {
    const filter = query({ seasonId: omitIfUnset(season), visibility, sectionId: omitIfUnset(section) });
    return this.rest.raw.get<TeamListEntry[]>(at`/clubs/${this.club}/teams${filter}`).pipe(map(withPlaces));
  }

  getTeamsTable(season?: Id, visibility: TeamVisibility = 'true', section: Id = '-1'): Observable<TeamTableEntry[]> {
    const filter = query({ seasonId: omitIfUnset(season), visibility, sectionId: omitIfUnset(section) });
    return this.rest.raw.get(at`/clubs/${this.club}/teamsForTable${filter}`);
  }

  /** Unlike `getTeams`, this sends section "-1" instead of omitting it. */
  getClubTeams(
    season?: Id,
    clubId: Id = this.club,
    visibility: TeamVisibility = 'true',
    section?: Id,
  ): Observable<TeamListEntry[]> {
    const filter = query({ seasonId: omitIfUnset(season), visibility, sectionId: section || undefined });
    return this.listOf(clubId, filter);
  }

  /** Returns the teams of any club that can be added to a competition. */
  getClubTeamsCompetition(
    season?: Id,
    clubId: Id = this.club,
    visibility: TeamVisibility = 'true',
    section?: Id | Id[],
  ): Observable<Pick<TeamListEntry, 'team' | 'owner'>[]> {
    const filter = query({ seasonId: omitIfUnset(season), visibility, sectionId: section || undefined, clubId });
    return this.rest.get(at`/clubs/${this.club}/teams/competition${filter}`);
  }

  getClubTeamsByUser(
    user: Id = '',
    season: Id = '',
    userTeamFirst = false,
    visibility: boolean | TeamVisibility = true,
    clubId: Id = this.club,
  ): Observable<TeamListEntry[]> {
    const filter = query({ userTeamFirst, seasonId: season || undefined, userId: user || undefined, visibility });
    return this.listOf(clubId, filter);
  }

  getAllTeamsFromPlayer(clubId: Id, season: Id, user: Id): Observable<TeamListEntry[]> {
    return this.listOf(clubId, query({ userId: user, seasonId: season, byCoach: false }));
  }

  getTeamsByCoach(user: Id, byCoach: boolean): Observable<TeamListEntry[]> {
    return this.listOf(this.club, query({ userId: user, byCoach }));
  }

  getTeamsByIds(ids: Id[]): Observable<TeamRecord[]> {
    return this.rest.search(at`/clubs/${this.club}/teams/all`, { teams: ids });
  }

  createTeam(team: NewTeam): Observable<TeamRecord> {
    return this.rest.raw.post(at`/clubs/${this.club}/teams`, team);
  }

  getTeam(team?: Id): Promise<TeamListEntry> {
    const address = at`/clubs/${this.club}/teams/${this.orCurrent(team)}`;
    return sendNow(this.rest.raw.get<TeamListEntry>(address).pipe(map(withPlace)));
  }

  getTeamData(team?: Id): Promise<TeamListEntry> {
    return this.getTeam(team);
  }

  updateTeam(team: Id, body: Partial<TeamRecord>): Promise<TeamListEntry> {
    return sendNow(this.rest.raw.put(at`/clubs/${this.club}/teams/${team}`, body));
  }

  /** With several ids, applies the same change to every team. */
  editTeam(
    clubId: Id,
    body: { team?: Partial<TeamRecord>; teamClub?: Partial<TeamClubRecord> },
    team?: Id | Id[],
  ): Observable<SavedTeam> {
    return this.batches.write(this.orCurrent(team), (batch) =>
      this.rest.put(at`/clubs/${clubId}/teams/${batch}`, body),
    );
  }

  /** Takes the ids of one section's teams in their new order. */
  orderTeams(clubId: Id, body: { teams: Id[] }): Observable<Json> {
    return this.rest.put(at`/clubs/${clubId}/teamsorder`, body);
  }

  getTeamInfo(team: Id): Observable<TeamInfoRecord> {
    return this.rest.get(at`/teams/${team}/teamInfo`);
  }

  getTeamStandings(team: Id): Observable<StandingsRowRecord[]> {
    return this.rest.get(at`/clubs/${this.club}/teams/${team}/standings`);
  }

  /** The competition groups that the team plays in; with `classification`, those that show standings. */
  getTeamsCompetitionInfo(team: Id, classification = false): Promise<TeamGroupEntry[]> {
    const filter = query({ expand: ['group', 'phase', 'competition'], classification: classification || undefined });
    return sendNow(this.rest.raw.get(at`/teams/${this.orCurrent(team)}/competition${filter}`));
  }

  /** Returns an empty object if the team has no report. */
  getTeamReport(team?: Id): Observable<Html | Json> {
    return this.rest.get(at`/clubs/${this.club}/teams/${this.orCurrent(team)}/report/`);
  }

  setTeamReport(report: Html | null, team?: Id): Observable<Json> {
    return this.rest.set(at`/clubs/${this.club}/teams/${this.orCurrent(team)}/report/`, { report });
  }

  setTeamColors(team: Id, color: Hex): Observable<Json> {
    return this.rest.set(at`/clubs/${this.club}/teams/${team}/colors`, { color });
  }

  getTeamColors(teams: Id[]): Observable<Record<Id, { color: Hex }>> {
    return this.rest.get(at`/clubs/${this.club}/teams/colors${query({ teams })}`);
  }

  favTeam(team: Id): Observable<Json> {
    return this.rest.set(at`/clubs/${this.club}/teams/${team}/fans`);
  }

  removeFavTeam(team: Id): Observable<Json> {
    return this.rest.delete(at`/clubs/${this.club}/teams/${team}/fans`);
  }

  getMembers(role: TeamMemberKind, team?: Id): Promise<TeamMemberRecord[]> {
    const address = at`/clubs/${this.club}/teams/${this.orCurrent(team)}/${role}`;
    const members = this.rest.raw.get<TeamMemberRecord[]>(address);
    return sendNow(role === 'coaches' ? members.pipe(map(asCoaches)) : members);
  }

  /** Adds the member to the current team. If there is none, `team` becomes the current team first. */
  createTeamNewMember(role: TeamMemberKind, body: Partial<TeamMemberRecord>, team: Id = ''): Promise<Json> {
    this.enterTeam(team);
    return sendNow(this.rest.raw.post(at`/clubs/${this.club}/teams/${this.orCurrent()}/${role}`, body));
  }

  /** Several teams come as a list or as ids joined by commas; only a single one can become the current team. */
  createTeamExistingMember(role: TeamMemberKind, users: Id | Id[], teams: Id | Id[] = ''): Promise<Json> {
    const team = typeof teams === 'string' && teams.includes(',') ? teams.split(',') : teams;
    this.enterTeam(team);
    return sendNow(this.rest.raw.patch(at`/clubs/${this.club}/teams/${this.orCurrent(team)}/${role}`, { id: users }));
  }

  deleteTeamPlayer(user: Id, team?: Id): Promise<Json> {
    return sendNow(this.rest.raw.delete(at`/clubs/${this.club}/teams/${this.orCurrent(team)}/players/${user}`));
  }

  deleteTeamCoach(user: Id, team?: Id): Promise<Json> {
    return sendNow(this.rest.raw.delete(at`/clubs/${this.club}/teams/${this.orCurrent(team)}/coaches/${user}`));
  }

  deleteCoachFromTeam(team: Id, user: Id): Observable<Json> {
    return this.rest.delete(at`/clubs/${this.club}/teams/${team}/coaches/${user}`);
  }

  deleteCoordinatorTeam(team: Id, user: Id): Observable<Json> {
    return this.rest.delete(at`/clubs/${this.club}/teams/${team}/coordinators/${user}`);
  }

  getPlayers(): Observable<TeamMemberRecord[]> {
    return this.rest.get(at`/clubs/${this.club}/players`);
  }

  /** The players related to that person. */
  getPlayersFromUser(user: Id = '-1'): Observable<TeamMemberRecord[]> {
    return this.rest.get(at`/clubs/${this.club}/user/${user}/players`);
  }

  getAllTeamsFromUser(season: Id, user: Id, onlyTeam = false, clubId?: Id): Observable<TeamsByUser> {
    const filter = query({ seasonId: season, onlyTeam: onlyTeam || undefined, clubId: omitIfUnset(clubId) });
    return this.rest.get(at`/users/${user}/myTeams${filter}`);
  }

  getAllTeamsFromUserIncludeHidden(season: Id, user: Id, onlyTeam = false, clubId?: Id): Observable<TeamsByUser> {
    const filter = {
      seasonId: season,
      onlyTeam: onlyTeam || undefined,
      clubId: omitIfUnset(clubId),
      includeHidden: true,
    };
    return this.rest.get(at`/users/${user}/myTeams${query(filter)}`);
  }

  getAllTeamsFromUserAllTime(user: Id): Observable<TeamsByUser> {
    return this.rest.get(at`/users/${user}/myTeams`);
  }

  /** With `tutor`, also true if the manager coaches a player whom the user supervises. */
  isUserCoachOf(manager: Id | null | undefined, user: Id, tutor = false): Observable<boolean> {
    const filter = query({ managerId: manager || '-1', tutor: tutor || undefined });
    return this.rest.raw.get(at`/clubs/${this.club}/teams/iscoach/${user}${filter}`);
  }

  isCoordinatorOf(manager: Id | null | undefined, user: Id, tutor = false): Observable<boolean> {
    const filter = query({ managerId: manager || '-1', tutor: tutor || undefined });
    return this.rest.raw.get(at`/clubs/${this.club}/teams/iscoordinator/${user}${filter}`);
  }

  getTeamUrlImageThumbnail(image: Id, team?: Id): string {
    return this.imagesService.getTeamUrlImageThumbnail(image, this.orCurrent(team));
  }

  getTeamUrlImageMedium(image: Id, team?: Id): string {
    return this.imagesService.getTeamUrlImageMedium(image, this.orCurrent(team));
  }

  getTeamUrlImageLarge(image: Id, team?: Id): string {
    return this.imagesService.getTeamUrlImageLarge(image, this.orCurrent(team));
  }

  editPictureTeam(team: Id, body: Json): Promise<Json> {
    return sendNow(this.rest.raw.put(at`/clubs/${this.club}/teams/${team}/picture`, body));
  }

  /** Unlike the other image endpoints, this one has no club id in its URL. */
  editTeamImage(_clubId: Id, data: FileText, team?: Id, progress?: UploadProgress): Observable<{ id: Id }> {
    return this.rest.upload(at`/clubs/teams/${this.orCurrent(team)}/picture`, { data }, progress);
  }

  deleteTeamImage(clubId: Id, image: Id, team?: Id): Observable<SavedTeam> {
    return this.rest.delete(at`/clubs/${clubId}/teams/${this.orCurrent(team)}/picture/${image}`);
  }

  /** Searches the teams of the external competition data, one page at a time. */
  getPhantomTeams(criteria: { sportId?: Id; page?: number; name?: string }): Observable<PhantomTeamRecord[]> {
    return this.rest.get(at`/clubs/${this.club}/entity/search${query(criteria)}`);
  }

  importPhantomTeamIntoClub(request: EntityLinkRequest): Observable<Json> {
    return this.rest.post('/entity/vinculation', request);
  }

  deleteTeam(clubTeam: Id): Observable<Json> {
    return this.importPhantomTeamIntoClub({
      type: 'DEL',
      inverse: true,
      clubTeamId: clubTeam,
      clubId: this.club,
      teamData: {},
    });
  }

  /** Links another club's team to the current club, under one of its sections. */
  vinculateTeamCompetition(link: { target: Id; parent?: Id; sectionId: Id | null }): Observable<TeamRecord> {
    return this.rest.set(at`/clubs/${this.club}/teamsvinculation`, link);
  }

  private listOf(clubId: Id, filter: Query): Observable<TeamListEntry[]> {
    return this.rest.get<TeamListEntry[]>(at`/clubs/${clubId}/teams${filter}`).pipe(map(withPlaces));
  }

  private orCurrent<T extends Id | Id[]>(team?: T): T | Id {
    return omitIfUnset(team) ?? this.teamService.getTeamId();
  }

  private enterTeam(team: Id | Id[]): void {
    const isOne = typeof team === 'string' && omitIfUnset(team);
    if (isOne && this.teamService.getTeamId() === '-1') this.teamService.setTeamId(team);
  }
}
