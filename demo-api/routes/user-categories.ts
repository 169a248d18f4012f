/*
 * Manages a club's user categories, which form a tree through parentId and hold their members as
 * ids in users. Handlers look categories up through findCategory, so an id from another club
 * counts as unknown. The order of db.userCategories is also the order of the answers, which is why
 * reordering rewrites that list. A registered user part adds a person's categories to their
 * record.
 */
import { del, get, post, put, Refusal, roles } from '../core/api.ts';
import type { Call } from '../core/api.ts';
import { findOr404, listOf, nextId, slugOf } from '../core/records.ts';
import { db } from '../core/store.ts';
import type { UserCategory } from '../data/user-categories.ts';
import { addUserPart } from '../domain/people.ts';
import { managedPeople, peopleSeenBy } from '../domain/user-rows.ts';

const staff = roles('ADM', 'ACC', 'COO', 'COA');

const categoriesOf = ({ club }: Call) => db.userCategories.filter(({ clubId }) => clubId === club.id);
const findCategory = (call: Call, id: unknown) => findOr404(categoriesOf(call), String(id), 'ECATEGORYNOTEXISTS');
const categoriesNamed = (call: Call) => listOf(call.params['categories']).map((id) => findCategory(call, id));

function categoryRecord(call: Call, category: UserCategory): object {
  const { id, name, description, active, parentId } = category;
  // Like children below, this is a function, so the work is done only if the query asks for it.
  const members = () =>
    peopleSeenBy(call)
      .filter((person) => category.users.includes(person.id))
      .map(({ id, username, firstName, lastName, secondSurname, email }) => ({
        user: { id, username, firstName, lastName, secondSurname, email },
      }));
  // The records of the children are built with the same call, so with expand they nest down to the
  // last level.
  const children = () => categoriesOf(call).filter((child) => child.parentId === id);
  return {
    ...{ id, name, description, active, lastSlug: slugOf(name), user_category_id: parentId },
    ...(call.query['users'] === 'true' && { userRole: members() }),
    ...(call.query['expand'] === 'userCategory' && {
      user_category: children().map((child) => categoryRecord(call, child)),
    }),
  };
}

function edit(category: UserCategory, { name, description, active }: Call['body']): void {
  // Both checks run before the first assignment, so a refused request leaves the category as it
  // was. An undefined name means no change, while a blank one is refused.
  if (name !== undefined && !String(name).trim()) throw new Refusal(400, 'EINVALIDCATEGORY');
  if (String(description ?? '').length > 200) throw new Refusal(400, 'EINVALIDCATEGORY');
  if (name !== undefined) category.name = String(name).trim();
  if (description !== undefined) category.description = description || null;
  if (active !== undefined) category.active = active === true;
}

addUserPart('userCategory', (person, club) => ({
  userCategories: db.userCategories
    .filter(({ clubId, users }) => clubId === club && users.includes(person.id))
    .map(({ id, name }) => ({ id, name })),
}));

get('/clubs/:club/users_categories', staff, (call) =>
  categoriesOf(call)
    .filter(({ id }) => (call.query['id'] ?? id) === id)
    .filter(({ active }) => active || call.query['active'] === 'all')
    .map((category) => categoryRecord(call, category)),
);

post('/clubs/:club/users_categories', staff, (call) => {
  const category: UserCategory = {
    ...{ id: nextId(db.userCategories), clubId: call.club.id, name: '', description: null },
    ...{ active: true, parentId: null, users: [] },
  };
  // The empty default makes a request without a name fail the check in edit, before the category
  // is stored.
  edit(category, { name: '', ...call.body });
  db.userCategories.push(category);
  return categoryRecord(call, category);
});

post('/clubs/:club/users_categories/link', staff, (call) => {
  const category = findCategory(call, call.body.category);
  const ids = managedPeople(call, call.body.userId).map(({ id }) => id);
  // Taking the given people out first serves both cases: adding b and c to [a, b] gives [a, b, c],
  // without b twice.
  const others = category.users.filter((id) => !ids.includes(id));
  category.users = call.body.process === 'remove' ? others : [...others, ...ids];
  return {};
});

put('/clubs/:club/users_categories/:categories', staff, (call) => {
  for (const category of categoriesNamed(call)) edit(category, call.body);
  return {};
});

put('/clubs/:club/users_categoriesorder', staff, (call) => {
  // Looks up the categories and parents first, so an unknown id is refused before a parent has
  // changed.
  const places = (call.body.categories as { id: string; categoryParent?: string }[]).map(({ id, categoryParent }) => ({
    category: findCategory(call, id),
    parentId: categoryParent ? findCategory(call, categoryParent).id : null,
  }));
  const ordered = places.map(({ category, parentId }) => Object.assign(category, { parentId }));
  // The Set keeps the first occurrence: stored 1, 2, 3 and sent 3, 1 become 3, 1, 2. Categories
  // that were not sent, those of other clubs included, follow behind.
  db.userCategories = [...new Set([...ordered, ...db.userCategories])];
  return {};
});

del('/clubs/:club/users_categories/:categories', staff, (call) => {
  const ids = categoriesNamed(call).map(({ id }) => id);
  const kept = db.userCategories.filter(({ id }) => !ids.includes(id));
  // Looks at what would remain, so a parent can go together with its children in one request.
  if (kept.some(({ parentId }) => parentId && ids.includes(parentId))) throw new Refusal(409, 'ECATEGORYHASCHILDREN');
  db.userCategories = kept;
  return {};
});
