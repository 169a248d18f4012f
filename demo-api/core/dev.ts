import express from 'express';
import type { NextFunction, Request, Response, Router } from 'express';
import { readFileSync } from 'node:fs';
import { restartMails, sentMails } from './mail.ts';
import { closeSessions } from './session.ts';
import { resetStore } from './store.ts';
import { dropAllFiles } from './uploads.ts';

/** A disturbance that someone ordered for the calls of one address. */
export interface Disturbance {
  id: number;
  /** "*" stands for any text. */
  path: string;
  verb: string | null;
  /** The refusal to answer with; without one the call goes on. */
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
}

const disturbances: Disturbance[] = [];
const requests: LoggedRequest[] = [];
let lastId = 0;

/** Notes verb, path, status and time. The query stays out: it may hold tokens and what people searched for. */
export function logRequests(request: Request, response: Response, next: NextFunction): void {
  const { method: verb, path } = request;
  const start = performance.now();
  response.once('close', () => {
    const ms = Math.round(performance.now() - start);
    const status = response.statusCode;
    console.log(`${verb.padEnd(6)} ${path} ${status} ${ms} ms`);
    requests.unshift({ date: new Date().toISOString(), verb, path, status, ms });
    requests.length = Math.min(requests.length, 200);
  });
  next();
}

const matches = ({ path, verb }: Disturbance, request: Request) => {
  const pattern = path.replace(/[.+?^${}()|[\]\\]/g, '\\$&').replaceAll('*', '.*');
  return (!verb || verb === request.method) && new RegExp(`^${pattern}/?$`).test(request.path);
};

/** Lets the ordered disturbances happen. */
export async function disturb(request: Request, response: Response, next: NextFunction): Promise<void> {
  const index = disturbances.findIndex((entry) => matches(entry, request));
  const found = disturbances[index];
  if (!found) return next();
  if (found.once) disturbances.splice(index, 1);
  if (found.wait) await new Promise((done) => setTimeout(done, found.wait));
  if (found.status) response.status(found.status).json({ message: found.message ?? 'EDISTURBED' });
  else next();
}

/** The demo as it was at its start; whoever was signed in is signed out. */
export function restartDemo(): void {
  resetStore();
  closeSessions();
  dropAllFiles();
  restartMails();
  disturbances.length = 0;
}

export const devRouter: Router = express.Router();
devRouter.use(express.json());

devRouter.get('/', (_request, response) => {
  response.type('html').send(readFileSync(new URL('dev.html', import.meta.url), 'utf8'));
});

devRouter.get('/state', (_request, response) => {
  response.json({ mails: sentMails(), disturbances, requests });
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
    path: path.split('?')[0]!,
    verb: verb ? String(verb).toUpperCase() : null,
    status: code,
    message: message ? String(message) : null,
    wait: Math.min(delay, 600_000),
    once: once !== false,
  };
  disturbances.push(made);
  response.json(made);
});

devRouter.delete('/disturbances{/:id}', (request, response) => {
  const { id } = request.params as { id?: string };
  const kept = id ? disturbances.filter((entry) => String(entry.id) !== id) : [];
  disturbances.splice(0, disturbances.length, ...kept);
  response.json(disturbances);
});

devRouter.post('/reset', (_request, response) => {
  restartDemo();
  response.json({});
});
