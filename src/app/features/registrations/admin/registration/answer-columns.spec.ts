import type { CustomFieldType } from '@core/records';
import { generateColumns, tutorColumns } from './answer-columns';
import type { TableRequest } from './answer-columns';

/**
 * nameOf prints the record it receives, which proves that a name is looked up with the
 * neighbouring answers and not with the id alone.
 */
const texts = {
  translate: (key: string) => key,
  day: (day: string) => day,
  nameOf: async (key: string, record: object) => `${key} in ${JSON.stringify(record)}`,
};
const request = (fields: object) => fields as TableRequest;

describe('the columns of the advanced table', () => {
  // Checked options come out in the order of the options, not in the stored order, and the index 0
  // is a real answer. 4,505,000 ms are 75 minutes and 5 seconds. Both dates are midnight in their
  // own zone, stored in seconds, and must give the same day.
  it.each<[CustomFieldType, unknown, unknown]>([
    ['CHECKBOX', [2, 0], 'A,C'],
    ['SELECTOR', 0, 'A'],
    ['TIME', 4_505_000, '75 05'],
    ['DATE', Date.parse('2024-03-05T00:00+09:00') / 1000, '2024-03-05'],
    ['DATE', Date.parse('2024-03-05T00:00-06:00') / 1000, '2024-03-05'],
    ['TEXT', 'x'.repeat(251), 'x'.repeat(251)],
  ])('read a %s whose names hold "_"', (type, stored, shown) => {
    // The section is Sub_12 and the field 7__1__mi_campo; the title leaves out the two leading
    // parts of the field.
    const [column] = generateColumns({ auxForm_Sub_12_7__1__mi_campo: { type, options: ['A', 'B', 'C'] } }, texts);
    expect(column.settings.title).toBe('Sub_12-mi_campo');
    expect(column.read(request({ auxForm: { Sub_12: { '7__1__mi_campo': stored } } }))).toBe(shown);
    expect(column.read(request({}))).toBeUndefined();
  });

  // A weight of 62500 is shown as 62.5, while text that is no number is kept as it was typed.
  it.each([
    ['weight', '62500', 62.5],
    ['height', '180', 180],
    ['height', '1,80 m', '1,80 m'],
  ])('hold the %s %s as a number that can be sorted and added up', (name, stored, shown) => {
    const [column] = generateColumns({ [`zaldekForm_UserDataSeason_${name}`]: {} }, texts);
    expect(column.settings.type).toBe('number');
    expect(column.read(request({ data: { UserDataSeason: { [name]: stored } } }))).toBe(shown);
  });

  it('split the equipment, skip pictures, and leave a missing path empty', () => {
    const index = {
      zaldekForm_UserDataSeason_equipment: { properties: { sizeShirt: {} } },
      zaldekForm_UserClub_userPhoto: {},
    };
    const columns = generateColumns(index, texts);
    expect(columns.map(({ key }) => key)).toEqual(['sizeShirt']);
    expect(columns[0].read(request({ data: { UserDataSeason: { equipment: { sizeShirt: 'M' } } } }))).toBe('M');
    expect(columns[0].read(request({ data: {} }))).toBe('');
  });

  it('name places and positions beside the answers that they depend on, and say yes or no', async () => {
    const index = {
      zaldekForm_UserAddress_townId: {},
      zaldekForm_UserMedical_privatePolicy: {},
      playerForm_Player_position: {},
    };
    const answers = request({
      data: { UserAddress: { townId: '7', regionId: '3' }, UserMedical: { privatePolicy: false } },
      playerData: { Player: { position: '301' } },
    });
    const read = generateColumns(index, texts).map((column) => column.read(answers));
    expect(await Promise.all(read)).toEqual([
      'townId in {"townId":"7","regionId":"3"}',
      'global.common.no',
      'position in {"position":"301"}',
    ]);
  });

  // Three tutors with eight columns each make 24. Column 8 is the first of the second tutor, whom
  // the first request lacks, so it reads undefined instead of the dash.
  it('have eight for each tutor of the request with the most', () => {
    const requests = [1, 3, 2].map((length) => request({ tutorData: Array.from({ length }, () => ({})) }));
    const columns = tutorColumns(requests, texts);
    expect(columns).toHaveLength(24);
    expect([columns[0].read(requests[0]), columns[8].read(requests[0])]).toEqual(['-', undefined]);
  });
});
