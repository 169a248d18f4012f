import type { Injector } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { TableTexts } from '@shared/zaldek-table/table-texts.service';

/** The selected rows that an action does not apply to. */
export interface LeftOut {
  count: number;
  /** The catalogue key of a sentence that gives the reason. */
  why: string;
}

/** Says how many rows an action has changed. `rows` is the title of their table. */
export function doneText(injector: Injector, rows: string, count: number): string {
  const texts = injector.get(TableTexts);
  const values = { count: texts.number(count), rows: texts.rowsName(rows, count) };
  return injector.get(TranslateService).instant('global.state.done_rows', values);
}

/** Adds to the message of an action how many rows it has left out, and why. */
export function withLeftOut(injector: Injector, message: string, { count, why }: LeftOut): string {
  const translate = injector.get(TranslateService);
  return count
    ? `${message} ${translate.instant('global.state.left_out', { count, why: translate.instant(why) })}`
    : message;
}
