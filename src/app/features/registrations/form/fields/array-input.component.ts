/*
 * Draws the rows of a list field and lets the applicant add and delete them. The rows, their
 * controls and their ids live in the FieldRows object that is passed in: this component calls its
 * methods, redraws from its `list` signal and keeps no copy. After a row is added or deleted, the
 * focus moves to where typing or adding can go on.
 */
import { afterNextRender, Component, ElementRef, inject, Injector, input } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { firstField } from '@shared/forms/focus-invalid';
import { redrawWith } from '@shared/forms/redraw-with';
import type { FieldRows } from './sign-up-field';
import { SignUpFieldComponent } from './sign-up-field.component';

/** A list of rows with the same fields, such as brothers or new tutors. */
@Component({
  selector: 'app-registration-public-form-array-input',
  imports: [MatButton, SignUpFieldComponent, TranslatePipe],
  template: `
    @let control = rows().control;
    @if (!teamAssign() || rows().list().length) {
      <fieldset [class.ng-invalid]="control.invalid">
        <legend [class.visually-hidden]="hidesLabel()">{{ label() | translate }}</legend>
        @for (row of rows().list(); track row) {
          <fieldset class="row" [id]="row.id">
            <legend>{{ elementName() | translate }} {{ $index + 1 }}</legend>
            <div class="form-grid">
              @for (field of row.fields; track field) {
                <app-sign-up-field [field]="field" />
              }
            </div>
            @if (!teamAssign() && $index >= rows().minCount) {
              <div class="buttons">
                <button matButton class="danger" type="button" (click)="delete($index)">
                  {{ 'global.common.remove' | translate }}
                </button>
              </div>
            }
          </fieldset>
        }
        @if (!teamAssign()) {
          <div class="buttons">
            <button class="add" matButton="outlined" type="button" (click)="addNewData()">
              <i class="fas fa-plus" aria-hidden="true"></i>
              {{ 'global.button.add' | translate }}
            </button>
          </div>
        }
        @if (control.hasError('required') && control.touched) {
          <p class="field-error">{{ 'global.validator.required' | translate }}</p>
        }
      </fieldset>
    }
  `,
  styleUrl: './field.scss',
  styles: `
    .row {
      padding: var(--space-2) var(--space-3);
      border: 1px solid var(--line);
      border-radius: var(--radius-m);

      > legend {
        padding-inline: var(--space-2);
        color: var(--ink-soft);
      }
    }
  `,
  host: { class: 'wide' },
})
export class RegistrationPublicFormArrayInputComponent {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  /**
   * A click handler runs outside an injection context, so afterNextRender has to be given this
   * injector.
   */
  private readonly injector = inject(Injector);

  /**
   * The template offers the remove button only from index `minCount` on. FieldRows.delete does not
   * check the position itself.
   */
  readonly rows = input.required<FieldRows>();
  readonly label = input.required<string>();
  readonly hidesLabel = input(false);
  /** The label of one row. */
  readonly elementName = input.required<string>();
  /** Rows can be neither added nor deleted. */
  readonly teamAssign = input(false);

  constructor() {
    // The template reads `invalid`, `touched` and `hasError`, which are not signals. The control
    // is passed as a function because a required input cannot be read yet in the constructor.
    redrawWith(() => this.rows().control);
  }

  protected addNewData(): void {
    const { id } = this.rows().addNewData();
    // The new row's element exists only after the changed list has been rendered, so the search by
    // id, such as `#brothers_0`, has to wait for that.
    afterNextRender(() => firstField(this.host.querySelector(`#${id}`)!)?.focus(), { injector: this.injector });
  }

  protected delete(position: number): void {
    // Later rows move up and are numbered anew, but keep their ids: without `brothers_0`, the row
    // `brothers_1` is shown as number 1.
    this.rows().delete(position);
    // The clicked button disappears with its row, and the focus would be lost with it.
    this.host.querySelector<HTMLElement>('.add')?.focus();
  }
}
