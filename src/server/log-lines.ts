import { AsyncLocalStorage } from 'node:async_hooks';

/** The host that was asked for the page that is being drawn. It tells whose club a failed call belongs to. */
export const hostOfPage = new AsyncLocalStorage<string>();

/** Starts every line of the log with the time and, while a page is drawn, with its host. */
export function markLogLines(): void {
  for (const level of ['log', 'warn', 'error'] as const) {
    const write = console[level];
    console[level] = (...values: unknown[]) => {
      const host = hostOfPage.getStore();
      write(new Date().toISOString(), ...(host ? [host] : []), ...values);
    };
  }
}
