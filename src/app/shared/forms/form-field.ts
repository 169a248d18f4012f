import {
  ChangeDetectorRef,
  Component,
  contentChild,
  Directive,
  effect,
  ElementRef,
  inject,
  signal,
} from '@angular/core';
import type { AfterViewInit } from '@angular/core';
import type { AbstractControl } from '@angular/forms';
import type { MatOption } from '@angular/material/core';
import { MAT_FORM_FIELD_DEFAULT_OPTIONS, MatError, MatFormField } from '@angular/material/form-field';
import { FieldWords } from './field-words';
import type { WordedField } from './field-words';

/** How long a screen reader may take to read out a field that the focus has reached, in milliseconds. */
const arrivalTime = 500;

/**
 * Makes every field outlined, and lets it say why a typed text cannot be read. A provider in the root would pull
 * Material's fields into the initial bundle.
 */
@Directive({
  // eslint-disable-next-line @angular-eslint/directive-selector
  selector: 'mat-form-field',
  providers: [{ provide: MAT_FORM_FIELD_DEFAULT_OPTIONS, useValue: { appearance: 'outline' } }],
  host: { '(focusin)': 'speakSoon()', '(focusout)': 'stopSpeaking()' },
})
export class FieldDefaultsDirective implements AfterViewInit, WordedField {
  private readonly element: HTMLElement = inject(ElementRef).nativeElement;
  private readonly field = inject(MatFormField);
  private readonly error = contentChild(MatError);

  /** The reason why the typed text cannot be read, or "". Its input sets it, and the field's error shows it. */
  readonly problem = signal('');
  readonly hasFocus = signal(false);
  /** How the field writes a value of its control. Widgets whose values do not read as they are stored set it. */
  textOf: WordedField['textOf'] = (value) => chosenText(this.field._control as object, value);

  constructor() {
    inject(FieldWords).add(this);
    const view = inject(ChangeDetectorRef);
    // A field without an error of its own shows the reason in the place of its hint.
    effect(() => {
      this.field.hintLabel = this.error() ? '' : this.problem();
      view.markForCheck();
    });
  }

  get control(): AbstractControl | null | undefined {
    return this.field._control?.ngControl?.control;
  }

  get label(): string {
    return this.element.querySelector('mat-label')?.textContent.trim() ?? '';
  }

  private arrival?: ReturnType<typeof setTimeout>;

  ngAfterViewInit(): void {
    this.speak('off');
  }

  /**
   * Screen readers speak a new message only while its own field has the focus. Otherwise they would seem to mean the next
   * field, which people have just reached. The message also describes its field, so it is read when the focus arrives, and
   * would be spoken twice if it were announced at that moment, too.
   */
  protected speakSoon(): void {
    this.hasFocus.set(true);
    clearTimeout(this.arrival);
    this.arrival = setTimeout(() => this.speak('polite'), arrivalTime);
  }

  protected stopSpeaking(): void {
    this.hasFocus.set(false);
    clearTimeout(this.arrival);
    this.speak('off');
  }

  private speak(mode: 'polite' | 'off'): void {
    this.element.querySelector('.mat-mdc-form-field-subscript-wrapper')?.setAttribute('aria-live', mode);
  }
}

/** Returns the option that a select shows for a value, or undefined for other fields. */
function chosenText(select: { options?: Iterable<MatOption> }, value: unknown): string | undefined {
  const chosen = [value].flat();
  const options = [...(select.options ?? [])].filter((option) => chosen.includes(option.value));
  return options.map(({ viewValue }) => viewValue).join(', ') || undefined;
}

/** Shows why the typed text cannot be read, and otherwise the error that the screen has written. */
@Component({
  // eslint-disable-next-line @angular-eslint/component-selector
  selector: 'mat-error',
  template: `
    @if (field?.problem(); as problem) {
      {{ problem }}
    } @else {
      <ng-content />
    }
  `,
})
export class FieldErrorComponent {
  protected readonly field = inject(FieldDefaultsDirective, { optional: true });
}
