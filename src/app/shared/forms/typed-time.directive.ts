import { Directive, inject, Injector } from '@angular/core';
import type { OnInit } from '@angular/core';
import { NG_VALIDATORS, NG_VALUE_ACCESSOR } from '@angular/forms';
import type { ControlValueAccessor } from '@angular/forms';
import { MatInput } from '@angular/material/input';
import { TypedValue } from './readable-text';

/** Reads a typed time, such as "2130", "21:30", "21.30" or "9", as "HH:mm". Returns null for a text that is none. */
export function readTime(typed: string): string | null {
  const [, hours, minutes = '00'] = /^(\d{1,2})\s*[:.,h]?\s*(\d{2})?\s*h?$/i.exec(typed.trim()) ?? [];
  return hours && Number(hours) < 24 && Number(minutes) < 60 ? `${hours.padStart(2, '0')}:${minutes}` : null;
}

/**
 * Makes a text field hold a time as "HH:mm", or "". Phones show their own wheel. With a keyboard, a time field of the
 * browser is not safe: Safari makes 23:00 of a typed "2130".
 *
 *     <input matInput appTypedTime [formControl]="start" />
 */
@Directive({
  selector: 'input[appTypedTime]',
  providers: [
    { provide: NG_VALUE_ACCESSOR, useExisting: TypedTimeDirective, multi: true },
    { provide: NG_VALIDATORS, useExisting: TypedTimeDirective, multi: true },
  ],
  host: {
    autocomplete: 'off',
    '(focus)': 'hasJustEntered = true',
    '(click)': 'selectAll()',
    '(input)': 'read()',
    '(blur)': 'leave()',
  },
})
export class TypedTimeDirective extends TypedValue<string> implements ControlValueAccessor, OnInit {
  /** The field itself needs this directive first. */
  private readonly injector = inject(Injector);
  protected hasJustEntered = false;

  ngOnInit(): void {
    if (globalThis.matchMedia?.('(pointer: coarse)').matches) this.injector.get(MatInput).type = 'time';
  }

  /** A stored "7:05" or "1630" would leave the wheel of a phone empty. */
  writeValue(value: string | null): void {
    this.input.value = readTime(value ?? '') ?? value ?? '';
    this.typed = '';
  }

  /** Lets the time that is typed after a click replace the present one. A second click puts the caret into it. */
  protected selectAll(): void {
    if (!this.hasJustEntered) return;
    this.hasJustEntered = false;
    // Safari moves the caret once more after a click.
    setTimeout(() => {
      if (this.input.selectionStart === this.input.selectionEnd) this.input.select();
    });
  }

  protected read(): void {
    this.typed = this.input.value.trim();
    this.onChange?.(readTime(this.typed) ?? '');
  }

  protected leave(): void {
    const time = readTime(this.input.value);
    if (time) this.input.value = time;
    else if (this.isHalfTyped) this.onChange?.('');
    this.onTouched?.();
  }

  /** On a tablet with a keyboard, the browser's own field is empty until all its parts are typed, and says nothing of it. */
  private get isHalfTyped(): boolean {
    return this.input.type === 'time' && this.input.validity.badInput;
  }

  protected problem(): string {
    if (!this.isHalfTyped && (!this.typed || readTime(this.typed))) return '';
    return this.translateService.instant('global.validator.hour', { format: 'HH:mm' });
  }
}
