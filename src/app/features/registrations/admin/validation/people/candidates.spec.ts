import { applicantCandidates, tutorCandidates } from './candidates';

const users = [
  { id: '1', birthdate: '2012-06-15', userTypeId: '1' },
  { id: '2', birthdate: '2012-06-15', userTypeId: '2' },
  { id: '3', birthdate: '2012-06-15', userTypeId: '1' },
  { id: '4', birthdate: null, userTypeId: '1' },
];
const idsOf = (rows: { id: string }[]) => rows.map(({ id }) => id).join();

describe('the users that a person of a request may be', () => {
  it.each([
    ['2012-06-15', '1,2,3'],
    ['15/06/2012', '1,2,3'],
    [null, ''],
  ])('for an applicant born on %s', (birthdate, ids) => {
    expect(idsOf(applicantCandidates(users, birthdate))).toBe(ids);
  });

  it.each([
    ['2030-06-15', '1'],
    ['2030-06-14', ''],
  ])('for a tutor, on %s, are people of age other than the applicant', (today, ids) => {
    expect(idsOf(tutorCandidates(users, '2012-06-15', '3', today))).toBe(ids);
  });
});
