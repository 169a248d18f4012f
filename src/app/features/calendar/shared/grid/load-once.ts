import type { Id } from '@core/records';
import type { CalendarWindow } from '../entries';

/**
 * Wraps a request for the entries of some teams, so that it is sent only for the teams that were added since. The grid
 * hands over another window object when everything has to be loaded again.
 */
export function loadOnce<Found>(load: (ids: Id[], window: CalendarWindow) => Promise<Found[]>) {
  const loads = new Map<Id, Promise<Found[]>>();
  let latest: CalendarWindow | null = null;
  return async (ids: readonly Id[], window: CalendarWindow): Promise<Found[]> => {
    if (window !== latest) loads.clear();
    latest = window;
    const added = ids.filter((id) => !loads.has(id));
    if (added.length) {
      const request = load(added, window);
      for (const id of added) loads.set(id, request);
      request.catch(() => {
        for (const id of added) if (loads.get(id) === request) loads.delete(id);
      });
    }
    return (await Promise.all(new Set(ids.map((id) => loads.get(id)!)))).flat();
  };
}
