/*
 * Loads one team of a competition into a form and sends the changed names back. `entry` finds the
 * team among the competition's entries, `namesOf` turns it into form values, and `save` calls
 * `namesOf` again to tell whether the shown name was changed. What is shown, which fields are
 * enabled and what is sent all depend on whether the viewer is a super administrator.
 */
import { Component, inject } from '@angular/core';
import { FormControl, FormGroup } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { map } from 'rxjs';
import { ApiCompetitionsService } from '@communications/api-competitions.service';
import { ApiTeamsService } from '@communications/api-teams.service';
import type { TeamRecord } from '@core/records';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { requiredText } from '@shared/forms/controls';
import { FormFields } from '@shared/forms/form-fields';
import { recordForm } from '@shared/forms/record-form';
import type { EditTeamData } from '../open-dialogs';
import { injectViewer } from '../organizer-rights';

/** Edits the name under which a team shows. A super administrator edits all three of its names. */
@Component({
  selector: 'app-competition-edit-team',
  imports: [DialogFrameComponent, FormFields],
  template: `
    <app-dialog-frame
      verb="global.button.save_changes"
      [heading]="'module.competition.edit_team' | translate"
      [record]="entry"
    >
      @if (entry.isReady()) {
        <p>{{ 'module.competition.renamed_everywhere' | translate }}</p>
        <form class="form-stack" [formGroup]="form" (ngSubmit)="save()">
          <app-text-field label="global.common.name" [control]="form.controls.name" />
          @if (viewer.isSuper) {
            <app-text-field label="module.competition.editable_name" [control]="form.controls.editableName" />
            <app-text-field label="module.competition.feb_name" [control]="form.controls.febName" />
          }
        </form>
      }
    </app-dialog-frame>
  `,
})
export class CompetitionEditTeamComponent {
  private readonly apiCompetitionsService = inject(ApiCompetitionsService);
  private readonly apiTeamsService = inject(ApiTeamsService);
  private readonly dialogRef = inject<MatDialogRef<unknown, void>>(MatDialogRef);
  private readonly data = inject<EditTeamData>(MAT_DIALOG_DATA);
  protected readonly viewer = injectViewer();

  protected readonly form = new FormGroup({
    name: requiredText(),
    editableName: requiredText(),
    febName: new FormControl<string | null>(null),
  });
  protected readonly entry = recordForm('team', {
    load: () => {
      const { competitionId, teamId } = this.data;
      return this.apiCompetitionsService
        .getCompetitionsAssociateTeams(competitionId)
        .pipe(map((entries) => entries.find((entry) => entry.teamId === teamId)));
    },
    form: this.form,
    values: ({ team }) => this.namesOf(team!),
  });

  constructor() {
    // Angular leaves disabled controls out of a group's validity, so the two fields that this
    // viewer can't see, one of which may be filled with an empty text, can't make the form
    // invalid.
    if (this.viewer.isSuper) return;
    this.form.controls.editableName.disable();
    this.form.controls.febName.disable();
  }

  protected save(): Promise<void> {
    return this.entry.submit(
      ({ name: typed, editableName, febName }, present) => {
        const team = present!.team!;
        // The name shown may be another one than the stored name, which must not take its place unasked.
        const name = typed === this.namesOf(team).name ? team.name : typed;
        // For other viewers this is `false`, and spreading `false` adds nothing, so the body then
        // holds `name` as the team's single name.
        const others = this.viewer.isSuper && { editableName, febName: febName ?? undefined };
        // `??` passes over null and undefined but not `false`: a team with `false` whose
        // `teamClub` has `true` is sent as `false`.
        const visibility = team.visibility ?? team.teamClub?.visibility ?? false;
        const body = { team: { name, ...others }, teamClub: { visibility } };
        return this.apiTeamsService.editTeam(this.viewer.clubId, body, this.data.teamId);
      },
      () => this.dialogRef.close(),
    );
  }

  /**
   * `||` also passes over an empty text. With the name "Norte", an empty `editableName` and the
   * `febName` "Norte Sub-12", the team's own club sees "Norte" and another club sees "Norte
   * Sub-12". If that other club saves without typing, `save` still sends "Norte".
   */
  private namesOf({ name, editableName, febName, teamClub }: TeamRecord) {
    const shownName = (teamClub?.clubId === this.viewer.clubId ? editableName : febName) || name;
    return {
      name: this.viewer.isSuper ? name : shownName,
      editableName: editableName ?? '',
      febName: febName ?? null,
    };
  }
}
