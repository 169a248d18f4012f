/*
 * Encodes a chosen workbook as CSV in the browser and, on sending, has the server create users
 * from it. Setting `file` restarts the `sheet` resource, from which `csv` and `problem` are
 * derived, so a reading fills one or the other. `send` passes the CSV on with the role, the team
 * and the consents, and closes the dialog with an `ImportOutcome`. A format that the server
 * rejects also counts as an outcome, while other failures are left to `submission`.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { Component, computed, inject, resource, signal } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { readSheet } from 'read-excel-file/browser';
import { firstValueFrom } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import { outcomeAt } from '@core/requests/api-error';
import { environment } from '@environments/environment';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { SpinnerComponent } from '@shared/feedback/spinner.component';
import { submission } from '@shared/forms/submission';
import { UnsupportedCellsError, UserImportCsv } from '../shared/user-import-csv';
import type { UnsupportedCell } from '../shared/user-import-csv';
import { outcomeOf } from './import-outcome';
import type { ImportOutcome, UserImportData } from './import-outcome';

/** A list in another alphabet has such characters in every cell, so only the first ones are named. */
const mostCells = 20;

/**
 * With 23 cells, the first 20 are named and " … +3" follows. With exactly 20 there is no suffix.
 */
function listCells(cells: readonly UnsupportedCell[]): string {
  const named = cells.slice(0, mostCells).map(({ cell, character }) => `${cell} (${character})`);
  return named.join(', ') + (cells.length > mostCells ? ` … +${cells.length - mostCells}` : '');
}

/** Creates the users listed on the first sheet of a workbook. */
@Component({
  selector: 'app-user-list-import-dialog',
  imports: [
    AlertsComponent,
    DialogFrameComponent,
    MatButton,
    MatCheckbox,
    ReactiveFormsModule,
    SpinnerComponent,
    TranslatePipe,
  ],
  templateUrl: './user-list-import-dialog.component.html',
  styleUrl: './user-list-import-dialog.component.scss',
})
export class UserListImportDialogComponent {
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly translate = inject(TranslateService);
  private readonly dialogRef = inject<MatDialogRef<unknown, ImportOutcome>>(MatDialogRef);
  private readonly data = inject<UserImportData>(MAT_DIALOG_DATA);

  protected readonly modelLink = `${environment.buckets.assets}downloads/import_users.xlsx`;
  protected readonly file = signal<File | undefined>(undefined);
  /**
   * The loader does not run while `file` is undefined, and a newly chosen file supersedes a
   * reading that is still under way. `read` turns its failures into `problem`, because `value()`
   * would throw if the loader had failed.
   */
  private readonly sheet = resource({ params: this.file, loader: ({ params }) => this.read(params) });
  protected readonly csv = computed(() => this.sheet.value()?.csv);
  protected readonly problem = computed(() => this.sheet.value()?.problem ?? '');

  protected readonly consents = new FormGroup({
    clubNotificationsResponsibleAll: new FormControl(false, { nonNullable: true }),
    dataPrivacyAll: new FormControl(false, { nonNullable: true }),
  });
  protected readonly sending = submission();

  protected choose(input: HTMLInputElement): void {
    const file = input.files?.[0];
    if (file) this.file.set(file);
    // Lets the user choose the same file again after correcting it.
    input.value = '';
  }

  protected async send(): Promise<void> {
    const csv = this.csv();
    // There is no CSV before a file is chosen, while one is being read and after a reading that
    // failed.
    if (csv === undefined) return;
    // `close` is reached only once `import` has resolved. If it throws, the dialog stays open with
    // its file and consents.
    await this.sending.run(async () => this.dialogRef.close(await this.import(csv)), {
      default: 'module.shared.dialog.info.error-saved-information',
      unanswered: outcomeAt('/admin/users/database'),
    });
  }

  private async import(csv: string): Promise<ImportOutcome> {
    const { rol, teamId } = this.data;
    try {
      const request = this.apiUsersService.importUsers(csv, rol, teamId, this.consents.getRawValue());
      return outcomeOf(await firstValueFrom(request));
    } catch (error) {
      // For anything but an HTTP error this is `false`, so the error is thrown again and reaches
      // `send`.
      const errorFormat: unknown = error instanceof HttpErrorResponse && error.error?.errorFormat;
      if (errorFormat) return { accepted: false, errorFormat };
      throw error;
    }
  }

  private async read(file: File): Promise<{ csv?: string; problem?: string }> {
    try {
      return { csv: UserImportCsv.encodeSheet(await readSheet(file)) };
    } catch (error) {
      // Only this error carries cells that can be named. Any other failure, in reading or in
      // encoding, is reported as a file that is not a sheet.
      if (!(error instanceof UnsupportedCellsError)) return { problem: 'module.user.not_a_sheet' };
      return { problem: this.translate.instant('module.user.unsupported_cells', { cells: listCells(error.cells) }) };
    }
  }
}
