import { readFile } from 'node:fs/promises';
import { join } from 'node:path';

const fontSheet = /href="assets\/css\/(zaldek_theme_font_(main|general)_\d+\.css)/g;
const latinFace = /url\((fonts\/[^)]+-latin-\d+-normal\.woff2[^)]*)\)/g;

const fontsBySheet = new Map<string, string[]>();

/**
 * Names the club's fonts in the page's Link header. The browser would otherwise find them only after the style sheets,
 * draw the text in a fallback font first, and move it when they arrive.
 */
export async function withFontPreloads(page: Response, browserFolder: string): Promise<Response> {
  if (!page.body) return page;
  const html = Buffer.from(await page.arrayBuffer());
  // Decoding the page as UTF-8 and encoding it again is slow, and the addresses are ASCII.
  const sheets = [...html.toString('latin1', 0, html.indexOf('</head>')).matchAll(fontSheet)];
  const fonts = await Promise.all(sheets.map(([, sheet, kind]) => fontsOf(browserFolder, sheet, kind)));
  const links = [...new Set(fonts.flat())].map((font) => `</assets/css/${font}>; rel=preload; as=font; crossorigin`);
  const answer = new Response(html, page);
  if (links.length) answer.headers.append('Link', links.join(', '));
  return answer;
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
