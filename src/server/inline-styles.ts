import { readFile } from 'node:fs/promises';
import { join } from 'node:path';

const sheetLink = /<link [^>]*\bhref="((?:[\w-]+\/)*)([\w-]+\.css)[^"]*"[^>]*>/g;

const stylesByFile = new Map<string, Promise<Buffer>>();

/**
 * Puts the style sheets that a page links to into the page itself. Otherwise the browser would have to fetch them before
 * it could draw anything. The address stays on the element, which tells the application what the page has.
 */
export async function withInlineStyles(html: Buffer, browserFolder: string): Promise<Buffer> {
  // Decoding the page as UTF-8 and encoding it again is slow, and the addresses are ASCII.
  const links = [...html.toString('latin1', 0, html.indexOf('</head>')).matchAll(sheetLink)];
  const parts: Buffer[] = [];
  let end = 0;
  for (const { 0: link, 1: folder, 2: file, index } of links) {
    const styles = await stylesOf(browserFolder, folder, file);
    // The development server has no such files.
    if (!styles.length) continue;
    const attributes = link.slice('<link'.length, -1).replace(' rel="stylesheet"', '');
    parts.push(
      html.subarray(end, index),
      Buffer.from(`<style${attributes}>`, 'latin1'),
      styles,
      Buffer.from('</style>'),
    );
    end = index + link.length;
  }
  return Buffer.concat([...parts, html.subarray(end)]);
}

function stylesOf(browserFolder: string, folder: string, file: string): Promise<Buffer> {
  const name = folder + file;
  let styles = stylesByFile.get(name);
  if (!styles) {
    styles = readFile(join(browserFolder, name), 'utf8').then(
      // The page's own addresses start at the root.
      (css) => Buffer.from(css.replace(/url\((["']?)(?![a-z]+:|["'/#])/g, `url($1${folder}`)),
      () => Buffer.alloc(0),
    );
    stylesByFile.set(name, styles);
  }
  return styles;
}
