/*
 * Mounts a time field with its control in a Material form field and drives it with DOM events. An
 * input event hands the text to the control, and a blur event writes the normalised time back into
 * the field. The tests start with `create`, and those that need a phone stub `matchMedia` before
 * it, because the directive asks for the pointer once, in `ngOnInit`.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, Validators } from '@angular/forms';
import { provideTranslateService } from '@ngx-translate/core';
import { FormFields } from './form-fields';
import { TypedTimeDirective } from './typed-time.directive';

@Component({
  imports: [FormFields, TypedTimeDirective],
  template: `
    <mat-form-field>
      <input matInput appTypedTime [formControl]="time" />
      <mat-error>Required</mat-error>
    </mat-form-field>
  `,
})
class TimeComponent {
  readonly time = new FormControl('18:30', { nonNullable: true, validators: Validators.required });
}

async function create() {
  // No translations are loaded, so a message shows up as its key, and the tests look for keys.
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  const fixture = TestBed.createComponent(TimeComponent);
  await fixture.whenStable();
  const input = (fixture.nativeElement as HTMLElement).querySelector('input')!;
  expect(input.value).toBe('18:30');
  return { fixture, input };
}

it("shows the phone's own wheel", async () => {
  vi.stubGlobal('matchMedia', (query: string) => ({ matches: query === '(pointer: coarse)' }));
  const { fixture, input } = await create();
  expect(input.type).toBe('time');
  // A time field takes only two-digit hours and would turn "7:05" into an empty value.
  // `writeValue` pads it first.
  fixture.componentInstance.time.setValue('7:05');
  expect(input.value).toBe('07:05');
});

it("keeps a time that is half typed into the browser's own field, and says so", async () => {
  vi.stubGlobal('matchMedia', () => ({ matches: true }));
  const { fixture, input } = await create();
  input.value = '';
  input.dispatchEvent(new Event('input'));
  // The spy starts after the test has emptied the field itself, so it counts only what the
  // directive writes.
  const write = vi.spyOn(input, 'value', 'set');
  vi.spyOn(input.validity, 'badInput', 'get').mockReturnValue(true);
  // `readTime('')` is null and `badInput` is true, so `leave` reports '' to the control and leaves
  // the field alone. Writing to it would wipe the parts already typed.
  input.dispatchEvent(new Event('blur'));
  await fixture.whenStable();
  expect(write).not.toHaveBeenCalled();
  expect((fixture.nativeElement as HTMLElement).textContent).toContain('global.validator.hour');
});

it('reads a time as people type it, and keeps what is none', async () => {
  const { fixture, input } = await create();
  const { time } = fixture.componentInstance;

  // Each row holds the typed text, the control's value and the text shown after blur. For "930"
  // the pattern first tries 93 as the hours, finds a single digit left, and falls back to 9 and
  // 30. "24:00" fits the pattern but fails the range check.
  for (const [typed, value, shown] of [
    ['2130', '21:30', '21:30'],
    ['21.30', '21:30', '21:30'],
    ['930', '09:30', '09:30'],
    ['9', '09:00', '09:00'],
    ['21 h', '21:00', '21:00'],
    ['0:05', '00:05', '00:05'],
    ['24:00', '', '24:00'],
    ['21:60', '', '21:60'],
    ['21:3', '', '21:3'],
  ]) {
    input.value = typed;
    input.dispatchEvent(new Event('input'));
    input.dispatchEvent(new Event('blur'));
    await fixture.whenStable();
    // A text that is no time leaves '' in the control, so `valid` must be false exactly where the
    // value is empty. The typed text is compared too, so that a failure names its row.
    expect([typed, time.value, time.valid, input.value]).toEqual([typed, value, value !== '', shown]);
  }
  expect((fixture.nativeElement as HTMLElement).textContent).toContain('global.validator.hour');
});

it('lets the next time replace the present one after a click, and a second click change a part of it', async () => {
  const { input } = await create();
  document.body.append(input.closest('mat-form-field')!);
  const selected = async () => {
    input.click();
    // `selectAll` selects in a timer. This one is queued after it, so the selection is done when
    // it fires.
    await new Promise((done) => setTimeout(done));
    return input.value.slice(input.selectionStart!, input.selectionEnd!);
  };
  input.focus();
  input.setSelectionRange(5, 5);
  expect(await selected()).toBe('18:30');
  // The caret is collapsed again, so only the spent `hasJustEntered` keeps the second click from
  // selecting everything.
  input.setSelectionRange(5, 5);
  expect(await selected()).toBe('');
});
