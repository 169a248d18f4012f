/*
 * Lets the user choose the scope of a change to a series and passes the choice to the modal host.
 * The question's `type` decides whether the host opens editing or deleting next, and cancelling
 * leads back to the view. Nothing is changed here; the scope lives in a signal until the user
 * continues.
 */
import { Component, input, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatRadioButton, MatRadioGroup } from '@angular/material/radio';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import type { ModalHost, Scope, ScopeQuestion } from './modal-host';

/** Asks how much of a series is edited or deleted. */
@Component({
  selector: 'app-select-event-editing',
  imports: [DialogFrameComponent, MatButton, MatRadioButton, MatRadioGroup, TranslatePipe],
  template: `
    <app-dialog-frame
      verb="global.button.continue"
      cancelText=""
      [closesWith]="modalInput().result()"
      [heading]="dataInput().message | translate"
      (accepted)="modalInput().open(dataInput().type, { type: scope() })"
    >
      <mat-radio-group
        [attr.aria-label]="dataInput().message | translate"
        [value]="scope()"
        (change)="scope.set($event.value)"
      >
        <mat-radio-button value="one">{{ 'module.calendar.none' | translate }}</mat-radio-button>
        <mat-radio-button value="multiple">{{ 'module.calendar.from_this' | translate }}</mat-radio-button>
        <mat-radio-button value="all">{{ 'module.calendar.all_events' | translate }}</mat-radio-button>
      </mat-radio-group>
      <button dialogActions matButton="outlined" (click)="modalInput().open('view')">
        {{ 'global.button.cancel' | translate }}
      </button>
    </app-dialog-frame>
  `,
  styles: `
    mat-radio-group {
      display: grid;
    }
  `,
})
export class SelectEventEditingComponent {
  /**
   * Its `message` is a translation key, used for the heading and as the label of the radio group.
   */
  readonly dataInput = input.required<ScopeQuestion>();
  readonly modalInput = input.required<ModalHost>();

  /**
   * Starts with the narrowest reach, so continuing without a choice affects one training and not
   * the series.
   */
  protected readonly scope = signal<Scope>('one');
}
