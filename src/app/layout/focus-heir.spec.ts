/*
 * Checks `heirOf` on small pages: each case draws `before`, records the place of the focused
 * element, replaces the marked elements with `after` and compares the result with the element
 * whose id is `heir`.
 */
import { heirOf, placeOf } from './focus-heir';

/**
 * The link is control 0 of its row and the button control 1, so in the next row the heir must be
 * the button, too.
 */
const item = (mark: string, focus = '') =>
  `<tr ${mark}><td><a href="#">Name</a><button ${focus}>Remove</button></td></tr>`;
const table = (...rows: string[]) => `<table><tbody>${rows.join('')}</tbody></table>`;

/** The control with `autofocus` has the focus, and what is marked as `gone` is replaced. */
it.each([
  ['the same button of the next row', table(item('gone', 'autofocus'), item('', 'id=heir')), ''],
  [
    'the next row after several removed ones',
    table(item('gone'), item(''), item('gone', 'autofocus'), item('', 'id=heir')),
    '',
  ],
  ['the last row after a removal at the end', table(item('', 'id=heir'), item('gone', 'autofocus')), ''],
  ['the same place of a list that is drawn anew', table(item('gone', 'autofocus')), item('', 'id=heir')],
  [
    'the same field of a form that loads again',
    '<p gone><input><input autofocus></p>',
    '<p><input><input id=heir></p>',
  ],
  ['nobody while that form loads', '<form gone><button autofocus>Next</button></form>', '<p>Loading</p>'],
  ['what stands beside it', '<p><button gone autofocus>Undo</button><a href="#" id=heir>Help</a></p>', ''],
])('passes the focus on to %s', (_case, before, after) => {
  vi.spyOn(Element.prototype, 'checkVisibility').mockReturnValue(true);
  document.body.innerHTML = `<main id="main-content"><div>${before}</div></main>`;
  // Must be taken before the replacement, since it reads the rows and ancestors from the attached
  // element.
  const place = placeOf(document.querySelector<HTMLElement>('[autofocus]')!);
  for (const gone of document.querySelectorAll('[gone]')) gone.outerHTML = after;
  // A case without an `heir` in its markup expects `undefined`.
  expect(heirOf(place)).toBe(document.getElementById('heir') ?? undefined);
  document.body.innerHTML = '';
});
