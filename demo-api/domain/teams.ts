import type { TeamListEntry, TeamMemberRecord, TeamRecord } from '../../src/app/core/records/teams.ts';
import { findOr404 } from '../core/records.ts';
import { db } from '../core/store.ts';
import type { Person } from '../core/store.ts';
import type { Team } from '../data/teams.ts';
import { briefUser, readsPrivate } from './people.ts';

export const findTeam = (id: string): Team => findOr404(db.teams, id, 'ETEAMNOTEXISTS');

export const seasonBrief = (seasonId: string) => {
  const { id, title, start, end } = db.seasons.find((season) => season.id === seasonId)!;
  return { id, title, start, end };
};

/** Returns the same summary for a demo club and for a club known only from competitions. */
export function clubBrief(clubId: string) {
  const record = db.clubs.find(({ id }) => id === clubId)?.record;
  if (record) return { id: clubId, name: record.name, editableName: record.editableName, febName: record.febName };
  const other = db.otherClubs.find(({ id }) => id === clubId);
  return other && { id: clubId, name: other.name, editableName: other.name, febName: other.name };
}

type Placement = Pick<Team, 'clubId' | 'sectionId' | 'visibility'>;

/** Returns the stored record that lists a team in a club: the team itself for its owner, else the club's link. */
export function placementOf(team: Team, clubId: string): Placement | undefined {
  if (team.clubId === clubId) return team.isRemoved ? undefined : team;
  return db.teamLinks.find((link) => link.teamId === team.id && link.clubId === clubId);
}

/** Returns where a team is listed when the call names no club. */
export const firstPlacementOf = (team: Team): Placement | undefined =>
  team.sectionId ? team : db.teamLinks.find(({ teamId }) => teamId === team.id);

function placedRecord(team: Team, placement: Placement | undefined): TeamRecord {
  const { color: _color, report: _report, isRemoved: _isRemoved, ...shown } = team;
  const { clubId, sectionId, visibility } = placement ?? team;
  return {
    ...shown,
    sectionId,
    visibility,
    season: seasonBrief(team.seasonId),
    ...(placement && { teamClub: { clubId, sectionId, visibility } }),
  };
}

/** Returns a team's API record. `teamClub` links it to a section of a demo club. */
export const teamRecord = (team: Team) => placedRecord(team, firstPlacementOf(team));

export const teamWithClub = (team: Team): TeamRecord => ({ ...teamRecord(team), club: clubBrief(team.clubId) });

/** Returns an entry of a club's team list. */
export function teamEntry(team: Team, clubId = team.clubId): TeamListEntry & { clubId: string } {
  const record = placedRecord(team, placementOf(team, clubId) ?? firstPlacementOf(team));
  const { sectionId, visibility } = record;
  const owner = team.clubId === clubId && !team.isRemoved;
  return { team: record, teamId: team.id, clubId: team.clubId, sectionId, visibility, owner };
}

export type MemberKind = 'players' | 'coaches' | 'coordinators';

/** Returns a team's members in squad order, skipping deleted people. */
export const membersOf = (teamId: string, kind: MemberKind): Person[] =>
  (db.squads[teamId]?.[kind] ?? []).flatMap((id) => db.people.find((person) => person.id === id) ?? []);

/** Whether a person coaches or coordinates a team. */
export const isStaffOf = (teamId: string, personId: string): boolean =>
  [db.squads[teamId]?.coaches, db.squads[teamId]?.coordinators].some((ids) => ids?.includes(personId));

/** What outsiders may not read is left out of an entry and of its parts. */
type RosterEntry = Pick<TeamMemberRecord, 'id' | 'username'> & {
  [Key in keyof TeamMemberRecord]?: Partial<TeamMemberRecord[Key]>;
};

/** Returns a roster entry. For a private player, outsiders get only the shirt number and position. */
export function memberRecord(person: Person, teamId: string, me: Person | null): RosterEntry {
  const { clubId } = findTeam(teamId);
  const open = readsPrivate(me, person, clubId);
  const player = person.playerIn[teamId];
  const coach = person.coachIn[teamId];
  const imageId = player?.imageId ?? coach?.imageId;
  if (person.dataPrivacy && !open) {
    const { number, position, numberSeasons } = player ?? {};
    return {
      ...briefUser(person, me, clubId),
      ...(player && { playerOne: { teamId, number, position, numberSeasons } }),
    };
  }
  return {
    ...briefUser(person, me, clubId),
    lastLogin: open ? person.lastLogin : null,
    lockedStatus: person.lockedStatus,
    ...(player && { playerOne: open ? player : { ...player, licenseNumber: '', coachOpinion: '' } }),
    ...(coach && { coachOne: coach }),
    ...(imageId && { imageInfo: { imageId } }),
    ...(person.body && { userDataSeason: open ? person.body : { height: person.body.height } }),
  };
}
