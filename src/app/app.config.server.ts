/*
 * Adapts the shared application configuration to rendering on the server. Providers merged last
 * win, so the HttpBackend and LocationStrategy given here replace those that come with
 * `appConfig`.
 */
import { LocationStrategy } from '@angular/common';
import { HttpBackend } from '@angular/common/http';
import { DOCUMENT, inject, mergeApplicationConfig, provideAppInitializer } from '@angular/core';
import { provideServerRendering, withRoutes } from '@angular/ssr';
import { NodeHttpBackend } from '../server/node-http-backend';
import { provideQuickRedirects, RequestedLocation } from '../server/redirects';
import { appConfig } from './app.config';
import { serverRoutes } from './app.routes.server';

export const serverConfig = mergeApplicationConfig(appConfig, {
  providers: [
    provideServerRendering(withRoutes(serverRoutes)),
    { provide: HttpBackend, useClass: NodeHttpBackend },
    { provide: LocationStrategy, useClass: RequestedLocation },
    provideQuickRedirects(),
    // Before the browser shows the page, it compares this clock with its own (see src/index.html).
    provideAppInitializer(() => {
      // The offset is in minutes and negative east of UTC, so a server running at UTC+2 writes
      // "-120".
      inject(DOCUMENT).documentElement.setAttribute('data-clock', String(new Date().getTimezoneOffset()));
    }),
  ],
});
