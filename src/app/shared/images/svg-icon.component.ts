/*
 * Fetches an icon's markup in the browser, sanitizes it and puts the resulting element inside the
 * host. A change of `iconUrl` loads anew, and the effect then swaps the content.
 */
import { isPlatformBrowser } from '@angular/common';
import { Component, effect, ElementRef, inject, input, PLATFORM_ID, resource } from '@angular/core';
import DOMPurify from 'dompurify';

/** Inlines an SVG file so that the page's styles apply to its shapes. */
@Component({
  selector: 'app-svg-icon',
  template: '',
  host: { 'aria-hidden': 'true' },
})
export class SvgIconComponent {
  private readonly isBrowser = isPlatformBrowser(inject(PLATFORM_ID));
  private readonly place = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly iconUrl = input.required<string>();

  private readonly icon = resource({
    // Undefined params keep the loader from running, so nothing is fetched during server
    // rendering.
    params: () => (this.isBrowser ? this.iconUrl() : undefined),
    loader: async ({ params: address, abortSignal }) => {
      const answer = await fetch(address, { signal: abortSignal });
      return answer.ok ? drawingOf(await answer.text()) : null;
    },
  });

  constructor() {
    effect(() => {
      // Reading `value()` of a failed resource throws, hence the check. While there is no icon,
      // the host is emptied.
      const icon = this.icon.hasValue() ? this.icon.value() : null;
      this.place.replaceChildren(...(icon ? [icon] : []));
    });
  }
}

function drawingOf(text: string): SVGElement | null {
  const clean = DOMPurify.sanitize(text, { USE_PROFILES: { svg: true, svgFilters: true }, RETURN_DOM_FRAGMENT: true });
  const icon = clean?.querySelector('svg') ?? null;
  icon?.classList.add('svg-icon', 'replaced-svg');
  const [width, height] = ['width', 'height'].map((side) => icon?.getAttribute(side));
  // A drawing of 24 by 16 without a viewBox gets `0 0 24 16`. Otherwise styles that resize it
  // would change only its frame and not scale the shapes.
  if (width && height && !icon?.hasAttribute('viewBox')) icon?.setAttribute('viewBox', `0 0 ${width} ${height}`);
  return icon;
}
