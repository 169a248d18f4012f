import { RenderMode } from '@angular/ssr';
import type { ServerRoute } from '@angular/ssr';

/** Areas that need a session, which the server does not have. */
const privateAreas = ['admin', 'user', 'auth', 'payments', 'messages', 'registrations'];

export const serverRoutes: ServerRoute[] = [
  ...privateAreas.map((area) => ({ path: `:languageCode/${area}/**`, renderMode: RenderMode.Client as const })),
  { path: '**', renderMode: RenderMode.Server },
];
