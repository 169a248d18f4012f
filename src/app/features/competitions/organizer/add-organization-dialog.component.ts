/*
 * Creates a new organizer. The base class supplies the form, the checks and the closing of the
 * dialog, and calls `send` for the request; the edit dialog renders the same template.
 */
import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Observable } from 'rxjs';
import type { OrganizationRecord } from '@core/records';
import { OrganizationDialog, OrganizationDialogImports } from './organization-dialog';
import type { Organizer } from './organization-dialog';

@Component({
  selector: 'app-add-organization-dialog',
  imports: [OrganizationDialogImports, TranslatePipe],
  templateUrl: './organization-dialog.html',
})
export class AddOrganizationDialogComponent extends OrganizationDialog {
  protected send(organizer: Organizer): Observable<OrganizationRecord> {
    return this.apiOrganizationsService.addOrganization(organizer);
  }
}
