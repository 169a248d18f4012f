/*
 * Shows a text field that keeps its own text and tells the parent about each change. Text goes out
 * through one output and an emptied field through another, whether it was emptied by typing or by
 * the button. The parent cannot set the text, so a new instance is the way to an empty field from
 * outside.
 */
import { Component, input, output, signal } from '@angular/core';
import { FormFields } from '@shared/forms/form-fields';
import { IconButtonComponent } from '@shared/icon-button.component';

/** A search field with a clear button. It reports every change without delay. */
@Component({
  selector: 'app-search-input',
  imports: [FormFields, IconButtonComponent],
  template: `
    <mat-form-field subscriptSizing="dynamic">
      <mat-label>{{ placeholder() | translate }}</mat-label>
      <input #field matInput autocomplete="off" [value]="text()" (input)="change(field.value)" />
      @if (text()) {
        <app-icon-button matSuffix icon="fas fa-xmark" text="global.button.clear" (click)="change('')" />
      } @else {
        <i matSuffix class="search fas fa-magnifying-glass" aria-hidden="true"></i>
      }
    </mat-form-field>
  `,
  styles: `
    mat-form-field {
      width: 100%;
    }

    .search {
      margin-inline: var(--space-4);
    }
  `,
})
export class SearchInputComponent {
  readonly placeholder = input('');
  readonly inputChange = output<string>();
  readonly clear = output();

  protected readonly text = signal('');

  protected change(text: string): void {
    this.text.set(text);
    // An empty string is never sent through inputChange, so a parent that resets its filter has to
    // listen to clear as well.
    if (text) this.inputChange.emit(text);
    else this.clear.emit();
  }
}
