import { readdirSync, readFileSync } from 'node:fs';
import { registerHooks } from 'node:module';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';

/**
 * Reads the server's scripts into memory. They are run when a page first needs them, and by then a new version may have
 * taken their place in the folder. To run them all at the start would take seconds and hundreds of megabytes.
 */
export function keepScripts(folder: string): void {
  const files = readdirSync(folder, { recursive: true, encoding: 'utf8' }).filter((file) => file.endsWith('.mjs'));
  const scripts = new Map(
    files.map((file) => join(folder, file)).map((path) => [pathToFileURL(path).href, readFileSync(path)]),
  );
  registerHooks({
    resolve: (name, context, next) => {
      const url = name.startsWith('.') ? new URL(name, context.parentURL).href : '';
      return scripts.has(url) ? { url, shortCircuit: true } : next(name, context);
    },
    load: (url, context, next) => {
      const source = scripts.get(url);
      return source ? { source, format: 'module', shortCircuit: true } : next(url, context);
    },
  });
}
