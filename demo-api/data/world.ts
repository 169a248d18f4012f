/*
 * Assembles the demo's records by running one create function after another through a small
 * builder. Each step gets the date and everything merged so far, and its result is merged in for
 * the steps that follow. The type of the finished world is inferred from the same chain, so
 * records and types grow together.
 */
import { createAccounting } from './accounting.ts';
import { createCalendars } from './calendars.ts';
import { createClubFamily } from './club-family.ts';
import { createClubs } from './clubs.ts';
import { createCompetitions } from './competitions.ts';
import { createInjuries } from './injuries.ts';
import { createInternationalClub } from './international-club.ts';
import { createMembers } from './members.ts';
import { createMessages } from './messages.ts';
import { createMovements } from './movements.ts';
import { createNamesakes } from './namesakes.ts';
import { createNews } from './news.ts';
import { createNotifications } from './notifications.ts';
import { createOutsideData } from './outside-data.ts';
import { createPeople } from './people.ts';
import { createPersonalFiles } from './personal-files.ts';
import { createProducts } from './products.ts';
import { createRegistrationForms } from './registration-forms.ts';
import { createRegistrations } from './registrations.ts';
import { createRequests } from './requests.ts';
import { createRoleRequests } from './role-requests.ts';
import { createSite } from './site.ts';
import { createSponsors } from './sponsors.ts';
import { createStadiums } from './stadiums.ts';
import { createStoredCards } from './stored-cards.ts';
import { createTeamLinks } from './team-links.ts';
import { createTeams } from './teams.ts';
import { createUserCategories } from './user-categories.ts';

export type { DemoClub } from './clubs.ts';
export type { Person } from './people.ts';

/**
 * Creates all records of the demo, one line per area. Each area receives `today` and the records of the lines above
 * it, and returns plain data (worlds are copied with `structuredClone`). Dates lie around `today`, so the clubs are
 * always in mid-season.
 */
export function createWorld(today: Date) {
  // The order matters: `createUserCategories`, for example, reads `people`, so it must come after
  // `createPeople`. Moving a line above one that it needs fails the type check.
  return builder(today, {})
    .add(createClubs)
    .add(createPeople)
    .add(createTeams)
    .add(createCalendars)
    .add(createInjuries)
    .add(createStadiums)
    .add(createCompetitions)
    .add(createOutsideData)
    .add(createNews)
    .add(createTeamLinks)
    .add(createSite)
    .add(createSponsors)
    .add(createMessages)
    .add(createRegistrations)
    .add(createRegistrationForms)
    .add(createProducts)
    .add(createStoredCards)
    .add(createAccounting)
    .add(createMovements)
    .add(createMembers)
    .add(createRoleRequests)
    .add(createNotifications)
    .add(createUserCategories)
    .add(createRequests)
    .add(createClubFamily)
    .add(createInternationalClub)
    .add(createPersonalFiles)
    .add(createNamesakes)
    .build();
}

/**
 * A new line in the chain extends this type by itself.
 */
export type World = ReturnType<typeof createWorld>;

interface Builder<Records> {
  /**
   * `create` may ask only for records that the chain already holds, and the returned builder's
   * type includes what it adds.
   */
  add<Added extends object>(create: (today: Date, records: Records) => Added): Builder<Records & Added>;
  build(): Records;
}

function builder<Records extends object>(today: Date, records: Records): Builder<Records> {
  return {
    // Runs `create` at once and returns a new builder, leaving this one unchanged, so the calls
    // must be chained.
    add(create) {
      const added = create(today, records);
      // Without this check the spread below would silently replace the earlier area's records, for
      // example if two areas both returned `teams`.
      const taken = Object.keys(added).find((name) => name in records);
      if (taken) throw new Error(`Two areas of the demo create "${taken}"`);
      // The copy is shallow: arrays stay the same objects, so an area that pushes to an earlier
      // array changes it for the finished world too.
      return builder(today, { ...records, ...added });
    },
    build: () => records,
  };
}
