import { inject, Pipe } from '@angular/core';
import type { PipeTransform } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';

/** French separates a colon from the word before it. */
export const withColon = (text: string, language: string | null) => `${text}${language === 'fr-FR' ? '\u00a0' : ''}:`;

/** Puts a colon after a translated text, with the blank before it that French needs. */
@Pipe({ name: 'label' })
export class LabelPipe implements PipeTransform {
  private readonly translate = inject(TranslateService);

  transform(text: string): string {
    return withColon(text, this.translate.getCurrentLang());
  }
}
