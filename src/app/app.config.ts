import { provideHttpClient, withFetch, withInterceptors } from '@angular/common/http';
import { inject, provideAppInitializer, provideBrowserGlobalErrorListeners } from '@angular/core';
import type { ApplicationConfig } from '@angular/core';
import { provideClientHydration, withEventReplay, withHttpTransferCacheOptions } from '@angular/platform-browser';
import {
  provideRouter,
  RouteReuseStrategy,
  withComponentInputBinding,
  withDisabledInitialNavigation,
  withRouterConfig,
} from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { routes } from './app.routes';
import { appHttpInterceptor } from './core/app-http.interceptor';
import { AppInitService } from './core/app-init.service';
import { EqualParametersReuseStrategy } from './core/equal-parameters-reuse-strategy';

export const appConfig: ApplicationConfig = {
  providers: [
    provideBrowserGlobalErrorListeners(),
    provideHttpClient(withFetch(), withInterceptors([appHttpInterceptor])),
    // The browser starts with what the server fetched; that every request says "no-cache" is meant for what lies between.
    provideClientHydration(withEventReplay(), withHttpTransferCacheOptions({ includeNonCacheableRequests: true })),
    provideRouter(
      routes,
      withComponentInputBinding(),
      // The root screen starts the first navigation.
      withDisabledInitialNavigation(),
      withRouterConfig({ onSameUrlNavigation: 'reload' }),
    ),
    { provide: RouteReuseStrategy, useClass: EqualParametersReuseStrategy },
    provideTranslateService(),
    provideAppInitializer(() => inject(AppInitService).start()),
  ],
};
