import type { InscriptionSchemas } from '@core/records';
import { FormTutors } from './tutors';
import { GlobalInscriptionsService } from '../schema/global-inscriptions.service';
import { SignUpForm } from './sign-up-form';

it('brings back the typed rows of a list, but none that was left blank', () => {
  const form = new SignUpForm(new GlobalInscriptionsService(), {
    mode: 'signUp',
    schemas: {} as InscriptionSchemas,
    stored: {},
    tutors: new FormTutors([], [], 0),
    typed: { tutors: [{ firstName: '', email: null }, { firstName: 'Ana' }] },
  });
  expect(form.tutors?.rows.read()).toMatchObject([{ firstName: 'Ana' }]);
});
