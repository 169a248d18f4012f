import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { LoginGuard } from '@layout/guards/login.guard';
import { ClubHomeComponent } from './club-home.component';
import { ownNews } from './own-news';

const routes = [{ path: '', component: ClubHomeComponent, canActivate: [LoginGuard], resolve: { news: ownNews } }];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class ClubHomeModule {}
