// The unit tests are bundled as for a browser, where Node's modules cannot be imported.
const { AsyncLocalStorage } = process.getBuiltinModule('node:async_hooks');

/** The host that was asked for the page that is being drawn. It tells whose club a failed call belongs to. */
export const hostOfPage = new AsyncLocalStorage<string>();

/** Stands for the host while the server checks itself. That page calls no platform and logs nothing. */
export const selfCheck = '';

/** How much may wait for a reader of the log that has stalled, in bytes. */
const longestBacklog = 1_000_000;

/** Starts every line of the log with the time and, while a page is drawn, with its host. */
export function markLogLines(): void {
  for (const [level, output] of [
    ['log', process.stdout],
    ['warn', process.stderr],
    ['error', process.stderr],
  ] as const) {
    const write = console[level];
    console[level] = (...values: unknown[]) => {
      const host = hostOfPage.getStore();
      if (host === selfCheck || output.writableLength > longestBacklog) return;
      write(new Date().toISOString(), ...(host ? [host] : []), ...values);
    };
  }
  // Nobody may read the log any more, or the disk may be full. The line is lost then, and the pages go on.
  for (const output of [process.stdout, process.stderr]) output.on('error', () => undefined);
}
