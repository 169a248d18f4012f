import { FilterXSS } from 'xss';
import { decodeHTML } from '@shared/text/decode-html';
import { summaryOf } from '@shared/text/summary-of';

/** A page made with the content site's page builder needs that site's scripts, so it is shown and edited in a frame. */
export const isBuilderPage = (content: string | null | undefined): boolean => !!content?.includes('vc_row');

const markup = /^(a|abbr|b|br|code|del|div|em|font|h[1-6]|i|img|ins|mark|p|s|small|span|strike|strong|sub|sup|u)$/i;
const withoutMarkup = new FilterXSS({
  whiteList: {},
  stripIgnoreTagBody: ['script', 'style'],
  // What only looks like an element, as in "Campus <2027>", is text.
  onIgnoreTag: (tag) => (markup.test(tag) ? '' : undefined),
});

/** Returns a stored title, which may hold markup and character references, as plain text. */
export const plainTitle = (html: string, document: Document): string =>
  decodeHTML(withoutMarkup.process(html), document);

/** Returns the description for search engines. The page builder's marks, such as "[vc_row]", are no text. */
export const descriptionOf = (content: string, document: Document): string =>
  summaryOf(content.replace(/\[\/?vc_[^\]]*\]/g, ' '), document);
