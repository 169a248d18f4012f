import { SelectionModel } from '@angular/cdk/collections';
import { Component, inject } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { NonNullableFormBuilder, Validators } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, forkJoin } from 'rxjs';
import { ApiInjuriesService } from '@communications/api-injuries.service';
import type { InjuryDraft, InjuryTerm } from '@communications/api-injuries.service';
import { dayOf } from '@core/dates';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { DayFieldComponent } from '@shared/forms/day-field/day-field.component';
import { FilteredMatSelectComponent } from '@shared/forms/filtered-mat-select/filtered-mat-select.component';
import { FormFields } from '@shared/forms/form-fields';
import { notBlank } from '@shared/forms/not-blank';
import { SelectFieldComponent } from '@shared/forms/select-field.component';
import { submission } from '@shared/forms/submission';
import { RichTextComponent } from '@shared/text/rich-text/rich-text.component';
import { careChoices, personChoice } from './care-choices';
import { causes, choicesOf, creationErrors, sentDate, severities, storedDay } from './injury-rules';
import type { InjuryDialogData } from './open-dialogs';

const selectionOf = (terms?: InjuryTerm[]) =>
  new SelectionModel(
    true,
    terms?.map(({ id }) => id),
  );

@Component({
  selector: 'app-injuries-create-dialog',
  imports: [
    DayFieldComponent,
    DialogFrameComponent,
    FilteredMatSelectComponent,
    FormFields,
    LoadStateComponent,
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
  private readonly data = inject<InjuryDialogData>(MAT_DIALOG_DATA);

  protected readonly injury = 'id' in this.data ? this.data : undefined;
  protected readonly severities = severities;
  protected readonly causes = causes;
  protected readonly instants = choicesOf('game', 'training', 'friendly', 'other');
  protected readonly dischargeDates = ['estimatedDischargeDate', 'medicalDischargeDate', 'sportDischargeDate'];
  protected readonly termGroups = [
    { name: 'zones', heading: 'module.injuries.injury-zone', ticked: selectionOf(this.injury?.injuryBodypart) },
    { name: 'types', heading: 'module.injuries.injury-type', ticked: selectionOf(this.injury?.injuryType) },
  ] as const;

  protected readonly form = inject(NonNullableFormBuilder).group({
    title: [this.injury?.title ?? '', notBlank],
    description: [this.injury?.description ?? null],
    userId: [{ value: this.data.userId ?? '', disabled: !!this.data.userId }, Validators.required],
    medicalManagerId: [this.injury?.medicalManagerId ?? null],
    severity: [this.injury?.severity ?? null],
    injuryAs: [this.injury?.injuryAs ?? null],
    instant: [this.injury?.instant ?? null],
    healthcareId: [this.injury?.healthcareId ?? null],
    injuryDate: [storedDay(this.injury?.injuryDate) ?? dayOf(new Date()), Validators.required],
    estimatedDischargeDate: [storedDay(this.injury?.estimatedDischargeDate)],
    medicalDischargeDate: [storedDay(this.injury?.medicalDischargeDate)],
    sportDischargeDate: [storedDay(this.injury?.sportDischargeDate)],
  });
  protected readonly sending = submission(this.form);

  private readonly care = careChoices(this.injury);
  protected readonly choices = rxResource({
    stream: () =>
      forkJoin({
        care: this.care,
        zones: this.api.getInjuryZones(),
        types: this.api.getInjuryTypes(),
        players: this.players(),
      }),
  });

  protected async onConfirmForm(): Promise<void> {
    await this.sending.run(
      async () => {
        const request = this.injury
          ? this.api.editInjury(this.injury.id, this.body())
          : this.api.createInjury(this.body());
        this.dialogRef.close({ success: true, data: await firstValueFrom(request) });
      },
      this.injury ? undefined : creationErrors,
    );
  }

  private async players() {
    const { data } = this;
    return 'id' in data
      ? [{ id: data.userId, name: data.user_firstName }]
      : (await data.selectedUsers).map(personChoice);
  }

  /** Names each field, because the searchable selects add controls of their own to the form. */
  private body(): InjuryDraft {
    const values = this.form.getRawValue();
    const { userId, medicalManagerId, title, description, injuryAs, severity, instant, healthcareId } = values;
    const date = (name: keyof typeof values & `${string}Date`) => sentDate(values[name], this.injury?.[name]);
    const [bodyPart, type] = this.termGroups.map(({ name, ticked }) =>
      this.choices
        .value()!
        [name].map(({ id }) => id)
        .filter((id) => ticked.isSelected(id)),
    );
    return {
      ...{ userId, medicalManagerId, title, description, injuryAs, severity, instant, healthcareId, bodyPart, type },
      injuryDate: date('injuryDate')!,
      estimatedDischargeDate: date('estimatedDischargeDate'),
      medicalDischargeDate: date('medicalDischargeDate'),
      sportDischargeDate: date('sportDischargeDate'),
    };
  }
}
