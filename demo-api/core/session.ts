import { randomBytes } from 'node:crypto';
import { db, perWorld } from './store.ts';
import type { Person } from './store.ts';

/** Maps each session token to its person's id. */
const tokens = perWorld(() => new Map<string, string>());

export function openSession(person: Person): string {
  const token = randomBytes(24).toString('hex');
  tokens().set(token, person.id);
  return token;
}

export function closeSessions(): void {
  tokens().clear();
}

/** Returns the owner of a token. The Authorization header holds the bare token, without "Bearer". */
export function personOf(token: string | undefined): Person | null {
  const id = token && tokens().get(token);
  return (id && db.people.find((person) => person.id === id)) || null;
}

/** Returns the person's role codes in a club. A super administrator's role counts in every club. */
export function rolesIn(person: Person, clubId: string | undefined): string[] {
  return person.roles.filter((role) => role.code === 'SDM' || role.clubId === clubId).map((role) => role.code);
}
