/*
 * Collects the direct debits that one account has in a period into a remittance. While the form is
 * filled in, a new start may move the end, and the start and the account together trigger a look
 * for earlier debits that are still open. Creating then fills two signals: the remittance, which
 * the download needs, and the rows that were left out. After a refusal there is no remittance, and
 * the rows hold what could be found out about the reasons.
 */
import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectorRef, Component, computed, inject, Injector, signal } from '@angular/core';
import { rxResource, toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { MatDialogRef } from '@angular/material/dialog';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom, from, map } from 'rxjs';
import { ApiAccountingService } from '@communications/api-accounting.service';
import { ApiUsersService } from '@communications/api-users.service';
import { provideOptionalLookups } from '@communications/rest';
import type { Message } from '@core/requests/api-error';
import { outcomeAt, Refused } from '@core/requests/api-error';
import { addDays, dayOf } from '@core/days/dates';
import { loaded } from '@core/loaded';
import { sumOf } from '@core/money';
import type { Day, Id, SepaRemittance } from '@core/records';
import { GlobalVars } from '@globals/globals.variable';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { LoadingBarComponent } from '@shared/feedback/loading-bar.component';
import { requiredText } from '@shared/forms/controls';
import { DayFieldComponent } from '@shared/forms/day-field/day-field.component';
import { FormFields } from '@shared/forms/form-fields';
import { readChoicesAgain } from '@shared/forms/read-again';
import { submission } from '@shared/forms/submission';
import type { TableConfigPrototype } from '@shared/zaldek-table/table-settings';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { takesMethod } from '../movements/locks';
import { stampOf } from '../movements/movement';
import { SelectFieldComponent } from '@shared/forms/select-field.component';
import { dateColumn } from '@shared/zaldek-table/date-column';
import { AccountingLabelCell, labelOf } from '../shared/accounting-label-cell.component';
import { downloadRemittance } from './download';
import { earliestDay, openDebits, uncollectable, withPages } from './left-out';
import { LeftOutNameCellComponent } from './left-out-name-cell.component';
import { noAccountNotice } from '../movements/edit/form-choices.service';
import { endAfterStartChange, latestEnd } from './remittance';
import type { LeftOutRow } from './remittance';

/**
 * Makes a new control on each call, because the three dates of the form must not share one.
 */
const dayControl = () => new FormControl<Day | null>(null, Validators.required);

/** Creates a remittance, then offers its file and lists the movements that were left out. */
@Component({
  selector: 'app-accounting-sepa-create-dialog',
  imports: [
    AlertsComponent,
    DayFieldComponent,
    DialogFrameComponent,
    FormFields,
    LoadingBarComponent,
    LoadStateComponent,
    NgTemplateOutlet,
    SelectFieldComponent,
    ZaldekTableComponent,
  ],
  // The platform keeps the accounts of payers who have left the club to itself.
  providers: [provideOptionalLookups(ApiUsersService)],
  templateUrl: './create-dialog.component.html',
  styles: `
    p,
    app-alerts {
      margin-bottom: var(--space-3);
    }
  `,
})
export class AccountingSepaCreateDialogComponent {
  private readonly api = inject(ApiAccountingService);
  private readonly changes = inject(ChangeDetectorRef);
  private readonly globalVars = inject(GlobalVars);
  private readonly injector = inject(Injector);
  private readonly translate = inject(TranslateService);
  private readonly dialogRef = inject(MatDialogRef);

  protected readonly noAccount = noAccountNotice('module.accounting.no_debit_account');
  protected readonly savings = rxResource({ stream: () => this.readSavings() });

  protected readonly form = new FormGroup({
    name: requiredText(),
    startDate: dayControl(),
    endDate: dayControl(),
    savingId: new FormControl<Id | null>(null, Validators.required),
    payDate: dayControl(),
  });
  protected readonly sending = submission(this.form);
  protected readonly downloading = submission();
  protected readonly today = signal(dayOf(new Date()));
  /**
   * A computed value or a resource cannot track a form control, so its changes are turned into a
   * signal, which is null until the first one.
   */
  protected readonly start = toSignal(this.form.controls.startDate.valueChanges, { initialValue: null });
  /**
   * Stays null until a start is chosen. A start on 2024-01-31 gives 2024-02-29.
   */
  protected readonly latestEnd = computed(() => this.start() && latestEnd(this.start()!));

  private readonly saving = toSignal(this.form.controls.savingId.valueChanges, { initialValue: null });
  private readonly earlier = rxResource({
    // Undefined params keep the resource idle, so nothing is requested until both choices are
    // made. Changing either of them loads again.
    params: () => (this.saving() && this.start() ? { saving: this.saving()!, start: this.start()! } : undefined),
    // The range stops on the day before the start, since the start itself belongs to the new
    // period: for 2024-03-01 it ends on 2024-02-29.
    stream: ({ params }) => from(openDebits(this.injector, params.saving, earliestDay, addDays(params.start, -1))),
  });
  /** Past instalments that no remittance has collected would otherwise never be, and nobody would notice. */
  protected readonly earlierDebits = computed((): Message => {
    const rows = loaded(this.earlier);
    // Rows that are not there yet and an empty result both give an empty message, so no notice
    // names a count of zero.
    if (!rows?.length) return '';
    const amount = this.globalVars.getFormattedStringMoney(sumOf(rows.map(({ value }) => value)));
    return { text: 'module.accounting.earlier_debits', values: { count: rows.length, amount } };
  });

  protected readonly remittance = signal<SepaRemittance | null>(null);
  protected readonly leftOut = signal<LeftOutRow[]>([]);
  protected readonly leftOutSettings: TableConfigPrototype<LeftOutRow> = {
    title: 'transactions',
    paginator: { size: 20, paginatorType: 'vertical' },
    buttonsDesktop: [
      { type: 'primary', broadcastKey: 'export', icon: 'fas fa-file-export', text: 'module.user.export_users' },
    ],
    columns: {
      name: { title: 'concept', filter: true },
      date: { ...dateColumn('date'), role: 'line', timezone: true },
      // The platform names the holder of a movement here, and somebody else may pay it.
      titular: {
        title: 'titular',
        type: 'custom',
        role: 'line',
        filter: true,
        renderComponent: LeftOutNameCellComponent,
      },
      error: {
        title: 'errorUserAccounting',
        type: 'custom',
        role: 'line',
        class: 'long-text',
        renderComponent: AccountingLabelCell,
        // The cell is drawn by a component, so the export needs its text separately. A row without
        // a reason exports its empty value as it is.
        customExportFunction: ({ error }) => error && this.translate.instant(labelOf(error)),
      },
    },
  };

  constructor() {
    const { startDate, endDate } = this.form.controls;
    startDate.valueChanges.subscribe((start) => {
      // With an end on 2024-03-01, a start moved to 2024-05-01 gives the end 2024-06-01. A start
      // on 2024-04-01 is 31 days later, which is not yet too far, so the end stays.
      const end = endAfterStartChange(start, endDate.value);
      // Sets the end just when it differs, so that its listeners are not told of a change that did
      // not happen.
      if (end !== endDate.value) endDate.setValue(end);
    });
  }

  protected lookAgain(): void {
    readChoicesAgain(this.savings, this.readSavings());
  }

  protected async create(): Promise<void> {
    // A dialog that was left open overnight must not collect on a day that has passed.
    this.today.set(dayOf(new Date()));
    // Brings the new day into the template now. Otherwise it would arrive with a later change
    // detection, after the submission has begun.
    this.changes.detectChanges();
    // The values are read once, so the request and the look-ups after it use the same account and
    // period even if the form changes meanwhile.
    const { name, startDate, endDate, payDate, savingId } = this.form.getRawValue();
    await this.sending.run(
      async () => {
        // The assertions rely on the dates being required. The request takes stamps, while the
        // look-ups below take the plain days.
        const days = { startDate: stampOf(startDate!), endDate: stampOf(endDate!), payDate: stampOf(payDate!) };
        // Rows from an earlier attempt may belong to another account or period, so they go before
        // the new request.
        this.leftOut.set([]);
        const result = await firstValueFrom(this.api.createSepaList({ name, ...days, savingId: savingId! }));
        // A refusal comes as a normal answer, not as a failed request. The rows are set before the
        // throw, because nothing after it runs.
        if (result.error) {
          const lookUp = uncollectable(this.injector, savingId!, startDate!, endDate!);
          // Without the reasons, a refusal still says that nothing can be collected.
          this.leftOut.set(await lookUp.catch(() => []));
          throw new Refused(`module.accounting.errors.${result.code}`);
        }
        // With neither an error nor a remittance there is nothing to download or list, so the
        // dialog just closes.
        if (!result.sepa) return this.dialogRef.close();
        const leftOut = result.notIncluded ?? [];
        // Read only if something was left out, which saves a request otherwise. The promise is
        // handed over unawaited, because withPages takes a failed reading as no matches and still
        // returns the rows, without their pages.
        const reading = leftOut.length ? openDebits(this.injector, savingId!, startDate!, endDate!) : null;
        this.leftOut.set(reading ? await withPages(leftOut, reading) : []);
        // Set last, so the rows that were left out are complete by the time the remittance
        // appears.
        this.remittance.set(result.sepa);
      },
      { unanswered: outcomeAt('/admin/accounting/sepa/list') },
    );
  }

  protected async download(): Promise<void> {
    // Needs the remittance that create has set, so it must not be called before that has
    // succeeded.
    await this.downloading.run(() => downloadRemittance(this.injector, this.remittance()!), 'global.state.load_failed');
  }

  /**
   * Serves the first load and lookAgain alike, so both offer the same choice: accounts that take
   * direct debits.
   */
  private readSavings() {
    return this.api.getAllSavings().pipe(map((all) => all.filter((saving) => takesMethod(saving, 'DOM'))));
  }
}
