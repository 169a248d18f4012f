/*
 * Draws one NewPerson in one of two shapes and writes straight back to it. While its state is
 * creating or editing, the form shows, and submitting calls save(), which closes the form only if
 * it is valid. Otherwise the name stands in a line, where the pen sets the state back to editing;
 * a person in the created state gets no pen.
 */
import { Component, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import type { Day } from '@core/records';
import { FormFields } from '@shared/forms/form-fields';
import { IconButtonComponent } from '@shared/icon-button.component';
import { PersonFieldsComponent } from '../../form/person-fields.component';
import type { NewPerson } from './new-person';

/** A new person of an in-situ sign-up: their form while it is open, and a line with their name once it is saved. */
@Component({
  selector: 'app-new-person',
  imports: [FormFields, IconButtonComponent, MatButton, PersonFieldsComponent],
  template: `
    @let state = person().state();
    @if (person().isOpen()) {
      <form class="stack" [formGroup]="person().form" (ngSubmit)="person().save()">
        <ng-content />
        <app-person-fields [form]="person().form" [maxDate]="maxDate()" />
        <div class="buttons">
          @if (state === 'creating') {
            <button matButton="outlined" type="button" (click)="removed.emit()">
              {{ 'global.button.remove' | translate }}
            </button>
          }
          <button matButton="filled" type="submit">{{ 'global.button.save' | translate }}</button>
        </div>
      </form>
    } @else {
      @let name = person().name();
      <div class="line">
        <span class="grow">{{ name }}</span>
        @if (!isLocked()) {
          @if (state === 'saved') {
            <app-icon-button
              icon="fas fa-pen"
              text="global.common.edit"
              [subject]="name"
              (click)="person().state.set('editing')"
            />
          }
          <app-icon-button [subject]="name" (click)="removed.emit()" />
        }
      </div>
    }
  `,
  styleUrl: '../../requests/request-part.scss',
})
export class NewPersonComponent {
  /**
   * The parent's own object, changed in place: save() and the pen move its state signal, so no
   * output reports those steps.
   */
  readonly person = input.required<NewPerson>();
  /** The latest birth date. */
  readonly maxDate = input.required<Day>();
  /** Somebody else's form is open. */
  readonly isLocked = input(false);
  /**
   * Carries no value, so the parent has to know which person it drew here. A form in the editing
   * state offers no removal.
   */
  readonly removed = output();
}
