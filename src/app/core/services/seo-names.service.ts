import { DOCUMENT, effect, inject, Injectable, signal, untracked } from '@angular/core';
import { Title } from '@angular/platform-browser';
import { TranslateService } from '@ngx-translate/core';
import { environment } from '@environments/environment';
import { isIndexed } from '../records/clubs';
import { ClubsService } from './clubs.service';
import { LinkService } from './link.service';
import { PageAddress } from './page-address.service';

/** A function is called again when the language changes. */
type PageText = string | (() => string);

export interface PageMeta {
  /** Empty for the home page, which takes the club's own texts. */
  title: PageText;
  description: PageText;
  image: string;
  /** The path within the site, starting with "/". */
  url: string;
  /** Search engines forget the page. */
  isPrivate?: boolean;
}

/** The keys that name the media pages of a team, a game or a category, in the title and in the description. */
export const mediaSubjects: Record<string, string[]> = {
  photos: ['global.common.photos'],
  videos: ['global.common.videos'],
  album: ['global.title.photo_albums', 'global.common.album'],
};

/** The title and the tags that search engines and social networks read. */
@Injectable({ providedIn: 'root' })
export class SeoNamesService {
  private readonly clubsService = inject(ClubsService);
  private readonly linkService = inject(LinkService);
  private readonly pageAddress = inject(PageAddress);
  private readonly title = inject(Title);
  private readonly document = inject(DOCUMENT);
  private tags?: Map<string | null, Element>;
  private readonly translate = inject(TranslateService);
  private last?: { page: PageMeta; title: string };

  /** Counts the title updates, which tells whether the current page has set its own. */
  readonly written = signal(0);
  /** Counts the updates of the page's address in the same way. */
  addressed = 0;

  constructor() {
    const renew = () => {
      if (this.last?.title === this.title.getTitle()) this.writeTexts(this.last.page);
    };
    // A page may name itself before the catalogue of its language has arrived, or the club's new settings.
    this.translate.onLangChange.subscribe(renew);
    effect(() => {
      if (this.clubsService.getClubData()) untracked(renew);
    });
  }

  text(key: string, params?: object): string {
    return this.translate.instant(key, params);
  }

  /** Joins a subject and its owner: "Fotos de Cadete". */
  subjectOf(subject: string, name: string): string {
    return this.text('global.title.of', { subject, name });
  }

  /** The title and description of a page about one thing: "Fotos Cadete" and "Fotos de Cadete". */
  textsAbout(name: string, [titleKey, descriptionKey = titleKey]: string[], owner = name) {
    return {
      title: () => `${this.text(titleKey)} ${name}`,
      description: () => this.subjectOf(this.text(descriptionKey), owner),
    };
  }

  /** Sets only the title, for pages that search engines and social networks do not see. */
  setTitle(title: string): void {
    this.countTitle();
    this.title.setTitle(title);
  }

  /** Returns false and writes nothing while no club is loaded. */
  setMeta(page: PageMeta): boolean {
    const club = this.clubsService.getClubData();
    if (!club) return false;
    this.countTitle();

    if (page.isPrivate || !isIndexed(club.clubSeo)) this.setTag('name', 'robots', 'noindex');
    else if (environment.production && club.clubSeo?.index) this.setTag('name', 'robots', 'index,follow');
    this.writeTexts(page);
    const properties = {
      'twitter:card': 'summary',
      'og:image': page.image,
      'og:image:type': 'image/jpeg',
      'og:image:secure_url': page.image,
    };
    for (const [property, content] of Object.entries(properties)) this.setTag('property', property, content);
    this.setAddress(page.url);
    return true;
  }

  /** Names the address under which search engines and social networks know the page. */
  setAddress(path: string): void {
    this.addressed++;
    const address = this.getOrigin() + path;
    this.setTag('property', 'og:url', address);
    this.linkService.addTag(address);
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

  private countTitle(): void {
    this.written.update((count) => count + 1);
  }

  private writeTexts(page: PageMeta): void {
    const seo = this.clubsService.getClubData()?.clubSeo;
    const name = this.clubsService.getClubPublicName();
    const suffix = (seo?.separator ? ` ${seo.separator} ` : ' - ') + (seo?.pageEnd || name);
    const [own, about] = [page.title, page.description].map((text) => (typeof text === 'function' ? text() : text));
    const title = (own || seo?.titleHome || `${this.text('global.title.home')} | ${name}`) + suffix;
    const description =
      (own ? about || own : seo?.descriptionHome || this.text('global.title.official_page', { name })) + suffix;

    this.title.setTitle(title);
    this.setTag('name', 'title', title);
    this.setTag('name', 'description', description);
    this.setTag('property', 'og:title', title);
    this.setTag('property', 'og:description', description);
    this.last = { page, title: this.title.getTitle() };
  }
}
