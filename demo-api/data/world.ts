import { createClubs } from './clubs.ts';
import { createPeople } from './people.ts';
import { createSport } from './sport.ts';
import { createNews } from './news.ts';
import { createSite } from './site.ts';

export type { DemoClub } from './clubs.ts';
export type { Person } from './people.ts';

/** Someone asks the club to be verified as a player, or as the guardian of one. */
export interface RoleRequest {
  id: string;
  clubId: string;
  userId: string;
  requestedRole: 'TUT' | 'PLA';
  data: { userId?: string[]; firstName?: string; lastName?: string; birthdate?: string; teamId?: string };
}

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
  const roleRequests: RoleRequest[] = [];
  return { ...clubs, ...people, ...sport, ...news, ...site, roleRequests };
}

export type World = ReturnType<typeof createWorld>;
