/*
 * Runs themeVariables on the neutral theme with a few colours replaced, and checks the readable
 * colours derived from them. Colours go in as "hue,saturation,lightness" and come out as CSS
 * values.
 */
import { neutralTheme, themeVariables } from './club-theme';

it.each([
  // colour, link text, text on a bar where white was chosen
  ['yellow', '50,100,50', 'hsl(50, 100%, 24%)', '#000000'],
  ['white', '0,0,100', 'hsl(0, 0%, 41%)', '#000000'],
  ['white with a hue', '0,100,100', 'hsl(0, 0%, 41%)', '#000000'],
  ['light grey', '0,0,80', 'hsl(0, 0%, 41%)', '#000000'],
  ['black', '0,0,0', 'hsl(0, 0%, 0%)', '#ffffff'],
  ['mid red', '0,70,40', 'hsl(0, 70%, 40%)', '#ffffff'],
])('texts stay readable in %s', (_name, colour, link, bar) => {
  const shown = Object.fromEntries(
    themeVariables({ ...neutralTheme, linkColor: colour, primaryZaldek: colour, primaryZaldekText: '#fff' }),
  );
  // "#fff" and "#ffffff" are the same white, so either spelling passes.
  expect([shown['--link-ink'], shown['--on-primary'].replace(/^#fff$/, '#ffffff')]).toEqual([link, bar]);
  expect(shown['--primary-zaldek-text'], 'the stored colour').toBe('#fff');
});

// The edge is expected only where the colour is too close to the page: "220,90,56" needs none.
it.each([
  ['0,0,100', 'inset 0 0 0 1px hsl(0, 0%, 41%)'],
  ['50,100,50', 'inset 0 0 0 1px hsl(50, 100%, 24%)'],
  ['220,90,56', 'none'],
])('buttons in %s can be told from the page', (colour, edge) => {
  expect(Object.fromEntries(themeVariables({ ...neutralTheme, primaryZaldek: colour }))['--button-edge']).toBe(edge);
});
