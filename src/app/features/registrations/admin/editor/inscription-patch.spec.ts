import type { InscriptionPatch, InscriptionQuestions, InscriptionRecord } from '@core/records';
import { registrationForm } from '../builder/registration-form';
import { registrationValues } from '../builder/registration-values';
import type { RegistrationValues } from '../builder/registration-values';
import { formPatch, generalDataPatch } from './inscription-patch';

const group = (id: string) => ({
  id,
  title: id,
  description: '',
  min: null,
  max: 1,
  childInscriptionsOptional: [{ id: `in ${id}`, title: '' }],
});
const sentGroup = (id: string) => ({
  id,
  title: id,
  description: '',
  min: null,
  max: 1,
  childInscriptions: [`in ${id}`],
});
const line = { id: 'p1', description: 'Semana', price: 85.5 };
const record: Partial<InscriptionRecord> = {
  ...{ title: 'Campus', description: '<p>Hola</p>', seasonId: '1', active: true, sections: ['101'] },
  ...{ initialDate: null, finalDate: '2027-06-30T21:59:59.999Z' },
  childInscriptions: [{ id: 'child', title: 'Seguro' }],
  childInscriptionsGroups: [group('g1'), group('g2')],
  inscriptionPrice: [line, { id: 'p2', description: 'Día', price: 20 }],
};
const loaded = registrationValues(record, { image: { value: '/image/1' } });
const untouched = registrationForm(loaded).getRawValue();
const alwaysSent = {
  childInscriptions: ['child'],
  childInscriptionsOptionalGroups: [sentGroup('g1'), sentGroup('g2')],
  childInscriptionsOptionalGroupsDeleted: [],
};
const newImage = { value: 'data:image/png;base64,AA==', filename: 'cartel.png' };

describe('the changes to a registration', () => {
  it.each<[string, Partial<RegistrationValues>, Partial<InscriptionPatch>]>([
    ['nothing', {}, {}],
    ['plain fields', { title: 'Otro', active: false }, { inscription: { title: 'Otro', active: false } }],
    ['the day that was stored', { finalDate: '2027-06-30' }, {}],
    [
      'a set and a cleared date',
      { initialDate: '2027-03-05', finalDate: null },
      { inscription: { initialDate: '2027-03-05', finalDate: null } },
    ],
    ['a new picture', { image: newImage }, { image: { file: newImage.value, filename: 'cartel.png' } }],
    ['a removed picture', { image: null }, { imageDelete: true }],
    [
      'prices',
      {
        prices: [
          { ...line, price: 90 },
          { id: null, description: 'Mes', price: 300 },
        ],
      },
      {
        inscriptionPricesAdd: [
          { ...line, price: 90 },
          { description: 'Mes', price: 300 },
        ],
        inscriptionPricesDelete: ['p2'],
      },
    ],
    [
      'a deleted group',
      { optionalChildInscriptionsGroups: untouched.optionalChildInscriptionsGroups.slice(1) },
      {
        inscription: {
          childInscriptionsOptionalGroups: [sentGroup('g2')],
          childInscriptionsOptionalGroupsDeleted: ['g1'],
        },
      },
    ],
  ])('sends %s', (_name, changes, patch) => {
    const expected = { ...patch, inscription: { ...alwaysSent, ...patch.inscription } };
    expect(generalDataPatch(loaded, { ...untouched, ...changes })).toStrictEqual(expected);
  });

  it('sends the access rules whole while private, and only the switch when reopened', () => {
    const privateData = { roles: ['PLA' as const], teams: ['11'], dates: [{ min: 2010, max: null }] };
    const closed = registrationValues(
      { ...record, private: true, privateData },
      { teams: [{ id: '11', name: 'Sénior' }] },
    );
    expect(generalDataPatch(closed, closed).inscription).toEqual({ ...alwaysSent, private: true, privateData });
    expect(generalDataPatch(closed, { ...closed, private: false }).inscription).toEqual({
      ...alwaysSent,
      private: false,
    });
  });

  it('deletes a cleared date by name from the form tab, which always sends its schemas', () => {
    const questions = { inscriptionInternalTitles: {} } as InscriptionQuestions;
    expect(
      formPatch(loaded, { ...untouched, finalDate: null }, questions, { links: [], unlinked: ['7'] }),
    ).toStrictEqual({
      inscription: alwaysSent,
      inscriptionDelete: { finalDate: true },
      inscriptionInternalTitles: {},
      inscriptionRelationCheckFormsDelete: ['7'],
    });
  });
});
