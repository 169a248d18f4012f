/*
 * Chooses the shortcuts of the bottom bar from the club's type, sections, modules and settings.
 * The items are constants built once by `item`; `bottomItems` puts home first and more last, and
 * `shortcuts` supplies the two between them. Without a club only the outer two remain.
 */
import type { ClubRecord, SportRecord } from '@core/records';

export interface BottomItem {
  /** The path without the language prefix. */
  link: string;
  icon: string;
  title: string;
  /** The item is active when the current screen declares one of these areas. */
  areas: string[];
}

/**
 * Areas that are passed replace the default and do not add to it. `teams` reacts to its own name,
 * while `groups` reacts only to teams.
 */
const item = (name: string, icon: string, link: string, ...areas: string[]): BottomItem => ({
  link,
  icon,
  title: `global.navbar.bottom.${name}`,
  areas: areas.length ? areas : [name],
});

const home = item('home', 'fa-house', '/');
const federations = item('federations', 'fa-trophy', '/club/sponsors', 'games');
const videos = item('videos', 'fa-video', '/media/videos', 'photos', 'videos', 'media');
const games = item('games', 'fa-calendar-days', '/games');
const standings = item('clasification', 'fa-trophy', '/competitions/standings', 'competitions');
const teams = item('teams', 'fa-users', '/team/select');
const groups = item('groups', 'fa-users', '/team/select', 'teams');
const photos = item('photos', 'fa-camera', '/media/photos', 'photos', 'videos', 'media');
const contact = item('contact', 'fa-envelope', '/club/contact');
const more = item('more', 'fa-ellipsis', '/more');

export type BottomClub = Pick<ClubRecord, 'type'> & {
  section?: Pick<ClubRecord['section'][number], 'sportId' | 'hasCompetition'>[] | null;
  clubModules?: Partial<ClubRecord['clubModules']>;
  clubConfig?: Pick<ClubRecord['clubConfig'], 'gamesMenuActivation'>;
};

/**
 * Returns the items of the bottom bar. Until the sports are loaded, the sport of a competing section is assumed to have
 * competitions.
 */
export function bottomItems(club: BottomClub | null, sports: SportRecord[] | null): BottomItem[] {
  return club ? [home, ...shortcuts(club, sports), more] : [home, more];
}

function shortcuts({ type, section, clubModules, clubConfig }: BottomClub, sports: SportRecord[] | null) {
  // Comes first because this type gets the same pair whatever its sections and modules say.
  if (type === 'KVO') return [federations, videos];
  // Once the sports are loaded, a sport id missing from them counts as not competing. A null
  // section gives undefined, which fails the test below.
  const competes = section?.some(
    ({ hasCompetition, sportId }) =>
      hasCompetition && (!sports || sports.find(({ id }) => id === sportId)?.competition),
  );
  if (competes && clubModules?.competition === 'active' && clubConfig?.gamesMenuActivation) {
    return [games, type === 'ORG' || type === 'FED' ? standings : teams];
  }
  return section?.length ? [groups, photos] : [photos, contact];
}
