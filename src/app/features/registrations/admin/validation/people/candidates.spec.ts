/*
 * Tests how people named in a request are matched with users of the club. The first group picks
 * users by birth date, the second marks the likely ones among such rows, and the third asks
 * whether a new person is probably a user already. Most cases are table rows that change one
 * detail of a shared example. The functions return new rows and leave their input alone, so the
 * examples need no reset between cases.
 */
import { applicantCandidates, candidateRow, seemsToBe, tutorCandidates, withLikely } from './candidates';

const users = [
  { id: '1', birthdate: '2012-06-15', userTypeId: '1' },
  { id: '2', birthdate: '2012-06-15', userTypeId: '2' },
  { id: '3', birthdate: '2012-06-15', userTypeId: '1' },
  { id: '4', birthdate: null, userTypeId: '1' },
];
const idsOf = (rows: { id: string }[]) => rows.map(({ id }) => id).join();

describe('the users that a person of a request may be', () => {
  // The second case is turned round to 2012-06-15 before it is compared. The user type plays no
  // part for applicants, so user 2 is listed. Without a birth date nobody is found, not even user
  // 4, who has none either.
  it.each([
    ['2012-06-15', '1,2,3'],
    ['15/06/2012', '1,2,3'],
    [null, ''],
  ])('for an applicant born on %s', (birthdate, ids) => {
    expect(idsOf(applicantCandidates(users, birthdate))).toBe(ids);
  });

  // Somebody born on 2012-06-15 turns 18 on the first of these days and is still 17 on the second,
  // when the list is empty whoever the users are. On the first, user 2 drops out by type and user
  // 3 as the applicant.
  it.each([
    ['2030-06-15', '1'],
    ['2030-06-14', ''],
  ])('for a tutor, on %s, are people of age other than the applicant', (today, ids) => {
    expect(idsOf(tutorCandidates(users, '2012-06-15', '3', today))).toBe(ids);
  });
});

describe('of the users who were born on the same day', () => {
  const amparo = { firstName: 'Amparo', lastName: 'Peris' };
  const rows = [
    { id: '1', ...amparo, email: 'Amparo@correo.example' },
    { id: '2', ...amparo, secondSurname: 'Soler' },
    { id: '3', firstName: 'Carla', lastName: 'Gil' },
  ].map(candidateRow);

  // A namesake who is already the tutor decides alone, whatever the address. Otherwise the address
  // counts: the default one fits row 1 apart from a capital letter, and row 2 has none that could
  // contradict it. Carla as tutor changes nothing, since only namesakes are asked.
  it.each<[string, string[], string, string?]>([
    ['all namesakes are likely', [], '1,2'],
    ['only the one who is the tutor already', ['1'], '1'],
    ['also if they come later', ['2'], '2'],
    ['both, if both are tutors', ['1', '2'], '1,2'],
    ['but no tutor with another name', ['3'], '1,2'],
    ['none whose account has another address than the request', [], '2', 'otra@correo.example'],
    ['unless they are the tutor already', ['1'], '1', 'otra@correo.example'],
  ])('%s', (_, tutors, likely, sent = 'amparo@correo.example') => {
    const marked = withLikely(rows, amparo, [sent, ''], ({ id }) => tutors.includes(id));
    expect(idsOf(marked.filter(({ isLikely }) => isLikely))).toBe(likely);
  });
});

describe('a new person seems to be a user of the club', () => {
  const [day, email] = ['2015-06-07', 'penalver@correo.example'];
  const nicolas = { firstName: 'Nicolás', lastName: 'Peñalver', secondSurname: 'Llopis', birthdate: day, email };
  const user = { id: '1', userTypeId: '1', ...nicolas };
  const other = { email: 'otro@correo.example', birthdate: '2017-01-02' };

  // Each case overrides fields of the new person; the user stays the same. "Penalber" passes
  // because a surname of more than six letters may differ by two, while "Pérez" is three letters
  // shorter than "Peñalver" and fails.
  it.each([
    ['has the same name', {}, true],
    ['has a short first name', { firstName: 'Nico' }, true],
    ['has no second surname', { secondSurname: null }, true],
    ['has both surnames in one field', { lastName: 'Peñalver Llopis', secondSurname: null }, true],
    [
      'has a surname in the field of the first name',
      { firstName: 'Nicolás Peñalver', lastName: 'Llopis', secondSurname: null },
      true,
    ],
    ['has a mistyped surname', { lastName: 'Penalber' }, true],
    ['has the surnames the other way round', { lastName: 'Llopis', secondSurname: 'Peñalver' }, true],
    ['is their twin, so that the office is asked once', { firstName: 'Martín' }, true],
    ['has other surnames', { lastName: 'García', secondSurname: 'Ruiz' }, false],
    ['has only the second surname in common', { lastName: 'Pérez' }, false],
    ['has another birth date, and the same address', { birthdate: other.birthdate }, true],
    ['has another birth date and another address', other, true],
    ['has these, and only one surname to go by', { ...other, secondSurname: null }, false],
    ['is their brother', { firstName: 'Martín', birthdate: other.birthdate }, false],
  ])('if it %s', (_, typed, isLikely) => {
    expect(seemsToBe(user, { ...nicolas, ...typed })).toBe(isLikely);
  });

  it('if the club does not know the birth date of somebody with that name', () => {
    expect(seemsToBe({ ...user, birthdate: null }, { ...nicolas, ...other })).toBe(true);
    // An unknown birth date never counts as the same day, so with another first name the equal
    // surnames are not enough.
    expect(seemsToBe({ ...user, birthdate: null }, { ...nicolas, ...other, firstName: 'Martín' })).toBe(false);
  });
});
