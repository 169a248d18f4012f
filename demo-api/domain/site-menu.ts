import { readFileSync } from 'node:fs';
import { db, idSequence } from '../core/store.ts';
import type { ClubLanguage } from '../data/clubs.ts';

export const newMenuItemId = idSequence(90_000);

/** The application's own pages, with the name of their title in the catalogues. */
const appPages = {
  home: 'title.home',
  teams: 'title.teams',
  games: 'title.games',
  competitions: 'title.classifications',
  registrations: 'navigation.registrations',
  contact: 'title.contact',
  sponsors: 'title.sponsors',
  photo: 'title.photos',
  album: 'common.album',
  video: 'title.videos',
};
/** These pages stay empty until the club has something for them, so their entries start hidden. */
const startsHidden = ['sponsors', 'photo', 'album', 'video'];

/**
 * Gives a new language of a club its menu. Editors can rename, hide and move the application's own pages, but neither
 * add nor delete them, so the platform provides them.
 */
export function addSiteMenu({ id: languageId, clubId, language: { code, region } }: ClubLanguage): void {
  const catalogue = new URL(`../../src/assets/i18n/${code.toLowerCase()}-${region}.json`, import.meta.url);
  const texts: Record<string, Record<string, string>> = JSON.parse(readFileSync(catalogue, 'utf8')).global;
  Object.entries(appPages).forEach(([description, key], index) => {
    const ID = Number(newMenuItemId());
    const [group, name] = key.split('.');
    db.menuItems.push({
      ID,
      clubId,
      languageId,
      title: texts[group][name],
      url: `/${description}`,
      description,
      object: 'custom',
      object_id: String(ID),
      type: 'custom',
      menu_item_parent: 0,
      menu_order: index + 1,
      post_status: startsHidden.includes(description) ? 'draft' : 'publish',
    });
  });
}
