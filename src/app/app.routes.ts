/*
 * Sends the empty URL to the language in use and hands other URLs to the general layout, whose
 * code is loaded on demand.
 */
import { inject } from '@angular/core';
import type { Routes } from '@angular/router';
import { ClubsService } from './core/services/clubs.service';
import { LanguageGuard } from './layout/guards/language.guard';
import { PageNotFoundGuard } from './layout/guards/page-not-found.guard';
import { UnsavedChangesGuard } from './layout/guards/unsaved-changes.guard';

/**
 * Order counts: ':languageCode' accepts any first segment, so '**' is reached when no child route
 * matches the rest.
 */
export const routes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: () => inject(ClubsService).getLanguageInUseCode() },
  {
    path: ':languageCode',
    canActivate: [LanguageGuard],
    canDeactivate: [UnsavedChangesGuard],
    runGuardsAndResolvers: 'always',
    loadChildren: () => import('./layout/general-layout/general-layout.routes'),
  },
  { path: '**', canActivate: [PageNotFoundGuard], children: [] },
];
