import { inject, Pipe } from '@angular/core';
import type { PipeTransform } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';

/** French separates a colon from the word before it. */
export const withColon = (text: string, language: string | null) =>
  `${text}${language?.startsWith('fr') ? '\u00a0' : ''}:`;

/** Returns "label: value", or the one of them that is not empty. */
export const labelled = (label: string, value: string | null | undefined, language: string | null) =>
  label && value ? `${withColon(label, language)} ${value}` : label || value || '';

/** Puts a colon after a translated text, with the blank that French needs. `text | label: value` adds the value. */
@Pipe({ name: 'label' })
export class LabelPipe implements PipeTransform {
  private readonly translate = inject(TranslateService);

  transform(text: string, value?: string | null): string {
    const language = this.translate.getCurrentLang();
    return value === undefined ? withColon(text, language) : labelled(text, value, language);
  }
}
