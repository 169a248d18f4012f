import { HttpErrorResponse } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { catchError, EMPTY, forkJoin, map, of, throwError } from 'rxjs';
import type { Observable } from 'rxjs';
import type { EncipheredPayload } from '@core/encipher';
import type { Id, Json, Me, Permissions, SignIn, UserTeamEntry } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { SessionExpiry } from '@core/services/session-expiry.service';
import { ApiClient, at, loggable, sendNow } from './rest';

export interface SignInRequest {
  /** Omitted in the multi-club phone application, and while no club is selected. */
  clubId?: Id;
  credentials: { username: string; password: EncipheredPayload };
}

/** The error of a refused sign-in. Other errors are rethrown unchanged. */
export interface SignInFailure {
  status: 'UNAUTHORIZED' | 'INTERNAL';
  internal: HttpErrorResponse;
}

interface PermissionsAnswer {
  permissions: Permissions;
  roles: Me['roles'];
}

const failureWords: Record<number, SignInFailure['status']> = { 401: 'UNAUTHORIZED', 500: 'INTERNAL' };

/** Sign-in, and what the signed-in person may do in the current club. */
@Injectable({ providedIn: 'root' })
export class ApiAuthService extends ApiClient {
  private readonly authService = inject(AuthService);
  private readonly sessionExpiry = inject(SessionExpiry);

  /**
   * Signs in and stores the session. With `checkStatus`, rejects with "NO_ROLES" or "NO_DATA_PROTECTION" if the user
   * must complete another page first; the session is kept in that case.
   */
  async login({ credentials, ...request }: SignInRequest, checkStatus = true): Promise<Me> {
    // A phone's keyboard ends a suggested word with a blank, and no user name ends with one.
    const username = credentials.username.trim();
    const body = { ...request, credentials: { ...credentials, username } };
    const answer = await sendNow(
      this.rest.silentRaw.post<SignIn>('/auth/localEncrypt/token', body).pipe(catchError(asSignInFailure)),
    );
    this.authService.setUsername(username);
    this.authService.setToken(answer.token);
    this.authService.setStorageToken(answer.token);
    this.authService.updateMe(answer);
    if (!checkStatus) return answer.user;
    const status = await this.authService.getStatusUser(answer.user);
    if (typeof status === 'string') throw status;
    return status;
  }

  /** `search` is an e-mail address or a user name. */
  recoverPassword(search: string, clubId: Id): Observable<Json> {
    const body = { search: search.trim(), clubId };
    return this.rest.silent.set<Json>('/reset_password_token', body).pipe(catchError(logAlone));
  }

  getAssociatedTeamIds(user: Id = this.authService.getId()): Observable<Id[]> {
    if (!this.authService.isLoggedIn()) return EMPTY;
    return this.rest.silent
      .get<Record<Id, UserTeamEntry>>(at`/users/${user}/myTeams`)
      .pipe(map(Object.keys), catchError(logAlone));
  }

  getFavTeams(user: Id = this.authService.getId()): Observable<Id[]> {
    if (!this.authService.isLoggedIn()) return of([]);
    return this.rest.silentRaw.get<Id[]>(at`/users/${user}/favTeams`).pipe(catchError(logAlone));
  }

  /** The teams whose games are the user's own: those in which they have a part, and those that they follow. */
  getOwnTeamIds(): Observable<Id[]> {
    const followed = this.getFavTeams().pipe(catchError(() => of([])));
    return forkJoin([this.getAssociatedTeamIds(), followed]).pipe(map((lists) => [...new Set(lists.flat())]));
  }

  /** Only asks, so that the request can travel beside the load of that club. */
  askPermissions(club: Id, user: Id): Promise<PermissionsAnswer> {
    return sendNow(this.rest.silent.get(at`/clubs/${club}/user/${user}/permissions`));
  }

  /** Whether the session has ended by itself. The platform then calls everything missing that visitors may not see. */
  async hasSessionEnded(): Promise<boolean> {
    const token = this.authService.getToken();
    if (!token) return false;
    // The interceptor takes note of the platform's refusal.
    if (!this.sessionExpiry.isRejected(token)) {
      await this.askPermissions(this.club, this.authService.getId()).catch(() => undefined);
    }
    return this.sessionExpiry.isRejected(token);
  }

  /**
   * Whether the club has taken a role or a team from the user since the session was stored. The platform then tells them
   * less about the others, as if those had left the club.
   */
  async hasLostRole(): Promise<boolean> {
    const placesOf = (roles: Me['roles']) =>
      roles.flatMap(({ code, teamRole }) => [code, ...(teamRole ?? []).map(({ teamId }) => `${code} ${teamId}`)]);
    const { roles } = await this.askPermissions(this.club, this.authService.getId());
    const present = placesOf(roles);
    const held = this.authService.getMe()?.roles ?? [];
    return placesOf(held.filter(({ clubId }) => clubId === this.club)).some((place) => !present.includes(place));
  }

  /** Keeps what the signed-in person may do in the current club. It asks, unless it is given the request under way. */
  async getUserPermissions(asked?: Promise<PermissionsAnswer>): Promise<Partial<PermissionsAnswer>> {
    const me = this.authService.getMe();
    if (!me || !this.authService.isLoggedIn() || this.club === '-1') {
      this.authService.logout();
      return {};
    }
    try {
      const club = this.club;
      const answer = await (asked ?? this.askPermissions(club, me.id));
      const present = this.authService.getMe();
      // The session may have ended, or the club have changed, meanwhile.
      if (present?.id === me.id && club === this.club) {
        this.authService.setStorageCurrentUser({ ...present, ...answer }, this.authService.getToken());
      }
      return answer;
    } catch (error) {
      if (error instanceof HttpErrorResponse && error.status === 401) this.authService.logout();
      console.error(loggable(error));
      throw error;
    }
  }
}

function asSignInFailure(error: HttpErrorResponse): Observable<never> {
  console.error(loggable(error));
  const status = failureWords[error.status];
  return throwError(() => (status ? { status, internal: error } : error));
}

function logAlone(error: unknown): Observable<never> {
  console.error(loggable(error));
  return throwError(() => error);
}
