/*
 * Fills a form from a purchase line and closes the dialog with the changes as a `LineEdit`. The
 * form is the only state: `value` turns it into a signal, from which the start, the payment
 * series, its due days and the shown charge are computed in turn. The section decides which teams
 * can be chosen. A line with `inscriptions` is a grouped one, where price, tax and method are
 * locked and a registration is chosen instead. Prices are in major units within the form and in
 * minor units outside it.
 */
import { Component, computed, effect, inject, untracked } from '@angular/core';
import { rxResource, toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { map } from 'rxjs';
import { ApiAccountingService } from '@communications/api-accounting.service';
import { ApiTeamsService } from '@communications/api-teams.service';
import { dayOf } from '@core/days/dates';
import { dueDays, movementRule, onPayDay, readSeries } from '@core/days/recurrence';
import type { PaymentSeries } from '@core/days/recurrence';
import { chargeOf, toMajor, toMinor } from '@core/money';
import { ClubsService } from '@core/services/clubs.service';
import { DateService } from '@core/services/date.service';
import { TeamService } from '@core/services/team.service';
import { distinctCategories } from '@features/accounting/shared/distinct-categories';
import { chargeKinds } from '@features/accounting/shared/series-choices';
import { SeriesFieldsComponent } from '@features/accounting/shared/series-fields.component';
import { GlobalVars } from '@globals/globals.variable';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { requiredText } from '@shared/forms/controls';
import { FormFields } from '@shared/forms/form-fields';
import { SelectFieldComponent } from '@shared/forms/select-field.component';
import { submission } from '@shared/forms/submission';
import { TypedAmountDirective } from '@shared/forms/typed-amount/typed-amount.directive';
import { withId } from './purchase-lines';
import type { LineEdit, LineRecurrence, Named, PurchaseLine, Tax } from './purchase-lines';

export interface PurchaseEditData {
  /** A new line has only its season, and the sections and the methods that it may take. */
  line: Partial<PurchaseLine> & Pick<PurchaseLine, 'sections' | 'paymentMethods' | 'seasonId'>;
  taxes: Tax[];
}

const { required, min, max } = Validators;
/**
 * Accepts digits only, but a pattern lets an empty field pass, so `required` has to stand beside
 * it.
 */
const whole = Validators.pattern(/^\d+$/);
/**
 * Gives the sole choice for a field that has no value yet. With none or several it gives
 * undefined, and the office has to choose.
 */
const onlyOf = <T>(choices: readonly T[]): T | undefined => (choices.length === 1 ? choices[0] : undefined);

/** Edits a purchase line or describes a new one. A select with nothing to choose is left out. */
@Component({
  selector: 'app-registration-validate-purchase-edit',
  imports: [
    DialogFrameComponent,
    FormFields,
    LoadStateComponent,
    SelectFieldComponent,
    SeriesFieldsComponent,
    TypedAmountDirective,
  ],
  templateUrl: './purchase-edit.component.html',
})
export class RegistrationValidatePurchaseEditComponent {
  private readonly apiAccountingService = inject(ApiAccountingService);
  private readonly apiTeamsService = inject(ApiTeamsService);
  private readonly dates = inject(DateService);
  private readonly globalVars = inject(GlobalVars);
  private readonly dialogRef = inject<MatDialogRef<unknown, LineEdit>>(MatDialogRef);
  private readonly teamService = inject(TeamService);
  private readonly data = inject<PurchaseEditData>(MAT_DIALOG_DATA);

  protected readonly line = this.data.line;
  protected readonly taxes = this.data.taxes;
  protected readonly methods = this.line.paymentMethods.map(({ code, name }) => ({ id: code, name }));
  protected readonly registrations = this.line.inscriptions?.map(({ purchaseId, title }) => ({
    id: purchaseId,
    title,
  }));
  /**
   * Declared before the form, whose price is converted with it.
   */
  protected readonly coin = inject(ClubsService).getCoin();
  protected readonly kinds = chargeKinds;

  private readonly series = this.line.recurrence && readSeries(this.line.recurrence);
  /**
   * A missing price stays null, so that `required` catches it, where 0 would look like an entry.
   * The pay day is cut from the start of the series, whose characters after the eighth are the
   * day: '05' becomes 5. It ends at 28, the last day that every month has.
   */
  protected readonly form = new FormGroup({
    concept: requiredText(this.line.concept),
    description: new FormControl(this.line.description ?? '', { nonNullable: true }),
    price: new FormControl(this.line.price === undefined ? null : toMajor(this.line.price, this.coin), [
      required,
      min(0.01),
    ]),
    taxId: new FormControl((this.line.tax ?? onlyOf(this.taxes))?.id, required),
    method: new FormControl(this.line.method ?? onlyOf(this.line.paymentMethods)?.code, required),
    sectionId: new FormControl((this.line.section ?? onlyOf(this.line.sections))?.id, required),
    teamId: new FormControl(this.line.team?.id ?? null),
    categoryId: new FormControl(this.line.category?.id ?? null),
    purchaseId: new FormControl(this.line.purchaseId, required),
    recurrent: new FormControl(!!this.series),
    dayPay: new FormControl(Number(this.series?.start.slice(8) ?? 1), [required, whole, min(1), max(28)]),
    times: new FormControl(this.series?.interval ?? 1, required),
    date: new FormControl(this.series?.start ?? null, required),
    endType: new FormControl(this.series?.until ? 'date' : 'times', required),
    endDate: new FormControl(this.series?.until ?? null, required),
    endTimes: new FormControl(this.series?.count ?? null, [required, whole, min(1)]),
  });
  protected readonly sending = submission(this.form);

  /**
   * Serves only as a signal that something has changed. Its own value lacks the disabled controls,
   * which is why `value` reads `getRawValue()`.
   */
  private readonly changes = toSignal(this.form.valueChanges);
  protected readonly value = computed(() => {
    this.changes();
    return this.form.getRawValue();
  });
  /** The day of the first due, before which the series cannot end. */
  protected readonly start = computed(() => {
    // A disabled control does not count as invalid, so the start is also known while the line is
    // paid at once.
    const { date, dayPay } = this.value();
    return date && dayPay && !this.form.controls.dayPay.invalid ? onPayDay(date, dayPay) : null;
  });

  /** The series that the form describes, even while the line is paid at once. */
  private readonly described = computed((): PaymentSeries | null => {
    // Null until the fields of the chosen kind of end are filled. An interval of 1 with 10 times
    // gives `{ start, interval: 1, count: 10 }`, and with an end date `until` takes the place of
    // `count`.
    const { times, endType, endDate, endTimes } = this.value();
    const [start, interval] = [this.start(), times ?? 1];
    if (!start || this.form.controls.endTimes.invalid) return null;
    if (endType === 'date') return endDate ? { start, interval, until: endDate } : null;
    return endTimes ? { start, interval, count: endTimes } : null;
  });
  private readonly seriesDays = computed(() => {
    const series = this.described();
    return series ? dueDays(series) : [];
  });
  /**
   * The price is that of one due, so the number of days goes along to `chargeOf`. A line paid at
   * once has a single day, its own date or else today. The set then merges the first and the last
   * day, and one date is shown instead of a range.
   */
  private readonly charge = computed(() => {
    const { price, taxId, recurrent } = this.value();
    const days = recurrent ? this.seriesDays() : [this.line.date ?? dayOf(new Date())];
    if (!price || !days.length) return '';
    const { total } = chargeOf(toMinor(price, this.coin), withId(this.taxes, taxId)?.percent, days.length);
    const ends = [...new Set([days[0], days.at(-1)!])].map((day) => this.dates.getLocalDate(day, 'string', 'L'));
    return `${this.globalVars.getFormattedStringMoney(total)} (${ends.join(' – ')})`;
  });
  private readonly formerCharge = this.charge();
  /** What is charged and when, before and after the changes. */
  protected readonly charges = computed(() =>
    [...new Set([this.formerCharge, this.charge()])].filter(Boolean).join(' → '),
  );

  /**
   * One flat list for the select, with all top categories before all children: A with the child
   * A1, and B, become A, B, A1.
   */
  protected readonly categories = rxResource({
    stream: () =>
      this.apiAccountingService.getAllCategories().pipe(
        map(distinctCategories),
        map((tops): Named[] => [...tops, ...tops.flatMap(({ children }) => children ?? [])]),
      ),
  });
  /**
   * A computed of its own, so that the teams are loaded again when the section changes and not on
   * each key typed elsewhere. While it is undefined, the resource does not load.
   */
  private readonly sectionId = computed(() => this.value().sectionId ?? undefined);
  protected readonly sectionTeams = rxResource({
    params: this.sectionId,
    stream: ({ params: section }) => this.apiTeamsService.getClubTeams(this.line.seasonId, undefined, 'true', section),
  });
  /**
   * Until the teams are there, the line's own team is the only choice, provided that its section
   * is still chosen. This keeps the team if the form is submitted before they load or after the
   * load has failed.
   */
  protected readonly teams = computed((): Named[] => {
    if (!this.sectionTeams.hasValue())
      return this.line.team && this.sectionId() === this.line.section?.id ? [this.line.team] : [];
    return this.sectionTeams
      .value()
      .map(({ team }) => ({ id: team.id, name: this.teamService.getTeamGameName(team, true) ?? '' }));
  });

  constructor() {
    this.enableFields();
    this.form.controls.endType.valueChanges.subscribe(() => this.enableFields());
    // Drops a team that the loaded section does not have. `hasValue()` guards against dropping it
    // during the load, and `untracked` keeps whatever the change of the control reads from
    // becoming a dependency of this effect.
    effect(() => {
      const { teamId } = this.form.controls;
      if (this.sectionTeams.hasValue() && teamId.value && !withId(this.teams(), teamId.value))
        untracked(() => teamId.setValue(null));
    });
  }

  /** The total stays as it is when instalments become one payment, and the other way round. */
  protected changeKind(): void {
    const { price, recurrent } = this.form.getRawValue();
    // The due days are computed even while the line is paid at once, so the number is known in
    // both directions. Without a complete series it is 1, and the price stays.
    const dues = this.seriesDays().length || 1;
    // `recurrent` already holds the new kind. With 12 dues, 120 paid at once becomes 10 for each,
    // and 10 becomes 120 again. Rounding to whole minor units can shift the total a little: 100 in
    // 3 dues gives 33.33, which adds up to 99.99.
    const changed = toMinor(price ?? 0, this.coin) * (recurrent ? 1 / dues : dues);
    if (price) this.form.controls.price.setValue(toMajor(Math.round(changed), this.coin));
    this.enableFields();
  }

  private enableFields(): void {
    const { recurrent, endType } = this.form.getRawValue();
    // Decides which fields count. A select with a single choice is off but keeps its value, which
    // `edit` still reads, and a field that is off cannot make the form invalid. Of the two ends of
    // a series, at most one is on.
    const isGrouped = !!this.line.inscriptions;
    const enabled = {
      price: !isGrouped,
      taxId: !isGrouped && this.taxes.length > 1,
      method: !isGrouped && this.line.paymentMethods.length > 1,
      sectionId: this.line.sections.length > 1,
      purchaseId: isGrouped,
      dayPay: recurrent,
      times: recurrent,
      date: recurrent,
      endType: recurrent,
      endDate: recurrent && endType === 'date',
      endTimes: recurrent && endType === 'times',
    };
    for (const [name, isOn] of Object.entries(enabled)) this.form.get(name)![isOn ? 'enable' : 'disable']();
  }

  protected submit(): void {
    void this.sending.run(() => this.dialogRef.close(this.edit()));
  }

  private edit(): LineEdit {
    const { concept, description, price, taxId, method, sectionId, teamId, categoryId, purchaseId } =
      this.form.getRawValue();
    // Read from the raw value, since `form.value` would leave out the selects that are off. If the
    // categories have not loaded, the line keeps the one it had.
    const edit = {
      concept: concept.trim(),
      description,
      section: withId(this.line.sections, sectionId),
      team: withId(this.teams(), teamId),
      category: this.categories.hasValue() ? withId(this.categories.value(), categoryId) : this.line.category,
      recurrence: this.recurrence(),
    };
    // The price, the tax and the method of a grouped line are left out of its edit, as they cannot
    // be changed here.
    if (this.line.inscriptions) return { ...edit, purchaseId: purchaseId ?? undefined };
    return {
      ...edit,
      price: toMinor(price ?? 0, this.coin),
      tax: withId(this.taxes, taxId),
      ...(method && { method }),
    };
  }

  /**
   * Undefined for a line paid at once, even if the series fields are still filled in from before.
   */
  private recurrence(): LineRecurrence | undefined {
    const series = this.form.getRawValue().recurrent && this.described();
    return series ? { initDate: series.start, rrule: movementRule(series) } : undefined;
  }
}
