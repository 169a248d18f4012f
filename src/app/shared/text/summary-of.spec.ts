import { summaryOf } from './summary-of';

it.each([
  [null, ''],
  ['', ''],
  ['<p>Hola</p>', 'Hola...'],
  [`<p>${'a'.repeat(250)}</p>`, `${'a'.repeat(200)}...`],
  ['abc <img src="x', 'abc...'],
  ['<p>Padres&nbsp;&amp; <b>ma</b>dres</p><p>1 &lt; 2<br>caf&eacute;</p>', 'Padres & madres 1 < 2 café...'],
  ['<p><br></p>', ''],
  ['<style>p { color: red }</style><p>Hola</p>', 'Hola...'],
])('describes %j to search engines', (text, description) => expect(summaryOf(text, document)).toBe(description));

// Reading to the end of the text from each of these tags would take longer than a test may.
it.each(['<style ', '<script>', '<br ', '<'])('comes to an end with a text of %s only', (tag) =>
  expect(summaryOf(`Hola${tag.repeat(100_000)}`, document)).toBe('Hola...'),
);
