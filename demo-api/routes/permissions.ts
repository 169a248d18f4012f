/*
 * Manages which roles people hold in a club and who may publish, comment and notify. Role changes
 * go through giveRole and dropRole, after plainRole has checked the role and membersNamed the
 * people. Permissions exist on two levels: club.permissions holds the defaults per role, and
 * person.permissions holds a person's own settings per club, with an entry only where one was
 * made. Deleting such an entry is therefore different from storing false.
 */
import type { RoleCode } from '../../src/app/core/records/platform.ts';
import type { PermissionCode } from '../../src/app/core/records/users.ts';
import { del, get, patch, post, Refusal, roles, selfOr } from '../core/api.ts';
import type { Call } from '../core/api.ts';
import { findOr404, listOf, notFound } from '../core/records.ts';
import { rolesIn } from '../core/session.ts';
import { db } from '../core/store.ts';
import type { Person } from '../core/store.ts';
import { roleCatalogue } from '../data/catalogues.ts';
import { clubPart, dropRole, giveRole } from '../data/people.ts';
import { findPerson, peopleOf, permissionCodes, permissionsIn } from '../domain/people.ts';
import { findTeam, memberRecord, teamRecord } from '../domain/teams.ts';
import { managedPeople } from '../domain/user-rows.ts';

/** Editors may not manage permissions, since they could grant them to themselves. */
const administrators = roles('ADM');

// The roles of one person

/** Returns a role with its teams in the requested season, or with the people it relates to. */
get(
  '/clubs/:club/users/:user/roles',
  selfOr('user', 'ADM', 'ACC', 'EDI', 'COO', 'COA'),
  ({ club, me, params, query }) => {
    const person = findPerson(params['user'])!;
    const { season } = query;
    // Teams of other clubs are dropped, and without a season the teams of all seasons remain. The
    // member callback adds fields to each team record.
    const teamsOf = (teamIds: string[], member: (teamId: string) => object) =>
      teamIds
        .map(findTeam)
        .filter((team) => team.clubId === club.id && (!season || team.seasonId === season))
        .map((team) => ({ ...teamRecord(team), ...member(team.id) }));
    const brief = (relative: Person) => {
      const { id, username, firstName, lastName, secondSurname, birthdate, email } = relative;
      // Phone numbers come from the part kept for this club, while the other fields belong to the
      // person.
      const { phone1, phone2, phone3 } = clubPart(relative, club.id);
      return { id, username, firstName, lastName, secondSurname, birthdate, email, phone1, phone2, phone3 };
    };

    const held = person.roles.filter((role) => role.clubId === club.id);
    const entries = held.map(({ code, teamRole }) => {
      const teamIds = teamRole.map(({ teamId }) => teamId);
      // TUT lists the people this person supervises; SUP below is the reverse and lists those who
      // supervise this person.
      if (code === 'TUT') {
        return { code, info: db.people.filter(({ id }) => person.supervised.includes(id)).map(brief) };
      }
      if (code === 'SUP') {
        return { code, info: db.people.filter(({ supervised }) => supervised.includes(person.id)).map(brief) };
      }
      if (code === 'MEM') return { code, description: clubPart(person, club.id).memberNumber, info: null };
      if (!['PLA', 'COA', 'COO'].includes(code)) return { code, info: null };
      const info = teamsOf(teamIds, (teamId) => {
        const player = person.playerIn[teamId];
        // Players are looked up in playerIn, both kinds of team staff in coachIn. Without an entry
        // for the team, the record is returned without teamMember.
        const member = code === 'PLA' ? player : person.coachIn[teamId];
        return {
          ...(member && { teamMember: [member] }),
          ...(code === 'PLA' && player && { player: memberRecord(person, teamId, me) }),
        };
      });
      // The Set names a team once even if it occurs in several seasons: teams named A, A and B
      // give 'A,B'.
      return { code, description: [...new Set(info.map(({ editableName }) => editableName))].join(','), info };
    });
    const favourites = teamsOf(person.favouriteTeams, () => ({}));
    // Favourite teams are added as an entry with the code TFN, although they are not among the
    // person's roles.
    const shown = [...entries, ...(favourites.length ? [{ code: 'TFN', info: favourites }] : [])];
    // A team role without teams in this season is not held in it.
    return shown.filter(({ code, info }) => !['PLA', 'COA', 'COO'].includes(code) || info?.length);
  },
);

/** Finds a club-wide role. Only a super administrator may grant the super administrator role. */
function plainRole({ me, club, params }: Call): RoleCode {
  const role = findOr404(roleCatalogue, ({ code }) => code === params['role'], 'EROLENOTEXISTS');
  // Removing a role goes through this check too, so an administrator without SDM can neither grant
  // nor take it.
  if (role.code === 'SDM' && !rolesIn(me!, club.id).includes('SDM')) throw new Refusal(403, 'EFORBIDDEN');
  return role.code;
}

const membersNamed = ({ club, params }: Call): Person[] => {
  const ids = listOf(params['users']);
  const people = peopleOf(club.id).filter(({ id }) => ids.includes(id));
  // One unknown id refuses the whole request, before a role has been changed for the others.
  if (people.length < ids.length) throw notFound('EUSERNOTEXISTS');
  return people;
};

post('/clubs/:club/users/:users/roles/:role', roles('ADM'), (call) => {
  const code = plainRole(call);
  for (const person of membersNamed(call)) giveRole(person, code, call.club.id);
  return {};
});

del('/clubs/:club/users/:users/roles/:role', roles('ADM'), (call) => {
  const code = plainRole(call);
  for (const person of membersNamed(call)) {
    dropRole(person, code, call.club.id);
    // Membership is held both as a role and as this flag, so both must be cleared together.
    if (code === 'MEM') clubPart(person, call.club.id).member = false;
  }
  return {};
});

/** Makes people members and sets their member number; null clears the number. */
patch('/clubs/:club/member', roles('ADM', 'ACC', 'EDI', 'COO', 'COA'), (call) => {
  const { club, body } = call;
  for (const person of managedPeople(call, body.id)) {
    giveRole(person, 'MEM', club.id);
    const part = clubPart(person, club.id);
    part.member = true;
    // A missing number leaves the stored one alone, null empties it, and 0 is kept as '0'.
    if (body.memberNumber !== undefined)
      part.memberNumber = body.memberNumber === null ? '' : String(body.memberNumber);
  }
  return {};
});

// Who may publish, comment and notify

get('/clubs/:club/permission/roles', administrators, ({ club, query }) => {
  const codes = query['codes'] ? listOf(query['codes']) : permissionCodes;
  return Object.fromEntries(Object.entries(club.permissions).filter(([code]) => codes.includes(code)));
});

post('/clubs/:club/permissions/roles', administrators, ({ club, body }) => {
  for (const code of permissionCodes) {
    // The loops run over the codes and roles the club already has, so unknown names in the body
    // are ignored. A value that is not a boolean leaves the setting as it was, which allows
    // partial bodies.
    for (const role of Object.keys(club.permissions[code]) as (keyof (typeof club.permissions)['PUB'])[]) {
      const allowed = body[code]?.[role];
      if (typeof allowed === 'boolean') club.permissions[code][role] = allowed;
    }
  }
  return club.permissions;
});

/** Lists the people with their own permission settings. `allow` keeps only the allowed or the blocked ones. */
get('/clubs/:club/permission/users', administrators, ({ club, query }) =>
  peopleOf(club.id)
    .map((person) => ({ person, ...permissionsIn(person, club) }))
    .filter(({ user }) => {
      // The query value is text, so the settings are compared as text. A person with PUB false and
      // NTF true appears under both 'true' and 'false'; without allow, having one setting is
      // enough.
      const settings = Object.values(user).map(String);
      return query['allow'] ? settings.includes(query['allow']) : settings.length;
    })
    .map(({ person, user, role }) => ({
      user: {
        id: person.id,
        first_name: person.firstName,
        last_name: [person.lastName, person.secondSurname].filter(Boolean).join(' '),
        username: person.username,
        birthdate: person.birthdate,
      },
      rolePermission: role,
      userPermission: user,
    })),
);

const permissionCode = ({ params }: Call): PermissionCode =>
  findOr404(permissionCodes, (entry) => entry === params['code'], 'EPERMISSIONNOTEXISTS');
const memberNamed = ({ club }: Call, id: unknown): Person => findOr404(peopleOf(club.id), String(id), 'EUSERNOTEXISTS');

post('/clubs/:club/permissions/:code/user', administrators, (call) => {
  const person = memberNamed(call, call.body.userId);
  // The club's entry is created on the first setting. Anything but true is stored as an explicit
  // false, which overrides what the role allows.
  (person.permissions[call.club.id] ??= {})[permissionCode(call)] = call.body.allow === true;
  return {};
});

del('/clubs/:club/permission/:code/user/:user', administrators, (call) => {
  // Deleting the entry makes the role's default apply again, as in the NTF check for senders. If
  // the person has no settings in this club, nothing happens.
  delete memberNamed(call, call.params['user']).permissions[call.club.id]?.[permissionCode(call)];
  return {};
});
