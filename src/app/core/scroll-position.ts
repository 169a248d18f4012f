export interface Place {
  left: number;
  top: number;
  /**
   * The heading of the post in the middle of the window, and its distance from the upper edge. The posts above it may
   * have another height next time, because some of their content loads only when it is looked at.
   */
  post?: { id: string; top: number };
}

/** How far the page (under "") and each scrolled box with an id were scrolled. */
export type ScrollPosition = ReadonlyMap<string, Place>;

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
  const position = new Map<string, Place>([
    ['', { left: window.scrollX, top: window.scrollY, post: window.scrollY ? postIn(window) : undefined }],
  ]);
  for (const box of boxes) {
    const { id, isConnected, scrollLeft, scrollTop } = box;
    if (!isConnected) boxes.delete(box);
    else if (id && (scrollLeft || scrollTop) && box.closest('main'))
      position.set(id, { left: scrollLeft, top: scrollTop });
  }
  return position;
}

function postIn({ document, innerWidth, innerHeight }: Window): Place['post'] {
  const middle = document.elementFromPoint(innerWidth / 2, innerHeight / 2);
  const heading = middle?.closest('article')?.querySelector(':is(h1, h2)[id]');
  return heading ? { id: heading.id, top: heading.getBoundingClientRect().top } : undefined;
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
  signal.addEventListener('abort', () => {
    // Safari does not remember the heights that the cards had meanwhile.
    const post = postIn(window);
    root.removeAttribute(returningAttribute);
    if (post) window.scrollBy({ top: distanceTo(post, document), behavior: 'instant' });
  });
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
function scrollTo({ document }: Window, id: string, { left, top: lastTop, post }: Place): boolean {
  const box = id ? document.getElementById(id) : document.scrollingElement;
  if (!box) return false;
  const top = post && document.getElementById(post.id) ? box.scrollTop + distanceTo(post, document) : lastTop;
  if (Math.abs(box.scrollTop - top) > 1 || Math.abs(box.scrollLeft - left) > 1) {
    box.scrollTo({ left, top, behavior: 'instant' });
  }
  return Math.abs(box.scrollTop - top) <= 1 && Math.abs(box.scrollLeft - left) <= 1;
}

/** Returns how far the page has to be scrolled until the post stands where it was. */
function distanceTo({ id, top }: NonNullable<Place['post']>, document: Document): number {
  const heading = document.getElementById(id);
  return heading ? heading.getBoundingClientRect().top - top : 0;
}
