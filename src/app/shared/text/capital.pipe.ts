import { Pipe } from '@angular/core';
import type { PipeTransform } from '@angular/core';

/** Begins a date or a name with a capital. The style sheet could, but screen readers then spell the first letter. */
@Pipe({ name: 'capital' })
export class CapitalPipe implements PipeTransform {
  transform(text: string | null | undefined): string {
    return text ? text.charAt(0).toLocaleUpperCase() + text.slice(1) : '';
  }
}
