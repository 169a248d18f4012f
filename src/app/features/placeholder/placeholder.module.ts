/*
 * Answers every path below the point where it is mounted with the placeholder page.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { PlaceholderComponent } from './placeholder.component';

@NgModule({ imports: [RouterModule.forChild([{ path: '**', component: PlaceholderComponent }])] })
export class PlaceholderModule {}
