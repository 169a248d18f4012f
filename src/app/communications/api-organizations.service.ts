/*
 * Builds the requests for organisers, their scoring rules, logos and statistics, and hands back
 * the observables of the inherited `rest` client. Club-specific requests take the club from
 * `this.club`. The current organiser is state shared through OrganizationsService: getOrganization
 * stores its id there, and some rule methods read it back when called without an organiser. Such
 * calls therefore need the id to be stored beforehand, or passed in.
 */
import { inject, Injectable } from '@angular/core';
import { forkJoin, map } from 'rxjs';
import type { Observable } from 'rxjs';
import type {
  FileText,
  Id,
  Instant,
  Json,
  OrganizationRecord,
  OrganizerStatsRecord,
  ScoringRuleRecord,
} from '@core/records';
import { OrganizationsService } from '@core/services/organizations.service';
import { ApiClient, at, omitIfUnset, query } from './rest';

/** The settings for how a club shows an organiser's standings. */
export interface ClassificationSettings {
  organizationId: Id;
  hasFullClass: boolean;
  competitionSeasons: {
    seasonId: Id;
    showSeason: boolean;
    competition: { competitionId: Id; hasClass: boolean }[];
  }[];
}

/**
 * Maps each kind of id to the query parameter that carries it. StatsFilter takes its allowed
 * `idType` values from these keys, so an entry added here widens that type too.
 */
const statsKeys = { organizer: 'organizerId', competition: 'competitionId', group: 'groupId' };

export interface StatsFilter {
  idType: keyof typeof statsKeys;
  value: Id;
}

/** The organisers of competitions, their scoring rules, and how a club shows them. */
@Injectable({ providedIn: 'root' })
export class ApiOrganizationsService extends ApiClient {
  private readonly organizationsService = inject(OrganizationsService);

  /**
   * Read afresh on each access, so a default argument takes the id stored at the moment of the
   * call, not the one present when the service was created.
   */
  private get held(): Id {
    return this.organizationsService.getOrganizationId();
  }

  getClubOrganizations(): Observable<OrganizationRecord[]> {
    return this.rest.get(at`/organizations${query({ clubId: this.club })}`);
  }

  /** With `own`, only those that belong to the current club. */
  getOrganizations(type: OrganizationRecord['type'] = 'community', own = false): Observable<OrganizationRecord[]> {
    const filter = query({ type, showSeason: true, ownerClubId: own ? this.club : undefined });
    return this.rest.get(at`/organizations${filter}`);
  }

  /** The organizers of a federation: those that the platform keeps for it, then those that it has created itself. */
  getFederationOrganizations(): Observable<OrganizationRecord[]> {
    const types = ['zaldek', 'private'] as const;
    // forkJoin emits once, after both requests complete, and keeps the order of `types` whichever
    // answers first. If either request fails, the combined result fails too.
    return forkJoin(types.map((type) => this.getOrganizations(type, true))).pipe(map((lists) => lists.flat()));
  }

  /** Makes the current club the owner. This also modifies the object passed in. */
  addOrganization(organization: Partial<OrganizationRecord>): Observable<OrganizationRecord> {
    organization.ownerClubId = this.club;
    return this.rest.post('/organizations', organization);
  }

  searchOrganizations(text: string): Observable<OrganizationRecord[]> {
    return this.rest.get(at`/organizations${query({ filter: text, type: 'community' })}`);
  }

  getOrganization(organization: Id): Observable<OrganizationRecord> {
    // Runs when the method is called, not on subscription, so the id stays stored even if the
    // request fails. Rule calls that omit the organiser then use it.
    this.organizationsService.setOrganizationId(organization);
    return this.rest.get(at`/organizations/${organization}${query({ expand: 'ownerClub' })}`);
  }

  joinOrganization(organization: Id): Observable<Json> {
    return this.rest.patch(at`/organizations/${organization}/associated_clubs`, { clubId: this.club });
  }

  editOrganization(organization: Id, record: Partial<OrganizationRecord>): Observable<OrganizationRecord> {
    return this.rest.put(at`/organizations/${organization}`, record);
  }

  removeOrganization(organization: Id): Observable<Json> {
    return this.rest.delete(at`/organizations/${organization}`);
  }

  getOrganizationRules(organization: Id = this.held): Observable<ScoringRuleRecord[]> {
    return this.rest.get(at`/organizations/${organization}/rules`);
  }

  addOrganizationRule(rule: Partial<ScoringRuleRecord>, organization: Id = this.held): Observable<ScoringRuleRecord> {
    return this.rest.post(at`/organizations/${organization}/rules`, rule);
  }

  getOrganizationRule(organization: Id, rule: Id): Observable<ScoringRuleRecord> {
    return this.rest.get(at`/organizations/${organization}/rules/${rule}`);
  }

  editOrganizationRule(organization: Id, rule: Id, record: Partial<ScoringRuleRecord>): Observable<ScoringRuleRecord> {
    return this.rest.put(at`/organizations/${organization}/rules/${rule}`, record);
  }

  /**
   * The rule comes first because the organiser is optional; editOrganizationRule takes them the
   * other way round. Both are of type Id, so the compiler does not notice swapped arguments.
   */
  deleteOrganizationRule(rule: Id, organization: Id = this.held): Observable<Json> {
    return this.rest.delete(at`/organizations/${organization}/rules/${rule}`);
  }

  /** Counts the games that use the rule. A count of 0 is returned as an empty object. */
  getOrganizationRulesGamesCount(organization: Id, rule: Id): Observable<number | Record<string, never>> {
    return this.rest.get(at`/organizations/${organization}/rules/${rule}/games_count`);
  }

  uploadLogo(organization: Id, image: FileText): Observable<Json> {
    return this.rest.put(at`/organizations/${organization}/logo`, { data: image });
  }

  updateOrganizationClassificationSettings(settings: ClassificationSettings[]): Observable<Json> {
    return this.rest.patch(at`/clubs/${this.club}/organizations/showClassification`, settings);
  }

  /** An empty list of sports, sections or seasons matches nothing; an omitted list does not filter. */
  getOrganizationsStats(
    sports?: Id[] | null,
    sections?: Id[] | null,
    filter?: StatsFilter | null,
    firstLoad: boolean | 'true' | 'false' = 'false',
    seasons?: Id | Id[] | null,
    from?: Instant | null,
    to?: Instant | null,
  ): Observable<OrganizerStatsRecord> {
    // Without a filter this is null or undefined, and the spread below adds nothing. With {
    // idType: 'group', value: '7' } it is 'groupId', so the query gets groupId: '7'.
    const filterKey = filter && statsKeys[filter.idType];
    const parameters = query({
      firstLoad,
      sportIds: orNone(sports),
      sectionIds: orNone(sections),
      ...(filterKey && { [filterKey]: filter.value }),
      seasonIds: orNone(seasons),
      from: omitIfUnset(from),
      to: omitIfUnset(to),
    });
    return this.rest.get(at`/clubs/${this.club}/stats/organizer${parameters}`);
  }
}

/**
 * Keeps an empty selection apart from no selection: [] becomes '-1', null becomes undefined, and
 * ['3', '5'] passes through unchanged. As a const below the class it is set only once the module
 * has loaded, which is early enough because only getOrganizationsStats calls it.
 */
const orNone = (ids?: Id | Id[] | null) => (ids?.length === 0 ? '-1' : (ids ?? undefined));
