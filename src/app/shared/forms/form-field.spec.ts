/*
 * Tests what screen readers get from a form field, for an error message and for a count of
 * characters. Each test draws a small host, moves the focus in and out, and checks the live
 * region, the description or the announcements.
 */
import { LiveAnnouncer } from '@angular/cdk/a11y';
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
  // Entering and leaving marks the empty, required control as touched, which makes its error
  // appear.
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
  // The field turns its message on 500 ms after the focus arrives. This wait runs on real time and
  // polls for up to a second by default.
  await vi.waitFor(() => expect(spoken()).toBe('polite'));
});

@Component({
  imports: [FormFields],
  template: `
    <mat-form-field>
      <input #field matInput />
      <mat-hint align="end" [typed]="field.value.length" [limit]="30" />
    </mat-form-field>
  `,
})
class CountedComponent {}

it('tells the count of characters when the field is entered, and in a pause once few are left', async () => {
  const announce = vi.spyOn(TestBed.inject(LiveAnnouncer), 'announce').mockResolvedValue();
  const fixture = TestBed.createComponent(CountedComponent);
  await fixture.whenStable();
  const place = fixture.nativeElement as HTMLElement;
  const input = place.querySelector('input')!;
  // Reads the part of the description that is not hidden from screen readers, which can differ
  // from the count on the screen.
  const description = () => place.querySelector(`#${input.getAttribute('aria-describedby')} :not([aria-hidden])`);
  const type = (length: number) => {
    input.value = 'x'.repeat(length);
    input.dispatchEvent(new Event('input'));
    fixture.detectChanges();
  };
  vi.useFakeTimers();
  input.focus();
  fixture.detectChanges();
  // Typing without a pause announces nothing. The screen shows 11 at once, while the description
  // keeps the 0 from when the field was entered.
  for (const length of [1, 9, 10, 11]) type(length);
  expect(description()?.textContent).toBe('0 / 30');
  expect(place.textContent).toContain('11 / 30');
  expect(announce).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1000);
  // Each length is followed by a full pause, yet only 30 adds an announcement to the earlier one
  // for 11.
  for (const length of [12, 5, 30]) {
    type(length);
    vi.advanceTimersByTime(1000);
  }
  expect(announce.mock.calls).toEqual([['11 / 30'], ['30 / 30']]);
  // Leaving the field brings its description up to date for the next visit.
  input.blur();
  fixture.detectChanges();
  expect(description()?.textContent).toBe('30 / 30');
});
