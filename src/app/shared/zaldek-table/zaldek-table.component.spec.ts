/*
 * Renders the table with given settings and rows, works it through its DOM like a user, and
 * compares the texts on screen, the emitted events and the state of the data source. Each test
 * starts with `show`, which points the shared `table`, `page`, `events` and `fixtureIsStable` at a
 * new component; the helpers read these when they are called, so they always follow the latest
 * one. A second `show` in a test stands for a return to the screen: the settings record, a passed
 * data source and the stored columns carry over, the component does not.
 */
import { provideHttpClient } from '@angular/common/http';
import { Component, computed, input } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { DeviceStorage, StorageKey } from '@core/services/device-storage.service';
import { ClientDataSource } from './client-data-source';
import type { FilterOption, TableConfigPrototype } from './table-settings';
import { ZaldekTableComponent } from './zaldek-table.component';

interface Row {
  id: number;
  name: string;
  team?: string;
  /**
   * Held in an object, so a test can change `val` while the row keeps the same reference.
   */
  show?: { val: boolean };
}

/**
 * Serves both as a custom cell and as an expansion panel. The brackets prove in the expected texts
 * that this component drew the name.
 */
@Component({ template: `[{{ rowData().name }}]` })
class NameCellComponent {
  readonly rowData = input.required<Row>();
}

/**
 * Takes the cell's value instead of the row. `label` is computed from that input's signal, and a
 * change inside the same object does not notify it by itself.
 */
@Component({ template: `<button type="button">{{ label() }}</button>` })
class SwitchCellComponent {
  readonly value = input.required<{ val: boolean }>();
  protected readonly label = computed(() => (this.value().val ? 'on' : 'off'));
}

/**
 * Its input is neither the `rowData` nor the `value` of the cells above, which the type check in
 * the last test relies on.
 */
@Component({ template: '' })
class NoCellComponent {
  readonly address = input('');
}

/**
 * The default source of `show`, shared by the tests. A test that assigns to a row's fields builds
 * a row of its own, so that the others still find these names.
 */
const rows: Row[] = [
  { id: 1, name: 'Ana', team: 'A' },
  { id: 2, name: 'Eva', team: 'B' },
  { id: 3, name: 'Iris', team: 'C' },
];

describe('ZaldekTableComponent', () => {
  // Both click outputs write into this one list, so it also shows their order relative to each
  // other.
  let events: unknown[];
  let page: HTMLElement;
  let table: ZaldekTableComponent<Row>;
  const texts = (selector: string) =>
    Array.from(page.querySelectorAll(selector), (element) => element.textContent.trim());
  // Clicks the match at the zero-based place `i` and waits for the redraw. It looks inside the
  // table's element only; menus and dialogs open elsewhere in the document, so tests query
  // `document` for them.
  const click = async (selector: string, i = 0) => {
    page.querySelectorAll<HTMLElement>(selector)[i].click();
    await fixtureIsStable();
  };
  let fixtureIsStable: () => Promise<unknown>;

  // Resolves once the first rows are drawn. It empties `events`, so a test subscribes to further
  // outputs after this call.
  async function show(
    settings: TableConfigPrototype<Row>,
    source: Row[] | ClientDataSource<Row> = rows,
  ): Promise<void> {
    const fixture = TestBed.createComponent(ZaldekTableComponent<Row>);
    // Both inputs are set before the first change detection, because `settings` is required and
    // reading it unset throws.
    fixture.componentRef.setInput('settings', settings);
    fixture.componentRef.setInput('source', source);
    table = fixture.componentInstance;
    page = fixture.nativeElement;
    fixtureIsStable = () => fixture.whenStable();
    events = [];
    table.onRowClicked.subscribe((row) => events.push(['row', row.id]));
    table.onCellClicked.subscribe(({ cell }) => events.push(['cell', cell]));
    await fixtureIsStable();
  }

  beforeEach(() => {
    // No translations are provided, so a key comes back as its own text and the tests expect keys
    // such as "global.table.headers.actions".
    TestBed.configureTestingModule({ providers: [provideTranslateService(), provideHttpClient()] });
  });

  it('reports a cell before its row, and a tick as neither', async () => {
    await show({
      columns: { name: { cellClickEvent: true }, id: { type: 'number' } },
      rowClickEvent: true,
      multipleSelect: {},
    });
    // The checkbox takes the first cell, so the second is the name and the third the id. The name
    // of row 1 reports a cell and then its row; the id of row 2 has no `cellClickEvent` and
    // reports the row alone.
    await click('.content-row td:nth-child(2)');
    await click('.content-row td:nth-child(3)', 1);
    await click('.content-row input');
    expect(events).toEqual([
      ['cell', 'Ana'],
      ['row', 1],
      ['row', 2],
    ]);
    expect(table.getSelectedRows()).toEqual([rows[0]]);
  });

  it('names the checkbox of a row after the row and what tells it apart', async () => {
    await show({ columns: { id: { type: 'number', tellsApart: true }, name: { role: 'name' } }, multipleSelect: {} });
    // The first id in the label is skipped. The others point to cells in the order of the columns,
    // so "1" comes before "Ana" although only the latter has the name role.
    const [, ...names] = page.querySelector('.content-row input')!.getAttribute('aria-labelledby')!.split(' ');
    expect(names.flatMap((id) => texts(`#${id}`))).toEqual(['1', 'Ana']);
  });

  it('opens one panel at a time and keeps it open when its row changes', async () => {
    await show({ columns: { id: { type: 'number' } }, expansionPanel: { renderComponent: NameCellComponent } });
    await click('.content-row td');
    // Opening Eva's panel from her last cell must close Ana's, which the click before has opened.
    await click('.content-row td:last-child', 1);
    expect(texts('.panel')).toEqual(['[Eva]']);
    table.tableDataSource.update(rows[1], { name: 'Eva María' });
    await fixtureIsStable();
    expect(texts('.panel')).toEqual(['[Eva María]']);
    // Each row has two cells here, so place 2 is Eva's first cell, and a click there closes her
    // panel.
    await click('.content-row td', 2);
    expect(texts('.panel')).toEqual([]);
  });

  it('applies presets once, and shows none of a hidden column', async () => {
    const option = (team: string) => ({ nameValue: `Team ${team}`, searchValue: team });
    const settings: TableConfigPrototype<Row> = {
      columns: {
        name: { title: 'name', filter: true, type: 'custom', renderComponent: NameCellComponent },
        team: { filter: true, filterType: { type: 'selector' }, defaultValue: ['A', 'B', 'C'].map(option) },
        id: { hidden: true, filter: true, filterType: { type: 'number' }, defaultValue: 1 },
      },
    };
    await show(settings);
    expect(texts('.content-row')).toEqual(['[Ana] A']);
    expect(texts('.filter-value')).toEqual(['Team A', 'Team B', 'Team C']);
    // The table deletes a preset from the settings record once it is applied, so starting again
    // with the same record does not override the person's own filters.
    expect(settings.columns['id']).not.toHaveProperty('defaultValue');

    // Without the id filter the teams alone decide. The second button then removes "Team B", which
    // leaves Ana and Iris.
    table.tableDataSource.filterColumn('id', null);
    await click('.filter-content button', 1);
    expect(texts('.filter-value')).toEqual(['Team A', 'Team C']);
    expect(texts('.content-row')).toEqual(['[Ana] A', '[Iris] C']);
  });

  it('shows the columns that people choose in their order, and the device remembers it', async () => {
    const column = (title: string) => ({ title, configTitle: title });
    const settings: TableConfigPrototype<Row> = {
      title: 'people',
      buttonsDesktop: [{ type: 'configuration' }],
      columns: { id: column('ID'), actions: { role: 'menu' }, name: column('Name'), team: column('Team') },
    };
    await show(settings);
    // Not awaited yet, because the promise settles only when the dialog closes, and the steps
    // below have to close it.
    const closed = table.openConfig();
    const inDialog = (selector: string) =>
      document.querySelectorAll<HTMLElement>(`app-zaldek-table-config ${selector}`);
    await vi.waitFor(() => expect(inDialog('input')).not.toHaveLength(0));
    // Unticks ID. The arrow key then moves Team up past Name, and the filled button confirms both
    // changes.
    inDialog('input')[0].click();
    inDialog('li button')[3].dispatchEvent(new KeyboardEvent('keydown', { key: 'ArrowUp' }));
    inDialog('button[matButton="filled"]')[0].click();
    await closed;
    await fixtureIsStable();
    const headers = texts('thead th');
    expect(headers).toEqual(['global.table.headers.actions', 'global.table.headers.Team', 'global.table.headers.Name']);
    // The stored choice wins over `columnsVisible`, which would show ID and leave out Name and
    // Team.
    await show({ ...settings, columnsVisible: ['actions', 'id'] });
    expect(texts('thead th')).toEqual(headers);

    // Another table with this title has no chooser, or has a row menu that the saved choice does not know.
    await show({ ...settings, buttonsDesktop: [] });
    // Without a configuration button the stored choice is ignored. Otherwise nobody could bring ID
    // back on such a table.
    expect(texts('thead th')).toHaveLength(4);
    // Choices are stored under the table's title. This one lacks the row menu, which still has to
    // appear, while ID and Team stay hidden.
    TestBed.inject(DeviceStorage).set(`${StorageKey.tableColumns}people`, ['name']);
    await show(settings);
    expect(texts('thead th')).toEqual(['global.table.headers.actions', 'global.table.headers.Name']);
  });

  // Each way to redraw is wrapped in a function because `table` has no value until `show` has run.
  it.each<[string, (row: Row) => void]>([
    ["the table's refresh", () => table.refresh()],
    ["the source's refresh", () => table.tableDataSource.reload()],
    ['load', (row) => table.tableDataSource.load([row])],
    ['update', (row) => table.tableDataSource.update(row, {})],
  ])('shows changes made in place in custom and composite cells after %s', async (_, redraw) => {
    const row = { id: 1, name: 'Ana', team: 'A', show: { val: false } };
    const columns: TableConfigPrototype<Row>['columns'] = {
      name: { type: 'custom', renderComponent: NameCellComponent },
      show: { type: 'custom', renderComponent: SwitchCellComponent },
      team: { type: 'composite', keys: ['name', 'team'] },
    };
    await show({ columns }, [row]);
    // Kept for comparing identity at the end: the cell component must be updated in place, not
    // created anew.
    const button = page.querySelector('.content-row button');
    row.name = 'Eva';
    // The nested object keeps its reference too, so neither the row nor the cell's value looks
    // different when compared by identity.
    row.show.val = true;
    redraw(row);
    await fixtureIsStable();
    expect(texts('app-custom-table-row, app-composite-row')).toEqual(['[Eva]', 'on', 'Eva A']);
    expect(page.querySelector('.content-row button')).toBe(button);
  });

  it('follows options and button conditions that the screen changes in place', async () => {
    const options: FilterOption[] = [];
    let isEditing = false;
    await show({
      columns: { team: { filter: true, filterType: { type: 'selector', options } } },
      buttonsDesktop: [
        { type: 'custom', text: 'edit', broadcastKey: 'edit', condition: () => !isEditing },
        { type: 'custom', text: 'save', broadcastKey: 'save', condition: () => isEditing },
      ],
    });
    // The table's own subscriber only raises a counter, and the conditions are read at the next
    // redraw. By then this handler has set the plain variable, so "save" replaces "edit".
    table.onButtonClicked.subscribe(() => (isEditing = true));
    await click('.zaldek-table-button button');
    expect(texts('.zaldek-table-button')).toEqual(['save']);

    // The array in the settings stays the same one, so the push notifies nothing and `refresh` is
    // needed to show it.
    options.push({ nameValue: 'A', searchValue: 'A' });
    table.refresh();
    await fixtureIsStable();
    expect(page.querySelector('selector mat-select')?.getAttribute('aria-disabled')).toBe('false');
  });

  it('applies a filter that is still being typed before a button or an action gets the rows', async () => {
    await show({
      columns: { name: { filter: true } },
      buttonsDesktop: [{ type: 'custom', text: 'mail', broadcastKey: 'mail' }],
      multipleSelect: { sections: [{ actions: [{ text: 'hide', broadcastKey: 'hide' }] }] },
    });
    // Does not wait after the input event, so the text is still pending when the next step runs.
    const type = (text: string) => {
      const field = page.querySelector<HTMLInputElement>('#filters-row input')!;
      field.value = text;
      field.dispatchEvent(new Event('input'));
    };
    // Read inside the button's handler, this shows which rows a screen would get at that very
    // moment.
    const matching = () => table.tableDataSource.matching().map(({ name }) => name);
    table.onButtonClicked.subscribe(() => events.push(matching()));
    table.onSelectAllActionClicked.subscribe(() => events.push('action'));

    type('ana');
    await click('.zaldek-table-button button');
    // `press` applies the text and waits for the rows before it emits, which may end later than
    // the click's own wait.
    await vi.waitFor(() => expect(events).toEqual([['Ana']]));

    await click('.content-row input');
    await click('app-selection-menu button');
    // Ana is selected and the menu is open when this text is typed. Choosing the action applies
    // the filter first, which ends the selection, so the action has no rows and emits nothing:
    // only the button's event remains.
    type('eva');
    document.querySelector<HTMLElement>('[mat-menu-item]')!.click();
    await fixtureIsStable();
    expect(matching()).toEqual(['Eva']);
    expect(events).toHaveLength(1);
  });

  it('runs only the last action that was chosen while the selected rows were loading', async () => {
    const actions = ['hide', 'delete'].map((key) => ({ text: key, broadcastKey: key }));
    await show({ columns: { name: {} }, multipleSelect: { sections: [{ actions }] } });
    table.onSelectAllActionClicked.subscribe(({ key }) => events.push(key));
    const answers: ((rows: Row[]) => void)[] = [];
    // Holds back every answer, so both actions are waiting at the same time.
    vi.spyOn(table.tableDataSource, 'allBut').mockImplementation(() => new Promise((answer) => answers.push(answer)));

    await click('thead input[type=checkbox]');
    for (const place of actions.keys()) {
      await click('app-selection-menu button');
      document.querySelectorAll<HTMLElement>('[mat-menu-item]')[place].click();
      await fixtureIsStable();
    }
    // The first answer has rows as well, but choosing the second action has aborted its signal, so
    // only "delete" is emitted.
    for (const answer of answers) answer(rows);
    await vi.waitFor(() => expect(events).toEqual(['delete']));
  });

  it('says that the selected rows are still loading, and lets the user cancel the action', async () => {
    await show({ columns: { name: {} }, multipleSelect: { sections: [{ actions: [{ broadcastKey: 'hide' }] }] } });
    table.onSelectAllActionClicked.subscribe(({ key }) => events.push(key));
    let answer!: (rows: Row[]) => void;
    vi.spyOn(table.tableDataSource, 'allBut').mockReturnValue(new Promise((resolve) => (answer = resolve)));

    await click('thead input[type=checkbox]');
    await click('app-selection-menu button');
    document.querySelector<HTMLElement>('[mat-menu-item]')!.click();
    // The notice appears only after `noticeableWait`, 300 milliseconds, so the text is polled for.
    await vi.waitFor(() => expect(texts('app-selection-menu button')[0]).toContain('preparing'));
    // While the notice is shown, the same button cancels instead of opening the menu.
    await click('app-selection-menu button');
    expect(texts('app-selection-menu button')[0]).toContain('actions');
    // A late answer must change nothing, since the cancelled action's signal is aborted.
    answer(rows);
    await fixtureIsStable();
    expect(events).toEqual([]);
  });

  it('offers to clear the filters of an empty list, or to add the first row', async () => {
    const settings: TableConfigPrototype<Row> = {
      title: 'teams',
      noDataMessage: 'nobody here',
      columns: { name: { filter: true }, id: { hidden: true, filter: true, defaultValue: 2 } },
      buttonsDesktop: [{ type: 'primary', icon: 'fas fa-plus', text: 'add', broadcastKey: 'add' }],
    };
    await show(settings);
    table.tableDataSource.filterColumn('name', 'x');
    await fixtureIsStable();
    // The message is no translation key, so it is shown as a sentence, with a capital first
    // letter.
    expect(texts('app-empty-list p')).toEqual(['Nobody here']);
    expect(texts('[aria-live]')[0]).toBe('0 global.table.titles.teams');
    await click('app-empty-list button');
    // Clearing takes away the "x" but keeps the preset id 2, so Eva alone returns instead of all
    // three rows.
    expect(texts('.content-row')).toEqual(['Eva']);

    // The first `show` has removed the preset from these settings, so this list opens unfiltered
    // and is truly empty.
    await show(settings, []);
    table.onButtonClicked.subscribe((key) => events.push(key));
    expect(texts('app-empty-list p')).toEqual(['Global.table.none_yet']);
    // The toolbar gives up its "add" button while the empty list offers it, so there is exactly
    // one.
    expect(texts('button')).toEqual(['add']);
    await click('app-empty-list button');
    expect(events).toEqual(['add']);
  });

  it('offers to add the first row also if the list has opened with a filter of its own', async () => {
    const season = { nameValue: '2026/2027', searchValue: 7 };
    await show(
      {
        title: 'players',
        columns: { name: { filter: true, defaultValue: [season] } },
        buttonsDesktop: [{ type: 'primary', icon: 'fas fa-plus', text: 'add', broadcastKey: 'add' }],
      },
      [],
    );
    // A preset does not count as filtering by hand, so the list may still be called empty. The
    // preset's name is added because rows may exist outside it.
    expect(texts('app-empty-list p')).toEqual(['Global.table.none_yet (2026/2027)']);
    expect(texts('app-empty-list button')).toEqual(['add', 'global.button.show_all']);
    // This replaces the preset with a filter set by hand, so the offer changes to removing
    // filters.
    table.tableDataSource.filterColumn('name', 'x');
    await fixtureIsStable();
    expect(texts('app-empty-list button')).toEqual(['module.user.remove_filters']);
  });

  it('tells who and how much on a phone, and unfolds the rest', async () => {
    // Must come before `show`, because `watchNarrow` reads the window's width when the component
    // is created. 390 is below its limit of 568, so rows are stacked.
    vi.spyOn(window, 'innerWidth', 'get').mockReturnValue(390);
    const settings: TableConfigPrototype<Row> = {
      rowClickEvent: true,
      columns: {
        id: { title: 'amount', type: 'number', role: 'key' },
        name: { title: 'name', role: 'name' },
        team: { title: 'team', role: 'detail' },
      },
    };
    await show(settings, [rows[0], { id: 2, name: 'Eva' }]);
    // The name leads although the id column is defined first. The third cell has no text.
    expect(texts('.content-row:first-child td')).toEqual(['Ana', '1', '']);
    await click('.content-row .chevron button');
    expect(texts('.role-detail')).toEqual(['A']);
    // Unfolding must not count as a click on the row, even with `rowClickEvent` on.
    expect(events).toEqual([]);
    // Nothing more is known of the second person.
    expect(page.querySelectorAll('.chevron')).toHaveLength(1);
    await click('.role-name', 1);
    // A `detail` of 2 marks the second click of a double click. It lands on Ana and must not add a
    // row event for her.
    const secondClick = new MouseEvent('click', { bubbles: true, detail: 2 });
    page.querySelector('.role-name')!.dispatchEvent(secondClick);
    expect(events).toEqual([['row', 2]]);
  });

  it('applies a filter that is still being typed when a phone folds the filters', async () => {
    vi.spyOn(window, 'innerWidth', 'get').mockReturnValue(390);
    await show({ columns: { name: { filter: true } }, buttonsDesktop: [{ type: 'filter' }] });
    await click('.zaldek-table-button button');
    const field = page.querySelector<HTMLInputElement>('app-filter-panel input')!;
    field.value = 'eva';
    field.dispatchEvent(new Event('input'));
    // The first click unfolded the panel and this one folds it. Its fields disappear, so the
    // pending text has to be applied before that.
    await click('.zaldek-table-button button');
    expect(texts('.filter-value')).toEqual(['eva']);
    expect(texts('.content-row')).toEqual(['Eva']);
  });

  it('unfolds the filters of a list that returns filtered', async () => {
    const settings: TableConfigPrototype<Row> = { showFilters: false, columns: { name: { filter: true } } };
    // The filters live in the source, so they outlast the first table.
    const source = new ClientDataSource<Row>(rows);
    await show(settings, source);
    source.filterColumn('name', 'eva');
    await fixtureIsStable();
    // Filtering while the table is open does not unfold the filters; whether the source is
    // filtered counts only when the table opens.
    expect(texts('.filter-value')).toEqual([]);
    await show(settings, source);
    expect(texts('.filter-value')).toEqual(['eva']);
  });

  // Each entry gives the class, the rows listed and the buttons. With three rows in pages of one,
  // a free height stops at one row and a button; a fixed height loads on until no page, and so no
  // button, is left.
  it.each([
    [undefined, 1, 1],
    ['full-height-zaldek-table', 3, 0],
  ])('loads further pages unasked only into an area of fixed height (class %s)', async (className, listed, buttons) => {
    // The paginator treats a scroller whose `clientHeight` is 0 as out of view and would load
    // nothing.
    const height = vi.spyOn(Element.prototype, 'clientHeight', 'get').mockReturnValue(600);
    await show({ class: className, columns: { name: {} }, paginator: { size: 1, paginatorType: 'vertical' } });
    height.mockRestore();
    expect([texts('.content-row').length, texts('vertical-paginator button').length]).toEqual([listed, buttons]);
  });

  it('does not take a misspelt setting or a component that is no cell', () => {
    const settings: TableConfigPrototype<Row>[] = [
      // @ts-expect-error the member is called "title"
      { columns: { name: { titel: 'name' } } },
      // @ts-expect-error this component takes nothing of a row
      { columns: { name: { type: 'custom', renderComponent: NoCellComponent } } },
      // @ts-expect-error a button that is pressed has a key
      { columns: {}, buttonsDesktop: [{ type: 'primary' }] },
    ];
    expect(settings.length).toBe(3);
  });
});
