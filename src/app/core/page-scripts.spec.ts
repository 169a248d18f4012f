/*
 * Checks `isMissingScript` against the wording of three browsers and one ordinary fault.
 */
import { isMissingScript } from './page-scripts';

// The last error is a TypeError as well, so its text alone has to rule it out.
it.each([
  ['Chromium', new TypeError('Failed to fetch dynamically imported module: https://club.example/chunk-a.js'), true],
  ['Firefox', new TypeError('error loading dynamically imported module: https://club.example/chunk-a.js'), true],
  ['Safari', new TypeError('Importing a module script failed.'), true],
  ['a fault of the page', new TypeError("Cannot read properties of undefined (reading 'id')"), false],
])('tells a script that did not arrive from other errors: %s', (_, error, isMissing) => {
  expect(isMissingScript(error)).toBe(isMissing);
});
