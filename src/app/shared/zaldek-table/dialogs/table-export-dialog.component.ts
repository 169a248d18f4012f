/*
 * Collects the matching rows of a table and writes them to an .xlsx file. The rows are requested
 * through a resource, separately from the form. `export` passes `write` to `sending`; `write` then
 * turns rows and columns into lines with `exportLines`, supplying titles, dates and currency from
 * the app's services, and gives them to `saveSheet`.
 */
import { Component, inject, resource, signal } from '@angular/core';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { MAT_DIALOG_DATA } from '@angular/material/dialog';
import { TranslateService } from '@ngx-translate/core';
import { ClubsService } from '@core/services/clubs.service';
import { DateService } from '@core/services/date.service';
import { Phone } from '@core/services/phone.service';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { submission } from '@shared/forms/submission';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import type { ErrorStateMatcher } from '@angular/material/core';
import { FormFields } from '@shared/forms/form-fields';
import { datePattern } from '../date-pattern';
import { saveSheet } from '../spreadsheet';
import type { TableDataSource } from '../table-data-source';
import { TableTexts } from '../table-texts.service';
import { dateCell, exportLines } from './export-lines';
import type { ExportedColumn } from './export-lines';

export type ExportType = 'default' | 'users' | 'transactions';

export interface TableExportData<Row extends object> {
  source: TableDataSource<Row>;
  /** The title of the table's settings. */
  title?: string;
  /**
   * The candidates from `exportedColumns`. Those with `neededFor` are settled only once the rows
   * are known.
   */
  columns: ExportedColumn<Row>[];
  type: ExportType;
}

/** The longest sheet name that spreadsheet programs accept. */
const sheetNameLength = 31;

/** Exports all rows that match a table's filters to a spreadsheet, under a name that the user enters. */
@Component({
  selector: 'app-zaldek-table-export-dialog',
  imports: [AlertsComponent, DialogFrameComponent, FormFields, LoadStateComponent],
  templateUrl: './table-export-dialog.component.html',
})
export class ZaldekTableExportDialogComponent<Row extends object> {
  private readonly clubsService = inject(ClubsService);
  private readonly dateService = inject(DateService);
  protected readonly keepsDownloads = inject(Phone).keepsDownloads;
  protected readonly texts = inject(TableTexts);
  private readonly translate = inject(TranslateService);
  protected readonly data = inject<TableExportData<Row>>(MAT_DIALOG_DATA);

  /** Includes the rows of all pages, not only the loaded ones. */
  protected readonly rows = resource({
    // `exportData` is read only after `returnQuery` has resolved. Read earlier, it could still
    // hold the old rows while a source such as `ClientDataSource` is renewing its list.
    loader: () => this.data.source.returnQuery().then(() => this.data.source.exportData),
  });
  /**
   * Angular anchors a pattern given as a string, so the whole name must consist of 1 to 200 of
   * these characters. This also keeps out characters that sheet names do not allow, such as
   * slashes and colons, since the name serves for both.
   */
  protected readonly form = new FormGroup({
    fileName: new FormControl('', {
      nonNullable: true,
      validators: [Validators.required, Validators.pattern('[0-9a-zA-Z_-]{1,200}')],
    }),
  });
  protected readonly sending = submission(this.form, { isChanged: () => false });
  protected readonly isWritten = signal(false);
  /**
   * Shows an error as soon as the user has changed the field. Material's default matcher waits
   * until the field is left or the form is submitted.
   */
  protected readonly whileTyping: ErrorStateMatcher = {
    isErrorState: (control) => !!control?.invalid && (control.dirty || control.touched),
  };

  protected async export(): Promise<void> {
    this.isWritten.set(await this.sending.run(() => this.write(this.form.controls.fileName.value)));
  }

  private async write(name: string): Promise<void> {
    const lines = await exportLines(this.rows.value() ?? [], this.data.columns, {
      nameOf: (column) => this.texts.columnName(column, column.configTitle || column.title),
      dateOf: (value, column) => {
        const date = this.dateService.getLocalDate(value as string);
        // `datePattern` may return 'L', which `dateCell` does not accept as a spreadsheet pattern
        // and would write as text, so `getPattern` is applied in between. A value that is no valid
        // date is exported as it stands.
        return date.isValid() ? dateCell(date, this.dateService.getPattern(datePattern(column, date))) : String(value);
      },
      yes: this.translate.instant('global.common.yes'),
      no: this.translate.instant('global.common.no'),
      coin: this.clubsService.getCoin(),
    });
    // A name of 40 characters is kept whole for the file, while the sheet gets its first 31.
    await saveSheet(`${name}.xlsx`, name.slice(0, sheetNameLength), lines);
  }
}
