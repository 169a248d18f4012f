import { DestroyRef, inject, Injectable, Injector, resource } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { filter, firstValueFrom, interval, take } from 'rxjs';
import { ApiClubsService } from '@communications/api-clubs.service';
import { ApiSocialNetworksService } from '@communications/api-social-networks.service';
import { ClubsService } from '@core/services/clubs.service';
import { Phone } from '@core/services/phone.service';
import type { OutsideWindow } from '@core/services/phone.service';
import { openDialog } from '@shared/dialogs/open-dialog';
import { attempt, showFailure } from '@shared/feedback/attempt';
import { authorizationPage, twitterPage } from './authorization-pages';
import { DialogTwitterTokenComponent } from './dialog-twitter-token.component';

export type Network = 'Twitter' | 'Facebook' | 'Instagram';
/** The name of each linked account, and null for a network that is not linked. */
type Accounts = Record<Network, string | null>;

const oauthKeys = { Twitter: 'twitterToken', Facebook: 'facebookPageId', Instagram: 'instagramId' } as const;

/** Holds the club's accounts on the social networks, and links and unlinks them. */
@Injectable()
export class SocialAccounts {
  private readonly api = inject(ApiSocialNetworksService);
  private readonly apiClubsService = inject(ApiClubsService);
  private readonly clubsService = inject(ClubsService);
  private readonly phone = inject(Phone);
  private readonly destroyRef = inject(DestroyRef);
  private readonly injector = inject(Injector);

  readonly accounts = resource({ loader: () => this.load() });

  /** Call this directly from the click: browsers block a window that opens any later. */
  async link(network: Network): Promise<void> {
    const opened =
      network === 'Twitter'
        ? this.phone.openWindow('', 'new')
        : this.phone.openWindow(
            authorizationPage(network, this.clubsService.getClubId()),
            '_blank',
            'height=600,width=500,modal=yes,alwaysRaised=yes',
          );
    if (!opened) return showFailure(this.injector, 'module.admin.window_blocked');
    if (network !== 'Twitter') return this.reloadWhenClosed(opened);
    await attempt(this.injector, this.linkTwitter(opened), 'module.admin.link_error');
  }

  async unlink(network: Network): Promise<void> {
    const requests = {
      Twitter: () => this.api.deleteTwitterAuth(),
      Facebook: () => this.api.deleteFacebookAuth(),
      Instagram: () => this.api.deleteInstagramAuth(),
    };
    if (await attempt(this.injector, requests[network]())) this.keep(network, null, null);
  }

  private async load(): Promise<Accounts> {
    const { twitter } = await firstValueFrom(this.api.getOauthTwitter());
    const facebook = await firstValueFrom(this.api.getFacebookCredentials());
    const instagram = await firstValueFrom(this.api.getInstagramCredentials());
    return {
      Twitter: twitter ? (twitter.userProfile ?? '') : null,
      Facebook: facebook.isVinculated ? (facebook.page ?? '') : null,
      Instagram: instagram.isVinculated ? (instagram.instagramUser?.username ?? '') : null,
    };
  }

  /** A request token serves only once, so each attempt fetches its own. */
  private async linkTwitter(opened: OutsideWindow): Promise<void> {
    const { oauth_token: oauthToken } = await firstValueFrom(this.api.getOauthTwitter()).catch((error) => {
      opened.close();
      throw error;
    });
    opened.location.href = twitterPage(oauthToken);
    const typed = await openDialog<{ token: string }>(this.injector, DialogTwitterTokenComponent, null, {
      size: 'modal-sm',
    });
    if (!typed) return;
    const account = await firstValueFrom(this.api.setClubTwitterToken({ token: typed.token, oauthToken }));
    this.keep('Twitter', account.userProfile ?? '', oauthToken);
  }

  /** A window of another origin sends no event when it closes. */
  private reloadWhenClosed(opened: OutsideWindow): void {
    // The platform accepts a link only soon after the accounts were read, and this page may have been open for hours.
    this.load().catch(() => undefined);
    interval(400)
      .pipe(
        filter(() => opened.closed),
        take(1),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe(() => {
        this.accounts.reload();
        void this.readKeys();
      });
  }

  /** The platform writes the keys of these two networks, so the club's record here does not have them yet. */
  private async readKeys(): Promise<void> {
    const club = await this.apiClubsService.getClub(this.clubsService.getClubId()).catch(() => null);
    if (club?.id !== this.clubsService.getClubId()) return;
    for (const key of ['facebookPageId', 'instagramId'] as const) {
      this.clubsService.setOauthData(key, club.clubConfig[key] ?? null);
    }
  }

  /** The publication editor offers a network only while the club's record holds its key. */
  private keep(network: Network, name: string | null, key: string | null): void {
    this.clubsService.setOauthData(oauthKeys[network], key);
    if (this.accounts.hasValue()) this.accounts.set({ ...this.accounts.value(), [network]: name });
  }
}
