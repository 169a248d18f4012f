/*
 * Offers a popover menu with three ways to share the current page. Facebook and Twitter go through
 * the social networks service, which receives the club, the name and the slug. WhatsApp is an
 * ordinary link, built from the page's full URL instead.
 */
import { Component, computed, ElementRef, inject, input } from '@angular/core';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { GlobalVars } from '@globals/globals.variable';
import { ApiSocialNetworksService } from '@communications/api-social-networks.service';
import { ClubsService } from '@core/services/clubs.service';
import { PageAddress } from '@core/services/page-address.service';
import { whatsappLink } from '../card/whatsapp-link';

/** Shares the URL of a category, or of the club's photos or videos. */
@Component({
  selector: 'app-share-category',
  imports: [TranslatePipe],
  template: `
    <button class="opener" type="button" popovertarget="share-category">
      <i class="fas fa-share-nodes" aria-hidden="true"></i>
      {{ 'global.common.share' | translate }}
    </button>
    <div id="share-category" popover>
      <button type="button" (click)="share('facebook')">
        <i class="fab fa-facebook-f" aria-hidden="true"></i>
        Facebook
      </button>
      <button type="button" (click)="share('twitter')">
        <i class="fab fa-x-twitter" aria-hidden="true"></i>
        Twitter
      </button>
      <a target="_blank" rel="noopener" [href]="whatsapp()">
        <i class="fab fa-whatsapp" aria-hidden="true"></i>
        Whatsapp
      </a>
    </div>
  `,
  styleUrls: ['../card/popover.scss', '../card/popover-menu.scss', './share-category.component.scss'],
})
export class ShareCategoryComponent {
  private readonly apiSocialNetworks = inject(ApiSocialNetworksService);
  private readonly clubsService = inject(ClubsService);
  private readonly globalVars = inject(GlobalVars);
  /**
   * Limits the search for the popover to this component's own elements.
   */
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  /**
   * Joined once on creation, from the origin and the router's URL at that moment.
   */
  private readonly address = inject(PageAddress).originWithPort + inject(Router).url;

  /** "Fotos", "Videos" or the name of the category that the slug leads to. */
  readonly name = input.required<string>();
  /**
   * Undefined on the club's media pages, which have no category.
   */
  readonly slug = input<string>();

  /**
   * The link depends on whether the device is mobile, and uses neither the name nor the slug.
   */
  protected readonly whatsapp = computed(() => whatsappLink(this.address, this.globalVars.isMobile()));

  protected share(network: 'facebook' | 'twitter'): void {
    // A click inside a popover does not close it, so the menu is hidden here before the request to
    // share goes out.
    this.element.querySelector<HTMLElement>('[popover]')?.hidePopover();
    this.apiSocialNetworks.shareCategory(this.clubsService.getClubId(), this.name(), network, this.slug());
  }
}
