/*
 * Turns each tick or season pick for one organizer into a complete new `OrganizerChoice` and emits
 * it. The choice is not kept here, so the parent has to pass the changed one back through `choice`
 * before it shows. Only the open state belongs to the panel.
 */
import { Component, computed, input, output, signal } from '@angular/core';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatOption, MatSelect } from '@angular/material/select';
import type { Id } from '@core/records';
import { FormFields } from '@shared/forms/form-fields';
import { changeActive, changeActiveSeason, changeCompetition, isMixed } from './standings-choices';
import type { OrganizerChoice } from './standings-choices';

/** The panel of one organizer. Its master box stands beside the button that opens it, so each can be reached alone. */
@Component({
  selector: 'app-organizer-standings',
  imports: [FormFields, MatCheckbox, MatOption, MatSelect],
  templateUrl: './organizer-standings.component.html',
  styleUrl: './organizer-standings.component.scss',
})
export class OrganizerStandingsComponent {
  readonly choice = input.required<OrganizerChoice>();
  /** The panel cannot be opened or closed. */
  readonly locked = input(false);
  readonly changed = output<OrganizerChoice>();

  protected readonly isOpen = signal(false);
  /**
   * The assertion relies on `choice.season` being the id of one of the listed seasons.
   */
  protected readonly season = computed(() => this.choice().seasons.find(({ id }) => id === this.choice().season)!);
  protected readonly isMixed = isMixed;

  protected showSeason(season: Id): void {
    this.changed.emit({ ...this.choice(), season });
  }

  protected changeActive(isOn: boolean): void {
    // The bare name refers to the imported function, not to this method, so there is no recursion.
    // The same holds for the two methods below.
    this.changed.emit(changeActive(this.choice(), isOn));
  }

  protected changeActiveSeason(isOn: boolean): void {
    this.changed.emit(changeActiveSeason(this.choice(), isOn));
  }

  protected changeCompetition(id: Id, isOn: boolean): void {
    this.changed.emit(changeCompetition(this.choice(), id, isOn));
  }
}
