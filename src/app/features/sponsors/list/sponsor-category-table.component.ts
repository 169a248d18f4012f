/*
 * Shows one category as a heading with a menu, above a table of its sponsors. The rows, marks and
 * menu entries are computed from the category given as input, so a new record from the parent
 * refreshes them. No data are changed here: the actions call the shared desk or link to an editor.
 * One rule decides whether a sponsor may be removed, both in the menu of its row and for a
 * selection of rows.
 */
import { Component, computed, inject, input } from '@angular/core';
import type { Sponsor, SponsorCategory } from '@core/records';
import { menuColumn, RowMenuComponent } from '@shared/zaldek-table/cells/row-menu.component';
import { selectionActions, visibilityRules } from '@shared/zaldek-table/selection-actions';
import { sourceOf } from '@shared/zaldek-table/source-of';
import type { TableConfigPrototype } from '@shared/zaldek-table/table-settings';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { injectSponsorTexts } from '../sponsor-texts';
import { SponsorDesk } from './sponsor-desk.service';

const hiddenMark = { text: 'global.table.hidden_row', icon: 'fas fa-eye-slash' };
/**
 * The entry names what a click will do and not the present state, so a visible record offers to
 * hide.
 */
const toggleOf = (isVisible: boolean) =>
  isVisible
    ? { text: 'global.common.hide', icon: 'fas fa-eye-slash' }
    : { text: 'global.common.show', icon: 'fas fa-eye' };
const edit = { text: 'global.common.edit', icon: 'fas fa-pen' };
const remove = { text: 'global.common.remove', icon: 'far fa-trash-can', danger: true };

const { show, hide } = visibilityRules(({ visibility }: Sponsor) => visibility);
/**
 * Null allows the removal; otherwise the result is the text key of the reason against it.
 */
const removalRefusal = ({ deleteable }: Sponsor) => (deleteable ? null : 'module.sponsors.protected');

/** One category: its name and menu, and the table of its sponsors. */
@Component({
  selector: 'app-sponsor-category-table',
  imports: [RowMenuComponent, ZaldekTableComponent],
  template: `
    <header>
      <app-row-menu [of]="category().name" [actions]="actions()" [marks]="marks()" />
      <h2>{{ category().name }}</h2>
    </header>
    <app-zaldek-table
      #table
      [settings]="settings"
      [source]="source"
      (onSelectAllActionClicked)="table.clearAfter(desk.runOnSelected($event))"
    />
  `,
  styles: `
    :host {
      display: block;
      margin-top: var(--space-5);
    }

    header {
      display: flex;
      align-items: center;
      gap: var(--space-2);
    }

    h2 {
      font-size: var(--text-l);
    }
  `,
  host: { role: 'region', '[attr.aria-label]': 'category().name' },
})
export class SponsorCategoryTableComponent {
  /**
   * The list component provides the desk, so the tables on the page act on the same state.
   */
  protected readonly desk = inject(SponsorDesk);
  private readonly texts = injectSponsorTexts();

  readonly category = input.required<SponsorCategory>();

  /**
   * Hiding or showing the category copies its record but keeps the `children` array, so this
   * computed value stays the same and the table sees no change of rows.
   */
  protected readonly source = sourceOf(computed(() => this.category().children));
  /**
   * A visible category gives a list with false in it, which stands for no mark.
   */
  protected readonly marks = computed(() => [!this.category().visibility && hiddenMark]);
  protected readonly actions = computed(() => {
    // The entry for removal is there only if the category has no sponsors; the desk tests this
    // again before it asks.
    const { id, visibility, children } = this.category();
    return [
      { ...toggleOf(visibility), run: () => this.desk.setCategoryVisible(id, !visibility) },
      { ...edit, link: ['/admin/sponsor/category/edit', id] },
      !children.length && { ...remove, run: () => this.desk.removeCategory(this.category()) },
    ];
  });

  /**
   * Built once for each table. What depends on a row is a function that gets the sponsor, so it
   * reads the state of that row and not one captured here. A protected sponsor keeps its entry for
   * removal, disabled and with the reason as a hint, whereas the menu of a category leaves the
   * entry out.
   */
  protected readonly settings: TableConfigPrototype<Sponsor> = {
    title: this.texts.rows,
    noDataMessage: this.texts.notFound,
    paginator: { size: 20, paginatorType: 'vertical', verticalButton: false },
    showTotalResults: true,
    showFilters: false,
    buttonsDesktop: [{ type: 'filter' }],
    multipleSelect: {
      sections: [{ actions: selectionActions({ show, hide, remove: removalRefusal }) }],
    },
    columns: {
      actions: menuColumn<Sponsor>(
        (sponsor) => [
          { ...toggleOf(sponsor.visibility), run: () => this.desk.setVisible(sponsor.id, !sponsor.visibility) },
          { ...edit, link: ['/admin/sponsor/edit', sponsor.id] },
          removalRefusal(sponsor)
            ? { ...remove, danger: false, disabled: true, hint: removalRefusal(sponsor)! }
            : { ...remove, run: () => this.desk.remove(sponsor) },
        ],
        ({ visibility }) => [!visibility && hiddenMark],
      ),
      name: { title: 'name', sort: true, filter: true },
      url: { title: 'link', class: 'long-text', sort: true, filter: true },
    },
  };
}
