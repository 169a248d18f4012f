import { HttpErrorResponse } from '@angular/common/http';
import { inject, Injectable, Injector } from '@angular/core';
import type { Type } from '@angular/core';
import { Router } from '@angular/router';
import type { ActivatedRouteSnapshot, CanActivate, GuardResult } from '@angular/router';
import { firstValueFrom, from } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiAuthService } from '@communications/api-auth.service';
import type { PersonPart } from '@communications/api-users.service';
import { errorStatus } from '@core/requests/api-error';
import { isMissingScript } from '@core/page-scripts';
import { hasLeftClub } from '@core/people';
import { RecordChanges } from '@core/requests/record-changes';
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
import { UserService } from '@core/services/user.service';
import type { RecordKind } from '@core/requests/written-records';
import type { TabNavigation } from '../table-tabs/table-tab';
import { Refusal } from './refusal.service';
import { activeRoutes, navigationOf, slotOf } from './route-parameters';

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

/**
 * Loads the records named by the route parameters into their holder services before the screen opens. A record that is
 * already loaded is only fetched again if it may have changed, so moving between a team's pages makes no new request.
 */
@Injectable({ providedIn: 'root' })
export class RouteParamsGuard implements CanActivate {
  private readonly apiAuthService = inject(ApiAuthService);
  private readonly authService = inject(AuthService);
  private readonly registrationsRequestsService = inject(RegistrationsRequestsService);
  private readonly teamService = inject(TeamService);
  private readonly userService = inject(UserService);
  private readonly gameService = inject(GameService);
  private readonly publicationsService = inject(PublicationsService);
  private readonly organizationsService = inject(OrganizationsService);
  private readonly categoryService = inject(CategoryService);
  private readonly competitionService = inject(CompetitionService);
  private readonly recordChanges = inject(RecordChanges);
  private readonly refusal = inject(Refusal);
  private readonly router = inject(Router);
  private readonly injector = inject(Injector);

  private person?: { user: UserRecord; parts: readonly PersonPart[]; navigation?: number };
  private team?: { id: Id; navigation?: number };
  /** The version of its kind that each record was read at, and the navigation that had opened the page before. */
  private readonly readings = new WeakMap<object, { version: number; after: number }>();
  /** The navigation that had opened the page from which the held game was read. */
  private gameReadAfter?: number;

  /** The order matters: a later record may depend on an earlier one. */
  private readonly readers: [
    parameter: string,
    read: (value: string, pos: number, route: ActivatedRouteSnapshot) => Promise<void> | void,
  ][] = [
    ['registrationId', (id, pos) => this.readRegistration(id, pos)],
    ['requestId', (id, pos) => this.readRequest(id, pos)],
    ['pubId', (id) => this.publicationsService.setPublicationId(id)],
    ['gameId', (id) => this.readGame(id)],
    ['categorySlug', (slug) => this.readCategory(slug)],
    ['teamId', (id, pos) => this.readTeam(id, pos)],
    ['username', (name, pos, route) => this.readUser(name, pos, partsOfPage(route))],
    ['clientId', (id, pos) => this.readClient(id, pos)],
    ['organizationId', (id) => this.readOrganization(id)],
    ['competitionId', (id) => this.readCompetition(id)],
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
      // The router tells what to do without a script.
      if (isMissingScript(error)) throw error;
      const tab = this.tabNavigation();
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

  /** Tells a team that this very navigation has read from one that an earlier page had left in the slot. */
  hasJustReadTeam(id: Id): boolean {
    return this.team?.id === id && this.isCurrent(this.team.navigation);
  }

  private isCurrent(navigation?: number): boolean {
    // A page inside a shell is created when the navigation has just ended.
    return navigation === navigationOf(this.router);
  }

  /**
   * Reads a record into its slot, unless the one held there can be shown as it is: nobody has changed such a record here
   * since, and its pages or its tab were in sight all the time, so that others have had little time to change it.
   */
  private async refresh<Held extends object>(
    kind: RecordKind,
    parameter: string,
    { held, read, hold }: { held?: Held | false | null; read: () => Promise<Held>; hold: (record: Held) => void },
  ): Promise<void> {
    const version = this.recordChanges.versionOf(kind);
    const after = this.lastOpened();
    if (held && !this.tabNavigation()?.isReturn) {
      const reading = this.readings.get(held) ?? { version: 0, after };
      // A redirect to one of the record's pages comes before any of them is in sight.
      if (reading.version === version && (reading.after === after || this.isInSight(parameter))) return;
    }
    const record = await read();
    this.readings.set(record, { version, after });
    hold(record);
  }

  private lastOpened(): number {
    return this.router.lastSuccessfulNavigation()?.id ?? 0;
  }

  /** Whether the page that is still on screen belongs to a record of this parameter. */
  private isInSight(parameter: string): boolean {
    return activeRoutes(this.router.routerState.snapshot).some(({ params }) => parameter in params);
  }

  private tabNavigation(): TabNavigation | undefined {
    // Other navigations carry other information.
    const info = this.router.currentNavigation()?.extras.info as Partial<TabNavigation> | undefined;
    return info?.dropTab && (info as TabNavigation);
  }

  private async readRegistration(id: Id, pos: number): Promise<void> {
    const held = this.registrationsRequestsService.getData(pos);
    await this.refresh<HeldRequest>('registration', 'registrationId', {
      held: held?.id === id && held,
      read: async () => ({ ...(await this.ask(clients.registrations, (api) => api.getInscriptionForm(id))) }),
      hold: (registration) => this.registrationsRequestsService.setData(registration, pos),
    });
    this.registrationsRequestsService.setActualPos(pos);
  }

  private async readRequest(id: Id, pos: number): Promise<void> {
    const held = this.registrationsRequestsService.getData(pos);
    await this.refresh<HeldRequest>('request', 'requestId', {
      held: held?.id === id && held,
      read: async () => {
        const response = await this.ask(clients.registrations, (api) => api.getInscriptionRequestByIdNew(id));
        const [{ seasonId, inscriptionRequest }] = response.inscriptions;
        return { ...inscriptionRequest[0], seasonId };
      },
      hold: (request) => this.registrationsRequestsService.setData(request, pos),
    });
    this.registrationsRequestsService.setActualPos(pos);
  }

  /** The held game outlasts its page and may have been played since. Only a redirect to one of its tabs keeps it. */
  private async readGame(id: Id): Promise<void> {
    const opened = this.lastOpened();
    if (this.gameService.getGame()?.id === id && this.gameReadAfter === opened) return;
    this.gameService.setGame(await this.ask(clients.games, (api) => api.setGameCall(id)));
    this.gameReadAfter = opened;
  }

  private async readCategory(slug: string): Promise<void> {
    const held = this.categoryService.getCategory();
    await this.refresh<HeldCategory>('news-category', 'categorySlug', {
      held: held?.slug === slug && held,
      read: async () => {
        const navigation = navigationOf(this.router);
        await this.ask(clients.publications, (api) => api.setCategory(slug, () => this.isCurrent(navigation)));
        return this.categoryService.getCategory() ?? Promise.reject(new NoSuchCategory());
      },
      hold: () => undefined,
    });
  }

  /** The slot becomes current only once it is filled, because the previous page is still on screen until then. */
  private async readTeam(id: Id, pos: number): Promise<void> {
    const held = this.teamService.getData(pos);
    await this.refresh('team', 'teamId', {
      held: held?.id === id && held,
      read: async () => {
        const { team, owner } = await this.ask(clients.teams, (api) => api.getTeam(id));
        // The platform keeps a team that its club has deleted, because others have played against it.
        if (held?.id === id && held.owner && !owner && this.tabNavigation())
          throw new Error(`The club has deleted the team ${id}`);
        this.team = { id, navigation: this.router.currentNavigation()?.id };
        return { ...team, owner };
      },
      hold: (team) => this.teamService.setData(team, pos),
    });
    this.teamService.setActualPos(pos);
  }

  private async readUser(username: string, pos: number, parts?: readonly PersonPart[]): Promise<void> {
    const held = this.userService.getData(pos);
    await this.refresh<Partial<UserRecord>>('person', 'username', {
      held: held?.username === username && held,
      read: async () => {
        const [user] = await this.ask(clients.users, (api) =>
          parts ? api.getPersonWith(username, parts) : api.getPublicUserInfo(username),
        );
        if (!user || hasLeftClub(held, user)) throw new Error(`Nobody is called ${username}`);
        if (parts) this.person = { user, parts, navigation: this.router.currentNavigation()?.id };
        return { ...user };
      },
      hold: (user) => this.userService.setData(user, pos),
    });
  }

  /** Read on every entry: the slot may hold an older or a shorter record of the same person. */
  private async readClient(id: Id, pos: number): Promise<void> {
    const [user] = await this.ask(clients.users, (api) => api.getUserById(id, true));
    if (!user) throw new Error(`Nobody has the id ${id}`);
    this.userService.setData(user, pos);
  }

  private async readOrganization(id: Id): Promise<void> {
    this.organizationsService.setOrganizationId(id);
    const held = this.organizationsService.getOrganization();
    await this.refresh('organizer', 'organizationId', {
      held: held?.id === id && held,
      read: () => this.ask(clients.organizers, (api) => api.getOrganization(id)),
      hold: (organization) => {
        this.organizationsService.setOrganization(organization);
        this.competitionService.setOrganization(organization);
      },
    });
  }

  private async readCompetition(id: Id): Promise<void> {
    this.competitionService.setCompetitionId(id);
    const held = this.competitionService.getCompetition();
    await this.refresh('competition', 'competitionId', {
      held: held?.id === id && held,
      read: () => this.ask(clients.competitions, (api) => api.getCompetition(id)),
      hold: (competition) => this.competitionService.setCompetition(competition),
    });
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
