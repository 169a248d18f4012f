import { escapeAttrValue, FilterXSS, friendlyAttrValue } from 'xss';
import type { IFilterXSSOptions } from 'xss';
import { isSafeLink } from '@core/addresses';
import { environment } from '@environments/environment';

const look = ['class', 'style', 'dir'];
const size = ['width', 'height'];
const cell = [...look, 'colspan', 'rowspan', 'scope'];
const plainTags =
  'h1 h2 h3 h4 h5 h6 p div span br hr blockquote pre code b strong i em u s sub sup small ul li dl dt dd ' +
  'figure figcaption table caption thead tbody tfoot tr';
const styles =
  'color background-color text-align vertical-align font-weight font-style text-decoration float display width ' +
  'max-width padding-left';
const margins = 'margin margin-top margin-right margin-bottom margin-left';
/** Without comments, escapes and semicolons, so a value cannot hide a second declaration. */
const styleValue = /^[\w\s#%.,()-]*$/;
/** Neither negative nor computed, so a margin cannot pull a text over its surroundings. */
const marginValue = /^[\w\s%.]*$/;
/**
 * The classes that the editor writes into a text. Any other could pick up styles of the application or of the editor's
 * own bars, some of which float over the page.
 */
const textClass =
  /(?<![\w-])ql-(?:(?:align|bg|color|direction|font|indent|size)-[\w-]+|video|syntax|code-block(?:-container)?)(?![\w-])/g;
const allowing = (names: string, value: RegExp) => Object.fromEntries(names.split(' ').map((name) => [name, value]));

/** A relative link has no colon or character reference ahead of its path, so a browser cannot read a scheme into it. */
const isLink = (link: string) => isSafeLink(link) || /^[^:&]*([/?#]|$)/.test(link);

/** Whether a text may show the player at an address, which must be one of a known provider. */
export function isVideoFrame(source: string): boolean {
  const { players, embedHosts } = environment.video;
  if (!URL.canParse(source)) return false;
  const { protocol, hostname, href } = new URL(source);
  const isPlayer = Object.values(players).some((player) => href.startsWith(`${player}/`));
  return isPlayer || (protocol === 'https:' && embedHosts.includes(hostname));
}

/** Returns the value that an attribute keeps, "" to drop it, or undefined for the library's own rules. */
function keptValue(tag: string, name: string, value: string): string | undefined {
  if (name === 'class') return (value.match(textClass) ?? []).join(' ');
  if (name === 'target') return value === '_blank' ? value : '';
  if (tag === 'a' && name === 'href') return isLink(value) ? value : '';
  if (tag === 'iframe' && name === 'src') return isVideoFrame(value) ? value : '';
  if (tag !== 'img' || name !== 'src') return undefined;
  // Some stored pictures lack the scheme of their data URL.
  if (/^image\/[\w.+-]+;base64,/i.test(value)) return `data:${value}`;
  return /^(data:image\/|https?:\/\/|\/)/i.test(value) ? value : '';
}

/** The library reads a value letter by letter, which would stop the rendering server for a while at each photo. */
const plainPicture = /^(data:)?image\/[\w.+-]+;base64,[\w+/=]*$/i;

const options: IFilterXSSOptions = {
  whiteList: {
    ...Object.fromEntries(plainTags.split(' ').map((tag) => [tag, look])),
    a: [...look, 'href', 'title', 'target'],
    img: [...look, ...size, 'src', 'alt', 'title'],
    iframe: [...look, ...size, 'src', 'title', 'allowfullscreen', 'frameborder'],
    ol: [...look, 'start'],
    li: [...look, 'value'],
    td: cell,
    th: cell,
  },
  css: { whiteList: { ...allowing(styles, styleValue), ...allowing(margins, marginValue) } },
  stripIgnoreTag: true,
  stripIgnoreTagBody: ['script', 'style'],
  onTagAttr(tag, name, value, isAllowed) {
    const text = plainPicture.test(value) ? value : friendlyAttrValue(value);
    const kept = isAllowed ? keptValue(tag, name, text) : undefined;
    // The page behind a link could otherwise replace the tab that it was opened from, by a false sign-in page for example.
    const safety = kept && name === 'target' ? 'rel="noopener noreferrer" ' : '';
    return kept && `${safety}${name}="${escapeAttrValue(kept)}"`;
  },
};

const attributeFilter = new FilterXSS(options);
const mostBlanks = 50;
const knownNames = [...new Set(Object.values(options.whiteList!).flat())].join('|');
const knownAttribute = new RegExp(`(?<=\\s)(${knownNames})=("[^"]*"|'[^']*'|[^\\s"'>]+)`, 'gi');

/** Leaves a tag only the attributes that the filter knows, each once. */
function shortened(name: string, tag: string): string {
  const attributes = [...tag.matchAll(knownAttribute)].map(([text, key]) => [key.toLowerCase(), text]);
  return `<${[name, ...Object.values(Object.fromEntries(attributes))].join(' ')}>`;
}

/** This filter needs no DOM, so the rendering server and the browser produce the same page. */
const filter = new FilterXSS({
  ...options,
  onTag(name, tag, { isWhite, isClosing }) {
    // The library reads the whole tag again at each blank. A tag with thousands would stop the rendering server.
    if (!isWhite || isClosing || (tag.match(/\s/g)?.length ?? 0) <= mostBlanks) return undefined;
    return attributeFilter.process(shortened(name, tag));
  },
});

/**
 * The one allow-list for HTML written by people. The result holds nothing that could run, no frames other than video
 * players, and no styles that reach beyond the text.
 */
export const cleanHtml = (html: string): string =>
  filter.process(html).replace(/<iframe(?![^>]* src=")[^>]*>([^<]*(<(?!\/?iframe)[^<]*)*<\/iframe>)?/g, '');
