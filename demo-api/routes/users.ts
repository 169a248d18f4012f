/*
 * Registers the demo API's routes for people: their profile, club data, teams, files,
 * verification, and the links between guardians and children. Each route pairs a path with a
 * right, which is checked apart from the handler, and some handlers add finer checks of their own.
 * Handlers find people through named or memberNamed, which throw for an unknown id, and then
 * change the objects of the shared db directly. A guardian's link exists only as a child's id in
 * the guardian's supervised list, while the roles TUT and SUP have to be kept in step with it.
 */
import type { UserDocumentation } from '../../src/app/core/records/users.ts';
import { anyone, applicantOr, del, get, patch, post, put, Refusal, roles, selfOr } from '../core/api.ts';
import type { Call, Right } from '../core/api.ts';
import { reaches } from '../core/mail.ts';
import { foldText, listOf, notFound } from '../core/records.ts';
import { rolesIn } from '../core/session.ts';
import { db } from '../core/store.ts';
import type { Person } from '../core/store.ts';
import { keepFile } from '../core/uploads.ts';
import { clubPart, dropRole, giveRole } from '../data/people.ts';
import { sendAddressCheck } from '../domain/account-mails.ts';
import { leaveClub } from '../domain/memberships.ts';
import { billingData } from '../domain/accounting.ts';
import { ageOf, belongsTo, briefUser, findPerson, readsPrivate, socialData, userRecord } from '../domain/people.ts';
import { storedDocument } from '../domain/personal-files.ts';
import { findTeam, teamRecord } from '../domain/teams.ts';
import { detailsRow, families, managedPeople, peopleSeenBy, userTypeId } from '../domain/user-rows.ts';

const staff = roles('ADM', 'ACC', 'EDI', 'COO', 'COA');

/**
 * Throws for an unknown id, so callers use the result without a check for undefined.
 */
const named = (id: string | undefined): Person => {
  const person = findPerson(id);
  if (!person) throw notFound('EUSERNOTEXISTS');
  return person;
};

/** Finds a person who belongs to the club. */
const memberNamed = ({ club }: Call, id: unknown): Person => {
  // The id may come from a request body, where it can be a number, hence the conversion. Somebody
  // outside the club gets the same error code as an id that does not exist.
  const person = named(String(id));
  if (!belongsTo(person, club.id)) throw notFound('EUSERNOTEXISTS');
  return person;
};

// One person

get('/users', anyone, ({ me, club, query }) => {
  const { id, username, token } = query;
  if (!id && !username) throw new Refusal(400, 'EINVALIDUSER');
  // Lists give a private player this user name, so links to their profile contain it.
  if (username === 'undefined') return [{ username, dataPrivacy: true }];
  // The id wins when both are sent. A user name must match exactly, including upper and lower
  // case.
  const person = id ? findPerson(id) : db.people.find((entry) => entry.username === username);
  // An account without a club has no page, but its owner may still sign in.
  if (!person || (username && !person.clubs.length && person !== me)) return [];
  const expands = listOf(query['expands']);
  // The full record goes to callers who may read private data, and to those whose token reaches
  // this person even if they are not signed in as them. Everybody else continues to the short form
  // below.
  if (readsPrivate(me, person, club?.id) || reaches(token, person)) return [userRecord(person, club?.id, expands)];
  // Takes the birthdate out of the short form, so it cannot slip into the answer through the
  // spread on the next line.
  const { birthdate: _birthdate, ...brief } = briefUser(person, me, club?.id);
  return [brief.username === 'undefined' ? brief : { ...brief, ...socialData(person) }];
});

/**
 * These fields are copied from the body as they come. The user name, e-mail address and lock are
 * absent because the handler treats each with its own conditions. The satisfies clause makes the
 * compiler reject a name that is not a key of Person.
 */
const personalFields = [
  'firstName',
  'lastName',
  'secondSurname',
  'birthdate',
  'gender',
  'birthplace',
  'textBirthplace',
  'civilState',
  'biography',
  'twitter',
  'facebook',
  'instagram',
  'tittok',
  'youtube',
  'twitch',
  'linkedin',
  'dataPrivacy',
  'dataProtection',
] satisfies (keyof Person)[];

/** Only the club may change these fields of a person's club data. */
const clubFields = ['member', 'memberNumber', 'verified', 'familiarStatus', 'extra'];

/**
 * Only undefined counts as absent, so an empty text, false or null is copied and can clear a
 * field. From { firstName: '', gender: undefined } it keeps just firstName.
 */
const pick = (body: Record<string, unknown>, fields: string[]) =>
  Object.fromEntries(fields.filter((field) => body[field] !== undefined).map((field) => [field, body[field]]));

/** Updates a person's club data, limited to the fields that the caller may change. */
function editClubPart({ me, club, body }: Call, person: Person, changes: Record<string, unknown> = body): void {
  // This check comes before clubPart is asked for the data of this club.
  if (!belongsTo(person, club.id)) throw notFound('EUSERNOTEXISTS');
  const isStaff = rolesIn(me!, club.id).some((code) => ['SDM', 'ADM', 'COO', 'COA'].includes(code));
  const part = clubPart(person, club.id);
  // Only fields that the stored part already has can change, and clubId never does. If the part
  // holds phone1 and verified and somebody without a staff role sends both, only phone1 is kept.
  const known = Object.keys(part).filter((field) => field !== 'clubId' && (isStaff || !clubFields.includes(field)));
  Object.assign(part, pick(changes, known));
  // Whoever is marked as a member also has the role.
  if (isStaff && typeof changes['member'] === 'boolean')
    (changes['member'] ? giveRole : dropRole)(person, 'MEM', club.id);
}

/** Replaces the entries with a known id and adds the others. The ids to remove come in a separate list. */
function merge<T extends { id: string }>(owner: Person, stored: T[], sent: T[] = [], removed: unknown[] = []): T[] {
  // Stored ids are texts, so ids that arrive as numbers are converted before they are compared.
  const gone = removed.map(String);
  const kept = stored
    .filter(({ id }) => !gone.includes(id))
    .map((entry) => {
      const change = sent.find(({ id }) => String(id) === entry.id);
      // Fields that the sent entry leaves out keep their stored values. The id is set last so that
      // it stays a text even if a number was sent.
      return change ? { ...entry, ...change, id: entry.id } : entry;
    });
  // Taken from the stored entries, not the kept ones. An entry that is removed and sent in the
  // same request is therefore not added again as new, and its id is not reused.
  const known = stored.map(({ id }) => id);
  // Numbering starts at the owner's id with a zero behind it. Owner 1007 without entries starts
  // from 10070, so the first new entry gets 10071; if 10071 and 10072 are stored, the next is
  // 10073.
  let last = Math.max(Number(`${owner.id}0`), ...known.map(Number));
  const added = sent.filter(({ id }) => !known.includes(String(id))).map((entry) => ({ ...entry, id: String(++last) }));
  return [...kept, ...added];
}

/**
 * Unlocking gives 2, a lock by a guardian 4 and any other lock 3. The supervised routes rely on
 * the difference between 3 and 4.
 */
function lock(person: Person, locked: boolean, byGuardian = false): void {
  person.lockedStatus = locked ? (byGuardian ? 4 : 3) : 2;
}

/**
 * Expects a signed-in caller, so the route's right has to run first. The club may be missing.
 */
const isManager = ({ me, club }: Call) => rolesIn(me!, club?.id).some((code) => ['SDM', 'ADM'].includes(code));

/** Any staff member removes somebody whom the club has not verified; only managers remove the others. */
function checkRemoval(call: Call, person: Person): void {
  if (isManager(call)) return;
  // The result is not used: the call is here for its check that the caller manages this person.
  managedPeople(call, person.id);
  if (clubPart(person, call.club.id).verified) throw new Refusal(403, 'EFORBIDDEN');
}

/** The user tables send an empty change or a removal, which all staff may do. */
const editsUser: Right = (call) => {
  // An empty body also counts as coming from the table, because every holds for an empty list. A
  // body with clubId and deletedAt lets EDI through, while one with firstName as well does not.
  const isFromTable = Object.keys(call.body).every((field) => ['clubId', 'deletedAt'].includes(field));
  // selfOr builds a right, which is then called at once with this request.
  selfOr('user', 'ADM', 'ACC', 'COO', 'COA', ...(isFromTable ? ['EDI'] : []))(call);
};

patch('/users/:user', editsUser, (call) => {
  const { me, club, body } = call;
  const person = named(call.params['user']);
  // A removal is checked here, before anything is changed, but carried out near the end.
  // editClubPart refuses people who are not in the club, so leaving earlier would make a combined
  // request fail.
  if (body.deletedAt) checkRemoval(call, person);
  // Coaches may edit players but not club managers: changing an e-mail address would let them take over the account.
  if (person !== me && !isManager(call) && rolesIn(person, club?.id).includes('ADM'))
    throw new Refusal(403, 'EFORBIDDEN');
  if (body.userClub?.familiarStatus !== undefined && !isManager(call)) throw new Refusal(403, 'EFORBIDDEN');

  // A form may send the unchanged name back. Without this comparison the person's own entry would
  // count as a duplicate.
  if (body.username !== undefined && body.username !== person.username) {
    // Three to twenty ASCII letters, digits or underscores: hugo_aparisi passes, hugo.aparisi
    // fails because of the dot.
    if (!/^\w{3,20}$/.test(body.username)) throw new Refusal(400, 'EINVALIDUSERNAME');
    if (db.people.some(({ username }) => username === body.username)) throw new Refusal(409, 'EUSERNAMEEXISTS');
    person.username = body.username;
  }
  if (body.email && body.email !== person.email) {
    // The new address is stored before the check is sent, since sendAddressCheck receives only the
    // person. An empty address is ignored.
    person.email = String(body.email);
    if (club) sendAddressCheck(club, person);
  }
  Object.assign(person, pick(body, personalFields));
  if (body.userClub && club) editClubPart(call, person, body.userClub);
  if (body.userDocumentation || body.userDocumentationRemove) {
    // The images of each entry pass through storedDocument before the merge. When a request only
    // removes documents, this list is empty.
    const sent = (body.userDocumentation ?? []).map((entry: UserDocumentation) => ({
      ...entry,
      imageDocument: storedDocument(person, entry.imageDocument),
      imageDocumentAux: storedDocument(person, entry.imageDocumentAux),
    }));
    person.documents = merge(person, person.documents, sent, body.userDocumentationRemove);
  }
  if (body.userAddress || body.userAddressRemove) {
    person.addresses = merge(person, person.addresses, body.userAddress, body.userAddressRemove);
  }
  // The removal comes first, so a complete list sent in the same request has the last word.
  if (body.userCifRemove) person.cif = person.cif.filter((cif) => cif !== body.userCifRemove);
  // Tax ids arrive as texts or as records.
  if (body.userCif) person.cif = body.userCif.map((entry: { cif?: string }) => String(entry.cif ?? entry));
  // For other callers or other types of person the billing fields are skipped without an error,
  // and the rest of the change still applies.
  if (body.facturationProfile && person.type === 'PEF' && isManager(call)) {
    Object.assign(db.fiscalData[person.id], pick(body.facturationProfile, ['fiscalDay', 'fiscalMonth', 'code']));
  }
  // Takes precedence over locked, and works only on the caller's own account.
  if (body.validating && person === me) {
    // A child's account waits for a guardian to activate it.
    Object.assign(person, { registrationStatus: 2, lockedStatus: 1 });
  } else if (typeof body.locked === 'boolean' && isManager(call)) lock(person, body.locked);
  if (body.deletedAt) leaveClub(person, club.id);
  // The row needs a club even if the request names none: then it is the person's first club, or
  // failing that the first one in the store.
  return detailsRow(person, club ?? db.clubs.find(({ id }) => id === person.clubs[0]?.clubId) ?? db.clubs[0], me!);
});

put('/users/:user/logo', selfOr('user', 'ADM', 'COO', 'COA'), ({ params, body }) => {
  // The name is resolved before keepFile runs, so an unknown user leaves no file behind.
  keepFile(`/users/${named(params['user']).id}/logo/`, body.data);
  return {};
});

put('/clubs/:club/users/:user/logo', selfOr('user', 'ADM', 'COO', 'COA'), ({ club, params, body }) => {
  // The club is part of the path, so this picture is kept apart from the personal one and from
  // those of other clubs.
  keepFile(`/clubs/${club.id}/users/${named(params['user']).id}/logo/`, body.data);
  return {};
});

get('/users/:user/favTeams', selfOr('user'), ({ params }) => named(params['user']).favouriteTeams);

get('/users/:user/myTeams', anyone, ({ me, query, params }) => {
  const person = named(params['user']);
  const { seasonId, clubId, onlyTeam, includeHidden } = query;
  if (person.dataPrivacy && !readsPrivate(me, person, clubId ?? person.clubs[0]?.clubId)) return {};
  const entries: Record<string, { team: unknown; player?: unknown; coach?: unknown; tutelage?: unknown[] }> = {};
  // Gives the entry of a team, or undefined if the filters exclude it. The entry is created once
  // and then reused, so a person and a child in the same team share it.
  const entryOf = (teamId: string) => {
    const team = findTeam(teamId);
    // A season of -1 means all seasons, the same as sending none.
    if (seasonId && seasonId !== '-1' && team.seasonId !== seasonId) return undefined;
    if ((clubId && team.clubId !== clubId) || (!team.visibility && includeHidden !== 'true')) return undefined;
    return (entries[teamId] ??= { team: teamRecord(team) });
  };
  // Several roles can name the same team, and the set keeps each team once.
  const teamIds = (of: Person) => [...new Set(of.roles.flatMap((role) => role.teamRole.map(({ teamId }) => teamId)))];
  const open = readsPrivate(me, person, clubId);
  // The blank values are spread last, so they replace the licence number and the coach's opinion
  // for callers who may not read private data.
  const parts = ({ playerIn, coachIn }: Person, teamId: string) => ({
    ...(playerIn[teamId] && { player: { ...playerIn[teamId], ...(!open && { licenseNumber: '', coachOpinion: '' }) } }),
    ...(coachIn[teamId] && { coach: coachIn[teamId] }),
  });
  // For an excluded team the parts land in a throwaway object and do not reach the answer.
  for (const teamId of teamIds(person)) Object.assign(entryOf(teamId) ?? {}, parts(person, teamId));
  if (onlyTeam !== 'true' && open) {
    for (const child of person.supervised.map(named)) {
      for (const teamId of teamIds(child)) {
        const entry = entryOf(teamId);
        // Each child adds an element of its own, so two siblings in one team give two.
        if (entry) (entry.tutelage ??= []).push(parts(child, teamId));
      }
    }
  }
  return entries;
});

/** Ids of the teams in which someone has one of these roles. */
get('/clubs/:club/users/:user/teams', selfOr('user', 'ADM', 'EDI', 'COO', 'COA'), ({ club, params, query }) => {
  const codes = listOf(query['roles']);
  const seasons = listOf(query['seasonId']);
  const person = named(params['user']);
  const teamsOf = (of: Person, asked: string[]) =>
    of.roles
      .filter((role) => role.clubId === club.id && asked.includes(role.code))
      .flatMap((role) => role.teamRole.map(({ teamId }) => teamId));
  // A tutor's teams are those in which their children play, and TFN stands for the favourite teams
  // of this club. Neither is read from the person's own roles, unlike the other codes.
  const teamIds = [
    ...teamsOf(person, codes),
    ...(codes.includes('TUT') ? person.supervised.flatMap((id) => teamsOf(named(id), ['PLA'])) : []),
    ...(codes.includes('TFN') ? person.favouriteTeams.filter((id) => findTeam(id).clubId === club.id) : []),
  ];
  // Without seasons in the query, teams of every season remain.
  return [...new Set(teamIds)].filter((id) => !seasons.length || seasons.includes(findTeam(id).seasonId));
});

// The people of a club

const typesAsked: Record<string, string[]> = { CLIENT: ['CLI', 'PRO'], FACTURATION_PROFILE: ['PEF'] };

get('/clubs/:club/users', staff, (call) => {
  const { club, query } = call;
  const { gender, initialDateBirth, finalDateBirth, hasTutor, role, team } = query;
  // Null means that no ids were asked for, in which case the type filter applies. With ids, the
  // type is ignored.
  const ids = query['id'] === undefined ? null : listOf(query['id']);
  const types = typesAsked[query['userType'] ?? ''] ?? ['NOR'];
  // Built once for the whole list, so the tutor filter need not scan everybody again for each
  // person.
  const supervised = new Set(db.people.flatMap((person) => person.supervised));
  const playsIn = (person: Person, teamIds: string[]) =>
    person.roles.some(({ teamRole }) => teamRole.some(({ teamId }) => teamIds.includes(teamId)));
  // Dates are compared as texts. Somebody without a birthdate counts as '' against the first limit
  // and as '9' against the last, and so drops out as soon as either is set: '9' sorts after
  // '2018-12-31'.
  return peopleSeenBy(call)
    .filter((person) => (ids ? ids.includes(person.id) : types.includes(person.type)))
    .filter((person) => !gender || person.gender === gender)
    .filter((person) => !initialDateBirth || (person.birthdate ?? '') >= initialDateBirth)
    .filter((person) => !finalDateBirth || (person.birthdate ?? '9') <= finalDateBirth)
    .filter((person) => !hasTutor || String(supervised.has(person.id)) === hasTutor)
    .filter((person) => !role || rolesIn(person, club.id).some((code) => listOf(role).includes(code)))
    .filter((person) => !team || playsIn(person, listOf(team)))
    .map((person) => listedUser(person, club.id));
});

/** The entries are short because the pickers load the whole club. */
function listedUser(person: Person, clubId: string) {
  const { id, username, firstName, lastName, secondSurname, email, birthdate, gender } = person;
  const { phone1, phone2, phone3, verified } = clubPart(person, clubId);
  return {
    ...{ id, username, firstName, lastName, secondSurname, email, birthdate, gender, phone1, phone2, phone3 },
    registrationStatus: person.registrationStatus,
    lockedStatus: person.lockedStatus,
    userTypeId: userTypeId(person),
    userType: { type: person.type },
    userCif: person.cif.map((cif) => ({ cif })),
    ...(person.type === 'PEF' && { facturationProfile: billingData(id) }),
    userRole: rolesIn(person, clubId).map((code) => ({ role_code: code })),
    userClubOne: { verified },
  };
}

post('/clubs/:club/users', staff, (call) => {
  const { club, body } = call;
  // Everybody is found and checked before anyone is changed, so a refusal for the third entry
  // leaves the first two as they were.
  const changes = (body.data ?? []).map(({ id, ...change }: { id: unknown; locked?: boolean; deletedAt?: boolean }) => {
    const person = memberNamed(call, id);
    // An entry without locked is treated as a removal; one with it needs the role ADM.
    if (change.locked === undefined) checkRemoval(call, person);
    else roles('ADM')(call);
    return { person, ...change };
  });
  for (const { person, locked, deletedAt } of changes) {
    if (typeof locked === 'boolean') lock(person, locked);
    if (deletedAt) leaveClub(person, club.id);
  }
  return {};
});

get('/clubs/:club/users_table', roles('ADM', 'ACC', 'COO', 'COA'), (call) => {
  // The table sends its filters as JSON text. Without them both values stay undefined, which
  // allows any role but only people of type NOR.
  const { queries = {} } = JSON.parse(call.query['filter'] ?? '{}');
  const { userRole_roleCode_code: codes, userType_type: types } = queries;
  // Computed once and handed to each row.
  const family = families();
  const rows = peopleSeenBy(call)
    .filter((person) => !codes || rolesIn(person, call.club.id).some((code) => codes.includes(code)))
    .filter((person) => (types ?? ['NOR']).includes(person.type))
    .map((person) => detailsRow(person, call.club, call.me!, family));
  return { rows, count: rows.length };
});

const search = (call: Call) => {
  // An empty search becomes one empty word, which every text contains, so the answer is simply the
  // first twenty people.
  const words = foldText(call.query['search'] ?? '').split(/\s+/);
  return peopleSeenBy(call)
    .filter(({ firstName, lastName, secondSurname, username }) => {
      const text = foldText([firstName, lastName, secondSurname, username].join(' '));
      // The words may stand in any order and match parts of names: 'quesada leo' finds Leo
      // Ribelles Quesada.
      return words.every((word) => text.includes(word));
    })
    .slice(0, 20)
    .map((person) => ({
      ...briefUser(person, call.me, call.club.id),
      userClubOne: { verified: clubPart(person, call.club.id).verified },
    }));
};
get('/clubs/:club/topSearch', staff, search);
get('/clubs/:club/usersToPermit', roles('ADM'), search);

post('/clubs/:club/users/:users/verify', roles('ADM'), (call) => {
  // All ids are resolved first, so one unknown id stops the request before any flag changes.
  const people = listOf(call.params['users']).map((id) => memberNamed(call, id));
  for (const person of people) clubPart(person, call.club.id).verified = call.body.verified === true;
  return {};
});

get('/clubs/:club/users/:user', selfOr('user', 'ADM', 'ACC', 'EDI', 'COO', 'COA'), ({ club, params }) => {
  const person = named(params['user']);
  return { id: person.id, ...clubPart(person, club.id) };
});

patch('/clubs/:club/users/:user', selfOr('user', 'ADM', 'ACC', 'COO', 'COA'), (call) => {
  const person = named(call.params['user']);
  editClubPart(call, person);
  return { id: person.id, ...clubPart(person, call.club.id) };
});

// Guardians and the people in their care

get('/clubs/:club/users/:user/supervised', selfOr('user', 'ADM', 'COO', 'COA'), ({ me, club, params, query }) =>
  named(params['user'])
    .supervised.map(named)
    .map((person) => ({
      ...briefUser(person, me, club.id),
      gender: person.gender,
      ...(query['roles'] === 'true' && { roles: person.roles }),
    })),
);

get('/clubs/:club/users/:user/tutors', applicantOr('user', 'ADM', 'ACC', 'COO', 'COA'), ({ me, club, params }) => {
  const { id } = named(params['user']);
  // The link is stored on the guardian's side only, so the tutors are found by looking through
  // everybody.
  return db.people.filter(({ supervised }) => supervised.includes(id)).map((person) => briefUser(person, me, club.id));
});

/** A coach does so only for their own players. */
const linksTutors: Right = (call) => {
  roles('ADM', 'COO', 'COA')(call);
  // Managers and coordinators with COO pass. Only a caller who got in through COA alone is held to
  // the people they manage.
  if (!isManager(call) && !rolesIn(call.me!, call.club.id).includes('COO'))
    managedPeople(call, call.params['supervised']);
};

/** The accountants sign families up, too. */
const addsTutors: Right = (call) => {
  if (!call.me || !rolesIn(call.me, call.club.id).includes('ACC')) linksTutors(call);
};

/**
 * Shared by the four routes on a pair. It only reports whether the two are linked, because a
 * missing link is an error for three of them and an existing one for the fourth.
 */
const link = (call: Call) => {
  const guardian = memberNamed(call, call.params['tutor']);
  const child = memberNamed(call, call.params['supervised']);
  return { guardian, child, linked: guardian.supervised.includes(child.id) };
};

post('/clubs/:club/users/:tutor/supervised/:supervised', addsTutors, (call) => {
  const { guardian, child, linked } = link(call);
  if (linked) throw new Refusal(409, 'ETUTOREXISTS');
  // The limit is exact: 17 is accepted, 18 is refused.
  if (ageOf(child) >= 18) throw new Refusal(409, 'ESUPERVISEDAGEMAJORITY');
  guardian.supervised.push(child.id);
  giveRole(guardian, 'TUT', call.club.id);
  giveRole(child, 'SUP', call.club.id);
  return {};
});

get('/clubs/:club/users/:tutor/supervised/:supervised', selfOr('tutor', 'ADM', 'COO'), (call) => {
  const { child, linked } = link(call);
  if (!linked) throw notFound('ETUTORNOTEXISTS');
  return {
    publicationPermissions: child.permissions[call.club.id]?.PUB ?? false,
    dataPrivacy: child.dataPrivacy,
    locked: child.lockedStatus === 4,
    lockedStatus: child.lockedStatus,
    password: !!child.password,
  };
});

patch('/clubs/:club/users/:tutor/supervised/:supervised', selfOr('tutor'), (call) => {
  const { child, linked } = link(call);
  if (!linked) throw new Refusal(403, 'EFORBIDDEN');
  const { dataPrivacy, locked, publicationPermissions } = call.body;
  // A value that is left out counts as false, so a client has to send all three settings each
  // time.
  child.dataPrivacy = dataPrivacy === true;
  // A lock with status 3 is not the guardian's to lift. From any other status the result is 4 or
  // 2, so a child's account waiting at 1 becomes active unless locked is true.
  if (child.lockedStatus !== 3) lock(child, locked === true, true);
  (child.permissions[call.club.id] ??= {}).PUB = publicationPermissions === true;
  return {};
});

del('/clubs/:club/supervised/:supervised/manager/:tutor', linksTutors, (call) => {
  const { guardian, child, linked } = link(call);
  if (!linked) throw notFound('ETUTORNOTEXISTS');
  guardian.supervised = guardian.supervised.filter((id) => id !== child.id);
  if (!guardian.supervised.length) dropRole(guardian, 'TUT', call.club.id);
  // Another guardian may remain, so SUP goes only with the last one. This must follow the filter
  // above, or the guardian being removed would still be counted.
  if (!db.people.some(({ supervised }) => supervised.includes(child.id))) dropRole(child, 'SUP', call.club.id);
  return {};
});
