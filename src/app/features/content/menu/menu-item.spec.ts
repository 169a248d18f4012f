/*
 * Checks the pure functions between stored menu items, the editor's rows and the posted records:
 * how the tree is built, where a row leads and what a save sends. The cases concentrate on input
 * that is easy to get wrong, such as ids as text, repeated edits and unusual descriptions.
 */
import type { ContentMenuItem } from '@core/records';
import { editedItem, fieldsOf, linkOf, menuTree, newItem, withStatus } from './menu-item';

/**
 * Without overrides this is a visible custom link on the top level, because its description is
 * empty and its parent is 0.
 */
const item = (ID: number, more: Partial<ContentMenuItem> = {}): ContentMenuItem => ({
  ...{ ID, title: 'Inscripciones', url: 'https://site.example/x', description: '', object_id: '7', menu_order: 4 },
  ...{ object: 'custom', type: 'custom', menu_item_parent: 0, post_status: 'publish' },
  ...more,
});

// Item 2 finds its parent although "1" is text and item 1 comes later in the list. Item 3 would be
// a third level and item 4 names a parent that is not there, so neither gets a row.
it('lists two levels, whether a parent is named by a number or by its text', () => {
  const below = (parent: unknown) => ({ menu_item_parent: parent as number });
  const tree = menuTree([item(2, below('1')), item(1, below('0')), item(3, below(2)), item(4, below(99)), item(5)]);
  expect(tree.map(({ id, children }) => [id, children.map((child) => child.id)])).toEqual([
    [1, [2]],
    [5, []],
  ]);
});

// The description "constructor" names a property that every plain object inherits. Only an own key
// of `appPages` counts, so this row falls back to its stored URL.
it.each<[Partial<ContentMenuItem>, string]>([
  [{ type: 'post_type', object: 'page' }, '/content/page/7'],
  [{}, 'https://site.example/x'],
  [{ description: 'publicationcategory', url: '/cantera' }, '/category/cantera'],
  [{ description: 'teams' }, '/team/select'],
  [{ description: 'constructor' }, 'https://site.example/x'],
])('%j leads to %s', (fields, link) => {
  expect(linkOf(menuTree([item(1, fields)])[0])).toBe(link);
});

// `fieldsOf` trims the blank that `editedItem` appends, so blanks do not pile up. Parent 9 and
// position 4 survive the edit, while the object id "7" is replaced by "0".
it('saves a built-in item in place, with one blank after its title however often it is edited', () => {
  const stored = item(3, { description: 'registrations', title: 'Inscripciones ', menu_item_parent: 9 });
  expect(editedItem(stored, fieldsOf(stored))).toMatchObject({
    'menu-item-title': 'Inscripciones ',
    'menu-item-object': 'zaldek',
    'menu-item-object-id': '0',
    'menu-item-url': 'https://site.example/x',
    'menu-item-description': 'registrations',
    'menu-item-parent-id': 9,
    'menu-item-position': 4,
  });
});

it('posts a category link as its slug, and completes a bare host', () => {
  const fields = { title: 'A', objectId: null, status: false };
  const stored = item(1, { description: 'publicationcategory', url: 'https://site.example/cantera' });
  expect(withStatus(stored, false)).toMatchObject({ 'menu-item-url': '/cantera', 'menu-item-status': 'draft' });
  expect(newItem('category', { ...fields, url: 'cantera' })).toMatchObject({
    'menu-item-url': '/cantera',
    'menu-item-object': 'publicationcategories',
    'menu-item-description': 'publicationcategory',
  });
  expect(newItem('link', { ...fields, url: 'www.tienda.es' })['menu-item-url']).toBe('https://www.tienda.es');
});
