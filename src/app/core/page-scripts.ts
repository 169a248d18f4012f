/** Every browser words it differently when `import()` gets no script, but all of them speak of importing a module. */
export function isMissingScript(error: unknown): boolean {
  return error instanceof TypeError && /import(ed|ing a) module/i.test(error.message);
}

/** Whether the server still has the version that this page runs. It is null while the server cannot be reached. */
export async function isVersionOnServer(): Promise<boolean | null> {
  // The name of the main script changes whenever another script does.
  const main = document.querySelector<HTMLScriptElement>('script[type=module][src]')!;
  const response = await fetch(main.src, { method: 'HEAD', cache: 'no-store' }).catch(() => null);
  return response?.status === 404 ? false : response?.ok || null;
}

let isGone = false;
/** Whether a script was lost because a new version has replaced those of this page. Only a new document helps then. */
export const isReplaced = () => isGone;

/** The scripts that have arrived or are being loaded, by their paths. */
const scripts = new Map<string, Promise<unknown>>();

/**
 * Stands in for `import()` in every script of a web build (scripts/compress.mjs). It asks again for a script that is
 * lost in a short gap of the connection, because Angular never repeats the load of a `@defer` block that has failed.
 */
export function importPatiently(path: string): Promise<unknown> {
  const known = scripts.get(path);
  if (known) return known;
  const script = load(path);
  scripts.set(path, script);
  script.catch(() => scripts.delete(path));
  return script;
}

async function load(path: string): Promise<unknown> {
  for (const pause of [500, 1500, 3000]) {
    try {
      return await import(/* @vite-ignore */ path);
    } catch (error) {
      if (!isMissingScript(error)) throw error;
      isGone = (await isVersionOnServer()) === false;
      if (isGone) throw error;
    }
    await new Promise((resolve) => setTimeout(resolve, pause));
  }
  // Firefox remembers that a script has failed, and asks for it again only under another URL.
  return import(/* @vite-ignore */ path).catch(() => import(/* @vite-ignore */ `${path}?${Date.now()}`));
}
