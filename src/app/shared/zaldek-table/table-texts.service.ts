import { inject, Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { FilterOption, TableRowConfig } from './table-settings';

type Named = Pick<TableRowConfig, 'title' | 'dontTranslateTitle' | 'titleVariables'>;

/** What the settings call things, in the language in use. Templates that ask follow a change of language. */
@Injectable({ providedIn: 'root' })
export class TableTexts {
  private readonly translate = inject(TranslateService);

  /** `title`: another name of the column than its header. */
  columnName(column: Named, title = column.title): string {
    if (!title || column.dontTranslateTitle) return title ?? '';
    return this.translate.instant(`global.table.headers.${title}`, column.titleVariables);
  }

  optionName({ nameValue }: FilterOption): string {
    return this.translate.instant(nameValue);
  }

  /** Some settings tell a sentence where others end a key. */
  noData(message = 'no_result_found'): string {
    const key = `global.table.not_found_messages.${message}`;
    return this.translate.hasTranslationKey(key) ? this.translate.instant(key) : message;
  }
}
