import { ignoreRestOfDoubleClick } from './ignore-repeated-clicks';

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
});
