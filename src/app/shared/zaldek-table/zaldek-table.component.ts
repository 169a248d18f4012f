import { isPlatformBrowser, NgTemplateOutlet } from '@angular/common';
import {
  ApplicationRef,
  Component,
  computed,
  DestroyRef,
  effect,
  inject,
  Injector,
  input,
  linkedSignal,
  output,
  PLATFORM_ID,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import type { ElementRef } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { BehaviorSubject, EMPTY, filter, firstValueFrom, map, skip, switchMap, take } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiClubsService } from '@communications/api-clubs.service';
import { RecordChanges } from '@core/requests/record-changes';
import { allKinds } from '@core/requests/written-records';
import { DeviceStorage } from '@core/services/device-storage.service';
import { PageVisits } from '@core/services/page-visits.service';
import { ForCountPipe } from '@shared/text/for-count.pipe';
import { AlertsComponent } from '../feedback/alerts/alerts.component';
import { showFailure } from '../feedback/attempt';
import { leftOutText } from '../feedback/done-rows';
import { LoadFailedComponent } from '../feedback/load-failed.component';
import { LoadingBarComponent } from '../feedback/loading-bar.component';
import { PaperTablesComponent } from './body/paper-tables.component';
import { PinnedColumnsDirective } from './body/pinned-columns.directive';
import { EmptyListComponent } from './body/empty-list.component';
import { TableBodyComponent } from './body/table-body.component';
import type { CellClick } from './body/table-body.component';
import { TableHeadComponent } from './body/table-head.component';
import { ClientDataSource } from './client-data-source';
import { columnChoices, shownColumns } from './columns';
import type { ShownColumn } from './columns';
import { exportedColumns } from './dialogs/export-lines';
import { openTableConfigDialog, openTableExportDialog } from './dialogs/open-dialogs';
import type { ExportType } from './dialogs/table-export-dialog.component';
import { TypedFilters } from './filter-inputs/typed-filters';
import { FitWindowDirective } from './fit-window.directive';
import { FilterPanelComponent } from './header/filter-panel.component';
import type { ButtonEvent } from './header/table-buttons.component';
import { SelectionMenuComponent } from './header/selection-menu.component';
import { TableHeaderComponent } from './header/table-header.component';
import { addButton, withoutAddButton } from './header/toolbar-buttons';
import { PagePaginatorComponent } from './page-paginator.component';
import { paperParts } from './paper-parts';
import { RowSelection } from './row-selection';
import { refusedBy } from './selection-actions';
import type { MultipleSelectAction, SelectionAction } from './selection-actions';
import { ServerDataSource } from './server-data-source';
import { withStoredColumns } from './stored-columns';
import { TableDataSource } from './table-data-source';
import type { FilterValue, TableConfigPrototype } from './table-settings';
import { TableTexts } from './table-texts.service';
import { VerticalPaginatorComponent } from './vertical-paginator.component';
import { watchNarrow } from './watch-narrow';

/** In milliseconds. What takes less needs no notice, which would only flash. */
const noticeableWait = 300;

/** The data table of the admin area. Its settings define the columns, filters, paging, selection and export. */
@Component({
  selector: 'app-zaldek-table',
  imports: [
    AlertsComponent,
    EmptyListComponent,
    FilterPanelComponent,
    FitWindowDirective,
    ForCountPipe,
    LoadFailedComponent,
    LoadingBarComponent,
    NgTemplateOutlet,
    PagePaginatorComponent,
    PaperTablesComponent,
    PinnedColumnsDirective,
    SelectionMenuComponent,
    TableBodyComponent,
    TableHeadComponent,
    TableHeaderComponent,
    TranslatePipe,
    VerticalPaginatorComponent,
  ],
  providers: [TypedFilters],
  templateUrl: './zaldek-table.component.html',
  styleUrl: './zaldek-table.component.scss',
  host: {
    '[class.narrow-table]': 'isNarrow()',
    '(keydown.enter)': 'openActions($event)',
    '(window:beforeprint)': 'print(true)',
    '(window:afterprint)': 'print(false)',
  },
})
export class ZaldekTableComponent<Row extends object = object> {
  private readonly apiClubsService = inject(ApiClubsService);
  private readonly injector = inject(Injector);
  private readonly recordChanges = inject(RecordChanges);
  private readonly pageVisits = inject(PageVisits);
  private readonly destroyRef = inject(DestroyRef);
  private readonly storage = inject(DeviceStorage);
  protected readonly texts = inject(TableTexts);
  private readonly translate = inject(TranslateService);
  protected readonly typedFilters = inject(TypedFilters);

  readonly settings = input.required<TableConfigPrototype<Row>>();
  /** All rows, or a data source. In server mode the table creates its own if none is given. */
  readonly source = input<readonly Row[] | TableDataSource<Row> | null>();

  readonly onRowClicked = output<Row>();
  readonly onCellClicked = output<CellClick<Row>>();
  readonly onButtonClicked = output<ButtonEvent>();
  readonly onSelectAllActionClicked = output<SelectionAction<Row>>();

  private readonly ownSource = computed(() => {
    const { serverFiltered, serverModel = '' } = this.settings();
    return serverFiltered ? new ServerDataSource<Row>(this.apiClubsService, serverModel) : new ClientDataSource<Row>();
  });
  private readonly rowSource = computed(() => {
    const source = this.source();
    return source instanceof TableDataSource ? source : this.ownSource();
  });

  private readonly redraws = signal(0);
  /** Copied at each redraw, so that changes which the screen made to its settings record are shown. */
  protected readonly current = computed(() => {
    this.redraws();
    this.rowSource().listVersion();
    return { ...this.settings() };
  });
  private readonly eventCount = signal(0);
  /** Also copied after each output event: its handler may change a plain field that a button's `condition` reads. */
  protected readonly toolbarSettings = computed(() => {
    this.eventCount();
    this.rowSource().matching();
    return { ...this.current() };
  });
  protected readonly isEmpty = computed(() => {
    const source = this.rowSource();
    return !this.isLoading() && !source.failed() && !source.renderedData().length;
  });
  /** An empty list offers the toolbar's "add" button itself, in the place of its rows. */
  protected readonly headerSettings = computed(() => {
    const settings = this.toolbarSettings();
    return this.isEmpty() && !this.rowSource().isFilteredByHand() ? withoutAddButton(settings) : settings;
  });

  private readonly choices = linkedSignal(() => columnChoices(withStoredColumns(this.settings(), this.storage)));
  protected readonly columns = computed(() => shownColumns(this.current(), this.choices()));

  private readonly chosenRows = new RowSelection<Row>(
    this.rowSource,
    computed(() => this.current().multipleSelect),
  );
  protected readonly selection = computed(() => {
    const { multipleSelect } = this.current();
    return multipleSelect && multipleSelect.showMultipleSelect !== false ? this.chosenRows : null;
  });

  /** Why entries of the selection's menu apply to none of its rows, by their keys. What may apply to some is missing. */
  private readonly reasons = computed(() => {
    if (this.chosenRows.isPartlyUnknown()) return new Map<string, string>();
    const rows = this.chosenRows.loaded();
    const reasons = this.bulkActions().map((action) => {
      const refused = refusedBy(action, rows);
      const isForNone = [...refused.values()].flat().length === rows.length;
      const texts = [...refused.keys()].map((why) => this.translate.instant(why));
      return [action.broadcastKey, isForNone ? texts.join(' · ') : ''] as const;
    });
    return new Map(reasons);
  });
  protected readonly reasonAgainst = (key: string): string => this.reasons().get(key) ?? '';

  protected readonly isNarrow = watchNarrow();
  /** Each row is drawn as an item of several lines instead of across columns. */
  protected readonly isStacked = computed(() => this.isNarrow() && !this.settings().grid);
  /** A list that starts with its filters folded and has no button to unfold them is meant to have none. */
  protected readonly hasFilterPanel = computed(() => {
    const { showFilters, buttonsDesktop, buttonsMobile = buttonsDesktop } = this.current();
    const isOffered = showFilters !== false || !!buttonsMobile?.some(({ type }) => type === 'filter');
    return this.isStacked() && isOffered && this.columns().some(({ settings }) => settings.filter || settings.sort);
  });
  /** A list that returns still filtered, as after its rows were put in order, must not hide the reason for its gaps. */
  protected readonly filtersExpanded = linkedSignal(() => {
    const isFiltered = untracked(() => this.rowSource().isFiltered());
    return !this.isStacked() && (this.settings().showFilters !== false || isFiltered);
  });
  private readonly isHeldLoading = signal(false);
  protected readonly isLoading = computed(() => this.isHeldLoading() || this.rowSource().loading());
  /** Empty while rows load, so that a search which finds as many as the last one is told too. */
  protected readonly countedRows = computed(() => {
    const { showTotalResults, title } = this.current();
    const total = this.rowSource().total();
    if (showTotalResults === false || !title || this.isLoading() || this.rowSource().failed()) return '';
    return `${this.texts.number(total)} ${this.texts.rowsName(title, total)}`;
  });
  private readonly table = viewChild.required<ElementRef<HTMLTableElement>>('table');
  private readonly selectionMenu = viewChild(SelectionMenuComponent);
  /** While a table that is wider than a page is printed, the columns of the tables that take its place. */
  protected readonly paperParts = signal<ShownColumn<Row>[][]>([]);
  protected readonly actionFailed = signal(false);
  /** Whoever does not find a new row here because of a filter would add it once more. */
  protected readonly hidesNewRow = linkedSignal({
    source: () => this.rowSource().isNarrowed(),
    computation: () => false,
  });
  /** Emits how many rows a filtered list has when somebody begins to add one, and null when they turn to other rows. */
  protected readonly begun = new BehaviorSubject<number | null>(null);
  /** An action waits for its rows. */
  protected readonly isPreparing = signal(false);
  private preparation = new AbortController();
  private isKept = false;

  get tableDataSource(): TableDataSource<Row> {
    return this.rowSource();
  }

  /** All loaded rows. */
  get tableData(): readonly Row[] {
    return this.rowSource().data;
  }

  constructor() {
    for (const event of [this.onButtonClicked, this.onRowClicked, this.onCellClicked, this.onSelectAllActionClicked]) {
      event.subscribe(() => this.eventCount.update((count) => count + 1));
    }
    this.begun
      .pipe(
        switchMap((before) => (before === null ? EMPTY : this.lacksNewRow(before))),
        takeUntilDestroyed(),
      )
      .subscribe((isHidden) => this.hidesNewRow.set(isHidden));
    // The rendering server has no session, so it cannot load rows.
    if (!isPlatformBrowser(inject(PLATFORM_ID))) return;
    effect((onCleanup) => {
      const source = this.rowSource();
      const settings = this.settings();
      untracked(() => this.start(source, settings));
      onCleanup(() => source.dispose());
    });
    effect(() => {
      const source = this.rowSource();
      const rows = this.source();
      if (rows && rows !== source) untracked(() => source.load(rows as readonly Row[]));
    });
  }

  /** Redraws the table with its current settings and cell values. The selection stays. */
  refresh(): void {
    this.redraws.update((count) => count + 1);
  }

  /** Shows the loading bar while the screen is working on the rows. */
  setLoadingBar(on: boolean): void {
    this.isHeldLoading.set(on);
  }

  /** How many rows are selected, loaded or not. */
  get selectedCount(): number {
    return this.chosenRows.count();
  }

  /** Returns the selected rows that are loaded. */
  getSelectedRows(): Row[] {
    return this.chosenRows.loaded();
  }

  /** Returns all selected rows, loaded or not. */
  getSelectedRowsFromServer(): Promise<readonly Row[]> {
    return this.chosenRows.all();
  }

  clearSelection(): void {
    this.chosenRows.clear();
  }

  /** Clears the selection if the action on it succeeds. Otherwise the next action would change the same rows again. */
  async clearAfter(action: Promise<boolean>): Promise<void> {
    if (await action) this.clearSelection();
  }

  /** Opens the spreadsheet export dialog. `type` names the kind of export in its title. */
  async exportTable(type: ExportType = 'default'): Promise<void> {
    const columns = exportedColumns(this.settings().columns, this.choices());
    const { title } = this.settings();
    void openTableExportDialog(this.injector, { source: this.rowSource(), title, columns, type });
  }

  async openConfig(): Promise<void> {
    const choices = await openTableConfigDialog(this.injector, {
      columns: this.choices(),
      tableTitle: this.settings().title ?? '',
    });
    if (choices) this.choices.set(choices);
  }

  /** A phone's panel takes its fields away at once, with whatever is still being typed. */
  protected foldFilters(expanded: boolean): void {
    this.typedFilters.apply();
    this.filtersExpanded.set(expanded);
  }

  /** Whatever a button does with the rows, it does with those of the filters on screen. */
  protected async press(event: ButtonEvent): Promise<void> {
    if (this.typedFilters.apply()) await this.rowsArrived();
    if (event === addButton(this.toolbarSettings())?.broadcastKey) {
      this.begun.next(this.rowSource().isNarrowed() ? this.rowSource().total() : null);
    }
    this.onButtonClicked.emit(event);
  }

  /** From the checkbox of a row, the button of the menu may be a hundred presses of Tab away. */
  protected openActions(event: Event): void {
    const box = event.target as HTMLElement;
    if (!box.closest('.select-cell') || box.closest('table') !== this.table().nativeElement) return;
    if (this.selectionMenu()?.pressFrom(box)) event.preventDefault();
  }

  /** Thousands of rows take a while to load. Whoever chooses again meanwhile is asked about the last choice alone. */
  protected async runAction(key: string): Promise<void> {
    this.cancelAction();
    const { signal } = (this.preparation = new AbortController());
    this.actionFailed.set(false);
    // A new filter ends the selection, so the action then gets no rows.
    this.typedFilters.apply();
    this.setLoadingBar(true);
    const notice = setTimeout(() => {
      if (!signal.aborted) this.isPreparing.set(true);
    }, noticeableWait);
    try {
      const rows = await this.chosenRows.all(signal);
      if (rows.length && !signal.aborted) this.act(key, rows);
    } catch {
      if (!signal.aborted) this.actionFailed.set(true);
    } finally {
      clearTimeout(notice);
      if (!signal.aborted) this.endPreparation();
    }
  }

  protected cancelAction(): void {
    this.preparation.abort();
    this.endPreparation();
  }

  /** Hands over the rows that the action applies to, with the reasons why it leaves out the others. */
  private act(key: string, selected: readonly Row[]): void {
    const action = this.bulkActions().find(({ broadcastKey }) => broadcastKey === key);
    const refused = refusedBy(action ?? {}, selected);
    const others = new Set([...refused.values()].flat());
    const rows = selected.filter((row) => !others.has(row));
    const leftOut = this.texts.leftOut(refused, this.columns());
    if (rows.length) this.onSelectAllActionClicked.emit({ key, rows, leftOut, selected });
    else showFailure(this.injector, leftOutText(this.injector, leftOut));
  }

  private bulkActions(): MultipleSelectAction<Row>[] {
    return this.current().multipleSelect?.sections?.flatMap(({ actions }) => actions) ?? [];
  }

  private endPreparation(): void {
    this.isPreparing.set(false);
    this.setLoadingBar(false);
  }

  /** Browsers take the page as it is when the event ends. */
  protected print(isPrinted: boolean): void {
    const source = this.rowSource();
    source.isPrinted.set(isPrinted);
    const isSplit = isPrinted && !this.isStacked() && this.scrollsSideways();
    this.paperParts.set(isSplit ? paperParts(this.columns(), this.columnWidths(), source.renderedData()) : []);
    if (isPrinted) this.injector.get(ApplicationRef).tick();
  }

  /** A table that fits the window is stretched to it, which says nothing about the room that it needs. */
  private scrollsSideways(): boolean {
    const { offsetWidth, parentElement: scroller } = this.table().nativeElement;
    return offsetWidth > scroller!.clientWidth;
  }

  private columnWidths(): number[] {
    const cells = Array.from(this.table().nativeElement.tHead?.rows[0]?.cells ?? []);
    return cells.filter((cell) => !cell.matches('.select-cell, .chevron')).map(({ offsetWidth }) => offsetWidth);
  }

  protected pin({ settings, left }: ShownColumn<Row>): void {
    settings.stickedFront = !left;
    this.refresh();
  }

  /** Emits once the list has been read again after the next write. */
  private lacksNewRow(before: number): Observable<boolean> {
    const rows = this.rowSource();
    return this.recordChanges.written.pipe(
      take(1),
      switchMap(() => toObservable(rows.matching, { injector: this.injector }).pipe(skip(1), take(1))),
      map(() => rows.total() <= before),
    );
  }

  private rowsArrived(): Promise<boolean> {
    const isLoading = toObservable(this.rowSource().loading, { injector: this.injector });
    return firstValueFrom(isLoading.pipe(filter((loading) => !loading)), { defaultValue: false });
  }

  private start(source: TableDataSource<Row>, settings: TableConfigPrototype<Row>): void {
    for (const [key, column] of Object.entries(settings.columns)) column.columnName = key;
    this.presetFilters();
    const isFirst = !this.isKept;
    this.isKept = true;
    const read = () => ({ ...this.rowSource().shown(), begun: this.begun.value, version: this.writtenVersion() });
    const left = isFirst ? this.pageVisits.keepList(settings.title ?? '', read, this.destroyRef) : undefined;
    source.start(settings, left);
    if (left && left.begun !== null && this.writtenVersion() > left.version) this.lookForNewRow(left.begun);
  }

  private writtenVersion(): number {
    return this.recordChanges.versionOf(...allKinds);
  }

  /** Call it when somebody comes back from the page on which they have added a row. */
  private lookForNewRow(before: number): void {
    const rows = this.rowSource();
    const arrived = toObservable(rows.matching, { injector: this.injector });
    arrived
      .pipe(
        filter(() => rows.data.length > 0),
        take(1),
      )
      .subscribe(() => this.hidesNewRow.set(rows.total() <= before));
  }

  /** Applies each column's default filter once and removes it, so that the person's own filters stay if it starts again. */
  private presetFilters(): void {
    const preset: Record<string, FilterValue> = {};
    for (const [key, column] of Object.entries(this.settings().columns)) {
      if (column.defaultValue === undefined) continue;
      preset[key] = column.defaultValue;
      delete column.defaultValue;
    }
    this.rowSource().presets.update((presets) => ({ ...presets, ...preset }));
    this.rowSource().filters.update((filters) => ({ ...filters, ...preset }));
  }
}
