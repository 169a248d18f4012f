import { heirOf, placeOf } from './focus-heir';

const list = (...items: string[]) => `<ul>${items.join('')}</ul>`;
const item = (id: string, focus = '') => `<li ${id}><a href="#">Name</a><button ${focus}>Remove</button></li>`;

/** The control with `autofocus` has the focus, and what is marked as `gone` is replaced. */
it.each([
  ['the same control of the next item', list(item('gone', 'autofocus'), item('', 'id=heir')), ''],
  ['the previous item after the last', list(item('', 'id=heir'), item('gone', 'autofocus')), ''],
  [
    'the same record of a list that loads again in another order',
    list(item('gone data-id=2', 'autofocus')),
    item('data-id=1') + item('data-id=2', 'id=heir'),
  ],
  [
    'the next record of a list that loads again without it',
    list(item('gone data-id=1'), item('gone data-id=2', 'autofocus'), item('data-id=3', 'id=heir')),
    '',
  ],
  [
    'the heading of the next step',
    '<form gone><button autofocus>Next</button></form>',
    '<div><h2 id=heir>2</h2><input></div>',
  ],
  ['nobody while the next step loads', '<form gone><button autofocus>Next</button></form>', '<p>Loading</p>'],
  ['what stands beside it', '<p><button gone autofocus>Undo</button><a href="#" id=heir>Help</a></p>', ''],
  [
    'the row that was selected last, once its menu has gone',
    '<button gone autofocus>2 selected</button>' +
      '<table><tbody><tr><td><input></td></tr><tr><td><input id=heir class=row></td></tr></tbody></table>',
    '',
  ],
])('passes the focus on to %s', (_case, before, after) => {
  vi.spyOn(Element.prototype, 'checkVisibility').mockReturnValue(true);
  document.body.innerHTML = `<main id="main-content"><div>${before}</div></main>`;
  const main = document.querySelector('main')!;
  const [place, row] = ['[autofocus]', '.row'].map((one) => {
    const control = main.querySelector<HTMLElement>(one);
    return control && placeOf(control);
  });
  for (const gone of main.querySelectorAll('[gone]')) gone.outerHTML = after;
  expect(heirOf(place!, row, main)).toBe(main.querySelector('#heir') ?? undefined);
  document.body.innerHTML = '';
});
