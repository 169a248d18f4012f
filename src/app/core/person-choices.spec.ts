/*
 * Labels five people of similar names with `personChoices` and compares the results.
 */
import { TestBed } from '@angular/core/testing';
import { personChoices } from './person-choices';
import { DateService } from './services/date.service';

const leo = { firstName: 'Leo', lastName: 'Ribelles' };

it('tells namesakes apart by their birth dates, or else by their user names', () => {
  // The day comes back unchanged, so the labels depend on no locale.
  TestBed.configureTestingModule({
    providers: [{ provide: DateService, useValue: { getLocalDate: (day: string) => day } }],
  });
  // Names are compared in lower case, so 1 to 4 are namesakes, while the second surname sets 5
  // apart. The date marks only 1: 2 and 3 share theirs, and 4 has none.
  const people = [
    { id: '1', ...leo, birthdate: '1980-05-01', username: 'leo' },
    { id: '2', ...leo, birthdate: '2013-09-30', username: 'leo2' },
    { id: '3', firstName: 'leo', lastName: 'ribelles', birthdate: '2013-09-30', username: 'leo3' },
    { id: '4', ...leo, birthdate: null, username: 'leo4' },
    { id: '5', ...leo, secondSurname: 'Quesada', birthdate: '2013-09-30', username: 'leo5' },
  ];
  const choices = TestBed.runInInjectionContext(personChoices)(people);
  expect(choices.map(({ id, name }) => `${id} ${name}`)).toEqual([
    '1 Leo Ribelles (1980-05-01)',
    '2 Leo Ribelles (leo2)',
    '3 leo ribelles (leo3)',
    '4 Leo Ribelles (leo4)',
    '5 Leo Ribelles Quesada',
  ]);
});
