/*
 * Manages the sport sections of a club, which live in an array on the club's own record. Reading
 * is open to anyone, administrators make the changes, and editors may also switch the competition
 * flag. The position of a section is its `ord`, by which the list is sorted. Whether it can be
 * deleted is not stored but worked out from its teams whenever a record is built.
 */
import { anyone, del, get, patch, post, Refusal, roles } from '../core/api.ts';
import { findOr404, listOf, nextId, slugOf } from '../core/records.ts';
import { db } from '../core/store.ts';
import type { DemoClub } from '../core/store.ts';
import type { Section } from '../data/clubs.ts';
import { placementOf } from '../domain/teams.ts';

const managers = roles('ADM');

/**
 * A team counts if its placement in the section's own club points to this section. Deletion relies
 * on the same flag that the client sees.
 */
function sectionRecord(section: Section) {
  const numTeams = db.teams.filter((team) => placementOf(team, section.clubId)?.sectionId === section.id).length;
  return { ...section, numTeams, deleteable: numTeams === 0 };
}

/**
 * Searches one club's sections, so an id from another club gives a 404.
 */
const found = (club: DemoClub, id: string): Section => findOr404(club.record.section, id, 'ESECTIONNOTEXISTS');

get('/clubs/:owner/sport_sections', anyone, ({ params, query }) => {
  // These clubs are known but have no sections here, so they get an empty list instead of a 404.
  if (db.otherClubs.some(({ id }) => id === params['owner'])) return { rows: [] };
  const club = findOr404(db.clubs, params['owner'], 'ECLUBNOTEXISTS');
  // Takes whatever follows `sportId=`: the filter `sportId=3` gives "3". With no such text the
  // sport is undefined and sections of all sports pass.
  const [, sportId] = query['filters']?.split('sportId=') ?? [];
  // The filters make a new array, so sorting it leaves the stored one alone.
  const rows = club.record.section
    .filter((section) => !sportId || section.sportId === sportId)
    .filter((section) => query['hasCompetition'] !== 'true' || section.hasCompetition)
    .sort((a, b) => a.ord - b.ord)
    .map(sectionRecord);
  return { rows };
});

post('/clubs/:club/sport_section', managers, ({ club, body }) => {
  const { name, sportId, visibility = true } = body;
  if (!name || !sportId) throw new Refusal(400, 'EINVALIDSECTION');
  // Counts over the sections of all clubs, so two clubs never share a section id.
  const id = nextId(db.clubs.flatMap(({ record }) => record.section));
  const lastSlug = slugOf(String(name));
  // The new section goes last: after three sections numbered 0 to 2 it gets 3. The id in the slug
  // keeps sections of the same name apart.
  const section: Section = {
    id,
    clubId: club.id,
    sportId: String(sportId),
    name: String(name),
    visibility: !!visibility,
    hasCompetition: true,
    ord: club.record.section.length,
    slug: `${id}-${lastSlug}`,
    lastSlug,
  };
  club.record.section.push(section);
  return sectionRecord(section);
});

/** Updates one section's fields, or one shared field of several sections. */
post('/clubs/:club/sport_section/:sections', managers, ({ club, params, body }) => {
  // All are looked up before the first change, so an unknown id leaves the others untouched.
  const changed = listOf(params['sections']).map((id) => found(club, id));
  for (const section of changed) {
    if (body.name) section.name = String(body.name);
    if (body.sportId) section.sportId = String(body.sportId);
    // Tests the type rather than the value, because `false` is a valid choice here.
    if (typeof body.visibility === 'boolean') section.visibility = body.visibility;
  }
  return changed.length === 1 ? sectionRecord(changed[0]) : changed.map(sectionRecord);
});

del('/clubs/:club/sport_section/:sections', managers, ({ club, params }) => {
  const removed = listOf(params['sections']).map((id) => found(club, id));
  // One section with teams is enough to refuse the whole list.
  if (removed.some((section) => !sectionRecord(section).deleteable)) throw new Refusal(409, 'ESECTIONHASTEAMS');
  club.record.section = club.record.section.filter((section) => !removed.includes(section));
  return {};
});

patch('/clubs/:club/admin/sport_section/order', managers, ({ club, body }) => {
  // `flat` lets the body be a single entry or a list of them.
  for (const { id, ord } of [body].flat()) found(club, String(id)).ord = Number(ord);
  club.record.section.sort((a, b) => a.ord - b.ord);
  return {};
});

patch('/clubs/:club/admin/sport_sections/hasCompetition', roles('ADM', 'EDI'), ({ club, body }) => {
  // Anything but `true` switches the flag off, even the text "true".
  for (const { id, hasCompetition } of [body].flat()) found(club, String(id)).hasCompetition = hasCompetition === true;
  return {};
});
