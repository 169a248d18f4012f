/*
 * Checks that each layout with `sponsors` has exactly one 'footer' widget, counted over both side
 * columns together.
 */
import { pageLayouts } from './page-layouts';

const withSponsors = Object.entries(pageLayouts).filter(([, { sponsors }]) => sponsors);

it.each(withSponsors)('the public layout "%s" links to the legal pages once', (_name, { left, right }) => {
  expect([...left, ...right].filter((widget) => widget === 'footer')).toHaveLength(1);
});
