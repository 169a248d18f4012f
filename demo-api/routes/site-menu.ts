/*
 * Serves and edits the website menu of a club, which is stored in `db.menuItems` as flat rows.
 * `ofClub` narrows each lookup to the club of the call, so the id of another club's item is not
 * found. Each language has its own menu; nesting is held in `menu_item_parent` and sequence in
 * `menu_order`, both of which saving and reordering write.
 */
import type { ContentMenuItem } from '../../src/app/core/records/site.ts';
import { anyone, get, post, Refusal } from '../core/api.ts';
import type { Call } from '../core/api.ts';
import { findOr404 } from '../core/records.ts';
import { db } from '../core/store.ts';
import type { MenuItem } from '../data/content.ts';
import { newMenuItemId } from '../domain/site-menu.ts';
import { ofClub, requiredText, siteEditors } from '../domain/site.ts';

const itemRecord = ({ clubId: _clubId, languageId: _languageId, ...item }: MenuItem): ContentMenuItem => item;
/**
 * Language ids are stored as text, so a number from a body is converted first. The sort works on
 * the array made by `filter` and leaves the store's order alone.
 */
const menuIn = (call: Call, languageId: unknown) =>
  ofClub(db.menuItems, call)
    .filter((item) => item.languageId === String(languageId))
    .sort((a, b) => a.menu_order - b.menu_order);
const findItem = (call: Call, id: unknown) =>
  findOr404(ofClub(db.menuItems, call), ({ ID }) => ID === Number(id), 'EMENUITEMNOTEXISTS');

get('/clubs/:club/menu/word', anyone, (call) =>
  call.query['menu'] === 'top-menu' ? menuIn(call, call.query['languageId']).map(itemRecord) : [],
);

/** The admin area reads with a POST: a menu by name, or one item by id. */
post('/clubs/:club/menu/word', siteEditors, (call) => {
  const { id, languageId } = call.body;
  // Only an absent id asks for the menu; an id of 0 or null goes to the lookup and ends in a 404
  // unless an item has it.
  return id === undefined ? menuIn(call, languageId).map(itemRecord) : itemRecord(findItem(call, id));
});

/** Replaces the whole item. Id 0 creates one, and position 0 puts it last. */
post('/clubs/:club/create_menu/word', siteEditors, (call) => {
  const field = (name: string) => call.body[`menu-item-${name}`];
  // Both "0" and a missing id are falsy after `Number`, so both lead to a new item.
  const stored = Number(field('db-id')) ? findItem(call, field('db-id')) : undefined;
  // A stored item keeps its language whatever the body says. A new item with no language becomes
  // "undefined" and fails the check below.
  const languageId = stored?.languageId ?? String(call.body.languageId);
  if (!call.club.languages.some(({ id }) => id === languageId)) throw new Refusal(400, 'EINVALIDBODY');
  const ID = stored?.ID ?? Number(newMenuItemId());
  const isPage = field('type') === 'post_type';
  // The item is complete before the store changes, so a refused title changes nothing. A page item
  // points at its page through `object_id`, while a custom one holds its own ID there. Without a
  // position it gets the highest order plus one: after 1, 2 and 5 comes 6, and an empty menu
  // starts at 1.
  const item: MenuItem = {
    ID,
    clubId: call.club.id,
    languageId,
    title: requiredText(field('title')),
    url: String(field('url') ?? ''),
    description: String(field('description') ?? ''),
    object: isPage ? 'page' : 'custom',
    object_id: String(isPage ? field('object-id') : ID),
    type: isPage ? 'post_type' : 'custom',
    menu_item_parent: Number(field('parent-id')) || 0,
    menu_order: Number(field('position')) || (menuIn(call, languageId).at(-1)?.menu_order ?? 0) + 1,
    post_status: field('status') === 'publish' ? 'publish' : 'draft',
  };
  // Assigning into the stored object keeps its place in the array.
  if (stored) Object.assign(stored, item);
  else db.menuItems.push(item);
  return { id: ID };
});

post('/clubs/:club/delete_menu/word', siteEditors, (call) => {
  const item = findItem(call, call.body.id);
  db.menuItems = db.menuItems.filter((other) => other !== item);
  return {};
});

/** Takes positions and parents from the nesting of the rows. Items that are not named stay as they are. */
post('/clubs/:club/reorder_menu/word', siteEditors, (call) => {
  const rows: { id: number; children: { id: number }[] }[] = call.body;
  // Rows 7 with child 9, then 8, flatten to [7, 0], [9, 7], [8, 0] and get positions 1, 2, 3. The
  // `map` looks up every item before `forEach` writes, so an unknown id changes nothing.
  rows
    .flatMap(({ id, children }) => [[id, 0], ...children.map((child) => [child.id, id])])
    .map(([id, parent]) => ({ item: findItem(call, id), parent }))
    .forEach(({ item, parent }, index) => Object.assign(item, { menu_item_parent: parent, menu_order: index + 1 }));
  return {};
});
