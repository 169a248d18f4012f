import { createClubs } from './clubs.ts';
import { createPeople } from './people.ts';
import { createSport } from './sport.ts';
import { createNews } from './news.ts';
import { createSite } from './site.ts';

export type { DemoClub } from './clubs.ts';
export type { Person } from './people.ts';

/** All records of the demo. Dates lie around `today`, so that the clubs are always in mid-season. */
export function createWorld(today: Date) {
  const clubs = createClubs(today);
  const people = createPeople(today);
  const sport = createSport(today);
  const news = createNews(today, sport, people.people, clubs.clubs);
  const site = createSite(today, { ...clubs, ...people, ...sport, news });
  for (const { id, record } of clubs.clubs) {
    const isShown = ({ clubId, visibility }: (typeof site.sponsorCategories)[number]) => clubId === id && visibility;
    record.sponsorCategories = site.sponsorCategories.filter(isShown).length;
  }
  return { ...clubs, ...people, ...sport, ...news, ...site };
}

export type World = ReturnType<typeof createWorld>;
