/*
 * Shows purchase lines as a table whose columns and actions depend on `kind`. `rowOf` turns each
 * line into display texts but keeps the line itself, which the actions hand to `ValidationMoney`
 * for editing or dropping. Grouped rows open a panel that shows this same table again with kind
 * 'merged'. That one has no panel of its own, so the nesting ends there, and the mutual reference
 * between the two classes is why `forwardRef` is needed.
 */
import { Component, computed, forwardRef, inject, input } from '@angular/core';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { percentText } from '@core/money';
import { ClubsService } from '@core/services/clubs.service';
import { AccountingLabelCell } from '@features/accounting/shared/accounting-label-cell.component';
import { LabelPipe } from '@shared/text/label.pipe';
import { menuColumn } from '@shared/zaldek-table/cells/row-menu.component';
import type { TableConfigPrototype } from '@shared/zaldek-table/table-settings';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { lacksRegistration, lacksSection } from './purchase-lines';
import type { PurchaseLine } from './purchase-lines';
import { ValidationMoney } from './validation-money';

/** A line with the texts of its columns. */
type LineRow = ReturnType<typeof rowOf>;

/**
 * `purchaseId` changes its meaning here: in the line it is an id, in the row the title of the
 * registration with that id. It stays undefined for a line without `inscriptions`, which is any
 * line that is not grouped. A line without a tax has undefined `taxes`, while a tax of 21 percent
 * shows its title with the percentage in brackets, written for the locale.
 */
function rowOf(line: PurchaseLine, texts: TranslateService, locale: string) {
  const { id, concept, price, amount, dues, total, method, tax, purchaseId, inscriptions } = line;
  return {
    ...{ id, line, concept, price, amount, dues, total, method },
    section: line.section?.name,
    purchaseId: purchaseId && inscriptions?.find((entry) => entry.purchaseId === purchaseId)?.title,
    team: line.team?.name,
    category: line.category?.name,
    type: String(texts.instant(line.recurrence ? 'module.store.recurrent' : 'module.store.punctual')),
    taxes: tax && `${tax.title} (${percentText(tax.percent, locale)})`,
    lacksSection: lacksSection(line),
    lacksRegistration: lacksRegistration(line),
  };
}

/** The section or the registration of a line, or a warning if a line that is charged still needs it. */
@Component({
  selector: 'app-purchase-line-choice-cell',
  imports: [MatTooltip, TranslatePipe],
  template: `
    @if (warning(); as warning) {
      <i
        class="fas fa-triangle-exclamation"
        role="img"
        [matTooltip]="warning | translate"
        [attr.aria-label]="warning | translate"
      ></i>
    } @else if (!chosen()) {
      -
    } @else if (rowData().price) {
      {{ chosen() }}
    }
  `,
})
class PurchaseLineChoiceCellComponent {
  /**
   * The price in the row also decides what is drawn: a chosen name is left blank on a line that
   * costs nothing, while a line with nothing chosen shows a dash.
   */
  readonly rowData = input.required<LineRow>();
  readonly header = input.required<{ title?: string }>();

  /**
   * One cell class serves two columns and tells them apart by the header's title. The title
   * 'section' in the table settings must therefore stay equal to this text, or the section column
   * would show registrations.
   */
  private readonly isSection = computed(() => this.header().title === 'section');
  protected readonly chosen = computed(() => (this.isSection() ? this.rowData().section : this.rowData().purchaseId));
  /**
   * Gives false instead of a key when nothing is lacking, and the template then goes on to the
   * chosen name. Both flags need a price, so a line that was dropped does not ask for a section or
   * registration any more.
   */
  protected readonly warning = computed(() =>
    this.isSection()
      ? this.rowData().lacksSection && 'module.registrations.must_select_section'
      : this.rowData().lacksRegistration && 'module.registrations.must_select_inscription',
  );
}

/** The details of a grouped line, and the lines that it merges. */
@Component({
  selector: 'app-transactions-group-expansion-panel',
  imports: [forwardRef(() => PurchaseTableComponent), LabelPipe, TranslatePipe],
  template: `
    <dl class="facts">
      @for (fact of facts(); track fact.label) {
        <div>
          <dt>{{ fact.label | translate | label }}&ngsp;</dt>
          <dd>{{ fact.value || '-' }}</dd>
        </div>
      }
    </dl>
    <h3>{{ 'module.accounting.associated_transactions' | translate }}</h3>
    <app-purchase-table kind="merged" [lines]="rowData().line.associatedTransactions ?? []" />
  `,
  styleUrl: '../../../requests/request-part.scss',
})
class TransactionsGroupExpansionPanelComponent {
  /**
   * Takes the same row as the cells do, since the merged lines are reached through `line`.
   */
  readonly rowData = input.required<LineRow>();

  /**
   * The template tracks the facts by their labels, so two facts must not share one. The
   * description is read from the line because the row does not carry it.
   */
  protected readonly facts = computed(() => {
    const row = this.rowData();
    return [
      { label: 'module.accounting.concept', value: row.concept },
      { label: 'global.placeholder.description', value: row.line.description },
      { label: 'global.placeholder.section', value: row.section },
      { label: 'global.title.inscription', value: row.purchaseId },
      { label: 'global.placeholder.team', value: row.team },
      { label: 'global.placeholder.category', value: row.category },
    ];
  });
}

/** Lists purchase lines: a registration's own, the grouped ones, or those merged into one grouped line. */
@Component({
  selector: 'app-purchase-table',
  imports: [ZaldekTableComponent],
  template: `<app-zaldek-table
    [settings]="settings()"
    [source]="rows()"
    (onRowClicked)="kind() === 'own' && money.edit($event.line)"
  />`,
})
export class PurchaseTableComponent {
  private readonly locale = inject(ClubsService).getLocale();
  private readonly translateService = inject(TranslateService);
  /**
   * Protected rather than private because the template calls `edit` on it when a row is clicked.
   */
  protected readonly money = inject(ValidationMoney);

  readonly lines = input.required<readonly PurchaseLine[]>();
  /**
   * Only 'own' rows open the editor on a click. Grouped rows are edited through their menu, and
   * merged ones have neither menu nor click, since they are changed through the line that holds
   * them.
   */
  readonly kind = input<'own' | 'grouped' | 'merged'>('own');
  readonly hasSections = input(true);

  private readonly hasTeams = computed(() => this.lines().some(({ team }) => team));
  private readonly hasCategories = computed(() => this.lines().some(({ category }) => category));
  /**
   * One-off lines have no `dues`, so the column appears as soon as one line in the table is
   * recurrent.
   */
  private readonly hasDues = computed(() => this.lines().some(({ dues }) => dues));
  protected readonly rows = computed(() => this.lines().map((line) => rowOf(line, this.translateService, this.locale)));
  /**
   * Computed again when the kind, the lines or `hasSections` change, because columns are hidden by
   * what the current lines contain.
   */
  protected readonly settings = computed((): TableConfigPrototype<LineRow> => {
    const kind = this.kind();
    // Shared by the section and registration columns. Without `as const` the type would widen to
    // string and no longer fit the column's type.
    const choice = { type: 'custom', renderComponent: PurchaseLineChoiceCellComponent } as const;
    const actions = menuColumn<LineRow>(({ line }) => [
      { text: 'global.button.edit', icon: 'fas fa-pen', run: () => this.money.edit(line) },
      { text: 'module.registrations.dont_charge', icon: 'fas fa-trash', run: () => this.money.remove(line) },
    ]);
    // The two row classes exclude each other: `lacksSection` needs a price, and 'disabled' is for
    // a price of 0. A missing registration marks only its cell, not the row.
    return {
      title: 'TransactionsValidate',
      noDataMessage: 'no_transactions_found',
      showTotalResults: false,
      showFilters: false,
      rowClickEvent: kind !== 'merged',
      ...(kind === 'grouped' && {
        expansionPanel: { showExpansion: true, renderComponent: TransactionsGroupExpansionPanelComponent },
      }),
      conditionalDataClass: [
        { columnName: 'lacksSection', operator: '==', value: true, trueClass: 'warning' },
        { columnName: 'price', operator: '==', value: 0, trueClass: 'disabled' },
      ],
      columns: {
        ...(kind !== 'merged' && { actions }),
        concept: { title: 'concept', type: 'text', class: 'short-name' },
        section: { ...choice, title: 'section', role: 'line', hidden: !this.hasSections() },
        ...(kind === 'grouped' && { purchaseId: { ...choice, title: 'inscription', role: 'line' } }),
        team: { title: 'team', type: 'text', hidden: !this.hasTeams() },
        category: { title: 'category', type: 'text', hidden: !this.hasCategories() },
        type: { title: 'type', type: 'text', role: 'line' },
        price: { title: 'price', type: 'money' },
        taxes: { title: 'taxes', type: 'text' },
        amount: { title: 'amount', type: 'money' },
        dues: { title: 'dues', type: 'number', hidden: !this.hasDues() },
        total: { title: 'total', type: 'money', role: 'key' },
        method: { title: 'paymentMethod', type: 'custom', role: 'line', renderComponent: AccountingLabelCell },
      },
    };
  });
}
