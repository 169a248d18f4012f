import { afterNextRender, Directive, ElementRef, inject, Injector } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';

/** Translates the name of the button that clears the search of a list, which the library writes in English only. */
@Directive({ selector: '[appTranslatedClear]', host: { '(input)': 'translateOnceShown()' } })
export class TranslatedClearDirective {
  private readonly search: HTMLElement = inject(ElementRef).nativeElement;
  private readonly translate = inject(TranslateService);
  private readonly injector = inject(Injector);

  /** The button is there only while the search holds a text. */
  protected translateOnceShown(): void {
    const write = () => {
      const button = this.search.querySelector('.mat-select-search-clear');
      button?.setAttribute('aria-label', this.translate.instant('global.button.clear'));
    };
    afterNextRender({ write }, { injector: this.injector });
  }
}
