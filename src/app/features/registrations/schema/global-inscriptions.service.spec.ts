import type { CustomField, CustomSchema, PathObject } from '@core/records';
import { storedValues } from './answers';
import { adminFieldsOf } from './editor-model';
import { fieldsOf } from './form-model';
import { GlobalInscriptionsService } from './global-inscriptions.service';

const text = { type: 'string' };
const holding = (properties: PathObject['properties'], ...required: string[]): PathObject => ({ properties, required });
const base = () =>
  holding({
    UserDataSeason: holding({ equipment: holding({ sizeShirt: text, tracksuit: text }) }),
    UserClub: holding(
      {
        phone2: text,
        phone1: text,
        phone3: text,
        unknown: text,
        memberage: { type: 'object', dependance: { depended: 'member', dependent: ['memberNumber'] } },
      },
      'memberage',
    ),
  });
const custom = (title: string, properties: Record<string, CustomField>, ...required: string[]): CustomSchema => ({
  type: 'object',
  required: [],
  properties: { [title]: { type: 'object', description: '', properties, required } },
});
const row = (nameInEsquema: string, show: boolean, require = false) => ({
  nameInEsquema,
  show: { val: show },
  require: { val: require },
});

describe('the schema converters', () => {
  let converters: GlobalInscriptionsService;
  beforeEach(() => (converters = new GlobalInscriptionsService()));

  it('list the described fields in the order of the catalogue, and leave the schema alone', () => {
    const schema = base();
    const model = converters.DataToInscriptionForm(schema);
    expect(Object.entries(model).map(([key, section]) => [key, fieldsOf(section).map(([name]) => name)])).toEqual([
      ['DatosIdentificativos', ['phone1', 'phone2', 'phone3']],
      ['Familia', ['memberage']],
      ['Equipacion', ['sizeShirt', 'tracksuit']],
    ]);
    expect(model['Familia']['memberage']).toMatchObject({
      required: true,
      depended: 'member',
      notRequired: ['memberNumber'],
    });
    expect(converters.DataToFormValidate(null, schema)['Familia']).toEqual({
      memberage: expect.not.objectContaining({ notRequired: expect.anything() }),
    });
    expect(schema).toEqual(base());
  });

  it('show a custom field by its last name part, and keep custom sections until they are cleared', () => {
    converters.OptionalDataToInscriptionForm(custom('Viaje', { a: { type: 'BOOL' } }));
    const model = converters.OptionalDataToInscriptionForm(
      custom('7__Kit', { '1__2__Nombre': { type: 'TEXT' } }, '1__2__Nombre'),
    );
    expect(Object.keys(model)).toEqual(['Viaje', '7__Kit']);
    expect(model['7__Kit']).toMatchObject({
      name: 'Kit',
      '1__2__Nombre///7__Kit': { name: 'Nombre', required: true, type: 'string', auxType: 'TEXT', maxLength: 150 },
    });
    converters.clearOptionalSchema();
    expect(converters.InscriptionFormToData({ 'a///Viaje': true })[2]).toEqual({});
  });

  it('nest the answers by path object', () => {
    const values = {
      gender: 'female',
      sizeShirt: 'M',
      weight: '62.5',
      phone1: '',
      phone2: null,
      identification: { hasDocument: false, identificationDocument: '', imageDocument: null },
      brothers: [{ id: 'brothers_0', birthdate: new Date(2021, 2, 5) }, { birthdate: '2021-12-25' }, { birthdate: '' }],
      dorsalSuggested: [],
    };
    expect(converters.InscriptionFormToData(values)).toEqual([
      {
        User: { gender: 'female' },
        UserClub: { phone1: '' },
        UserDocumentation: { identification: { hasDocument: false } },
        Info: { brothers: [{ birthdate: '2021-03-05' }, { birthdate: '2021-12-25' }, { birthdate: '' }] },
        UserDataSeason: { weight: '62500', equipment: { sizeShirt: 'M' } },
      },
      { Info: { dorsalSuggested: [] } },
      {},
    ]);
    expect(values.brothers[0].id).toBe('brothers_0');
  });

  it.each<[CustomField['type'], unknown, unknown]>([
    ['CHECKBOX', [true, false, true], [0, 2]],
    ['CHECKBOX', [false, false], []],
    ['BOOL', false, false],
    ['RADIOBUTTON', 0, 0],
    ['DATE', 1_500, 1],
    ['DATE', 'no date', undefined],
    ['TIME', 125_000, 125_000],
    ['TIME', NaN, undefined],
    ['STRING', null, undefined],
  ])('store a custom %s of %j as %j', (type, value, stored) => {
    converters.OptionalDataToInscriptionForm(custom('Kit', { '1__2__a///b': { type } }));
    const [, , answers] = converters.InscriptionFormToData({ '1__2__a///b///Kit': value });
    expect(answers).toEqual(stored === undefined ? {} : { Kit: { '1__2__a/b': stored } });
  });

  it('read back the personal and the sports answers although both have an Info record', () => {
    const values = storedValues(
      [{ Info: { term: 'Pago único', brothers: [] } }, { Info: { dorsalSuggested: [{ number: 7 }] } }],
      { Kit: { a: 0, b: null } },
    );
    expect(values).toEqual({ term: 'Pago único', brothers: [], dorsalSuggested: [{ number: 7 }], 'a///Kit': 0 });
  });

  it('give the editor the level of each field', () => {
    const own = holding({ UserClub: holding({ phone1: text, phone2: text }, 'phone1') });
    const model = converters.DataToAdminInscriptionFormModify(base(), own);
    const levels = Object.values(model).map((section) => [
      section.active,
      ...adminFieldsOf(section).map(([, { required }]) => required),
    ]);
    expect(levels).toEqual([
      [true, 2, 1, 0],
      [false, 3],
      [false, 0, 0],
    ]);
  });

  it('save the rows as a schema without hidden fields and emptied path objects', () => {
    converters.DataToAdminInscriptionFormCreate(base());
    const saved = converters.AdminInscriptionFormToData({
      DatosIdentificativos: [row('phone1', true, true), row('phone2', true), row('phone3', false, true)],
      Familia: [row('memberage', false)],
      Equipacion: [row('sizeShirt', false), row('tracksuit', false)],
    });
    expect(saved).toEqual(holding({ UserClub: holding({ phone1: text, phone2: text, unknown: text }, 'phone1') }));
    expect(converters.AdminInscriptionFormToData({})).toEqual(base());
  });

  it.each([
    ['zaldekForm', ['zaldekForm', 'UserDataSeason', 'equipment', 'tracksuit'], 'selector'],
    ['playerForm', ['playerForm', 'Info', 'dorsalSuggested'], 'array'],
    ['zaldekForm', ['zaldekForm', 'UserClub', 'tracksuit'], undefined],
    ['auxForm', ['auxForm', 'User', 'gender'], undefined],
  ])('find the kind of the column %s %j', (form, path, inputType) => {
    expect(converters.getColumnType(form, path)?.inputType).toBe(inputType);
  });
});
