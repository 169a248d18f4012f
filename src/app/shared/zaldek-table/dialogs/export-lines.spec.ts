import { exportedColumns, exportLines } from './export-lines';

const wording = {
  nameOf: ({ title, configTitle }: { title?: string; configTitle?: string }) => configTitle || title || '',
  dateOf: (value: unknown, format: string) => `${value} as ${format}`,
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
    const choices = ['b', 'off', 'a', 'image', 'actions'].map((name) => ({ name, active: name !== 'off' }));
    expect(exportedColumns(columns, choices).map(({ key }) => key)).toEqual(['a', 'b']);
  });

  it('writes amounts as numbers and everything else as people read it', async () => {
    const columns = exportedColumns(
      {
        name: { title: 'Nombre' },
        alias: { title: 'Nombre' },
        value: { title: 'Importe', type: 'money' as const },
        date: { title: 'Fecha', type: 'date' as const },
        member: { title: 'Socio', type: 'bool' as const },
        state: { title: 'Estado', customExportFunction: async (row: object) => `later: ${Object.keys(row).length}` },
      },
      ['name', 'alias', 'value', 'date', 'member', 'state'].map((name) => ({ name, active: true })),
    );
    const rows = [
      { name: '=1+1', alias: 7, value: 1250, date: '2024-03-05', member: true },
      { name: '-', alias: 0, value: 0, date: null, member: false },
    ];
    expect(await exportLines(rows, columns, wording)).toEqual([
      ['Nombre', 'Nombre', 'Importe(€)', 'Fecha', 'Socio', 'Estado'],
      ['=1+1', '7', 12.5, '2024-03-05 as L', 'Sí', 'later: 5'],
      [null, null, null, null, 'No', 'later: 5'],
    ]);
    expect(await exportLines([], columns, wording)).toEqual([]);
  });
});
