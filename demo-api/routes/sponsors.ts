/*
 * Serves a club's sponsors and the categories that group them, both to the public site and to
 * administrators. Handlers look records up within the club of the call, change them in place in
 * the shared `db` and answer with copies shaped by `sponsorRecord` and `categoryRecord`. A sponsor
 * points to its category through `categoryId`, so the nested lists are built anew at each reading.
 * A handler that adds, removes, shows or hides a category must end in `recount`, or the number in
 * the club's record goes stale. Logos are kept apart from the records, under a path made from the
 * club and sponsor ids.
 */
import type {
  Sponsor as SponsorRecord,
  SponsorCategory as SponsorCategoryRecord,
} from '../../src/app/core/records/site.ts';
import { anyone, del, get, patch, post, Refusal, roles } from '../core/api.ts';
import type { Call } from '../core/api.ts';
import { findOr404 } from '../core/records.ts';
import { db, idSequence } from '../core/store.ts';
import { dropFile, keepFile } from '../core/uploads.ts';
import type { Sponsor, SponsorCategory } from '../data/sponsors.ts';
import { byOrder, findAll, isSiteEditor, nextOrder, ofClub, requiredText } from '../domain/site.ts';

const administrators = roles('ADM');
/**
 * Categories and sponsors draw their ids from this one sequence.
 */
const newId = idSequence(1000);
/**
 * Serves both as the key of the stored file and as the `img` that clients get: sponsor 1000 of
 * club 1 has `/clubs/1/sponsor/image/1000`. Saving, dropping and the comparison when a sponsor is
 * edited must all use the same form.
 */
const imagePath = ({ clubId, id }: Sponsor) => `/clubs/${clubId}/sponsor/image/${id}`;
const sponsorsOf = ({ id }: SponsorCategory) => byOrder(db.sponsors.filter(({ categoryId }) => categoryId === id));
const findCategory = (call: Call, id?: string) =>
  findOr404(ofClub(db.sponsorCategories, call), id, 'ECATEGORYNOTEXISTS');
const findSponsor = (call: Call, id?: string) => findOr404(ofClub(db.sponsors, call), id, 'ESPONSORNOTEXISTS');
const findSponsors = (call: Call, ids?: string) => findAll(db.sponsors, call, ids, 'ESPONSORNOTEXISTS');
/**
 * Null, undefined and -1, as a number or as text, all mean "no section" and give null. Other
 * values become text, so 101 gives '101' and compares equal to a stored id.
 */
const sectionOf = (id: unknown) => (id === null || id === undefined || String(id) === '-1' ? null : String(id));

function sponsorRecord(sponsor: Sponsor): SponsorRecord {
  const { id, name, url, order, visibility, deleteable } = sponsor;
  return { id, name, url, order, visibility, deleteable, img: imagePath(sponsor) };
}

function categoryRecord(category: SponsorCategory, withHidden = true): SponsorCategoryRecord {
  const { id, name, sectionId, order, visibility } = category;
  const children = sponsorsOf(category).filter((sponsor) => withHidden || sponsor.visibility);
  return { id, name, sectionId, order, visibility, children: children.map(sponsorRecord) };
}

/** The club's record tells the public site whether there is any category to show. */
function recount(call: Call) {
  // Hidden categories do not count, so a club with only hidden ones gets 0. The empty object is
  // the answer of the handlers that end here.
  call.club.record.sponsorCategories = ofClub(db.sponsorCategories, call).filter(({ visibility }) => visibility).length;
  return {};
}

function keepLogo(sponsor: Sponsor, img: unknown): void {
  // A missing image becomes the text 'undefined', which fails the pattern, so a sponsor cannot be
  // created without a logo.
  if (!/^data:image\/(jpe?g|png);base64,/.test(String(img))) throw new Refusal(400, 'EINVALIDFILE');
  keepFile(imagePath(sponsor), img);
}

get('/clubs/:club/sponsor/config', anyone, ({ club }) => club.record.sponsorsConfig);

post('/clubs/:club/sponsor/config', administrators, ({ club, body }) => {
  if (!['stack', 'swipe', 'list'].includes(body.type)) throw new Refusal(400, 'EINVALIDBODY');
  // The configuration is replaced as a whole: a flag left out of the request becomes false and
  // does not keep its old value.
  club.record.sponsorsConfig = {
    displayType: body.type,
    visibility: !!body.visible,
    showCategory: !!body.showCategory,
  };
  return club.record.sponsorsConfig;
});

get('/clubs/:club/sponsors/table', anyone, (call) => {
  // An editor can ask for the visitor's view with `publicView=true`. The same flag goes on to
  // `categoryRecord`, so hidden sponsors vanish together with hidden categories.
  const withHidden = call.query['publicView'] !== 'true' && isSiteEditor(call);
  const sectionId = sectionOf(call.query['sectionId']);
  return byOrder(ofClub(db.sponsorCategories, call))
    .filter((category) => (withHidden || category.visibility) && (!sectionId || category.sectionId === sectionId))
    .map((category) => categoryRecord(category, withHidden));
});

// One unknown id refuses the whole order, so nothing is stored before all are found.

interface Ordered {
  id: string;
  order: number;
}

post('/clubs/:club/sponsor/table/category', administrators, (call) => {
  const categories = (call.body as Ordered[]).map(({ id }) => findCategory(call, id));
  // The lookup keeps the positions of the body, so one index gives both the category and its new
  // order.
  categories.forEach((category, index) => (category.order = call.body[index].order));
  return {};
});

post('/clubs/:club/sponsor/table', administrators, (call) => {
  // Flattens the tree to one move for each sponsor. A child { id: '1003', order: 1 } under
  // category '1000' gives sponsor 1003 the `categoryId` '1000' and order 1, which also moves it
  // there from another category.
  const moves = (call.body as { id: string; children: Ordered[] }[]).flatMap((category) => {
    const categoryId = findCategory(call, category.id).id;
    return category.children.map(({ id, order }) => ({ sponsor: findSponsor(call, id), categoryId, order }));
  });
  // `place` holds just `categoryId` and `order`, so nothing else in the request can reach the
  // sponsor.
  for (const { sponsor, ...place } of moves) Object.assign(sponsor, place);
  return {};
});

get('/clubs/:club/sponsor/category/:id', administrators, (call) =>
  categoryRecord(findCategory(call, call.params['id'])),
);

post('/clubs/:club/sponsor/category', administrators, (call) => {
  const { name, visible, sectionId } = call.body;
  db.sponsorCategories.push({
    name: requiredText(name),
    visibility: !!visible,
    sectionId: sectionOf(sectionId),
    order: nextOrder(ofClub(db.sponsorCategories, call)),
    id: newId(),
    clubId: call.club.id,
  });
  return recount(call);
});

patch('/clubs/:club/sponsor/category', administrators, (call) => {
  const { name, visible, sectionId } = call.body;
  // All values are computed before the assignment, so an exception in one of them leaves the
  // category as it was. A missing `visible` hides it.
  const changes = { name: requiredText(name), visibility: !!visible, sectionId: sectionOf(sectionId) };
  Object.assign(findCategory(call, call.query['id']), changes);
  return recount(call);
});

patch('/clubs/:club/sponsor/category/visible', administrators, (call) => {
  findCategory(call, call.query['id']).visibility = !!call.body.visible;
  return recount(call);
});

del('/clubs/:club/sponsor/category/:id', administrators, (call) => {
  const category = findCategory(call, call.params['id']);
  // Hidden sponsors count here too. Without this check they would keep the id of a category that
  // is gone and appear in no list.
  if (sponsorsOf(category).length) throw new Refusal(409, 'ECATEGORYNOTEMPTY');
  db.sponsorCategories = db.sponsorCategories.filter((other) => other !== category);
  return recount(call);
});

get('/clubs/:club/sponsor/:id', administrators, (call) => sponsorRecord(findSponsor(call, call.params['id'])));

post('/clubs/:club/sponsor', administrators, (call) => {
  const category = findCategory(call, call.body.category);
  const sponsor: Sponsor = {
    name: requiredText(call.body.name),
    url: String(call.body.url ?? ''),
    categoryId: category.id,
    order: nextOrder(sponsorsOf(category)),
    visibility: true,
    deleteable: true,
    id: newId(),
    clubId: call.club.id,
  };
  // Comes before the push, so a refused image leaves no sponsor without a logo in the store.
  keepLogo(sponsor, call.body.img);
  db.sponsors.push(sponsor);
  return sponsorRecord(sponsor);
});

/** The category never changes here. An `img` that is missing or is the stored value keeps the logo. */
patch('/clubs/:club/sponsor_id/:id', administrators, (call) => {
  const sponsor = findSponsor(call, call.params['id']);
  const { name, url = '', img } = call.body;
  // Computed before the logo is stored, so an exception over the name leaves the old file in
  // place. Leaving out `url` empties it.
  const changes = { name: requiredText(name), url: String(url) };
  if (img !== undefined && img !== imagePath(sponsor)) keepLogo(sponsor, img);
  return sponsorRecord(Object.assign(sponsor, changes));
});

patch('/clubs/:club/sponsor/visibility', administrators, (call) => {
  for (const sponsor of findSponsors(call, call.query['id'])) sponsor.visibility = !!call.body.visible;
  return {};
});

del('/clubs/:club/sponsor/:ids', administrators, (call) => {
  const sponsors = findSponsors(call, call.params['ids']);
  // One protected sponsor refuses the whole request, before any record or file is removed.
  if (sponsors.some(({ deleteable }) => !deleteable)) throw new Refusal(409, 'ESPONSORPROTECTED');
  db.sponsors = db.sponsors.filter((sponsor) => !sponsors.includes(sponsor));
  for (const sponsor of sponsors) dropFile(imagePath(sponsor));
  return {};
});
