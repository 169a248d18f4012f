/*
 * Makes the club navigation screen available to routes that load an NgModule, at the empty path.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { ClubNavigationComponent } from './club-navigation.component';

@NgModule({ imports: [RouterModule.forChild([{ path: '', component: ClubNavigationComponent }])] })
export class ClubNavigationModule {}
