/*
 * Offers the guarded home route as a default export, which lazy loading can take without a module.
 */
import type { Routes } from '@angular/router';
import { LoginGuard } from '@layout/guards/login.guard';
import { ClubHomeComponent } from './club-home.component';

export default [{ path: '', component: ClubHomeComponent, canActivate: [LoginGuard] }] satisfies Routes;
