/*
 * Admits three roles to the banner pages and sends an empty or unknown position to the left one.
 */
import type { CanMatchFn, Routes } from '@angular/router';
import { RoleGuard } from '@layout/guards/role.guard';
import { rolesAllowed } from '@layout/guards/roles-allowed';
import { BannersBannersPositionComponent } from './banners-banners-position.component';
import { BannersComponent } from './banners.component';

/**
 * Receives the remaining URL segments and checks the first. For "middle" it returns false, so
 * matching continues to the wildcard route, which redirects to left.
 */
const isPosition: CanMatchFn = (_route, [segment]) => ['left', 'right', 'top'].includes(segment.path);

/** The administration of the club's banners, one position at a time. */
export default [
  {
    path: '',
    component: BannersComponent,
    canActivate: [RoleGuard],
    data: rolesAllowed('SDM', 'ADM', 'EDI'),
    children: [
      { path: '', pathMatch: 'full', redirectTo: 'left' },
      { path: ':position', canMatch: [isPosition], component: BannersBannersPositionComponent },
      { path: '**', redirectTo: 'left' },
    ],
  },
] satisfies Routes;
