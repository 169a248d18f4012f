import { HttpErrorResponse } from '@angular/common/http';
import { inject, Injectable, Injector } from '@angular/core';
import type { Type } from '@angular/core';
import { Router } from '@angular/router';
import type { ActivatedRouteSnapshot, CanActivate, GuardResult, UrlTree } from '@angular/router';
import { firstValueFrom, from } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiAuthService } from '@communications/api-auth.service';
import type { PersonPart } from '@communications/api-users.service';
import { errorStatus } from '@core/requests/api-error';
import { isMissingScript } from '@core/page-scripts';
import { hasLeftClub } from '@core/people';
import type { Id, UserRecord } from '@core/records';
import { staffRoles } from '@core/rights';
import { AuthService } from '@core/services/auth.service';
import { CategoryService } from '@core/services/category.service';
import type { HeldCategory } from '@core/services/category.service';
import { CompetitionService } from '@core/services/competition.service';
import { GameService } from '@core/services/game.service';
import { OrganizationsService } from '@core/services/organizations.service';
import { PublicationsService } from '@core/services/publications.service';
import { RegistrationsRequestsService } from '@core/services/registrations-requests.service';
import type { HeldRequest } from '@core/services/registrations-requests.service';
import { TeamService } from '@core/services/team.service';
import type { HeldTeam } from '@core/services/team.service';
import { UserService } from '@core/services/user.service';
import type { RecordKind } from '@core/requests/written-records';
import { HeldRecords } from './held-records.service';
import { Refusal } from './refusal.service';
import { navigationOf, slotOf, tabNavigationOf } from './route-parameters';

/** The platform's clients. Each is loaded with the first record that it reads, because most pages name none. */
const clients = {
  competitions: () => import('@communications/api-competitions.service').then((file) => file.ApiCompetitionsService),
  games: () => import('@communications/api-game.service').then((file) => file.ApiGameService),
  organizers: () => import('@communications/api-organizations.service').then((file) => file.ApiOrganizationsService),
  publications: () => import('@communications/api-publications.service').then((file) => file.ApiPublicationsService),
  registrations: () => import('@communications/api-inscriptions.service').then((file) => file.ApiInscriptionsService),
  teams: () => import('@communications/api-teams.service').then((file) => file.ApiTeamsService),
  users: () => import('@communications/api-users.service').then((file) => file.ApiUsersService),
};

/** Keeps the record of a kind, or one in each slot. */
interface Holder<Held> {
  getData(pos: number): Held | null;
  setData(record: Held, pos: number): void;
  setActualPos?(pos: number): void;
}

/** A route parameter, and what follows from its value. */
type Reader = [
  parameter: string,
  read: (value: string, pos: number, route: ActivatedRouteSnapshot) => Promise<void> | void,
];

/**
 * Loads the records named by the route parameters into their holder services before the screen opens. A record that is
 * already loaded is only fetched again if it may have changed, so moving between a team's pages makes no new request.
 */
@Injectable({ providedIn: 'root' })
export class RouteParamsGuard implements CanActivate {
  private readonly apiAuthService = inject(ApiAuthService);
  private readonly authService = inject(AuthService);
  private readonly requestsService = inject(RegistrationsRequestsService);
  private readonly teamService = inject(TeamService);
  private readonly userService = inject(UserService);
  private readonly gameService = inject(GameService);
  private readonly publicationsService = inject(PublicationsService);
  private readonly organizationsService = inject(OrganizationsService);
  private readonly categoryService = inject(CategoryService);
  private readonly competitionService = inject(CompetitionService);
  private readonly heldRecords = inject(HeldRecords);
  private readonly refusal = inject(Refusal);
  private readonly router = inject(Router);
  private readonly injector = inject(Injector);

  private person?: { user: UserRecord; parts: readonly PersonPart[]; navigation?: number };

  /** The order matters: a later record may depend on an earlier one. */
  private readonly readers: readonly Reader[] = [
    this.reader<HeldRequest>('registrationId', 'registration', this.requestsService, async (id) => ({
      ...(await this.ask(clients.registrations, (api) => api.getInscriptionForm(id))),
    })),
    this.reader<HeldRequest>('requestId', 'request', this.requestsService, async (id) => {
      const response = await this.ask(clients.registrations, (api) => api.getInscriptionRequestByIdNew(id));
      const [{ seasonId, inscriptionRequest }] = response.inscriptions;
      return { ...inscriptionRequest[0], seasonId };
    }),
    ['pubId', (id) => this.publicationsService.setPublicationId(id)],
    this.reader(
      'gameId',
      'game',
      { getData: () => this.gameService.getGame(), setData: (game) => this.gameService.setGame(game) },
      (id) => this.ask(clients.games, (api) => api.setGameCall(id)),
    ),
    this.reader(
      'categorySlug',
      'news-category',
      { getData: () => this.categoryService.getCategory(), setData: () => undefined },
      (slug) => this.readCategory(slug),
    ),
    this.reader<HeldTeam>('teamId', 'team', this.teamService, (id, held) => this.readTeam(id, held)),
    this.reader('username', 'person', this.userService, (name, held, route) =>
      this.readUser(name, held, partsOfPage(route)),
    ),
    ['clientId', (id, pos) => this.readClient(id, pos)],
    ['organizationId', (id) => this.organizationsService.setOrganizationId(id)],
    this.reader(
      'organizationId',
      'organizer',
      {
        getData: () => this.organizationsService.getOrganization(),
        setData: (organization) => {
          this.organizationsService.setOrganization(organization);
          this.competitionService.setOrganization(organization);
        },
      },
      (id) => this.ask(clients.organizers, (api) => api.getOrganization(id)),
    ),
    ['competitionId', (id) => this.competitionService.setCompetitionId(id)],
    this.reader(
      'competitionId',
      'competition',
      {
        getData: () => this.competitionService.getCompetition(),
        setData: (competition) => this.competitionService.setCompetition(competition),
      },
      (id) => this.ask(clients.competitions, (api) => api.getCompetition(id)),
    ),
    ['groupId', (id) => this.competitionService.setGroupId(id)],
  ];

  async canActivate(route: ActivatedRouteSnapshot): Promise<GuardResult> {
    const pos = slotOf(route);
    try {
      for (const [parameter, read] of this.readers) {
        const value = route.params[parameter] ?? route.parent?.params[parameter];
        if (value !== undefined) await read(value, pos, route);
      }
      return this.isOfOtherOrganizer(route) ? this.refusal.missing() : true;
    } catch (error) {
      if (error instanceof Superseded) return false;
      if (error instanceof Renamed) return error.page;
      // The router tells what to do without a script.
      if (isMissingScript(error)) throw error;
      const tab = tabNavigationOf(this.router);
      if (tab && isGone(error) && !(await this.apiAuthService.hasSessionEnded())) {
        tab.dropTab();
        return false;
      }
      if (error instanceof NoSuchCategory) return this.refusal.unpublished();
      // The club's staff can open what is hidden, so that what is missing for them does not exist.
      return this.refusal.missing(error, this.authService.hasSomeRole(staffRoles) ? undefined : route.data['absence']);
    }
  }

  /** Returns the person whom this very navigation has read, if with these parts, so that its page need not ask again. */
  takePerson(username: string, parts: readonly PersonPart[]): UserRecord | undefined {
    const { user, parts: read, navigation } = this.person ?? {};
    this.person = undefined;
    return this.isCurrent(navigation) && user?.username === username && String(read) === String(parts)
      ? user
      : undefined;
  }

  private isCurrent(navigation?: number): boolean {
    // A page inside a shell is created when the navigation has just ended.
    return navigation === navigationOf(this.router);
  }

  /** Returns the step that fills a record's holder, unless the record held there is the same one and fresh. */
  private reader<Held extends object>(
    parameter: string,
    kind: RecordKind,
    holder: Holder<Held>,
    read: (name: string, held: Held | null, route: ActivatedRouteSnapshot) => Promise<Held>,
  ): Reader {
    const member = { categorySlug: 'slug', username: 'username' }[parameter] ?? 'id';
    const fill: Reader[1] = async (name, pos, route) => {
      const held = holder.getData(pos);
      const isHeld = held && (held as Record<string, unknown>)[member] === name;
      if (!isHeld || !this.heldRecords.isFresh(held, kind, parameter))
        holder.setData(await this.heldRecords.read(kind, () => read(name, held, route)), pos);
      // The previous page is still on screen until the slot is filled.
      holder.setActualPos?.(pos);
    };
    return [parameter, fill];
  }

  private async readCategory(slug: string): Promise<HeldCategory> {
    const navigation = navigationOf(this.router);
    await this.ask(clients.publications, (api) => api.setCategory(slug, () => this.isCurrent(navigation)));
    return this.categoryService.getCategory() ?? Promise.reject(new NoSuchCategory());
  }

  private async readTeam(id: Id, held: HeldTeam | null): Promise<HeldTeam> {
    const { team, owner } = await this.ask(clients.teams, (api) => api.getTeam(id));
    // The platform keeps a team that its club has deleted, because others have played against it.
    if (held?.id === id && held.owner && !owner && tabNavigationOf(this.router))
      throw new Error(`The club has deleted the team ${id}`);
    return { ...team, owner };
  }

  private async readUser(
    username: string,
    held: Partial<UserRecord> | null,
    parts?: readonly PersonPart[],
  ): Promise<Partial<UserRecord>> {
    const [user] = await this.ask(clients.users, (api) =>
      parts ? api.getPersonWith(username, parts) : api.getPublicUserInfo(username),
    );
    if (!user) await this.followOwnName(username);
    if (!user || hasLeftClub(held, user)) throw new Error(`Nobody is called ${username}`);
    if (parts) this.person = { user, parts, navigation: this.router.currentNavigation()?.id };
    return { ...user };
  }

  /** The office may have renamed the signed-in user, whose menus and links then still bear the old name. */
  private async followOwnName(username: string): Promise<void> {
    const me = this.authService.getMe();
    if (me?.username !== username) return;
    const [present] = await this.ask(clients.users, (api) => api.getUserById(me.id));
    if (!present || present.username === username) return;
    this.authService.setStorageCurrentUser({ ...me, username: present.username }, this.authService.getToken());
    const page = this.router.parseUrl(this.router.currentNavigation()!.extractedUrl.toString());
    page.root.children['primary'].segments.findLast(({ path }) => path === username)!.path = present.username;
    throw new Renamed(page);
  }

  /** Read on every entry: the slot may hold an older or a shorter record of the same person. */
  private async readClient(id: Id, pos: number): Promise<void> {
    const [user] = await this.ask(clients.users, (api) => api.getUserById(id, true));
    if (!user) throw new Error(`Nobody has the id ${id}`);
    this.userService.setData(user, pos);
  }

  /** Edit rights follow the organizer in the URL, so the competition there must be one of its own. */
  private isOfOtherOrganizer({ params: { organizationId, competitionId } }: ActivatedRouteSnapshot): boolean {
    if (!organizationId || !competitionId) return false;
    return this.competitionService.getCompetition()?.organizationId !== organizationId;
  }

  /** A response that arrives after another navigation has begun is dropped: its slot may be another tab's by now. */
  private async ask<Client, Answer>(
    client: () => Promise<Type<Client>>,
    read: (api: Client) => Observable<Answer> | Promise<Answer>,
  ): Promise<Answer> {
    const navigation = navigationOf(this.router);
    const api = this.injector.get(await client());
    const response = await firstValueFrom(from(read(api)));
    if (!this.isCurrent(navigation)) throw new Superseded();
    return response;
  }
}

/** Whether the platform has found no such record. */
const isGone = (error: unknown) => !(error instanceof HttpErrorResponse) || errorStatus(error) === 404;

/** Returns the parts of a person's record that the page to be opened reads. */
function partsOfPage(route: ActivatedRouteSnapshot): readonly PersonPart[] | undefined {
  return route.firstChild ? partsOfPage(route.firstChild) : route.data['personParts'];
}

class NoSuchCategory extends Error {}
class Superseded extends Error {}
class Renamed extends Error {
  constructor(readonly page: UrlTree) {
    super('Renamed');
  }
}
