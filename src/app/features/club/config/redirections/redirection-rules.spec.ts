/*
 * Checks the path rules one by one and the search for loops, with tables of paths and expected
 * results.
 */
import { FormControl } from '@angular/forms';
import { languageValidator, leadsBack, linkValidator, onlyOneValidator, slashValidator } from './redirection-rules';

describe('a redirection', () => {
  it.each([
    ['/team/select', 'https://club.example', []],
    ['/team/select', '', []],
    ['/escuela', null, []],
    ['', null, []],
    ['team/select', null, ['slash']],
    ['https://club.example/team', 'https://club.example', ['document', 'slash']],
    ['//elsewhere.example', null, ['document']],
    ['/es/team', null, ['language']],
  ])('to "%s" in the club at "%s" has the errors %j', (path, clubUrl, errors) => {
    // The errors are compared as an ordered list, so the order of these validators shows in the
    // expected keys.
    const control = new FormControl(path, [linkValidator(clubUrl), slashValidator, languageValidator(['es'])]);
    expect(Object.keys(control.errors ?? {})).toEqual(errors);
  });

  // The first two form a chain from /b by /c to /a. The last two lead to each other, which proves
  // that the search ends in a loop that never touches the old path.
  const others = [
    { oldUrl: '/b', newUrl: '/c' },
    { oldUrl: '/c', newUrl: '/a' },
    { oldUrl: '/x', newUrl: '/y' },
    { oldUrl: '/y', newUrl: '/x' },
  ];

  // Only 'es' is an active language, so /es/a counts as /a, while /fr/team remains a page of its
  // own.
  it.each([
    ['/a', '/a/', true],
    ['/es/a', '/a', true],
    ['/a', '/b', true],
    ['/fr/team', '/team', false],
    ['/d', '/b', false],
    ['/a', '/x', false],
  ])('from %s to %s leads back: %s', (oldUrl, newUrl, expected) => {
    expect(leadsBack({ oldUrl, newUrl }, others, ['es'])).toBe(expected);
  });

  // Spaces and a final slash are ignored, but a language is not, unlike in the search for loops.
  it.each([
    ['/b/', true],
    [' /b', true],
    ['/es/b', false],
    ['/a', false],
    ['', false],
  ])('from "%s" repeats another one: %s', (oldUrl, expected) => {
    expect(onlyOneValidator(others)(new FormControl(oldUrl))).toEqual(expected ? { duplicate: true } : null);
  });
});
