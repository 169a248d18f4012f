import { Component } from '@angular/core';
import PublicationAdminComponent from '../admin/list/publication-admin.component';

/** The latest publications with their actions, for the dashboard. */
@Component({
  selector: 'app-latest-publications',
  imports: [PublicationAdminComponent],
  template: '<app-publication-admin homePage />',
})
export class LatestPublicationsComponent {}
