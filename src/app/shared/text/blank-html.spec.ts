/*
 * Runs isBlankHtml over texts with and without visible content; a picture counts as content even
 * without a letter beside it.
 */
import { isBlankHtml } from './blank-html';

it.each([
  [null, true],
  ['<p> &nbsp;</p><p><br></p>', true],
  ['<p>\u00a0</p>', true],
  ['<p>a</p>', false],
  ['<p>0</p>', false],
  ['<p><img src="/a.png"></p>', false],
])('tells whether %j shows nothing: %s', (html, isBlank) => expect(isBlankHtml(html)).toBe(isBlank));
