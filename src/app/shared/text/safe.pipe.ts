import { isPlatformBrowser } from '@angular/common';
import { inject, Pipe, PLATFORM_ID } from '@angular/core';
import type { PipeTransform } from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';
import type { SafeHtml, SafeResourceUrl, SafeStyle, SafeUrl } from '@angular/platform-browser';
import DOMPurify from 'dompurify';
import { isSafeLink } from '@core/addresses';

type Kind = 'html' | 'style' | 'url' | 'resourceUrl';

/**
 * Trusts markup with styles and frames, or a frame's URL, which Angular's sanitiser would reject. Anything that could
 * run scripts is removed first.
 */
@Pipe({ name: 'safe' })
export class SafePipe implements PipeTransform {
  private readonly sanitizer = inject(DomSanitizer);
  private readonly isBrowser = isPlatformBrowser(inject(PLATFORM_ID));

  transform(value: string | null | undefined, kind: Kind = 'html'): SafeHtml | SafeStyle | SafeUrl | SafeResourceUrl {
    const text = value ?? '';
    switch (kind) {
      case 'html':
        // The rendering server has no document for `cleanHtml`, so Angular's sanitizer is used there.
        return this.isBrowser ? this.sanitizer.bypassSecurityTrustHtml(cleanHtml(text)) : text;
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
}

/** Allows only http(s) URLs and paths, not "data:" or "javascript:". Browsers block insecure frames themselves. */
const mayBeFramed = (address: string) => /^(https?:\/)?\//i.test(address.trim());

function cleanHtml(html: string): string {
  const clean = DOMPurify.sanitize(html, {
    ADD_TAGS: ['iframe'],
    ADD_ATTR: ['allow', 'allowfullscreen', 'frameborder', 'target'],
    FORBID_TAGS: ['form'],
  });
  const page = new DOMParser().parseFromString(clean, 'text/html').body;
  for (const frame of page.querySelectorAll('iframe')) {
    if (!mayBeFramed(frame.getAttribute('src') ?? '')) frame.remove();
  }
  return page.innerHTML;
}
