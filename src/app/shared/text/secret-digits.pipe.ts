import { Pipe } from '@angular/core';
import type { PipeTransform } from '@angular/core';

/** Hides an account number, except for its country and its last four characters. */
@Pipe({ name: 'secretDigits' })
export class SecretDigitsPipe implements PipeTransform {
  transform(text: string | null = '', isRevealed = false): string {
    const number = text ?? '';
    if (isRevealed) return number;
    const country = /^[a-z]{0,2}/i.exec(number)![0];
    return country + number.slice(country.length).replace(/\w(?=(?:\W*\w){4})/g, '*');
  }
}
