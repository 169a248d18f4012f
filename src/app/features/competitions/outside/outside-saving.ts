import { inject, Injector, signal } from '@angular/core';
import type { Observable } from 'rxjs';
import { sessionEndedKey } from '@core/requests/api-error';
import { openInfoDialog } from '@shared/dialogs/info-dialog/open-info-dialog';
import { submission } from '@shared/forms/submission';

/** Holds what was entered in the rows of a list, by their ids, in the order of entering. */
export function rowEntries<Entry>() {
  const byId = signal<ReadonlyMap<string, Entry>>(new Map());
  return {
    get: (id: string) => byId().get(id),
    all: () => [...byId().values()],
    clear: () => byId.set(new Map()),
    /** Null drops the row's entry. */
    set(id: string, entry: Entry | null): void {
      const entries = new Map(byId());
      if (entry === null) entries.delete(id);
      else entries.set(id, entry);
      byId.set(entries);
    },
  };
}

type RowEntries = Pick<ReturnType<typeof rowEntries>, 'all' | 'clear'>;

/**
 * Sends what was entered in a list and tells the outcome in a dialog. Once the user has closed that of a success, the rows
 * are empty again, and `reload` runs.
 */
export function reportedSubmission(entered: readonly RowEntries[], reload: () => void) {
  const injector = inject(Injector);
  const sending = submission(null, { isChanged: () => entered.some((rows) => rows.all().some(Boolean)) });

  async function send(request: () => Observable<unknown>): Promise<void> {
    if (sending.busy()) return;
    const isSaved = await sending.run(request);
    // The form's own alert offers to sign in again.
    if (sending.error() === sessionEndedKey) return;
    sending.error.set('');
    await openInfoDialog(injector, { type: isSaved ? 'sucess-saved-information' : 'error-saved-information' });
    if (!isSaved) return;
    for (const rows of entered) rows.clear();
    reload();
  }

  return { ...sending, send };
}
