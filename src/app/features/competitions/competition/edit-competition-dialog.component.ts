/*
 * Loads a competition into the shared form, sends the changed values back and closes without a
 * result. The organizer's id comes from the loaded record, so the rules can only be requested
 * after it, while the number of games is requested on its own. The rule can be changed only when
 * both are known and there are no games.
 */
import { Component, computed, inject } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { FormGroup } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { ApiCompetitionsService } from '@communications/api-competitions.service';
import { ApiOrganizationsService } from '@communications/api-organizations.service';
import type { Id } from '@core/records';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { enableWhile } from '@shared/forms/controls';
import { FormFields } from '@shared/forms/form-fields';
import { recordForm } from '@shared/forms/record-form';
import { competitionControls, CompetitionFieldsComponent } from './competition-fields.component';

/**
 * The form waits for the competition alone. If the rules or the number of games cannot be loaded,
 * that state is shown below the fields, and the form stays in place.
 */
@Component({
  selector: 'app-edit-competition-dialog',
  imports: [CompetitionFieldsComponent, DialogFrameComponent, FormFields, LoadStateComponent],
  template: `
    <app-dialog-frame
      icon="fas fa-trophy"
      verb="global.button.save_changes"
      [heading]="'module.competition.edit_general_information' | translate"
      [record]="competition"
    >
      @if (competition.isReady()) {
        <form class="form-grid" [formGroup]="form" (ngSubmit)="save()">
          <app-competition-fields [controls]="form.controls" [rules]="rules" [hasGames]="hasGames()" />
          @if (rules.error() || games.error()) {
            <app-load-state class="wide" size="small" [of]="[rules, games]" />
          }
        </form>
      }
    </app-dialog-frame>
  `,
})
export class EditCompetitionDialogComponent {
  private readonly apiCompetitionsService = inject(ApiCompetitionsService);
  private readonly apiOrganizationsService = inject(ApiOrganizationsService);
  private readonly dialogRef = inject<MatDialogRef<unknown, void>>(MatDialogRef);
  private readonly id = inject<{ id: Id }>(MAT_DIALOG_DATA).id;

  protected readonly form = new FormGroup(competitionControls());
  protected readonly competition = recordForm('competition', {
    load: () => this.apiCompetitionsService.getCompetition(this.id),
    form: this.form,
    // Turns a stored record into form values. A missing age becomes null, the empty value of its
    // control. The cast on the gender only satisfies the type, as the value is an empty string and
    // leaves the gender unchosen.
    values: ({ name, gender, minAge, maxAge, ruleId }) => ({
      ...{ name, ruleId, minAge: minAge ?? null, maxAge: maxAge ?? null },
      // Old records may lack it.
      gender: gender ?? ('' as 'mixed'),
    }),
  });
  protected readonly rules = rxResource({
    // Undefined until the record is stored, which keeps the request for the rules waiting.
    params: () => this.competition.stored()?.organizationId,
    stream: ({ params }) => this.apiOrganizationsService.getOrganizationRules(params),
  });
  protected readonly games = rxResource({
    stream: () => this.apiCompetitionsService.getCompetitionGamesCount(this.id),
  });

  /**
   * Also false while the number is loading or after that request failed, so false alone does not
   * mean that there are no games.
   */
  protected readonly hasGames = computed(() => this.games.hasValue() && this.games.value().count !== 0);

  constructor() {
    const { ruleId } = this.form.controls;
    // For that reason the number itself has to be there too. With 3 games, or with a failed
    // request, the rule stays locked.
    enableWhile(ruleId, () => this.rules.hasValue() && this.games.hasValue() && !this.hasGames());
  }

  /** The platform clears an age that is left out. */
  protected save(): Promise<void> {
    // The number of games was read when the dialog opened and may have grown since. The platform
    // can still refuse the change of rule with a 409, which gets its own message.
    return this.competition.submit(
      (values) => this.apiCompetitionsService.editCompetition(this.id, values),
      () => this.dialogRef.close(),
      { 409: 'module.competition.rule_has_games' },
    );
  }
}
