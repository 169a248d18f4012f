import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { LoginGuard } from '../../layout/guards/login.guard';
import { ClubHomeComponent } from './club-home.component';

@NgModule({ imports: [RouterModule.forChild([{ path: '', component: ClubHomeComponent, canActivate: [LoginGuard] }])] })
export class ClubHomeModule {}
