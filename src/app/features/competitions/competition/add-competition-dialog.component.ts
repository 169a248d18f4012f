/*
 * Collects the data of a new competition, sends it and closes the dialog with the saved record.
 * The organizer is either given by the opener or chosen from a list, and its id decides which
 * rules are loaded. The enabling of the organizer, season and rule controls depends on the state
 * of their lists.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { FormGroup } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { MatOption, MatSelect } from '@angular/material/select';
import { tap } from 'rxjs';
import { ApiCompetitionsService } from '@communications/api-competitions.service';
import { ApiOrganizationsService } from '@communications/api-organizations.service';
import { ApiSeasonsService } from '@communications/api-seasons.service';
import { outcomeAt } from '@core/requests/api-error';
import type { CompetitionRecord, Id } from '@core/records';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { SpinnerComponent } from '@shared/feedback/spinner.component';
import { enableWhile, requiredEvenIfLocked, requiredText } from '@shared/forms/controls';
import { FormFields } from '@shared/forms/form-fields';
import { submission } from '@shared/forms/submission';
import { competitionLink } from '../competition-links';
import type { AddCompetitionData } from '../open-dialogs';
import { competitionControls, CompetitionFieldsComponent } from './competition-fields.component';

/** Creates a competition and closes with its record. */
@Component({
  selector: 'app-add-competition-dialog',
  imports: [
    AlertsComponent,
    CompetitionFieldsComponent,
    DialogFrameComponent,
    FormFields,
    LoadStateComponent,
    MatOption,
    MatSelect,
    SpinnerComponent,
  ],
  templateUrl: './add-competition-dialog.component.html',
})
export class AddCompetitionDialogComponent {
  private readonly apiCompetitionsService = inject(ApiCompetitionsService);
  private readonly apiOrganizationsService = inject(ApiOrganizationsService);
  private readonly apiSeasonsService = inject(ApiSeasonsService);
  private readonly dialogRef = inject<MatDialogRef<unknown, CompetitionRecord>>(MatDialogRef);
  /**
   * Undefined when the opener gave no data or no organizer, and then the user has to choose one.
   */
  protected readonly fixedOrganizer = inject<AddCompetitionData>(MAT_DIALOG_DATA)?.organizationId;

  /**
   * Angular leaves disabled controls out of validation, so their own validators do not count while
   * a list is loading. That is why these three are also named in a rule of the group.
   */
  protected readonly form = new FormGroup(
    { organizationId: requiredText(this.fixedOrganizer), seasonId: requiredText(), ...competitionControls() },
    requiredEvenIfLocked('organizationId', 'seasonId', 'ruleId'),
  );
  protected readonly sending = submission(this.form);

  /**
   * Repeats the organizer control as a signal, because a resource follows signals and not form
   * controls. While it is undefined the rules are not requested. A fixed organizer has its rules
   * loaded at once.
   */
  private readonly organizationId = signal(this.fixedOrganizer);
  protected readonly seasons = rxResource({ stream: () => this.apiSeasonsService.getSeasons() });
  protected readonly organizers = rxResource({
    // Undefined params keep a resource idle, so with a fixed organizer the list is never
    // requested. It then has no value, which also keeps the control from being enabled below.
    params: () => (this.fixedOrganizer ? undefined : true),
    stream: () => this.apiOrganizationsService.getClubOrganizations(),
  });
  protected readonly rules = rxResource({
    params: this.organizationId,
    stream: ({ params: id }) => this.apiOrganizationsService.getOrganizationRules(id),
  });
  protected readonly lists = [this.seasons, this.organizers, this.rules];
  /**
   * An idle resource has no error, so a fixed organizer or one not yet chosen does not count as a
   * failure.
   */
  protected readonly hasFailed = computed(() => this.lists.some((list) => list.error()));

  constructor() {
    const { organizationId, seasonId, ruleId } = this.form.controls;
    enableWhile(organizationId, () => this.organizers.hasValue() && this.organizers.value().length > 0);
    enableWhile(seasonId, () => this.seasons.hasValue());
    enableWhile(ruleId, () => this.rules.hasValue() && this.rules.value().length > 0);
  }

  protected onOrganizationChange(id: Id): void {
    this.organizationId.set(id);
    // A rule belongs to one organizer.
    this.form.controls.ruleId.reset();
  }

  protected async save(): Promise<void> {
    // The raw value includes disabled controls, so a fixed organizer is sent although its control
    // is not enabled.
    const competition = this.form.getRawValue();
    // The dialog closes inside tap, which runs only when a saved record arrives. After an error it
    // stays open with what was entered.
    await this.sending.run(
      () => this.apiCompetitionsService.addCompetition(competition).pipe(tap((saved) => this.dialogRef.close(saved))),
      { unanswered: outcomeAt(competitionLink(competition.organizationId)) },
    );
  }
}
