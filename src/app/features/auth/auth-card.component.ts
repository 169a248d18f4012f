import { Component, computed, effect, inject, input } from '@angular/core';
import { translate, TranslatePipe } from '@ngx-translate/core';
import { GlobalVars } from '@globals/globals.variable';
import { ClubsService } from '@core/services/clubs.service';
import { ImagesService } from '@core/services/images.service';
import { SeoNamesService } from '@core/services/seo-names.service';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';

/** The frame of the sign-in pages: the club's logo, the heading, which is also the window's title, and the content. */
@Component({
  selector: 'app-auth-card',
  imports: [AppLinkDirective, LazyLoadImageDirective, TranslatePipe],
  template: `
    @if (icon(); as icon) {
      <i [class]="icon" aria-hidden="true"></i>
    } @else if (logoLink(); as link) {
      <a [appLink]="link"><img appLazyLoadImage type="club" [src]="picture()" [alt]="clubName()" /></a>
    } @else {
      <img appLazyLoadImage type="club" [src]="picture()" [alt]="clubName()" />
    }
    @if (heading() && !isInTopBar()) {
      <h1>{{ heading() | translate }}</h1>
    }
    <ng-content />
  `,
  styleUrl: './auth-card.component.scss',
})
export class AuthCardComponent {
  private readonly clubsService = inject(ClubsService);
  private readonly imagesService = inject(ImagesService);
  private readonly globalVars = inject(GlobalVars);

  /** A translation key or plain text. */
  readonly heading = input('');
  /** The document title, if it differs from the heading. */
  readonly pageTitle = input('');
  /** The image URL. Defaults to the club's medium logo. */
  readonly logo = input<string>();
  readonly logoLink = input<string>();
  /** An icon shown instead of the logo. */
  readonly icon = input<string>();

  protected readonly clubName = computed(() => this.clubsService.getClubPublicName());
  protected readonly picture = computed(() => this.logo() ?? this.imagesService.getClubLogoMediumUrl());
  /** On phones the top bar shows the title of some pages, so the card does not repeat it. */
  protected readonly isInTopBar = computed(() => {
    const { show, title } = this.globalVars.navbarTop;
    return show && title === this.heading() && this.globalVars.isMobile();
  });

  private readonly windowTitle = translate(() => this.pageTitle() || this.heading());

  constructor() {
    const seoNamesService = inject(SeoNamesService);
    effect(() => {
      const title = this.windowTitle();
      if (title) seoNamesService.setTitle(String(title));
    });
  }
}
