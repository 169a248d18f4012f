/*
 * Mounts the tabbed requests page at the empty path, with the shared record routes as its
 * children, so records open inside it.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import type { Routes } from '@angular/router';
import { requestAndUserRoutes } from './record.routes';
import { RequestsDatabaseComponent } from './requests-database.component';

const routes: Routes = [{ path: '', component: RequestsDatabaseComponent, children: requestAndUserRoutes }];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class RequestsDatabaseModule {}
