/*
 * Draws a switch for each row of `modules`, and for `publications` also checkboxes for its
 * `config`. A click only puts a changed copy of the row into the two-way model, so the state
 * belongs to the parent. The descriptions are translated HTML that may contain links, and the
 * listener on the host hands clicks on those to the application's own navigation.
 */
import { Component, inject, model } from '@angular/core';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { GlobalVars } from '@globals/globals.variable';
import type { ClubModuleRow } from './general-settings';

/** The switches of the club's modules. The page saves them. */
@Component({
  selector: 'app-club-modules',
  imports: [MatCheckbox, MatSlideToggle, TranslatePipe],
  template: `
    <section>
      @for (row of modules(); track row.column) {
        @let isActive = row.status === 'active';
        <div class="switch">
          <mat-slide-toggle [checked]="isActive" (change)="changeValueState(row)">
            {{ 'module.club_settings.modules.' + row.column | translate }}
          </mat-slide-toggle>
          <p class="note" [innerHTML]="'module.club_settings.description_' + row.column | translate: addresses"></p>
          @if (row.column === 'publications') {
            <div>
              @for (option of publicationOptions; track option.flag) {
                <mat-checkbox
                  [disabled]="!isActive"
                  [checked]="isActive && !!row.config?.[option.flag]"
                  (change)="changeValueConfig(row, option.flag)"
                >
                  {{ option.label | translate }}
                </mat-checkbox>
              }
            </div>
          }
        </div>
      }
    </section>
  `,
  styleUrl: '../../settings-page.scss',
  styles: `
    section {
      column-gap: var(--space-5);
      grid-template-columns: repeat(auto-fill, minmax(min(100%, 340px), 1fr));
    }
  `,
  host: { '(click)': 'clicked($event)' },
})
export class ClubModulesComponent {
  private readonly globalVars = inject(GlobalVars);

  readonly modules = model.required<ClubModuleRow[]>();

  /**
   * Parameters for the translated descriptions, whose links can use them as addresses.
   */
  protected readonly addresses = {
    calendarConfig: this.globalVars.setLanguageInUrl('/admin/calendar/config'),
    accountingConfig: this.globalVars.setLanguageInUrl('/admin/accounting/config'),
    competitionConfig: this.globalVars.setLanguageInUrl('/admin/competitions/config'),
    injuriesConfig: this.globalVars.setLanguageInUrl('/admin/injuries/config'),
  };
  /**
   * Each `flag` is the key in the row's `config` under which the tick is kept.
   */
  protected readonly publicationOptions = [
    { flag: 'prev', label: 'module.club_settings.previews' },
    { flag: 'post', label: 'module.club_settings.chronics' },
  ];

  /**
   * Goes by the row and not by the switch event: `active` becomes `blocked`, and any other status
   * becomes `active`.
   */
  protected changeValueState(row: ClubModuleRow): void {
    this.change(row, { status: row.status === 'active' ? 'blocked' : 'active' });
  }

  /**
   * A missing config or flag counts as off, so the first click on `prev` turns an absent config
   * into `{ prev: true }`. The other flags are copied along, as `config` is replaced as a whole.
   */
  protected changeValueConfig(row: ClubModuleRow, flag: string): void {
    this.change(row, { config: { ...row.config, [flag]: !row.config?.[flag] } });
  }

  /** The links are part of the translated descriptions, so they would otherwise load the application again. */
  protected clicked(event: MouseEvent): void {
    // The click may land on an element inside a link, hence `closest`. Clicks on switches and
    // checkboxes find no link and go on as usual.
    const address = (event.target as Element).closest('a')?.getAttribute('href');
    // With one of these keys the browser opens a tab or window of its own, so the click is left to
    // it.
    if (!address || event.ctrlKey || event.metaKey || event.shiftKey) return;
    event.preventDefault();
    void this.globalVars.navigate(address);
  }

  /**
   * `column` identifies a row. The list and the changed row are copied because a signal notifies
   * only when it gets another reference.
   */
  private change({ column }: ClubModuleRow, changes: Partial<ClubModuleRow>): void {
    this.modules.update((rows) => rows.map((row) => (row.column === column ? { ...row, ...changes } : row)));
  }
}
