import { HttpClient } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { catchError, EMPTY, firstValueFrom, map, of, tap } from 'rxjs';
import type { Observable } from 'rxjs';
import { environment } from '@environments/environment';
import type {
  BirthdayRecord,
  ClubImagesRecord,
  ClubLanguageRecord,
  ClubRecord,
  ClubStylesRecord,
  ContentSiteCredentials,
  FileText,
  Id,
  Instant,
  Json,
  LegalConfig,
  LopdData,
} from '@core/records';
import { followRecords } from '@core/requests/record-changes';
import { AppService } from '@core/services/app.service';
import { onClubChange } from '@core/services/club-scope.service';
import { DeviceStorage, StorageKey } from '@core/services/device-storage.service';
import { ImagesService } from '@core/services/images.service';
import { LanguageCookie } from '@core/services/language-cookie.service';
import { PageAddress } from '@core/services/page-address.service';
import { Phone } from '@core/services/phone.service';
import { concatRanges } from '@core/services/ranges';
import type { Ranges } from '@core/services/ranges';
import { SectionsService } from '@core/services/sections.service';
import { TranslationService } from '@core/services/translation.service';
import type { UploadProgress } from '@core/requests/upload-progress.interceptor';
import { ApiClubConfigService } from './api-club-config.service';
import { ApiClient, at, omitIfUnset, handleError, sendNow, query } from './rest';

/** Only the name is required. `sportCode` gives the club its first section. */
export interface NewClub extends Partial<
  Pick<ClubRecord, 'febName' | 'clubUrl' | 'project' | 'appStatus' | 'appUrlIos' | 'appUrlAndroid'>
> {
  name: string;
  sportCode?: string;
  seasonType?: string;
  languageCode?: string;
  languageRegion?: string | null;
}

export interface TableFilter {
  /** Accepted values by column. */
  queries?: Record<string, unknown>;
  order?: Record<string, 'ASC' | 'DESC'>;
  ranges?: Ranges;
}

export interface TableAnswer<Row> {
  rows: Row[];
  /** The number of matching rows across all pages. */
  count: number;
}

/** Loads a club and makes it the current one. Also covers its theme and texts, and the queries of server tables. */
@Injectable({ providedIn: 'root' })
export class ApiClubsService extends ApiClient {
  private readonly http = inject(HttpClient);
  private readonly apiClubConfigService = inject(ApiClubConfigService);
  private readonly appService = inject(AppService);
  private readonly imagesService = inject(ImagesService);
  private readonly sectionsService = inject(SectionsService);
  private readonly translationService = inject(TranslationService);
  private readonly pageAddress = inject(PageAddress);
  private readonly languageCookie = inject(LanguageCookie);
  private readonly storage = inject(DeviceStorage);
  private readonly phone = inject(Phone);

  private images: ClubImagesRecord | null = null;
  private latestLoad = 0;
  private latestRead = 0;

  constructor() {
    super();
    onClubChange(() => (this.images = null));
    // The record also counts the categories of sponsors.
    followRecords(['club', 'section', 'sponsor'], () => this.readHeldClub().catch(() => undefined));
  }

  /** Loads a club with its theme and languages and makes it current. If loads overlap, the latest wins. */
  getClubFromId(clubId: Id = this.club): Promise<ClubRecord | null> {
    return this.load(() => this.getClub(clubId), clubId);
  }

  /** Works like `getClubFromId`, but finds the club by its URL, such as "https://club.example". */
  getClubByUrl(address: string): Promise<ClubRecord | null> {
    return this.load(() => sendNow(this.rest.raw.get<ClubRecord>(at`/club${query({ clubUrl: address })}`)));
  }

  async refreshClubData(): Promise<void> {
    await this.getClubFromId();
  }

  /** Selects the language in the URL, else the one last selected on this device, else the club's default. */
  setLanguage(languages: ClubLanguageRecord[]): void {
    const active = languages.filter((language) => language.active);
    const chosen = this.chosenBefore(active);
    const usual = chosen ?? this.clubsService.getDefaultLanguage() ?? languages[0] ?? null;

    const segment = this.getLanguageFromUrl();
    const isNamed = (language?: ClubLanguageRecord | null) => language?.language.code.toLowerCase() === segment;
    const language = isNamed(usual) ? usual : (active.find(isNamed) ?? usual);

    if (language !== chosen) this.storage.dropMenus();
    this.clubsService.setLanguageInUse(language);
  }

  getLanguageFromUrl(): string {
    return this.pageAddress.path.split('/')[1] ?? '';
  }

  /** Reads the current club's record again. The bars, menus and pages show it, so they follow whatever is saved of it. */
  async readHeldClub(): Promise<void> {
    const [id, read] = [this.club, ++this.latestRead];
    if (!this.clubsService.getClubData()) return;
    const club = await this.withPictures(this.getClub(id));
    // Another club may have been entered meanwhile, and a later save is followed by a read of its own.
    if (id !== this.club || read !== this.latestRead) return;
    const former = this.clubsService.getClubData()?.clubImages;
    this.hold(withStoreLinks(club));
    this.sectionsService.setSections(club.section ?? null);
    // A replaced image keeps its address, but gets another id.
    if (JSON.stringify(former) !== JSON.stringify(club.clubImages)) this.appService.broadcast('changeImages', '');
  }

  /** Applies a saved club record without reloading the club. */
  async updateClubData(club: ClubRecord): Promise<void> {
    this.clubsService.setClubData(withStoreLinks(club));
    this.clubsService.setCustomIcon((await firstValueFrom(this.getImagesFromClub()))?.clubTransparent);
  }

  /** Returns the ids of the section tabs to hide on a page. */
  getNavTabsToDelete(
    type: string,
    id: Id,
    languageCode = this.clubsService.getLanguageInUse()?.language.code,
    languageId = this.clubsService.getLanguageInUse()?.id,
  ): Promise<string[]> {
    return sendNow(this.rest.get(at`/clubs/${this.club}/navtabs${query({ type, id, languageCode, languageId })}`));
  }

  getClub(clubId: Id): Promise<ClubRecord> {
    return sendNow(this.rest.raw.get(at`/clubs/${clubId}`));
  }

  getClubNoSubs(clubId: Id): Promise<ClubRecord> {
    return this.getClub(clubId);
  }

  getAllClubs(): Promise<ClubRecord[]> {
    return sendNow(this.rest.raw.get('/clubs'));
  }

  getClubs(filter: string): Observable<ClubRecord[]> {
    return this.rest.raw.get(at`/clubs${query({ filter })}`);
  }

  /** Ids of the clubs in the phone application; with `register`, those that accept sign-ups. */
  getAppActiveClubs(register = false): Observable<Id[]> {
    return this.rest.silentRaw.get(at`/clubs/app${query({ register: register || undefined })}`);
  }

  createClub(club: NewClub): Promise<ClubRecord> {
    return sendNow(this.rest.raw.post('/clubs', club));
  }

  updateClub(club: Partial<ClubRecord>, clubId: Id = this.club): Promise<ClubRecord> {
    return sendNow(this.rest.raw.put(at`/clubs/${clubId}`, club));
  }

  deleteClub(): Promise<unknown> {
    return sendNow(this.rest.raw.delete(at`/clubs/${this.club}`));
  }

  getCredentials(): Observable<ContentSiteCredentials> {
    return this.rest.get(at`/clubs/${this.club}/credentials`);
  }

  updateCredentials(credentials: Omit<ContentSiteCredentials, 'hasPassword'>): Observable<ContentSiteCredentials> {
    return this.rest.put(at`/clubs/${this.club}/credentials`, credentials);
  }

  getWebDessign(clubId: Id = this.club): Observable<ClubStylesRecord> {
    return this.rest.getPublic(at`/clubs/${clubId}/color`);
  }

  /** Saves the theme, the club's images (as Base64), or both. */
  setWebDessign(
    design: Partial<ClubStylesRecord & Record<keyof ClubImagesRecord, FileText>>,
    clubId: Id = this.club,
  ): Observable<ClubStylesRecord> {
    return this.rest.set<ClubStylesRecord>(at`/clubs/${clubId}/color`, design).pipe(
      tap(() => {
        this.images = null;
        if ('clubTransparent' in design) this.imagesService.renew('club', clubId);
      }),
    );
  }

  getLegalConfig(): Observable<{
    legalConfig?: { cookies?: string; legal_notice?: string; privacy?: string };
    LOPD?: Partial<LopdData>;
  }> {
    return this.rest.get(at`/clubs/${this.club}/legalConfig`);
  }

  getLegalConfigAdmin(): Observable<{ legalConfig?: LegalConfig; LOPD?: LopdData }> {
    return this.rest.get(at`/clubs/${this.club}/legalConfig/admin`);
  }

  setLegalConfig(body: Partial<LegalConfig>): Observable<Json> {
    return this.rest.patch(at`/clubs/${this.club}/legalConfig`, body);
  }

  setLopd(body: LopdData): Observable<Json> {
    return this.rest.patch(at`/clubs/${this.club}/lopd`, body);
  }

  /** E-mails the first sign-in key to the club's users. */
  sendKeyAll(): Observable<Json> {
    return this.rest.trigger(at`/clubs/${this.club}/firstLoginMail`);
  }

  getUsersBirthdates(from: Instant, to: Instant, isPrivate = false, teams?: Id | Id[]): Observable<BirthdayRecord[]> {
    const extra = query({ from, to, private: isPrivate || undefined, teamIds: omitIfUnset(teams) });
    return this.rest.get(at`/clubs/${this.club}/users_birthday${extra}`);
  }

  /** Returns the published version of the club's phone application, or undefined on the web. */
  scrapeAppVersion(): Promise<string | undefined> {
    if (!environment.app) return Promise.resolve(undefined);
    const platform = this.phone.platform === 'ios' ? 'ios' : 'android';
    return sendNow(this.rest.silent.get(at`/clubs/${this.club}/app/version${query({ platform })}`));
  }

  /** The club's record may lack them. An editor needs the `latest`. */
  getImagesFromClub(clubId: Id = this.club, latest = false): Observable<ClubImagesRecord | null> {
    if (clubId !== this.club) return this.rest.raw.get(at`/clubs/${clubId}/images`);
    if (this.images && !latest) return of(this.images);
    return this.rest.raw.get<ClubImagesRecord | null>(at`/clubs/${clubId}/images`).pipe(
      tap((images) => {
        if (clubId === this.club) this.images = images ?? {};
      }),
    );
  }

  getImageDataFromClub(image: Id): Observable<Json> {
    return this.rest.get(at`/clubs/${this.club}/images/${image}`);
  }

  uploadLogo(clubId: Id, data: FileText): Observable<Json> {
    return this.rest.put<Json>(at`/clubs/${clubId}/logo`, { data }).pipe(
      tap(() => {
        this.images = null;
        this.imagesService.renew('club', clubId);
      }),
    );
  }

  uploadFileWordpress(file: FileText, progress?: UploadProgress): Observable<{ id: Id; metadata: string }> {
    return this.rest.upload(at`/clubs/${this.club}/word/files`, { file }, progress);
  }

  /** Downloads an image from any URL. `i` is returned unchanged, so that callers can match several downloads. */
  getImageToDownload(address: string, i = 0): Promise<{ response: ArrayBuffer; i: number; imageLarge: string }> {
    return sendNow(
      this.http.get(address, { responseType: 'arraybuffer' }).pipe(
        map((response) => ({ response, i, imageLarge: address })),
        catchError(handleError),
      ),
    );
  }

  /** One page of a server table. */
  getFilteredData<Row>(
    model: string,
    queries?: TableFilter['queries'],
    page?: { size: number; offset: number },
    order?: TableFilter['order'],
    ranges?: Ranges,
    extra?: TableFilter,
  ): Observable<TableAnswer<Row>> {
    if (!model || !page) return EMPTY;
    const filter = tableFilter({ queries, order, ranges }, extra);
    return this.rest.search(at`/clubs/${this.club}/filter/tableModel/${model}`, {
      limit: page.size,
      offset: page.offset,
      filter,
    });
  }

  /** All matching rows of a server table. */
  getExportData<Row>(
    model: string,
    queries?: TableFilter['queries'],
    order?: TableFilter['order'],
    ranges?: Ranges,
    extra?: TableFilter,
  ): Observable<TableAnswer<Row>> {
    if (!model) return EMPTY;
    const filter = tableFilter({ queries, order, ranges }, extra);
    return this.rest.set(at`/clubs/${this.club}/filter/tableModel/${model}`, { filter });
  }

  /** The values of a column that match what was typed. */
  getFiltersArray(
    name: string,
    value: string | string[],
    column = 'id',
  ): Observable<{ name: string; value: unknown[] }> {
    return this.rest.get(at`/clubs/${this.club}/table/filters${query({ name, value, column })}`);
  }

  getSplitArray(list?: readonly unknown[] | null): string {
    return (list ?? []).join(',');
  }

  private chosenBefore(languages: ClubLanguageRecord[]): ClubLanguageRecord | undefined {
    const stored = this.storage.get<ClubLanguageRecord>(StorageKey.language);
    if (stored?.clubId === this.club) return languages.find(({ id }) => id === stored.id);
    const code = this.languageCookie.read();
    return languages.find(({ language }) => language.code.toLowerCase() === code);
  }

  /** Fetches everything before changing any state, so that a failed load leaves the previous club intact. */
  private async load(fetchClub: () => Promise<ClubRecord>, clubId?: Id): Promise<ClubRecord | null> {
    const turn = ++this.latestLoad;
    const club = clubId ? null : await fetchClub();
    const id = clubId ?? club!.id;
    const [record, theme, languages] = await Promise.all([
      this.withPictures(club ?? fetchClub()),
      firstValueFrom(this.getWebDessign(id)),
      firstValueFrom(this.apiClubConfigService.getClubLanguages(id)),
    ]);
    if (turn === this.latestLoad) {
      this.install(withStoreLinks(record), theme, languages);
      await this.translationService.whenSettled();
    }
    return this.clubsService.getClubData();
  }

  /** The record of an old club lacks its pictures. If they cannot be read, the bars show its crest. */
  private async withPictures(reading: ClubRecord | Promise<ClubRecord>): Promise<ClubRecord> {
    const club = await reading;
    if (club.clubImages) return club;
    const images = this.rest.silentRaw.get<ClubImagesRecord | null>(at`/clubs/${club.id}/images`);
    const clubImages = await firstValueFrom(images).catch(() => null);
    return clubImages ? { ...club, clubImages } : club;
  }

  private hold(club: ClubRecord): void {
    this.clubsService.setClubData(club);
    this.images = club.clubImages ?? null;
    this.clubsService.setCustomIcon(club.clubImages?.clubTransparent);
  }

  private install(club: ClubRecord, theme: ClubStylesRecord, languages: ClubLanguageRecord[]): void {
    this.hold(club);
    this.clubsService.setClubStyles(theme);
    this.clubsService.setClubLanguages(languages);
    this.setLanguage(languages);
    // A language without a catalogue falls back to the club's locale.
    if (!this.translationService.hasCatalogue(this.clubsService.getLanguageInUseLocale())) {
      this.translationService.changeLanguage(this.clubsService.getLocale()).catch(() => undefined);
    }
  }
}

function withStoreLinks(club: ClubRecord): ClubRecord {
  const { ios, android } = environment.appUrlDefault;
  return { ...club, appUrlIos: club.appUrlIos || ios, appUrlAndroid: club.appUrlAndroid || android };
}

/** Merges the table's filter with the screen's extra filter. Parts that neither sets are omitted. */
function tableFilter(table: TableFilter, extra: TableFilter = {}): TableFilter {
  const filter: TableFilter = {};
  if (table.queries || extra.queries) filter.queries = structuredClone({ ...table.queries, ...extra.queries });
  if (table.order) filter.order = structuredClone(table.order);
  if (table.ranges || extra.ranges) filter.ranges = concatRanges(table.ranges ?? {}, extra.ranges ?? {});
  return filter;
}
