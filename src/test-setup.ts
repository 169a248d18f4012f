/** jsdom has none, and the table needs one. Material calls all three methods once the class exists. */
class InertResizeObserver {
  observe(): void {}
  unobserve(): void {}
  disconnect(): void {}
}

/** jsdom lays nothing out, so nothing is in sight and nothing scrolls. */
Element.prototype.checkVisibility ??= () => false;
Element.prototype.scrollIntoView ??= () => undefined;
document.elementFromPoint ??= () => null;

// The same on every machine, also for the dates in a table of cases, which are made before its tests run.
process.env['TZ'] = 'Europe/Madrid';

// Spec files share one window per worker, in an order that changes from run to run. Without this reset, a stored
// session or a stubbed global of one file makes another file fail now and then.
beforeEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
  vi.unstubAllEnvs();
  localStorage.clear();
  sessionStorage.clear();
  vi.stubGlobal('ResizeObserver', InertResizeObserver);
  extendWaitFor();
});

// At the end of a file, the test runner breaks off every import that is still on its way, and no later file of the same
// worker can load that script.
afterAll(() => vi.dynamicImportSettled());

/** `vi.waitFor` gives up after one second, too soon for a lazy chunk on a busy machine, and has no global setting. */
function extendWaitFor(): void {
  const { waitFor } = vi;
  vi.spyOn(vi, 'waitFor').mockImplementation((check, options = 15_000) => waitFor(check, options));
}
