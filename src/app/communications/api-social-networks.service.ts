/*
 * Builds share links for social networks and opens them in a popup, and wraps the requests for
 * linked accounts and their feeds. Both share methods put together the address of a page, let
 * `getURLRRSS` turn it into the network's share address, and hand the result to `openShareWindow`.
 * The other methods each return the Observable of one request and store nothing here.
 */
import { HttpClient } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { catchError, map } from 'rxjs';
import type { Observable } from 'rxjs';
import { environment } from '@environments/environment';
import { siteOf } from '@core/addresses';
import type { Id, Json, SocialLinks } from '@core/records';
import { PageAddress } from '@core/services/page-address.service';
import { ApiClient, at, extractData, handleError, query } from './rest';

export type SocialNetwork = 'twitter' | 'facebook' | 'instagram' | 'social';

/**
 * A kind that is missing here is taken as the name of a category, so `shareCategory` relies on the
 * lookup giving undefined for it.
 */
const mediaPages: Partial<Record<string, string>> = { Fotos: 'photos', Videos: 'videos' };

/** Sharing on social networks, and the accounts that a club or a person has linked. */
@Injectable({ providedIn: 'root' })
export class ApiSocialNetworksService extends ApiClient {
  /**
   * Only `autoPostTwitter` uses this client directly; the other requests go through `rest`.
   */
  private readonly http = inject(HttpClient);
  private readonly router = inject(Router);
  private readonly pageAddress = inject(PageAddress);

  sharePublication(publication: Id, network: string, text = '', via = ''): void {
    // The path carries the language in use: with "es" and publication 55 it is
    // `/es/publication/55`, which is then appended to the club's own site.
    const page = at`/${this.clubsService.getLanguageInUseCode()}/publication/${publication}`;
    openShareWindow(this.getURLRRSS(network, siteOf(this.clubsService.getClubData()) + page, via, text));
  }

  /** `kind` is "Fotos", "Videos" or the name of the category identified by `slug`. */
  shareCategory(clubId: Id, kind: string, network: string, slug = '', via = ''): void {
    const media = mediaPages[kind];
    // The query and fragment are cut off first, since `/es/club/1/media/photos/album?pos=0` would
    // otherwise not end in `/album`. For a category the flag stays false, whatever page is open.
    const isAlbum = !!media && this.router.url.split(/[?#]/)[0].endsWith('/album');
    const page = media ? `media/${media}${isAlbum ? '/album' : ''}` : at`category/${slug}`;
    // `page` has no leading slash, so the one after the club id joins the two: club 1 and
    // `media/photos` give `/club/1/media/photos`.
    const link = this.pageAddress.originWithPort + at`/club/${clubId}/` + page;
    // Photo and video albums share one label; otherwise the text is the kind itself.
    openShareWindow(this.getURLRRSS(network, link, via, isAlbum ? 'Álbumes' : kind));
  }

  /** Returns undefined for networks without a share page. */
  getURLRRSS(network: string, link: string, via: string, text: string): string | undefined {
    if (network === 'twitter') {
      // An empty `via` becomes undefined so that the parameter is left out of the address. `text`
      // is passed on as it is, even when empty.
      return `${environment.outside.twitter}/intent/tweet${query({ url: link, text, via: via || undefined }).text}`;
    }
    // Facebook gets only the link, so `via` and `text` have no effect there.
    return network === 'facebook' ? `${environment.outside.facebook}/sharer.php${query({ u: link }).text}` : undefined;
  }

  autoPostTwitter(clubName: string, clubId: Id, publication: Id): Observable<Json> {
    const link = this.pageAddress.originWithPort + at`/club/${clubId}/publication/${publication}`;
    const status = `Mira mi nueva publicación en ${clubName}: ${link}`;
    // Nothing is posted until the caller subscribes, and each subscription posts again.
    // `catchError` comes after `map`, so that an exception thrown while unpacking the answer also
    // reaches `handleError`.
    return this.http.post(`${environment.outside.twitterApi}/1.1//statuses/update.json`, { status }).pipe(
      map((answer) => extractData(answer) as Json),
      catchError(handleError),
    );
  }

  /**
   * This method and the next two address the same resource, with the network as the last part of
   * the path. They take the club from the caller, unlike the account methods below, which use the
   * current club.
   */
  getSocialMediaStatus(clubId: Id, user: Id, network: SocialNetwork): Observable<Json> {
    return this.rest.get(at`/clubs/${clubId}/users/${user}/social_networks/${network}`);
  }

  setSocialToken(clubId: Id, user: Id, network: SocialNetwork, token: string): Observable<Json> {
    return this.rest.set(at`/clubs/${clubId}/users/${user}/social_networks/${network}`, { token });
  }

  deleteSocialtoken(clubId: Id, user: Id, network: SocialNetwork): Observable<Json> {
    return this.rest.delete(at`/clubs/${clubId}/users/${user}/social_networks/${network}`);
  }

  /** Returns the linked account, and the request token for linking another one. */
  getOauthTwitter(): Observable<SocialLinks['twitter']> {
    // The address is built when the method is called, so a later subscription still goes to the
    // club that was current at the call.
    return this.rest.get(at`/clubs/${this.club}/twitter/link`);
  }

  /** `token` is the code that the network showed to the user. */
  setClubTwitterToken(authorisation: { token: string; oauthToken: string }): Observable<{ userProfile: string }> {
    return this.rest.post(at`/clubs/${this.club}/twitter/auth`, authorisation);
  }

  getFacebookCredentials(): Observable<SocialLinks['facebook'] & { valid?: boolean }> {
    return this.rest.get(at`/clubs/${this.club}/facebook`);
  }

  getInstagramCredentials(): Observable<SocialLinks['instagram']> {
    return this.rest.get(at`/clubs/${this.club}/instagram`);
  }

  deleteTwitterAuth(): Observable<Json> {
    return this.rest.delete(at`/clubs/${this.club}/twitter/auth`);
  }

  deleteFacebookAuth(): Observable<Json> {
    return this.rest.delete(at`/clubs/${this.club}/facebook/auth`);
  }

  deleteInstagramAuth(): Observable<Json> {
    return this.rest.delete(at`/clubs/${this.club}/instagram/auth`);
  }

  getFacebookPages(): Observable<Json> {
    return this.rest.get(at`/clubs/${this.club}/facebook/feed`);
  }

  getTwitterTimeline(): Observable<Json> {
    return this.rest.get(at`/clubs/${this.club}/twitter/feed`);
  }

  getInstagramPosts(): Observable<Json> {
    return this.rest.get(at`/clubs/${this.club}/instagram/feed`);
  }

  getSocialPages(): Observable<Json> {
    return this.rest.get(at`/clubs/${this.club}/social/feed`);
  }
}

/** Opens a small popup centred on the current window. */
function openShareWindow(address: string | undefined): void {
  // Without this check, `window.open` would open a blank window for a missing address.
  if (!address) return;
  // Half of the space that the popup leaves free: an inner height of 900 gives a top of 300, and
  // an inner width of 1300 gives a left of 400.
  const top = (window.innerHeight - 300) / 2;
  const left = (window.innerWidth - 500) / 2;
  // The fixed window name makes a further share reuse the popup if it is still open.
  window.open(address, 'newwindow', `width=500, height=300, top=${top}, left=${left}`);
}
