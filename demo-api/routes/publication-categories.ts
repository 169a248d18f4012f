/*
 * Lets a club's administrators and editors create, change, delete and order its publication
 * categories. Each category holds its name, description and slug per language, and the body's
 * language decides which of these texts is written. Handlers resolve the requested ids within the
 * club and run their checks before they touch the store, so a refused request changes nothing.
 * Deleting also removes the category's labels from publications.
 */
import { del, post, put, Refusal, roles } from '../core/api.ts';
import type { Call } from '../core/api.ts';
import { findOr404, listOf, nextId, notFound, slugOf } from '../core/records.ts';
import { db } from '../core/store.ts';
import type { CategoryText, PublicationCategory } from '../data/news.ts';
import { textsOf } from './publications.ts';

const editors = roles('ADM', 'EDI');

const ofClub = ({ club }: Call): PublicationCategory[] =>
  db.publicationCategories.filter(({ clubId }) => clubId === club.id);

/**
 * One unknown id, or one of another club, refuses the whole list.
 */
const named = (call: Call): PublicationCategory[] =>
  listOf(call.params['categories']).map((id) => findOr404(ofClub(call), id, 'ECATEGORYNOTEXISTS'));

function nameIn({ body }: Call): string {
  const name = String(body.name ?? '').trim();
  if (!name) throw new Refusal(400, 'EINVALIDCATEGORY');
  return name;
}

/** Returns the slug of a category's name, with a number added if another category already uses it. */
function freeSlug(name: string, own: PublicationCategory, call: Call): string {
  // A name that yields an empty slug falls back to the category's id.
  const slug = slugOf(name) || own.id;
  const others = ofClub(call).filter((category) => category !== own);
  // Collects the slugs of all languages, since a slug must be free across the club and not just in
  // its own language. The category itself is excluded above, so its texts may share one.
  const taken = new Set(others.flatMap(({ texts }) => Object.values(texts).map(({ lastSlug }) => lastSlug)));
  let free = slug;
  // Counting starts at 2: if "cena" and "cena-2" are taken, the result is "cena-3".
  for (let copy = 2; taken.has(free); copy++) free = `${slug}-${copy}`;
  return free;
}

/** Returns the request's language, or the club's default language if it names none. */
const languageOf = ({ body, club }: Call): string =>
  (
    club.languages.find(({ id }) => id === String(body.languageId)) ??
    club.languages.find((language) => language.default)!
  ).languageCode;

post('/clubs/:club/publications/categories', editors, (call) => {
  const name = nameIn(call);
  const id = nextId(db.publicationCategories);
  const category: PublicationCategory = { id, clubId: call.club.id, parentId: null, active: true, texts: {} };
  const description = String(call.body.description ?? '');
  // The category is not in the store yet, so `freeSlug` compares it only with existing ones.
  category.texts[languageOf(call)] = { name, description, lastSlug: freeSlug(name, category, call) };
  db.publicationCategories.push(category);
  return { ...category.texts[languageOf(call)], id, active: true };
});

/** Omitted fields stay unchanged. The texts are stored for the language in the body. */
put('/clubs/:club/publications/categories/:categories', editors, (call) => {
  const { body } = call;
  const categories = named(call);
  // Checked before the loop, so a blank name is refused before any category changes. An absent
  // name is allowed and means that it stays.
  const name = body.name === undefined ? undefined : nameIn(call);
  for (const category of categories) {
    if (body.active !== undefined) category.active = !!body.active;
    if (name === undefined && body.description === undefined) continue;
    const language = languageOf(call);
    const { name: formerName, description, lastSlug } = textsOf(category, call);
    // A language without a text of its own starts from the one `textsOf` returns, so sending only
    // a description still leaves the new text with a name and a slug.
    const text: CategoryText = category.texts[language] ?? { name: formerName, description, lastSlug };
    category.texts[language] = {
      name: name ?? text.name,
      description: body.description === undefined ? text.description : String(body.description ?? ''),
      // Renaming a category keeps its slug, so that links stay valid.
      lastSlug: text.lastSlug,
    };
  }
  return {};
});

del('/clubs/:club/publications/categories/:categories', editors, (call) => {
  const gone = named(call);
  // Finds a sub-category that would lose its parent: it is not being deleted, but its parent is.
  // Deleting a parent together with all its sub-categories is therefore allowed.
  const isLeft = ({ id, parentId }: PublicationCategory) =>
    !gone.some((category) => category.id === id) && gone.some((category) => category.id === parentId);
  if (db.publicationCategories.some(isLeft)) throw new Refusal(409, 'ECATEGORYHASCATEGORIES');
  db.publicationCategories = db.publicationCategories.filter((category) => !gone.includes(category));
  for (const publication of db.publications) {
    publication.labels = publication.labels.filter(
      ({ kind, of }) => kind !== 'category' || !gone.some(({ id }) => id === of),
    );
  }
  return {};
});

/** Takes the categories in display order, each sub-category after its parent. */
put('/clubs/:club/categoriesorder', editors, (call) => {
  // `ofClub` returns a new array, so taking entries out of it below does not affect the store.
  const left = ofClub(call);
  const order = (call.body.categories ?? []) as { id: unknown; categoryParent?: unknown }[];
  const parents = new Set(order.filter(({ categoryParent }) => !categoryParent).map(({ id }) => String(id)));
  const ordered = order.map(({ id, categoryParent }) => {
    const place = left.findIndex((category) => category.id === String(id));
    if (place < 0) throw notFound('ECATEGORYNOTEXISTS');
    // Categories have only two levels, so a parent must be a top-level category.
    if (categoryParent && !parents.has(String(categoryParent))) throw new Refusal(400, 'EINVALIDCATEGORY');
    // Each match is taken out of `left`, so an id sent twice is not found the second time and is
    // refused. What remains are the categories that the request did not mention.
    return { category: left.splice(place, 1)[0], parentId: categoryParent ? String(categoryParent) : null };
  });
  // Parents are assigned only now, after every entry has passed its checks.
  for (const { category, parentId } of ordered) category.parentId = parentId;
  const others = db.publicationCategories.filter(({ clubId }) => clubId !== call.club.id);
  // The array's order is the display order. Categories that were not mentioned follow the ordered
  // ones and keep their parent.
  db.publicationCategories = [...others, ...ordered.map(({ category }) => category), ...left];
  return {};
});
