import { HttpErrorResponse } from '@angular/common/http';
import { effect, inject, Injector, signal } from '@angular/core';
import type { WritableResource } from '@angular/core';
import { defer, from, lastValueFrom } from 'rxjs';
import type { ObservableInput } from 'rxjs';
import { errorKey } from '@core/requests/api-error';
import type { Message } from '@core/requests/api-error';
import { Unsent } from '@core/requests/unsent';
import { attempt, showFailure } from '../feedback/attempt';
import { beforeSave } from '@core/requests/before-save';
import type { Reordering } from './order-tree.component';
import { allRows, findRow, moved } from './tree';
import type { TreeRow } from './tree';

const errorKeys = { 404: 'global.state.list_changed' };

/**
 * Creates a function that sends orders one after another, so that the last one counts. Once nothing is waiting, the page
 * alert tells of a failure, and the list is read again, since a later save may not cover the failed one. An order
 * that names what somebody else has deleted is refused whole.
 */
export function orderSaver<T>(
  getList: () => WritableResource<T>,
): (send: () => ObservableInput<unknown>) => Promise<boolean> {
  const injector = inject(Injector);
  const unsent = inject(Unsent);
  const waiting = signal(0);
  /** Ends a reload, which would show the order from before the moves that wait. */
  const keepMoves = () => {
    const list = getList();
    if (list.isLoading() && list.hasValue()) list.set(list.value());
  };
  effect(() => {
    if (waiting()) keepMoves();
  });
  let last = Promise.resolve(true);
  let failure: Message = '';
  return (send) => {
    waiting.update((count) => count + 1);
    keepMoves();
    const release = unsent.hold();
    const saving = last.then(async () => {
      const explain = (error: unknown) => (failure = errorKey(error, errorKeys));
      const isSaved = await attempt(injector, defer(send), errorKeys, explain);
      release();
      waiting.update((count) => count - 1);
      if (failure && last === saving) {
        // Each action that begins takes the failures of earlier ones from the screen.
        showFailure(injector, failure);
        failure = '';
        getList().reload();
      }
      return isSaved;
    });
    last = saving;
    return saving;
  };
}

/**
 * Sends the stored order with a move applied to it, for `orderSaver`. The platform takes the whole order, in which somebody
 * else may have moved other rows since the list was loaded.
 *
 *     this.saveOrder(() => sendMove(order, this.api.getEntries(), (rows) => this.api.orderEntries(rows)));
 */
export async function sendMove<Row extends TreeRow>(
  { row, place }: Pick<Reordering<Row>, 'row' | 'place'>,
  read: ObservableInput<readonly Row[]>,
  send: (rows: Row[]) => ObservableInput<unknown>,
): Promise<unknown> {
  const stored = await beforeSave(read);
  if (![row.id, place.target].every((id) => findRow(stored, id))) throw new HttpErrorResponse({ status: 404 });
  const rows = moved(stored, row.id, place);
  // Somebody else may have nested one of the two rows meanwhile.
  if (allRows(rows).some(({ children }) => children?.some((child) => child.children?.length)))
    throw new Error('There are only two levels');
  return lastValueFrom(from(send(rows)), { defaultValue: null });
}
