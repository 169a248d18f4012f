import { FileAnswer, Refusal } from './api.ts';
import { perWorld } from './store.ts';

/** Files that people sent, by the beginning of the address under which they are served from then on. */
const files = perWorld(() => new Map<string, FileAnswer>());

/** Only these are shown as what they are; a browser must never run something that was uploaded. */
const shown = ['image/png', 'image/jpeg', 'image/gif', 'image/webp', 'application/pdf'];

/**
 * Keeps a Base64 text or data address. From now on it is the answer to every address that begins with `address`, so
 * "/users/12/logo/" stands for the picture in all its sizes.
 */
export function keepFile(address: string, data: unknown): void {
  if (typeof data !== 'string' || !data) throw new Refusal(400, 'EINVALIDFILE');
  const [, type = 'image/jpeg', base64] = /^data:([\w.+/-]+);base64,(.*)$/s.exec(data) ?? ['', undefined, data];
  const content = Buffer.from(base64!, 'base64');
  if (!content.length) throw new Refusal(400, 'EINVALIDFILE');
  files().set(address, new FileAnswer(shown.includes(type) ? type : 'application/octet-stream', content));
}

export function dropFile(address: string): void {
  files().delete(address);
}

export function fileAt(path: string): FileAnswer | undefined {
  for (const [address, file] of files()) if (path.startsWith(address)) return file;
  return undefined;
}
