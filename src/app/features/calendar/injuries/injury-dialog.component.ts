import { SelectionModel } from '@angular/cdk/collections';
import { Component, computed, inject, Injector } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { NonNullableFormBuilder, Validators } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, forkJoin, map } from 'rxjs';
import { ApiInjuriesService } from '@communications/api-injuries.service';
import type { InjuryDraft } from '@communications/api-injuries.service';
import { dayOf } from '@core/days/dates';
import { personChoices } from '@core/person-choices';
import type { Day, Html, Id, InjuryRecord } from '@core/records';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { mayReplaceTexts } from '@shared/forms/changes';
import { DayFieldComponent } from '@shared/forms/day-field/day-field.component';
import { editedRecord } from '@shared/forms/edited-record';
import { FilteredMatSelectComponent } from '@shared/forms/filtered-mat-select/filtered-mat-select.component';
import { FormFields } from '@shared/forms/form-fields';
import { notBlank } from '@shared/forms/not-blank';
import { SelectFieldComponent } from '@shared/forms/select-field.component';
import { submission } from '@shared/forms/submission';
import { RichTextComponent } from '@shared/text/rich-text/rich-text.component';
import { careChoices, withManager } from './care-choices';
import { causes, choicesOf, creationErrors, draftOf, sentDate, severities, storedDay } from './injury-rules';
import type { InjuryDialogData } from './open-dialogs';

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
    TranslatePipe,
  ],
  templateUrl: './injury-dialog.component.html',
  styleUrl: './injury-dialog.component.scss',
})
export class InjuriesCreateDialogComponent {
  private readonly api = inject(ApiInjuriesService);
  private readonly dialogRef = inject(MatDialogRef);
  private readonly injector = inject(Injector);
  private readonly data = inject<InjuryDialogData>(MAT_DIALOG_DATA);

  /** The injury as its list shows it. Its names may be missing from the record that is read. */
  protected readonly row = 'id' in this.data ? this.data : null;
  protected readonly severities = severities;
  protected readonly causes = causes;
  protected readonly instants = choicesOf('game', 'training', 'friendly', 'other');
  protected readonly dischargeDates = ['estimatedDischargeDate', 'medicalDischargeDate', 'sportDischargeDate'];
  protected readonly termGroups = [
    { name: 'zones', heading: 'module.injuries.injury-zone', ticked: new SelectionModel<Id>(true) },
    { name: 'types', heading: 'module.injuries.injury-type', ticked: new SelectionModel<Id>(true) },
  ] as const;

  protected readonly form = inject(NonNullableFormBuilder).group({
    title: ['', notBlank],
    description: [null as Html | null],
    userId: [{ value: this.data.userId ?? '', disabled: !!this.data.userId }, Validators.required],
    medicalManagerId: [null as Id | null],
    severity: [null as InjuryRecord['severity']],
    injuryAs: [null as InjuryRecord['injuryAs']],
    instant: [null as InjuryRecord['instant']],
    healthcareId: [null as Id | null],
    injuryDate: [dayOf(new Date()) as Day | null, Validators.required],
    estimatedDischargeDate: [null as Day | null],
    medicalDischargeDate: [null as Day | null],
    sportDischargeDate: [null as Day | null],
  });
  private readonly care = careChoices();
  private readonly personChoices = personChoices();
  protected readonly choices = rxResource({
    stream: () =>
      forkJoin({
        care: this.care,
        zones: this.api.getInjuryZones(),
        types: this.api.getInjuryTypes(),
        players: this.players(),
      }),
  });
  protected readonly injury = editedRecord('injury', {
    load: () => this.row && this.api.getInjuryFromId(this.row.id).pipe(map((injury) => ({ ...this.row!, ...injury }))),
    needs: this.choices,
    fill: (injury) => {
      const { injuryDate, estimatedDischargeDate, medicalDischargeDate, sportDischargeDate } = injury;
      this.form.patchValue({
        ...injury,
        injuryDate: storedDay(injuryDate),
        estimatedDischargeDate: storedDay(estimatedDischargeDate),
        medicalDischargeDate: storedDay(medicalDischargeDate),
        sportDischargeDate: storedDay(sportDischargeDate),
      });
      const { bodyPart, type } = draftOf(injury);
      this.termGroups[0].ticked.setSelection(...bodyPart);
      this.termGroups[1].ticked.setSelection(...type);
    },
    body: () => this.body(),
  });
  protected readonly sending = submission(this.form);

  protected readonly people = computed(() =>
    withManager(this.choices.value()?.care.people ?? [], this.injury.stored()),
  );

  protected async onConfirmForm(): Promise<void> {
    await this.sending.run(
      async () => {
        const data = this.row
          ? await this.edit(this.row.id)
          : await firstValueFrom(this.api.createInjury(this.inOrder(this.body())));
        if (data) this.dialogRef.close({ success: true, data });
        return !!data;
      },
      this.row ? undefined : creationErrors,
    );
  }

  /** The platform replaces the injury whole. */
  private async edit(id: Id): Promise<InjuryRecord | null> {
    const present = draftOf(await this.injury.present());
    if (!(await mayReplaceTexts(this.injector, ['description'], this.injury.texts(present)))) return null;
    return firstValueFrom(this.api.editInjury(id, this.inOrder(this.injury.onTopOf(present))));
  }

  private async players() {
    const { data } = this;
    return 'id' in data
      ? [{ id: data.userId, name: data.user_firstName }]
      : this.personChoices(await data.selectedUsers);
  }

  /** Names each field, because the searchable selects add controls of their own to the form. */
  private body(): InjuryDraft {
    const values = this.form.getRawValue();
    const { userId, medicalManagerId, title, description, injuryAs, severity, instant, healthcareId } = values;
    const date = (name: keyof typeof values & `${string}Date`) => sentDate(values[name], this.injury.stored()?.[name]);
    const [bodyPart, type] = this.termGroups.map(({ ticked }) => [...ticked.selected].sort());
    return {
      ...{ userId, medicalManagerId, title, description, injuryAs, severity, instant, healthcareId, bodyPart, type },
      injuryDate: date('injuryDate')!,
      estimatedDischargeDate: date('estimatedDischargeDate'),
      medicalDischargeDate: date('medicalDischargeDate'),
      sportDischargeDate: date('sportDischargeDate'),
    };
  }

  /** The platform gets the ticked zones and types in the order in which it lists them. */
  private inOrder({ bodyPart, type, ...draft }: InjuryDraft): InjuryDraft {
    const { zones, types } = this.choices.value()!;
    const listed = (terms: { id: Id }[], ticked: Id[]) => terms.map(({ id }) => id).filter((id) => ticked.includes(id));
    return { ...draft, bodyPart: listed(zones, bodyPart), type: listed(types, type) };
  }
}
