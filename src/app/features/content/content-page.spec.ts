import { descriptionOf, plainTitle } from './content-page';

it('describes and names a page in plain text', () => {
  expect(descriptionOf('<p>Pan &amp; sal</p><img src="', document)).toBe('Pan & sal...');
  expect(descriptionOf('x'.repeat(500), document)).toHaveLength(203);
  expect(plainTitle('<b>Padres</b> &amp; madres<script>a()</script>', document)).toBe('Padres & madres');
});
