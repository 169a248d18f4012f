import { afterNextRender, Directive, ElementRef, inject, Injector } from '@angular/core';
import type { AfterViewInit } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatSelect } from '@angular/material/select';
import { TranslateService } from '@ngx-translate/core';
import { MatSelectSearchComponent } from 'ngx-mat-select-search';

/** Makes the search box of a list usable by ear and by keyboard. */
@Directive({ selector: '[appSelectSearch]', host: { '(input)': 'translateOnceShown()' } })
export class SelectSearchDirective implements AfterViewInit {
  private readonly search: HTMLElement = inject(ElementRef).nativeElement;
  private readonly translate = inject(TranslateService);
  private readonly injector = inject(Injector);

  constructor() {
    const select = inject(MatSelect);
    const search = inject(MatSelectSearchComponent);
    // In a list that takes several, the next name replaces the one before. Material moves the focus away with every choice.
    select.selectionChange.pipe(takeUntilDestroyed()).subscribe(() => {
      if (!select.multiple || !select.panelOpen) return;
      const box = search.searchSelectInput.nativeElement as HTMLInputElement;
      box.focus();
      box.select();
    });
  }

  /** The box lies in an option that cannot be chosen, and would be announced as disabled with it. */
  ngAfterViewInit(): void {
    this.search.closest('mat-option')?.removeAttribute('aria-disabled');
  }

  /** The library names the button that clears the search in English only. It is there only while the search holds a text. */
  protected translateOnceShown(): void {
    const write = () => {
      const button = this.search.querySelector('.mat-select-search-clear');
      button?.setAttribute('aria-label', this.translate.instant('global.button.clear'));
    };
    afterNextRender({ write }, { injector: this.injector });
  }
}
