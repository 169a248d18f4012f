import { isPlatformBrowser, Location } from '@angular/common';
import { computed, inject, Injectable, Injector, PLATFORM_ID, signal, untracked } from '@angular/core';
import type { Renderer2 } from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';
import type { SafeResourceUrl } from '@angular/platform-browser';
import { Router } from '@angular/router';
import type { NavigationExtras } from '@angular/router';
import {
  insideClubSite,
  isAbsolute,
  isSafeLink,
  joinSegments,
  resolveRelative,
  withLanguage,
  withScheme,
} from '@core/addresses';
import type { Message } from '@core/requests/api-error';
import { readAsDataUrl } from '@core/data-url';
import { live } from '@core/live';
import { moneyFormatter, toMajor } from '@core/money';
import { PageAlerts } from '@core/page-alerts';
import type { Id, Money, TeamRecord } from '@core/records';
import { recurrenceInOneLine } from '@core/days/recurrence-line';
import { AppService } from '@core/services/app.service';
import { ClubsService } from '@core/services/clubs.service';
import { DateService } from '@core/services/date.service';
import { ImagesService } from '@core/services/images.service';
import { PageAddress } from '@core/services/page-address.service';
import { PageVisits } from '@core/services/page-visits.service';
import { Phone } from '@core/services/phone.service';
import { environment } from '@environments/environment';
import { gameStatusName, genderName, pageStatusName, permissionField, permissions, roleName } from './code-tables';

export type NavigateOptions = NavigationExtras & { animated?: boolean; animationDirection?: 'forward' | 'back' };

export type ImageKind =
  | 'club'
  | 'organization'
  | 'user'
  | 'userClub'
  | 'teamUser'
  | 'team'
  | 'default'
  | 'background'
  | 'teamBackground'
  | 'player'
  | 'coach'
  | 'banner';

const narrowWindow = '(max-width: 959.98px)';

/** State and helpers that every screen shares: the bars and columns, navigation, names and formats. */
@Injectable({ providedIn: 'root' })
export class GlobalVars {
  private readonly appService = inject(AppService);
  private readonly clubsService = inject(ClubsService);
  private readonly imagesService = inject(ImagesService);
  private readonly dateService = inject(DateService);
  private readonly location = inject(Location);
  private readonly pageAddress = inject(PageAddress);
  private readonly pageVisits = inject(PageVisits);
  private readonly phone = inject(Phone);
  private readonly router = inject(Router);
  private readonly sanitizer = inject(DomSanitizer);
  private readonly injector = inject(Injector);
  private readonly isBrowser = isPlatformBrowser(inject(PLATFORM_ID));

  /** The top bars. Each screen sets the fields that it relies on when it opens. */
  readonly navbarTop = live({
    /** If false, the next navigation is not recorded in `historyURL`. */
    saveUrl: true,
    blockProfile: false,
    /** Previous pages for the back button, oldest first; "" is the home page. */
    historyURL: [''],
    menuLoaded: false,
    /** A translation key or plain text. If empty, the club's image is shown. */
    title: '',
    isMe: false,
    /** "club" or an image URL. */
    image: '',
    backLink: false,
    /** Where the back button leads instead of the history. */
    customBackLink: '',
    stepBack: null as (() => void) | null,
    /** If set, the back button is a plain link to this URL. */
    customLink: '',
    bgClass: '',
    rightLink: '',
    rightIcon: '',
    /** The progress of a multi-step form, as a percentage. */
    completed: null as number | null,
    show: true,
    showDesktop: false,
  });

  readonly navbarBottom = live({ activeItem: '', status: true, show: true });

  /** Which columns and side widgets the page's layout has. */
  readonly tabsMenu = live({
    showTabs: false,
    twoColumns: false,
    leftAside: live({
      games: false,
      ranking: false,
      teams: false,
      banners: false,
      footer: false,
      vertical: false,
      verticalUser: false,
    }),
    rightAside: live({ news: false, footer: false, inscriptions: false }),
  });

  private readonly flags = live({ showSponsors: false, showRRSS: false });

  get showSponsors(): boolean {
    return this.flags.showSponsors;
  }

  set showSponsors(value: boolean) {
    this.flags.showSponsors = value;
  }

  get showRRSS(): boolean {
    return this.flags.showRRSS;
  }

  set showRRSS(value: boolean) {
    this.flags.showRRSS = value;
  }

  /** What the page alert shows. */
  readonly alerts: { type: string; mensaje: Message } = inject(PageAlerts);
  readonly formBottomButton = live({ bgClass: 'bg-light' });

  /** Set by the root component. */
  render: Renderer2 | null = null;

  private readonly isNarrow = signal(false);

  constructor() {
    if (!this.isBrowser) return;
    const query = window.matchMedia?.(narrowWindow);
    if (!query) return;
    this.isNarrow.set(query.matches);
    query.addEventListener('change', () => this.isNarrow.set(query.matches));
  }

  /** All internal navigation goes through here, so that every URL gets the current language prefix. */
  navigate(target: string | (string | number)[], options: NavigateOptions = {}): Promise<boolean> {
    const { animated = false, animationDirection = 'forward', queryParams, fragment, ...behaviour } = options;
    const address = Array.isArray(target) ? joinSegments(target) : target;
    const tree = this.router.parseUrl(this.setLanguageInUrl(this.getUrlFromRelativePath(address)));
    // The router makes texts of the parameters, as guards and screens read them after a reload.
    const texts = queryParams && this.router.createUrlTree([], { queryParams }).queryParams;
    tree.queryParams = { ...tree.queryParams, ...texts };
    if (fragment !== undefined) tree.fragment = fragment;
    return this.router.navigateByUrl(tree, { info: { animated, animationDirection }, ...behaviour });
  }

  getUrlFromRelativePath(address: string): string {
    const clubUrl = untracked(() => this.clubsService.getClubData())?.clubUrl;
    return insideClubSite(resolveRelative(address, this.router.url), clubUrl);
  }

  setLanguageInUrl(address: string): string {
    return withLanguage(address, this.clubsService.getLanguageInUseCode(), this.clubsService.getActiveLanguageCodes());
  }

  /** The back button of the top bar and of the phone. */
  goBack(): void {
    // From a record to its list, which has the same address.
    if (this.pageVisits.isRecordEntry()) {
      this.location.back();
      return;
    }
    const { customLink, customBackLink, stepBack, backLink, historyURL } = this.navbarTop;
    if (customLink) return;
    if (stepBack) return stepBack();
    if (customBackLink) {
      void this.navigate(customBackLink, { animationDirection: 'back' });
      return;
    }
    if (!backLink) return;
    const last = historyURL.at(-1) ?? '';
    // In a single-club build the home page requires sign-in, but going back to it bypasses the guard.
    if (last === `/${this.clubsService.getLanguageInUseCode()}`) this.appService.setForceNavigation(true);
    this.navbarTop.saveUrl = false;
    this.navbarTop.historyURL = historyURL.slice(0, -1);
    void this.navigate(last, { animationDirection: 'back' }).then((isLeft) => {
      // The user may have chosen to stay, so that the next step back leads to the same page.
      if (!isLeft) Object.assign(this.navbarTop, { saveUrl: true, historyURL });
    });
  }

  /** Opens a link found in content: inside the application if it points to the club's site, otherwise externally. */
  openHyperLink(link: string): void {
    const address = insideClubSite(withScheme(link), this.clubsService.getClubData()?.clubUrl);
    if (!address || address.startsWith('#')) return;
    if (!isAbsolute(address)) {
      void this.navigate(address);
      return;
    }
    if (!isSafeLink(address) || !URL.canParse(address)) return;
    const [document, metadata] = address.split('?metadata=application/pdf');
    const options =
      metadata === undefined ? 'location=yes' : 'location=no,enableViewPortScale=true,toolbar=yes,hardwareback=yes';
    // URL escapes what needs it and leaves existing escapes alone.
    this.phone.openBrowser(new URL(document).href, options);
  }

  /** Below 960 pixels, and always in the phone application. */
  isMobile(): boolean {
    return environment.app || this.isNarrow();
  }

  getOrigin(): string {
    return this.isBrowser ? this.pageAddress.origin : this.pageAddress.originWithPort;
  }

  getDomain(): string {
    return this.isBrowser ? this.pageAddress.hostname : this.pageAddress.originWithPort.replace(/^https?:\/\//, '');
  }

  /** `fallback` opens a window, so it must not wait for anything: Safari blocks one that comes after a request. */
  async openTwitter(text: string, address: string, account: string | undefined, fallback: () => void): Promise<void> {
    const message = account ? `${text} @${account}` : text;
    await this.phone.share('twitter', message, address).catch(fallback);
  }

  async openFacebook(text: string, address: string, fallback: () => void): Promise<void> {
    await this.phone.share('facebook', text, address).catch(fallback);
  }

  async openWhatsapp(text: string, address: string, fallback: string): Promise<void> {
    await this.phone.share('whatsapp', text, address).catch(() => this.openHyperLink(fallback));
  }

  /** Marks a URL as trusted. Use it only for share links and iframe URLs that the application builds itself. */
  sanitizeUrl(address: string): SafeResourceUrl {
    return this.sanitizer.bypassSecurityTrustResourceUrl(isSafeLink(address) ? address : '');
  }

  isInViewport(element: Element, margin = 0): boolean {
    const { top, bottom } = element.getBoundingClientRect();
    return bottom + margin > 0 && top - margin < window.innerHeight;
  }

  /** Returns "mobile" or "desktop", according to the style sheet's breakpoint. */
  getDisplaySize(): string {
    return getComputedStyle(document.documentElement).getPropertyValue('--current-breakpoint').trim();
  }

  /** Returns the Internet Explorer version, or false in other browsers. */
  detectIEEdge(): number | false {
    if (!this.isBrowser) return false;
    const agent = window.navigator.userAgent;
    const version = /MSIE (\d+)/.exec(agent) ?? (agent.includes('Trident/') ? /rv:(\d+)/.exec(agent) : null);
    return version ? Number(version[1]) : false;
  }

  readonly getRoleCode = roleName;
  readonly getGameStatus = gameStatusName;
  readonly getPageStatus = pageStatusName;
  readonly getGenderName = genderName;
  readonly sanitazeRRule = recurrenceInOneLine;

  getAllPermissions(): typeof permissions {
    return permissions;
  }

  getPermissionCode(code: string, field: 'name' | 'type' = 'name'): string {
    return permissionField(code, field);
  }

  private readonly coin = computed(() => this.clubsService.getCoin());
  private readonly moneyFormat = computed(() => moneyFormatter(this.clubsService.getLocale(), this.coin()));

  /** Takes minor units. */
  getFormattedStringMoney(amount: Money): string {
    return this.moneyToFormattedString(this.getFormattedNumberMoney(amount));
  }

  getFormattedNumberMoney(amount: Money): number {
    return toMajor(amount, this.coin());
  }

  /** Takes major units. */
  moneyToFormattedString(value: number): string {
    return this.moneyFormat().format(value);
  }

  getMoment() {
    return this.dateService.getMoment();
  }

  /** Returns the URL of the placeholder for a missing image. */
  getDefaultImage(
    kind?: ImageKind | string | null,
    data?: { team?: Pick<TeamRecord, 'id'>; clubId?: Id } | null,
  ): string {
    const club = () => this.imagesService.getUrlImagesFromClub();
    switch (kind) {
      case undefined:
      case null:
      case '':
        return environment.defaultAvatar;
      case 'user':
      case 'userClub':
        return this.clubsService.getClubId() === '-1' ? environment.defaultAvatar : club().user;
      case 'teamUser':
        return 'assets/img/default-user.jpg';
      case 'default':
        return 'assets/img/default.jpg';
      case 'background':
        return 'assets/img/basket-ball-bg-desktop.jpg';
      case 'banner':
        return 'assets/img/error-img.jpg';
      case 'team':
      case 'player':
      case 'coach':
        return club()[kind];
      case 'teamBackground':
        this.appService.broadcast('errorImageTeam', { teamId: data?.team?.id });
        return this.imagesService.getUrlImagesFromClub(data?.clubId).teamBackground;
      default:
        return 'assets/img/zaldek-grey-icon.png';
    }
  }

  /** Downloads an image and returns an object URL, which is valid until the page unloads. */
  async getImageToDownload(address: string): Promise<string> {
    const { ApiClubsService } = await import('@communications/api-clubs.service');
    const { response } = await this.injector.get(ApiClubsService).getImageToDownload(address);
    return URL.createObjectURL(new Blob([response], { type: 'image/jpeg' }));
  }

  getSplitArray(list?: readonly unknown[] | null): string {
    return (list ?? []).join(',');
  }

  mapFilter<T, R>(list: readonly T[], transform: (item: T, index: number) => R | null | undefined): R[] {
    return list.map(transform).filter((result): result is R => result !== null && result !== undefined);
  }

  /** Reads a file as a data URL. */
  readonly fromHMTLFiletoB64 = readAsDataUrl;
}
