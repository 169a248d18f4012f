/*
 * Loads the sponsor tree together with its settings and derives from them the categories that the
 * page shows. The type of the club decides the titles and texts, which speak of either federations
 * or sponsors. Each loaded tree is also handed to ClubsService, so the page and the rest of the
 * application work from the same data.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, effect, inject, untracked } from '@angular/core';
import { Router } from '@angular/router';
import { translate, TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiSponsorsService } from '@communications/api-sponsors.service';
import { withScheme } from '@core/addresses';
import { readSponsorsConfig } from '@core/records/site';
import { servedResource } from '@core/served';
import { ClubsService } from '@core/services/clubs.service';
import { ImagesService } from '@core/services/images.service';
import { SeoNamesService } from '@core/services/seo-names.service';
import { GlobalVars } from '@globals/globals.variable';
import { usePage } from '@layout/use-page';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { shownCategories, withVisibleSponsors } from './shown-sponsors';

/** The public page of the club's sponsors, or of its federations in a club of type "KVO". */
@Component({
  selector: 'app-club-sponsors',
  imports: [AppLinkDirective, LazyLoadImageDirective, LoadStateComponent, NgTemplateOutlet, TranslatePipe],
  templateUrl: './club-sponsors.component.html',
  styleUrl: './club-sponsors.component.scss',
})
export default class ClubSponsorsComponent {
  private readonly clubsService = inject(ClubsService);
  protected readonly apiSponsorsService = inject(ApiSponsorsService);
  /**
   * Read once at creation, so a later change of the club's type has no effect on this instance. It
   * has to stand above heading and noneText, whose initializers use it.
   */
  private readonly listsFederations = this.clubsService.getClubData()?.type === 'KVO';

  protected readonly heading = translate(
    this.listsFederations ? 'global.common.federations' : 'global.common.sponsors',
  );
  protected readonly noneText = this.listsFederations ? 'module.sponsors.no_federation' : 'module.sponsors.no_sponsors';
  protected readonly withScheme = withScheme;
  protected readonly sponsors = servedResource('sponsors', { load: () => this.load() });
  /**
   * Empty until the data is there, and also when the settings turn visibility off. hasValue() is
   * tested first, so value() is read only when there is one.
   */
  protected readonly categories = computed(() =>
    this.sponsors.hasValue() && this.sponsors.value().config.visibility
      ? shownCategories(this.sponsors.value().tree)
      : [],
  );

  constructor() {
    const title = this.listsFederations ? 'global.title.federations' : 'global.title.sponsors';
    // The bottom bar of a "KVO" club has the federations where other clubs have their games.
    usePage({ layout: 'page', title, bottomItem: this.listsFederations ? 'games' : '' });
    inject(GlobalVars).showSponsors = false;
    this.setMeta();
    effect(() => {
      if (!this.sponsors.hasValue()) return;
      const { tree } = this.sponsors.value();
      // Without untracked, any signal that updateSponsorsList reads would become a dependency and
      // could run this effect again. The list passed on still holds hidden categories with their
      // flag, as only hidden sponsors are taken out.
      untracked(() => this.clubsService.updateSponsorsList(withVisibleSponsors(tree)));
    });
  }

  private async load() {
    // Both requests run at once, and if either fails the whole load fails, so the tree is not
    // shown without its settings.
    const [tree, config] = await Promise.all([
      this.apiSponsorsService.getSponsorTable('-1', true),
      firstValueFrom(this.apiSponsorsService.getSponsorConfig()),
    ]);
    return { tree, config: readSponsorsConfig(config) };
  }

  private setMeta(): void {
    const seoNamesService = inject(SeoNamesService);
    const image = inject(ImagesService).seoImage();
    const { url } = inject(Router);
    effect(() => {
      const title = String(this.heading());
      seoNamesService.setMeta({ title, description: title, image, url });
    });
  }
}
