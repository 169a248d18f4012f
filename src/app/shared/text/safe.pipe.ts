import { inject, Pipe } from '@angular/core';
import type { PipeTransform } from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';
import type { SafeHtml, SafeResourceUrl, SafeStyle, SafeUrl } from '@angular/platform-browser';
import { isSafeLink, withLanguage } from '@core/addresses';
import { ClubsService } from '@core/services/clubs.service';
import { cleanHtml } from './clean-html';

type Kind = 'html' | 'style' | 'url' | 'resourceUrl';

/**
 * Shows HTML written by people, or opens a URL in a frame. Angular's own cleaning would remove a text's styles and
 * videos, but leave classes with which it could cover the page.
 */
@Pipe({ name: 'safe' })
export class SafePipe implements PipeTransform {
  private readonly clubsService = inject(ClubsService);
  private readonly sanitizer = inject(DomSanitizer);

  transform(value: string | null | undefined, kind: Kind = 'html'): SafeHtml | SafeStyle | SafeUrl | SafeResourceUrl {
    const text = value ?? '';
    switch (kind) {
      case 'html':
        return this.sanitizer.bypassSecurityTrustHtml(this.completeLinks(cleanHtml(text)));
      case 'style':
        return this.sanitizer.bypassSecurityTrustStyle(text);
      case 'url':
        return this.sanitizer.bypassSecurityTrustUrl(isSafeLink(text) ? text : '');
      case 'resourceUrl':
        return this.sanitizer.bypassSecurityTrustResourceUrl(mayBeFramed(text) ? text : 'about:blank');
      default:
        throw new Error(`Invalid safe type specified: ${kind}`);
    }
  }

  /** People link to "/games". Without the language, the server would take "games" for one and lead to the home. */
  private completeLinks(html: string): string {
    return html.replace(pageLink, (link, start: string, path: string) => {
      const codes = this.clubsService.getActiveLanguageCodes();
      const hasLanguage = codes.includes(path.split(/[/?#]/)[1]);
      return hasLanguage ? link : start + withLanguage(path, this.clubsService.getLanguageInUseCode(), codes);
    });
  }
}

/** A link to a page of this site. Files have an extension. */
const pageLink = /(<a [^>]*?\bhref=")(\/(?!\/)(?![^"?#]*\.\w+["?#])[^"]*)/g;

/** Allows only http(s) URLs and paths, not "data:" or "javascript:". Browsers block insecure frames themselves. */
const mayBeFramed = (address: string) => /^(https?:\/)?\//i.test(address.trim());
