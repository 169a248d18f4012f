import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import type { Routes } from '@angular/router';

const routes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'all' },
  {
    path: ':position',
    loadChildren: () => import('@features/placeholder/placeholder.module').then((m) => m.PlaceholderModule),
  },
];

/** The views of one registration. They are shown in the outlet of its tab, `RegistrationsIdComponent`. */
@NgModule({ imports: [RouterModule.forChild(routes)] })
export class RegistrationsIdModule {}
