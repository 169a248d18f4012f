/*
 * Shows the club navigation screen at the path that loads these routes.
 */
import type { Routes } from '@angular/router';
import { ClubNavigationComponent } from './club-navigation.component';

export default [{ path: '', component: ClubNavigationComponent }] satisfies Routes;
