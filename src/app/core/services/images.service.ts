import { inject, Injectable, signal } from '@angular/core';
import { environment } from '@environments/environment';
import type { Id } from '../records';
import { AppService } from './app.service';
import { ClubsService } from './clubs.service';
import { DeviceStorage, StorageKey } from './device-storage.service';

type RenewedPicture = 'banner' | 'club' | 'organizer' | 'registration' | 'sponsor' | 'user';
type Size = 'thumbnail' | 'medium' | 'large';

/** How many replaced pictures a device remembers. */
const mostRemembered = 500;

const clubPictures = {
  navbar: 'navbar.png',
  navbarTitle: 'navbarTitle.png',
  clubTransparent: 'clubTransparent.png',
  splash: 'splash.png',
  navbarApp: 'navbarApp.png',
  background: 'background.jpg',
  player: 'player.jpg',
  coach: 'coach.jpg',
  team: 'team.png',
  teamBackground: 'teamBackground.jpg',
  user: 'user.jpg',
  gameBackground: 'gameBackground.jpg',
  teamHeader: 'teamHeader.jpg',
  favicon: 'favicon.png',
};

export type ClubPictures = Record<keyof typeof clubPictures, string>;

/** Builds the URLs of all images. It fetches nothing itself. */
@Injectable({ providedIn: 'root' })
export class ImagesService {
  private readonly clubsService = inject(ClubsService);
  private readonly storage = inject(DeviceStorage);
  private readonly base = environment.api.URL;

  /**
   * The queries that make the browser fetch a replaced picture again, because it keeps its address. The device remembers
   * them, because its browser may keep the former picture for months.
   */
  private readonly renewed = signal(this.storage.get<Record<string, string>>(StorageKey.renewedPictures) ?? {});
  /** The same for the images of the club. */
  private readonly reloadQuery = signal('');

  constructor() {
    inject(AppService).subscribe('changeImages', () => this.reloadClubImages());
  }

  private get club(): Id {
    return this.clubsService.getClubId();
  }

  getTeamUrlImageThumbnail = (image: Id, team: Id) => this.teamPicture(image, team, 'thumbnail');
  getTeamUrlImageMedium = (image: Id, team: Id) => this.teamPicture(image, team, 'medium');
  getTeamUrlImageLarge = (image: Id, team: Id) => this.teamPicture(image, team, 'large');

  getClubLogoThumbnailUrl = (club = this.club) =>
    this.getUrlImagesFromClub(club, this.versionOf('club', club)).clubTransparent;
  getClubLogoMediumUrl = (club = this.club) =>
    `${this.base}/clubs/${club}/logo/medium.jpg${this.versionOf('club', club)}`;
  getClubLogoLargeUrl = (club = this.club) =>
    `${this.base}/clubs/${club}/logo/large.jpg${this.versionOf('club', club)}`;
  seoImage = () => `${this.base}/clubs/${this.club}/seo/image.jpg`;

  getUserClubLogoThumbnailUrl = (user: Id) => this.clubUserPicture(user, 'thumbnail');
  getUserClubLogoMediumUrl = (user: Id) => this.clubUserPicture(user, 'medium');
  getUserClubLogoLargeUrl = (user: Id) => this.clubUserPicture(user, 'large');
  renewUserLogos = (user: Id) => this.renew('user', user);
  getUserLogoThumbnailUrl = (user: Id) =>
    `${this.base}/users/${user}/logo/thumbnail.jpg${this.versionOf('user', user)}`;
  getUserLogoMediumUrl = (user: Id) => `${this.base}/users/${user}/logo/medium.jpg${this.versionOf('user', user)}`;
  getUserLogoLargeUrl = (user: Id) => `${this.base}/users/${user}/logo/large.jpg${this.versionOf('user', user)}`;

  /** Also used for coaches, because the platform stores both under "players". */
  getUserPlayerLogoMedium = (club = this.club, team: Id, player: Id, image: Id) =>
    `${this.base}/clubs/${club}/teams/${team}/players/${player}/picture/${image}.medium.jpg`;
  getUserCoachLogoMedium = this.getUserPlayerLogoMedium;

  getOrganizationLogoThumbnailUrl = (organization: Id) => this.organizationPicture(organization, 'thumbnail');
  getOrganizationLogoMediumUrl = (organization: Id) => this.organizationPicture(organization, 'medium');
  getOrganizationLogoLargeUrl = (organization: Id) => this.organizationPicture(organization, 'large');
  renewOrganizationLogos = (organization: Id) => this.renew('organizer', organization);

  /** The timestamp bypasses the browser cache, so that a banner which somebody else has replaced shows immediately, too. */
  getBannerUrlImageThumbnail = (image: Id) => {
    // Lists draw their pictures again when one is replaced.
    this.renewed();
    return `${this.bannerPicture(image, 'thumbnail')}?${Date.now()}`;
  };
  getBannerUrlImageMedium = (image: Id) => this.bannerPicture(image, 'medium') + this.versionOf('banner', image);
  getBannerUrlImageLarge = (image: Id) => this.bannerPicture(image, 'large') + this.versionOf('banner', image);

  getInscriptionImageThumbnail = (image: Id) => this.inscriptionPicture(image, 'thumbnail');
  getInscriptionImageMedium = (image: Id) => this.inscriptionPicture(image, 'medium');
  getInscriptionImageLarge = (image: Id) => this.inscriptionPicture(image, 'large');

  getNotificationIcon = (type: string, schemaType: string) => `${this.base}/inAppNotification/${type}_${schemaType}`;
  getAchievementImageUrl = (code: string) => `${environment.buckets.achievements}${code}.png`;

  /** Makes every place that shows the picture fetch it again. The client that sends a new picture calls it. */
  renew(kind: RenewedPicture, id: Id): void {
    const name = `${kind} ${id}`;
    // Another tab may have replaced pictures, too.
    const renewed = { ...this.renewed(), ...this.storage.get<Record<string, string>>(StorageKey.renewedPictures) };
    const others = Object.entries(renewed).filter(([other]) => other !== name);
    this.renewed.set(Object.fromEntries([...others, [name, `?${Date.now()}`]].slice(-mostRemembered)));
    this.storage.set(StorageKey.renewedPictures, this.renewed());
  }

  /** Returns what to append to the picture's address, "" if it has not been replaced on this device. */
  versionOf(kind: RenewedPicture, id: Id): string {
    return this.renewed()[`${kind} ${id}`] ?? '';
  }

  /** A replaced image keeps its address but gets another id, which these carry to get past the browser's cache. */
  getUrlImagesFromClub(club = this.club, query = ''): ClubPictures {
    const held = this.clubsService.getClubData();
    const ids: Partial<Record<string, Id>> = (held?.id === club && held.clubImages) || {};
    const addresses = Object.entries(clubPictures).map(([entry, file]) => {
      const version = query || (ids[entry] ? `?v=${ids[entry]}` : '');
      return [entry, `${this.base}/clubs/${club}/images/${file}${version}`];
    });
    return Object.fromEntries(addresses) as ClubPictures;
  }

  /** After a change on the open page, these are fetched again whatever their ids. */
  getLatestImagesFromClub(): ClubPictures {
    return this.getUrlImagesFromClub(this.club, this.reloadQuery());
  }

  /** The club's logo in the bars, or its crest if it has sent no logo. */
  getBarLogo(): string {
    const { navbar, clubTransparent } = this.getLatestImagesFromClub();
    return this.clubsService.getClubData()?.clubImages?.navbar ? navbar : clubTransparent;
  }

  reloadClubImages(): void {
    this.reloadQuery.set(`?reload=${Date.now()}`);
  }

  getTeamBackground(): string {
    const name = this.clubsService.getCustomClubName(this.club);
    return `${environment.buckets.assets}images/clubs/team-background/${name}.jpg`;
  }

  /** Returns a club's transparent logo. A custom logo is only used for the current club. */
  getCustomClubImage(club = this.club): string {
    if (club === this.club) {
      if (this.clubsService.getCustomIcon()) return this.getLatestImagesFromClub().clubTransparent;
      const name = this.clubsService.getCustomClubName(club);
      if (name) return this.customLogo(name);
    }
    return this.getClubLogoThumbnailUrl(club);
  }

  getCustomClubMediumImage(club = this.club): string {
    const name = this.clubsService.getCustomClubName(club);
    return name ? this.customLogo(name) : this.getClubLogoMediumUrl(club);
  }

  private customLogo = (name: string) => `${environment.buckets.assets}images/clubs/${name}.png`;
  private teamPicture = (image: Id, team: Id, size: Size) =>
    `${this.base}/clubs/${this.club}/teams/${team}/picture/${image}.${size}.jpg`;
  private clubUserPicture = (user: Id, size: Size) =>
    `${this.base}/clubs/${this.club}/users/${user}/logo/${size}.jpg${this.versionOf('user', user)}`;
  private organizationPicture = (organization: Id, size: Size) =>
    `${this.base}/organizations/${organization}/logo/${size}.jpg${this.versionOf('organizer', organization)}`;
  private bannerPicture = (image: Id, size: Size) =>
    `${this.base}/clubs/${this.club}/banners_images/${image}.${size}.jpg`;
  private inscriptionPicture = (image: Id, size: Size) => {
    const version = this.versionOf('registration', image).replace('?', '&');
    return `${this.base}/clubs/${this.club}/inscriptions/image/${image}?format=${size}${version}`;
  };
}
