import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import type { OrganizationRecord } from '@core/records';
import { OrganizationDialog, OrganizationDialogImports, organizerBody, valuesOf } from './organization-dialog';

@Component({
  selector: 'app-add-organization-dialog',
  imports: [OrganizationDialogImports, TranslatePipe],
  templateUrl: './organization-dialog.html',
})
export class AddOrganizationDialogComponent extends OrganizationDialog {
  protected send(): Promise<OrganizationRecord> {
    const { sportId, ...values } = this.form.getRawValue();
    const body = { ...organizerBody(valuesOf(values)), sportId };
    return firstValueFrom(this.apiOrganizationsService.addOrganization(body));
  }
}
