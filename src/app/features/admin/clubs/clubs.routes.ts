import type { Routes } from '@angular/router';
import { ClubEditService } from '@features/club/shared/club-edit.service';
import { SAdminComponent } from './s-admin.component';

/** The routes on which super administrators manage all clubs. */
export default [{ path: '', component: SAdminComponent, providers: [ClubEditService] }] satisfies Routes;
