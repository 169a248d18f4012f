import { Component, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { defer, switchMap } from 'rxjs';
import type { Observable } from 'rxjs';
import type { OrganizationRecord } from '@core/records';
import { ImageCropperManagerComponent } from '@shared/images/image-cropper/image-cropper-manager.component';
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
  private readonly logo = viewChild.required(ImageCropperManagerComponent);

  protected send(values: Partial<OrganizationRecord>): Observable<OrganizationRecord> {
    return defer(() => this.logo().storePending()).pipe(
      switchMap(() => this.apiOrganizationsService.editOrganization(this.organization!.id, values)),
    );
  }
}
