import { Injectable } from '@angular/core';
import { of, tap } from 'rxjs';
import type { Observable } from 'rxjs';
import type {
  ClubConfigRecord,
  ClubLanguageRecord,
  ClubSeoRecord,
  Id,
  Json,
  LanguageRecord,
  ModulesAnswer,
  UrlRedirection,
} from '@core/records';
import { ApiClient, at, query } from './rest';

/** The platform keeps every field that is left out. */
export interface ClubConfigChanges extends Partial<Omit<ClubConfigRecord, 'coin' | 'season' | 'seasonTypes'>> {
  /** The currency's `iso`. */
  currency?: string;
  /** Null lets the platform choose the season by date. */
  seasonId?: Id | null;
  seasonType?: string | null;
}

export interface ModuleChange {
  column: string;
  status: 'true' | 'false';
  config?: Json;
}

/** The configuration sent when the caller passes none. */
const defaultConfig = {
  seasonId: '-1',
  seasonType: null,
  code: null,
  roleRequestPermission: false,
  registrationPermission: false,
  languageCode: 'ES',
  gamesWidgetActivation: true,
  gamesMenuActivation: true,
  fullCompetitionClassification: true,
};

/** The language list used while no club is selected. */
const spanishOnly: ClubLanguageRecord[] = [
  {
    id: '-1',
    clubId: '-1',
    languageCode: 'ES',
    default: true,
    active: true,
    language: { code: 'ES', region: 'ES', name: 'Spanish', active: true },
  },
];

/** A club's configuration: languages, modules, search engine settings and URL redirections. */
@Injectable({ providedIn: 'root' })
export class ApiClubConfigService extends ApiClient {
  /** Returns the loaded club's configuration if it has one; otherwise fetches it. An editor needs the `latest`. */
  getClubConfig(latest = false): Observable<ClubConfigRecord> {
    const held = !latest && this.clubsService.getClubData()?.clubConfig;
    return held ? of(held) : this.rest.get(at`/clubs/${this.club}/config`);
  }

  updateClubConfig(config: ClubConfigChanges = defaultConfig): Observable<ClubConfigRecord> {
    return this.rest.patch(at`/clubs/config/${this.club}`, config);
  }

  getClubSeo(latest = false): Observable<Partial<ClubSeoRecord>> {
    const club = this.clubsService.getClubData();
    if (!club) return of({});
    return club.clubSeo && !latest ? of(club.clubSeo) : this.rest.get(at`/clubs/${this.club}/seo`);
  }

  /** Returns the stored image's reference; any response that is not a text means that there is no image. */
  updateClubSeo(seo: Partial<ClubSeoRecord>): Observable<string | Json> {
    return this.rest.patch(at`/clubs/${this.club}/seo`, seo);
  }

  /** Caches the current club's languages, unless `latest` is set; those of other clubs are fetched on every call. */
  getClubLanguages(clubId: Id = this.club, latest = false): Observable<ClubLanguageRecord[]> {
    if (clubId === '-1') return of(spanishOnly);
    const isCurrent = clubId === this.club;
    const held = this.clubsService.getClubLanguages();
    if (isCurrent && held.length && !latest) return of(held);
    return this.rest.getPublic<ClubLanguageRecord[]>(at`/clubs/${clubId}/config/language/all`).pipe(
      tap((languages) => {
        if (clubId === this.club) this.clubsService.setClubLanguages(languages);
      }),
    );
  }

  getDefaultLanguage(): Observable<ClubLanguageRecord> {
    const held = this.clubsService.getDefaultLanguage();
    if (held) return of(held);
    return this.rest
      .get<ClubLanguageRecord>(at`/clubs/${this.club}/config/language`)
      .pipe(tap((language) => this.clubsService.setDefaultLanguage(language)));
  }

  getOneLanguage(language: Id): Observable<ClubLanguageRecord> {
    return this.rest.get(at`/clubs/${this.club}/config/language/${language}`);
  }

  createLanguage(body: { code: string; active: boolean }): Observable<ClubLanguageRecord> {
    return this.rest.set(at`/clubs/${this.club}/config/language`, body);
  }

  updateLanguage(
    language: Id,
    body: { active: boolean | null; default: boolean | null; code: string | null } = {
      active: null,
      default: null,
      code: null,
    },
  ): Observable<ClubLanguageRecord> {
    return this.rest.patch(at`/clubs/${this.club}/config/language/${language}`, body);
  }

  deleteLanguage(language: Id): Observable<Json> {
    return this.rest.delete(at`/clubs/${this.club}/config/language/${language}`);
  }

  getLanguages(): Observable<LanguageRecord[]> {
    return this.rest.get('/languages');
  }

  /** Emits undefined if the club record has no modules. */
  getModules(columns?: string[]): Observable<ModulesAnswer | undefined> {
    if (!this.clubsService.getClubData()?.clubModules) return of(undefined);
    return this.rest.get(at`/clubs/${this.club}/modules${query({ columns })}`);
  }

  updateClubModules(body: { modules: ModuleChange[] }): Observable<ModulesAnswer> {
    return this.rest.put(at`/clubs/${this.club}/modules`, body);
  }

  getAllClubRedirections(): Observable<UrlRedirection[]> {
    return this.rest.get(at`/clubs/${this.club}/redirects/all`);
  }

  getClubRedirection(oldUrl: string): Observable<Partial<UrlRedirection>> {
    return this.rest.get(at`/clubs/${this.club}/redirects${query({ oldUrl })}`);
  }

  setClubRedirection(redirection: Partial<UrlRedirection>): Observable<UrlRedirection> {
    return this.rest.post(at`/clubs/${this.club}/redirects`, redirection);
  }

  deleteClubRedirection(redirection: Id): Observable<Json> {
    return this.rest.delete(at`/clubs/${this.club}/redirects/${redirection}`);
  }
}
