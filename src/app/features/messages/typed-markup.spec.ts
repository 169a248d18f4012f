/*
 * Sets the markup into a real element and reads its text back, so the cases compare what a reader
 * sees: stray brackets stay, real tags vanish.
 */
import { typedMarkup } from './typed-markup';

describe('what a visitor typed, as markup', () => {
  const shown = (text: string) => {
    const page = document.createElement('div');
    page.innerHTML = typedMarkup(text);
    return page.textContent;
  };

  it.each([
    ['Soy Ana <ana@club.example>, gracias', 'Soy Ana <ana@club.example>, gracias'],
    ['si a<b, entonces <3 y 3 < 4 > 2', 'si a<b, entonces <3 y 3 < 4 > 2'],
    ['<p class="x">Hola</p><br/>Adiós', 'HolaAdiós'],
  ])('%s', (text, expected) => expect(shown(text)).toBe(expected));
});
