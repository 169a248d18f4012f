import { _IdGenerator } from '@angular/cdk/a11y';
import { NgTemplateOutlet } from '@angular/common';
import { afterRenderEffect, Component, computed, ElementRef, forwardRef, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { numberFormatter } from '@core/money';
import { ClubsService } from '@core/services/clubs.service';
import { ContactTextComponent } from '@shared/text/contact-text.component';
import { cellClasses, rowClasses } from '../cell-rules';
import { BoolRowComponent } from '../cells/bool-row.component';
import { CompositeRowComponent } from '../cells/composite-row.component';
import { CustomTableRowComponent } from '../cells/custom-table-row.component';
import { DateRowComponent } from '../cells/date-row.component';
import { ImageRowComponent } from '../cells/image-row.component';
import { MoneyRowComponent } from '../cells/money-row.component';
import { NamedAfterRowDirective, NamedRow } from '../cells/row-name';
import { opensPanels } from '../columns';
import type { ShownColumn } from '../columns';
import type { RowSelection } from '../row-selection';
import { valueOf } from '../table-settings';
import type { ColumnRole, TableConfigPrototype } from '../table-settings';
import { TableTexts } from '../table-texts.service';

interface Cell<Row extends object> {
  column: ShownColumn<Row>;
  options: ShownColumn<Row>['settings'];
  value: unknown;
  /** Null if the template draws the value. */
  text: string | null;
  look: string;
  /** The cell belongs to the name of the row. */
  nameId: string | null;
  /** The content is a button, whose click bubbles up to the row. */
  isPressed: boolean;
}

/** The cells of one row. */
@Component({
  selector: 'tr[appTableRow]',
  imports: [
    BoolRowComponent,
    CompositeRowComponent,
    ContactTextComponent,
    CustomTableRowComponent,
    DateRowComponent,
    ImageRowComponent,
    MoneyRowComponent,
    NamedAfterRowDirective,
    NgTemplateOutlet,
    TranslatePipe,
  ],
  templateUrl: './table-row.component.html',
  styleUrls: ['./cells.scss', './table-row.component.scss', './stacked-row.scss'],
  host: { '[class.stacked]': 'stacked()' },
  providers: [{ provide: NamedRow, useExisting: forwardRef(() => TableRowComponent) }],
})
export class TableRowComponent<Row extends object> implements NamedRow {
  private readonly clubsService = inject(ClubsService);
  private readonly texts = inject(TableTexts);
  protected readonly id = inject(_IdGenerator).getId('row-name-');

  readonly row = input.required<Row>();
  readonly settings = input.required<TableConfigPrototype<Row>>();
  readonly columns = input.required<readonly ShownColumn<Row>[]>();
  readonly selection = input<RowSelection<Row> | null>(null);
  /** Whether the panel below or the details of a stacked row are open; null without either. */
  readonly expanded = input<boolean | null>(null);
  readonly stacked = input(false);

  protected readonly cells = computed(() => {
    const row = this.row();
    const classesOfRow = rowClasses(this.settings().conditionalDataClass, row);
    const cells = this.columns().map((column): Cell<Row> => {
      const { settings: options } = column;
      const value = valueOf(row, column.key);
      const text = this.plainTextOf(column, value);
      const look = [cellClasses(options.conditionalClass, value), classesOfRow, isEmpty(column, value) && 'empty']
        .filter(Boolean)
        .join(' ');
      return { column, options, value, text, look, nameId: null, isPressed: !!options.cellClickEvent };
    });
    const names = namesAmong(cells.filter(({ column, value }) => !isEmpty(column, value)));
    this.nameRowBy(names.length ? names : namesAmong(cells));
    for (const cell of cells) {
      if (cell.options.tellsApart) cell.nameId ??= `${this.id}-${cell.column.key}`;
    }
    return cells;
  });

  /** The cells of a stacked row by role, without the empty ones. */
  private readonly byRole = computed(() => {
    const cells = this.cells()
      .filter(({ column, value }) => !isEmpty(column, value) && !column.settings.class?.includes('decoration'))
      .map((cell) => ({ ...cell, label: this.labelOf(cell.column) }));
    const of = (role: ColumnRole) => cells.filter(({ column }) => column.role === role);
    const names = namesAmong(cells);
    this.nameRowBy(names);
    const isLeading = ({ column }: (typeof cells)[number]) => column.classes.includes('lead');
    return {
      icon: of('icon').filter(isLeading),
      name: names,
      key: [...of('key'), ...of('icon').filter((cell) => !isLeading(cell))],
      line: of('line').filter((cell) => !names.includes(cell)),
      menu: of('menu'),
      // A table's own panel tells the details itself.
      detail: opensPanels(this.settings()) ? [] : of('detail'),
    };
  });
  protected readonly places = computed(() =>
    Object.entries(this.byRole())
      .map(([role, cells]) => ({ role, cells }))
      .filter(({ role, cells }) => cells.length && (role !== 'detail' || this.expanded())),
  );
  /** Whether there is more to see of this row. */
  protected readonly unfolds = computed(
    () => this.expanded() !== null && (opensPanels(this.settings()) || this.byRole().detail.length > 0),
  );

  readonly nameIds = computed(() => {
    const { name, line } = this.byRole();
    const cells = this.stacked() ? [...name, ...line.filter(({ options }) => options.tellsApart)] : this.cells();
    return cells.flatMap(({ nameId }) => nameId ?? []).join(' ');
  });

  constructor() {
    const row = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    // Only a screen's own cell knows whether it has anything to show.
    afterRenderEffect(() => {
      if (this.stacked()) this.places();
      else this.cells();
      for (const cell of row.querySelectorAll(':is(td, span):has(> app-custom-table-row, > app-composite-row)')) {
        cell.classList.toggle('empty', /^-?$/.test(cell.textContent.trim()) && !cell.querySelector('img, i, input'));
      }
    });
  }

  protected isText(value: unknown): value is string {
    return typeof value === 'string' && value !== '';
  }

  /** Where a click on the row leads elsewhere, the first of the cells is a button for those who do not point. */
  private nameRowBy(cells: Cell<Row>[]): void {
    const isPressed = !!this.settings().rowClickEvent && !opensPanels(this.settings());
    for (const [i, cell] of cells.entries()) {
      cell.nameId = `${this.id}-${i}`;
      cell.isPressed ||= isPressed && !i;
    }
  }

  /** Returns null for the types that the template draws itself. */
  private plainTextOf({ settings: { type = 'text', longest } }: ShownColumn<Row>, value: unknown): string | null {
    if (type === 'number') return String(this.numberOf(value) ?? '') || '-';
    if (type === 'text' || type === 'string') return this.isText(value) ? shortened(value, longest) : '-';
    return type === 'contact' && !value ? '-' : null;
  }

  /** Whole numbers stay as they are, because years and ids take no separators. */
  private numberOf(value: unknown): unknown {
    const hasDecimals = typeof value === 'number' && !Number.isInteger(value);
    return hasDecimals ? numberFormatter(this.clubsService.getLanguageInUseLocale()).format(value) : value;
  }

  /** A stacked row has no headers above it, so whatever does not explain itself carries its own label. */
  private labelOf({ role, settings }: ShownColumn<Row>): string | null {
    const isLabelled = role === 'detail' || (role === 'line' && ['number', 'bool'].includes(settings.type ?? ''));
    return (isLabelled && this.texts.label(settings)) || null;
  }
}

/** Returns the cells that name a row. One without a name takes its line's first value. */
function namesAmong<Of extends { column: { role: ColumnRole } }>(cells: Of[]): Of[] {
  const of = (role: ColumnRole) => cells.filter(({ column }) => column.role === role);
  const names = of('name');
  return names.length ? names : of('line').slice(0, 1);
}

const shortened = (text: string, longest = Infinity) =>
  text.length > longest ? `${text.slice(0, longest - 3)}...` : text;

/** Cells of some types show something even without a value. */
function isEmpty<Row extends object>({ role, settings: { type = 'text' } }: ShownColumn<Row>, value: unknown): boolean {
  if (['composite', 'image', 'bool', 'money'].includes(type)) return false;
  // A custom cell without a field of its own gets the whole row.
  if (type === 'custom') return role === 'name' && value === null;
  return value === null || value === undefined || value === '' || value === '-' || (type === 'html' && value === '.');
}
