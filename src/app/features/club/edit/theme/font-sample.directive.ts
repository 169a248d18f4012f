import { afterNextRender, DestroyRef, Directive, DOCUMENT, ElementRef, inject, input, signal } from '@angular/core';
import { appConfig } from '../../../../../assets/config/appConfig';

const sheetId = 'theme_font_samples';

/** Shows its text in one of the club fonts. A font is only fetched once its sample has scrolled into view. */
@Directive({
  selector: '[appFontSample]',
  host: { '[style.font-family]': 'isSeen() ? "font-sample-" + appFontSample() + ", var(--font-general)" : null' },
})
export class FontSampleDirective {
  private readonly document = inject(DOCUMENT);

  /** The font's number. */
  readonly appFontSample = input.required<number>();

  protected readonly isSeen = signal(false);

  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const destroyRef = inject(DestroyRef);
    afterNextRender(() => {
      const observer = new IntersectionObserver((entries) => {
        if (entries.some(({ isIntersecting }) => isIntersecting)) this.show();
      });
      observer.observe(element);
      destroyRef.onDestroy(() => observer.disconnect());
    });
  }

  private show(): void {
    this.isSeen.set(true);
    if (this.document.getElementById(sheetId)) return;
    const href = `assets/css/zaldek_theme_font_samples.css?v=${appConfig.APP_VERSION}`;
    this.document.head.append(
      Object.assign(this.document.createElement('link'), { id: sheetId, rel: 'stylesheet', href }),
    );
  }
}
