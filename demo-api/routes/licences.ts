import { get } from '../core/api.ts';
import { rolesIn } from '../core/session.ts';
import { treasurers } from '../domain/accounting.ts';
import { briefUser, peopleOf } from '../domain/people.ts';

/** The demo keeps no licences. Its latest ones are those of the first people with these roles. */
const latest = [
  ['PLA', 2],
  ['COA', 1],
  ['TUT', 1],
] as const;

get('/clubs/:club/licenses', treasurers, ({ me, club, query }) =>
  latest
    .flatMap(([code, count]) =>
      peopleOf(club.id)
        .filter((person) => rolesIn(person, club.id).includes(code))
        .slice(0, count)
        .map((person) => ({ role: { code }, user: briefUser(person, me, club.id) })),
    )
    .slice(0, Number(query['limit']) || undefined),
);
