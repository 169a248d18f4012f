/*
 * Holds the current club's banners in live state and hands them out whole or filtered by position.
 * Null means that no list is held, which differs from an empty list. The list goes back to null
 * when another club becomes the current one.
 */
import { Injectable } from '@angular/core';
import { live } from '../live';
import type { BannerRecord, Id } from '../records';
import { onClubChange } from './club-scope.service';
import { EventStream } from './event-stream';

export interface BannersEvents {
  /** A club's or a user's image has been replaced. */
  newImage: { type: string; image: string; userId?: Id };
  newImageTeamUser: { userId?: Id; imageId: Id };
}

const names: Record<string, string> = {
  top: 'Slider superior',
  left: 'Barra lateral izquierda',
  right: 'Barra lateral derecha',
};

/** The club's banners, as one list and by position on the page. */
@Injectable({ providedIn: 'root' })
export class BannersService extends EventStream<BannersEvents> {
  private readonly state = live({ banners: null as BannerRecord[] | null });

  constructor() {
    super();
    onClubChange(() => this.setBanners(null));
  }

  setBanners(banners: BannerRecord[] | null): void {
    this.state.banners = banners;
  }

  hasBannersSaved(): BannerRecord[] | null {
    return this.state.banners;
  }

  /**
   * While no list is held, "top" gives an empty list and no position gives null. An unknown
   * position gives null even when banners are held.
   */
  getBanners(position = ''): BannerRecord[] | null {
    if (!position) return this.state.banners;
    if (!names[position]) return null;
    return (this.state.banners ?? []).filter((banner) => banner.position === position);
  }

  getBannersName(position: string): string | undefined {
    return names[position];
  }
}
