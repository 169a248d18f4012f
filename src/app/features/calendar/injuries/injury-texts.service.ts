import { inject, Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { InjuryTerm } from '@communications/api-injuries.service';
import type { Instant } from '@core/records';
import { DateService } from '@core/services/date.service';
import { storedDay } from './injury-rules';

/** Writes the values of an injury as text, with "-" for a missing one. */
@Injectable({ providedIn: 'root' })
export class InjuryTexts {
  private readonly dateService = inject(DateService);
  private readonly translate = inject(TranslateService);

  day(date: Instant | null): string {
    return date ? this.dateService.getLocalDate(storedDay(date), 'string', 'L') : '-';
  }

  /** The titles of zones, types and medical services may be catalogue keys. */
  title(title: string | null | undefined): string {
    return title ? this.translate.instant(title) : '-';
  }

  choice(value: string | null): string {
    return this.title(value && `module.injuries.${value}`);
  }

  terms(terms: InjuryTerm[] | null | undefined): string {
    return terms?.map(({ title }) => this.title(title)).join(', ') || '-';
  }
}
