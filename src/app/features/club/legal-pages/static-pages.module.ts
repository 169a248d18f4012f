/*
 * Routes the three legal pages as children of one component, so its guard and page settings cover
 * them all.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import type { Routes } from '@angular/router';
import { RouteParamsGuard } from '@layout/guards/route-params.guard';
import { ConditionsPolicyComponent } from './conditions-policy.component';
import { CookiesPolicyComponent } from './cookies-policy.component';
import { PrivacyPolicyPageComponent } from './privacy-policy-page.component';
import { StaticPagesComponent } from './static-pages.component';

/**
 * The redirect needs `pathMatch: 'full'`, since an empty path is a prefix of every URL and would
 * match the other pages too. The bare address leads to "condiciones-de-uso".
 */
const routes: Routes = [
  {
    path: '',
    component: StaticPagesComponent,
    canActivate: [RouteParamsGuard],
    children: [
      { path: '', pathMatch: 'full', redirectTo: 'condiciones-de-uso' },
      { path: 'politica-de-cookies', component: CookiesPolicyComponent },
      { path: 'politica-de-privacidad', component: PrivacyPolicyPageComponent },
      { path: 'condiciones-de-uso', component: ConditionsPolicyComponent },
    ],
  },
];

/** The public legal pages. They are in Spanish whatever the language in use. */
@NgModule({ imports: [RouterModule.forChild(routes)] })
export class StaticPagesModule {}
