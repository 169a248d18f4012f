/*
 * Pins down the text that `UserImportCsv` produces, for one user from a form and for the rows of a
 * sheet. Most tests decode the result with `atob` and compare it whole, so separators and line
 * feeds count as well.
 */
import { UserImportCsv } from './user-import-csv';

describe('the user import text', () => {
  // Keeps the time zone of one case from reaching the next test.
  afterEach(() => vi.unstubAllEnvs());

  it('writes one user with every field of its form, and no final line feed', () => {
    const csv = UserImportCsv.encodeUser('user', { firstName: 'José', lastName: 'Muñoz', email: null });
    // `atob` returns one character per byte, so `\xe9` and `\xf1` prove that each accented letter
    // takes a single byte. The null email and the missing fields stay as empty places between
    // separators.
    expect(atob(csv)).toBe(
      'firstName;lastName;secondSurname;email;birthdate;phone1;phone2;phone3;otherObservations\nJos\xe9;Mu\xf1oz;;;;;;;',
    );
  });

  it('keeps a value in its own field and line', () => {
    const csv = UserImportCsv.encodeUser('member', {
      firstName: 'Ana;Eva',
      lastName: 'O’Neill\r\nRuiz\nGil',
      number: 0,
    });
    // The semicolon and each line break become one space, including the pair `\r\n`. The number 0
    // is kept and not taken for an empty value.
    expect(atob(csv).split('\n').slice(1)).toEqual(["Ana Eva;O'Neill Ruiz Gil;;;;0"]);
  });

  it.each(['Europe/Madrid', 'America/New_York', 'Pacific/Auckland'])('writes a sheet in %s', (zone) => {
    vi.stubEnv('TZ', zone);
    // The date is midnight in UTC, which is still 4 March in New York, yet 05/03/2010 is expected
    // in every zone. Cells without a heading and the empty row drop out, and a lone dash or a
    // phone of 0 becomes empty.
    const csv = UserImportCsv.encodeSheet([
      ['firstName', null, 'birthdate', 'phone1'],
      ['Ana', 'no field', new Date('2010-03-05'), 600111222, 'beyond'],
      [null, null],
      ['Leo', null, ' – ', 0],
    ]);
    expect(atob(csv)).toBe('firstName;birthdate;phone1\nAna;05/03/2010;600111222\nLeo;;\n');
  });

  // Only values that can be read clearly are rewritten. A year of two digits, or a phone field
  // with words or two numbers, stays as typed, and observations are merely trimmed.
  it.each([
    ['birthdate', '12.05.2014', '12/05/2014'],
    ['birthdate', '1 - 2 - 2011', '01/02/2011'],
    ['birthdate', '2014-5-12', '12/05/2014'],
    ['birthdate', '12.05.14', '12.05.14'],
    ['phone1', '600 12-34.56', '600123456'],
    ['phone3', '\u202a+34 600\u00a0123 456\u202c', '0034600123456'],
    ['phone1', '0171/123 45 67', '01711234567'],
    ['phone2', '600123456 (madre)', '600123456 (madre)'],
    ['phone2', '600123456 / 611123456', '600123456 / 611123456'],
    ['otherObservations', ' +34 · 1.2.2011 ', '+34 · 1.2.2011'],
  ])('reads the %s %j as people type it', (name, typed, sent) => {
    expect(atob(UserImportCsv.encodeSheet([[name], [typed]]))).toBe(`${name}\n${sent}\n`);
  });

  it('gives columns of the same name the last value that the row holds', () => {
    const csv = UserImportCsv.encodeSheet([
      ['phone1', 'phone1'],
      [600, null],
      [600, 611],
    ]);
    expect(atob(csv)).toBe('phone1;phone1\n600;600\n611;611\n');
  });

  it('names every cell with a character that the platform cannot read', () => {
    // The empty third row still counts, so the last row is number 4 as in the sheet. `beyond €`
    // has no heading and is not reported.
    const rows = [['firstName', 'note'], ['two\nlines', 'fine…'], [], ['Łukasz', '5 €', 'beyond €']];
    expect(() => UserImportCsv.encodeSheet(rows)).toThrow(
      expect.objectContaining({
        cells: [
          { cell: 'A4', character: 'Ł' },
          { cell: 'B4', character: '€' },
        ],
      }),
    );
  });
});
