/*
 * Fetches the licence files from the served application and looks for a telling phrase in each.
 */
import { expect, test } from './fixtures.ts';

test('the licences of packages, icons and fonts are served with the application', async ({ request }) => {
  const cases = [
    ['/3rdpartylicenses.txt', 'Package: @angular/core'],
    ['/3rdpartylicenses.txt', 'Font Awesome Free License'],
    ['/assets/css/fonts/lato-LICENSE.txt', 'SIL Open Font License'],
    ['/assets/css/fonts/open-sans-condensed-LICENSE.txt', 'Apache License'],
  ];
  // The path serves as the assertion's message, so that a failure names the file.
  for (const [path, text] of cases) expect(await (await request.get(path)).text(), path).toContain(text);
});
