/*
 * Imitates what a number field reports through `validity` and checks the controls and the messages
 * that follow. The same empty value is sent twice, once as unreadable text and once as a truly
 * empty field, since only `badInput` tells them apart. A plain number then clears the errors.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, Validators } from '@angular/forms';
import { provideTranslateService } from '@ngx-translate/core';
import { FormFields } from './form-fields';

@Component({
  imports: [FormFields],
  template: `
    <mat-form-field>
      <input matInput type="number" [formControl]="shirt" />
      <mat-error>Required</mat-error>
    </mat-form-field>
    <mat-form-field>
      <input matInput type="number" [formControl]="seasons" />
    </mat-form-field>
  `,
})
class NumbersComponent {
  readonly shirt = new FormControl<number | null>(9, Validators.required);
  /**
   * Has no validator of its own, so when it is invalid, the reason can only be the unreadable
   * text.
   */
  readonly seasons = new FormControl<number | null>(3);
}

it('refuses what Firefox and Safari report as an empty number field, and says why', async () => {
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  const fixture = TestBed.createComponent(NumbersComponent);
  const { shirt, seasons } = fixture.componentInstance;
  await fixture.whenStable();
  const page = fixture.nativeElement as HTMLElement;

  const type = async (value: string, badInput: boolean) => {
    for (const input of page.querySelectorAll('input')) {
      // An own property hides the getter of the prototype. It must be configurable, because the
      // next call of `type` defines it again.
      Object.defineProperty(input, 'validity', { value: { badInput, stepMismatch: false }, configurable: true });
      input.value = value;
      input.dispatchEvent(new Event('input'));
      // Material shows an error only once the control is touched, which the blur brings about.
      input.dispatchEvent(new Event('blur'));
    }
    await fixture.whenStable();
    return Array.from(page.querySelectorAll('mat-form-field'), (field) => field.textContent.trim());
  };

  const reason = 'global.validator.whole_number';
  // The reason also takes the place of "Required" in the first field.
  expect(await type('', true)).toEqual([reason, reason]);
  expect([shirt.valid, seasons.valid]).toEqual([false, false]);
  expect(await type('', false)).toEqual(['Required', '']);
  expect([shirt.valid, seasons.valid]).toEqual([false, true]);
  expect(await type('7', false)).toEqual(['', '']);
  // The fields held the text "7", and the controls get the number.
  expect([shirt.value, seasons.value]).toEqual([7, 7]);
});
