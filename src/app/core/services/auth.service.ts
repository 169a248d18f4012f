import { inject, Injectable, Injector, signal } from '@angular/core';
import { environment } from '@environments/environment';
import { dayOf, yearsBetween } from '../days/dates';
import { live } from '../live';
import type { Id, Me, Permissions, PermissionCode, RoleCode } from '../records';
import { acceptedRoles } from '../rights';
import type { AllowedRole } from '../rights';
import { withTextIds } from '../text-ids';
import { AppService } from './app.service';
import { ClubsService } from './clubs.service';
import { DeviceStorage, StorageKey } from './device-storage.service';
import { Phone } from './phone.service';
import { SessionExpiry } from './session-expiry.service';
import { TeamService } from './team.service';
import { UserService } from './user.service';
import { WordpressService } from './wordpress.service';

interface Session {
  token?: string;
  me?: Me;
}

/** The reason why a signed-in user must visit another page first. */
export type SignInGate = 'NO_ROLES' | 'NO_DATA_PROTECTION';

const clubsOf = (roles?: Me['roles'] | null): Id[] => [...new Set((roles ?? []).map(({ clubId }) => clubId))];

/**
 * The signed-in user, the session token, and all role and permission checks. The tabs of a browser share the session on
 * the device, but each tab keeps its own copy: it acts for the user whom it shows, also where nothing can be stored.
 */
@Injectable({ providedIn: 'root' })
export class AuthService {
  private readonly appService = inject(AppService);
  private readonly clubsService = inject(ClubsService);
  private readonly teamService = inject(TeamService);
  private readonly userService = inject(UserService);
  private readonly wordpressService = inject(WordpressService);
  private readonly storage = inject(DeviceStorage);
  private readonly phone = inject(Phone);
  private readonly sessionExpiry = inject(SessionExpiry);
  private readonly injector = inject(Injector);

  private readonly state = live({
    me: undefined as Me | undefined,
    token: undefined as string | undefined,
    username: '',
    ...this.storedSession(),
  });
  /** The session on the device, as this tab last saw it. */
  private lastSeen = this.storage.getText(StorageKey.session);
  private readonly otherPerson = signal<{ me?: Me } | null>(null, {
    equal: (a, b) => a === b || (!!a && !!b && a.me?.id === b.me?.id),
  });
  /** Set while the device holds the session of another user than this tab, or none, because of another tab. */
  readonly otherSession = this.otherPerson.asReadonly();

  /** Set when this document's user has lost their session and somebody else signs in. The next page needs a new document. */
  hasNewUser = false;
  private formerId?: Id;

  /** Call this when another tab may have signed in or out. A renewed session of this tab's user is taken over. */
  followOtherTabs(): void {
    const text = this.storage.getText(StorageKey.session);
    if (text === this.lastSeen) return;
    this.lastSeen = text;
    const { me, token } = this.storedSession() ?? {};
    // A sign-in stores the token first, and the user a moment later.
    if (token && !me) return;
    const isOwn = me?.id === this.state.me?.id;
    this.otherPerson.set(isOwn ? null : { me });
    if (!isOwn || token === this.state.token) return;
    this.state.token = token;
    this.sessionExpiry.renew();
  }

  /** Earlier versions stored ids as numbers, and people stay signed in when a new version arrives. */
  private storedSession(): Session | null {
    return withTextIds(this.storage.get<Session>(StorageKey.session));
  }

  setToken(token: string): void {
    this.state.token = token;
  }

  setStorageToken(token: string): void {
    this.store({ token });
    this.otherPerson.set(null);
    this.sessionExpiry.renew();
  }

  setStorageCurrentUser(me: Me, token: string | undefined): void {
    this.followOtherTabs();
    this.state.me = me;
    if (!this.otherPerson()) this.store({ me, token });
    this.userService.setData(me, 0);
  }

  /** Makes the device forget the user, as if another tab had signed out. This document still acts for them. */
  leaveDevice(): void {
    this.followOtherTabs();
    if (this.otherPerson()) return;
    this.storage.remove(StorageKey.session);
    this.followOtherTabs();
  }

  deleteStorageCurrentUser(): void {
    this.followOtherTabs();
    this.userService.setData(null, 0);
    if (environment.app && !environment.isClub) this.storage.remove(StorageKey.clubId);
    if (!this.otherPerson()) this.store(null);
  }

  getToken(): string | undefined {
    return this.state.token;
  }

  isLoggedIn(): boolean {
    return !!this.getToken();
  }

  getMe(): Me | undefined {
    return this.state.me;
  }

  /** Stores a sign-in response. If it has no permissions, the previous ones are kept. */
  updateMe({ user, userPermissions }: { user: Me; userPermissions?: Permissions }): void {
    const former = this.getMe()?.id ?? this.formerId;
    this.hasNewUser ||= !!former && former !== user.id;
    const permissions = userPermissions ?? user.permissions ?? this.getMe()?.permissions;
    this.setStorageCurrentUser({ ...user, permissions, clubIds: clubsOf(user.roles) }, this.getToken());
    if (environment.app) this.registerDevice(user).catch(() => undefined);
  }

  setUsername(username: string): void {
    this.state.username = username;
    const me = this.getMe();
    if (me) this.state.me = { ...me, username };
  }

  getId(): Id {
    return this.getMe()?.id ?? '-1';
  }

  getUsername(): string {
    return this.getMe()?.username ?? this.state.username;
  }

  getName(): string | undefined {
    return this.nameOf(this.getMe());
  }

  nameOf(me: Me | undefined): string | undefined {
    if (!me) return undefined;
    return me.firstName ? [me.firstName, me.lastName].filter(Boolean).join(' ') : me.username;
  }

  /** The clubs in which the user has roles. */
  getClubIds(): Id[] {
    return this.getMe()?.clubIds ?? clubsOf(this.roles);
  }

  isThisUser(id: Id): boolean {
    return this.getMe()?.id === id;
  }

  /** Returns the user, or redirects them if they must first give consent or request a role. */
  async getStatusUser(user: Me): Promise<Me | SignInGate> {
    const [firstRole] = user.roles ?? [];
    if (user.dataProtection === true) {
      if (firstRole) return user;
      this.appService.broadcast('navigate', { url: ['/auth/user-registration'] });
      return 'NO_ROLES';
    }
    const id = firstRole?.clubId ?? this.clubsService.getClubId();
    this.appService.broadcast('setClubId', { id, url: '/auth/dataprotection' });
    return 'NO_DATA_PROTECTION';
  }

  /** Ends the session on this device. To have the running sign-up forgotten as well, broadcast "logout". */
  logout(): void {
    void this.endSession();
  }

  /** Does the same for a document that is about to go, and resolves once a phone gets no more messages for the user. */
  async endSession(): Promise<void> {
    const hadUser = !!this.getMe();
    this.formerId = this.getMe()?.id ?? this.formerId;
    this.deleteStorageCurrentUser();
    this.state.username = '';
    this.state.token = undefined;
    this.wordpressService.wordpressLogout();
    // Sending the push token without a session unregisters the device. That request logs its own errors.
    const isFree = hadUser && this.freeDevice().catch(() => undefined);
    this.state.me = undefined;
    await isFree;
  }

  isAdult(): boolean {
    const birthdate = this.getMe()?.birthdate;
    return !!birthdate && yearsBetween(birthdate, dayOf(new Date())) >= 18;
  }

  isSuperAdmin(): boolean {
    return this.roles.some((role) => role.code === 'SDM');
  }

  isAdministrator(): boolean {
    return this.isClubAdministrator();
  }

  isEditor(): boolean {
    return this.hasRole(['EDI']);
  }

  isTutor(): boolean {
    return this.hasRole(['TUT']);
  }

  isFan(): boolean {
    return this.hasRole(['FAN']);
  }

  /** With `team`, checks the role in the team being viewed. */
  isPlayer(team = true): boolean {
    return this.hasRole(['PLA'], team);
  }

  isCoordinator(team = true): boolean {
    return this.hasRole(['COO'], team);
  }

  isCoach(team = true): boolean {
    return this.hasRole(['COA', 'COO'], team);
  }

  isCoachOf(team: Id): boolean {
    return this.hasRole(['COA', 'COO'], team);
  }

  isCoordinatorOf(team: Id): boolean {
    return this.hasRole(['COO'], team);
  }

  isCoachAnyTeam(): boolean {
    return this.isCoach(false);
  }

  isPlayerAnyTeam(): boolean {
    return this.isPlayer(false);
  }

  isClubAdministrator(club?: Id): boolean {
    return this.hasClubRole(['ADM'], club);
  }

  isClubEditor(club?: Id): boolean {
    return this.hasClubRole(['EDI'], club);
  }

  isAccounting(club?: Id): boolean {
    return this.hasClubRole(['ACC'], club);
  }

  isCoordinatorClub(club?: Id): boolean {
    return this.hasClubRole(['COO'], club);
  }

  isCoachClub(club?: Id): boolean {
    return this.hasClubRole(['COA', 'COO'], club);
  }

  isClubUser(): boolean {
    return this.rolesIn(this.clubsService.getClubId()).length > 0;
  }

  /** Whether the current club has accepted the user in any role. */
  isVerified(): boolean {
    return this.hasClubRole(acceptedRoles);
  }

  /** The ids of the roles in which clubs have accepted the user, by which the platform limits whom its lists show. */
  acceptedRoleIds(): Id[] {
    return this.roles.filter(({ code }) => acceptedRoles.includes(code)).map(({ id }) => id);
  }

  isMe(pos = 0): boolean {
    const me = this.getMe();
    return !!me && this.userService.getData(pos)?.id === me.id;
  }

  /**
   * Whether the user has one of these roles in the current club. "all" as the first code allows everybody. "ME"
   * allows the user whom the page is about: the one with `username` or, without it, the one in slot 0.
   */
  hasSomeRole(codes: readonly AllowedRole[], username?: string): boolean {
    if (codes[0] === 'all') return true;
    if (!this.getMe()) return false;
    if (this.isSuperAdmin() || this.hasRole(codes)) return true;
    return codes.includes('ME') && (username === undefined ? this.isMe() : username === this.getMe()?.username);
  }

  /** A user's own permission setting overrides what their roles grant. */
  hasPermission(code: PermissionCode): boolean {
    if (this.isSuperAdmin()) return true;
    const me = this.getMe();
    if (!me) return false;
    if (!me.permissions) {
      this.logout();
      this.appService.broadcast('logout', {});
      return false;
    }
    return me.permissions.user?.[code] ?? me.permissions.role?.[code] ?? false;
  }

  private store(session: Session | null): void {
    if (session) this.storage.set(StorageKey.session, session);
    else this.storage.remove(StorageKey.session);
    this.lastSeen = this.storage.getText(StorageKey.session);
  }

  private get roles(): Me['roles'] {
    return this.getMe()?.roles ?? [];
  }

  private rolesIn(club: Id): Me['roles'] {
    return this.roles.filter((role) => String(role.clubId) === club);
  }

  /** `ofTeam` asks for the role in one team; true stands for the team being viewed. */
  private hasRole(codes: readonly AllowedRole[], ofTeam: Id | boolean = false): boolean {
    const team = ofTeam === true ? this.teamService.getTeamId() : ofTeam;
    return this.rolesIn(this.clubsService.getClubId()).some(
      (role) => codes.includes(role.code) && (!ofTeam || role.teamRole?.some(({ teamId }) => teamId === team)),
    );
  }

  /** A super administrator holds every role of every club. */
  private hasClubRole(codes: readonly RoleCode[], club = this.clubsService.getClubId()): boolean {
    return this.isSuperAdmin() || this.rolesIn(club).some((role) => codes.includes(role.code));
  }

  private async registerDevice(user: Me): Promise<void> {
    await this.phone.ready();
    const club = environment.isClub ? this.clubsService.getClubId() : user.roles?.[0]?.club?.id;
    if (club) await (await this.pushMessaging()).getToken(club);
  }

  /** The application for every club has registered the device for each one that the user has entered. */
  private async freeDevice(): Promise<void> {
    const clubs = new Set([this.clubsService.getClubId(), ...(environment.isClub ? [] : this.getClubIds())]);
    const pushMessaging = await this.pushMessaging();
    await Promise.all([...clubs].map((club) => pushMessaging.deleteToken(club)));
  }

  private async pushMessaging() {
    const { PushMessagingService } = await import('@communications/push-messaging.service');
    return this.injector.get(PushMessagingService);
  }
}
