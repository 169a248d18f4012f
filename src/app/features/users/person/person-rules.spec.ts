import type { Achievement, Me, UserRecord, UserRole, UserTeamEntry } from '@core/records';
import { environment } from '@environments/environment';
import { changedFields } from '@shared/forms/changes';
import { paymentSums } from '../general/payment-summary.component';
import { percentReached, splitAchievements } from '../profile/achievements/achievement-rules';
import { actionsOf, currentRoles, roleChoices } from '../roles/role-rules';
import {
  changeMemberStatus,
  clientBody,
  clientGroup,
  contactBody,
  contactGroup,
  documentGroup,
  emailControl,
  personalBody,
  personalForm,
  personalRequests,
} from '../settings/forms/user-forms';
import type { ContactGroup } from '../settings/forms/user-forms';
import { preferencesOf } from '../settings/notifications/notice-kinds';
import { tutorAccess } from '../settings/privacy/privacy-rules';
import { teamBlocks } from '../sports-data/team-blocks';

const record = (fields: object) => fields as UserRecord;
const sent = (value: unknown) => JSON.parse(JSON.stringify(value));

describe('the personal data form', () => {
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
  const outsider = { isAdmin: false, isCoach: false };

  it('sends neither the placeholder address nor fields that the viewer cannot edit', () => {
    const form = personalForm(stored, outsider);
    const request = personalBody(stored, form);
    expect(form.valid).toBe(true);
    expect(request.gender).toBe('other');
    expect(request).not.toHaveProperty('email');
    const { club, person } = personalRequests(request, form);
    expect(person.userClub).not.toHaveProperty('familiarStatus');
    expect(club).toEqual({ school: 'Marjal' });
  });

  it('removes only the identity document that was taken off the form', () => {
    const form = personalForm(stored, outsider);
    form.controls.documents.setControl(0, documentGroup());
    expect(personalBody(stored, form)).toMatchObject({
      userDocumentation: [{ id: '-1' }],
      userDocumentationRemove: ['1'],
    });
  });

  it('sends each change to where it belongs, and the stored number with a renewed membership', () => {
    const user = record({ ...stored, secondSurname: 'Gil', userClub: [{ school: 'Marjal', memberNumber: '009' }] });
    const form = personalForm(user, { isAdmin: true, isCoach: false });
    const before = structuredClone(personalBody(user, form));
    form.patchValue({
      identity: { secondSurname: '' },
      contact: { phones: { phone2: '600 123 456' } },
      club: { member: true },
    });
    changeMemberStatus(form.controls.club.controls.memberNumber, true, '009');
    expect(personalRequests(changedFields(before, personalBody(user, form)), form)).toEqual({
      club: { member: true, memberNumber: '009' },
      person: { secondSurname: '', userClub: { phone2: '600123456' } },
    });
  });

  it('accepts an address with a plus sign', () => {
    expect(emailControl({ email: 'vega+club@correo.example' }).valid).toBe(true);
  });

  it('saves a changed phone beside a stored one that is no number', () => {
    const user = record({ userClub: [{ phone1: '600123456 (madre)', phone2: '+34 600123457' }] });
    const { phones } = contactGroup(user).controls;
    phones.controls.phone3.setValue('600 12 34 58');
    expect(phones.valid).toBe(true);
    expect(contactBody(user, phones.parent as ContactGroup)).toEqual({
      phone1: '600123456 (madre)',
      phone2: '+34 600123457',
      phone3: '600123458',
    });
    phones.controls.phone1.setValue('600123456 (padre)');
    expect(phones.valid).toBe(false);
  });

  it('clears an emptied postal code and place, and keeps a place whose list has not arrived', () => {
    const user = record({
      userAddress: [{ id: '7', address: '', countryId: '724', regionId: '46', townId: '469', postalCodeId: '46991' }],
    });
    const form = contactGroup(user);
    form.controls.addresses.at(0).patchValue({ postalCodeId: '', townId: null });
    form.controls.addresses.at(0).markAsDirty();
    expect(sent(contactBody(user, form)).userAddress).toEqual([
      { id: '7', countryId: '724', townId: null, postalCodeId: '' },
    ]);
  });

  it("removes a client's emptied tax id by its former text", () => {
    const client = record({ firstName: 'Bar', userCif: [{ cif: 'B1' }] });
    const form = clientGroup(client);
    const before = clientBody(client, form);
    form.patchValue({ cif: '' });
    expect(changedFields(before, clientBody(client, form))).toEqual({ userCifRemove: 'B1' });
  });
});

it('sends all 34 preferences, and an opt-out of an unknown channel after its row', () => {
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

it.each([
  [2, 1, true, { activatesOnSave: true, cannotActivate: false }],
  [2, 1, false, { activatesOnSave: false, cannotActivate: true }],
  [3, 4, false, { isAllowed: false, isFrozen: false, cannotActivate: false }],
  [2, 3, false, { isAllowed: false, isFrozen: true, cannotActivate: false }],
])(
  'offers a tutor the right switch at status %i, lock %i, password %s',
  (registrationStatus, lockedStatus, password, expected) => {
    expect(tutorAccess(record({ registrationStatus, lockedStatus }), { lockedStatus, password })).toMatchObject(
      expected,
    );
  },
);

describe('roles', () => {
  const held = [
    { code: 'MEM' },
    { code: 'PLA', info: [{ seasonId: 'old' }] },
    { code: 'FAN' },
    { code: 'ADM' },
    { code: 'SDM' },
    { code: 'TFN', info: [] },
  ] as UserRole[];

  it('orders the summary, and leaves out a team role of past seasons', () => {
    expect(currentRoles(held, 'now').map(({ code }) => code)).toEqual(['SDM', 'ADM', 'MEM']);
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
    expect(actionsOf(code, { isAdmin: true, isSuperAdmin: false, isMe: false, ...viewer })).toEqual(expected);
  });

  it('lets a coach edit their players, and a coordinator remove players and coaches', () => {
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

it('sums signed movements in four statuses only', () => {
  const movements = [
    { id: '1', paymentStatus: 'PAID', value: 500 },
    { id: '2', paymentStatus: 'PAID', value: -200 },
    { id: '3', paymentStatus: 'ERRORPAID', value: 900 },
  ] as const;
  expect(paymentSums(movements).map(({ amount }) => amount)).toEqual([300, 0, 0, 0]);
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
