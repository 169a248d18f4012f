/*
 * Checks which members a save sends for a given change. A stored record is turned into form values
 * once, each case lays a few changes over them, and the resulting patch is compared with the
 * expected one. The lists of children are part of each patch, so the cases leave them out and
 * share `lists` instead. The last test goes through `formPatch`, which adds the questions and the
 * linked conditions.
 */
import type { InscriptionPatch, InscriptionRecord, PathObject } from '@core/records';
import { FieldTables } from '../builder/fields/field-tables';
import type { GeneralData } from '../builder/registration-draft';
import { registrationValues } from '../builder/registration-values';
import { formPatch, generalDataPatch } from './inscription-patch';

/**
 * A group as the platform returns it, with its children as records under
 * `childInscriptionsOptional`.
 */
const group = (id: string) => ({
  id,
  title: id,
  description: '',
  min: null,
  max: 1,
  childInscriptionsOptional: [{ id: `in ${id}`, title: '' }],
});
/**
 * The same group as it is sent: the children are bare ids, and their member is called
 * `childInscriptions`.
 */
const sentGroup = (id: string) => ({
  id,
  title: id,
  description: '',
  min: null,
  max: 1,
  childInscriptions: [`in ${id}`],
});
/**
 * Completes the general data to a whole registration. `generalDataPatch` sends none of these
 * members.
 */
const noQuestions = { fields: [], customSections: [], conditions: [] };
const line = { id: 'p1', description: 'Semana', price: 85.5 };
/**
 * The final date is the last millisecond of 30 June 2027 at two hours ahead of UTC, where
 * 21:59:59.999Z is 23:59:59.999. The case of the stored day expects it to equal a plain
 * `2027-06-30`.
 */
const record: Partial<InscriptionRecord> = {
  ...{ title: 'Campus', description: '<p>Hola</p>', seasonId: '1', active: true, sections: ['101'] },
  ...{ initialDate: null, finalDate: '2027-06-30T21:59:59.999Z' },
  childInscriptions: [{ id: 'child', title: 'Seguro' }],
  childInscriptionsGroups: [group('g1'), group('g2')],
  inscriptionImage: '1',
  inscriptionPrice: [line, { id: 'p2', description: 'Día', price: 20 }],
};
/**
 * The access rules are nested in the result but lie beside the other fields in the general data,
 * so they are spread one level up.
 */
const { privateData: noRules, ...values } = registrationValues(record);
const stored = { ...values, ...noRules, ...noQuestions };
/** What is sent in any case. */
const lists = {
  childInscriptions: ['child'],
  childInscriptionsOptionalGroups: [sentGroup('g1'), sentGroup('g2')],
  childInscriptionsOptionalGroupsDeleted: [],
};
const newImage = { value: 'data:image/png;base64,AA==', filename: 'cartel.png' };
/**
 * The form in which the rules are sent, with teams as ids. `closed` holds the same rules as form
 * values, where a team also has a name.
 */
const privateData = { roles: ['PLA' as const], teams: ['11'], dates: [{ min: 2010, max: null }] };
const closed = { private: true, ...privateData, teams: [{ id: '11', name: 'Sénior' }] };

describe('the changes to a registration', () => {
  // In the case of the prices, p1 goes from 85.5 to 90 and is sent with its id, the new line loses
  // its null id, and p2 is missing from the wanted lines, so it is deleted. The other cases change
  // one matter each, except the plain fields and the dates.
  it.each<[string, Partial<GeneralData>, Partial<InscriptionPatch>]>([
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
    ['the children', { childInscriptions: [] }, { inscription: { childInscriptions: [] } }],
    [
      'a deleted group',
      { optionalChildInscriptionsGroups: stored.optionalChildInscriptionsGroups.slice(1) },
      {
        inscription: {
          childInscriptionsOptionalGroups: [sentGroup('g2')],
          childInscriptionsOptionalGroupsDeleted: ['g1'],
        },
      },
    ],
    ['the access rules whole', closed, { inscription: { private: true, privateData } }],
  ])('sends %s', (_name, changes, patch) => {
    // The expected members come last, so a case about children overrides the shared lists.
    // `toStrictEqual` also fails on a member that is present but undefined, so unchanged fields
    // have to be absent.
    const inscription = { ...lists, ...patch.inscription };
    expect(generalDataPatch(stored, { ...stored, ...changes })).toStrictEqual({ ...patch, inscription });
  });

  it('sends the access rules of a private registration each time, and only the switch once it is opened', () => {
    // Comparing these values with themselves leaves just what is sent without any change.
    const before = { ...stored, ...closed };
    expect(generalDataPatch(before, before).inscription).toEqual({ ...lists, private: true, privateData });
    expect(generalDataPatch(before, { ...before, private: false }).inscription).toEqual({ ...lists, private: false });
  });

  it('deletes a cleared date by name from the form tab, and sends the whole form', () => {
    // Builds a schema with one section and one field, where `required` is the part that the test
    // changes.
    const address = (required: string[]): PathObject => ({
      properties: { UserAddress: { properties: { address: { type: 'string' } }, required } },
    });
    const tables = new FieldTables({ zaldekForm: address([]), playerForm: { properties: {} } });
    const before = { ...stored, fields: tables.values(), conditions: [{ id: '7', required: true }] };
    // Changes the tables in place, so `before` has to read its values above this line and `wanted`
    // below it.
    tables.changeRequired(tables.sections[0].rows[0], 'require', true);
    // Replacing condition 7 by 8 gives one link to add and one to delete.
    const wanted = { ...before, finalDate: null, fields: tables.values(), conditions: [{ id: '8', required: false }] };
    // `toMatchObject` allows further members in the patch, so this checks just the ones named.
    expect(formPatch(before, wanted, tables)).toMatchObject({
      inscription: lists,
      inscriptionDelete: { finalDate: true },
      zaldekForm: address(['address']),
      playerForm: { properties: {} },
      auxForm: { properties: {} },
      inscriptionInternalTitles: {},
      inscriptionRelationCheckFormsAdd: [{ inscriptionCheckFormId: '8', required: false }],
      inscriptionRelationCheckFormsDelete: ['7'],
    });
  });
});
