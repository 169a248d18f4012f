/*
 * Lets staff put people into teams, and lets members, guardians and staff edit a member's entry
 * and picture. The adding route takes a list of teams and a list of people and joins every pair
 * through joinTeam, asking for stronger roles as the request becomes more sensitive. The editing
 * routes share entryOf, which finds the entry and checks the right, and then change the stored
 * objects in place.
 */
import { patch, post, put, Refusal, roles, signedIn } from '../core/api.ts';
import type { Call } from '../core/api.ts';
import { findOr404, listOf, notFound } from '../core/records.ts';
import { db, idSequence } from '../core/store.ts';
import { keepFile } from '../core/uploads.ts';
import { joinTeam } from '../domain/memberships.ts';
import { findPerson } from '../domain/people.ts';
import { isStaffOf, placementOf } from '../domain/teams.ts';
import type { MemberKind } from '../domain/teams.ts';
import { managedPeople } from '../domain/user-rows.ts';

const staff = roles('ADM', 'ACC', 'EDI', 'COO', 'COA');
const nextImageId = idSequence(9_000_001);

const teamOf = ({ club }: Call, teamId: string | undefined) =>
  findOr404(db.teams, (team) => team.id === teamId && placementOf(team, club.id), 'ETEAMNOTEXISTS');

patch('/clubs/:club/teams/:teams/:kind', staff, (call) => {
  const kind = call.params['kind'] as MemberKind;
  // The cast above checks nothing, so this line keeps other path values from reaching joinTeam.
  if (!['players', 'coaches', 'coordinators'].includes(kind)) throw new Refusal(501, 'ENOROUTE');
  if (kind === 'coordinators') roles('ADM')(call);
  // Coaches read the health data of their players.
  if (kind === 'coaches') roles('ADM', 'ACC', 'EDI', 'COO')(call);
  // An unknown team id ends the request here, before joinTeam has changed anybody.
  const teams = listOf(call.params['teams']).map((id) => teamOf(call, id));
  // Coaches and coordinators add members only to their own teams.
  if (!teams.every(({ id }) => isStaffOf(id, call.me!.id))) roles('ADM', 'ACC', 'EDI')(call);
  for (const person of managedPeople(call, call.body.id)) for (const team of teams) joinTeam(person, kind, team);
  return {};
});

/** Finds a member's entry in a team. They may change it themselves, and so may their guardian and the staff. */
function entryOf<List extends 'playerIn' | 'coachIn'>(call: Call, list: List) {
  const person = findPerson(call.params['user']);
  // teamOf also requires that the team is placed in this club, so an entry in a team from
  // elsewhere is not found by this path.
  const entry = person?.[list][teamOf(call, call.params['team']).id];
  if (!person || !entry) throw notFound('EUSERNOTEXISTS');
  if (person !== call.me && !call.me!.supervised.includes(person.id)) managedPeople(call, person.id);
  return { person, entry };
}

/** Copies the fields that the entry has, except those that tie it to its team and its photo. */
function edit(entry: object, changes: Record<string, unknown> = {}): void {
  // A field must exist in both objects. With { number: 7, teamId: '11' } against an entry that has
  // a number, just the number is copied.
  const known = Object.keys(entry).filter((field) => !['teamId', 'imageId'].includes(field) && field in changes);
  Object.assign(entry, Object.fromEntries(known.map((field) => [field, changes[field]])));
}

put('/clubs/:club/teams/:team/players/:user', signedIn, (call) => {
  const { person, entry } = entryOf(call, 'playerIn');
  edit(entry, call.body.playerOne);
  // Later values win, so a partial userDataSeason keeps the stored values of the fields it leaves
  // out. Without it, the body stays untouched.
  const { height, weight, wingspan, laterality, equipment } = { ...person.body, ...call.body.userDataSeason };
  if (call.body.userDataSeason) person.body = { height, weight, wingspan, laterality, equipment };
  return {};
});

patch('/clubs/:club/teams/:team/coaches/:user', signedIn, (call) => {
  edit(entryOf(call, 'coachIn').entry, call.body.coachOne);
  return {};
});

for (const [role, list] of [
  ['player', 'playerIn'],
  ['coach', 'coachIn'],
] as const) {
  post(`/clubs/:club/teams/:team/teamRole/${role}/:user/picture`, signedIn, (call) => {
    const { person, entry } = entryOf(call, list);
    const id = nextImageId();
    keepFile(`/clubs/${call.club.id}/teams/${entry.teamId}/players/${person.id}/picture/${id}.`, call.body.data);
    // Set after the keepFile call, so the entry keeps its former picture if that call throws.
    entry.imageId = id;
    return { id };
  });
}
