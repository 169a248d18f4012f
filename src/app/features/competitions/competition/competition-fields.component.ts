/*
 * Builds the form controls of a competition and draws the fields for them. The dialogs for adding
 * and editing put the controls in a group of their own and pass them back to the component, so
 * values, enabling and saving stay with the dialog.
 */
import { Component, input } from '@angular/core';
import type { Resource } from '@angular/core';
import { FormControl, Validators } from '@angular/forms';
import { MatOption, MatSelect } from '@angular/material/select';
import type { CompetitionRecord, ScoringRuleRecord } from '@core/records';
import { SpinnerComponent } from '@shared/feedback/spinner.component';
import { requiredText } from '@shared/forms/controls';
import { FormFields } from '@shared/forms/form-fields';
import { redrawWith } from '@shared/forms/redraw-with';
import { SelectFieldComponent } from '@shared/forms/select-field.component';

/** Returns the controls that creating and editing a competition share. */
export function competitionControls() {
  // A function, because each age needs its own control. One or two digits pass, such as 7 or 18,
  // and 100 does not. The pattern accepts null, so an age may stay empty.
  const age = () => new FormControl<number | null>(null, Validators.pattern(/^\d{1,2}$/));
  return {
    name: requiredText(),
    gender: requiredText<Required<CompetitionRecord>['gender']>(),
    minAge: age(),
    maxAge: age(),
    ruleId: requiredText(),
  };
}

/** The fields of those controls, as cells of the host's form grid. Projected fields follow the name. */
@Component({
  selector: 'app-competition-fields',
  imports: [FormFields, MatOption, MatSelect, SelectFieldComponent, SpinnerComponent],
  templateUrl: './competition-fields.component.html',
  styles: `
    :host {
      display: contents;
    }

    /* Without a projected field beside it, the gender takes the row, so that the two ages stay together. */
    .wide,
    .wide + .gender {
      grid-column: 1 / -1;
    }
  `,
})
export class CompetitionFieldsComponent {
  readonly controls = input.required<ReturnType<typeof competitionControls>>();
  readonly rules = input.required<Resource<ScoringRuleRecord[] | undefined>>();
  /** Another rule would change the standings of games already played. */
  readonly hasGames = input(false);

  /**
   * Each id is also the end of its translation key, so "male" is labelled by "global.common.male".
   */
  protected readonly genders = ['male', 'female', 'mixed'].map((id) => ({ id, name: `global.common.${id}` }));
  /**
   * The const assertion keeps the names as literal types, so they can serve as keys of the
   * controls.
   */
  protected readonly ages = [
    { name: 'minAge', label: 'global.common.minimum_age' },
    { name: 'maxAge', label: 'global.common.maximum_age' },
  ] as const;

  constructor() {
    redrawWith(() => this.controls().name);
  }
}
