/*
 * Answers the reads behind a club's website: banners, sponsors, menus and pages. Nothing here
 * changes the store. Each handler filters by the club of the call, then by visibility or
 * publication where the route has such a rule, and maps the records to the shape of the answer. On
 * several open routes `isStaff` decides whether hidden entries are included.
 */
import { anyone, get, post, roles } from '../core/api.ts';
import type { Call } from '../core/api.ts';
import { findOr404, notFound } from '../core/records.ts';
import { rolesIn } from '../core/session.ts';
import { db } from '../core/store.ts';
import type { ContentPage, MenuItem } from '../data/content.ts';

/**
 * This returns false for a caller without a session and does not refuse, so open routes can use it
 * to widen an answer.
 */
const isStaff = ({ me, club }: Call) =>
  !!me && rolesIn(me, club.id).some((code) => ['SDM', 'ADM', 'EDI'].includes(code));

// Banners.
get('/clubs/:club/banners', anyone, (call) =>
  db.banners
    .filter(
      ({ clubId, visible }) =>
        clubId === call.club.id && (visible || (call.query['visible'] !== 'true' && isStaff(call))),
    )
    .sort((a, b) => a.order - b.order),
);
// Visibility is not tested, so administrators and editors can open a hidden banner as well.
get('/clubs/:club/banners/:banner', roles('ADM', 'EDI'), ({ club, params }) =>
  findOr404(db.banners, ({ id, clubId }) => id === params['banner'] && clubId === club.id, 'EBANNERNOTEXISTS'),
);

// Sponsors.
get('/clubs/:club/sponsor/config', anyone, ({ club }) => club.record.sponsorsConfig);

/**
 * The image is given as an address built from club and sponsor, so sponsor 822 of club 1 gets
 * `/clubs/1/sponsor/image/822`.
 */
const sponsorRecord = ({ id, clubId, name, url, order, visibility }: (typeof db.sponsors)[number]) => ({
  ...{ id, name, url, order, visibility },
  img: `/clubs/${clubId}/sponsor/image/${id}`,
  deleteable: true,
});
/**
 * `all` lets hidden sponsors in. Without it, a category whose sponsors are all hidden still
 * appears, with an empty `children` list.
 */
const categoryRecord = (
  { id, name, sectionId, order, visibility }: (typeof db.sponsorCategories)[number],
  all: boolean,
) => ({
  ...{ id, name, sectionId, order, visibility },
  children: db.sponsors
    .filter((sponsor) => sponsor.categoryId === id && (all || sponsor.visibility))
    .sort((a, b) => a.order - b.order)
    .map(sponsorRecord),
});
get('/clubs/:club/sponsors/table', anyone, (call) => {
  // With `publicView=true` staff see what a visitor sees; without it they also get hidden
  // categories and sponsors.
  const all = call.query['publicView'] !== 'true' && isStaff(call);
  // A section of -1, which is also the default, stands for all sections.
  const { sectionId = '-1' } = call.query;
  return db.sponsorCategories
    .filter((category) => category.clubId === call.club.id && (all || category.visibility))
    .filter((category) => sectionId === '-1' || category.sectionId === sectionId)
    .sort((a, b) => a.order - b.order)
    .map((category) => categoryRecord(category, all));
});
get('/clubs/:club/sponsor/category/:category', roles('ADM', 'EDI'), ({ club, params }) => {
  const category = findOr404(
    db.sponsorCategories,
    ({ id, clubId }) => id === params['category'] && clubId === club.id,
    'ECATEGORYNOTEXISTS',
  );
  // Passing true includes hidden sponsors, which the roles of this route may see.
  return categoryRecord(category, true);
});
get('/clubs/:club/sponsor/:sponsor', anyone, ({ club, params }) => {
  const sponsor = findOr404(
    db.sponsors,
    ({ id, clubId }) => id === params['sponsor'] && clubId === club.id,
    'ESPONSORNOTEXISTS',
  );
  return sponsorRecord(sponsor);
});

// The menu of the content site.
const itemRecord = ({ clubId: _clubId, languageId: _languageId, ...item }: MenuItem) => item;
/**
 * Both filters make new arrays, so sorting does not reorder the store.
 */
const menuIn = ({ club }: Call, languageId: string | undefined) => {
  const own = db.menuItems.filter(({ clubId }) => clubId === club.id);
  return own.filter((item) => item.languageId === languageId).sort((a, b) => a.menu_order - b.menu_order);
};
// Any menu name other than `top-menu` gives an empty list and no error.
get('/clubs/:club/menu/word', anyone, (call) =>
  call.query['menu'] === 'top-menu' ? menuIn(call, call.query['languageId']).map(itemRecord) : [],
);
/** The admin area reads with a POST: a menu by name, or one item by id. */
post('/clubs/:club/menu/word', roles('ADM', 'EDI'), (call) => {
  const { id, languageId } = call.body;
  // A body may hold the language as a number, while `menuIn` compares it strictly with the stored
  // text.
  if (id === undefined) return menuIn(call, String(languageId)).map(itemRecord);
  // Both ids are compared as text, so 7 and "7" find the same item. An item of another club counts
  // as not found.
  const item = findOr404(
    db.menuItems,
    (entry) => String(entry.ID) === String(id) && entry.clubId === call.club.id,
    'EMENUITEMNOTEXISTS',
  );
  return itemRecord(item);
});

// Pages, in the two shapes in which the content site has them.
const addressOf = (page: ContentPage) => db.contentSiteUrl + page.id;
const native = (page: ContentPage) => ({
  ID: page.id,
  post_title: page.title,
  post_content: page.content,
  post_status: page.status,
  meta: { pageMasterId: [page.masterId] },
  link: addressOf(page),
});
/**
 * The type refers to itself, but `rest` fills it one level deep: the related pages carry null.
 */
type RestPage = Record<string, unknown> & { relatedPages: RestPage[] | null };
/**
 * A page is among its own versions, so without the false passed below the calls would never end.
 * For versions A and B, the record of A lists A and B, each with `relatedPages: null`.
 */
const rest = (page: ContentPage, withRelated = true): RestPage => ({
  id: page.id,
  title: { rendered: page.title },
  content: { rendered: page.content },
  date: page.date,
  status: page.status,
  meta: { languageId: [page.languageId], pageMasterId: [page.masterId] },
  relatedPages: withRelated
    ? db.contentPages.filter(({ masterId }) => masterId === page.masterId).map((version) => rest(version, false))
    : null,
});
/**
 * The language must match exactly, so a request without one does not return the pages of every
 * language.
 */
const pagesIn = ({ club, query }: Call) =>
  db.contentPages.filter((page) => page.clubId === club.id && page.languageId === query['languageId']);

// The arrow function is needed: `map(rest)` would pass the index as `withRelated`, and the first
// page, at index 0, would lose its related pages.
get('/clubs/:club/pages/word', roles('ADM', 'EDI'), (call) => pagesIn(call).map((page) => rest(page)));
// The filter applies to staff as well, so drafts do not show up in this list.
get('/clubs/:club/public_pages/word', anyone, (call) =>
  pagesIn(call)
    .filter(({ status }) => status === 'publish')
    .map(native),
);

/** Finds a page by its id, or by master id and requested language, falling back to the first version. */
function findPage(call: Call): ContentPage {
  const { page: id } = call.params;
  // Unpublished pages are removed before the search, so for a visitor they cannot be found or used
  // as a fallback.
  const readable = db.contentPages.filter(
    ({ clubId, status }) => clubId === call.club.id && (status === 'publish' || isStaff(call)),
  );
  // The id of a version leads to its master; an id that names no readable page is tried as a
  // master id.
  const masterId = readable.find((page) => String(page.id) === id)?.masterId ?? id;
  const versions = readable.filter((page) => page.masterId === masterId);
  // A request with no language, or with one that has no version, gets the first readable version
  // in stored order.
  const found = versions.find(({ languageId }) => languageId === call.query['languageId']) ?? versions[0];
  if (!found) throw notFound('EPAGENOTEXISTS');
  return found;
}
get('/clubs/:club/page/word/native/:page', anyone, (call) => ({ page: native(findPage(call)) }));
get('/clubs/:club/page/word/:page', anyone, (call) => {
  const page = findPage(call);
  return { page: native(page), url: addressOf(page) };
});
