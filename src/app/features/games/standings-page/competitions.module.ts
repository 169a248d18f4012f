/*
 * Wraps the standings route in an NgModule, using `forChild` so that no second router is set up.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import type { Routes } from '@angular/router';
import { CompetitionsPublicStandingComponent } from './competitions-public-standing.component';

/**
 * `pathMatch: 'full'` is needed because an empty path is a prefix of every URL.
 */
const routes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: () => 'standings' },
  { path: 'standings', component: CompetitionsPublicStandingComponent },
];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class CompetitionsModule {}
