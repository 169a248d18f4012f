import { DOCUMENT, inject, Injectable } from '@angular/core';
import { Title } from '@angular/platform-browser';
import { environment } from '@environments/environment';
import { ClubsService } from './clubs.service';
import { LinkService } from './link.service';
import { PageAddress } from './page-address.service';

export interface PageMeta {
  /** Empty for the home page, which takes the club's own texts. */
  title: string;
  description: string;
  image: string;
  /** Address within the site, beginning with "/". */
  url: string;
}

/** The title and the tags that search engines and social networks read. */
@Injectable({ providedIn: 'root' })
export class SeoNamesService {
  private readonly clubsService = inject(ClubsService);
  private readonly linkService = inject(LinkService);
  private readonly pageAddress = inject(PageAddress);
  private readonly title = inject(Title);
  private readonly document = inject(DOCUMENT);
  private tags?: Map<string | null, Element>;

  /** Counts the pages written, so that the root screen knows whether the page now open has named itself. */
  written = 0;

  /** For pages that neither search engines nor social networks see. */
  setTitle(title: string): void {
    this.written++;
    this.title.setTitle(title);
  }

  /** False, and nothing written, while no club is loaded. */
  setMeta(page: PageMeta): boolean {
    const club = this.clubsService.getClubData();
    if (!club) return false;
    this.written++;
    const seo = club.clubSeo ?? {};
    const clubName = this.clubsService.getClubPublicName();
    const suffix = (seo.separator ? ` ${seo.separator} ` : ' - ') + (seo.pageEnd || clubName);
    const title = (page.title || seo.titleHome || `Inicio | ${clubName}`) + suffix;
    const description =
      (page.title ? page.description || page.title : seo.descriptionHome || `Página oficial de ${clubName}`) + suffix;
    const address = this.getOrigin() + page.url;

    if (environment.production && seo.index) this.setTag('name', 'robots', 'index,follow');
    this.title.setTitle(title);
    this.setTag('name', 'title', title);
    this.setTag('name', 'description', description);
    const properties = {
      'twitter:card': 'summary',
      'og:title': title,
      'og:description': description,
      'og:image': page.image,
      'og:image:type': 'image/jpeg',
      'og:image:secure_url': page.image,
      'og:url': address,
    };
    for (const [property, content] of Object.entries(properties)) this.setTag('property', property, content);
    this.linkService.addTag(address);
    return true;
  }

  getOrigin(): string {
    return this.pageAddress.origin;
  }

  /** Angular's `Meta` searches the whole page for every tag, which is slow on the rendering server. */
  setTag(attribute: 'name' | 'property', key: string, content: string): void {
    this.tags ??= new Map(
      Array.from(this.document.head.children, (tag) => [tag.getAttribute('property') ?? tag.getAttribute('name'), tag]),
    );
    let tag = this.tags.get(key);
    if (!tag) {
      tag = this.document.head.appendChild(this.document.createElement('meta'));
      tag.setAttribute(attribute, key);
      this.tags.set(key, tag);
    }
    tag.setAttribute('content', content);
  }
}
