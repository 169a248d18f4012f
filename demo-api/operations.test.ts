import assert from 'node:assert/strict';
import { readFileSync } from 'node:fs';
import { test } from 'node:test';
import { routeTable } from './core/api.ts';
import { createApp } from './core/app.ts';

const here = (file: string) =>
  readFileSync(new URL(file, import.meta.url), 'utf8')
    .trim()
    .split('\n');
const asPattern = (path: string) => path.replace(/\{\w+\}|:\w+/g, ':');

/** Whether a route's address takes the one that an operation writes; a fixed word fits a parameter, not the reverse. */
function takes(route: string, operation: string): boolean {
  const [own, asked] = [route, operation].map((path) => asPattern(path).replace(/\/$/, '').split('/'));
  return own.length === asked.length && own.every((part, i) => part === ':' || part === asked[i] || /:/.test(part));
}

test('every operation of the client has its route here, or stands in the list of those to come', async () => {
  await createApp();
  const [, ...operations] = here('../src/app/communications/platform-api.tsv').map((line) => line.split('\t'));
  const missing = operations
    .filter(([, , , verb, path]) => verb !== '-' && path.startsWith('/'))
    .filter(([, , , verb, path]) => !routeTable.some((route) => route.verb === verb && takes(route.path, path)))
    .map(([client, operation, , verb]) => `${client}.${operation} ${verb}`);
  // A route that has been built leaves the list: it only ever shrinks.
  assert.deepEqual([...new Set(missing)].sort(), here('not-built-yet.txt'));
});
