import { Pipe } from '@angular/core';
import type { PipeTransform } from '@angular/core';

/** Hides all but the last four digits of each run. Blanks end a run, so remove them from an IBAN first. */
@Pipe({ name: 'secretDigits' })
export class SecretDigitsPipe implements PipeTransform {
  transform(text: string | null = '', isRevealed = false): string {
    return isRevealed ? (text ?? '') : (text ?? '').replace(/\d(?=\d{4})/g, '*');
  }
}
