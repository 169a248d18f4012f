/*
 * Checks the plain functions behind a person's pages: the bodies that the forms send, and the
 * preferences, switches, roles, team blocks and achievements worked out from a record. A form test
 * opens a form on a stored record, changes some controls and compares the body that would be sent.
 * Nothing is rendered and no request is made. Whether a comparison uses `toMatchObject` or
 * `toEqual` matters: the first ignores further fields, the second only those that are undefined.
 */
import type { Achievement, Me, SupervisedInfo, UserRecord, UserRole, UserTeamEntry } from '@core/records';
import { environment } from '@environments/environment';
import { percentReached, splitAchievements } from '../profile/achievements/achievement-rules';
import { actionsOf, currentRoles, roleChoices } from '../roles/role-rules';
import {
  clientBody,
  clubBody,
  contactBody,
  personalBody,
  personalForm,
  personalValues,
  schoolBody,
} from '../settings/forms/user-forms';
import { preferencesOf } from '../settings/notifications/notice-kinds';
import { tutorAccess } from '../settings/privacy/privacy-rules';
import { teamBlocks } from '../sports-data/team-blocks';

/**
 * The cast lets a test name just the fields it is about. A function that begins to read another
 * field gets undefined here, not a compile error.
 */
const record = (fields: object) => fields as UserRecord;

describe('the personal data form', () => {
  // Holds the awkward values on purpose for the tests below: the placeholder address, a phone
  // stored as 0, and a `MED` document next to the passport.
  const stored = record({
    ...{
      firstName: 'Vega',
      lastName: 'Mengual',
      gender: 'other',
      birthdate: '2001-03-01',
      email: environment.placeholderEmail,
    },
    userClub: [{ phone1: 0, verified: true, extra: 'Capitana', familiarStatus: 'Numerosa', school: 'Marjal' }],
    userDocumentation: [
      { id: '1', identificationDocumentType: 'Pasaporte', identificationDocument: 'P1' },
      { id: '2', identificationDocumentType: 'MED' },
    ],
  });
  const address = {
    id: '7',
    address: 'Calle Mayor, 1',
    countryId: '724',
    regionId: '46',
    townId: '469',
    postalCodeId: '46991',
  };
  // Fills the form as a page would on opening. Marking it pristine afterwards makes the stored
  // values count as untouched, so a test that plays a user's typing has to mark its control dirty
  // itself.
  const opened = (user: UserRecord) => {
    const form = personalForm({ isAdmin: false, isCoach: false });
    form.patchValue(personalValues(user));
    form.markAsPristine();
    return form;
  };

  it('sends everything that is stored, except for the placeholder address and a medical document', () => {
    const form = opened(stored);
    expect(form.valid).toBe(true);
    const person = personalBody(form.getRawValue(), stored, true);
    // A stored phone of 0 goes out as null, not as the number 0.
    expect(person).toMatchObject({ gender: 'other', userClub: { familiarStatus: 'Numerosa', phone1: null } });
    // With false as the third argument, `familiarStatus` must not be in the body at all.
    expect(personalBody(form.getRawValue(), stored, false).userClub).not.toHaveProperty('familiarStatus');
    expect(person).not.toHaveProperty('email');
    // `toMatchObject` also compares the length of an array, so this fails if document 2, the `MED`
    // one, is sent as well.
    expect(person.userDocumentation).toMatchObject([{ id: '1' }]);
    expect(schoolBody(form.getRawValue())).toEqual({ school: 'Marjal', verified: true, extra: 'Capitana' });
  });

  it('removes only the identity document that was taken off the form', () => {
    const form = opened(stored);
    // Row 0 is the passport with id 1. The blank row added next goes out under id -1, while 1
    // moves to the removal list. Document 2 must not appear there, although the form does not send
    // it either.
    form.controls.userDocumentation.removeAt(0);
    form.controls.userDocumentation.addRow();
    expect(personalBody(form.getRawValue(), stored, false)).toMatchObject({
      userDocumentation: [{ id: '-1' }],
      userDocumentationRemove: ['1'],
    });
  });

  it.each([
    [
      { member: true, memberNumber: '009', school: null },
      { member: true, memberNumber: '009' },
    ],
    [
      { member: true, memberNumber: null },
      { member: true, memberNumber: '' },
    ],
    [{ member: false, memberNumber: '009' }, { member: false }],
  ])('sends a member number only of members: %j', (values, body) => {
    // `toEqual` takes an undefined field for a missing one, but not a null or empty one. So a null
    // school must not go out as null, whereas a member's null number must become an empty text.
    expect(clubBody(values)).toEqual(body);
  });

  it('saves a changed phone beside a stored one that is no number', () => {
    // `phone1` holds a note behind its digits. As long as nobody touches it, it must neither block
    // the form nor be sent, hence the undefined in the expected body. `phone2` shows the rewriting
    // of a prefix, from +34 to 0034.
    const user = record({ ...stored, userClub: [{ phone1: '600123456 (madre)', phone2: '+34 600123457' }] });
    const form = opened(user);
    const { phone1, phone3 } = form.controls;
    // `setValue` runs the validators and does not mark the control dirty, while `markAsDirty` does
    // not run them. A validator that looks at the dirty state therefore needs this order.
    phone3.markAsDirty();
    phone3.setValue('600 12 34 58');
    expect(form.valid).toBe(true);
    expect(contactBody(form.getRawValue(), user).userClub).toEqual({
      phone1: undefined,
      phone2: '0034600123457',
      phone3: '600123458',
    });
    phone1.markAsDirty();
    // The same kind of text that was accepted as stored is refused once it is typed.
    phone1.setValue('600123456 (padre)');
    expect(phone1.valid).toBe(false);
  });

  it.each([
    ['an emptied postal code', { postalCodeId: '' }, { postalCodeId: '' }],
    [
      'a country without regions',
      { place: { countryId: '20', regionId: '', townId: '' } },
      { countryId: '20', regionId: null, townId: null },
    ],
  ])('sends %s', (_, change, body) => {
    const user = record({ ...stored, userAddress: [address] });
    const form = opened(user);
    form.controls.userAddress.at(0).patchValue(change);
    // The address goes out whole, with its id 7. The emptied postal code stays an empty text, but
    // the region and town of a country without regions become null.
    expect(contactBody(form.getRawValue(), user).userAddress).toEqual([{ ...address, ...body }]);
  });

  it("removes a client's emptied tax id by its former text", () => {
    const client = record({ firstName: 'Bar', userCif: [{ cif: 'B1' }] });
    // The removal names the stored text B1, because the form's own field is empty by now.
    expect(clientBody({ name: 'Bar', email: '', cif: '' }, client)).toEqual({ firstName: 'Bar', userCifRemove: 'B1' });
  });
});

it('sends all 34 preferences, and an opt-out of an unknown channel after its row', () => {
  // `SMS` is outside the declared types, hence the cast. It adds one row to the 34, which makes
  // 35. The `OTHER` entry does not come back as active.
  const list = preferencesOf([
    { section: 'NONE', type: 'SMS' as 'PUSH' },
    { section: 'TRAININGS', type: 'EMAIL' },
    { section: 'OTHER', type: 'PUSH' },
  ]);
  expect(list).toHaveLength(35);
  expect(list.filter(({ active }) => active)).toEqual([
    { type: 'EMAIL', section: 'TRAININGS', active: true },
    { type: 'SMS', section: 'NONE', active: true },
  ]);
});

// The first two rows differ in the password alone, which turns `activatesOnSave` into
// `cannotActivate`. In the last two, lock 3 counts as frozen and lock 4 does not.
it.each([
  [2, 1, true, { activatesOnSave: true, cannotActivate: false }],
  [2, 1, false, { activatesOnSave: false, cannotActivate: true }],
  [3, 4, false, { isAllowed: false, isFrozen: false, cannotActivate: false }],
  [2, 3, false, { isAllowed: false, isFrozen: true, cannotActivate: false }],
])(
  'offers a tutor the right switch at status %i, lock %i, password %s',
  (registrationStatus, lockedStatus, password, expected) => {
    expect(
      tutorAccess(record({ registrationStatus, lockedStatus }), {
        lockedStatus,
        password,
        publicationPermissions: false,
      }),
    ).toMatchObject(expected);
  },
);

it('lets a tutor keep a child signed in whose link has no state yet', () => {
  // Neither the link nor the record carries a `lockedStatus` here, and that absence must not read
  // as a lock.
  const link = { password: true, publicationPermissions: false } as SupervisedInfo;
  expect(tutorAccess(record({ registrationStatus: 3 }), link).isAllowed).toBe(true);
});

describe('roles', () => {
  // Deliberately out of the summary's order. `PLA` belongs to a past season and `TFN` to none, so
  // both drop out of the summary.
  const held = [
    { code: 'MEM' },
    { code: 'PLA', info: [{ seasonId: 'old' }] },
    { code: 'FAN' },
    { code: 'ADM' },
    { code: 'SDM' },
    { code: 'TFN', info: [] },
  ] as UserRole[];

  it('orders the summary, and leaves out a team role of past seasons', () => {
    expect(currentRoles(held, ['now', 'next']).map(({ code }) => code)).toEqual(['SDM', 'ADM', 'MEM']);
  });

  it('blocks held plain roles, and offers no team role without sections', () => {
    const free = roleChoices(true, false, held).filter(({ blocked }) => !blocked);
    expect(free.map(({ code }) => code)).toEqual(['TUT', 'EDI', 'ACC']);
  });

  it.each([
    ['ADM', { isMe: true }, []],
    ['ADM', {}, ['remove']],
    ['TFN', {}, []],
    ['TFN', { isMe: true }, ['remove']],
    ['PLA', { isAdmin: false }, ['view']],
  ])('gives %s with %j the actions %j', (code, viewer, expected) => {
    // The row's viewer overrides the defaults, so an empty one means an administrator looking at
    // somebody else. That viewer may remove `ADM` but not `TFN`; for one's own roles it is the
    // other way round.
    expect(actionsOf(code, { isAdmin: true, isSuperAdmin: false, isMe: false, ...viewer })).toEqual(expected);
  });

  it('lets a coach edit their players, and a coordinator remove players and coaches', () => {
    // Each entry is both a player's and a coach's. Team 2 yields the player block for the coach,
    // team 1 yields both for the coordinator, and team 3, where the viewer has no role, yields
    // nothing.
    const entries = ['1', '2', '3'].map((id) => ({ team: { id }, player: {}, coach: {} })) as UserTeamEntry[];
    const viewer = [
      { code: 'COA', teamRole: [{ teamId: '2' }] },
      { code: 'COO', teamRole: [{ teamId: '1' }] },
    ] as Me['roles'];
    expect(teamBlocks(entries, false, viewer).map((block) => [block.team.id, block.kind, block.canDelete])).toEqual([
      ['2', 'player', false],
      ['1', 'player', true],
      ['1', 'coach', true],
    ]);
  });
});

it('puts the nearest achievements first, and caps their progress', () => {
  const all = [
    [5, null],
    [3, 2],
    [2, 1],
    [2, 9],
  ].map(([total, progress], id) => ({
    id,
    total,
    userAchievement: progress && { progress },
  })) as unknown as Achievement[];
  const { pending } = splitAchievements(all);
  expect(pending.map(({ id }) => id)).toEqual([3, 1, 2, 0]);
  expect(percentReached(pending[0])).toBe(100);
});
