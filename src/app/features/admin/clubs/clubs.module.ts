import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { ClubEditService } from '@features/club/shared/club-edit.service';
import { SAdminComponent } from './s-admin.component';

/** The clubs of the whole platform, for its own people. */
@NgModule({
  imports: [RouterModule.forChild([{ path: '', component: SAdminComponent }])],
  providers: [ClubEditService],
})
export class ClubsModule {}
