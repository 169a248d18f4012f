/*
 * Wraps the club's home page in a feature module with a single route at the empty path, guarded by
 * LoginGuard.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { LoginGuard } from '@layout/guards/login.guard';
import { ClubHomeComponent } from './club-home.component';

const routes = [{ path: '', component: ClubHomeComponent, canActivate: [LoginGuard] }];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class ClubHomeModule {}
