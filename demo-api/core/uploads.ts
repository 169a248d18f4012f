import { FileAnswer, Refusal } from './api.ts';
import { perWorld } from './store.ts';

/** Holds the uploaded files, keyed by the URL prefix under which they are served. */
const files = perWorld(() => new Map<string, FileAnswer>());

/** Only these types are served inline, so that a browser never runs an upload. */
const shown = ['image/png', 'image/jpeg', 'image/gif', 'image/webp', 'application/pdf'];

/**
 * Stores a Base64 text or data URL and serves it for every path that begins with `address`. For example,
 * "/users/12/logo/" covers that image in all its sizes.
 */
export function keepFile(address: string, data: unknown): void {
  files().set(address, fileOf(data));
}

/** Decodes a Base64 text or data URL, and refuses an empty one. */
export function fileOf(data: unknown): FileAnswer {
  if (typeof data !== 'string' || !data) throw new Refusal(400, 'EINVALIDFILE');
  const [, type = 'image/jpeg', base64] = /^data:([\w.+/-]+);base64,(.*)$/s.exec(data) ?? ['', undefined, data];
  const content = Buffer.from(base64, 'base64');
  if (!content.length) throw new Refusal(400, 'EINVALIDFILE');
  return new FileAnswer(shown.includes(type) ? type : 'application/octet-stream', content);
}

export function dropFile(address: string): void {
  files().delete(address);
}

export function fileAt(path: string): FileAnswer | undefined {
  for (const [address, file] of files()) if (path.startsWith(address)) return file;
  return undefined;
}
