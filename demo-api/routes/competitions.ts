/*
 * Answers read requests about competitions, organizations and their rules by filtering the arrays
 * of `db` and handing the matches to record builders. Nested paths are resolved step by step, from
 * the competition through its phase to its group, by shared lookups that take the path parameters.
 * The games of a competition are reached through their group, because a game carries a group id
 * and no competition id is read from it here. No handler writes to `db`, and the sorted lists are
 * sorted on filtered copies.
 */
import { anyone, get, roles } from '../core/api.ts';
import { db } from '../core/store.ts';
import type { Competition, Group, Phase } from '../data/competitions.ts';
import type { Team } from '../data/teams.ts';
import { concerns, groupAt, oneOf, phaseAt, phasesOf, ruleOf, rulesOf } from '../domain/competitions.ts';
import {
  competitionOf,
  competitionRecord,
  findCompetition,
  findGroup,
  findOrganization,
  findPhase,
  groupRecord,
  groupsOf,
  organizationRecord,
  ruleRecord,
  standings,
  ties,
} from '../domain/games.ts';
import { clubBrief, findTeam, firstPlacementOf, placementOf, teamWithClub } from '../domain/teams.ts';

/** An organizer lists the teams of other clubs under its own sections. */
const sectionIn = (team: Team, clubId: string | undefined) =>
  (clubId ? placementOf(team, clubId) : firstPlacementOf(team))?.sectionId;

// A query key that is left out drops its condition, so a call without any returns the whole list.
// With `clubId`, a team's section is the one that club places it in, otherwise the one of its
// first placement. One team in the asked section is enough to keep a competition.
get('/competitions', anyone, ({ query }) => {
  const { clubId, seasonId, sectionId, organizationId } = query;
  return db.competitions
    .filter(
      (competition) =>
        (!clubId || concerns(competition, clubId)) &&
        (!seasonId || competition.seasonId === seasonId) &&
        (!organizationId || competition.organizationId === organizationId) &&
        (!sectionId || competition.teamIds.some((id) => sectionIn(findTeam(id), clubId) === sectionId)),
    )
    .map(competitionRecord);
});

/** Returns a competition, its phases or its groups, as entries of the list of outside names. */
function namedRecords(kind: string, { id, name, scraperName }: Competition): object[] {
  if (kind === 'competitions') return [{ id, name, scraperName }];
  // Phases and groups hold their name in `title`, so it is moved to `name` here and the
  // competition's own name goes beside it.
  const entry = (record: Phase | Group) => ({
    id: record.id,
    name: record.title,
    competitionName: name,
    scraperName: record.scraperName,
  });
  if (kind === 'phases') return phasesOf(id).map(entry);
  // A group title alone can repeat from phase to phase, so the phase title is added to tell the
  // entries apart.
  return groupsOf(id).map((group) => ({ ...entry(group), phaseName: findPhase(group.phaseId).title }));
}

// `namedRecords` treats whatever is neither "competitions" nor "phases" as groups, so the kind has
// to be checked before it is passed on.
get('/:kind/scrapername', roles(), ({ params, query }) => {
  const kind = oneOf(['competitions', 'phases', 'groups'], params['kind'], 'EINVALIDKIND');
  return db.competitions
    .filter(({ seasonId }) => !query['season'] || seasonId === query['season'])
    .flatMap((competition) => namedRecords(kind, competition));
});

get('/competitions/:competition', anyone, ({ params }) => competitionRecord(findCompetition(params['competition'])));

get('/competitions/:competition/games_count', anyone, ({ params }) => {
  // The group ids are collected once and the games are then counted in a single pass. A
  // competition without groups counts 0.
  const groups = groupsOf(findCompetition(params['competition']).id).map(({ id }) => id);
  return { count: db.games.filter(({ groupId }) => groups.includes(groupId)).length };
});

// `filter` gives a new array, so the in-place `sort` leaves the order of `db.phases` alone.
get('/competitions/:competition/phases', anyone, ({ params }) =>
  db.phases
    .filter(({ competitionId }) => competitionId === findCompetition(params['competition']).id)
    .sort((a, b) => a.order - b.order),
);

get('/competitions/:competition/phases/:phase/groups', anyone, ({ params }) =>
  db.groups
    .filter(({ phaseId }) => phaseId === phaseAt(params).id)
    .sort((a, b) => a.order - b.order)
    .map(groupRecord),
);

// The shape of the answer depends on the phase: a playoff returns what `ties` builds, while other
// types return their table under a `standings` key.
get('/competitions/:competition/phases/:phase/groups/:group/standings', anyone, ({ params }) => {
  const group = groupAt(params);
  return findPhase(group.phaseId).type === 'playoff' ? ties(group) : { standings: standings(group) };
});

const associated = (teamId: string) => {
  const team = findTeam(teamId);
  const { clubId, shieldUrl } = team;
  return { teamId, team: teamWithClub(team), club: clubBrief(clubId), clubId, shieldUrl };
};
get('/competitions/:competition/phases/:phase/groups/:group/associated_teams', anyone, ({ params }) =>
  groupAt(params).teamIds.map(associated),
);
// A team without a section passes the section filter too. With `sectionId=4`, teams of section 4
// and teams without one stay, and a team of section 5 is dropped.
get('/competitions/:competition/associated_teams', anyone, ({ params, query }) =>
  findCompetition(params['competition'])
    .teamIds.map(associated)
    .filter(({ team }) => !query['sectionId'] || !team.sectionId || team.sectionId === query['sectionId']),
);

get('/organizations', anyone, ({ query }) => {
  const { clubId, type, ownerClubId } = query;
  // Both this text and the organization names are lower-cased, so the search ignores case.
  const text = (query['filter'] ?? '').toLowerCase();
  // `clubId!` holds because the filter below calls this after `!clubId` has turned out false. An
  // organizer that the club doesn't own still counts when one of its competitions concerns the
  // club.
  const playsIn = (organizationId: string) =>
    db.competitions.some((entry) => entry.organizationId === organizationId && concerns(entry, clubId!));
  return db.organizations
    .filter(
      (organization) =>
        (!clubId || organization.ownerClubId === clubId || playsIn(organization.id)) &&
        (!type || organization.type === type) &&
        (!ownerClubId || organization.ownerClubId === ownerClubId) &&
        organization.name.toLowerCase().includes(text),
    )
    .map(organizationRecord);
});

get('/organizations/:organization', anyone, ({ params }) => {
  const organization = findOrganization(params['organization']);
  return { ...organizationRecord(organization), ownerClub: clubBrief(organization.ownerClubId) ?? null };
});

get('/organizations/:organization/rules', anyone, ({ params }) => rulesOf(params['organization']).map(ruleRecord));
get('/organizations/:organization/rules/:rule', anyone, ({ params }) =>
  ruleRecord(ruleOf(params['organization'], params['rule'])),
);
// Follows each game through its group to its competition and compares the rule there. The answer
// is a bare number, unlike the `{ count }` object of the competition route.
get('/organizations/:organization/rules/:rule/games_count', anyone, ({ params }) => {
  const { id } = ruleOf(params['organization'], params['rule']);
  return db.games.filter((game) => competitionOf(findGroup(game.groupId)).ruleId === id).length;
});
