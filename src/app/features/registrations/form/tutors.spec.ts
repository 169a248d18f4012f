import type { Json, Me, Tutor } from '@core/records';
import { FormTutors, isOfAge } from './tutors';

describe('who answers for themselves', () => {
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

describe('the tutors of a form', () => {
  const ana = { firstName: 'Ana', lastName: 'Gil', birthdate: '1980-01-02' };
  const owner = { name: 'Ana Gil Mora', tutor: { userData: ana, owner: true } };
  const stored = { name: 'Ana Gil Mora', tutor: { userId: '7', owner: true } };

  it.each<[string, { name: string; tutor: Tutor }, object, string | undefined]>([
    ['too few are named', owner, {}, 'tutor_number_error'],
    ['the other parent is named, too', owner, { ...ana, firstName: 'Luis' }, undefined],
    ['a mother names herself twice', owner, { ...ana, firstName: 'ana' }, 'same_tutor_twice'],
    ['she has an account', stored, ana, 'same_tutor_twice'],
    ['a namesake was born on another day', owner, { ...ana, birthdate: '1950-01-02' }, undefined],
  ])('%s', (_case, first, second, fault) => {
    const tutors = new FormTutors([first], [], 2);
    vi.spyOn(tutors.rows, 'read').mockReturnValue([second as Json]);
    if (!Object.keys(second).length) vi.spyOn(tutors.rows, 'list').mockReturnValue([]);
    expect(tutors.fault()).toEqual(fault ? expect.objectContaining({ text: `module.registrations.${fault}` }) : null);
  });

  it('may be a mother and a grandmother of one name, who both have accounts', () => {
    const tutors = new FormTutors([stored, { name: stored.name, tutor: { userId: '8' } }], [], 2);
    tutors.known[1].selected.setValue(true);
    expect(tutors.fault()).toBeNull();
  });
});
