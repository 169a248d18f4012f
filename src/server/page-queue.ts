import type { ServerResponse } from 'node:http';

// The unit tests are bundled as for a browser, where Node's modules cannot be imported.
const { subscribe } = process.getBuiltinModule('node:diagnostics_channel');
const { finished } = process.getBuiltinModule('node:stream');
const { setImmediate: nextTurn } = process.getBuiltinModule('node:timers/promises');

/** More would need more memory and be no faster. Fewer would leave the processor idle while the platform responds. */
const drawnAtOnce = 32;
/** Whoever came later would wait for more than ten seconds. */
const longestQueue = 250;

let connections = 0;
subscribe('net.server.socket', () => connections++);

/**
 * Waits until nobody stands at the door. Node lets one connection in per turn of its event loop, and a turn takes long
 * while many pages are drawn. Without this, most visitors of a burst would wait where the queue cannot see them, and so
 * would a balancer that asks for the server's health.
 */
async function letEverybodyIn(): Promise<void> {
  let before: number;
  do {
    before = connections;
    await nextTurn();
  } while (connections > before);
}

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
    // Also tells of somebody who has left already, unlike the event.
    finished(visitor, () => {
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
  private isStarting = false;

  /** Returns nothing if too many pages are waiting. A page whose visitors have all left is not drawn. */
  add(key: string, visitor: ServerResponse, draw: Draw<Page>): Promise<Page> | undefined {
    let drawing = this.waiting.get(key);
    if (!drawing) {
      if (this.waiting.size >= longestQueue) return undefined;
      drawing = new Drawing(draw, () => this.waiting.get(key) === drawing && this.waiting.delete(key));
      this.waiting.set(key, drawing);
    }
    drawing.addVisitor(visitor);
    void this.startPages();
    return drawing.page;
  }

  private async startPages(): Promise<void> {
    if (this.isStarting) return;
    this.isStarting = true;
    while (this.next()) {
      await letEverybodyIn();
      // The visitors of a page may have left meanwhile.
      const next = this.next();
      if (next) this.start(...next);
    }
    this.isStarting = false;
  }

  private next(): [string, Drawing<Page>] | undefined {
    if (this.started.size >= drawnAtOnce) return undefined;
    return [...this.waiting].find(([key]) => !this.started.has(key));
  }

  private start(key: string, { page, start }: Drawing<Page>): void {
    this.waiting.delete(key);
    this.started.add(key);
    start();
    const end = () => {
      this.started.delete(key);
      void this.startPages();
    };
    page.then(end, end);
  }
}
