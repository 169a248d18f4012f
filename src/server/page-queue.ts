import type { ServerResponse } from 'node:http';

/** More would need more memory and be no faster. Fewer would leave the processor idle while the platform responds. */
const drawnAtOnce = 32;
/** Whoever came later would wait for more than ten seconds. */
const longestQueue = 250;

type Draw<Page> = (left: AbortSignal) => Promise<Page>;

/** One drawing of a page, for everybody who has asked for the page before it starts. */
class Drawing<Page> {
  readonly page: Promise<Page>;
  start!: () => void;
  private readonly departure = new AbortController();
  private visitors = 0;

  constructor(draw: Draw<Page>, onAllLeft: () => void) {
    this.departure.signal.addEventListener('abort', onAllLeft);
    this.page = new Promise<void>((start) => (this.start = start)).then(() => draw(this.departure.signal));
  }

  addVisitor(visitor: ServerResponse): void {
    this.visitors++;
    visitor.once('close', () => {
      this.visitors--;
      if (!this.visitors) this.departure.abort();
    });
  }
}

/**
 * Draws a few pages at once, and none of them twice at once. The others wait. Nobody gets a drawing that started before
 * they asked, so that whoever has changed something sees it.
 */
export class PageQueue<Page> {
  private readonly waiting = new Map<string, Drawing<Page>>();
  private readonly started = new Set<string>();

  /** Returns nothing if too many pages are waiting. A page whose visitors have all left is not drawn. */
  add(key: string, visitor: ServerResponse, draw: Draw<Page>): Promise<Page> | undefined {
    let drawing = this.waiting.get(key);
    if (!drawing) {
      if (this.waiting.size >= longestQueue) return undefined;
      drawing = new Drawing(draw, () => this.waiting.get(key) === drawing && this.waiting.delete(key));
      this.waiting.set(key, drawing);
    }
    drawing.addVisitor(visitor);
    this.startNext();
    return drawing.page;
  }

  private startNext(): void {
    if (this.started.size >= drawnAtOnce) return;
    const next = [...this.waiting].find(([key]) => !this.started.has(key));
    if (!next) return;
    const [key, { page, start }] = next;
    this.waiting.delete(key);
    this.started.add(key);
    start();
    const end = () => {
      this.started.delete(key);
      this.startNext();
    };
    page.then(end, end);
  }
}
