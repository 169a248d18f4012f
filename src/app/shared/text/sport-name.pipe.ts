import { inject, Pipe } from '@angular/core';
import type { PipeTransform } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { SportRecord } from '@core/records';

/** Names a sport in the language in use. The platform's own names are Spanish, and serve for sports added since. */
@Pipe({ name: 'sportName' })
export class SportNamePipe implements PipeTransform {
  private readonly translate = inject(TranslateService);

  transform({ code, name }: Pick<SportRecord, 'code' | 'name'>): string {
    const key = `global.sports.${code}`;
    return this.translate.hasTranslationKey(key) ? this.translate.instant(key) : name;
  }
}
