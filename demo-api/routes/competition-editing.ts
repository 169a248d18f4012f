import { del, patch, post, put, Refusal } from '../core/api.ts';
import type { Call } from '../core/api.ts';
import { findOr404, nextId, notFound } from '../core/records.ts';
import { db } from '../core/store.ts';
import type { Competition, Group, Phase } from '../data/competitions.ts';
import {
  editorsOf,
  groupAt,
  groupsIn,
  listIn,
  oneOf,
  phaseAt,
  phasesOf,
  removeCompetition,
  removeGroup,
  removePhase,
  requiredText,
  ruleOf,
  wholeNumber,
} from '../domain/competitions.ts';
import {
  competitionRecord,
  findCompetition,
  findOrganization,
  gamesOf,
  groupRecord,
  groupsOf,
  isOver,
} from '../domain/games.ts';
import { findTeam } from '../domain/teams.ts';

const organizerOf = ({ params }: Call) => findCompetition(params['competition']).organizationId;
const editors = editorsOf(organizerOf);
const invalid = 'EINVALIDCOMPETITION';

/** A missing age clears the stored one, because the client has no other way to empty it. */
function competitionFields(body: Call['body'], organizationId: string) {
  const age = (value: unknown) => (value === undefined ? undefined : wholeNumber(value, 0, 99, invalid));
  return {
    name: requiredText(body.name, invalid),
    gender: oneOf(['male', 'female', 'mixed'], body.gender, invalid),
    minAge: age(body.minAge),
    maxAge: age(body.maxAge),
    ruleId: ruleOf(organizationId, body.ruleId).id,
  };
}

post(
  '/competitions',
  editorsOf(({ body }) => body.organizationId),
  ({ body }) => {
    const organizationId = String(body.organizationId);
    const competition: Competition = {
      id: nextId(db.competitions),
      organizationId,
      seasonId: findOr404(db.seasons, body.seasonId, 'ESEASONNOTEXISTS').id,
      ...competitionFields(body, organizationId),
      showClassification: true,
      teamIds: [],
    };
    db.competitions.push(competition);
    return competitionRecord(competition);
  },
);

put('/competitions/:competition', editors, ({ params, body }) => {
  const competition = findCompetition(params['competition']);
  const fields = competitionFields(body, competition.organizationId);
  const hasGames = groupsOf(competition.id).some((group) => gamesOf(group).length);
  if (hasGames && fields.ruleId !== competition.ruleId) throw new Refusal(409, 'ECOMPETITIONHASGAMES');
  return competitionRecord(Object.assign(competition, fields));
});

del('/competitions/:competition', editors, ({ params }) => {
  const competition = findCompetition(params['competition']);
  removeCompetition(competition);
  return { organizationId: competition.organizationId };
});

// Teams

patch('/competitions/:competition/associated_teams', editors, ({ params, body }) => {
  const competition = findCompetition(params['competition']);
  competition.teamIds = [...new Set([...competition.teamIds, findTeam(body.teamId).id])];
  return {};
});

/** The team stays in its groups, whose standings still count its games. */
del('/competitions/:competition/associated_teams/:team', editors, ({ params }) => {
  const competition = findCompetition(params['competition']);
  if (!competition.teamIds.includes(params['team'])) throw notFound('ETEAMNOTEXISTS');
  competition.teamIds = competition.teamIds.filter((id) => id !== params['team']);
  return {};
});

put('/competitions/:competition/phases/:phase/groups/:group/associated_teams', editors, ({ params, body }) => {
  const group = groupAt(params);
  if (gamesOf(group).some(isOver)) throw new Refusal(409, 'EGROUPHASGAMES');
  const teamIds = [...new Set(listIn(body).map(String))];
  const known = [...findCompetition(params['competition']).teamIds, ...group.teamIds];
  if (teamIds.some((id) => !known.includes(id))) throw notFound('ETEAMNOTEXISTS');
  group.teamIds = teamIds;
  return {};
});

// Phases and groups. Both are written as lists, and a list is checked whole before anything changes.

const titleOf = (title: unknown) => requiredText(title, 'EINVALIDTITLE');
const typeOf = (type: unknown) => oneOf(['league', 'playoff'], type, 'EINVALIDPHASE');
const orderOf = (order: unknown) => wholeNumber(order, 0, Infinity, 'EINVALIDORDER');

/** Changes only the records and the fields that are sent. */
function applyChanges<T extends Phase | Group>(records: T[], body: unknown, code: string): T[] {
  const changes = listIn(body).map(({ id, title, type, order }) => ({
    record: findOr404(records, id, code),
    fields: {
      ...(title !== undefined && { title: titleOf(title) }),
      ...(type && { type: typeOf(type) }),
      ...(order !== undefined && { order: orderOf(order) }),
    },
  }));
  return changes.map(({ record, fields }) => Object.assign(record, fields));
}

post('/competitions/:competition/phases', editors, ({ params, body }) => {
  const first = Number(nextId(db.phases));
  const phases = listIn(body).map(({ title, type, order }, index): Phase => ({
    id: String(first + index),
    competitionId: params['competition'],
    title: titleOf(title),
    type: typeOf(type),
    order: orderOf(order),
  }));
  db.phases.push(...phases);
  return phases;
});

put('/competitions/:competition/phases', editors, ({ params, body }) =>
  applyChanges(phasesOf(params['competition']), body, 'EPHASENOTEXISTS'),
);

del('/competitions/:competition/phases/:phase', editors, (call) => {
  removePhase(phaseAt(call.params));
  return { organizationId: organizerOf(call) };
});

post('/competitions/:competition/phases/:phase/groups', editors, (call) => {
  const phase = phaseAt(call.params);
  const first = Number(nextId(db.groups));
  const lastOrder = Math.max(0, ...groupsIn(phase.id).map(({ order }) => order));
  const groups = listIn(call.body).map(({ title }, index): Group => ({
    id: String(first + index),
    phaseId: phase.id,
    title: titleOf(title),
    order: lastOrder + 1 + index,
    sportId: findOrganization(organizerOf(call)).sportId,
    teamIds: [],
  }));
  db.groups.push(...groups);
  return groups.map(groupRecord);
});

put('/competitions/:competition/phases/:phase/groups', editors, ({ params, body }) =>
  applyChanges(groupsIn(phaseAt(params).id), body, 'EGROUPNOTEXISTS').map(groupRecord),
);

del('/competitions/:competition/phases/:phase/groups/:group', editors, (call) => {
  removeGroup(groupAt(call.params));
  return { organizationId: organizerOf(call) };
});
