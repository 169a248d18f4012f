/*
 * Pins how stored page content becomes plain text for descriptions and titles, including broken
 * and look-alike markup.
 */
import { descriptionOf, plainTitle } from './content-page';

it('describes and names a page in plain text', () => {
  expect(descriptionOf('<p>Pan &amp; sal</p><img src="', document)).toBe('Pan & sal...');
  // The 203 are 200 characters of text and the three dots.
  expect(descriptionOf('x'.repeat(500), document)).toHaveLength(203);
  expect(descriptionOf('<h2>Campus</h2><p>En julio.</p><p>Ven.</p>', document)).toBe('Campus En julio. Ven....');
  expect(descriptionOf('[vc_row][vc_column width="1/2"]Jugar[/vc_column][/vc_row]', document)).toBe('Jugar...');
  expect(plainTitle('<b>Padres</b> &amp; madres<script>a()</script>', document)).toBe('Padres & madres');
  // `2027` and `Sub-12` are no element names, so they stay.
  expect(plainTitle('Campus <2027> <Sub-12> <i>A</i> < B', document)).toBe('Campus <2027> <Sub-12> A < B');
});
