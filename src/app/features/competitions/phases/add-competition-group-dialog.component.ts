/*
 * Collects a number of titles and creates a phase or a group from each. `entries` says which title
 * boxes exist, and `titles` holds a control named after each number, so `addEntry` and
 * `removeEntry` must change both together. The choice between phase and group decides which other
 * fields are enabled and which request is made. The dialog closes only after the request has
 * succeeded.
 */
import { afterNextRender, Component, inject, Injector, signal, viewChildren } from '@angular/core';
import type { ElementRef } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormGroup, FormRecord } from '@angular/forms';
import type { FormControl } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { from, switchMap } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiCompetitionsService } from '@communications/api-competitions.service';
import { outcomeAt } from '@core/requests/api-error';
import type { CompetitionPhaseRecord } from '@core/records';
import { OrganizationsService } from '@core/services/organizations.service';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { enableWhile, requiredText } from '@shared/forms/controls';
import { beforeSave } from '@core/requests/before-save';
import { FormFields } from '@shared/forms/form-fields';
import { FormValidators } from '@shared/forms/form-validators/form-validators';
import { SelectFieldComponent } from '@shared/forms/select-field.component';
import { submission } from '@shared/forms/submission';
import { IconButtonComponent } from '@shared/icon-button.component';
import { competitionLink } from '../competition-links';
import type { AddGroupData } from '../open-dialogs';
import { newPhases } from './phase-order';
import { phaseTypes } from './phase-types';

type Kind = 'phase' | 'group';

/**
 * A function, because each title needs a control of its own.
 */
const titleControl = () => requiredText('', FormValidators.duplicate('title'));

/** Creates several phases, or several groups of one phase. */
@Component({
  selector: 'app-add-competition-group-dialog',
  imports: [DialogFrameComponent, FormFields, IconButtonComponent, MatButton, SelectFieldComponent],
  templateUrl: './add-competition-group-dialog.component.html',
  styles: `
    .another {
      justify-self: start;
    }

    app-icon-button {
      margin-right: var(--space-2);
    }
  `,
})
export class AddCompetitionGroupDialogComponent {
  private readonly apiCompetitionsService = inject(ApiCompetitionsService);
  private readonly dialogRef = inject<MatDialogRef<unknown, void>>(MatDialogRef);
  private readonly injector = inject(Injector);
  protected readonly data = inject<AddGroupData>(MAT_DIALOG_DATA);
  /**
   * Reads `this.data`, so it must stay below that field: initializers run from top to bottom.
   */
  private readonly page = competitionLink(inject(OrganizationsService).getOrganizationId(), this.data.competitionId);

  protected readonly phaseTypes = phaseTypes;
  /**
   * Groups need a phase to belong to, so that kind cannot be picked while the competition has
   * none.
   */
  protected readonly kinds = [
    { id: 'phase', name: 'global.common.phase' },
    { id: 'group', name: 'global.common.group', disabled: !this.data.phases.length },
  ];
  /**
   * The enabling rules in the constructor read this signal, while `request` reads the form's
   * `type`. The two must hold the same kind.
   */
  protected readonly kind = signal<Kind>('phase');
  /** The numbers of the title controls. Removing an entry leaves a gap. */
  protected readonly entries = signal([0]);
  /**
   * The key `title0` belongs to the 0 that `entries` starts with.
   */
  protected readonly titles = new FormRecord<FormControl<string>>({ title0: titleControl() });
  protected readonly form = new FormGroup({
    type: requiredText<Kind>('phase'),
    phase: requiredText(),
    phaseType: requiredText<Required<CompetitionPhaseRecord>['type']>(),
    titles: this.titles,
  });
  protected readonly sending = submission(this.form);
  private readonly titleInputs = viewChildren<ElementRef<HTMLElement>>('title');

  constructor() {
    // Only the field of the current kind is enabled. Angular leaves disabled controls out of
    // validation, so an empty `phase` does not stop new phases from being created.
    enableWhile(this.form.controls.phase, () => this.kind() === 'group');
    enableWhile(this.form.controls.phaseType, () => this.kind() === 'phase');
    // Adding or removing a title control fires this as well, so a title whose twin was removed is
    // checked again.
    this.titles.valueChanges.pipe(takeUntilDestroyed()).subscribe(() => this.recheckDuplicates());
  }

  protected addEntry(): void {
    // One above the highest number left, so a gap is not filled: with 0 and 2 the next is 3, and
    // the key cannot clash with an existing control. There must be at least one entry, as
    // `Math.max` of nothing is -Infinity.
    const entry = Math.max(...this.entries()) + 1;
    this.titles.addControl(`title${entry}`, titleControl());
    this.entries.update((entries) => [...entries, entry]);
    // The new input exists only after the next render. The injector is passed because a click
    // handler runs outside an injection context.
    afterNextRender(() => this.titleInputs().at(-1)?.nativeElement.focus(), { injector: this.injector });
  }

  protected removeEntry(entry: number): void {
    this.entries.update((entries) => entries.filter((other) => other !== entry));
    this.titles.removeControl(`title${entry}`);
  }

  protected async save(): Promise<void> {
    const unanswered = outcomeAt(this.page);
    // If the request fails the dialog stays open with the titles as typed.
    if (await this.sending.run(() => this.request(), { unanswered })) this.dialogRef.close();
  }

  private request(): Observable<unknown> {
    const { competitionId } = this.data;
    // The raw value includes the disabled fields, so `phase` may be '' when phases are created;
    // that branch does not use it.
    const { type, phase, phaseType } = this.form.getRawValue();
    // The keys keep the order in which the controls were added, so the titles go out in that
    // order. With titles 0 and 2 holding "A" and "C", this is "A", "C".
    const titles = Object.values(this.titles.getRawValue());
    const api = this.apiCompetitionsService;
    if (type === 'group') {
      const groups = titles.map((title) => ({ title }));
      return api.createCompetitionPhaseGroups(phase, groups, competitionId);
    }
    // Somebody may have added phases since the page was loaded.
    return from(beforeSave(api.getCompetitionPhases(competitionId))).pipe(
      switchMap((present) => api.addCompetitionPhase(newPhases(titles, phaseType, present), competitionId)),
    );
  }

  /** An entry stops being a duplicate when its twin is changed or removed. */
  private recheckDuplicates(): void {
    for (const title of Object.values(this.titles.controls)) {
      // `emitEvent: false` is essential: otherwise the check would fire `valueChanges` of
      // `titles`, which calls this method again, without end for two titles that are still equal.
      if (title.hasError('duplicate')) title.updateValueAndValidity({ emitEvent: false });
    }
  }
}
