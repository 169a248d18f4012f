import type { Id, PermissionCode, Permissions, RoleCode } from './records';

/** A role, or "all" for everybody, or "ME" for the person whom the page is about. */
export type AllowedRole = RoleCode | 'all' | 'ME';

interface RoleTraits {
  /** Holders of the role may enter the club's admin area. */
  isStaff?: true;
  /** Who may give the role. The other roles come from a sign-up, a request or a family link. */
  givenBy?: 'administrators' | 'coordinators';
  /** Everybody may ask the club for the role. */
  isRequested?: true;
  /** People give themselves the role when they sign up or follow a team. The club has accepted whoever holds another one. */
  isOwnChoice?: true;
  /** The role belongs to a team, which lists its holders under this name. */
  roster?: 'players' | 'coaches' | 'coordinators';
}

/** What the client knows of each role, in the order in which dialogs offer them. */
const roleTraits: Record<RoleCode, RoleTraits> = {
  SDM: { isStaff: true },
  ADM: { isStaff: true, givenBy: 'administrators' },
  COO: { isStaff: true, givenBy: 'administrators', roster: 'coordinators' },
  COA: { isStaff: true, givenBy: 'coordinators', roster: 'coaches' },
  TUT: { isRequested: true },
  PLA: { givenBy: 'coordinators', isRequested: true, roster: 'players' },
  EDI: { isStaff: true, givenBy: 'administrators' },
  MEM: { givenBy: 'administrators' },
  ACC: { isStaff: true, givenBy: 'administrators' },
  SUP: {},
  FAN: { isOwnChoice: true },
  TFN: { isOwnChoice: true },
  SFN: { isOwnChoice: true },
};
const allRoles = Object.keys(roleTraits) as RoleCode[];

export const staffRoles: readonly RoleCode[] = allRoles.filter((code) => roleTraits[code].isStaff);

/** Whoever holds one of these has been accepted by the club, and may read what is for its members only. */
export const acceptedRoles: readonly RoleCode[] = allRoles.filter((code) => !roleTraits[code].isOwnChoice);

/** The rosters of the roles that belong to a team. */
export const rosterOf: Partial<Record<RoleCode, RoleTraits['roster']>> = Object.fromEntries(
  allRoles.map((code) => [code, roleTraits[code].roster]),
);

/** The roles that somebody may give to several people at once. Coordinators give those that their rosters list. */
export const assignableRoles = (isAdministrator: boolean): RoleCode[] =>
  allRoles.filter(
    (code) => roleTraits[code].givenBy === 'coordinators' || (isAdministrator && roleTraits[code].givenBy),
  );

/** The roles that may be added on a person's page. Without an administrator, that only sends a request to the club. */
export const addableRoles = (isAdministrator: boolean): RoleCode[] =>
  allRoles.filter((code) => roleTraits[code].isRequested || (isAdministrator && roleTraits[code].givenBy));

/** What the rules ask of the session. */
interface Session {
  getMe(): { permissions?: Partial<Permissions> } | null | undefined;
  hasPermission(code: PermissionCode): boolean;
  hasSomeRole(codes: readonly AllowedRole[]): boolean;
  isAdministrator(): boolean;
  isClubAdministrator(): boolean;
  isAccounting(): boolean;
  isCoachOf(teamId: Id): boolean;
  isCoordinatorOf(teamId: Id): boolean;
}

/** Who may open the teams of the admin area. */
export const teamOfficeRoles: [RoleCode, ...RoleCode[]] = ['SDM', 'ADM', 'ACC', 'COO', 'COA'];

/** Administrators and accountants work on every team of the club, coaches and coordinators on their own. */
export const worksOnTeam = (session: Session, teamId: Id): boolean =>
  session.isClubAdministrator() || session.isAccounting() || session.isCoachOf(teamId);

/** Administrators change and cancel the trainings of every team, coaches and coordinators those of their own. */
export const changesTrainings = (session: Session, teamId: Id): boolean =>
  session.isAdministrator() || session.isCoachOf(teamId);

/** Administrators add people to every team and remove them again, coordinators to and from their own. */
export const changesRoster = (session: Session, teamId: Id): boolean =>
  session.isAdministrator() || session.isCoordinatorOf(teamId);

/** Who may open the lists of the club's people. Editors write for the club, and need nobody's data. */
export const peopleOfficeRoles = teamOfficeRoles;

/** Who may open the accounting area. Its menu entries, links and actions are hidden from everybody else. */
export const accountingRoles: [RoleCode, ...RoleCode[]] = ['SDM', 'ADM'];

/** Who may add and change the movements on the page of a person or a request, such as a fee that is paid at the counter. */
export const bookkeepingRoles: readonly RoleCode[] = [...accountingRoles, 'ACC'];

/** Who may open the administration of competitions. They also change every game that the club may change. */
export const competitionRoles: [RoleCode, ...RoleCode[]] = ['SDM', 'ADM', 'EDI'];

/** Who may open the club's sections. */
export const sectionRoles: [RoleCode, ...RoleCode[]] = ['SDM', 'ADM'];

/** Who may validate and reject registration requests, and assign their teams. */
export const requestDeskRoles: readonly RoleCode[] = ['ADM', 'ACC'];

/** Safe to call from templates: it looks for permissions first, because `hasPermission` ends a session that has none. */
const isPermitted = (session: Session, code: PermissionCode): boolean =>
  !!session.getMe()?.permissions && session.hasPermission(code);

export const mayPublish = (session: Session): boolean => isPermitted(session, 'PUB');

/**
 * Whether somebody whose role opens the club's notifications may also write some. The club cannot give or take that from the
 * role of administrators, so only a setting of their own keeps them from it.
 */
export const mayNotify = (session: Session): boolean =>
  isPermitted(session, 'NTF') || (session.isClubAdministrator() && session.getMe()?.permissions?.user?.NTF !== false);

/**
 * Administrators also write to the people of a list, who may be the whole club. An accountant who coaches, too, may only
 * write to their teams, and the session does not tell for which of the roles they may.
 */
export const mayNotifyListed = (session: Session): boolean => mayNotify(session) && session.isAdministrator();
