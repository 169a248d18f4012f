import type { Html } from '@core/records';
import { decodeHTML } from './decode-html';

const longest = 200;

/** Returns the beginning of a text without its markup, for search engines and link previews. */
export function summaryOf(text: Html | null, document: Document): string {
  const withoutTags = (text ?? '')
    // Each search ends at the next tag of its kind, or a text of many such tags would take minutes.
    .replace(/<(style|script)\b[^<]*(<(?!\/?\1\b)[^<]*)*<\/\1>/gi, '')
    .replace(/<(br|\/(p|div|li|h\d|blockquote|t[dh]))\b[^<>]*>/gi, ' ')
    .replace(/<[^>]*(>|$)/g, '');
  const plain = decodeHTML(withoutTags, document).replace(/\s+/g, ' ').trim();
  return plain && `${plain.slice(0, longest)}...`;
}
