/*
 * Defines the user table and the lookups behind its column filters. A text typed into a filter
 * goes to a lookup, which can answer with user ids, and the table's `keys` then compare those ids
 * with its rows. Rows are built by functions, so they reflect the data at the time of the request.
 * The lookup of people may reach further than the table, which lists only what `peopleSeenBy`
 * gives.
 */
import { roles } from '../core/api.ts';
import type { Call } from '../core/api.ts';
import { rolesIn } from '../core/session.ts';
import { db } from '../core/store.ts';
import { lookupModel, tableModel } from '../core/tables.ts';
import { roleCatalogue } from '../data/catalogues.ts';
import { holdsRole } from '../domain/accounting.ts';
import { movementsOf } from '../domain/movements.ts';
import { families, peopleSeenBy, userRow } from '../domain/user-rows.ts';
import { placeholderEmail } from '../settings.ts';

const staff = roles('ADM', 'ACC', 'EDI', 'COO', 'COA');
/** Editors look people up to write about them, but get no list with their data. */
const peopleOffice = roles('ADM', 'ACC', 'COO', 'COA');

type UserRow = ReturnType<typeof userRow>;

/** The account's state, by the codes of the state filter. */
function stateOf(row: UserRow): string | null {
  // The first test that fits decides, so the order matters. With `registrationStatus` 3, a
  // `lockedStatus` of 3 still gives BLOCKED, and one of 1 gives null before data protection is
  // looked at.
  if (row.registrationStatus === 1) return null;
  if (row.lockedStatus === 3) return 'BLOCKED';
  if (row.lockedStatus === 4) return 'BLOCKEDBYTUTOR';
  if (row.registrationStatus === 3 && row.lockedStatus === 1) return null;
  if (row.registrationStatus === 3) return row.dataProtection ? 'ACTIVE' : 'DATAPROTECTION';
  // Reached only when `registrationStatus` is neither 1 nor 3. The placeholder address is tested
  // first, so such an account shows NOMAIL even if it has an active token.
  if (row.email === placeholderEmail) return 'NOMAIL';
  if (row.minor && row.password) return 'TUTORPENDING';
  return row.tokenActive ? 'PENDING' : 'SENDKEY';
}

/**
 * Follows the order of the catalogue and skips codes that it does not have.
 */
const roleIds = (codes: string[]) => roleCatalogue.filter(({ code }) => codes.includes(code)).map(({ id }) => id);

tableModel('User', {
  right: peopleOffice,
  // Clients, providers and billing profiles are only listed when the query filters by user type.
  rows: (call) => {
    // Worked out once for the request and shared by all rows.
    const family = families();
    return peopleSeenBy(call)
      .filter(({ type }) => type === 'NOR' || call.body.filter?.queries?.userTypeId)
      .map((person) => {
        const row = userRow(person, call.club, family);
        const ids = roleIds(rolesIn(person, call.club.id));
        const { id, username, firstName, lastName } = person;
        // The accounting's list of clients reads these three.
        const party = { name: firstName, cif: person.cif[0] ?? null, actions: { id, username, firstName, lastName } };
        // The later parts win over fields of the same name in `row`. The role ids appear under two
        // names, so a filter on either column finds them.
        return { ...row, ...party, userRole_id: ids, userRole_roleId: ids, stateCode: stateOf(row) };
      });
  },
  keys: {
    // Filters on these two columns match user ids, not names or team ids.
    surnames: ({ id }) => id,
    teams: ({ id }) => id,
    // The column and the row's field have different names, so the filter needs this bridge.
    userClub_verified: (row) => row['userClubOne_verified'],
    state: ({ stateCode }) => stateCode,
  },
});

// Column filters

/** Who reads the books also finds those who have left the club, because the list of movements still names them. */
function peopleToFind(call: Call) {
  const movements = holdsRole(call, 'ADM', 'ACC') ? movementsOf(call.club.id) : [];
  // A movement can name two people, and the set below removes repeats. An id that matches nobody
  // in `db.people` adds no row.
  const holders = movements.flatMap(({ userId, payUserId }) => [userId, payUserId]);
  const ids = new Set([...peopleSeenBy(call).map(({ id }) => id), ...holders]);
  return db.people.filter(({ id }) => ids.has(id));
}

lookupModel('User', {
  right: staff,
  rows: (call) =>
    peopleToFind(call).map((person) => {
      const { id, username, firstName, lastName, secondSurname, email, birthdate } = person;
      // Leaving out empty parts avoids a trailing blank when there is no second surname.
      const surnames = [lastName, secondSurname].filter(Boolean).join(' ');
      const fullName = `${firstName} ${surnames}`;
      const teams = person.roles.flatMap((role) => role.teamRole.map(({ teamId }) => teamId));
      // The full name is repeated under several keys because a lookup names the column it
      // searches, such as `User_slug`.
      const names = { firstName, surnames, slug: fullName, name: fullName, fullName };
      return { id, username, ...names, email, birthdate, teams, cif: person.cif };
    }),
  choices: ['teams'],
});

/**
 * These must match the codes that `stateOf` returns, or a choice would find no rows. Its null
 * result has no choice here.
 */
const states = [
  'NOMAIL',
  'SENDKEY',
  'PENDING',
  'TUTORPENDING',
  'BLOCKED',
  'BLOCKEDBYTUTOR',
  'ACTIVE',
  'DATAPROTECTION',
];
lookupModel('User_state', {
  right: staff,
  rows: () => states.map((state) => ({ state })),
  choices: ['state'],
});
lookupModel('User_seasons', {
  right: staff,
  rows: () => db.seasons.map(({ title }) => ({ seasons: title, title })),
  choices: ['seasons'],
});
lookupModel('UserClub', {
  right: staff,
  rows: () => [{ verified: true }, { verified: false }],
  choices: ['verified'],
});
lookupModel('UserRole', {
  right: staff,
  rows: () => roleCatalogue.map(({ id, code }) => ({ id, roleCode: code })),
  choices: ['roleCode'],
});
lookupModel('Section', {
  right: staff,
  rows: ({ club }) => club.record.section.map((section) => ({ ...section })),
  choices: ['name'],
});
lookupModel('Team', {
  right: staff,
  // Teams are offered under the name the club gave them, or under `name` where that is empty.
  rows: ({ club }) =>
    db.teams
      .filter(({ clubId }) => clubId === club.id)
      .map(({ id, editableName, name }) => ({ id, finalName: editableName || name })),
  choices: ['finalName'],
});
