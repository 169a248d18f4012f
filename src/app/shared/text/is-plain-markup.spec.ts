/*
 * Checks that isPlainMarkup accepts bare formatting tags and refuses other uses of "<", even an
 * unclosed comment. A lone ">" passes, since only "<" is examined.
 */
import { isPlainMarkup } from './is-plain-markup';

it.each([
  ['<p>Uno <strong>dos</strong><br>&lt;tres&gt;</p><ul><li>a > b</li></ul>', true],
  ['<p onclick="x()">a</p>', false],
  ['<p\nonclick=x()>a</p>', false],
  ['<p/onclick=x()>a</p>', false],
  ['<p>a</p><script>x()</script>', false],
  ['<svg><p>a</p>', false],
  ['<<p>img src=x onerror=x()>', false],
  ['<p>a</p><!--', false],
  ['<a href="javascript:x()">a</a>', false],
])('%j is plain markup: %s', (html, expected) => expect(isPlainMarkup(html)).toBe(expected));
