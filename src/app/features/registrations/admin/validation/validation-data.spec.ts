/*
 * Pins down the rules by which a validation works out its payer, the tutors it keeps and sends,
 * the registrations somebody is already in, and the season of the team choice. The functions are
 * called directly with plain objects, so nothing has to be set up or mocked. Most cases are table
 * rows that hold a description, the input and the expected result.
 */
import type { InscriptionsWithRequests } from '@communications/api-inscriptions.service';
import type { JoinedInscriptionData, Tutor, ValidationBody } from '@core/records';
import { acceptedBefore, payerOf, tutorEntry, validationData } from './validation-data';

const account = { UserPaymentData: { IBAN: 'ES12' } };
/**
 * A second IBAN, so that a result shows whether the account came from the tutor or from the
 * child's form.
 */
const childs = { UserPaymentData: { IBAN: 'ES34' } };
const card = { UserPaymentInfo: { id: 'pm_1' } };

describe('the payer of a validation', () => {
  // Without a body nothing has been decided yet, and undefined is passed on. Otherwise the
  // defaults fill in what a row leaves out. The request always offers `account` as its own payer
  // data.
  const payer = (ownerId: string | null, body?: Partial<ValidationBody>) =>
    payerOf({ ownerId, payerData: account }, body && ({ tutorData: [], zaldekForm: {}, ...body } as ValidationBody));
  // The paying tutor stands second, behind an empty one, so the owner flag has to be what finds
  // them, not the position.
  const tutor = (more: Tutor) => ({ tutorData: [{}, { owner: true, ...more }] });

  // After the name come the owner's id, the decided body, and the expected user id and data. The
  // kinds of nothing differ: a null user id is the request's own, undefined is a new person, {}
  // means no payment data was given, and null data means the child's form does not count. With
  // owner 7 and applicant 9 the form is ignored; with 9 and 9 its account is used.
  it.each([
    ['is whoever the request names until somebody has decided', null, undefined, null, account],
    ['is a linked tutor, with a stored account', null, tutor({ userId: '7' }), '7', {}],
    ['is a linked tutor, with the account that was chosen', null, tutor({ userId: '7', ...account }), '7', account],
    ['is a new tutor, who has nothing stored', null, tutor(card), undefined, card],
    ['is a new tutor, with their own account', null, { ...tutor(account), zaldekForm: childs }, undefined, account],
    [
      'is a new tutor without an account, which the child has',
      null,
      { ...tutor({}), zaldekForm: childs },
      undefined,
      {},
    ],
    ['is a new applicant', null, { zaldekForm: account }, undefined, account],
    ['is an applicant who is linked to a user', null, { userId: '9', zaldekForm: account }, '9', account],
    [
      'is a member, by the account that was chosen in the form',
      '9',
      { userId: '9', zaldekForm: account },
      '9',
      account,
    ],
    ['is a parent, whatever the form of the child holds', '7', { userId: '9', zaldekForm: account }, '7', null],
  ])('%s', (_, ownerId, body, userId, data) => {
    expect(payer(ownerId, body)).toEqual({ userId, data });
  });
});

// The ids of the entry and its request are dropped in both cases. Linking to user 5 also drops the
// telephone, while a new tutor keeps it; the owner flag and the account survive either way.
it('sends nothing of a linked tutor but how they pay', () => {
  const mother = { id: '1', requestId: '2', owner: true, userClub: { phone1: '600' }, ...account };
  expect(tutorEntry(mother, { userId: '5' })).toEqual({ userId: '5', owner: true, ...account });
  expect(tutorEntry(mother, {})).toEqual({ owner: true, userClub: { phone1: '600' }, ...account });
});

// Each title maps to the states of its requests. Here 4 and 5 count and 1, 2 and 3 do not, in
// whatever order they stand: [2, 5] and [5, 2] both report their title, [2] does not.
it.each([
  ['another request for it is accepted', { Liga: [2, 5] }, 'Liga'],
  ['another request for it awaits a team', { Liga: [2, 4] }, 'Liga'],
  ['only this request is there', { Liga: [2] }, ''],
  ['another one is pending, incomplete or rejected', { Liga: [2, 2, 1, 3] }, ''],
  ['another registration is accepted', { Liga: [2], Campus: [5] }, ''],
  ['two are accepted, and a third one is not', { Liga: [2, 5], Torneo: [5, 2], Stage: [2] }, 'Liga,Torneo'],
])('tells the registrations in which somebody is already, if %s', (_, states, titles) => {
  const inscriptions = Object.entries(states).map(([title, all]) => ({
    ...{ id: title, title },
    inscriptionRequest: all.map((status) => ({ status })),
  }));
  // Campus is not among the registrations asked about, so its accepted request must not show up.
  const found = acceptedBefore({ inscriptions } as InscriptionsWithRequests, ['Liga', 'Torneo', 'Stage']);
  expect(found.join()).toBe(titles);
});

// Flags and registrations are matched by position, and the first true one decides: [false, true,
// true] picks position 1, season B. No true flag, or no list at all, gives no season.
it.each([
  ['the only one', [true], 'A'],
  ['the first', [true, false, false], 'A'],
  ['the one between', [false, true, false], 'B'],
  ['the last', [false, false, true], 'C'],
  ['the first of two', [false, true, true], 'B'],
  ['none', [false, false], undefined],
  ['none, in an older request', undefined, undefined],
])('starts the choice of a team in the season of the registration that leads to one: %s', (_, forTeamArr, season) => {
  // Always three registrations, so rows with fewer flags also show that a missing flag counts as
  // false.
  const inscriptions = ['A', 'B', 'C'].map((seasonId) => ({ seasonId }));
  const request = validationData({ inscriptions, forTeamArr } as JoinedInscriptionData);
  expect(request.teamSeason).toBe(season);
});

describe('the tutors of a request', () => {
  const userData = { firstName: 'Ana', lastName: 'Gil', birthdate: '1980-01-02' };
  const mother: Tutor = { id: '1', userData, userClub: { phone1: '600' } };
  /** All that is known of a father and a grandfather of one name, who share a telephone. */
  const undated = (id: string, identificationDocument: string, email = 'casa@mail.es'): Tutor => ({
    ...{ id, userData: { firstName: 'José', lastName: 'García', email }, userClub: { phone1: '600' } },
    userDocumentation: { identificationDocumentType: 'nif', identificationDocument },
  });
  const tutorsOf = (...tutorData: Tutor[]) =>
    validationData({ inscriptions: [], tutorData } as unknown as JoinedInscriptionData).tutorData;

  // The last column lists the ids that remain: "1,2" keeps both entries, a single id means they
  // were merged. The same first name, last name and birth date merge, even if only one entry has a
  // second surname. Without birth dates, a shared name, e-mail and telephone are not enough, but
  // one shared document is. The first entry is kept unless the second one pays.
  it.each<[string, Tutor, Tutor, string]>([
    ['the other parent', mother, { id: '2', userData: { ...userData, firstName: 'Luis' } }, '1,2'],
    ['a grandmother of the same name', mother, { id: '2', userData: { ...userData, birthdate: '1950-01-02' } }, '1,2'],
    ['two users of whom nothing else is known', { id: '1', userId: '7' }, { id: '2', userId: '8' }, '1,2'],
    ['father and grandfather, without birth dates', undated('1', '1A'), undated('2', '2B'), '1,2'],
    ['those two, without documents', undated('1', ''), undated('2', ''), '1,2'],
    [
      'a mother and somebody of her name without a birth date',
      mother,
      { id: '2', userData: { ...userData, birthdate: undefined } },
      '1,2',
    ],
    ['one document', undated('1', '1A'), undated('2', '1A'), '1'],
    ['the same parent', mother, { id: '2', userData: { ...userData, secondSurname: 'Mora' } }, '1'],
    ['the same parent, who pays', mother, { id: '2', userData, owner: true, ...account }, '2'],
    ['the same parent, with an account', mother, { id: '2', userId: '7', userData }, '1'],
  ])('are %s', (_, first, second, ids) => {
    // Where one entry is left, it is compared with the union of both, so a user id, account or
    // telephone known from just one of them has to survive the merge.
    const tutors = tutorsOf(first, second);
    expect(tutors.map(({ id }) => id).join()).toBe(ids);
    // Whichever entry is kept, nothing is lost that only one of them tells.
    if (tutors.length === 1) expect(tutors[0]).toMatchObject({ ...second, ...mother, id: ids, userData: {} });
  });
});
