import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import type { Routes } from '@angular/router';
import { ValidateSelectedInscriptionsComponent } from './selection/validate-selected-inscriptions.component';

const routes: Routes = [
  { path: '', component: ValidateSelectedInscriptionsComponent },
  {
    path: ':inscriptions',
    loadComponent: () =>
      import('./stepper/registration-id-validate.component').then((m) => m.RegistrationIdValidateComponent),
  },
];

/** The validation of a request: first the choice among the requests of its order, then the steps. */
@NgModule({ imports: [RouterModule.forChild(routes)] })
export class RegistrationsIdValidateModule {}
