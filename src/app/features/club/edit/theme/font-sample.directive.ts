import { Directive, DOCUMENT, inject, input, signal } from '@angular/core';
import { whenInView } from '@shared/in-view';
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
    whenInView(() => this.show());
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
