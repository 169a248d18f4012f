import {
  AngularNodeAppEngine,
  createNodeRequestHandler,
  isMainModule,
  writeResponseToNodeResponse,
} from '@angular/ssr/node';
import express from 'express';
import staticFiles from 'express-static-gzip';
import { join } from 'node:path';

/**
 * The rendering server. A deployment tells it its port (PORT), the hosts of its clubs (NG_ALLOWED_HOSTS, separated by
 * commas) and, behind a gateway, whose forwarded host it may believe.
 */
const browserFolder = join(import.meta.dirname, '../browser');
const app = express();
const angularApp = new AngularNodeAppEngine();

app.disable('x-powered-by');
app.use(
  staticFiles(browserFolder, {
    enableBrotli: true,
    orderPreference: ['br'],
    index: false,
    serveStatic: { maxAge: '1y', redirect: false },
  }),
);
app.use((request, response, next) => {
  angularApp
    .handle(request)
    .then((answer) => (answer ? writeResponseToNodeResponse(answer, response) : next()))
    .catch(next);
});

if (isMainModule(import.meta.url)) {
  const port = Number(process.env['PORT'] ?? 4000);
  app.listen(port, (error) => {
    if (error) throw error;
    console.log(`The application is at http://localhost:${port}`);
  });
}

export const reqHandler = createNodeRequestHandler(app);
