/*
 * Checks how SignUpForm restores itself after it was left: which typed rows come back, and how the
 * ids from typed() and lostFields() follow the dirty state of a private field. The forms are built
 * directly from minimal schemas, without a TestBed.
 */
import type { InscriptionSchemas } from '@core/records';
import { FormTutors } from './tutors';
import { GlobalInscriptionsService } from '../schema/global-inscriptions.service';
import { SignUpForm } from './sign-up-form';
import type { FormContent } from './sign-up-form';

it('brings back the typed rows of a list, but none that was left blank', () => {
  const form = new SignUpForm(new GlobalInscriptionsService(), {
    mode: 'signUp',
    schemas: {} as InscriptionSchemas,
    stored: {},
    tutors: new FormTutors([], [], 0),
    typed: { tutors: [{ firstName: '', email: null }, { firstName: 'Ana' }] },
  });
  // The first row holds only '' and null, so refill drops it and sets the row count to 1 before
  // patching.
  expect(form.tutors?.rows.read()).toMatchObject([{ firstName: 'Ana' }]);
});

it('names the private answers that a reload has emptied, until they are typed again', () => {
  const allergies = { type: 'string' };
  const schemas = { zaldekForm: { properties: { UserMedical: { properties: { allergies } } } } };
  const open = (more: Partial<FormContent>) =>
    new SignUpForm(new GlobalInscriptionsService(), {
      ...{ mode: 'signUp', schemas: schemas as unknown as InscriptionSchemas, stored: { allergies: 'Known' } },
      ...more,
    });
  const form = open({});
  expect(form.typed().entered).toEqual([]);
  form.group.controls['allergies'].markAsDirty();
  expect(form.typed().entered).toEqual(['allergies']);

  const reloaded = open({ lost: ['allergies'] });
  // The stored value 'Known' makes no difference: a private field named in lost counts as lost
  // while its control is pristine.
  expect(reloaded.lostFields().map(({ id }) => id)).toEqual(['allergies']);
  reloaded.group.controls['allergies'].markAsDirty();
  expect(reloaded.lostFields()).toEqual([]);
});
