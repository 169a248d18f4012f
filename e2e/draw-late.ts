import type { Page } from '@playwright/test';

const late = Number(process.env['DRAW_LATE'] ?? 0);

/**
 * Draws the page later by the milliseconds in DRAW_LATE, as a busy machine does. A test that fails then has pressed before
 * anybody could see what it means.
 */
export async function drawLate(page: Page): Promise<void> {
  if (late) await page.addInitScript(delayDrawing, late);
}

function delayDrawing(late: number): void {
  const [wait, draw] = [window.setTimeout.bind(window), window.requestAnimationFrame.bind(window)];
  window.setTimeout = ((act: TimerHandler, pause = 0, ...values: unknown[]) =>
    wait(act, pause < 20 ? pause + late : pause, ...values)) as typeof setTimeout;

  // Frames have ids of their own here: cancelling a timer's would cancel a frame that the test runner waits for.
  let last = 1e9;
  const cancelled = new Set<number>();
  window.requestAnimationFrame = (act) => {
    const id = ++last;
    wait(() => draw((time) => cancelled.delete(id) || act(time)), late);
    return id;
  };
  window.cancelAnimationFrame = (id) => void cancelled.add(id);
}
