/*
 * Draws one form field for each entry that `fieldsOf` lists for the kind, and binds it to the
 * control of the same key in the host's form. The component stores and sends nothing: values,
 * validation rules and saving belong to the host. The template tests a field's properties in a
 * fixed order. Height has both a unit and the type "number", for example, so the unit must be
 * tested first to give it the decimal input.
 */
import { Component, computed, input } from '@angular/core';
import { MatOption, MatSelect } from '@angular/material/select';
import type { TeamMemberRecord } from '@core/records';
import { wearerOf } from '@features/teams/shared/shirt-numbers';
import { FormFields } from '@shared/forms/form-fields';
import { redrawWith } from '@shared/forms/redraw-with';
import { TypedAmountDirective } from '@shared/forms/typed-amount/typed-amount.directive';
import type { MemberRole } from './sport-positions.service';
import { lateralities, sizes } from './sports-fields';
import type { Choice, FieldValue } from './sports-fields';
import { fieldsOf } from './sports-form';
import type { SportsForm } from './sports-form';

/** The fields of a player or a coach in one team. They take their places in the host's grid. */
@Component({
  selector: 'app-sports-fields',
  imports: [FormFields, MatOption, MatSelect, TypedAmountDirective],
  template: `
    @for (field of fields(); track field.key) {
      @let control = form().controls[field.key];
      <mat-form-field [class.wide]="field.type === 'text'">
        <mat-label>{{ field.title | translate }}</mat-label>
        @if (field.selector; as list) {
          <mat-select canSelectNullableOptions [formControl]="control" [compareWith]="isSameId">
            @for (choice of selectors()[list]; track choice.id) {
              <mat-option [value]="choice.id">{{ choice.title | translate }}</mat-option>
            }
          </mat-select>
        } @else if (field.type === 'text') {
          <textarea matInput rows="3" [formControl]="control"></textarea>
        } @else if (field.unit) {
          <input matInput appTypedAmount="global.validator.decimal" [formControl]="control" />
        } @else if (field.type === 'number') {
          <input matInput type="number" min="0" [formControl]="control" />
          @if (field.key === 'number' && wearerOf(control.value, teammates()); as name) {
            <mat-hint>{{ 'module.teams.number_taken' | translate: { name } }}</mat-hint>
          }
        } @else {
          <input matInput autocomplete="off" [formControl]="control" />
        }
        @if (field.unit) {
          <span matTextSuffix>{{ field.unit }}</span>
        }
        <mat-error>
          {{ (field.unit === 'cm' ? 'global.validator.whole_number' : 'global.validator.invalid') | translate }}
        </mat-error>
      </mat-form-field>
    }
  `,
  styles: `
    :host {
      display: contents;
    }
    .wide {
      grid-column: 1 / -1;
    }
  `,
})
export class SportsFieldsComponent {
  /**
   * Needs a control for each key of the kind. The form of `sportsForm` serves both kinds, because
   * a coach's two keys, `numberSeasons` and `position`, are also a player's.
   */
  readonly form = input.required<SportsForm>();
  readonly kind = input.required<MemberRole>();
  readonly positions = input.required<Choice[]>();
  /** The other players of the team. */
  readonly teammates = input<readonly TeamMemberRecord[]>([]);

  protected readonly fields = computed(() => fieldsOf(this.kind()));
  /**
   * The names are those that a field may have as its `selector`, by which the template looks up
   * the choices. A new kind of selector needs an entry here.
   */
  protected readonly selectors = computed(() => ({
    positions: this.positions(),
    laterality: lateralities,
    equipment: sizes,
  }));
  /**
   * A template reaches only members of its class, so the imported function needs this one.
   */
  protected readonly wearerOf = wearerOf;
  /**
   * An id may be stored as a number and offered as a text: 45 and "45" both become "45" and match.
   * An empty value matches the choice whose id is null, as both become "null".
   */
  protected readonly isSameId = (one: FieldValue, other: FieldValue) => String(one) === String(other);

  constructor() {
    // The signal itself is passed, not its value, because a required input cannot be read yet in
    // the constructor.
    redrawWith(this.form);
  }
}
