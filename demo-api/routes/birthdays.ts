import { anyone, get, Refusal } from '../core/api.ts';
import { listOf } from '../core/records.ts';
import { db } from '../core/store.ts';
import { briefUser, peopleOf, readsPrivate } from '../domain/people.ts';

const dayLength = 24 * 3600_000;

/** Returns the birthdays between two instants. With `private`, private profiles are included. */
get('/clubs/:club/users_birthday', anyone, ({ club, me, query }) => {
  const [from, to] = [query['from'], query['to']].map((text) => new Date(text ?? ''));
  if (isNaN(from.getTime()) || isNaN(to.getTime())) throw new Refusal(400, 'EINVALIDDATE');
  // The range is counted in local days and limited to a year.
  const days = new Set<string>();
  for (let day = from.getTime(); day <= to.getTime() && days.size < 366; day += dayLength) {
    const date = new Date(day);
    days.add([date.getMonth() + 1, date.getDate()].map((part) => String(part).padStart(2, '0')).join('-'));
  }
  // In a common year, those born on 29 February celebrate on the 28th.
  if (days.has('02-28')) days.add('02-29');
  const teamIds = listOf(query['teamIds']);
  const inTeams = new Set(
    teamIds.flatMap((id) => [...(db.squads[id]?.players ?? []), ...(db.squads[id]?.coaches ?? [])]),
  );
  return peopleOf(club.id)
    .filter(({ id, birthdate }) => birthdate && days.has(birthdate.slice(5)) && (!teamIds.length || inTeams.has(id)))
    .filter((person) => !person.dataPrivacy || (query['private'] === 'true' && readsPrivate(me, person, club.id)))
    .map((person) => briefUser(person, me, club.id));
});
