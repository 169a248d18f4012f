import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Observable } from 'rxjs';
import type { OrganizationRecord } from '@core/records';
import { OrganizationDialog, OrganizationDialogImports } from './organization-dialog';

@Component({
  selector: 'app-edit-organization-dialog',
  imports: [OrganizationDialogImports, TranslatePipe],
  templateUrl: './organization-dialog.html',
  styles: `
    app-image-cropper-manager {
      margin-bottom: var(--space-4);
    }
  `,
})
export class EditOrganizationDialogComponent extends OrganizationDialog {
  protected send(values: Partial<OrganizationRecord>): Observable<OrganizationRecord> {
    return this.apiOrganizationsService.editOrganization(this.organization!.id, values);
  }
}
