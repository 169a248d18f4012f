import { DOCUMENT, inject, Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { numberFormatter } from '@core/money';
import { ClubsService } from '@core/services/clubs.service';
import { decodeHTML } from '@shared/text/decode-html';
import { labelled } from '@shared/text/label.pipe';
import { listNames } from '@shared/text/list-names';
import { keyForCount } from '@shared/text/plural-form';
import type { ShownColumn } from './columns';
import type { LeftOut } from './selection-actions';
import { valueOf } from './table-settings';
import type { ColumnRole, FilterOption, TableRowConfig } from './table-settings';

/** Of a comment or a title, the beginning is enough to tell which one is meant. */
const longestName = 50;

type Named = Pick<TableRowConfig, 'title' | 'configTitle' | 'dontTranslateTitle' | 'titleVariables'>;

/** Translates the names in a table's settings. Templates that call it follow a change of language. */
@Injectable({ providedIn: 'root' })
export class TableTexts {
  private readonly clubsService = inject(ClubsService);
  private readonly document = inject(DOCUMENT);
  private readonly translate = inject(TranslateService);

  /** `title` overrides the column's own title. */
  columnName(column: Named, title = column.title): string {
    if (!title || column.dontTranslateTitle) return title ?? '';
    const key = title.includes('.') ? title : `global.table.headers.${title}`;
    return this.translate.instant(key, column.titleVariables);
  }

  /** Names a column where there is no header above it, even if that header is empty. */
  label(column: Named): string {
    return this.columnName(column, column.title || column.configTitle);
  }

  /** Names a column whose header shows nothing, for those who hear the table. */
  spokenName({ key, role, settings }: { key: string; role: ColumnRole; settings: Named }): string {
    if (settings.configTitle) return this.label(settings);
    if (role === 'menu') return this.translate.instant('global.table.headers.actions');
    const isPicture = /image/i.test(key);
    return this.translate.instant(isPicture ? 'global.table.headers.photo' : 'global.table.headers.state');
  }

  /** Writes a count as the club writes its amounts. */
  number(count: number): string {
    return numberFormatter(this.clubsService.getLocale()).format(count);
  }

  /** The noun that follows a count of rows. */
  rowsName(title: string | undefined, count: number): string {
    return this.translate.instant(keyForCount(this.translate, `global.table.titles.${title}`, count));
  }

  /** Names the rows that an action leaves out, after each reason. */
  leftOut<Row extends object>(
    refused: ReadonlyMap<string, readonly Row[]>,
    columns: readonly ShownColumn<Row>[],
  ): LeftOut {
    const why = [...refused].map(([reason, rows]) => {
      const names = rows.map((row) => this.rowName(row, columns));
      const text = this.translate.instant(reason).replace(/\.$/, '');
      return `${labelled(text, listNames(this.translate, names), this.translate.getCurrentLang())}.`;
    });
    return { count: [...refused.values()].flat().length, why: why.join('\n') };
  }

  private rowName<Row extends object>(row: Row, columns: readonly ShownColumn<Row>[]): string {
    const textOf = ({ key, settings: { type } }: ShownColumn<Row>) => {
      const value = valueOf(row, key);
      if (typeof value !== 'string') return '';
      return type === 'html' ? decodeHTML(value.replace(/<[^>]*>/g, ' '), this.document).trim() : value;
    };
    const parts = [
      columns.filter(({ role }) => role === 'name').map(textOf),
      columns.filter(({ role, settings }) => role !== 'name' && settings.tellsApart).map(textOf),
    ].map((texts) => texts.filter(Boolean).join(' '));
    const name = parts.filter(Boolean).join(' · ');
    return name.length > longestName ? `${name.slice(0, longestName)}…` : name;
  }

  optionName({ nameValue }: FilterOption): string {
    return this.translate.instant(nameValue);
  }

  /** Says that a list is still empty. `title` is that of its settings. */
  noneYet(title: string): string {
    return this.translate.instant('global.table.none_yet', {
      rows: this.translate.instant(`global.table.titles.${title}`),
    });
  }

  /** `message` is either the last segment of a key or a whole sentence. */
  noData(message = 'no_result_found'): string {
    const key = `global.table.not_found_messages.${message}`;
    return this.translate.hasTranslationKey(key) ? this.translate.instant(key) : message;
  }
}
