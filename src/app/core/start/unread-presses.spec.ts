/*
 * Plays pairs of presses and a held Enter against a bare document and counts the events that still
 * reach the page's own listeners. The handlers are installed once for the whole run and keep the
 * last press between tests, so each test starts with an empty body and at a new height.
 */
import { ignoreUnreadPresses } from './unread-presses';

beforeAll(() => ignoreUnreadPresses(document));
afterEach(() => document.body.replaceChildren());

const next = '<button>Delete</button>';
const dialog = `<div class="cdk-overlay-pane">${next}</div>`;
const step = `<div class="fills-phone">${next}</div>`;
const backdrop = '<div class="cdk-overlay-backdrop"></div>';

/** A press 40 pixels further down for each test, so that none follows another. */
let place = 0;
// 40 pixels is more than the 25 within which two presses can belong together.
beforeEach(() => (place += 40));

// The columns are the markup that takes the place of the content between the presses, what differs
// in the second press, and the clicks that must arrive in total.
it.each([
  ['a button again that is still there', '', { detail: 2 }, 2],
  ['nothing that has appeared meanwhile', next, { detail: 2 }, 1],
  // Each of these counts as a first press.
  ['no backdrop that has appeared meanwhile', backdrop, {}, 1],
  ['a backdrop after a while', backdrop, { pause: 600 }, 2],
  ['a backdrop elsewhere', backdrop, { clientX: 30 }, 2],
  ['no button of a dialog that has opened under a finger', dialog, { pointerType: 'touch' }, 1],
  ['no button of a step that has replaced the one under a finger', step, { pointerType: 'touch' }, 1],
  ['a button of a dialog that has opened under the mouse', dialog, {}, 2],
  ['what a finger finds there once the page has moved', next, { pointerType: 'touch' }, 2],
  ['a button by key', dialog, { detail: 0, pointerType: 'touch' }, 2],
])('a second press presses %s', (_case, after, second: PointerEventInit & { pause?: number }, expected) => {
  const { pause = 100, pointerType = 'mouse', ...how } = second;
  document.body.innerHTML = `<main><button><i></i> Next</button></main>`;
  const main = document.querySelector('main')!;
  let presses = 0;
  main.addEventListener('click', () => presses++);
  // A `detail` of 0 plays a key: no pointerdown or mousedown comes first, only the click.
  const press = (target: Element, timeStamp: number, { detail = 1, ...init }: MouseEventInit) => {
    if (detail) target.dispatchEvent(Object.assign(new Event('pointerdown', { bubbles: true }), { pointerType }));
    for (const type of detail ? ['mousedown', 'click'] : ['click']) {
      const event = new MouseEvent(type, { detail, bubbles: true, clientY: place, ...init });
      // The event's own time is read-only, so a property on the object hides it and a pause of 600
      // ms needs no waiting.
      target.dispatchEvent(Object.defineProperty(event, 'timeStamp', { value: timeStamp }));
    }
  };
  // The first press hits the icon and the second the button around it, which must count as the
  // same control.
  press(main.querySelector('i')!, 1000, {});
  if (after) main.innerHTML = after;
  press(main.querySelector('button, .cdk-overlay-backdrop')!, 1000 + pause, how);
  expect(presses).toBe(expected);
});

it.each([
  ['presses a button once', 'button', 1],
  ['adds further lines to a text', 'textarea', 3],
])('Enter that is held %s', (_case, name, expected) => {
  const control = document.body.appendChild(document.createElement(name));
  let presses = 0;
  control.addEventListener('keydown', () => presses++);
  // One real press and two repeats: a button hears only the first, a textarea all three.
  for (const repeat of [false, true, true])
    control.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', repeat, bubbles: true }));
  expect(presses).toBe(expected);
});
