/*
 * Manages competition organizers, their logos and scoring rules, and which standings a club shows.
 * The editors check guards the routes of an existing organization, while creating one and changing
 * standings need a club role. Input goes through helpers that throw a Refusal on bad values, and
 * the handlers then change the shared db lists. An organization's removal also takes its
 * competitions, rules and logo with it.
 */
import { del, patch, post, put, Refusal, roles } from '../core/api.ts';
import type { Call } from '../core/api.ts';
import { findOr404, nextId } from '../core/records.ts';
import { db } from '../core/store.ts';
import { dropFile, keepFile } from '../core/uploads.ts';
import { sports } from '../data/catalogues.ts';
import type { Organization, ScoringRule } from '../data/competitions.ts';
import { regions, towns } from '../data/places.ts';
import {
  editorsOf,
  listIn,
  oneOf,
  removeCompetition,
  requiredText,
  ruleOf,
  wholeNumber,
} from '../domain/competitions.ts';
import { findOrganization, organizationRecord, ruleRecord } from '../domain/games.ts';

const editors = editorsOf(({ params }) => params['organization']);
const invalid = 'EINVALIDORGANIZATION';

/** A missing `url` clears the stored one, because the client has no other way to empty it. */
function organizerFields(
  { name, url, countryId, regionId, townId, type }: Call['body'],
  storedType?: Organization['type'],
) {
  // The place must be consistent as a chain: the region lies in the given country and the town in
  // that region. A valid town under the wrong region is refused.
  const isRegion = regions.some((region) => region.id === regionId && region.countryId === countryId);
  if (!isRegion || !towns.some((town) => town.id === townId && town.regionId === regionId))
    throw new Refusal(400, invalid);
  // The stored type joins the accepted ones, so an organization with a type other than these two
  // can be saved unchanged, while a new one cannot be given such a type.
  return {
    name: requiredText(name, invalid),
    url: url ? String(url) : undefined,
    countryId,
    regionId,
    townId,
    type: oneOf(['community', 'private', storedType ?? 'private'], type, invalid),
  };
}

post(
  '/organizations',
  (call) => roles('ADM', 'EDI')({ ...call, club: findOr404(db.clubs, call.body.ownerClubId, 'ECLUBNOTEXISTS') }),
  ({ body }) => {
    // The owner club and the sport are set only here; organizerFields does not return them, so a
    // later save leaves them as they are.
    const organization: Organization = {
      id: nextId(db.organizations),
      ...organizerFields(body),
      ownerClubId: String(body.ownerClubId),
      sportId: findOr404(sports, body.sportId, 'ESPORTNOTEXISTS').id,
      showClassification: true,
      hiddenSeasons: [],
      lacksLogo: true,
    };
    db.organizations.push(organization);
    return organizationRecord(organization);
  },
);

put('/organizations/:organization', editors, ({ params, body }) => {
  const organization = findOrganization(params['organization']);
  // Object.assign changes the stored object in place and also copies an undefined url, which is
  // what clears the old one.
  return organizationRecord(Object.assign(organization, organizerFields(body, organization.type)));
});

del('/organizations/:organization', editors, ({ params: { organization: id } }) => {
  // filter makes a separate list, so removing competitions from the store does not disturb this
  // loop.
  db.competitions.filter(({ organizationId }) => organizationId === id).forEach(removeCompetition);
  db.rules = db.rules.filter(({ organizationId }) => organizationId !== id);
  db.organizations = db.organizations.filter((organization) => organization.id !== id);
  // The path must stay the same as the one the logo route passes to keepFile.
  dropFile(`/organizations/${id}/logo/`);
  return {};
});

put('/organizations/:organization/logo', editors, ({ params, body }) => {
  keepFile(`/organizations/${params['organization']}/logo/`, body.data);
  return {};
});

// Scoring rules

function ruleName({ name }: Call['body']): string {
  // A name of 20 characters passes, one of 21 is refused.
  if (requiredText(name, 'EINVALIDRULE').length > 20) throw new Refusal(400, 'EINVALIDRULE');
  return name;
}

/**
 * Points may be negative, from -999 to 999, so a team that stays away can lose points; the two
 * scores run from 0 to 999.
 */
function ruleNumbers(body: Call['body']) {
  const from = (min: number, value: unknown) => wholeNumber(value, min, 999, 'EINVALIDRULE');
  return {
    winPoints: from(-999, body.winPoints),
    drawPoints: from(-999, body.drawPoints),
    losePoints: from(-999, body.losePoints),
    notShowedPoints: from(-999, body.notShowedPoints),
    showedScore: from(0, body.showedScore),
    notShowedScore: from(0, body.notShowedScore),
  };
}

function refuseIfInUse(rule: ScoringRule): void {
  if (!ruleRecord(rule).deleteable) throw new Refusal(409, 'ERULEINUSE');
}

post('/organizations/:organization/rules', editors, ({ params, body }) => {
  const rule = {
    id: nextId(db.rules),
    organizationId: params['organization'],
    name: ruleName(body),
    ...ruleNumbers(body),
  };
  db.rules.push(rule);
  return ruleRecord(rule);
});

put('/organizations/:organization/rules/:rule', editors, ({ params, body }) => {
  const rule = ruleOf(params['organization'], params['rule']);
  // A body with just a name renames a rule even while it is in use. One further field counts as a
  // change of numbers: the rule must then be unused, and ruleNumbers reads the full set.
  const hasNumbers = Object.keys(body).some((field) => field !== 'name');
  if (hasNumbers) refuseIfInUse(rule);
  // The arguments are evaluated before Object.assign writes, so an invalid name or number leaves
  // the rule untouched. If hasNumbers is false, that argument adds nothing.
  return ruleRecord(Object.assign(rule, { name: ruleName(body) }, hasNumbers && ruleNumbers(body)));
});

del('/organizations/:organization/rules/:rule', editors, ({ params }) => {
  const rule = ruleOf(params['organization'], params['rule']);
  refuseIfInUse(rule);
  db.rules = db.rules.filter((other) => other !== rule);
  return {};
});

// Which standings a club shows

patch('/clubs/:club/organizations/showClassification', roles('ADM', 'EDI'), ({ club, body }) => {
  // Every organization is looked up, and its owner compared with the club, before the loop below
  // changes the first one.
  const settings = listIn(body).map((entry) => ({ ...entry, organization: findOrganization(entry.organizationId) }));
  if (settings.some(({ organization }) => organization.ownerClubId !== club.id)) throw new Refusal(403, 'EFORBIDDEN');
  for (const { organization, hasFullClass, competitionSeasons } of settings) {
    const seasons = listIn(competitionSeasons);
    const own = db.competitions.filter(({ organizationId }) => organizationId === organization.id);
    organization.showClassification = hasFullClass === true;
    // The list is replaced, not merged: season 3 with showSeason false and season 4 with true give
    // ['3'].
    organization.hiddenSeasons = seasons
      .filter(({ showSeason }) => !showSeason)
      .map(({ seasonId }) => String(seasonId));
    // Competitions are sought among the organization's own, so a club cannot switch the standings
    // of another organizer's competition.
    for (const { competitionId, hasClass } of seasons.flatMap(({ competition }) => listIn(competition))) {
      findOr404(own, competitionId, 'ECOMPETITIONNOTEXISTS').showClassification = hasClass === true;
    }
  }
  return {};
});
