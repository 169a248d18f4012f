/*
 * Exports the standings route as a plain array, with the bare path redirected to `standings`.
 */
import type { Routes } from '@angular/router';
import { CompetitionsPublicStandingComponent } from './competitions-public-standing.component';

export default [
  { path: '', pathMatch: 'full', redirectTo: () => 'standings' },
  { path: 'standings', component: CompetitionsPublicStandingComponent },
] satisfies Routes;
