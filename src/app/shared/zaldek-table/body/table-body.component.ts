import { Component, computed, effect, ElementRef, inject, input, output, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { CustomTableRowComponent } from '../cells/custom-table-row.component';
import { longestText, opensPanels } from '../columns';
import type { ShownColumn } from '../columns';
import type { RowSelection } from '../row-selection';
import { identityOf } from '../table-data-source';
import type { TableDataSource } from '../table-data-source';
import { valueOf } from '../table-settings';
import type { TableConfigPrototype } from '../table-settings';
import { RowWindow } from './row-window';
import { TableRowComponent } from './table-row.component';

export interface CellClick<Row> {
  cell: unknown;
  row: Row;
}

/** The rows of a table, each with the panel that a click opens below it. */
@Component({
  selector: 'tbody[appTableBody]',
  imports: [CustomTableRowComponent, TableRowComponent, TranslatePipe],
  templateUrl: './table-body.component.html',
  styleUrl: './table-body.component.scss',
  host: { '[class.stacked]': 'stacked()', '(click)': 'onClick($event)' },
})
export class TableBodyComponent<Row extends object> {
  private readonly body = inject<ElementRef<HTMLTableSectionElement>>(ElementRef).nativeElement;

  readonly settings = input.required<TableConfigPrototype<Row>>();
  readonly columns = input.required<readonly ShownColumn<Row>[]>();
  readonly source = input.required<TableDataSource<Row>>();
  readonly selection = input<RowSelection<Row> | null>(null);
  readonly stacked = input(false);
  /** Whether other tables take this one's place on paper. */
  readonly offPaper = input(false);
  /** The scroll container around the table. */
  readonly scroller = input.required<HTMLElement>();
  readonly rowClicked = output<Row>();
  readonly cellClicked = output<CellClick<Row>>();

  protected readonly view = new RowWindow(
    computed(() => this.source().renderedData()),
    this.scroller,
    computed(() => this.source().isPrinted() && !this.offPaper()),
  );
  protected readonly hasPanels = computed(() => opensPanels(this.settings()));
  /** Stacked rows without a panel unfold their own details. */
  protected readonly unfolds = computed(
    () => this.hasPanels() || (this.stacked() && this.columns().some(({ role }) => role === 'detail')),
  );
  protected readonly span = computed(
    () => this.columns().length + Number(!!this.selection()) + Number(this.hasPanels()),
  );
  /** An invisible row of these keeps the column widths steady while rows are scrolled in and out. */
  protected readonly longestTexts = computed(() =>
    this.view.isLong() && !this.stacked()
      ? this.columns().map((column) => longestText(this.source().data, column))
      : [],
  );
  protected readonly identityOf = identityOf;
  private readonly open = signal<unknown>(null);

  constructor() {
    effect(() => {
      this.source().filters();
      this.source().sort();
      this.scroller().scrollTop = 0;
    });
  }

  protected isOpen(row: Row): boolean {
    return this.open() === identityOf(row);
  }

  /** One listener serves all cells. A control inside a cell stops propagation to keep its clicks from the row. */
  protected onClick(event: MouseEvent): void {
    // The first click of a double click may have moved the list, so the second one would open another row.
    if (event.detail > 1 && this.settings().rowClickEvent) return;
    const target = event.target as Element;
    const line = this.lineOf(target);
    if (!line || !target.closest('td') || target.closest('.select-cell')) return;
    const row = this.rowOf(line);
    const column = target.closest<HTMLElement>('[data-column]')?.dataset['column'];
    if (column) this.cellClicked.emit({ cell: valueOf(row, column), row });
    this.choose(row, !!target.closest('.chevron'));
  }

  /** Where a click on the row leads elsewhere, its details unfold only by the arrow. */
  private choose(row: Row, byArrow = false): void {
    const { rowClickEvent } = this.settings();
    if (this.hasPanels() || (this.unfolds() && (byArrow || !rowClickEvent))) {
      this.open.set(this.isOpen(row) ? null : identityOf(row));
    }
    if (rowClickEvent && (this.hasPanels() || !byArrow)) this.rowClicked.emit(row);
  }

  /** Ignores the rows of a table nested in a panel. */
  private lineOf(target: Node): HTMLTableRowElement | undefined {
    return Array.from(this.body.rows).find((line) => line.matches('.content-row') && line.contains(target));
  }

  private rowOf(line: HTMLTableRowElement): Row {
    return this.source().renderedData()[Number(line.getAttribute('aria-rowindex')) - 2];
  }
}
