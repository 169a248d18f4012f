import { DestroyRef, inject, Injectable, Injector } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { filter, firstValueFrom, interval, take } from 'rxjs';
import { ApiSocialNetworksService } from '@communications/api-social-networks.service';
import { followingResource } from '@core/requests/following-resource';
import { RecordChanges } from '@core/requests/record-changes';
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

/** Holds the club's accounts on the social networks, and links and unlinks them. */
@Injectable()
export class SocialAccounts {
  private readonly api = inject(ApiSocialNetworksService);
  private readonly clubsService = inject(ClubsService);
  private readonly phone = inject(Phone);
  private readonly recordChanges = inject(RecordChanges);
  private readonly destroyRef = inject(DestroyRef);
  private readonly injector = inject(Injector);

  readonly accounts = followingResource(['club'], { stream: () => this.load() });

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
    await attempt(this.injector, requests[network]());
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
    const { oauth_token: oauthToken, twitter } = await firstValueFrom(this.api.getOauthTwitter()).catch((error) => {
      opened.close();
      throw error;
    });
    if (twitter) {
      // A colleague has linked an account meanwhile.
      opened.close();
      this.accounts.reload();
      return;
    }
    opened.location.href = twitterPage(oauthToken);
    const typed = await openDialog<{ token: string }>(this.injector, DialogTwitterTokenComponent, null, {
      size: 'modal-sm',
    });
    if (!typed) return;
    await firstValueFrom(this.api.setClubTwitterToken({ token: typed.token, oauthToken }));
  }

  /** A window of another origin sends no event when it closes, and the platform writes the link by itself. */
  private reloadWhenClosed(opened: OutsideWindow): void {
    // The platform accepts a link only soon after the accounts were read, and this page may have been open for hours.
    this.accounts.reload();
    interval(400)
      .pipe(
        filter(() => opened.closed),
        take(1),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe(() => this.recordChanges.announce(['club']));
  }
}
