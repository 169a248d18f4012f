/*
 * Links records from outside competition sources to the platform's clubs and sets the names those
 * sources use. Lists of unlinked outside teams and clubs are offered by the get routes, and the
 * matching post routes store a clubId on the chosen records, which takes them off the list. The
 * last two routes list and carry out team merges, both starting from mergeable.
 */
import { get, patch, post, Refusal, roles } from '../core/api.ts';
import type { Call } from '../core/api.ts';
import { findOr404, nextId } from '../core/records.ts';
import { db } from '../core/store.ts';
import { blankClub } from '../data/clubs.ts';
import { listIn } from '../domain/competitions.ts';
import { findCompetition, findGroup, findPhase } from '../domain/games.ts';
import { teamRecord } from '../domain/teams.ts';

// Names and links of outside competition data hold for the whole platform.
const onlySuper = roles();

// Registers one route per kind; the key serves as path segment and as the name of the list in the
// body.
for (const [kind, find] of Object.entries({ competitions: findCompetition, phases: findPhase, groups: findGroup })) {
  patch(`/${kind}/scrapername`, onlySuper, ({ body }) => {
    // Records are looked up before the first write, so an unknown id changes nothing.
    const entries = listIn(body[kind]).map((entry) => ({ ...entry, record: find(entry.id) }));
    for (const { record, scraperName, title } of entries) {
      // A missing or empty name clears the stored one, whereas an empty title below keeps the old
      // title.
      record.scraperName = String(scraperName ?? '') || undefined;
      if (kind === 'groups' && title) record.title = String(title);
    }
    return {};
  });
}

const unlinked = <T extends { clubId?: string }>(records: T[]) => records.filter(({ clubId }) => !clubId);
const clubIdOf = (id: string) => findOr404(db.clubs, id, 'ECLUBNOTEXISTS').id;

// The demo has no outside source of results, so there is never anything to update.
get('/besoccer/games', onlySuper, () => ({}));

get('/scraper/teams', onlySuper, () => unlinked(db.scraperTeams));
post('/scraper/teams', onlySuper, ({ body }) => {
  for (const { scraperId, clubId } of listIn(body.teams)) {
    // The search covers linked teams too, so a team can be moved to another club. The lookup must
    // return the stored object, since the link is written onto it.
    findOr404(db.scraperTeams, (team) => team.scraperId === String(scraperId), 'ETEAMNOTEXISTS').clubId =
      clubIdOf(clubId);
  }
  return {};
});

/** An entry without an id asks for a new club under the outside name. */
function linkClub(outside: { name: string; clubId?: string }, id: string | undefined): void {
  // The new club is pushed right after its id is taken, so a second new club in the same request
  // is numbered with the first one already in the list.
  outside.clubId = id ? clubIdOf(id) : nextId(db.clubs);
  if (!id) db.clubs.push(blankClub(outside.clubId, outside.name, 'ES'));
}

get('/optimal/clubs', onlySuper, ({ query: { organizerId } }) =>
  unlinked(db.owClubs).filter(({ owOrganizerId }) => !organizerId || owOrganizerId === organizerId),
);
post('/optimal/clubs', onlySuper, ({ body }) => {
  // unlinked is evaluated again for each entry, so an owId repeated in one request is no longer
  // found the second time.
  for (const { id, owId } of listIn(body.body)) {
    linkClub(
      findOr404(unlinked(db.owClubs), (club) => club.owId === owId, 'ECLUBNOTEXISTS'),
      id,
    );
  }
  return {};
});

get('/federatio/clubs', onlySuper, () => unlinked(db.federatioClubs));
post('/federatio/clubs', onlySuper, ({ body }) => {
  for (const { id, federatioId } of listIn(body.body)) {
    linkClub(
      findOr404(unlinked(db.federatioClubs), (club) => club.federatioId === federatioId, 'ECLUBNOTEXISTS'),
      id,
    );
  }
  return {};
});

/**
 * The sources are the teams that teamsToMerge holds for the outside source named in target.
 * Removed teams and those of other clubs drop out on both sides.
 */
function mergeable({ club, query }: Call) {
  const brought = db.teamsToMerge.filter(({ source }) => source === query['target']).map(({ team }) => team);
  const ofClub = (teams: typeof db.teams) => teams.filter(({ clubId, isRemoved }) => clubId === club.id && !isRemoved);
  return { srcTeams: ofClub(brought), dstTeams: ofClub(db.teams) };
}

get('/clubs/:club/teamsForMerge', onlySuper, (call) => {
  const { srcTeams, dstTeams } = mergeable(call);
  const { seasonId, sectionId } = call.query;
  // Season and section narrow only what is shown; the merge itself searches the full lists.
  const asked = (teams: typeof db.teams) =>
    teams.filter((team) => team.seasonId === seasonId && team.sectionId === sectionId).map(teamRecord);
  return { srcTeams: asked(srcTeams), dstTeams: asked(dstTeams) };
});

/** The lists that come back in `teams` are not trusted: both ids of each pair are looked up in the club. */
post('/clubs/:club/mergeTeams', onlySuper, (call) => {
  const { srcTeams, dstTeams } = mergeable(call);
  const pairs = listIn(call.body.mergeTeams).map(({ srcId, dstId }) => ({
    source: findOr404(srcTeams, srcId, 'ETEAMNOTEXISTS'),
    destination: findOr404(dstTeams, dstId, 'ETEAMNOTEXISTS'),
  }));
  // Two sources may not share a destination, as the later febName would overwrite the earlier: two
  // pairs with one destination make a set of size 1, which is refused.
  if (new Set(pairs.map(({ destination }) => destination)).size < pairs.length) throw new Refusal(400, 'EINVALIDMERGE');
  for (const { source, destination } of pairs) {
    destination.febName = source.febName;
    // Dropping the entry keeps a merged source from being offered again.
    db.teamsToMerge = db.teamsToMerge.filter(({ team }) => team !== source);
  }
  return {};
});
