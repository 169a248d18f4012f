/*
 * Puts together the providers that the browser application starts with and that the server
 * configuration extends. A request passes the interceptors in the order of their list, and its
 * response returns through them in reverse. The bootstrap waits for whatever promise or observable
 * `AppInitService.start()` returns. The router holds back until it is told to navigate, and its
 * errors end in `Refusal`.
 */
import { LocationStrategy } from '@angular/common';
import { provideHttpClient, withInterceptors } from '@angular/common/http';
import { ErrorHandler, inject, provideAppInitializer, provideBrowserGlobalErrorListeners } from '@angular/core';
import type { ApplicationConfig } from '@angular/core';
import { provideClientHydration, withEventReplay, withHttpTransferCacheOptions } from '@angular/platform-browser';
import {
  provideRouter,
  RouteReuseStrategy,
  withComponentInputBinding,
  withDisabledInitialNavigation,
  withNavigationErrorHandler,
  withRouterConfig,
} from '@angular/router';
import { provideMissingTranslationHandler, provideTranslateService } from '@ngx-translate/core';
import { routes } from './app.routes';
import { AppErrorHandler } from './core/start/app-error-handler';
import { appHttpInterceptor, isServedToAll } from './core/requests/app-http.interceptor';
import { AppInitService } from './core/start/app-init.service';
import { EqualParametersReuseStrategy } from './core/equal-parameters-reuse-strategy';
import { LateTexts } from './core/late-texts';
import { isMissingScript } from './core/page-scripts';
import { recordChangesInterceptor } from './core/requests/record-changes.interceptor';
import { runningWritesInterceptor } from './core/requests/running-writes';
import { sharedReadsInterceptor } from './core/requests/shared-reads.interceptor';
import { timeLimitInterceptor } from './core/requests/time-limit.interceptor';
import { uploadProgressInterceptor } from './core/requests/upload-progress.interceptor';
import { LocationWithoutReturns } from './layout/guards/history-steps.service';
import { Refusal } from './layout/guards/refusal.service';

/**
 * The order of the interceptors matters: `recordChangesInterceptor` sees a request first and its
 * outcome last, while `sharedReadsInterceptor` stands next to the backend. An answer that the last
 * one gives without the backend therefore still returns through the other five.
 */
export const appConfig: ApplicationConfig = {
  providers: [
    provideBrowserGlobalErrorListeners(),
    { provide: ErrorHandler, useClass: AppErrorHandler },
    provideHttpClient(
      withInterceptors([
        recordChangesInterceptor,
        runningWritesInterceptor,
        timeLimitInterceptor,
        appHttpInterceptor,
        uploadProgressInterceptor,
        sharedReadsInterceptor,
      ]),
    ),
    // The browser reuses the server's responses. The "no-cache" header on every request is meant for HTTP caches only.
    provideClientHydration(
      withEventReplay(),
      withHttpTransferCacheOptions({
        includeNonCacheableRequests: true,
        includeRequestsWithAuthHeaders: true,
        filter: isServedToAll,
      }),
    ),
    provideRouter(
      routes,
      withComponentInputBinding(),
      // The root component starts the first navigation.
      withDisabledInitialNavigation(),
      withRouterConfig({
        // A refused step back must leave the browser's history as it was.
        canceledNavigationResolution: 'computed',
        onSameUrlNavigation: 'reload',
        resolveNavigationPromiseOnError: true,
      }),
      withNavigationErrorHandler(({ error, url }) => {
        // With `resolveNavigationPromiseOnError`, a failed navigation resolves its promise to
        // false instead of rejecting it. Callers get no error to log, so it is logged here.
        console.error(error);
        // The router runs this handler in an injection context, which is why `inject()` works
        // here. Only the branch for a missing script needs the URL that was being opened.
        return isMissingScript(error) ? inject(Refusal).scriptMissing(url) : inject(Refusal).failed();
      }),
    ),
    { provide: LocationStrategy, useClass: LocationWithoutReturns },
    { provide: RouteReuseStrategy, useClass: EqualParametersReuseStrategy },
    provideTranslateService({ missingTranslationHandler: provideMissingTranslationHandler(LateTexts) }),
    provideAppInitializer(() => inject(AppInitService).start()),
  ],
};
