import { ElementRef } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ignoreRepeatedClicks, ignoreRestOfDoubleClick } from './ignore-repeated-clicks';

describe('a component that ignores repeated clicks', () => {
  it.each([
    ['lets a checkbox be pressed twice', ['mat-checkbox', 'mat-checkbox'], 2],
    ['ignores the second press of a button', ['button', 'button'], 1],
    ['protects a checkbox that has taken the place of a button', ['button', 'mat-checkbox'], 1],
  ])('%s', (_, pressed, expected) => {
    const host = document.createElement('div');
    host.innerHTML = '<button></button><mat-checkbox><input type="checkbox"></mat-checkbox>';
    TestBed.configureTestingModule({ providers: [{ provide: ElementRef, useValue: new ElementRef(host) }] });
    TestBed.runInInjectionContext(ignoreRepeatedClicks);
    let seen = 0;
    host.addEventListener('click', () => seen++);
    pressed.forEach((name, index) =>
      host.querySelector(name)!.dispatchEvent(new MouseEvent('click', { detail: index + 1, bubbles: true })),
    );
    expect(seen).toBe(expected);
  });
});

describe('the rest of a double click', () => {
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
    ignoreRestOfDoubleClick(document);
    clicks.forEach((detail) => button.dispatchEvent(new MouseEvent('click', { detail, bubbles: true })));
    button.remove();
    expect(seen).toEqual(pressed);
  });

  it('cannot dismiss a dialog that came while somebody pressed its button again, unless they go on', () => {
    const start = performance.now();
    const now = vi.spyOn(performance, 'now').mockReturnValue(start);
    let dismissals = 0;
    const backdrop = document.body.appendChild(document.createElement('div'));
    backdrop.className = 'cdk-overlay-backdrop';
    backdrop.addEventListener('click', () => dismissals++);
    ignoreRestOfDoubleClick(document);
    const click = (time: number, detail: number) => {
      now.mockReturnValue(start + time);
      backdrop.dispatchEvent(new MouseEvent('click', { detail, bubbles: true }));
    };
    click(300, 1);
    click(600, 2);
    expect(dismissals).toBe(0);
    click(900, 3);
    expect(dismissals).toBe(1);
    now.mockRestore();
    backdrop.remove();
  });
});
