/*
 * Checks which marks stand in brackets behind a name, depending on the namesakes in sight and on
 * whether the reader may see addresses. `provide` sets up the injector with simple services, and
 * `whoIs` or `personChoices` does the rest. The people are variations of one child, each differing
 * in just what a case needs.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { AuthService } from '@core/services/auth.service';
import { DateService } from '@core/services/date.service';
import { Injector } from '@angular/core';
import { personChoices, whoIs } from './who';
import type { Known } from './who';

const leo = { id: '1', firstName: 'Leo', lastName: 'Ribelles', birthdate: '2013-09-30', email: 'a@mail.es' };
/**
 * Shares name and address with the child, so the birth date is what tells them apart.
 */
const father = { ...leo, id: '2', birthdate: '1980-05-01' };
/** Somebody has opened this account in the child's name. */
const double = { ...leo, id: '3', lastName: 'RIBELLES', secondSurname: 'Quesada', email: 'b@mail.es' };
/**
 * Has the child's birth date and address but another first name, and so is no namesake.
 */
const twin = { ...leo, id: '4', firstName: 'Lea', username: 'lea' };

/**
 * `readsAddresses` answers every question about roles, and dates come back as they are, so the
 * expected marks do not depend on a locale.
 */
function provide(readsAddresses: boolean) {
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService(),
      { provide: AuthService, useValue: { hasSomeRole: () => readsAddresses } },
      { provide: DateService, useValue: { getLocalDate: (day: string) => day } },
    ],
  });
  return TestBed.inject(Injector);
}

/**
 * Without translations the key itself is what appears.
 */
const neverSignedIn = 'module.shared.access.never_signed_in';

// The columns are the case, the person, the people in sight, and the marks without their brackets.
// A mark is told only if it rules out a namesake that is still left: with `father` and `double`,
// the birth date rules out the first and the address the second.
it.each<[string, Known, Known[] | undefined, string]>([
  ['nobody else has the name', leo, [leo, twin], ''],
  ['a namesake was born on another day', leo, [leo, father], '2013-09-30'],
  ['a namesake was born on the same day', leo, [leo, double], 'a@mail.es'],
  ['there are both', leo, [father, double], '2013-09-30, a@mail.es'],
  ['the club does not know the birth date', { ...leo, birthdate: null }, [father], ''],
  [
    'neither birth date nor address differ',
    { ...leo, username: 'leo' },
    [{ ...leo, id: '9', username: 'leo2' }],
    'leo',
  ],
  [
    'the club has registered one of them itself',
    { ...leo, registrationStatus: 2 },
    [{ ...leo, id: '9' }],
    neverSignedIn,
  ],
  ['a request describes them rightly', leo, [{ ...leo, id: undefined }], ''],
  ['a request comes from another address', leo, [{ ...leo, id: undefined, email: 'B@mail.es' }], 'a@mail.es'],
  ['a request writes the same address in capitals', leo, [{ ...leo, id: undefined, email: 'A@mail.es' }], ''],
  ['a question names one person only', leo, undefined, '2013-09-30, a@mail.es'],
  ['of whom the club knows little', { ...leo, birthdate: null, email: null, username: 'leo' }, undefined, 'leo'],
])('tells who somebody is if %s', (_case, person, others, marks) => {
  const name = [person.firstName, person.lastName].join(' ');
  // Without marks there must be no empty brackets either.
  expect(whoIs(provide(true), person, others)).toBe(name + (marks && ` (${marks})`));
});

it('tells no address to those who may not read any', () => {
  // The birth dates agree and the addresses are withheld, so the username is the next mark that
  // differs.
  expect(whoIs(provide(false), { ...leo, username: 'leo' }, [{ ...double, username: 'leo3' }])).toBe(
    'Leo Ribelles (leo)',
  );
});

it('tells the options of a select apart', () => {
  provide(true);
  // `personChoices` calls `inject` and needs the context. The function it returns does not.
  const choices = TestBed.runInInjectionContext(personChoices)([leo, father, double, twin]);
  expect(choices.map(({ id, name }) => `${id} ${name}`)).toEqual([
    '1 Leo Ribelles (2013-09-30, a@mail.es)',
    '2 Leo Ribelles (1980-05-01)',
    '3 Leo RIBELLES Quesada (2013-09-30, b@mail.es)',
    '4 Lea Ribelles',
  ]);
});
