import { inject, Injectable } from '@angular/core';
import { catchError, concatMap, from, map, of, throwError } from 'rxjs';
import type { Observable } from 'rxjs';
import type { EncipheredPayload } from '@core/encipher';
import { isWholeRecord } from '@core/people';
import type {
  Achievement,
  Day,
  FileText,
  Id,
  Json,
  Licence,
  ListedUser,
  NewAccount,
  PermissionCode,
  Points,
  Role,
  RoleCode,
  RolePermissions,
  SupervisedInfo,
  TeamMemberRecord,
  UserChanges,
  UserClub,
  UserDetailsRow,
  UserMedicalBody,
  UserPaymentData,
  UserPermissionsEntry,
  UserRecord,
  UserRole,
  UserSepaDocument,
} from '@core/records';
import { staffRoles } from '@core/rights';
import { AuthService } from '@core/services/auth.service';
import { onClubChange } from '@core/services/club-scope.service';
import { UserService } from '@core/services/user.service';
import type { UploadProgress } from '@core/requests/upload-progress.interceptor';
import { ApiAuthService } from './api-auth.service';
import { ApiClient, at, omitIfUnset, sendNow, query } from './rest';

type Flag = 'true' | 'false';

/** The parts of a person's record that are only read on demand. */
export type PersonPart = 'documentation' | 'address' | 'club' | 'paymentData' | 'userCategory' | 'extraMedical';

/** The recipients of a mail: one person or several in `id`, or a list in `ids`. */
export interface MailRecipients {
  id?: Id | Id[];
  ids?: Id[];
  [more: string]: unknown;
}

/** The result of importing a list of users. */
export interface UserImportResult {
  usersCorrect: UserRecord[];
  /** The rejected lines. */
  failed?: { userAct: Partial<UserRecord>; error: string; csv: Record<string, string> }[];
  /** Present if the file could not be parsed at all. */
  errorFormat?: unknown;
}

/** A member's data in a team: `playerOne` with `userDataSeason`, or `coachOne`. An empty field is null. */
export type SportsData = Partial<Record<'playerOne' | 'userDataSeason' | 'coachOne', Json>>;

/** A place in the club's ranking. */
export interface RankingRow {
  user: Pick<UserRecord, 'id' | 'firstName' | 'lastName'>;
  clubId: Id;
  points: number;
  ranking?: number;
}

/** Direct-debit data in the shape that the platform accepts, and returns on a read. */
export type BankAccount = Pick<UserPaymentData, 'owner' | 'ownerIdentificationDocument'> & { iban: string };

/**
 * The club's users: their accounts, roles, permissions and club data. Some methods ignore their club argument and
 * always use the current club.
 */
@Injectable({ providedIn: 'root' })
export class ApiUsersService extends ApiClient {
  private readonly apiAuthService = inject(ApiAuthService);
  private readonly authService = inject(AuthService);
  private readonly userService = inject(UserService);
  private latestRoles = 0;

  constructor() {
    super();
    onClubChange(() => this.forgetRoles());
  }

  newRegisterUser(
    user: NewAccount,
    _club?: Id,
  ): Observable<{ id: Id; token: string } | { flag: 'USER_ALREADY_EXISTS' }> {
    return this.rest.post(at`/clubs/${this.club}/registration`, user);
  }

  newRegisterUserValidation(
    body: { username: string; password: EncipheredPayload },
    _club: Id,
    user: Id,
    token: string,
  ): Observable<{ minor: boolean }> {
    return this.rest.put(at`/clubs/${this.club}/newregistration`, { ...body, id: user, token });
  }

  /** E-mails users their account activation link. */
  sendMailRegistration(body: MailRecipients, _club?: Id): Observable<Json> {
    return this.rest.post(at`/clubs/${this.club}/registration/mail`, withRecipientList(body));
  }

  /** With `onlyCheck`, the token is only validated. */
  acceptMailValidation(body: { id: Id; token: string; onlyCheck?: boolean }, _club?: Id): Observable<Json> {
    return this.rest.set(at`/clubs/${this.club}/registration/validation`, body);
  }

  /** Takes the query parameters of the link in the e-mail. */
  mailValidation(_club: Id, body: { id: Id | null; token: string | null }): Observable<Json> {
    return this.rest.set(at`/clubs/${this.club}/registration/mailvalidation`, body);
  }

  /** Returns the accounts that share the token's e-mail address. Errors are not logged, as the URL holds the token. */
  getUsersFromToken(token: string): Observable<UserRecord[]> {
    return this.rest.silent.get(at`/users/fromToken${query({ token })}`);
  }

  /** Returns a token for one of the accounts from `getUsersFromToken`. */
  getUserToken(token: string, user: Id): Observable<{ token: string }> {
    return this.rest.silent.get(at`/users/fromToken/user/${user}${query({ token })}`);
  }

  /** Returns the user as a one-element list. */
  getUserById(user: Id, full = false, withRole = false): Observable<UserRecord[]> {
    return this.getUserByIdWithToken(user, '', full, withRole);
  }

  getUserByIdWithToken(user: Id, token = '', full = false, withRole = false): Observable<UserRecord[]> {
    // `expands` and `clubId` may appear twice in the query, once for each expansion.
    const expand = (parts: string[]) => at`&expands=${parts}&clubId=${this.club}`;
    const address =
      at`/users${query({ id: user })}` +
      (withRole ? expand(['role']) : '') +
      (full ? expand(['address', 'profile', 'cif', 'type']) : '') +
      (token ? at`&token=${token}` : '');
    return token ? this.rest.silent.get(address) : this.readPerson(address);
  }

  getPublicUserInfo(username: string): Observable<UserRecord[]> {
    return this.readPerson(at`/users${query({ username })}`);
  }

  getPublicUserInfoNew(
    username: string,
    clubId: Id,
    documentation: Flag = 'true',
    address: Flag = 'true',
    club: Flag = 'true',
    paymentData: Flag = 'false',
    userCategory: Flag = 'false',
    extraMedical: Flag = 'false',
  ): Observable<UserRecord[]> {
    const flags = { documentation, address, club, paymentData, userCategory, extraMedical };
    const expands = Object.entries(flags).flatMap(([part, flag]) => (flag === 'true' ? [part] : []));
    return this.readPerson(at`/users${query({ username, clubId, expands: expands.length ? expands : undefined })}`);
  }

  /**
   * The platform answers an ended session like a visitor. What it leaves out would look like lost data, or as if the person
   * had left the club. So where the viewer may read all, a second request checks the session, and fails if it has ended.
   */
  private readPerson(address: string): Observable<UserRecord[]> {
    return this.rest.get<UserRecord[]>(address).pipe(
      concatMap((users) => {
        if (isWholeRecord(users[0]) || !this.mayReadAllOf(users[0])) return of(users);
        const check = this.apiAuthService.askPermissions(this.club, this.authService.getId());
        return from(check).pipe(map(() => users));
      }),
    );
  }

  private mayReadAllOf(user?: UserRecord): boolean {
    return this.authService.hasSomeRole(staffRoles) || (!!user && this.authService.isThisUser(user.id));
  }

  getPersonWith(username: string, parts: readonly PersonPart[]): Observable<UserRecord[]> {
    const has = (part: PersonPart) => (parts.includes(part) ? 'true' : 'false');
    return this.getPublicUserInfoNew(
      username,
      this.club,
      has('documentation'),
      has('address'),
      has('club'),
      has('paymentData'),
      has('userCategory'),
      has('extraMedical'),
    );
  }

  /** With no changes, this only returns the current row. */
  editUser(user: Id, changes: UserChanges): Observable<UserDetailsRow> {
    return this.rest.patch(at`/users/${user}`, { ...changes, clubId: this.club });
  }

  /** The platform expects an empty change of each user whom it has mailed. No list needs to follow it. */
  noteMailed(user: Id): Observable<UserDetailsRow> {
    return this.rest.refusable.search(at`/users/${user}`, { clubId: this.club }, 'PATCH');
  }

  /** `data` has one entry per user. */
  editUsers(users: Id[], data: { id: Id; locked?: boolean; deletedAt?: boolean }[]): Observable<Json> {
    return this.rest.set(at`/clubs/${this.club}/users`, { ids: users, data });
  }

  verifyUsers(users: Id | Id[], body: { verified: boolean }): Observable<Json> {
    return this.batches.write(users, (batch) => this.rest.set(at`/clubs/${this.club}/users/${batch}/verify`, body));
  }

  editUserProfileType(user: Id, dataPrivacy: boolean): Observable<Json> {
    return this.rest.patch(at`/users/${user}`, { dataPrivacy });
  }

  editUserProfileConfigByTutor(
    supervised: Id,
    tutor: Id,
    dataPrivacy: boolean,
    locked: boolean,
    publicationPermissions: boolean,
  ): Observable<Json> {
    const body = { dataPrivacy, locked, publicationPermissions };
    return this.rest.patch(at`/clubs/${this.club}/users/${tutor}/supervised/${supervised}`, body);
  }

  uploadLogo(user: Id, data: FileText): Observable<Json> {
    return this.rest.put(at`/users/${user}/logo`, { data });
  }

  uploadUserClubLogo(user: Id, data: FileText): Observable<Json> {
    return this.rest.put(at`/clubs/${this.club}/users/${user}/logo`, { data });
  }

  /** Requires either the e-mailed token or the old password. */
  resetPassword(
    user: Id,
    body: { newPassword: EncipheredPayload } & ({ token: string } | { oldPassword: EncipheredPayload }),
  ): Observable<Json> {
    return this.rest.put(at`/users/${user}/password`, body);
  }

  getRoles(): Observable<Role[]> {
    return this.rest.get('/roles/all');
  }

  getRole(code: RoleCode = 'FAN'): Observable<Role> {
    return this.rest.get(at`/roles/${code}`);
  }

  /** Returns a user's roles in the club, or in one season. `keep` also stores them in `UserService`. */
  getUserRoles(user: Id, season: Id = '-1', username = '', keep = true): Promise<UserRole[]> {
    const filter = query(omitIfUnset(season) ? { season, username } : {});
    const request = this.rest.refusable.get<UserRole[]>(at`/clubs/${this.club}/users/${user}/roles${filter}`);
    if (!keep) return sendNow(request);
    const turn = ++this.latestRoles;
    return sendNow(
      request.pipe(
        map((roles) => {
          // The response is stale if the user, the club or the roles changed in the meantime.
          if (turn !== this.latestRoles) return roles;
          this.userService.setUserRoles(roles);
          return this.userService.getUserRoles() ?? roles;
        }),
      ),
    );
  }

  setUserRole(users: Id | Id[], role: RoleCode): Observable<Json> {
    return this.batches.write(users, (batch) => this.rest.set(at`/clubs/${this.club}/users/${batch}/roles/${role}`));
  }

  deleteUserRole(user: Id, role: RoleCode): Observable<Json> {
    this.forgetRoles();
    return this.rest.delete(at`/clubs/${this.club}/users/${user}/roles/${role}`);
  }

  getRolePermissionsNew(codes?: PermissionCode | PermissionCode[]): Observable<RolePermissions> {
    return this.rest.get(at`/clubs/${this.club}/permission/roles${query({ codes: omitIfUnset(codes) })}`);
  }

  editRolePermisions(grid: Partial<RolePermissions>): Observable<Json> {
    return this.rest.set(at`/clubs/${this.club}/permissions/roles`, grid);
  }

  /** Returns the users who have a permission override. */
  getUsersPermissions(allow?: boolean): Observable<UserPermissionsEntry[]> {
    return this.rest.get(at`/clubs/${this.club}/permission/users${query({ allow })}`);
  }

  editUserPermisions(grant: { userId: Id; allow: boolean }, code: PermissionCode = 'PUB'): Observable<Json> {
    return this.rest.set(at`/clubs/${this.club}/permissions/${code}/user`, grant);
  }

  /** Removes the user's override, so that their roles decide the permission again. */
  deleteUserPermisions(user: Id, code: PermissionCode): Observable<Json> {
    return this.rest.delete(at`/clubs/${this.club}/permission/${code}/user/${user}`);
  }

  getUsers(): Observable<UserRecord[]> {
    return this.rest.get(at`/clubs/${this.club}/users`);
  }

  getUsersAndRoles(): Observable<UserRecord[]> {
    return this.rest.get(at`/clubs/${this.club}/users${query({ nameAndRole: true })}`);
  }

  getUsersAndListRoles(userType: 'NORMAL' | 'CLIENT' | 'FACTURATION_PROFILE' = 'NORMAL'): Observable<ListedUser[]> {
    return this.rest.get(at`/clubs/${this.club}/users${query({ token: true, roleCodes: true, userType, cif: true })}`);
  }

  /** Returns all the club's users if no ids are given. */
  getClubUsersById(users?: Id | Id[]): Observable<UserRecord[]> {
    const wanted = omitIfUnset(users);
    const find = (id?: readonly Id[]) => this.rest.get<UserRecord[]>(at`/clubs/${this.club}/users${query({ id })}`);
    return wanted ? this.batches.read(wanted, find) : find();
  }

  getUserFiltered(
    gender = '',
    fromBirth: Day = '',
    toBirth: Day = '',
    hasTutor: Flag | '' = '',
    role: RoleCode | '' = '',
    team: Id = '',
  ): Observable<UserRecord[]> {
    const born = fromBirth || toBirth ? { initialDateBirth: fromBirth, finalDateBirth: toBirth } : {};
    const filter = query({
      gender: omitIfUnset(gender),
      ...born,
      hasTutor: omitIfUnset(hasTutor),
      role: omitIfUnset(role),
      team: omitIfUnset(team),
    });
    return this.rest.get(at`/clubs/${this.club}/users/${filter}`);
  }

  /** Takes comma-separated role codes and user types, such as "CLI,PRO" for clients and providers. */
  getUsersForUserList(roleCodes?: string, userTypes?: string): Observable<{ rows: UserDetailsRow[] }> {
    const queries = {
      userRole_roleCode_code: roleCodes ? roleCodes.split(',') : undefined,
      userType_type: userTypes ? userTypes.split(',') : undefined,
    };
    return this.rest.get(at`/clubs/${this.club}/users_table${query({ filter: JSON.stringify({ queries }) })}`);
  }

  /** People who may be given a permission. */
  getUsersFiltered(search: string): Observable<(UserRecord & { userClubOne: UserClub })[]> {
    return this.rest.get(at`/clubs/${this.club}/usersToPermit${query({ search })}`);
  }

  /** `roles` holds the role ids of the user who is searching. */
  getUsersTopSearch(search: string, roles: readonly Id[] = []): Observable<(UserRecord & { userClubOne: UserClub })[]> {
    return this.rest.get(at`/clubs/${this.club}/topSearch${query({ search, roles })}`);
  }

  /** An error response contains a list of `errorCode`s. */
  mergeUsers(body: { srcUser: Id; dstUser: Id }): Observable<Json> {
    return this.rest.post(at`/clubs/${this.club}/users/merge`, body);
  }

  /** Takes the CSV as Base64. `team` only applies together with `role`. */
  importUsers(
    csv: string,
    role = '',
    team: Id = '-1',
    consents?: { clubNotificationsResponsibleAll: boolean; dataPrivacyAll: boolean },
  ): Observable<UserImportResult> {
    return this.rest.post(at`/clubs/${this.club}/registrationcsv`, {
      csv,
      clubNotificationsResponsibleAll: consents?.clubNotificationsResponsibleAll,
      dataPrivacyAll: consents?.dataPrivacyAll,
      role: omitIfUnset(role),
      teamId: role && omitIfUnset(team) ? Number(team) : undefined,
    });
  }

  /** Only "-1" leaves the member number as it is; the empty text and null clear it. */
  createClubMember(users: Id | Id[], memberNumber: string | null = '-1'): Observable<Json> {
    const body = { id: users, ...(memberNumber !== '-1' && { memberNumber }) };
    return this.rest.patch(at`/clubs/${this.club}/member`, body);
  }

  /** Returns the four latest licences. */
  getLicenses(): Promise<Licence[]> {
    const filter = query({ expand: ['user', 'role'], desc: true, limit: 4 });
    return sendNow(this.rest.raw.get(at`/clubs/${this.club}/licenses${filter}`));
  }

  getUserClubInfo(_club: Id, user: Id): Observable<UserClub & { id: Id }> {
    // Somebody who has left the club meanwhile must not take away the page on which their data are being changed.
    return this.rest.refusable.get(at`/clubs/${this.club}/users/${user}`);
  }

  /** Sends nothing if there is nothing to store. */
  editUserClubInfo(_club: Id, user: Id, body: Partial<UserClub>): Observable<Json> {
    if (!Object.keys(body).length) return of({});
    return this.rest.patch(at`/clubs/${this.club}/users/${user}`, body);
  }

  editUserMedical(user: Id, body: UserMedicalBody): Observable<Json> {
    return this.rest.patch(at`/clubs/${this.club}/users/${user}/medical`, body);
  }

  /** Returns the player as a one-element list. */
  getInfoUserAsPlayer(_club: Id, team: Id, user: Id): Observable<TeamMemberRecord[]> {
    return this.rest.get(at`/clubs/${this.club}/teams/${team}/players/${user}`);
  }

  editInfoUserAsPlayer(_club: Id, team: Id, user: Id, body: SportsData): Observable<Json> {
    return this.rest.put(at`/clubs/${this.club}/teams/${team}/players/${user}`, body);
  }

  editInfoUserAsCoach(_club: Id, team: Id, user: Id, body: SportsData): Observable<Json> {
    return this.rest.patch(at`/clubs/${this.club}/teams/${team}/coaches/${user}`, body);
  }

  uploadUserPlayerLogo(_club: Id, team: Id, user: Id, data: FileText): Observable<{ id: Id }> {
    return this.rest.set(at`/clubs/${this.club}/teams/${team}/teamRole/player/${user}/picture`, { data });
  }

  uploadUserCoachLogo(_club: Id, team: Id, user: Id, data: FileText): Observable<{ id: Id }> {
    return this.rest.set(at`/clubs/${this.club}/teams/${team}/teamRole/coach/${user}/picture`, { data });
  }

  /** Ids of the teams in which the person has one of these roles. */
  getTeamsByRol(roles: RoleCode[], user: Id, season: Id | Id[]): Observable<Id[]> {
    return this.rest.silentRaw.get(at`/clubs/${this.club}/users/${user}/teams${query({ roles, seasonId: season })}`);
  }

  getSupervisedUsers(user: Id, roles = false): Observable<UserRecord[]> {
    return this.rest.get(at`/clubs/${this.club}/users/${user}/supervised${query({ roles: roles || undefined })}`);
  }

  getTutors(user: Id): Observable<UserRecord[]> {
    return this.rest.get(at`/clubs/${this.club}/users/${user}/tutors`);
  }

  /** Fails if the link already exists. */
  addTutor(tutor: Id, supervised: Id): Observable<Json> {
    return this.rest.set(at`/clubs/${this.club}/users/${tutor}/supervised/${supervised}`);
  }

  /** Succeeds as well if the link exists, since an earlier try may have made it without a response. */
  linkTutor(tutor: Id, supervised: Id): Observable<unknown> {
    return this.addTutor(tutor, supervised).pipe(
      catchError((error: unknown) =>
        this.getTutors(supervised).pipe(
          catchError(() => throwError(() => error)),
          map((tutors) => {
            if (!tutors.some(({ id }) => id === tutor)) throw error;
          }),
        ),
      ),
    );
  }

  getSupervisedInfo(tutor: Id, supervised: Id): Observable<SupervisedInfo> {
    return this.rest.get(at`/clubs/${this.club}/users/${tutor}/supervised/${supervised}`);
  }

  deleteUserTutor(supervised: Id, tutor: Id): Promise<Json> {
    this.forgetRoles();
    return sendNow(
      this.rest.delete(at`/clubs/${this.club}/supervised/${supervised}/manager/${tutor}${query({ force: true })}`),
    );
  }

  /** Without `complete`, returns both completed and pending achievements. */
  getUserAchievements(_club: Id, user: Id, complete?: boolean | null, type = ''): Observable<Achievement[]> {
    const filter = query({ complete: omitIfUnset(complete), type: omitIfUnset(type) });
    return this.rest.get(at`/clubs/${this.club}/users/${user}/achievements${filter}`);
  }

  /** Returns the achievement as a one-element list. */
  getUserAchievement(_club: Id, achievement: Id, user: Id): Observable<Achievement[]> {
    return this.rest.get(at`/clubs/${this.club}/users/${user}/achievements/${achievement}`);
  }

  /** Returns one user's points or, with a limit, the club's ranking. */
  getUsersPoints(club: Id, limit: -1, user: Id): Observable<Points>;
  getUsersPoints(club: Id, limit?: number, user?: Id): Observable<RankingRow[]>;
  getUsersPoints(_club: Id, limit = -1, user: Id = '-1'): Observable<Points | RankingRow[]> {
    const filter = query({ limit: omitIfUnset(limit), userId: omitIfUnset(user) });
    return this.rest.get(at`/clubs/${this.club}/user/achievements${filter}`);
  }

  getIBAN(user: Id): Observable<Partial<BankAccount>> {
    return this.rest.get(at`/clubs/${this.club}/users/${user}/iban`);
  }

  setIBAN(user: Id, _club: Id, body: BankAccount): Observable<UserPaymentData> {
    return this.rest.set(at`/clubs/${this.club}/users/${user}/iban`, body);
  }

  deleteIBAN(user: Id): Observable<Json> {
    return this.rest.delete(at`/clubs/${this.club}/users/${user}/iban`);
  }

  getRedsysInfo(user: Id): Observable<{ hasToken: boolean }> {
    return this.rest.get(at`/clubs/${this.club}/payment/redsys/user/${user}`);
  }

  getAllSEPADocuments(user: Id): Observable<UserSepaDocument[]> {
    return this.rest.get(at`/clubs/${this.club}/users_sepa/${user}`);
  }

  uploadSEPADocument(
    document: { name: string; file: FileText; filename: string },
    user: Id,
    progress?: UploadProgress,
  ): Observable<UserSepaDocument> {
    return this.rest.upload(at`/clubs/${this.club}/users_sepa/${user}`, document, progress);
  }

  /** Opens a signed direct-debit mandate. */
  getOneSEPADocuments(document: Id, user: Id): Observable<never> {
    return this.rest.openDocument(at`/clubs/${this.club}/user/${user}/users_sepa/document/${document}`);
  }

  deleteSEPADocument(document: Id): Observable<Json> {
    return this.rest.delete(at`/clubs/${this.club}/users_sepa/${document}`);
  }

  /** Returns the user's known data to prefill a registration form. Takes the personal schema as a JSON string. */
  getDataForInscription(user: Id, body: { schema: string }): Observable<Json> {
    return this.rest.search(at`/clubs/${this.club}/inscriptionData/user/${user}`, body);
  }

  private forgetRoles(): void {
    this.latestRoles++;
    this.userService.setUserRoles(null);
  }
}

function withRecipientList(body: MailRecipients): MailRecipients {
  const { id, ...rest } = body;
  if (id === undefined || (rest.ids && !Array.isArray(id))) return body;
  return { ...rest, ids: [id].flat() };
}
