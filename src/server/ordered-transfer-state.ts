import { Injectable, TransferState } from '@angular/core';

/** Writes what the server has loaded in the order of its names, since the responses arrive in another order each time. */
@Injectable()
export class OrderedTransferState extends TransferState {
  override toJson(): string {
    const state: Record<string, unknown> = JSON.parse(super.toJson());
    const ordered = Object.fromEntries(Object.entries(state).sort(([a], [b]) => (a < b ? -1 : 1)));
    // As in the original: nothing in it may end the script element that holds it.
    return JSON.stringify(ordered).replaceAll('<', '\\u003C').replaceAll('/', '\\u002F');
  }
}
