/*
 * Serves and edits the website pages of a club. Translations of one page are separate records that
 * share a `masterId`, and the readers move between them through it. Editors work with all of the
 * club's pages, while visitors see the published ones. Answers come in the `native` or the `rest`
 * shape, and deleting pages also updates the menu items in the same store.
 */
import type { ContentPageRecord, NativePage } from '../../src/app/core/records/site.ts';
import { anyone, del, get, patch, post } from '../core/api.ts';
import type { Call } from '../core/api.ts';
import { findOr404, notFound } from '../core/records.ts';
import { Refusal } from '../core/refusal.ts';
import { db, idSequence } from '../core/store.ts';
import type { ContentPage } from '../data/content.ts';
import { findAll, isSiteEditor, ofClub, requiredText, siteEditors } from '../domain/site.ts';
import { apiAddress } from '../settings.ts';

const missing = 'EPAGENOTEXISTS';
const newId = idSequence(5000);
const addressOf = (page: ContentPage) => db.contentSiteUrl + page.id;
const versionsOf = (pages: ContentPage[], masterId: string) => pages.filter((page) => page.masterId === masterId);
const defaultLanguage = ({ club }: Call) => club.languages.find((language) => language.default)?.id;
/**
 * Drafts are dropped before a page is looked up, so to a visitor a draft is the same as a page
 * that does not exist.
 */
const readable = (call: Call) =>
  ofClub(db.contentPages, call).filter(({ status }) => status === 'publish' || isSiteEditor(call));

// The content site delivers a page in two shapes.
const native = (page: ContentPage): NativePage => ({
  ID: page.id,
  post_title: page.title,
  post_content: page.content,
  post_status: page.status,
  meta: { pageMasterId: [page.masterId] },
  link: addressOf(page),
});
/**
 * A page without a language gets null here, not a list holding null.
 */
const rest = (page: ContentPage): Omit<ContentPageRecord, 'relatedPages' | 'id'> & { id: number } => ({
  id: page.id,
  title: { rendered: page.title },
  content: { rendered: page.content },
  date: page.date,
  status: page.status,
  meta: { languageId: page.languageId ? [page.languageId] : null, pageMasterId: [page.masterId] },
});

/** Pages without a language are listed with the club's default language. */
const pagesIn = (call: Call) =>
  ofClub(db.contentPages, call).filter(
    (page) => (page.languageId ?? defaultLanguage(call)) === call.query['languageId'],
  );

// `relatedPages` includes the page itself and its versions in other languages. Those entries have
// no `relatedPages` of their own, which keeps the answer one level deep.
get('/clubs/:club/pages/word', siteEditors, (call) =>
  pagesIn(call)
    .sort((a, b) => b.date.localeCompare(a.date))
    .map((page) => ({ ...rest(page), relatedPages: versionsOf(db.contentPages, page.masterId).map(rest) })),
);

// Drafts are left out here for editors too, unlike in the routes that use `readable`.
get('/clubs/:club/public_pages/word', anyone, (call) =>
  pagesIn(call)
    .filter(({ status }) => status === 'publish')
    .map(native),
);

get('/clubs/:club/page/word/native/:page', anyone, (call) => ({
  page: native(findOr404(readable(call), call.params['page'], missing)),
}));

/** Takes the id of a master or of any version. Returns the version in the language asked for, else in the default one. */
get('/clubs/:club/page/word/:page', anyone, (call) => {
  const [pages, id] = [readable(call), call.params['page']];
  // The id of a version is swapped for its master's; an id that matches no readable page is taken
  // as a master id. So 102 with language 11 gives 101, a version with the same master.
  const versions = versionsOf(pages, pages.find((page) => String(page.id) === id)?.masterId ?? id);
  const inLanguage = (wanted?: string) => versions.find(({ languageId }) => languageId === wanted);
  // The last resort is the first version in stored order, for a page that has neither the
  // requested nor the default language.
  const page = inLanguage(call.query['languageId']) ?? inLanguage(defaultLanguage(call)) ?? versions[0];
  if (!page) throw notFound(missing);
  return { page: native(page), url: addressOf(page) };
});

post('/clubs/:club/create_page/word', siteEditors, (call) => {
  const { title, status, content = '', pageMasterId } = call.body;
  const languageId = call.body.languageId ? String(call.body.languageId) : null;
  const versions = pageMasterId ? versionsOf(ofClub(db.contentPages, call), String(pageMasterId)) : [];
  // A master must already have a version in this club, so a translation cannot be attached to an
  // unknown page or to another club's.
  if (pageMasterId && !versions.length) throw notFound(missing);
  // One version per language is allowed, and having no language counts as one such value.
  if (versions.some((version) => version.languageId === languageId)) throw new Refusal(409, 'EPAGEEXISTS');
  const id = newId();
  // A page created without a master becomes its own, and later translations name its id.
  const masterId = String(pageMasterId ?? id);
  // Both required texts are checked before the push, so a refusal stores nothing.
  const fields = { title: requiredText(title), status: requiredText(status), content, date: new Date().toISOString() };
  db.contentPages.push({ ...fields, id: Number(id), clubId: call.club.id, masterId, languageId });
  return { id: Number(id), metas: { pageMasterId: [masterId] } };
});

patch('/clubs/:club/page/word/:page', siteEditors, (call) => {
  const page = findOr404(readable(call), call.params['page'], missing);
  // Absent fields keep their stored value, and an empty `content` is accepted. The checks run
  // before `Object.assign` is called, so a refused title or status leaves the page untouched.
  const { title = page.title, status = page.status, content = page.content } = call.body;
  return native(Object.assign(page, { title: requiredText(title), status: requiredText(status), content }));
});

del('/clubs/:club/page/word/:pages', siteEditors, (call) => {
  // The ids are all resolved before anything is removed, so one that is not found leaves every
  // page in place.
  const pages = findAll(db.contentPages, call, call.params['pages'], missing);
  db.contentPages = db.contentPages.filter((page) => !pages.includes(page));
  // The content site removes the menu items of a deleted page.
  db.menuItems = db.menuItems.filter(
    (item) => item.object !== 'page' || !pages.some(({ id }) => String(id) === item.object_id),
  );
  return {};
});

// Looking the page up first means that no editor address is given out for an unknown page.
get('/clubs/:club/edit_url/word/:page', siteEditors, (call) => ({
  url: apiAddress(`/assets/content-editor/${findOr404(readable(call), call.params['page'], missing).id}`),
}));
