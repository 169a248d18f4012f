/*
 * Checks the demo API's route table against the rest of the project by reading source text and
 * lists rather than sending requests. Paths are split into segments with their parameters made
 * uniform, so that routes and documented operations can be compared. Each test collects the
 * offenders and expects an empty list, or a match with a stored list, so a failure names the
 * routes concerned.
 */
import assert from 'node:assert/strict';
import { globSync, readFileSync } from 'node:fs';
import { before, test } from 'node:test';
import { contract } from './contract.ts';
import { anyone, routeTable } from './core/api.ts';
import { createApp } from './core/app.ts';

const linesOf = (file: string) =>
  readFileSync(new URL(file, import.meta.url), 'utf8')
    .trim()
    .split('\n');

/**
 * Both parameter styles become a bare colon and a final slash is dropped: /teams/{id}/ and
 * /teams/:id both give '', 'teams', ':'.
 */
const segmentsOf = (path: string) =>
  path
    .replace(/\{\w+\}|:\w+/g, ':')
    .replace(/\/$/, '')
    .split('/');

function compare(route: string, path: string, fits: (own: string, asked: string) => boolean): boolean {
  const [own, asked] = [segmentsOf(route), segmentsOf(path)];
  return own.length === asked.length && own.every((segment, index) => fits(segment, asked[index]));
}

/** Returns whether Express would hand this path to the route. A parameter also catches a fixed word. */
const catches = (route: string, path: string) => compare(route, path, (own, asked) => own === ':' || own === asked);

/** Returns whether the route was written for this path: it has parameters in the same places. */
const isExact = (route: string, path: string) =>
  compare(route, path, (own, asked) => own === asked || (own === ':' && asked.includes(':')));

// The tests read the route table inside their bodies, after this has run.
before(createApp);

/** Returns the application's code outside the REST clients. */
function codeOfScreens(): string {
  const cwd = new URL('../src/', import.meta.url);
  // The REST clients and the specs are left out, so that only calls made by the application itself
  // count.
  return globSync('**/*.{ts,html}', { cwd, exclude: ['app/communications/api-*', '**/*.spec.ts'] })
    .map((file) => readFileSync(new URL(file, cwd), 'utf8'))
    .join('\n');
}

test('every operation that a screen calls has its own route', () => {
  // Finds the name after a variable starting with api or after a class in parentheses: both
  // apiTeams.getTeams and inject(ApiTeams).getTeams give getTeams.
  const called = new Set(codeOfScreens().match(/(?<=\bapi\w*\s*\.|\(Api\w+\)\s*\.)\w+/g));
  // If the pattern stopped matching, the set would be empty and the test would pass without
  // checking anything.
  assert.ok(called.has('getTeams'), 'the calls are no longer recognised');
  const [, ...operations] = linesOf('../src/app/communications/platform-api.tsv').map((line) => line.split('\t'));
  const missing = operations
    .filter(([, operation, , verb, path]) => called.has(operation) && verb !== '-' && path.startsWith('/'))
    // The members of a team have one route for each role.
    .filter(([, operation]) => operation !== 'getMembers')
    .filter(([, , , verb, path]) => !routeTable.some((route) => route.verb === verb && isExact(route.path, path)))
    .map(([client, operation, , verb]) => `${client}.${operation} ${verb}`);
  assert.deepEqual(missing, []);
});

test('no route is hidden by an earlier one', () => {
  const hidden = routeTable.flatMap((route) => {
    // A route always catches its own path, so the search finds something. With /teams/:id ahead of
    // /teams/new, the second is reported; in the other order neither is.
    const first = routeTable.find(({ verb, path }) => verb === route.verb && catches(path, route.path))!;
    return first === route ? [] : `${route.verb} ${route.path} is caught by ${first.path}`;
  });
  assert.deepEqual(hidden, []);
});

test('only the writes listed in open-writes.txt are open to visitors', () => {
  const open = routeTable.filter(({ verb, right }) => verb !== 'GET' && right === anyone);
  // The lines are compared in sorted order, so the text file must be sorted the same way.
  assert.deepEqual(open.map(({ verb, path }) => `${verb} ${path}`).sort(), linesOf('open-writes.txt'));
});

test('the contract names only operations that exist', () => {
  const operations = new Set(routeTable.map(({ verb, path }) => `${verb} ${path}`));
  assert.deepEqual(
    Object.keys(contract).filter((operation) => !operations.has(operation)),
    [],
  );
});
