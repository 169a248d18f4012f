/** How far the page (under "") and each scrolled box with an id were scrolled. */
export type ScrollPosition = ReadonlyMap<string, { left: number; top: number }>;

/** How long a page may take to load the next part of what it showed before, in milliseconds. */
const patience = 5000;
/** How long a position is kept after it was reached, because pictures and late blocks still move the page. */
const settling = 400;

const userActions = ['wheel', 'touchstart', 'pointerdown', 'keydown'];

/** On the document element while a page returns to its position; cards off screen then take their real height. */
export const returningAttribute = 'data-returning';

/**
 * Collects the boxes that are scrolled. Asking every element for its position would lay out all the rows and cards that
 * the browser skips because they are off screen.
 */
export function watchScrolledBoxes({ document }: Window): Set<Element> {
  const boxes = new Set<Element>();
  const add = ({ target }: Event) => target instanceof Element && boxes.add(target);
  document.addEventListener('scroll', add, { capture: true, passive: true });
  return boxes;
}

/** `boxes` are those that have been scrolled. The ones that have left the page are removed from it. */
export function scrollPositionOf(window: Window, boxes: Set<Element>): ScrollPosition {
  const position = new Map([['', { left: window.scrollX, top: window.scrollY }]]);
  for (const box of boxes) {
    const { id, isConnected, scrollLeft, scrollTop } = box;
    if (!isConnected) boxes.delete(box);
    else if (id && (scrollLeft || scrollTop) && box.closest('main'))
      position.set(id, { left: scrollLeft, top: scrollTop });
  }
  return position;
}

/**
 * Scrolls back to a position while the page grows to its former length. It ends once the page rests there, when nothing
 * more arrives, as soon as the user acts, or through the controller that it returns.
 */
export function returnToPosition(position: ScrollPosition, window: Window): AbortController {
  const { document } = window;
  const root = document.documentElement;
  const end = new AbortController();
  const { signal } = end;
  const stop = () => end.abort();
  for (const action of userActions) document.addEventListener(action, stop, { capture: true, passive: true, signal });
  signal.addEventListener('abort', () => root.removeAttribute(returningAttribute));
  root.setAttribute(returningAttribute, '');

  let last = { isThere: false, height: 0, since: performance.now() };
  const step = () => {
    if (signal.aborted) return;
    const isThere = [...position].map(([id, place]) => scrollTo(window, id, place)).every(Boolean);
    const height = root.scrollHeight;
    const now = performance.now();
    if (isThere !== last.isThere || height !== last.height) last = { isThere, height, since: now };
    if (now - last.since > (isThere ? settling : patience)) stop();
    else window.requestAnimationFrame(step);
  };
  step();
  return end;
}

/** Returns whether the position could be reached. Browsers round positions to the pixels of the screen. */
function scrollTo(window: Window, id: string, { left, top }: { left: number; top: number }): boolean {
  const box = id ? window.document.getElementById(id) : window.document.scrollingElement;
  if (!box) return false;
  if (Math.abs(box.scrollTop - top) > 1 || Math.abs(box.scrollLeft - left) > 1) {
    box.scrollTo({ left, top, behavior: 'instant' });
  }
  return Math.abs(box.scrollTop - top) <= 1 && Math.abs(box.scrollLeft - left) <= 1;
}
