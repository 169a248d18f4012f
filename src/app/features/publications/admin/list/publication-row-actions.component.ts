/*
 * Provides a row's action menu with the desk and the address of the publication's page. The row
 * comes in as an input and the address is derived from it, while the desk is injected from the
 * surrounding list. Clicks are kept from bubbling, so using the menu doesn't also count as a click
 * on the row.
 */
import { Component, computed, inject, input } from '@angular/core';
import { MatMenu, MatMenuItem } from '@angular/material/menu';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe } from '@ngx-translate/core';
import { GlobalVars } from '@globals/globals.variable';
import { addressOfPublication } from '../../publication';
import { RowMenuButtonComponent } from '@shared/zaldek-table/row-menu-button.component';
import { PublicationDesk } from './publication-desk.service';
import type { PublicationRow } from './publication-row';

/** The menu of a listed publication, and marks for what visitors do not see. */
@Component({
  selector: 'app-publication-row-actions',
  imports: [MatMenu, MatMenuItem, MatTooltip, RowMenuButtonComponent, TranslatePipe],
  templateUrl: './publication-row-actions.component.html',
  styleUrl: '../../../../shared/zaldek-table/row-actions.scss',
  host: { '(click)': '$event.stopPropagation()' },
})
export class PublicationRowActionsComponent {
  protected readonly desk = inject(PublicationDesk);
  private readonly globalVars = inject(GlobalVars);

  readonly rowData = input.required<PublicationRow>();

  /** The page in the publication's own language. */
  protected readonly address = computed(() => {
    // Follows the same rule as urlOf in PublicationDesk, so the two must change together: "EN" and
    // "/x" give "/en/x", and a row without a language code gets its prefix from GlobalVars. Being
    // computed, it is worked out again when the row changes.
    const page = addressOfPublication(this.rowData());
    const language = this.rowData().language_languageCode?.toLowerCase();
    return language ? `/${language}${page}` : this.globalVars.setLanguageInUrl(page);
  });
}
