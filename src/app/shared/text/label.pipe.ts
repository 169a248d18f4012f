import { inject, Pipe } from '@angular/core';
import type { PipeTransform } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';

/** Puts a colon after a translated text, with the blank before it that French needs. */
@Pipe({ name: 'label' })
export class LabelPipe implements PipeTransform {
  private readonly translate = inject(TranslateService);

  transform(text: string): string {
    return `${text}${this.translate.getCurrentLang() === 'fr-FR' ? '\u00a0' : ''}:`;
  }
}
