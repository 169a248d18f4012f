import type { Routes } from '@angular/router';
import { ValidateSelectedInscriptionsComponent } from './selection/validate-selected-inscriptions.component';

/** The validation of a request: first the choice among the requests of its order, then the steps. */
export default [
  { path: '', component: ValidateSelectedInscriptionsComponent },
  { path: ':inscriptions', loadComponent: () => import('./stepper/registration-id-validate.component') },
] satisfies Routes;
