import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { earlyReads } from './early-reads';

const fontSheet = /href="assets\/css\/(zaldek_theme_font_(main|general)_\d+\.css)/g;
const latinFace = /url\((fonts\/[^)]+-latin-\d+-normal\.woff2[^)]*)\)/g;
const firstPicture = /<img [^>]*\bfetchpriority="high"[^>]*? src="(https?:[\w./:?&=;%~+-]+)"/g;

const fontsBySheet = new Map<string, string[]>();

/**
 * Returns the Link header entries for the largest pictures of the page and for the club's fonts. The browser would
 * otherwise find them only once it has read that far, and show an empty place or a fallback font for longer.
 */
export async function preloads(html: Buffer, browserFolder: string): Promise<string[]> {
  // Decoding the page as UTF-8 and encoding it again is slow, and the addresses are ASCII.
  const page = html.toString('latin1');
  const pictures = [...page.matchAll(firstPicture)].map(
    ([, address]) => `<${address.replaceAll('&amp;', '&')}>; rel=preload; as=image; fetchpriority=high`,
  );
  const sheets = [...page.slice(0, page.indexOf('</head>')).matchAll(fontSheet)];
  const fonts = await Promise.all(sheets.map(([, sheet, kind]) => fontsOf(browserFolder, sheet, kind)));
  const links = [...new Set(fonts.flat())].map((font) => `</assets/css/${font}>; rel=preload; as=font; crossorigin`);
  return [...pictures, ...links];
}

/** The faces that every page uses: bold for titles, regular and bold for text. */
async function fontsOf(browserFolder: string, sheet: string, kind: string): Promise<string[]> {
  const known = fontsBySheet.get(sheet);
  if (known) return known;
  // The development server has no such folder.
  const css = await readFile(join(browserFolder, 'assets/css', sheet), 'utf8').catch(() => '');
  const faces = [...css.matchAll(latinFace)].map(([, file]) => file);
  if (!faces.length) return [];
  const fonts = [...(kind === 'general' ? faces.slice(0, 1) : []), ...faces.slice(-1)];
  fontsBySheet.set(sheet, fonts);
  return fonts;
}

/** Stands as text in the page's source, so it uses nothing from outside. */
function fetchScripts(names: string[]): void {
  for (const href of names) {
    document.head.append(
      Object.assign(document.createElement('link'), { rel: 'modulepreload', fetchPriority: 'low', href }),
    );
  }
}

const modulePreload = /<link rel="modulepreload" href="([^"]+)">\s*/g;

/**
 * A page that the browser draws needs about a hundred scripts. They are asked for at once, but with low priority, so that
 * the application can start while they arrive. What the page reads first is asked for meanwhile.
 */
export function withEarlyStart(html: Buffer, address: string): Buffer {
  const page = html.toString('latin1');
  const [texts, ...names] = [...page.matchAll(modulePreload)].map(([, name]) => name);
  const source = page
    .replaceAll(modulePreload, '')
    .replace(/<base .*?>/, (base) => base + earlyReads(address, texts))
    .replace('</body>', (end) => `<script>(${fetchScripts.toString()})(${JSON.stringify(names)})</script>${end}`);
  return Buffer.from(source, 'latin1');
}
