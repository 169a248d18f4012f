/*
 * Checks the path from table rows to spreadsheet cells. `exportedColumns` picks the columns,
 * `exportLines` builds the header and the cells from them, and `dateCell` and `columnWidths` are
 * checked on their own. Language and currency come from a plain `wording` object, so no Angular
 * service is needed.
 */
import dayjs from 'dayjs/esm';
import utc from 'dayjs/esm/plugin/utc';
import { columnWidths } from '../spreadsheet';
import { dateCell, exportedColumns, exportLines } from './export-lines';

// `dateCell` calls `date.utc(true)`, which exists only with this plugin.
dayjs.extend(utc);

/**
 * `dateOf` writes the raw value and its format into a text, which shows that both reach it
 * unchanged.
 */
const wording = {
  nameOf: ({ title, configTitle }: { title?: string; configTitle?: string }) => configTitle || title || '',
  dateOf: (value: unknown, { dateFormat }: { dateFormat?: string }) => `${value} as ${dateFormat}`,
  yes: 'Sí',
  no: 'No',
  coin: { symbol: '€', decimals: 2 },
};

describe('the exported sheet', () => {
  it('holds the shown columns that have a name, in the order declared', () => {
    const columns = {
      actions: {},
      a: { title: 'a' },
      b: { configTitle: 'b' },
      off: { title: 'off' },
      image: { title: 'image', noExport: true },
    };
    // The choices start with `b`, yet `a` comes first in the result, because the order is that of
    // the declaration.
    const choices = ['b', 'off', 'a', 'image', 'actions'].map((name) => ({ name, active: name !== 'off' }));
    expect(exportedColumns(columns, choices).map(({ key }) => key)).toEqual(['a', 'b']);
  });

  it('writes amounts and numbers as such, and everything else as people read it', async () => {
    // Two columns share the title 'Nombre'. Lines are arrays and not objects keyed by title, so
    // both survive.
    const columns = exportedColumns(
      {
        name: { title: 'Nombre' },
        alias: { title: 'Nombre' },
        value: { title: 'Importe', type: 'money' as const },
        date: { title: 'Fecha', type: 'date' as const, dateFormat: 'L' },
        count: { title: 'Puntos', type: 'number' as const },
        member: { title: 'Socio', type: 'bool' as const },
        state: { title: 'Estado', customExportFunction: async (row: object) => `later: ${Object.keys(row).length}` },
      },
      ['name', 'alias', 'value', 'date', 'count', 'member', 'state'].map((name) => ({ name, active: true })),
    );
    // 1250 is in minor units and becomes 12.5 with two decimals. The formula-like name stays a
    // text and is only trimmed. In the second row '-', zeros and null give empty cells, but
    // `false` gives 'No' because booleans are handled before empty values.
    const rows = [
      { name: '=1+1 \n', alias: 7, value: 1250, date: '2024-03-05', count: 9, member: true },
      { name: '-', alias: 0, value: 0, date: null, count: 0, member: false },
    ];
    expect(await exportLines(rows, columns, wording)).toEqual([
      ['Nombre', 'Nombre', 'Importe (€)', 'Fecha', 'Puntos', 'Socio', 'Estado'],
      ['=1+1', '7', { value: 12.5, format: '#,##0.00' }, '2024-03-05 as L', 9, 'Sí', 'later: 6'],
      [null, null, null, null, null, 'No', 'later: 6'],
    ]);
    // Without rows there is not even a header line.
    expect(await exportLines([], columns, wording)).toEqual([]);
  });

  it('adds a column that is not shown if a row needs it', async () => {
    const payer = { title: 'Pagador', exportWhen: (row: { payer: string }) => row.payer !== 'Leo' };
    // `payer` is missing from the choices and is kept as a candidate only because of `exportWhen`.
    // `exportLines` then drops it, header included, unless a row differs from 'Leo'.
    const columns = exportedColumns({ name: { title: 'Titular' }, payer }, [{ name: 'name', active: true }]);
    const sheetOf = (other: string) => exportLines([{ name: 'Leo', payer: other }], columns, wording);
    expect(await sheetOf('Teresa')).toEqual([
      ['Titular', 'Pagador'],
      ['Leo', 'Teresa'],
    ]);
    expect(await sheetOf('Leo')).toEqual([['Titular'], ['Leo']]);
  });

  it.each(['Europe/Madrid', 'America/Lima', 'Pacific/Auckland'])('keeps the date that is shown in %s', (zone) => {
    vi.stubEnv('TZ', zone);
    const date = dayjs('2026-12-31T23:45:00');
    // The clock time is kept and relabelled as UTC. A plain conversion from Lima, five hours
    // behind, would give 04:45 on 1 January.
    expect(dateCell(date, 'DD/MM/YYYY - H:mm')).toEqual({
      value: new Date('2026-12-31T23:45:00Z'),
      format: 'dd/mm/yyyy - h:mm',
    });
    expect(dateCell(date, 'MM/DD/YYYY - h:mm A')).toHaveProperty('format', 'mm/dd/yyyy - h:mm AM/PM');
    // Spreadsheets know neither these words nor these years.
    expect(dateCell(date, 'YYYY[(e)ko]')).toBe('2026(e)ko');
    expect(dateCell(dayjs('1899-12-31'), 'DD/MM/YYYY')).toBe('31/12/1899');
    vi.unstubAllEnvs();
  });

  it('has columns as wide as their longest line, up to a limit', () => {
    const date = { value: new Date(), format: 'dd/mm/yyyy' };
    // Each width is the longest line plus two: 'three' has five characters and gives 7, and a date
    // counts by its ten-character format and gives 12. The 300 characters stop at 60.
    expect(
      columnWidths([['Id', 'Fecha', 'Notas', 'Larga'], ['1', date, 'one\nthree', 'x'.repeat(300)], ['22']]),
    ).toEqual([4, 12, 7, 60]);
  });
});
