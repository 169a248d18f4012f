/*
 * Offers the tabbed requests page as a plain route array, without an NgModule.
 */
import type { Routes } from '@angular/router';
import { requestAndUserRoutes } from './record.routes';
import { RequestsDatabaseComponent } from './requests-database.component';

export default [{ path: '', component: RequestsDatabaseComponent, children: requestAndUserRoutes }] satisfies Routes;
