import { ignoreUnreadPresses } from './unread-presses';

beforeAll(() => ignoreUnreadPresses(document));
afterEach(() => document.body.replaceChildren());

const dialog = '<button>Delete</button>';

it.each([
  ['a button again that is still there', '<button><i></i> Next</button>', '', 2],
  ['nothing that has appeared meanwhile', '<button><i></i> Remove</button>', dialog, 1],
])('a double click presses %s', (_case, before, after, expected) => {
  document.body.innerHTML = `<main>${before}</main>`;
  let presses = 0;
  document.querySelector('main')!.addEventListener('click', () => presses++);
  for (const detail of [1, 2]) {
    const control = document.querySelector('main > *')!;
    const target = detail === 1 ? (control.querySelector('i') ?? control) : control;
    for (const type of ['mousedown', 'click']) target.dispatchEvent(new MouseEvent(type, { detail, bubbles: true }));
    if (after) document.querySelector('main')!.innerHTML = after;
  }
  expect(presses).toBe(expected);
});

it.each([
  ['presses a button once', 'button', 1],
  ['adds further lines to a text', 'textarea', 3],
])('Enter that is held %s', (_case, name, expected) => {
  const control = document.body.appendChild(document.createElement(name));
  let presses = 0;
  control.addEventListener('keydown', () => presses++);
  for (const repeat of [false, true, true])
    control.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', repeat, bubbles: true }));
  expect(presses).toBe(expected);
});
