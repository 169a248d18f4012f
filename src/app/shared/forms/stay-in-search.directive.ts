import { Directive, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatSelect } from '@angular/material/select';
import { MatSelectSearchComponent } from 'ngx-mat-select-search';

/**
 * Gives the focus back to the search of a list that takes several, so that the next name replaces the one before. Material
 * moves the focus away with every choice.
 */
@Directive({ selector: '[appStayInSearch]' })
export class StayInSearchDirective {
  constructor() {
    const select = inject(MatSelect);
    const search = inject(MatSelectSearchComponent);
    select.selectionChange.pipe(takeUntilDestroyed()).subscribe(() => {
      if (!select.multiple || !select.panelOpen) return;
      const box = search.searchSelectInput.nativeElement as HTMLInputElement;
      box.focus();
      box.select();
    });
  }
}
