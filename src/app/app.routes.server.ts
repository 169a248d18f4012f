import { RenderMode } from '@angular/ssr';
import type { ServerRoute } from '@angular/ssr';
import { environment } from '@environments/environment';

/**
 * Areas that need a session, which the server does not have. The store shows a signed payment form, which must not end up
 * in served HTML.
 */
export const privateAreas = ['admin', 'payments', 'messages', 'store'];

/** Pages of a public area whose outcome depends on who asks. */
const privatePages = [
  ...['settings', 'in_app_notifications', 'info', 'calendar', 'registrations', 'transactions'].map(
    (page) => `user/:username/${page}`,
  ),
  'team/:teamId/edit',
  'team/:teamId/attendance',
];

/** A single club's home asks for a sign-in, so the server would send every member to the sign-in page. */
const privateHomes = environment.isClub ? ['', ':languageCode'] : [];

export const serverRoutes: ServerRoute[] = [
  ...privateHomes.map((path) => ({ path, renderMode: RenderMode.Client as const })),
  ...['auth', ...privateAreas, ...privatePages].map((area) => ({
    path: `:languageCode/${area}/**`,
    renderMode: RenderMode.Client as const,
  })),
  { path: ':languageCode/user', renderMode: RenderMode.Client },
  // These pages take their state from the fragment, which never reaches the server.
  { path: ':languageCode/registrations/public/request_inscription/**', renderMode: RenderMode.Client },
  { path: '**', renderMode: RenderMode.Server },
];
