import { Component, inject, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import type { UserImportResult } from '@communications/api-users.service';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { DialogFrameComponent } from '../dialog-frame.component';
import { saveSpreadsheet } from '@shared/zaldek-table/spreadsheet';

const messages = [
  'delete-rule',
  'error-format-import',
  'error-notification-delivery',
  'error-registration-user',
  'error-saved-information',
  'no-such-information',
  'no-valid-tutor',
  'sucess-import-users',
  'sucess-notification-delivery',
  'sucess-registration-users',
  'sucess-saved-information',
] as const;

export interface InfoDialogData {
  /** "partial-import-users" reports the rows of an import that failed. */
  type: (typeof messages)[number] | 'partial-import-users';
  numUsers?: number;
  numFailed?: number;
  usersFailed?: UserImportResult['failed'];
  /** A second sentence, already translated. */
  details?: string;
  /** The API's description of the error, which may contain HTML. */
  errorFormat?: unknown;
}

/** Shows a message with a single button. */
@Component({
  selector: 'app-info-dialog',
  imports: [AlertsComponent, DialogFrameComponent, MatButton, TranslatePipe],
  templateUrl: './info-dialog.component.html',
  styleUrl: './info-dialog.component.scss',
})
export class InfoDialogComponent {
  private readonly translate = inject(TranslateService);
  protected readonly dialogRef = inject<MatDialogRef<unknown, ''>>(MatDialogRef);
  protected readonly data = inject<InfoDialogData>(MAT_DIALOG_DATA);

  protected readonly values = {
    numUsers: this.data.numUsers ?? 0,
    numFailed: this.data.numFailed ?? 0,
    errorFormat: this.data.errorFormat ?? '',
  };
  protected readonly isReport = this.data.type === 'partial-import-users';
  protected readonly message = messages.some((message) => message === this.data.type)
    ? `module.shared.dialog.info.${this.data.type}`
    : '';
  protected readonly failed = (this.data.usersFailed ?? []).map(({ userAct, error }) => ({
    name: [userAct.firstName, userAct.lastName, userAct.secondSurname].filter(Boolean).join(' '),
    error,
  }));
  protected readonly hasDownloadFailed = signal(false);

  /**
   * Downloads the failed rows as they were in the imported file, to be corrected and imported again, and why each was refused.
   * An import passes over a column without a name.
   */
  protected async download(): Promise<void> {
    const rows = (this.data.usersFailed ?? []).flatMap(({ csv, error }) => (csv ? [{ ...csv, '': error }] : []));
    this.hasDownloadFailed.set(false);
    await saveSpreadsheet('failedUsers.xlsx', this.translate.instant('global.common.users'), rows).catch(() =>
      this.hasDownloadFailed.set(true),
    );
  }
}
