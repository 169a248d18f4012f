import type { TeamMemberKind } from '@communications/api-teams.service';
import { dayOf, yearsBetween } from '@core/days/dates';
import type { Day, Id, RoleCode, UserRecord } from '@core/records';

/** The roles as the URL fragment names them, each with the suffix of its text key under "module.teams.". */
export const roleWords = {
  players: 'player',
  coaches: 'coach',
  coordinators: 'coordinator',
  members: 'member',
  users: 'user',
  tutor: 'tutor',
  tutelado: 'supervised',
} as const;

export type MemberRole = keyof typeof roleWords;
/** Everybody in the club is a user already, so that role cannot be given to an existing one. */
export type GivenRole = Exclude<MemberRole, 'users'>;

/** Guardians and the people in their care get their roles from the link between them. */
export const roleCodes: Partial<Record<MemberRole, RoleCode>> = {
  players: 'PLA',
  coaches: 'COA',
  coordinators: 'COO',
  members: 'MEM',
  users: 'FAN',
};

export function memberRoleOf(fragment: string | null | undefined): MemberRole | null {
  return fragment && Object.hasOwn(roleWords, fragment) ? (fragment as MemberRole) : null;
}

export function isTeamRole(role: MemberRole | null): role is TeamMemberKind {
  return role === 'players' || role === 'coaches' || role === 'coordinators';
}

/** Somebody without a birthdate counts as an adult. */
export function isAdult(birthdate: Day | null | undefined, today = dayOf(new Date())): boolean {
  return !birthdate || yearsBetween(birthdate, today) >= 18;
}

/** Returns the users who can take a role. `takenIds` are those who hold it in the team already. */
export function candidatesFor<User extends Pick<UserRecord, 'id' | 'birthdate'>>(
  role: GivenRole,
  users: User[],
  takenIds: Id[],
  today?: Day,
): User[] {
  const hasTheAge = ({ birthdate }: User) => {
    if (role === 'tutelado') return !isAdult(birthdate, today);
    return role === 'tutor' || role === 'coordinators' ? isAdult(birthdate, today) : true;
  };
  return users.filter((user) => hasTheAge(user) && !takenIds.includes(user.id));
}
