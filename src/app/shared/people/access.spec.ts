/*
 * Checks which sentences `accessTexts` picks for a given viewer, person and list of tutors, and
 * whether it marks the access as doubtful. Most cases go through `saidOf`, which shrinks the
 * result to the last parts of the keys, so that a table row can state it in a few words. The first
 * word names the access itself, the words after it are doubts, and an empty string means that
 * nothing is said. The last test reads the values instead, because the keys do not show how people
 * are named.
 */
import { accessTexts } from './access';
import type { Access } from './access';
import type { Known } from './who';

/**
 * Has no address, so no account counts as having a strange one unless a case adds an address to
 * the record.
 */
const leo = { id: '1', firstName: 'Leo', lastName: 'Quesada', birthdate: '2015-03-02' };
const teresa = { id: '2', firstName: 'Teresa', lastName: 'Quesada' };
/**
 * Status 3 is the one that `accessTexts` takes for activated.
 */
const ramon = { id: '3', firstName: 'Ramón', lastName: 'Vidal', email: 'ramon@mail.es', registrationStatus: 3 };
/**
 * The missing `id` alone makes this viewer unconfirmed, since a missing status counts as
 * activated.
 */
const newcomer = { ...ramon, id: undefined, registrationStatus: undefined };

/** Returns the last part of each text's key, with a question mark behind them if something speaks against the access. */
function saidOf(access: Access, tutors: Parameters<typeof accessTexts>[1] = []): string {
  // Both functions only fill in values, which `saidOf` drops, so simple ones will do.
  const { texts, isDoubtful } = accessTexts(access, tutors, { who: ({ email }) => email ?? '', day: String });
  return texts.map(({ key }) => key.split('.').at(-1)).join(' ') + (isDoubtful ? '?' : '');
}

// Each row gives what differs from the ordinary access, the tutors the child has already, and the
// expected words. The silent rows end early: the person has no `id`, or the viewer's `id` is that
// of the person or of a present tutor.
it.each<[string, Partial<Access>, (typeof teresa)[], string]>([
  ['a parent signs up their own first child', { person: { ...leo, id: undefined } }, [], ''],
  ['a new parent comes with a new child', { viewer: newcomer, person: { ...leo, id: undefined } }, [], ''],
  ['a parent signs the same child up again', { viewer: teresa }, [teresa], ''],
  ['somebody of age signs themselves up', { viewer: leo }, [], ''],
  ['the club knows the child and the parent, not that they belong together', {}, [], 'tutor'],
  ['the child has a tutor', {}, [teresa], 'another_tutor?'],
  ['nobody has confirmed the address of a new tutor', { viewer: newcomer, described: leo }, [], 'tutor unconfirmed?'],
  ['the office links a new tutor of its own accord', { viewer: newcomer }, [], 'tutor'],
  [
    'a known tutor was invited and has never signed in',
    { viewer: { ...ramon, registrationStatus: 2 }, described: leo },
    [],
    'tutor unconfirmed?',
  ],
  ['the tutor has no address to sign in with', { viewer: { ...newcomer, email: '' }, described: leo }, [], 'tutor'],
  [
    'the request describes the child rightly',
    { described: { firstName: 'LEO', birthdate: leo.birthdate } },
    [],
    'tutor',
  ],
  ['the request says nothing of the child', { described: {} }, [], 'tutor not_described?'],
  [
    'the request gives another birth date',
    { described: { ...leo, birthdate: '2014-01-01' } },
    [],
    'tutor other_birthdate?',
  ],
  ['the account has the same name and birth date', { as: 'account', viewer: { ...leo, id: '9' } }, [], 'account'],
  [
    'the account belongs to somebody else',
    { as: 'account', viewer: { ...ramon, birthdate: '1999-12-30' } },
    [],
    'account other_name other_birthdate?',
  ],
])('%s', (_case, access, tutors, expected) => {
  // `access` comes last, so a row replaces whole fields: without any, Ramón becomes the tutor of
  // Leo of the office's own accord.
  expect(saidOf({ as: 'tutor', viewer: ramon, person: leo, ...access }, tutors)).toBe(expected);
});

/** Whose address the child's record has, and that of the account in the child's name. */
it.each([
  ['leo', 'leo', 'account'],
  ['leo', 'LEO', 'account'],
  ['leo', 'teresa', 'account'],
  ['leo', 'ramon', 'account'],
  ['leo', 'stranger', 'account other_email?'],
  ['leo', '', 'account'],
  ['teresa', 'teresa', 'account'],
  ['teresa', 'ramon', 'account'],
  // The club cannot know whether it is the child's own.
  ['teresa', 'leo', 'account other_email?'],
  ['stranger', 'teresa', 'account'],
  ['stranger', 'leo', 'account other_email?'],
  ['', 'leo', 'account'],
  ['', 'ramon', 'account'],
])('a record with the address of "%s" and an account with that of "%s"', (known, email, expected) => {
  // The capital in "Ramon" shows that the tutors' addresses are compared without regard to case,
  // too.
  const tutors = [
    { ...teresa, email: 'teresa' },
    { ...ramon, email: 'Ramon' },
  ];
  // Name and birth date agree and the `id` differs, so the address alone decides. An empty one on
  // either side raises no doubt.
  expect(saidOf({ as: 'account', viewer: { ...leo, id: '9', email }, person: { ...leo, email: known } }, tutors)).toBe(
    expected,
  );
});

it('a tutor’s own account is not the child’s', () => {
  // For an account, being a tutor does not count as having the access. Ramón has no birth date
  // here, so only the name can differ.
  expect(saidOf({ as: 'account', viewer: ramon, person: leo }, [ramon])).toBe('account other_name?');
});

// The first row needs the time cut off the birth date, and the second has none to compare. In the
// third, "Canoves" merely begins with the same letters as "Cano".
it.each([
  [{ firstName: 'Dario', lastName: 'CANO', birthdate: '2000-01-18T00:00:00.000Z' }, 'account'],
  [{ firstName: 'Darío', lastName: 'Cano Rius', birthdate: null }, 'account'],
  [{ firstName: 'Darío', lastName: 'Canoves', birthdate: '2000-01-18' }, 'account other_name?'],
])('an account of Darío Cano Rius opens the record of %o', (player, expected) => {
  const viewer = { firstName: 'Darío', lastName: 'Cano', secondSurname: 'Rius', birthdate: '2000-01-18' };
  // The viewer has no `id` but no address either, so "unconfirmed" is not among the expected
  // words.
  expect(saidOf({ as: 'account', viewer, person: { id: '1', ...player } })).toBe(expected);
});

it('tells a new tutor with the name of the present one apart', () => {
  // The other `id` keeps her from being taken for the tutor who has the access already.
  const double = { ...teresa, id: '4', email: 'otra@mail.es' };
  const told = { who: ({ email, lastName }: Known) => email ?? lastName!, day: String };
  const { texts } = accessTexts({ as: 'tutor', viewer: double, person: leo }, [teresa], told);
  expect(texts[0].values).toEqual({ viewer: 'otra@mail.es', person: 'Quesada', tutors: 'Quesada' });
});
