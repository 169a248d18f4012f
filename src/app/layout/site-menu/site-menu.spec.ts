/*
 * Checks how topMenu turns a flat list of content items into two levels, and how mobileMenu then
 * thins that result for phones. The cases build their items with item(), which fills in what a
 * case leaves out. Nesting is compared through the text from outline(), single entries by their
 * url, internal and show.
 */
import type { ContentMenuItem, TopMenuEntry } from '@core/records';
import { mobileMenu, topMenu } from './site-menu';
import type { MenuClub } from './site-menu';

const club: MenuClub = { type: 'CLB', clubUrl: 'https://club.example', clubConfig: { gamesMenuActivation: true } };

/**
 * The default url repeats the description, so an item described as 'games' gets '/games'. The
 * tests depend on this, because topMenu drops the games by their url and not by their description.
 */
const item = (ID: number, given: Partial<ContentMenuItem> = {}): ContentMenuItem => ({
  ID,
  title: `Item ${ID}`,
  url: `/${given.description ?? ''}`,
  description: '',
  object: 'custom',
  object_id: String(ID),
  type: 'custom',
  menu_item_parent: 0,
  menu_order: ID,
  post_status: 'publish',
  ...given,
});

const outline = (menu: TopMenuEntry[]): string =>
  menu.map(({ id, children }) => (children.length ? `${id}(${outline(children)})` : `${id}`)).join(' ');

describe('the site menu', () => {
  it('has two levels, and nothing below what is missing', () => {
    const below = (parent: number | string) => ({ menu_item_parent: parent as number });
    // Item 4 hangs below 3, which is second level itself, and 5 below an absent 99, so neither
    // appears. Item 3 names its parent as the text '1', which topMenu converts with Number().
    const items = [item(2, below(1)), item(1), item(3, below('1')), item(4, below(3)), item(5, below(99)), item(6)];
    expect(outline(topMenu(items, club, 0))).toBe('1(2 3) 6');
  });

  it('loses the games with all that is below them while the club shows none', () => {
    const items = [item(1), item(2, { description: 'games' }), item(3, { menu_item_parent: 2 })];
    // Item 2 is filtered out before parents are looked up. Nothing then asks for the children of
    // 2, so 3 goes with it.
    expect(outline(topMenu(items, { ...club, clubConfig: { gamesMenuActivation: false } }, 0))).toBe('1');
  });

  it.each<[Partial<ContentMenuItem>, string, boolean | undefined]>([
    [
      { object: 'page', type: 'post_type', object_id: '12', url: 'https://content.example/?p=12' },
      '/content/page/12',
      undefined,
    ],
    [{ description: 'teams' }, '/team/select', undefined],
    [{ description: 'publicationcategory', url: '/news' }, '/category/news', undefined],
    [{ url: 'https://www.club.example/club/contact' }, '/club/contact', true],
    [{ url: '#top' }, '#top', true],
    [{ url: 'https://other.example/?u=https://club.example' }, 'https://other.example/?u=https://club.example', false],
  ])('leads from %j to %s', (given, url, internal) => {
    const [entry] = topMenu([item(1, given)], club, 0);
    // For pages and described items `internal` stays undefined, because toEntry returns before it
    // compares addresses.
    expect([entry.url, entry.internal]).toEqual([url, internal]);
  });

  it.each([
    ['publish', 0, false],
    ['draft', 2, true],
  ] as const)('shows registrations, %s, when %i are open: %s', (post_status, registrations, show) => {
    const [entry] = topMenu([item(1, { description: 'registrations', post_status })], club, registrations);
    expect(entry.show).toBe(show);
  });

  it.each(['games', 'competitions', 'registrations'])('hides the page "%s" while its module is off', (description) => {
    // One open registration is passed, so that only the module check can hide that entry.
    const shows = (hasModules: boolean) => topMenu([item(1, { description })], club, 1, () => hasModules)[0].show;
    expect([shows(true), shows(false)]).toEqual([true, false]);
  });

  it('leaves out on phones what the bar at the foot leads to, but no entry with others below it', () => {
    const names = ['home', 'teams', 'games', 'competitions', 'contact'];
    // Item 6 shares the description 'home' with item 1, but stays because it has children.
    const items = [
      ...names.map((description, i) => item(i + 1, { description, title: description })),
      item(6, { description: 'home', title: 'section' }),
      item(7, { description: 'games', menu_item_parent: 6 }),
      item(8, { description: 'contact', menu_item_parent: 6, title: 'below' }),
      item(9, { title: 'shop', url: 'https://shop.example' }),
    ];
    const titles = (type: MenuClub['type']) => mobileMenu(topMenu(items, club, 0), type).map(({ title }) => title);
    expect(titles('CLB')).toEqual(['competitions', 'contact', 'section', 'shop']);
    expect(titles('FED')).toEqual(['teams', 'competitions', 'contact', 'section', 'shop']);

    const [, , section, shop] = mobileMenu(topMenu(items, club, 0), 'CLB');
    // toMatchObject also compares the length of arrays, so this proves that the games entry below
    // the section is left out.
    expect(section).toMatchObject({ type: 'collapse', children: [{ title: 'below', type: 'item' }] });
    expect(shop).toMatchObject({ type: 'item', object: 'link' });
  });
});
