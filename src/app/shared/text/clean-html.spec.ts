/*
 * Runs cleanHtml on hostile and on ordinary markup. Two tables compare its exact output: in the
 * first, something must be removed or rewritten, while in the second the markup must come back
 * letter for letter. The remaining tests guard the reading time, one by counting the letters that
 * pass through `replace`, the other by repeating unfinished tags 100,000 times.
 */
import { cleanHtml } from './clean-html';

// A value that keptValue turns into "" takes its attribute with it, so a class without permitted
// names vanishes. A style follows the library's own rules instead and stays as a bare `style` once
// every declaration is gone.
it.each([
  // Scripts
  ['<p onclick="a()">x<script>a()</script></p>', '<p>x</p>'],
  ['<p\nonclick=a()>x</p><p/onclick=a()>y</p>', '<p>x</p>y</p>'],
  ['<<p>img src=x onerror=a()>', '&lt;<p>img src=x onerror=a()&gt;'],
  ['<svg><script>a()</script></svg>x<!--', 'x'],
  ['<img src="IMAGE/png;base64,AAAA" onerror="a()">', '<img src="data:IMAGE/png;base64,AAAA">'],
  ['<a href="javascript:a()">x</a>', '<a>x</a>'],
  ['<a href="java&#x09;script:a()">x</a>', '<a>x</a>'],
  ['<a href="&#106;avascript:a()">x</a>', '<a>x</a>'],
  ['<a href="javascript&colon;a()">x</a>', '<a>x</a>'],
  ['<a href="/es?a=1&amp;b=2" target="_top">x</a>', '<a href="/es?a=1&amp;b=2">x</a>'],
  // Links whose page could replace the reader's tab
  ...['<a target="_blank" rel="opener">x</a>', '<a rel=OPENER target=_blank>x</a>', '<a target="_blank">x</a>'].map(
    (link) => [link, '<a rel="noopener noreferrer" target="_blank">x</a>'],
  ),
  // Frames and forms
  ['<iframe src="https://example.org/sign-in"></iframe>x', 'x'],
  ['<iframe src="https://www.youtube.com.evil.example/embed/1"></iframe>x', 'x'],
  ['<iframe srcdoc="<script>a()</script>"></iframe>x', 'x'],
  ['<form action="https://example.org"><input name="password"><button>x</button></form>', 'x'],
  // Styles that cover or change the page
  ['<style>body { display: none }</style><link rel="stylesheet" href="https://example.org/a.css">x', 'x'],
  ['<p class="ql-align-center cdk-overlay-backdrop">x</p>', '<p class="ql-align-center">x</p>'],
  ['<p class="ql-snow"><b class="ql-size-large ql-tooltip">x</b></p>', '<p><b class="ql-size-large">x</b></p>'],
  ['<p style="color: red; position: fixed; inset: 0; z-index: 9999">x</p>', '<p style="color:red;">x</p>'],
  ['<p style="color:/*(*/red;position:fixed;/*)*/">x</p>', '<p style>x</p>'],
  ['<p style="color:\\(;position:fixed;\\)">x</p>', '<p style>x</p>'],
  ['<p style="float: left; margin: 0 0 1em -500px">x</p>', '<p style="float:left;">x</p>'],
  ['<p style="margin-top: calc(0px - 500px)">x</p>', '<p style>x</p>'],
  ['<dialog open>x</dialog>', 'x'],
])('cleans %s', (written, shown) => {
  expect(cleanHtml(written)).toBe(shown);
});

// The link's own rel is not on the allow-list and is dropped; onTagAttr writes the same one again
// ahead of target, so the row holds only in this order.
it.each([
  '<iframe class="ql-video" src="https://www.youtube.com/embed/1" frameborder="0" allowfullscreen="true"></iframe>',
  '<table><tbody><tr><td colspan="2">x</td></tr></tbody></table>',
  '<a href="https://example.org" rel="noopener noreferrer" target="_blank">x</a>',
  '<a href="mailto:club@example.org">x</a>',
  '<ol><li value="2">x</li></ol>',
  '<span style="color:rgb(230, 0, 0); background-color:#ffff00;">Pan &amp; sal</span>',
  '<img src="https://example.org/a.png" width="80" style="float:left; margin:0px 1em 1em 0px;">',
])('keeps %s', (written) => {
  expect(cleanHtml(written)).toBe(written);
});

it('reads a tag of thousands of attributes a few times only, and keeps those it knows', () => {
  const words = 'x '.repeat(100);
  // Two blanks in each of 3,000 repeats lift the tag far above mostBlanks, so it takes the path
  // through shortened. The alt has blanks and a double quote of its own, which must survive that
  // path.
  const html = `<img ${'a=b c '.repeat(3000)}src="/a.png" onerror="a()" alt='${words}"'>`;
  // Taken before the spy is set, since the mock would otherwise call itself without end.
  const { replace } = String.prototype;
  let lettersRead = 0;
  const reading = vi.spyOn(String.prototype, 'replace').mockImplementation(function (this: string, ...change) {
    lettersRead += this.length;
    return Reflect.apply(replace, this, change);
  });
  const shown = cleanHtml(html);
  reading.mockRestore();
  expect(shown).toBe(`<img src="/a.png" alt="${words}&quot;">`);
  // The text has about 18,000 letters, so the limit is near 365,000. Reading it again at each of
  // 6,000 blanks would come to over 100 million.
  expect(lettersRead).toBeLessThan(20 * html.length);
});

// Reading to the end of the text from each of these tags would take longer than a test may.
it.each(['<iframe>', '<p ', '<a href="', "<a title='", '<img src=', '<style ', '<!--', '< '])(
  'comes to an end with a text of %s only',
  (tag) => expect(cleanHtml(tag.repeat(100_000))).not.toContain('<iframe'),
);
