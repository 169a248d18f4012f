import { FilterXSS } from 'xss';
import { decodeHTML } from '@shared/text/decode-html';

/** A page made with the content site's page builder needs that site's scripts, so it is shown and edited in a frame. */
export const isBuilderPage = (content: string | null | undefined): boolean => !!content?.includes('vc_row');

const withoutMarkup = new FilterXSS({ whiteList: {}, stripIgnoreTag: true, stripIgnoreTagBody: ['script', 'style'] });

/** Returns a stored title, which may hold markup and character references, as plain text. */
export const plainTitle = (html: string, document: Document): string =>
  decodeHTML(withoutMarkup.process(html), document);

/** Returns the description for search engines: the first 200 characters of the text. */
export const descriptionOf = (content: string, document: Document): string =>
  `${decodeHTML(content.replace(/<[^>]*(>|$)/g, ''), document).slice(0, 200)}...`;
