/*
 * Offers links and buttons to share a publication on social networks, and optionally a link to its
 * own page. The absolute address is built from the publication, the site's origin and the
 * language. On mobile devices the Facebook and Twitter buttons pass it to GlobalVars, along with a
 * function that opens the share window. Elsewhere that function is called directly.
 */
import { Component, computed, ElementRef, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { GlobalVars } from '@globals/globals.variable';
import { ApiSocialNetworksService } from '@communications/api-social-networks.service';
import { ClubsService } from '@core/services/clubs.service';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { addressOfPublication } from '../publication';
import type { PublicationRecord } from '../publication';
import { closePopover } from './close-popover';
import { whatsappLink } from './whatsapp-link';

/** Shares a publication's URL, through the phone's share sheet or, on wide screens, in a small window. */
@Component({
  selector: 'app-share-menu',
  imports: [AppLinkDirective, TranslatePipe],
  template: `
    <button type="button" (click)="shareOnFacebook()">
      <i class="fab fa-facebook-f" aria-hidden="true"></i>
      Facebook
    </button>
    <button type="button" (click)="shareOnTwitter()">
      <i class="fab fa-x-twitter" aria-hidden="true"></i>
      Twitter
    </button>
    <a target="_blank" rel="noopener" [href]="whatsappLink()">
      <i class="fab fa-whatsapp" aria-hidden="true"></i>
      Whatsapp
    </a>
    @if (hasLink()) {
      <a [appLink]="link()">
        <i class="far fa-newspaper" aria-hidden="true"></i>
        {{ 'module.publications.see_publication' | translate }}
      </a>
    }
  `,
  styleUrl: './popover-menu.scss',
  host: { '(click)': 'close()' },
})
export class ShareMenuComponent {
  private readonly apiSocialNetworks = inject(ApiSocialNetworksService);
  private readonly clubsService = inject(ClubsService);
  private readonly globalVars = inject(GlobalVars);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly publication = input.required<PublicationRecord>();
  /** Whether the menu also links to the publication's own page. */
  readonly hasLink = input(true);

  protected readonly link = computed(() => addressOfPublication(this.publication()));
  /**
   * The link is a path within the site, so it gets the language and then the origin in front to
   * work from outside.
   */
  private readonly address = computed(
    () => this.globalVars.getOrigin() + this.globalVars.setLanguageInUrl(this.link()),
  );

  protected readonly whatsappLink = computed(() => whatsappLink(this.address(), this.globalVars.isMobile()));

  protected shareOnFacebook(): void {
    const { title } = this.publication().card;
    // Identifies the publication by its publicationMasterId and needs no address, unlike the
    // mobile route below.
    const openWindow = () =>
      this.apiSocialNetworks.sharePublication(this.publication().publicationMasterId, 'facebook', title);
    if (this.globalVars.isMobile()) void this.globalVars.openFacebook(title, this.address(), openWindow);
    else openWindow();
  }

  protected shareOnTwitter(): void {
    const { title } = this.publication().card;
    // Anything from the first ? or # on is cut off, so that a query does not end up in the account
    // name. If the club has no such URL, `profile` is undefined and the post is shared without an
    // account.
    const [profile] = this.clubsService.getClubData()?.twitterUrl?.trim().split(/[?#]/) ?? [];
    const account = profile?.split('/').findLast(Boolean)?.replace(/^@/, '');
    const openWindow = () =>
      this.apiSocialNetworks.sharePublication(this.publication().publicationMasterId, 'twitter', title, account);
    if (this.globalVars.isMobile()) void this.globalVars.openTwitter(title, this.address(), account, openWindow);
    else openWindow();
  }

  /**
   * Bound to clicks on the host, which a click reaches by bubbling after the button's own handler.
   * Sharing has therefore begun when the popover closes.
   */
  protected close(): void {
    closePopover(this.element);
  }
}
