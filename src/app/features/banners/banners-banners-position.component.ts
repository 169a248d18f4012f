/*
 * Shows the desk's banners and switches between the table and the ordering list with one signal.
 * The desk holds the data, while this component derives the toolbar, the settings and the row
 * source from it. Choosing another position only navigates; the changed route parameter then makes
 * the desk read that position.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { GlobalVars } from '@globals/globals.variable';
import { usePage } from '@layout/use-page';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { OrderToolbarComponent } from '@shared/ordering/order-toolbar.component';
import { OrderTreeComponent } from '@shared/ordering/order-tree.component';
import { CustomRenderImageItemComponent } from '@shared/zaldek-table/cells/custom-render-image-item.component';
import { TableButtonsComponent } from '@shared/zaldek-table/header/table-buttons.component';
import type { ButtonEvent } from '@shared/zaldek-table/header/table-buttons.component';
import { sourceOf } from '@shared/zaldek-table/source-of';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { BannerDesk } from './banner-desk.service';
import { commonButtons, tableSettings } from './banner-table-settings';

/** The banners of one position, as a table or as a list to be put in order. */
@Component({
  selector: 'app-banners-banners-position',
  imports: [
    AlertsComponent,
    CustomRenderImageItemComponent,
    LoadStateComponent,
    OrderToolbarComponent,
    OrderTreeComponent,
    TableButtonsComponent,
    ZaldekTableComponent,
  ],
  templateUrl: './banners-banners-position.component.html',
  styles: `
    app-alerts {
      margin-top: var(--space-3);
    }
  `,
  providers: [BannerDesk],
})
export class BannersBannersPositionComponent {
  protected readonly globalVars = inject(GlobalVars);
  /**
   * Provided by this component, so the desk is created and destroyed with it and reads the
   * parameters of this route.
   */
  protected readonly desk = inject(BannerDesk);

  /**
   * Computed from the position, so that the selector's default follows the route.
   */
  protected readonly toolbar = computed(() => ({ buttonsDesktop: commonButtons(this.desk.position()) }));
  protected readonly settings = computed(() => tableSettings(this.desk, this.toolbar().buttonsDesktop));
  protected readonly source = sourceOf(this.desk.rows);
  protected readonly isOrdering = signal(false);

  constructor() {
    usePage({ title: 'global.navigation.banners' });
  }

  /**
   * The selector sends an object with the chosen value, and plain buttons send their key. Every
   * key other than add switches to ordering, so a further button needs a branch before the last
   * one.
   */
  protected press(button: ButtonEvent): void {
    if (typeof button === 'object') void this.globalVars.navigate(['/admin/banners', button.event.value]);
    else if (button === 'add') void this.desk.addBanner();
    else this.isOrdering.set(true);
  }
}
