import { HttpErrorResponse } from '@angular/common/http';
import type { Id } from '@core/records';

/** Finds a record that the platform only returns in a list. One that is missing counts as deleted. */
export function findOrGone<Stored extends { id: Id }>(records: readonly Stored[], wanted: Id): Stored {
  const found = records.find(({ id }) => id === wanted);
  if (!found) throw new HttpErrorResponse({ status: 404 });
  return found;
}
