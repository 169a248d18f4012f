/*
 * Pins down how stored page HTML is cleaned for display and how titles and descriptions become
 * plain text. One table pairs stored markup with what must be shown, the other lists markup that
 * must come back unchanged, character for character.
 */
import { descriptionOf, plainTitle } from '../content-page';
import { cleanContent } from './clean-content';

// Three link rows write the script scheme with character references, which a comparison of the raw
// text would miss; the link loses its `href` but keeps its text. The frame rows show that a host
// must match as a whole, not just by its beginning.
it.each([
  ['<p onclick="a()">x<script>a()</script></p>', '<p>x</p>'],
  ['<a href="javascript:a()">x</a>', '<a>x</a>'],
  ['<a href="java&#x09;script:a()">x</a>', '<a>x</a>'],
  ['<a href="&#106;avascript:a()">x</a>', '<a>x</a>'],
  ['<a href="javascript&colon;a()">x</a>', '<a>x</a>'],
  ['<a href="/es?a=1&amp;b=2" target="_top">x</a>', '<a href="/es?a=1&amp;b=2">x</a>'],
  ['<img src="IMAGE/png;base64,AAAA" onerror="a()">', '<img src="data:IMAGE/png;base64,AAAA">'],
  ['<iframe src="https://www.youtube.com.evil.example/embed/1"></iframe>x', 'x'],
  ['<iframe srcdoc="<script>a()</script>"></iframe>x', 'x'],
  ['<p class="ql-align-center visually-hidden">x</p>', '<p class="ql-align-center">x</p>'],
  ['<p style="color: red; position: fixed">x</p>', '<p style="color:red;">x</p>'],
])('cleans %s', (stored, shown) => {
  expect(cleanContent(stored)).toBe(shown);
});

it.each([
  '<iframe src="https://www.youtube.com/embed/1" allowfullscreen></iframe>',
  '<table><tbody><tr><td colspan="2">x</td></tr></tbody></table>',
  '<a href="mailto:club@example.org">x</a>',
])('keeps %s', (stored) => {
  expect(cleanContent(stored)).toBe(stored);
});

it('describes and names a page in plain text', () => {
  expect(descriptionOf('<p>Pan &amp; sal</p><img src="', document)).toBe('Pan & sal...');
  // 203 is 200 characters of text plus the three dots that the short description above ends in as
  // well.
  expect(descriptionOf('x'.repeat(500), document)).toHaveLength(203);
  expect(plainTitle('<b>Padres</b> &amp; madres<script>a()</script>', document)).toBe('Padres & madres');
});
