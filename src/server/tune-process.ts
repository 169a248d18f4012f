import { setFlagsFromString } from 'node:v8';

/** Node's `encode` needs five times as long as `encodeInto` for a page with a character such as "€". */
class QuickTextEncoder extends TextEncoder {
  override encode(text = ''): Uint8Array<ArrayBuffer> {
    if (text.length < 10_000) return super.encode(text);
    const room = Buffer.allocUnsafe(text.length * 3);
    return new Uint8Array(room.subarray(0, this.encodeInto(text, room).written));
  }
}

/** Saves about a tenth of a render's processor time. After updating Node, check that with `e2e/bench/render.mjs`. */
export function tuneProcess(): void {
  // A rendered page survives minor collections. One thread copies it almost as fast as several, for far less work.
  setFlagsFromString('--no-parallel-scavenge');
  globalThis.TextEncoder = QuickTextEncoder;
}
