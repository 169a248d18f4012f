import type { Me } from '@core/records';
import { isOfAge } from './tutors';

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
