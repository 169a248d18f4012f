import { inject, Pipe } from '@angular/core';
import type { PipeTransform } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { keyForCount } from './plural-form';

/**
 * Picks the form of the noun after a count: `{{ total }} {{ 'module.user.points' | forCount: total | translate }}`. The
 * pipe is impure because its result depends on the language in use.
 */
@Pipe({ name: 'forCount', pure: false })
export class ForCountPipe implements PipeTransform {
  private readonly translate = inject(TranslateService);

  transform(key: string, count: number): string {
    return keyForCount(this.translate, key, count);
  }
}
