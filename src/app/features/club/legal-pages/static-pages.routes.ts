import type { Routes } from '@angular/router';
import { RouteParamsGuard } from '@layout/guards/route-params.guard';
import { ConditionsPolicyComponent } from './conditions-policy.component';
import { CookiesPolicyComponent } from './cookies-policy.component';
import { legalTexts } from './legal-texts';
import { PrivacyPolicyPageComponent } from './privacy-policy-page.component';
import { StaticPagesComponent } from './static-pages.component';

/** Another language keeps the page and changes only the start of its URL. */
const inOwnLanguage = { resolve: { texts: legalTexts }, runGuardsAndResolvers: 'always' } as const;

/** The public legal pages. */
export default [
  {
    path: '',
    component: StaticPagesComponent,
    canActivate: [RouteParamsGuard],
    children: [
      { path: '', pathMatch: 'full', redirectTo: 'condiciones-de-uso' },
      { path: 'politica-de-cookies', component: CookiesPolicyComponent, ...inOwnLanguage },
      { path: 'politica-de-privacidad', component: PrivacyPolicyPageComponent, ...inOwnLanguage },
      { path: 'condiciones-de-uso', component: ConditionsPolicyComponent, ...inOwnLanguage },
    ],
  },
] satisfies Routes;
