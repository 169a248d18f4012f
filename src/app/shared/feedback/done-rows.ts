import type { Injector } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { ObservableInput } from 'rxjs';
import type { ErrorKeys } from '@core/requests/api-error';
import type { LeftOut } from '@shared/zaldek-table/selection-actions';
import { TableTexts } from '@shared/zaldek-table/table-texts.service';
import { attempt, showSuccess } from './attempt';

export interface Done {
  /** The title of the table whose rows the action changes. */
  rows: string;
  /** The catalogue key of what its menu calls the action, or the end of one in `global.common`. */
  action?: string;
}

/** Says how many rows an action has changed, and what it has done with them. */
export function doneText(injector: Injector, { rows, action }: Done, count: number): string {
  const [texts, translate] = [injector.get(TableTexts), injector.get(TranslateService)];
  const values = { count: texts.number(count), rows: texts.rowsName(rows, count) };
  if (!action) return translate.instant('global.state.done_rows', values);
  const name = translate.instant(action.includes('.') ? action : `global.common.${action}`);
  return translate.instant('global.state.done_action', { action: `${name} (${values.count} ${values.rows})` });
}

/** Runs an action on rows of a table and says that it is done, because the list follows only once it is read again. */
export async function attemptOnRows(
  injector: Injector,
  done: Done,
  count: number,
  action: ObservableInput<unknown>,
  errorKeys?: ErrorKeys | string,
): Promise<boolean> {
  const isDone = await attempt(injector, action, errorKeys);
  if (isDone) showSuccess(injector, doneText(injector, done, count));
  return isDone;
}

/** Says how many of the selected rows an action leaves out, and why. */
export function leftOutText(injector: Injector, { count, why }: LeftOut): string {
  const translate = injector.get(TranslateService);
  return count ? translate.instant('global.state.left_out', { count, why: translate.instant(why) }) : '';
}

/** Says how many rows an action is about, and of how many that were selected. */
export function selectedText(injector: Injector, count: number, leftOut?: LeftOut): string {
  const translate = injector.get(TranslateService);
  const part = { shown: count, total: count + (leftOut?.count ?? 0) };
  return translate.instant('global.state.selected_count', {
    count: leftOut?.count ? translate.instant('global.table.part_of', part) : count,
  });
}

/** Adds that to the message of an action. */
export const withLeftOut = (injector: Injector, message: string, leftOut: LeftOut): string =>
  [message, leftOutText(injector, leftOut)].filter(Boolean).join(' ');
