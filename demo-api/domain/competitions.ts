import { Refusal, signedIn } from '../core/api.ts';
import type { Call, Right } from '../core/api.ts';
import { findOr404 } from '../core/records.ts';
import { rolesIn } from '../core/session.ts';
import { db } from '../core/store.ts';
import type { Person } from '../core/store.ts';
import type { Competition, Group, Organization, Phase } from '../data/competitions.ts';
import { findCompetition, findOrganization } from './games.ts';
import { findTeam } from './teams.ts';

/** A private organizer is changed by the managers of its club, and any organizer by a super administrator. */
export function mayEdit(me: Person | null, { type, ownerClubId }: Organization): boolean {
  const allowed = type === 'private' ? ['SDM', 'ADM', 'EDI'] : ['SDM'];
  return !!me && rolesIn(me, ownerClubId).some((code) => allowed.includes(code));
}

/** Builds the right to change whatever lies below the organizer that `organizerOf` finds for a call. */
export const editorsOf =
  (organizerOf: (call: Call) => string): Right =>
  (call) => {
    signedIn(call);
    if (!mayEdit(call.me, findOrganization(organizerOf(call)))) throw new Refusal(403, 'EFORBIDDEN');
  };

/** Returns whether the team plays in a competition that the person may change. */
export const editsCompetitionOf = (me: Person | null, teamId: string): boolean =>
  db.competitions.some(
    ({ teamIds, organizationId }) => teamIds.includes(teamId) && mayEdit(me, findOrganization(organizationId)),
  );

const isFederation = (clubId: string) => db.clubs.find(({ id }) => id === clubId)?.record.type === 'FED';

/** A club runs its private organizers, and a federation all that it owns. */
export const runs = (clubId: string, { type, ownerClubId }: Organization): boolean =>
  ownerClubId === clubId && (type === 'private' || isFederation(clubId));

/** A club's competitions are those that it runs and those that its teams play in. */
export const concerns = (competition: Competition, clubId: string): boolean =>
  runs(clubId, findOrganization(competition.organizationId)) ||
  competition.teamIds.some((id) => findTeam(id).clubId === clubId);

export const rulesOf = (organizationId: string) => db.rules.filter((rule) => rule.organizationId === organizationId);
export const ruleOf = (organizationId: string, id: string) => findOr404(rulesOf(organizationId), id, 'ERULENOTEXISTS');

export const phasesOf = (competitionId: string): Phase[] =>
  db.phases.filter((phase) => phase.competitionId === competitionId);
export const groupsIn = (phaseId: string): Group[] => db.groups.filter((group) => group.phaseId === phaseId);

/** Each function finds the record of a path only below the parents that the path names. */
export const phaseAt = (params: Call['params']): Phase =>
  findOr404(phasesOf(findCompetition(params['competition']).id), params['phase'], 'EPHASENOTEXISTS');
export const groupAt = (params: Call['params']): Group =>
  findOr404(groupsIn(phaseAt(params).id), params['group'], 'EGROUPNOTEXISTS');

export function requiredText(value: unknown, code: string): string {
  if (typeof value !== 'string' || !value) throw new Refusal(400, code);
  return value;
}

export function oneOf<const T extends string>(allowed: T[], value: unknown, code: string): T {
  if (!allowed.includes(value as T)) throw new Refusal(400, code);
  return value as T;
}

export function wholeNumber(value: unknown, min: number, max: number, code: string): number {
  if (typeof value !== 'number' || !Number.isInteger(value) || value < min || value > max) throw new Refusal(400, code);
  return value;
}

export function listIn<T = Call['body']>(value: unknown): T[] {
  if (!Array.isArray(value)) throw new Refusal(400, 'EINVALIDBODY');
  return value;
}

// A removal takes everything below the record with it.

export function removeGroup(group: Group): void {
  db.games = db.games.filter(({ groupId }) => groupId !== group.id);
  db.groups = db.groups.filter((other) => other !== group);
}

export function removePhase(phase: Phase): void {
  groupsIn(phase.id).forEach(removeGroup);
  db.phases = db.phases.filter((other) => other !== phase);
}

export function removeCompetition(competition: Competition): void {
  phasesOf(competition.id).forEach(removePhase);
  db.competitions = db.competitions.filter((other) => other !== competition);
}
