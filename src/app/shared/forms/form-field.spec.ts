import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, Validators } from '@angular/forms';
import { FormFields } from './form-fields';

@Component({
  imports: [FormFields],
  template: `
    <mat-form-field>
      <input matInput [formControl]="name" />
      <mat-error>Required</mat-error>
    </mat-form-field>
  `,
})
class NameComponent {
  readonly name = new FormControl('', Validators.required);
}

it('speaks its error only while the field has the focus, and describes the field with it', async () => {
  const fixture = TestBed.createComponent(NameComponent);
  await fixture.whenStable();
  const place = fixture.nativeElement as HTMLElement;
  const input = place.querySelector('input')!;
  input.focus();
  input.blur();
  await fixture.whenStable();
  const error = place.querySelector('mat-error')!;
  expect(input.getAttribute('aria-describedby')).toBe(error.id);
  const spoken = () => error.closest('[aria-live]')?.getAttribute('aria-live');
  expect(spoken()).toBe('off');
  input.focus();
  // The description is being read out.
  expect(spoken()).toBe('off');
  await vi.waitFor(() => expect(spoken()).toBe('polite'));
});
