/*
 * Edits a stored organizer together with its logo, on the form shared with the dialog for new
 * ones. A logo still pending is stored first; if that rejects, the edit request is not sent.
 */
import { Component, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import type { OrganizationRecord } from '@core/records';
import { ImageCropperManagerComponent } from '@shared/images/image-cropper/image-cropper-manager.component';
import { OrganizationDialog, OrganizationDialogImports } from './organization-dialog';
import type { Organizer } from './organization-dialog';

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
  /**
   * A required query throws while the cropper is not rendered, so it is read only on saving.
   */
  private readonly logo = viewChild.required(ImageCropperManagerComponent);

  /** The sport cannot be changed. */
  protected async send({ sportId: _, ...organizer }: Organizer): Promise<OrganizationRecord> {
    await this.logo().storePending();
    // `id` is set here, since the opener of this dialog demands one.
    return firstValueFrom(this.apiOrganizationsService.editOrganization(this.id!, organizer));
  }
}
