import { db } from '../core/store.ts';
import type { Person } from '../core/store.ts';
import { clubPart, giveRole } from '../data/people.ts';
import type { Team } from '../data/teams.ts';
import type { MemberKind } from './teams.ts';

const roleOfKind = { players: 'PLA', coaches: 'COA', coordinators: 'COO' } as const;

/** Puts a person on a team's roster and gives them its role. Somebody who is on it already keeps their data. */
export function joinTeam(person: Person, kind: MemberKind, { id: teamId, clubId }: Team): void {
  const roster = (db.squads[teamId] ??= { players: [], coaches: [], coordinators: [] })[kind];
  if (!roster.includes(person.id)) roster.push(person.id);
  giveRole(person, roleOfKind[kind], clubId, teamId);
  const entry = { teamId, numberSeasons: 0, imageId: null };
  if (kind === 'coaches') person.coachIn[teamId] ??= { ...entry, position: '' };
  if (kind === 'players') {
    person.playerIn[teamId] ??= person.playedIn?.[teamId] ?? {
      ...{ ...entry, number: null, position: null, secondPosition: null, thirdPosition: null },
      ...{ sportsName: null, licenseNumber: '', coachOpinion: '' },
    };
  }
}

export function supervise(guardian: Person, child: Person, clubId: string): void {
  if (!guardian.supervised.includes(child.id)) guardian.supervised.push(child.id);
  giveRole(guardian, 'TUT', clubId);
  giveRole(child, 'SUP', clubId);
}

/** Removes a person from a club, its teams and its lists. The account stays, since it may belong to other clubs. */
export function leaveClub(person: Person, clubId: string): void {
  const others = (ids: string[]) => ids.filter((id) => id !== person.id);
  person.clubs = person.clubs.filter((part) => part.clubId !== clubId);
  person.roles = person.roles.filter((role) => role.clubId !== clubId);
  for (const { id } of db.teams.filter((team) => team.clubId === clubId)) {
    const squad = db.squads[id];
    if (squad) for (const kind of Object.keys(squad) as MemberKind[]) squad[kind] = others(squad[kind]);
    delete person.playerIn[id];
    delete person.coachIn[id];
  }
  for (const category of db.userCategories) if (category.clubId === clubId) category.users = others(category.users);
  db.roleRequests = db.roleRequests.filter((request) => request.userId !== person.id || request.clubId !== clubId);
}

/** Gives the club's own record of a person the access of the account that they opened themselves, which is closed. */
export function mergeInto(kept: Person, account: Person, clubId: string): void {
  const { username, email, password, registrationStatus, lockedStatus, dataProtection, lastLogin } = account;
  Object.assign(kept, { username, email, password, registrationStatus, lockedStatus, dataProtection, lastLogin });
  leaveClub(account, clubId);
  // The access must keep working in the account's other clubs.
  for (const role of account.roles) {
    giveRole(kept, role.code, role.clubId);
    clubPart(kept, role.clubId).verified = clubPart(account, role.clubId).verified;
  }
  Object.assign(account, { username: `cerrada_${account.id}`, email: '', password: null, roles: [], clubs: [] });
}
