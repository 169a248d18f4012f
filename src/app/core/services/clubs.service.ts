import { isPlatformBrowser } from '@angular/common';
import { DOCUMENT, inject, Injectable, PLATFORM_ID } from '@angular/core';
import { appConfig } from '../../../assets/config/appConfig';
import { environment } from '@environments/environment';
import { FuseSplashScreen } from './fuse-splash-screen.service';
import { live } from '../live';
import type {
  ClubConfigRecord,
  ClubLanguageRecord,
  ClubModulesRecord,
  ClubRecord,
  ClubSeoRecord,
  ClubStylesRecord,
  Currency,
  Id,
  SportSectionRecord,
  SponsorCategory,
} from '../records';
import { coinOf } from '../records/clubs';
import { ClubScope } from './club-scope.service';
import { colourVariables, neutralTheme, themeVariables } from './club-theme';
import type { Theme } from './club-theme';
import { DeviceStorage, StorageKey, TabStorage } from './device-storage.service';
import { concatRanges } from './ranges';
import { TranslationService } from './translation.service';
import { LanguageCookie } from './language-cookie.service';

/** What an amount of money needs to be shown or typed. */
export type Coin = Pick<Currency, 'iso' | 'symbol' | 'decimals'>;

/** A club's language with its catalogue code, such as "es-ES". */
export type ClubLanguage = ClubLanguageRecord & { codeRegion: string };

const emptyClub = () => ({
  clubData: null as ClubRecord | null,
  categorySponsors: [] as SponsorCategory[],
  clubLanguages: [] as ClubLanguage[],
  defaultLanguage: null as ClubLanguageRecord | null,
  customIcon: null as Id | null,
});

/** The current club: its record, languages and theme, and the checks that screens make on them. */
@Injectable({ providedIn: 'root' })
export class ClubsService {
  private readonly document = inject(DOCUMENT);
  private readonly isBrowser = isPlatformBrowser(inject(PLATFORM_ID));
  private readonly languageCookie = inject(LanguageCookie);
  private readonly storage = inject(DeviceStorage);
  private readonly tabStorage = inject(TabStorage);
  private readonly scope = inject(ClubScope);
  private readonly translationService = inject(TranslationService);
  private readonly fuseSplashScreen = inject(FuseSplashScreen);

  private readonly state = live({
    clubId: '-1',
    ...emptyClub(),
    languageInUse: null as ClubLanguageRecord | null,
  });

  setClubId(id: Id): void {
    const clubId = String(id);
    this.enter(clubId);
    if (this.storage.getText(StorageKey.menuClubId) !== clubId) this.storage.dropMenus();
    this.storage.setText(StorageKey.clubId, clubId);
    this.tabStorage.setText(StorageKey.clubId, clubId);
    this.storage.setText(StorageKey.menuClubId, clubId);
  }

  getClubId(): Id {
    return this.state.clubId;
  }

  setClubData(club: ClubRecord | null): void {
    this.setClubId(club?.id ?? '-1');
    // A club without sections may have null in place of their list.
    this.state.clubData = club && { ...club, section: club.section ?? [] };
  }

  getClubData(): ClubRecord | null {
    return this.state.clubData;
  }

  /** Returns the club's currency. */
  getCoin(): Coin {
    return coinOf(this.getClubData()?.clubConfig);
  }

  /** Clears the club of this tab. The caller must clear the device storage. */
  resetClubData(): void {
    this.tabStorage.remove(StorageKey.clubId);
    this.enter('-1');
  }

  /** Null drops the held configuration, so that the next read asks the server. */
  updateDataConfig(clubConfig: ClubConfigRecord | null): void {
    this.change({ clubConfig: clubConfig ?? undefined });
  }

  updateDataSections(section: SportSectionRecord[]): void {
    this.change({ section });
  }

  updateDataSeo(clubSeo: ClubSeoRecord): void {
    this.change({ clubSeo });
  }

  updateDataModules(clubModules: ClubModulesRecord): void {
    this.change({ clubModules });
  }

  updateSponsorsList(list: SponsorCategory[]): void {
    this.state.categorySponsors = list;
  }

  /** Id of the club's own transparent logo. */
  setCustomIcon(id: Id | null | undefined): void {
    this.state.customIcon = id ?? null;
  }

  getCustomIcon(): Id | null {
    return this.state.customIcon;
  }

  getClubPublicName(club: Pick<ClubRecord, 'editableName' | 'name'> | null = this.getClubData()): string {
    return club?.editableName || club?.name || '';
  }

  isClubOrganization(): boolean {
    return this.isType(['ORG']);
  }

  isType(types: ClubRecord['type'][]): boolean {
    const type = this.getClubData()?.type;
    return !!type && types.includes(type);
  }

  findSectionById(id: Id): SportSectionRecord | undefined {
    return this.getClubData()?.section?.find((section) => section.id === id);
  }

  /** Whether any of these modules or club configuration flags is enabled. */
  hasActiveModule(names: string | string[]): boolean {
    const club = this.getClubData();
    if (!club) return !environment.isClub;
    return [names].flat().some((name) => {
      const module = (club.clubModules as Partial<Record<string, string | null>> | undefined)?.[name] ?? null;
      return module === null ? !!club.clubConfig?.[name as keyof ClubConfigRecord] : module === 'active';
    });
  }

  get isPoweredByHiddenClub(): boolean {
    const hidden = environment.poweredByHiddenClubId;
    return !!hidden && (this.getClubId() === hidden || this.getClubData()?.clubOwnerId === hidden);
  }

  /** Returns the name of a club's files in the public asset store. Only a few clubs have images there. */
  getCustomClubName(clubId: Id): string | undefined {
    return environment.customClubNames[clubId];
  }

  readonly concatRanges = concatRanges;

  setClubLanguages(list: ClubLanguageRecord[]): void {
    this.state.clubLanguages = list.map((record) => ({
      ...record,
      codeRegion: [record.language.code, record.language.region].filter(Boolean).join('-'),
    }));
    this.setDefaultLanguage(this.state.clubLanguages.find((record) => record.default) ?? null);
  }

  getClubLanguages(): ClubLanguage[] {
    return this.state.clubLanguages;
  }

  /** Returns the lower-case language codes that a URL may start with. */
  getActiveLanguageCodes(): string[] {
    return this.getClubLanguages()
      .filter((record) => record.active)
      .map((record) => record.language.code.toLowerCase());
  }

  setDefaultLanguage(record: ClubLanguageRecord | null): void {
    this.state.defaultLanguage = record;
  }

  getDefaultLanguage(): ClubLanguageRecord | null {
    return this.state.defaultLanguage;
  }

  setLanguageInUse(record: ClubLanguageRecord | null, persist = true): void {
    this.state.languageInUse = record;
    // A language without a catalogue leaves the texts as they are.
    this.translationService.changeLanguage(this.getLanguageInUseLocale()).catch(() => undefined);
    if (!persist) return;
    this.storage.set(StorageKey.language, record);
    this.languageCookie.write(this.getLanguageInUseCode());
  }

  getLanguageInUse(): ClubLanguageRecord | null {
    return this.state.languageInUse;
  }

  /** Returns the language code used as the URL prefix, such as "es". */
  getLanguageInUseCode(): string {
    return this.getLanguageInUse()?.language.code.toLowerCase() ?? 'es';
  }

  /** Returns the language code used to name catalogues, such as "es-ES". */
  getLanguageInUseLocale(): string {
    const region = this.getLanguageInUse() ? this.getLanguageInUse()?.language.region : 'ES';
    return this.getLanguageInUseCode() + (region ? `-${region}` : '');
  }

  /** Returns the club's configured locale, used for money formats and default texts. */
  getLocale(): string {
    const { languageCode, languageRegion } = this.getClubData()?.clubConfig ?? {};
    if (languageCode === 'VA') return 'es-ES';
    if (!languageCode) return 'es';
    return languageCode.toLowerCase() + (languageRegion ? `-${languageRegion}` : '');
  }

  /** A key missing from the theme gets the default value, never the previous club's. */
  setClubStyles(theme: Partial<ClubStylesRecord>): void {
    const styles = {} as Theme;
    for (const key of Object.keys(neutralTheme) as (keyof Theme)[]) {
      const value = theme[key];
      const isFont = key === 'fontMain' || key === 'fontGeneral';
      styles[key] = value ? String(value) : isFont ? neutralTheme[key] : null;
    }
    this.applyTheme(styles);
    this.fuseSplashScreen.hideDeviceSplashScreen();
  }

  setGenericStyle(): void {
    this.applyTheme(neutralTheme);
  }

  changeStyleVarHSL(variable: string, colour: string | null): void {
    for (const [name, value] of colourVariables(variable, colour)) this.setStyleVariable(name, value);
  }

  /** Clears the previous club's state when the club changes. */
  private enter(clubId: Id): void {
    if (clubId !== this.state.clubId) Object.assign(this.state, emptyClub());
    this.state.clubId = clubId;
    this.scope.enter(clubId);
  }

  private change(part: Partial<ClubRecord>): void {
    const club = this.getClubData();
    if (club) this.state.clubData = { ...club, ...part };
  }

  private applyTheme(styles: Theme): void {
    this.setFontSheet('main', styles.fontMain);
    this.setFontSheet('general', styles.fontGeneral);
    // Browsers read the page's encoding from its first 1,024 bytes, which would be full of parts of colours.
    const variables = themeVariables(styles).filter(([name]) => this.isBrowser || !/-[hsl]$/.test(name));
    for (const [name, value] of variables) this.setStyleVariable(name, value);
  }

  private setStyleVariable(name: string, value: string): void {
    this.document.documentElement.style.setProperty(name, value);
  }

  /** The version in the URL makes browsers fetch the style sheets again after a new build. */
  private setFontSheet(kind: 'main' | 'general', font: string | null): void {
    const id = `theme_font_${kind}`;
    const address = `assets/css/zaldek_theme_font_${kind}_${font}.css?v=${appConfig.APP_VERSION}`;
    const present = this.document.getElementById(id);
    if (present?.getAttribute('href') === address) return;
    if (present?.localName === 'link') return present.setAttribute('href', address);
    // The rendering server has put the sheet of its club into the page.
    present?.remove();
    const link = this.document.createElement('link');
    link.setAttribute('href', address);
    link.id = id;
    link.setAttribute('rel', 'stylesheet');
    // Stops the rendering server from inlining the club's font style sheets into the page.
    link.setAttribute('data-beasties-skip', '');
    this.document.head.appendChild(link);
  }
}
