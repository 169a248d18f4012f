/*
 * Pins down the rules that the builder's plain classes and functions keep, without rendering a
 * component. The tables of fields and conditions are driven through their own methods and then
 * asked for the value to be stored. The functions for custom sections, bounds and registration
 * values get small inputs, and their output is compared with what is expected. Fixtures such as
 * base and stored are shared by the tests of a block, so the code under test must not alter them.
 */
import type { InscriptionQuestions, PathObject } from '@core/records';
import { ConditionTable } from './conditions/condition-table';
import { customSectionsOf, generateCustomFormSchema } from './custom/custom-sections';
import type { CustomSection } from './custom/custom-sections';
import { FieldTables } from './fields/field-tables';
import { boundOf, childGroupValues, inscriptionDefinition, registrationValues } from './registration-values';

describe('FieldTables', () => {
  // Builds a form with the single section UserAddress: names are the fields it shows, and required
  // lists the mandatory ones among them.
  const address = (names: string[], required: string[]): PathObject => ({
    properties: {
      UserAddress: { properties: Object.fromEntries(names.map((name) => [name, { type: 'string' }])), required },
    },
  });
  const none = { properties: {} };
  // Base offers three fields, with only address mandatory. In stored, countryId is hidden and
  // townId is mandatory too.
  const base = { zaldekForm: address(['address', 'countryId', 'townId'], ['address']), playerForm: none };
  const stored = {
    zaldekForm: address(['address', 'townId'], ['address', 'townId']),
    playerForm: none,
    inscriptionInternalTitles: { Direccion: 'Dónde vives' },
  };

  it('gives back what was stored if nothing is touched', () => {
    expect(new FieldTables(base, stored).choice()).toEqual(stored);
  });

  it('shows a field that is made mandatory, and frees one that is hidden', () => {
    const tables = new FieldTables(base, stored);
    const [, country, town] = tables.sections[0].rows;
    // The stored choice hides countryId, so making it mandatory has to show it as well.
    tables.changeRequired(country, 'require', true);
    // Hiding townId drops its mandatory mark, and showing it again does not bring the mark back.
    tables.changeRequired(town, 'show', false);
    tables.changeRequired(town, 'show', true);
    expect(tables.choice().zaldekForm).toEqual(address(['address', 'countryId', 'townId'], ['address', 'countryId']));
  });

  it('drops even the locked fields with their section, and brings back only those', () => {
    const tables = new FieldTables(base);
    tables.changeSection(tables.sections[0], false);
    expect(tables.choice().zaldekForm).toEqual(none);

    const reopened = new FieldTables(base, tables.choice());
    expect(reopened.choice().zaldekForm).toEqual(none);
    // Only address returns, the one field that base itself makes mandatory; countryId and townId
    // stay hidden.
    reopened.changeSection(reopened.sections[0], true);
    expect(reopened.choice().zaldekForm).toEqual(address(['address'], ['address']));
  });
});

describe('ConditionTable', () => {
  const [x, y, z] = ['x', 'y', 'z'].map((id) => ({ id, description: id }));

  it('links each condition once, and offers none twice', () => {
    const table = new ConditionTable([x, y, z], [x, { ...z, required: true }]);
    // Row 0 goes from x to y and row 1, with z, is removed. The added row has no condition yet, so
    // check() fails until z is chosen for it.
    table.change(table.rows()[0], { conditionId: 'y' });
    table.remove(table.rows()[1]);
    table.addCheckForm();
    expect(table.check()).toBe(false);
    table.change(table.rows()[1], { conditionId: 'z' });

    expect(table.check()).toBe(true);
    // z was stored as mandatory, but that mark went with the removed row, so its new link is
    // optional. Among the options x is free again, while y and z are held by rows.
    expect(table.links()).toEqual(['y', 'z'].map((id) => ({ inscriptionCheckFormId: id, required: false })));
    expect(table.options().map(({ disabled }) => disabled)).toEqual([false, true, true]);
  });
});

describe('custom sections', () => {
  it('are read by their own names and written back bare, whatever those contain', () => {
    // Parsed from text because JSON.parse makes __proto__ an ordinary property, whereas an object
    // literal would set the prototype instead.
    const schema = (size: string, proto: string) =>
      JSON.parse(`{ "type": "object", "required": [], "properties": { "__proto__": {
        "type": "object", "description": "", "required": ["${size}"],
        "properties": { "${size}": { "type": "SELECTOR", "options": ["S", "M"] }, "${proto}": { "type": "DATE" } } } } }`);
    // Only the leading number pairs go: 7__1__talla__niño becomes talla__niño, and the double
    // underscore inside the name survives. The JSON round trip compares what serialising would
    // keep.
    const written = generateCustomFormSchema(customSectionsOf(schema('7__1__talla__niño', '7__2____proto__')));
    expect(JSON.parse(JSON.stringify(written))).toEqual(schema('talla__niño', '__proto__'));
  });

  it('are known again although somebody has renamed them', () => {
    // Writes the sections to a schema and reads them back, matching them against the earlier ones
    // if those are given.
    const read = (sections: Record<string, string[]>, before?: CustomSection[]) => {
      const entries = Object.entries(sections).map(([title, fields]) => ({ title, description: '', fields }));
      const customSections = entries.map(({ fields, ...section }) => ({
        ...section,
        customFields: fields.map((name) => ({ name, type: 'TEXT' as const, required: false })),
      }));
      return customSectionsOf(generateCustomFormSchema(customSections), before);
    };
    const idsOf = (sections: CustomSection[]) =>
      sections.map(({ id, customFields }) => [id, customFields.map((field) => field.id)]);
    const before = read({ Kit: ['Size', 'Name'], Trip: [] });
    // Shirt stands where Kit stood and Print where Name stood, so both take over the old ids. New
    // has no predecessor and gets its own title as id.
    expect(idsOf(read({ Shirt: ['Size', 'Print'], Trip: [], New: [] }, before))).toEqual([
      ['Kit', ['Size', 'Name']],
      ['Trip', []],
      ['New', []],
    ]);
    // A known name outweighs the position: Trip and Kit swap places, and Name moves up to first,
    // yet each keeps its id.
    expect(idsOf(read({ Trip: [], Kit: ['Name'] }, before))).toEqual([
      ['Trip', []],
      ['Kit', ['Name']],
    ]);
  });
});

describe('boundOf', () => {
  const members = ['a', 'b', 'c'].map((id) => ({ id, title: id }));

  // The other bound counts only while it is switched on: max 1 with min 2 gives 2 if showMin is
  // true, but stays 1 if it is false. The group size is the last word, so max 4 with min 4 still
  // ends at 3.
  it.each([
    ['min', { min: 7 }, 3],
    ['min', { min: -1 }, 0],
    ['min', { min: null }, 0],
    ['min', { min: 3, showMax: true, max: 2 }, 2],
    ['max', { max: 5 }, 3],
    ['max', { max: 1, showMin: true, min: 2 }, 2],
    ['max', { max: 1, showMin: false, min: 2 }, 1],
    ['max', { max: 4, showMin: true, min: 4 }, 3],
  ] as const)('limits %s of %o in a group of three to %i', (which, values, expected) => {
    expect(boundOf(which, { ...childGroupValues({}), members, ...values })).toBe(expected);
  });
});

describe('registrationValues', () => {
  // Without an id the record is new and starts active. With an id, a missing switch means hidden.
  it.each([
    ['a new registration', { title: 'Campus' }, true],
    ['a hidden one that lacks the switch', { id: '7' }, false],
    ['a visible one', { id: '7', active: true }, true],
  ])('starts %s as its list shows it', (_, record, isVisible) => {
    expect(registrationValues(record).active).toBe(isVisible);
  });
});

describe('inscriptionDefinition', () => {
  it('leaves out what was not chosen, and sends switched-off bounds as null', () => {
    // Only showMin is switched on here, so the max of 2 must not be sent.
    const group = { ...childGroupValues({ title: 'Extras' }), showMin: true, max: 2 };
    const values = {
      ...registrationValues({ title: 'Campus', seasonId: '1' }),
      optionalChildInscriptionsGroups: [group],
    };
    // The strict comparison also fails on keys that are present but undefined, so values left out
    // must be absent altogether.
    expect(inscriptionDefinition(values, {} as InscriptionQuestions, [])).toStrictEqual({
      inscription: {
        childInscriptions: [],
        childInscriptionsOptionalGroups: [
          { id: null, title: 'Extras', description: '', max: null, min: 0, childInscriptions: [] },
        ],
        ...{ private: false, title: 'Campus', description: '', seasonId: '1' },
        ...{ active: true, forTeam: false, tutorNumber: 0, sections: [] },
      },
      inscriptionPrices: [],
      inscriptionRelationCheckForms: [],
    });
  });
});
