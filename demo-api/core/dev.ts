import express from 'express';
import type { NextFunction, Request, Response, Router } from 'express';
import { randomUUID } from 'node:crypto';
import { readFileSync } from 'node:fs';
import { sendInitialMails } from '../domain/account-mails.ts';
import { findPerson, meRecord } from '../domain/people.ts';
import { worldHeader } from '../world-header.ts';
import { sentMails } from './mail.ts';
import { makeOld } from './old-club.ts';
import { findOr404, notFound } from './records.ts';
import { Refusal } from './refusal.ts';
import { closeSessions, openSession } from './session.ts';
import { db, inWorld, perWorld, records, resetWorld } from './store.ts';
import type { WorldState } from './store.ts';

/** A failure or delay injected into the calls that match a path. */
export interface Disturbance {
  id: number;
  /** "*" matches any text. */
  path: string;
  verb: string | null;
  /** The error status to respond with. If null, the call proceeds after the delay. */
  status: number | null;
  message: string | null;
  wait: number;
  once: boolean;
}

interface LoggedRequest {
  date: string;
  verb: string;
  path: string;
  status: number;
  ms: number;
  /** What is wrong with the body. */
  fault?: string;
}

const disturbances = perWorld((): Disturbance[] => []);
const requests = perWorld((): LoggedRequest[] => []);
const testWorlds = new Map<string, WorldState>();
let lastId = 0;

/** Runs the request in the world that its header names. Without the header it runs in the default world. */
export function selectWorld(request: Request, _response: Response, next: NextFunction): void {
  const id = request.get(worldHeader);
  if (!id) return next();
  const world = testWorlds.get(id);
  if (!world) throw new Refusal(410, 'EWORLDGONE');
  inWorld(world, next);
}

/** Logs method, path, status and duration. The query is left out because it may hold tokens and search terms. */
export function logRequests(request: Request, response: Response, next: NextFunction): void {
  const { method: verb, path } = request;
  const start = performance.now();
  const log = requests();
  response.once('close', () => {
    const ms = Math.round(performance.now() - start);
    const status = response.statusCode;
    log.unshift({ date: new Date().toISOString(), verb, path, status, ms, fault: response.locals['fault'] });
    log.length = Math.min(log.length, 200);
  });
  next();
}

const matches = ({ path, verb }: Disturbance, request: Request) => {
  const pattern = path.replace(/[.+?^${}()|[\]\\]/g, '\\$&').replaceAll('*', '.*');
  return (!verb || verb === request.method) && new RegExp(`^${pattern}/?$`).test(request.path);
};

/** Applies the first disturbance that matches the request. */
export async function disturb(request: Request, response: Response, next: NextFunction): Promise<void> {
  const index = disturbances().findIndex((entry) => matches(entry, request));
  const found = disturbances()[index];
  if (!found) return next();
  if (found.once) disturbances().splice(index, 1);
  if (found.wait) await new Promise((done) => setTimeout(done, found.wait));
  if (found.status) response.status(found.status).json({ message: found.message ?? 'EDISTURBED' });
  else next();
}

/** Restores the current world's initial data and ends all its sessions. */
export function restartDemo(): void {
  resetWorld();
  sendInitialMails();
}

export const devRouter: Router = express.Router();
devRouter.use(express.json());

devRouter.get('/', (_request, response) => {
  response.type('html').send(readFileSync(new URL('dev.html', import.meta.url), 'utf8'));
});

devRouter.get('/state', (_request, response) => {
  response.json({ mails: sentMails(), disturbances: disturbances(), requests: requests() });
});

devRouter.post('/disturbances', (request, response) => {
  const { path, verb, status, message, wait, once } = request.body ?? {};
  const code = Number(status) || null;
  const delay = Number(wait) || 0;
  if (typeof path !== 'string' || !path.startsWith('/')) {
    return void response.status(400).json({ message: 'A path that begins with "/" is needed' });
  }
  if ((code !== null && (code < 200 || code > 599)) || delay < 0 || (!code && !delay)) {
    return void response.status(400).json({ message: 'A status from 200 to 599 or a wait in milliseconds is needed' });
  }
  const made: Disturbance = {
    id: ++lastId,
    path: path.split('?')[0],
    verb: verb ? String(verb).toUpperCase() : null,
    status: code,
    message: message ? String(message) : null,
    wait: Math.min(delay, 600_000),
    once: once !== false,
  };
  disturbances().push(made);
  response.json(made);
});

devRouter.delete('/disturbances{/:id}', (request, response) => {
  const { id } = request.params as { id?: string };
  const kept = id ? disturbances().filter((entry) => String(entry.id) !== id) : [];
  disturbances().splice(0, Infinity, ...kept);
  response.json(disturbances());
});

devRouter.post('/reset', (_request, response) => {
  restartDemo();
  response.json({});
});

/** Ends the running season yesterday. The next one begins months later, as for a club in summer. */
devRouter.post('/season-end', (_request, response) => {
  const now = new Date().toISOString();
  const yesterday = new Date(Date.now() - 24 * 3_600_000).toISOString();
  for (const season of db.seasons) if (season.start <= now && now < season.end) season.end = yesterday;
  response.json(db.seasons);
});

/** Makes club 1 as large as the largest clubs. This takes a second or more, so only those who ask for it wait. */
devRouter.post('/big-club', async (_request, response) => {
  const { growClub } = await import('../data/big-club.ts');
  growClub(new Date(), db);
  response.json({});
});

/**
 * Makes all clubs older than the newest members of their records. The responses then lack whatever a record may lack:
 * they leave it out or, with `{ "lack": "null" }`, send null.
 */
devRouter.post('/old-club', (request, response) => {
  makeOld(request.body?.lack ?? 'missing');
  response.json({});
});

/** Returns all records as they are stored, for a test that compares them. */
devRouter.get('/records', (_request, response) => {
  response.json(records());
});

/** Opens a session for anybody, without a password, and returns it as the client stores it. */
devRouter.post('/sessions', (request, response) => {
  const { username, clubId = '1' } = request.body ?? {};
  const person = findPerson(username);
  if (!person) throw notFound('EUSERNOTEXISTS');
  response.json({ token: openSession(person), me: meRecord(person, findOr404(db.clubs, clubId, 'ECLUBNOTEXISTS')) });
});

devRouter.delete('/sessions', (_request, response) => {
  closeSessions();
  response.json({});
});

devRouter.post('/worlds', (_request, response) => {
  const id = randomUUID();
  const world: WorldState = new Map();
  inWorld(world, restartDemo);
  testWorlds.set(id, world);
  response.json({ id });
});

devRouter.delete('/worlds/:id', (request, response) => {
  testWorlds.delete(request.params.id);
  response.json({});
});
