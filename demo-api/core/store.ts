import { createWorld } from '../data/world.ts';
import type { World } from '../data/world.ts';

export type { DemoClub, Person, World } from '../data/world.ts';

/** Everything the platform knows, in memory. Routes change it in place. */
export const db: World = createWorld(new Date());

/** Puts the demo back to its first state, with its dates around today. */
export function resetStore(): void {
  Object.assign(db, createWorld(new Date()));
}
