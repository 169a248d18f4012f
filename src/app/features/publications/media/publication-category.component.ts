/*
 * Draws the title, share menu and tabs above the pages of a category or of the club's media. The
 * route data decides between the two: with a type there is no category, and without one the
 * category comes from the publications service. These values are fixed on creation. A change of
 * language on a category page leads to the same page under the slug of the new language.
 */
import { Component, inject } from '@angular/core';
import { ActivatedRoute, Router, RouterOutlet } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { GlobalVars } from '@globals/globals.variable';
import { AppService } from '@core/services/app.service';
import { CategoryService } from '@core/services/category.service';
import { PublicationsService } from '@core/services/publications.service';
import { NavbarTabsComponent } from '@layout/navbar-tabs/navbar-tabs.component';
import { usePage } from '@layout/use-page';
import { ShareCategoryComponent } from './share-category.component';

const titles = { Fotos: 'global.common.photos', Videos: 'global.common.videos' };

/** The header and tabs of a category, or of the club's photos and videos. */
@Component({
  selector: 'app-publication-category',
  imports: [NavbarTabsComponent, RouterOutlet, ShareCategoryComponent, TranslatePipe],
  template: `
    <header>
      <h1>{{ title | translate }}</h1>
      <app-share-category [name]="name" [slug]="category?.lastSlug" />
    </header>
    @if (tabs) {
      <app-navbar-tabs [navbar]="tabs" />
    }
    <router-outlet />
  `,
  styles: `
    header {
      display: none;
    }

    @media (min-width: 960px) {
      header {
        display: flex;
        align-items: center;
        justify-content: space-between;
        gap: var(--space-4);
        margin-bottom: var(--space-4);
      }
    }
  `,
})
export class PublicationCategoryComponent {
  private readonly router = inject(Router);
  private readonly globalVars = inject(GlobalVars);
  private readonly categoryService = inject(CategoryService);
  private readonly publicationsService = inject(PublicationsService);
  private readonly data = inject(ActivatedRoute).snapshot.data;

  /** The kind of media shown; set only on the club's media pages. */
  private readonly media: keyof typeof titles | undefined = this.data['type'];
  /**
   * Field initializers run in order, so the media has to be read before this. The field keeps its
   * category even after the services have dropped theirs.
   */
  protected readonly category = this.media ? null : this.publicationsService.getCategory();
  /**
   * The club's videos have a single page and so need no tabs.
   */
  protected readonly tabs = this.category ? 'navbarCategory' : this.media === 'Fotos' ? 'navbarPhotos' : null;
  /** The name passed to the share menu. */
  protected readonly name = this.media ?? this.category?.name ?? '';
  /**
   * A category's name also passes through the translate pipe, which returns a text without a
   * translation unchanged.
   */
  protected readonly title = this.media ? titles[this.media] : this.name;

  constructor() {
    // The next visit to a category fetches it again.
    if (this.media) this.forgetCategory();
    usePage({ title: this.title });
    inject(AppService).subscribe('changeLanguage', ({ language }) => this.followLanguage(language.id));
  }

  /** A category has a separate URL for each of its languages. */
  private followLanguage(language: string): void {
    // Finds nothing on the club's media pages or when the category lacks this language, and the
    // page then stays.
    const version = this.category?.allPublicationCategoryLanguage?.find(({ languageId }) => languageId === language);
    if (!version) return;
    this.forgetCategory();
    // The URL "/es/area/old/photos" splits into an empty string, "es", "area", "old" and "photos".
    // The area and the page are kept, and the new slug replaces "old".
    const [, , area, , ...page] = this.router.url.split('/');
    void this.globalVars.navigate([area, version.lastSlug, ...page]);
  }

  /**
   * Two services hold the category, so both are cleared together.
   */
  private forgetCategory(): void {
    this.categoryService.setCategory(null);
    this.publicationsService.setCategory(null);
  }
}
