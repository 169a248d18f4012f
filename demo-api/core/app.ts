import express from 'express';
import type { ErrorRequestHandler, Express } from 'express';
import { readdir } from 'node:fs/promises';
import { Refusal, router } from './api.ts';
import { devRouter, disturb, logRequests, restartDemo, selectWorld } from './dev.ts';
import { rememberClient } from './mail.ts';
import './tables.ts';
import { fileAt } from './uploads.ts';
import { worldHeader } from '../world-header.ts';

/** Converts any error to the platform's error format: a status, and a code in `message`. */
const refuse: ErrorRequestHandler = (error, _request, response, next) => {
  if (response.headersSent) return next(error);
  if (error instanceof Refusal) {
    response.status(error.status).json({ message: error.message, ...error.more });
    return;
  }
  // The body parser rejects invalid JSON (400) and oversized bodies (413).
  const status: number = error.expose ? error.status : 500;
  if (status === 500) console.error(error);
  response.status(status).json({ message: status === 500 ? 'INTERNAL' : 'EINVALIDBODY' });
};

/** Each file under `routes/` declares its routes when it is loaded. */
async function loadRoutes(): Promise<void> {
  const folder = new URL('../routes/', import.meta.url);
  const names = (await readdir(folder)).filter((name) => name.endsWith('.ts') && !name.endsWith('.test.ts'));
  for (const name of names.sort()) await import(new URL(name, folder).href);
}

export async function createApp(): Promise<Express> {
  await loadRoutes();
  restartDemo();
  const app = express();
  app.disable('x-powered-by');
  // The data changes all the time, so responses must not be revalidated from a cache.
  app.disable('etag');

  app.use((request, response, next) => {
    response.set({
      'Access-Control-Allow-Origin': '*',
      'Access-Control-Allow-Methods': 'GET, POST, PUT, PATCH, DELETE',
      'Access-Control-Allow-Headers': request.get('Access-Control-Request-Headers') ?? '*',
      'Access-Control-Max-Age': '600',
      'X-Content-Type-Options': 'nosniff',
      Vary: worldHeader,
    });
    if (request.method === 'OPTIONS') return void response.sendStatus(204);
    next();
  });
  app.use(selectWorld);
  app.use('/dev', devRouter);
  app.use(logRequests, disturb, express.json({ limit: '64mb' }), express.urlencoded());
  app.use((request, response, next) => {
    rememberClient(request.get('origin'));
    const file = request.method === 'GET' && fileAt(request.path);
    if (file) file.sendTo(response);
    else next();
  });
  app.use(router);
  app.use(({ method, path }) => {
    console.warn(`${method} ${path}: no file in demo-api/routes/ declares this route`);
    throw new Refusal(501, 'ENOROUTE');
  });
  app.use(refuse);
  return app;
}
