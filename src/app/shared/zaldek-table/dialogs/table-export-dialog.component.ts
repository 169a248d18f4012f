import { Component, inject, resource, signal } from '@angular/core';
import type { Injector } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import type { ErrorStateMatcher } from '@angular/material/core';
import { MAT_DIALOG_DATA } from '@angular/material/dialog';
import { MatError, MatFormField, MatLabel, MatSuffix } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { ClubsService } from '@core/services/clubs.service';
import { DateService } from '@core/services/date.service';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { openDialog } from '@shared/dialogs/open-dialog';
import { LoadFailedComponent } from '@shared/feedback/load-failed.component';
import { saveSheet } from '../spreadsheet';
import type { TableDataSource } from '../table-data-source';
import { TableTexts } from '../table-texts.service';
import { exportLines } from './export-lines';
import type { ExportedColumn } from './export-lines';

export type ExportType = 'default' | 'users' | 'transactions';

export interface TableExportData<Row extends object> {
  source: TableDataSource<Row>;
  columns: ExportedColumn<Row>[];
  type: ExportType;
}

/** Spreadsheet programs accept no longer name of a sheet. */
const sheetNameLength = 31;

/** Writes all rows that pass the filters of a table to a spreadsheet, under a name that the person gives. */
@Component({
  selector: 'app-zaldek-table-export-dialog',
  imports: [
    AlertsComponent,
    DialogFrameComponent,
    LoadFailedComponent,
    MatButton,
    MatError,
    MatFormField,
    MatInput,
    MatLabel,
    MatProgressSpinner,
    MatSuffix,
    ReactiveFormsModule,
    TranslatePipe,
  ],
  templateUrl: './table-export-dialog.component.html',
  styleUrl: './table-export-dialog.component.scss',
})
export class ZaldekTableExportDialogComponent<Row extends object> {
  private readonly clubsService = inject(ClubsService);
  private readonly dateService = inject(DateService);
  private readonly texts = inject(TableTexts);
  private readonly translate = inject(TranslateService);
  protected readonly data = inject<TableExportData<Row>>(MAT_DIALOG_DATA);

  /** The server sends the rows of the other pages too. */
  protected readonly rows = resource({ loader: () => this.data.source.returnQuery() });
  protected readonly form = new FormGroup({
    fileName: new FormControl('', {
      nonNullable: true,
      validators: [Validators.required, Validators.pattern('[0-9a-zA-Z_-]{1,200}')],
    }),
  });
  /** Shows a character that is not allowed at once, and a missing name only after leaving the field or sending. */
  protected readonly errorsWhileTyping: ErrorStateMatcher = {
    isErrorState: (name, form) => !!name?.invalid && (name.hasError('pattern') || name.touched || !!form?.submitted),
  };
  protected readonly state = signal<'' | 'writing' | 'written' | 'failed'>('');

  static open<Row extends object>(injector: Injector, data: TableExportData<Row>): void {
    openDialog(injector, ZaldekTableExportDialogComponent, data, 'modal-lg');
  }

  protected async export(): Promise<void> {
    if (this.form.invalid || this.state() === 'writing') return;
    this.state.set('writing');
    try {
      await this.write(this.form.controls.fileName.value);
      this.state.set('written');
    } catch (error) {
      console.error('The spreadsheet could not be written', error);
      this.state.set('failed');
    }
  }

  private async write(name: string): Promise<void> {
    const lines = await exportLines(this.data.source.exportData, this.data.columns, {
      nameOf: (column) => this.texts.columnName(column, column.configTitle || column.title),
      dateOf: (value, format) => this.dateService.getLocalDate(value as string, 'string', format),
      yes: this.translate.instant('global.common.yes'),
      no: this.translate.instant('global.common.no'),
      coin: this.clubsService.getClubData()?.clubConfig?.coin ?? { symbol: '€', decimals: 2 },
    });
    await saveSheet(`${name}.xlsx`, name.slice(0, sheetNameLength), lines);
  }
}
