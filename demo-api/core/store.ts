import { AsyncLocalStorage } from 'node:async_hooks';
import { createWorld } from '../data/world.ts';
import type { World } from '../data/world.ts';

export type { DemoClub, Person, World } from '../data/world.ts';

/**
 * The state of one world, keyed by the `perWorld` call that owns each part. Developers use the default world; each
 * browser test gets its own, so tests never see each other's changes.
 */
export type WorldState = Map<() => unknown, unknown>;

const defaultWorld: WorldState = new Map();
const requestWorld = new AsyncLocalStorage<WorldState>();
const currentWorld = () => requestWorld.getStore() ?? defaultWorld;

/** Runs `action`, and everything asynchronous that it starts, in the given world. */
export const inWorld = <T>(world: WorldState, action: () => T): T => requestWorld.run(world, action);

/**
 * Declares state outside `db`, such as sessions or mails: `const tokens = perWorld(() => new Map())`, then `tokens()`.
 * Never keep changing state in a plain module variable: it would be shared by all worlds and survive a reset.
 */
export function perWorld<T>(create: () => T): () => T {
  return () => {
    const world = currentWorld();
    if (!world.has(create)) world.set(create, create());
    return world.get(create) as T;
  };
}

/** Returns a function that counts up from `first` in each world, for ids of things that `db` does not list. */
export function idSequence(first: number): () => string {
  const counter = perWorld(() => ({ next: first }));
  return () => String(counter().next++);
}

/** Discards the current world's state. The next access creates it again. */
export function resetWorld(): void {
  currentWorld().clear();
}

/** Copying the initial records is much faster than creating them, but their dates must stay close to the present. */
const seedLifetime = 5 * 60_000;
let seed: { records: World; createdAt: number } | undefined;

/** All records of the current world as plain data. */
export const records = perWorld(() => {
  const isOfToday = seed && new Date(seed.createdAt).toDateString() === new Date().toDateString();
  if (!seed || !isOfToday || Date.now() - seed.createdAt > seedLifetime) {
    seed = { records: createWorld(new Date()), createdAt: Date.now() };
  }
  return structuredClone(seed.records);
});

/** The records of the current request's world. Routes change them in place; read them inside a handler, not at load. */
export const db = new Proxy({} as World, {
  get: (_, name) => Reflect.get(records(), name),
  set: (_, name, value) => Reflect.set(records(), name, value),
});
