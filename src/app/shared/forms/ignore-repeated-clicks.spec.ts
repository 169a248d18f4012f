/*
 * Sends made-up clicks and key presses through the real listeners and counts those that still get
 * through. The listeners under test act in the capture phase, on the host or the document, so what
 * they stop never reaches the counting listener. `detail` says which click of a series an event
 * is, and `repeat` whether a key is held. Listeners on the document outlast a single event, so the
 * order of the events decides the result.
 */
import { ElementRef } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ignoreHeldEnter, ignoreRepeatedClicks, ignoreRestOfDoubleClick } from './ignore-repeated-clicks';

describe('a component that ignores repeated clicks', () => {
  it.each([
    ['lets a checkbox be pressed twice', ['mat-checkbox', 'mat-checkbox'], 2],
    ['ignores the second press of a button', ['button', 'button'], 1],
    ['protects a checkbox that has taken the place of a button', ['button', 'mat-checkbox'], 1],
  ])('%s', (_, pressed, expected) => {
    const host = document.createElement('div');
    host.innerHTML = '<button></button><mat-checkbox><input type="checkbox"></mat-checkbox>';
    // The function injects its host element, so a plain `div` stands in for a component.
    TestBed.configureTestingModule({ providers: [{ provide: ElementRef, useValue: new ElementRef(host) }] });
    TestBed.runInInjectionContext(ignoreRepeatedClicks);
    let seen = 0;
    host.addEventListener('click', () => seen++);
    // The clicks get `detail` 1 and 2, as in a double click. After a first click on the button no
    // checkbox is remembered, so the second click is stopped although it lands on one.
    pressed.forEach((name, index) =>
      host.querySelector(name)!.dispatchEvent(new MouseEvent('click', { detail: index + 1, bubbles: true })),
    );
    expect(seen).toBe(expected);
  });
});

describe('the rest of a double click', () => {
  // An event's `timeStamp` is read-only, so a property of the event's own hides it.
  const clickAfter = (time: number, detail: number) =>
    Object.defineProperty(new MouseEvent('click', { detail, bubbles: true }), 'timeStamp', {
      value: performance.now() + time,
    });

  it.each([
    ['is ignored', [2], []],
    ['ends with a click elsewhere, which may be doubled', [1, 2, 3], [1, 2, 3]],
    ['lets the keyboard press a button', [0, 2], [0]],
  ])('%s', (_, clicks, pressed) => {
    const seen: number[] = [];
    const button = document.body.appendChild(document.createElement('button'));
    button.addEventListener('click', ({ detail }) => seen.push(detail));
    // A dialog that opens and closes calls it each time.
    ignoreRestOfDoubleClick(document);
    // Each call adds a listener of its own. The click with `detail` 1 must remove both, or clicks
    // 2 and 3 of the second row would be ignored.
    ignoreRestOfDoubleClick(document);
    clicks.forEach((detail) => button.dispatchEvent(clickAfter(0, detail)));
    button.remove();
    expect(seen).toEqual(pressed);
  });

  it('cannot dismiss a dialog that came while somebody pressed its button again, unless they go on', () => {
    let dismissals = 0;
    const backdrop = document.body.appendChild(document.createElement('div'));
    backdrop.className = 'cdk-overlay-backdrop';
    backdrop.addEventListener('click', () => dismissals++);
    ignoreRestOfDoubleClick(document);
    // About 300 ms is below the limit of 500, so even a first click on the backdrop is stopped,
    // and the listener stays.
    backdrop.dispatchEvent(clickAfter(300, 1));
    // This one is late enough, but still the second of its series, so it is ignored as a repeated
    // click.
    backdrop.dispatchEvent(clickAfter(600, 2));
    expect(dismissals).toBe(0);
    // A third click after the limit removes the listener and gets through.
    backdrop.dispatchEvent(clickAfter(900, 3));
    expect(dismissals).toBe(1);
    backdrop.remove();
  });
});

describe('Enter', () => {
  // Once is enough for all rows: each press without `repeat` remembers anew which dialog is open.
  beforeAll(() => ignoreHeldEnter(document));

  it.each([
    ['confirms no dialog that it has opened while it is held', false, true, true, 0],
    ['opens no dialog again that it has closed while it is held', true, false, true, 0],
    ['adds further lines to a text while it is held', true, true, true, 1],
    ['confirms a dialog once it is pressed again', false, true, false, 1],
  ])('%s', (_, wasOpen, isOpen, repeat, expected) => {
    let pressed = 0;
    const button = document.body.appendChild(document.createElement('button'));
    button.addEventListener('keydown', () => pressed++);
    const press = (isHeld: boolean) =>
      button.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', repeat: isHeld, bubbles: true }));
    const dialog = document.createElement('mat-dialog-container');
    if (wasOpen) document.body.append(dialog);
    press(false);
    document.body.append(dialog);
    // A closing dialog is still in the document. This class is what makes the listener take it for
    // gone.
    dialog.classList.toggle('mdc-dialog--closing', !isOpen);
    press(repeat);
    // The 1 is the first press, which is not held and therefore gets through in each row.
    expect(pressed).toBe(1 + expected);
    dialog.remove();
    button.remove();
  });
});
