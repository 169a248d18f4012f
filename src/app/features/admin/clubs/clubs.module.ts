import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { ClubEditService } from '@features/club/shared/club-edit.service';
import { SAdminComponent } from './s-admin.component';

/** The routes on which super administrators manage all clubs. */
@NgModule({
  imports: [RouterModule.forChild([{ path: '', component: SAdminComponent }])],
  providers: [ClubEditService],
})
export class ClubsModule {}
