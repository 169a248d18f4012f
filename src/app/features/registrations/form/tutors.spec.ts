/*
 * Checks from what age people answer for themselves, and how many tutors a form that asks for two
 * will accept.
 */
import type { Me } from '@core/records';
import { FormTutors, isOfAge } from './tutors';

describe('who answers for themselves', () => {
  // Months count from zero, so 5 is June and today is 2026-06-01. A birth date of 2008-06-01 gives
  // exactly 18 years, one day later still gives 17.
  beforeEach(() => vi.useFakeTimers({ now: new Date(2026, 5, 1) }));

  it.each([
    ['born 18 years ago today', { userData: { birthdate: '2008-06-01' } }, undefined, true],
    ['18 tomorrow', { userData: { birthdate: '2008-06-02' } }, undefined, false],
    ["a user, by the session's own record", { id: '5', userData: {} }, { id: '5', birthdate: '2012-01-01' }, false],
    ['a user whose birth date is unknown', { id: '5', userData: {} }, { id: '5', birthdate: null }, true],
    ['a child whose birth date is unknown', { id: '6', userData: {} }, { id: '5', birthdate: null }, false],
  ])('%s', (_, applicant, me, expected) => {
    expect(isOfAge(applicant, me as Me | undefined)).toBe(expected);
  });
});

it('a form that asks for two tutors refuses one, and takes one who has nobody else to name', () => {
  const ana = { firstName: 'Ana', lastName: 'Gil', birthdate: '1980-01-02' };
  // The owner starts out ticked, so one ticked tutor plus one row makes the two asked for. Without
  // the row, 1 is less than 2.
  const tutors = new FormTutors([{ name: 'Ana Gil', tutor: { userData: ana, owner: true } }], [], 2);
  vi.spyOn(tutors.rows, 'read').mockReturnValue([ana]);
  expect(tutors.fault()).toBeNull();
  vi.spyOn(tutors.rows, 'list').mockReturnValue([]);
  expect(tutors.fault()).toMatchObject({ text: 'module.registrations.tutor_number_error' });
});
