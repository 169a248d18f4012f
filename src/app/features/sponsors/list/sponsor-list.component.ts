/*
 * The page of the sponsors, which switches from its tables to a tree for ordering. It provides the
 * desk, so the page and the components inside it share one state that lasts as long as the page.
 * Buttons of the toolbar reach `press` as keys: one starts the ordering, and the other strings
 * lead to an editor. When an editor has led back here with a `saved` query, the page reports the
 * save after it has rendered.
 */
import { Location } from '@angular/common';
import { afterNextRender, Component, computed, inject, Injector, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { GlobalVars } from '@globals/globals.variable';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { showSuccess } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { orderButton, OrderToolbarComponent } from '@shared/ordering/order-toolbar.component';
import { TableButtonsComponent } from '@shared/zaldek-table/header/table-buttons.component';
import type { ButtonEvent } from '@shared/zaldek-table/header/table-buttons.component';
import type { TableButton } from '@shared/zaldek-table/table-settings';
import { injectSponsorTexts, sponsorsList } from '../sponsor-texts';
import { SponsorCategoryTableComponent } from './sponsor-category-table.component';
import { SponsorDesk } from './sponsor-desk.service';
import { SponsorOrderComponent } from './sponsor-order.component';

/** The sponsors by category, as tables or as a tree to be put in order. */
@Component({
  selector: 'app-sponsor-list',
  imports: [
    AlertsComponent,
    LoadStateComponent,
    OrderToolbarComponent,
    SponsorCategoryTableComponent,
    SponsorOrderComponent,
    TableButtonsComponent,
  ],
  templateUrl: './sponsor-list.component.html',
  styles: `
    app-alerts {
      margin-top: var(--space-3);
    }
  `,
  providers: [SponsorDesk],
})
export default class SponsorListComponent {
  private readonly injector = inject(Injector);
  private readonly location = inject(Location);
  protected readonly globalVars = inject(GlobalVars);
  protected readonly desk = inject(SponsorDesk);
  protected readonly texts = injectSponsorTexts();

  protected readonly isOrdering = signal(false);
  protected readonly toolbar = computed(() => {
    // A `broadcastKey` is the end of an editor's path: `category/add` leads to
    // `/admin/sponsor/category/add`.
    const buttons: TableButton[] = [
      { type: 'custom', icon: 'fas fa-tag', text: 'module.sponsors.add_category', broadcastKey: 'category/add' },
      { type: 'primary', icon: 'fas fa-plus', text: this.texts.add, broadcastKey: 'add' },
    ];
    // Ordering is offered only if there are categories and it has not been started yet.
    return { buttonsDesktop: this.isOrdering() || !this.desk.tree().length ? buttons : [orderButton, ...buttons] };
  });

  constructor() {
    const saved = inject(ActivatedRoute).snapshot.queryParamMap.get('saved');
    if (saved) afterNextRender(() => this.confirmSaved(saved));
  }

  protected press(button: ButtonEvent): void {
    // This key has to be tested first, or it would be taken for a path. Events that are not
    // strings do nothing here.
    if (button === 'order') this.isOrdering.set(true);
    else if (typeof button === 'string') void this.globalVars.navigate(`/admin/sponsor/${button}`);
  }

  /** The query is dropped, or a reload would report the save again. */
  private confirmSaved(saved: string): void {
    const messages = new Map([
      ['sponsor', this.texts.saved],
      ['category', 'module.sponsors.category_saved'],
      ['federation', 'module.sponsors.federation_saved'],
    ]);
    // An unknown value brings no message, but the query is dropped all the same.
    if (messages.has(saved)) showSuccess(this.injector, messages.get(saved));
    // This changes the address without a navigation or a new history entry. The present state is
    // passed on because it would otherwise be replaced by null.
    this.location.replaceState(this.globalVars.setLanguageInUrl(sponsorsList), '', this.location.getState());
  }
}
