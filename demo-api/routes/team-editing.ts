/*
 * Changes a club's teams: creation, names, order, pictures, rosters and links to other clubs. A
 * team has one owner in `clubId`, while other clubs list it through `db.teamLinks`. Section and
 * visibility are therefore set through `placementOf`, for the club that asks. Rights are functions
 * that run on the call and refuse by throwing, and several here choose a stricter or looser one
 * from the request. Squads and the roles and team fields of a person describe the same membership,
 * so they must change together, as `leaveTeam` does.
 */
import { del, get, post, put, Refusal, holds, roles } from '../core/api.ts';
import type { Call, Right } from '../core/api.ts';
import { findOr404, foldText, listOf, nextId, notFound } from '../core/records.ts';
import { rolesIn } from '../core/session.ts';
import { db, idSequence } from '../core/store.ts';
import type { DemoClub, Person } from '../core/store.ts';
import { keepFile } from '../core/uploads.ts';
import { seasonIds } from '../data/clubs.ts';
import { giveRole } from '../data/people.ts';
import { blankTeam } from '../data/teams.ts';
import type { Team } from '../data/teams.ts';
import { editsCompetitionOf } from '../domain/competitions.ts';
import { findTeam, membersOf, placementOf, teamEntry, teamWithClub } from '../domain/teams.ts';
import type { MemberKind } from '../domain/teams.ts';
import { apiAddress } from '../settings.ts';

const administrators = roles('ADM');
const staffCodes = ['ADM', 'ACC', 'COO', 'COA'];
const staff = roles(...staffCodes);
const competitionManagers = roles('ADM', 'EDI');
const nextImageId = idSequence(70_000);

const isSuper = (me: Person | null) => !!me && rolesIn(me, undefined).includes('SDM');
/**
 * Unknown ids throw, so callers get either the id of an existing section or no result at all.
 */
const sectionIdOf = (club: DemoClub, id: unknown) => findOr404(club.record.section, String(id), 'ESECTIONNOTEXISTS').id;
const seasonIdOf = (id: unknown) => findOr404(db.seasons, String(id), 'ESEASONNOTEXISTS').id;

/** Finds a team that the club lists. A super administrator also reaches rivals, to correct their names in standings. */
function listedTeam({ club, me }: Call, id: string): Team {
  const team = findTeam(id);
  // A team of another club is answered as not found, not as forbidden.
  if (!placementOf(team, club.id) && !isSuper(me)) throw notFound('ETEAMNOTEXISTS');
  return team;
}

function savedTeam(team: Team, club: DemoClub) {
  // Reads the team as it is now, so call it after the changes are made.
  const { team: Team, visibility, owner } = teamEntry(team, club.id);
  return { Team, visibility, owner };
}

function addTeam(club: { id: string }, name: unknown, seasonId: string, sectionId: string | null): Team {
  const editableName = String(name ?? '').trim();
  if (!editableName) throw new Refusal(400, 'EINVALIDTEAM');
  // A name is taken only within the same club, season and section, and removed teams do not count.
  // "Sénior Femenino" in section 101 blocks a second one there, but not in another section or
  // season. The comparison is exact, including capitals.
  const isTaken = db.teams.some(
    (team) =>
      team.clubId === club.id &&
      !team.isRemoved &&
      team.seasonId === seasonId &&
      team.sectionId === sectionId &&
      (team.editableName || team.name) === editableName,
  );
  if (isTaken) throw new Refusal(409, 'ETEAMEXISTS');
  const team = blankTeam(nextId(db.teams), club.id, seasonId, sectionId, editableName);
  db.teams.push(team);
  // Each team needs its squad entry from the start, because `leaveTeam` reads it without checking
  // that it exists.
  db.squads[team.id] = { players: [], coaches: [], coordinators: [] };
  return team;
}

/** Creates a team of the club `target` for a competition. Only a super administrator may put it into a section of another club. */
function addCompetitionTeam({ club, me, body }: Call): Team {
  const owner = findOr404([...db.clubs, ...db.otherClubs], body.target, 'ECLUBNOTEXISTS');
  // Only some owners have a `record` with sections. For the others, and for a club the caller may
  // not arrange, the list is empty, so the team is created without a section and the request is
  // not refused.
  const sections = 'record' in owner && (owner === club || isSuper(me)) ? owner.record.section : [];
  const sectionId = sections.find(({ id }) => id === body.sectionId)?.id ?? null;
  return addTeam(owner, body.name, seasonIdOf(body.seasonId), sectionId);
}

/** Editors run competitions too, so they may create teams for one. */
const createsTeams: Right = (call) => (call.body.target ? competitionManagers : staff)(call);

post('/clubs/:club/teams', createsTeams, (call) => {
  const { club, body } = call;
  if (body.target) return teamWithClub(addCompetitionTeam(call));
  const team = addTeam(
    club,
    body.name,
    seasonIdOf(body.seasonId),
    body.sectionId ? sectionIdOf(club, body.sectionId) : null,
  );
  team.description = String(body.description ?? '');
  return teamWithClub(team);
});

/** Whoever runs a competition may correct the name under which a team of it shows, and nothing else. */
const renamesInCompetition = ({ me, params, body }: Call) =>
  !isSuper(me) &&
  !body.teamClub?.sectionId &&
  Object.keys(body.team ?? {}).join() === 'name' &&
  editsCompetitionOf(me, params['teams']);

/**
 * The body decides the right: a `team` with just `name` can count as a correction, while one with
 * `name` and `description` needs an administrator.
 */
const editsTeams: Right = (call) => (renamesInCompetition(call) ? competitionManagers : administrators)(call);

put('/clubs/:club/teams/:teams', editsTeams, (call) => {
  const { club, me, params, body } = call;
  const { team: fields = {}, teamClub = {} } = body;
  // The same test chose the right, so whoever came in with the looser one always ends in this
  // branch and cannot reach the wider changes below.
  if (renamesInCompetition(call)) {
    const team = findTeam(params['teams']);
    // A team that the club lists gets a new `editableName`. For other teams the correction goes to
    // `febName`.
    team[placementOf(team, club.id) ? 'editableName' : 'febName'] = String(fields.name);
    return savedTeam(team, club);
  }
  // All teams, the season and the section are looked up before the loop, so one unknown id refuses
  // the request while nothing has changed yet.
  const teams = listOf(params['teams']).map((id) => listedTeam(call, id));
  const seasonId = fields.seasonId && seasonIdOf(fields.seasonId);
  const sectionId = teamClub.sectionId && sectionIdOf(club, teamClub.sectionId);
  for (const team of teams) {
    if (seasonId) team.seasonId = seasonId;
    // `editableName` goes before `name`, and `name` alone also sets `editableName`. An empty text
    // changes nothing, since the condition is then false.
    if (fields.editableName ?? fields.name) team.editableName = String(fields.editableName ?? fields.name);
    // The underlying `name` changes only when a super administrator sends both names.
    if (isSuper(me) && fields.name && fields.editableName) team.name = String(fields.name);
    if (typeof fields.description === 'string') team.description = fields.description;
    if (isSuper(me) && typeof fields.febName === 'string') team.febName = fields.febName || null;
    const placement = placementOf(team, club.id);
    // There may be no placement, because a super administrator also reaches teams that the club
    // does not list.
    if (placement && sectionId) placement.sectionId = sectionId;
    if (placement && typeof teamClub.visibility === 'boolean') placement.visibility = teamClub.visibility;
  }
  // Several teams may have been changed, but the answer describes only the first.
  return savedTeam(teams[0], club);
});

/** The teams swap places among themselves, so those of other sections and seasons stay where they are. */
put('/clubs/:club/teamsorder', administrators, (call) => {
  // Repeated ids are dropped, because a team listed twice would take up two places and push
  // another out of the store.
  const ordered = [...new Set<string>(call.body.teams)].map((id) => listedTeam(call, id));
  // The explicit comparison is needed because `sort` compares as text by default and would put 10
  // before 9.
  const places = ordered.map((team) => db.teams.indexOf(team)).sort((a, b) => a - b);
  // With A, B, C, D stored and D, B requested, the places are 1 and 3, which gives A, D, C, B.
  // `ordered` already holds the teams, so overwriting a place loses none.
  places.forEach((place, index) => (db.teams[place] = ordered[index]));
  return {};
});

/** This path names no club, so the right is checked in every club that lists the team. */
const editsPicture: Right = (call) => {
  const team = findTeam(call.params['team']);
  const listing = db.clubs.filter(({ id }) => placementOf(team, id));
  const club = listing.find(({ id }) => call.me && holds(call.me, id, staffCodes));
  // Runs the usual right against the club found above, as the call itself brings none from the
  // path.
  staff({ ...call, club: club! });
};

post('/clubs/teams/:team/picture', editsPicture, ({ params, body }) => {
  const team = findTeam(params['team']);
  // Every JPEG file starts with these bytes in Base64.
  if (!String(body.data).startsWith('/9j/')) throw new Refusal(415, 'EUNSUPPORTEDMEDIATYPE');
  const id = nextImageId();
  // The path contains a club id, so the picture is stored under every club. One that links the
  // team later then has it too.
  for (const club of db.clubs) keepFile(`/clubs/${club.id}/teams/${team.id}/picture/${id}.`, body.data);
  team.imageId = id;
  return { id };
});

del('/clubs/:club/teams/:team/picture/:image', administrators, (call) => {
  const team = listedTeam(call, call.params['team']);
  // Only the current picture can be removed; an outdated image id gives 404.
  if (team.imageId !== call.params['image']) throw notFound('EIMAGENOTEXISTS');
  team.imageId = null;
  return savedTeam(team, call.club);
});

const roleCodes = { players: 'PLA', coaches: 'COA', coordinators: 'COO' };

/** A role that is left without teams goes too. Somebody who has no role left stays in the club as a fan. */
function leaveTeam(person: Person, team: Team, kind: MemberKind, clubId: string): void {
  const squad = db.squads[team.id];
  squad[kind] = squad[kind].filter((id) => id !== person.id);
  if (kind === 'players') {
    // Must run before the delete below: it copies what the person had as a player of this team,
    // which would otherwise be lost.
    person.playedIn = { ...person.playedIn, [team.id]: person.playerIn[team.id] };
    delete person.playerIn[team.id];
  }
  if (kind === 'coaches') delete person.coachIn[team.id];
  // Matches the club as well, so the same role in another club is left alone.
  const role = person.roles.find((held) => held.code === roleCodes[kind] && held.clubId === clubId);
  if (!role) return;
  // A coach of teams 11 and 12 who leaves 11 keeps the role with 12. On leaving 12 as well, the
  // role goes, and FAN is given only if no other role in this club is left.
  role.teamRole = role.teamRole.filter(({ teamId }) => teamId !== team.id);
  if (role.teamRole.length) return;
  person.roles = person.roles.filter((held) => held !== role);
  if (!person.roles.some((held) => held.clubId === clubId)) giveRole(person, 'FAN', clubId);
}

const managesRoster: Right = (call) => {
  // A coordinator of this very team passes without further checks. Everybody else, including a
  // visitor or a caller for an unknown team, must satisfy the administrators' right.
  if (!call.me || !db.squads[call.params['team']]?.coordinators.includes(call.me.id)) administrators(call);
};

for (const kind of ['players', 'coaches', 'coordinators'] as const) {
  // Coordinators can remove players and coaches of their team, but not each other, because that
  // route takes administrators only.
  del(`/clubs/:club/teams/:team/${kind}/:user`, kind === 'coordinators' ? administrators : managesRoster, (call) => {
    const team = listedTeam(call, call.params['team']);
    // Searches only the members of this kind, so a player's id on the coaches' route gives 404.
    leaveTeam(findOr404(membersOf(team.id, kind), call.params['user'], 'EUSERNOTEXISTS'), team, kind, call.club.id);
    return {};
  });
}

/** An owned team stays on record without its club, because games and posts still refer to it. */
function removeFromClub(team: Team, club: DemoClub): void {
  // A link stays unless both ids match, so other clubs keep theirs. For a team that is merely
  // linked, this is the whole removal.
  db.teamLinks = db.teamLinks.filter(({ teamId, clubId }) => teamId !== team.id || clubId !== club.id);
  if (team.clubId !== club.id) return;
  // Members leave one by one, so that their roles end with the team.
  for (const kind of ['players', 'coaches', 'coordinators'] as const) {
    for (const person of membersOf(team.id, kind)) leaveTeam(person, team, kind, club.id);
  }
  // The mark also frees the name, since `addTeam` ignores removed teams.
  Object.assign(team, { isRemoved: true, sectionId: null });
}

/**
 * The position in this list becomes the last digit of an outside team's id: for club 9360, 93600
 * is "Sénior Masculino" and 93603 "Cadete Femenino". Reordering would make ids point to other
 * teams.
 */
const categories = ['Sénior Masculino', 'Sénior Femenino', 'Júnior Masculino', 'Cadete Femenino'];

/** Returns the teams of external competition data: every rival club fields one in each category. */
const outsideTeams = () =>
  db.otherClubs.flatMap(({ id, name, sportId }) =>
    categories.map((category, index) => ({
      id: `${id}${index}`,
      name: foldText(`${name} ${category}`).toUpperCase(),
      editableName: `${name} ${category}`,
      shieldUrl: apiAddress(`/assets/images/shields/${id}.png`),
      sportId,
    })),
  );

get('/clubs/:club/entity/search', roles('ADM', 'EDI'), ({ query }) => {
  // Pages count from 0, and negative or unreadable values give the first. Page 2 covers the
  // entries from 40 to 59.
  const page = Math.max(0, Number(query['page'] ?? 0) || 0);
  const text = foldText(query['name'] ?? '');
  return outsideTeams()
    .filter(({ sportId, name }) => (!query['sportId'] || sportId === query['sportId']) && foldText(name).includes(text))
    .slice(page * 20, page * 20 + 20)
    .map(({ sportId: _sportId, ...team }) => team);
});

/** Removes a team from the club, or brings in an outside one: as a new team, or as the data source of an existing one. */
post('/entity/vinculation', administrators, (call) => {
  const { club, body } = call;
  if (!club) throw notFound('ECLUBNOTEXISTS');
  if (body.type === 'DEL') {
    removeFromClub(listedTeam(call, body.clubTeamId), club);
    return {};
  }
  // Checked here and not at the route, because an administrator may remove a team but only a super
  // administrator may bring one in.
  roles('SDM')(call);
  // Looked up before `addTeam`, so an unknown outside id does not leave a new team behind.
  const { name, shieldUrl } = findOr404(outsideTeams(), body.entityTeamId, 'ETEAMNOTEXISTS');
  const seasonId = club.record.clubConfig.season?.id ?? seasonIds.running;
  const team = body.clubTeamId
    ? listedTeam(call, body.clubTeamId)
    : addTeam(club, body.teamData?.editableName, seasonId, sectionIdOf(club, body.targetSectionId));
  // An existing team keeps its own names and section; only the outside name and the shield are
  // replaced.
  Object.assign(team, { febName: name, shieldUrl });
  return {};
});

post('/clubs/:club/teamsvinculation', competitionManagers, ({ club, body }) => {
  const team = findTeam(String(body.target));
  const sectionId = body.sectionId ? sectionIdOf(club, body.sectionId) : null;
  // A team that the club already lists keeps its section and visibility, so repeating the request
  // adds no second link.
  if (!placementOf(team, club.id)) db.teamLinks.push({ teamId: team.id, clubId: club.id, sectionId, visibility: true });
  // Fills in only an empty `editableName`. This is a field of the team itself, so it holds for
  // every club that lists it.
  team.editableName ||= team.name;
  // The entry comes last, so where fields clash, the view of the asking club wins.
  return { ...teamWithClub(team), ...teamEntry(team, club.id).team };
});
