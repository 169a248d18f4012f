/*
 * Creates or edits an injury in a dialog; data with an `id` means an edit. `choices` gathers the
 * people, medical services, zones and types, and `injury` ties them to the stored record, the form
 * and the ticked terms. On confirmation `draft` turns the values into what the API takes, and the
 * dialog closes with the record that comes back.
 */
import { Component, computed, inject, Injector, signal } from '@angular/core';
import type { WritableSignal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { FormControl, NonNullableFormBuilder, Validators } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { forkJoin, map } from 'rxjs';
import { ApiInjuriesService } from '@communications/api-injuries.service';
import type { InjuryDraft } from '@communications/api-injuries.service';
import { dayOf } from '@core/days/dates';
import { personChoices } from '@shared/people/who';
import type { Day, Html, Id, InjuryRecord } from '@core/records';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { requiredText } from '@shared/forms/controls';
import { DayFieldComponent } from '@shared/forms/day-field/day-field.component';
import { FilteredMatSelectComponent } from '@shared/forms/filtered-mat-select/filtered-mat-select.component';
import { FormFields } from '@shared/forms/form-fields';
import { SelectFieldComponent } from '@shared/forms/select-field.component';
import { withSignals } from '@shared/forms/record-editor';
import { recordForm } from '@shared/forms/record-form';
import { RichTextComponent } from '@shared/text/rich-text/rich-text.component';
import { careChoices, withManager } from './care-choices';
import { causes, choicesOf, creationErrors, sentDate, severities, valuesOf } from './injury-rules';
import type { InjuryDialogData } from './open-dialogs';

/**
 * The form's raw values, which include a disabled `userId`, together with the ticked ids that live
 * outside the form group.
 */
type InjuryValues = ReturnType<InjuriesCreateDialogComponent['form']['getRawValue']> &
  Record<'bodyPart' | 'type', Id[]>;

@Component({
  selector: 'app-injuries-create-dialog',
  imports: [
    DayFieldComponent,
    DialogFrameComponent,
    FilteredMatSelectComponent,
    FormFields,
    MatCheckbox,
    RichTextComponent,
    SelectFieldComponent,
  ],
  templateUrl: './injury-dialog.component.html',
  styleUrl: './injury-dialog.component.scss',
})
export class InjuriesCreateDialogComponent {
  private readonly api = inject(ApiInjuriesService);
  private readonly injector = inject(Injector);
  private readonly dialogRef = inject(MatDialogRef);
  private readonly data = inject<InjuryDialogData>(MAT_DIALOG_DATA);

  /** The injury as its list shows it. Its names may be missing from the record that is read. */
  protected readonly row = 'id' in this.data ? this.data : null;
  protected readonly severities = severities;
  protected readonly causes = causes;
  protected readonly instants = choicesOf('game', 'training', 'friendly', 'other');
  protected readonly dischargeDates = ['estimatedDischargeDate', 'medicalDischargeDate', 'sportDischargeDate'] as const;
  /** The ids of the ticked ones. */
  private readonly terms = { bodyPart: signal<Id[]>([]), type: signal<Id[]>([]) };
  /**
   * `ticked` is the very signal held in `terms`, so a change made through a group reaches the
   * submitted values.
   */
  protected readonly termGroups = [
    { name: 'zones', heading: 'module.injuries.injury-zone', ticked: this.terms.bodyPart },
    { name: 'types', heading: 'module.injuries.injury-type', ticked: this.terms.type },
  ] as const;

  /**
   * A given `userId` disables its control, and `getRawValue` still reports it. A null one becomes
   * an empty string, which `Validators.required` rejects until somebody is chosen. The injury date
   * starts as today.
   */
  protected readonly form = inject(NonNullableFormBuilder).group({
    title: requiredText(),
    description: [null as Html | null],
    userId: [{ value: this.data.userId ?? '', disabled: !!this.data.userId }, Validators.required],
    medicalManagerId: [null as Id | null],
    severity: [null as InjuryRecord['severity']],
    injuryAs: [null as InjuryRecord['injuryAs']],
    instant: [null as InjuryRecord['instant']],
    healthcareId: [null as Id | null],
    injuryDate: new FormControl<Day | null>(dayOf(new Date()), Validators.required),
    estimatedDischargeDate: [null as Day | null],
    medicalDischargeDate: [null as Day | null],
    sportDischargeDate: [null as Day | null],
  });
  /**
   * `careChoices` calls `inject`, so it has to run while the component is being constructed and
   * not inside the `stream` function.
   */
  private readonly care = careChoices();
  private readonly personChoices = personChoices();
  /**
   * `forkJoin` emits once all four parts are there, so a single failure fails the whole set.
   */
  protected readonly choices = rxResource({
    stream: () =>
      forkJoin({
        care: this.care,
        zones: this.api.getInjuryZones(),
        types: this.api.getInjuryTypes(),
        players: this.players(),
      }),
  });
  /**
   * `load` gives null for a new injury. For an edit the record that is read is spread over the
   * row: its fields win, and a name that it lacks stays as the list had it.
   */
  protected readonly injury = recordForm('injury', {
    load: () => this.row && this.api.getInjuryFromId(this.row.id).pipe(map((injury) => ({ ...this.row!, ...injury }))),
    needs: this.choices,
    form: withSignals(this.form, this.terms),
    values: valuesOf,
    labels: { description: 'global.common.description' },
  });

  /**
   * Without a staff role `careChoices` offers nobody, yet the stored manager still appears here,
   * so the select can show the present value.
   */
  protected readonly people = computed(() =>
    withManager(this.choices.value()?.care.people ?? [], this.injury.stored()),
  );

  /**
   * The ticks are not form controls, so the form has to be marked as dirty by hand.
   */
  protected tick(ticked: WritableSignal<Id[]>, term: Id, isTicked: boolean): void {
    ticked.update((ids) => (isTicked ? [...ids, term] : ids.filter((id) => id !== term)));
    this.form.markAsDirty();
  }

  /**
   * `present` is null for a new injury, which selects creation over editing. Only a creation gets
   * `creationErrors`, as a lost response leaves open whether the record exists.
   */
  protected onConfirmForm(): Promise<void> {
    return this.injury.submit(
      (values, present) => {
        const draft = this.draft(values, present);
        return present ? this.api.editInjury(present.id, draft) : this.api.createInjury(draft);
      },
      (data) => this.dialogRef.close({ success: true, data }),
      this.row ? undefined : creationErrors(this.injector),
    );
  }

  /**
   * An existing injury offers just its own person. A new one waits for `selectedUsers`, so a
   * rejected promise makes `choices` fail.
   */
  private async players() {
    const { data } = this;
    return 'id' in data
      ? [{ id: data.userId, name: data.user_firstName }]
      : this.personChoices(await data.selectedUsers);
  }

  /**
   * Needs loaded `choices`, as the assertion on their value shows. With zones listed as 3, 1, 2
   * and ticks made in the order 2, 3, the platform gets 3, 2. A ticked id that is no longer listed
   * is dropped.
   */
  private draft({ bodyPart, type, ...fields }: InjuryValues, present: InjuryRecord | null): InjuryDraft {
    const { zones, types } = this.choices.value()!;
    // The platform gets the ticked zones and types in the order in which it lists them.
    const listed = (terms: { id: Id }[], ticked: Id[]) => terms.map(({ id }) => id).filter((id) => ticked.includes(id));
    // Compares with the stored instant, so an untouched day keeps its original time. A day changed
    // to 2024-05-03 is sent as 2024-05-03T00:00:00.000Z, and a cleared one as null. The injury
    // date may be asserted as present because its control is required.
    const date = (name: keyof typeof fields & `${string}Date`) => sentDate(fields[name], present?.[name]);
    return {
      ...fields,
      bodyPart: listed(zones, bodyPart),
      type: listed(types, type),
      injuryDate: date('injuryDate')!,
      estimatedDischargeDate: date('estimatedDischargeDate'),
      medicalDischargeDate: date('medicalDischargeDate'),
      sportDischargeDate: date('sportDischargeDate'),
    };
  }
}
