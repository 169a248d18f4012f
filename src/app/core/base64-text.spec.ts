/*
 * Checks that `encode` sends one byte per character once typographic signs are plain, and that it
 * names a character it cannot send. `atob` turns each byte back into one character, so the results
 * can be compared as text.
 */
import { Base64Text } from './base64-text';

describe('Base64Text.encode', () => {
  it.each([
    ['José;Muñoz', 'José;Muñoz'],
    ['José;Muñoz\nSean;O’Neill;“Neil”', 'José;Muñoz\nSean;O\'Neill;"Neil"'],
    ['Jose\u0301', 'José'],
    ['Pol – L’Om…\u00a0· ﬁns “ara”', 'Pol - L\'Om... · fins "ara"'],
    ['\u202a+34\u202f600\u2011123\u200b456\ufeff', '+34 600-123456'],
    ['Gabrieŀla', 'Gabriel·la'],
  ])('sends %j with one byte per character', (text, sent) => {
    expect(atob(Base64Text.encode(text))).toBe(sent);
  });

  it('takes a long import', () => {
    expect(atob(Base64Text.encode('José;O’Neill\n'.repeat(20_000)))).toBe("José;O'Neill\n".repeat(20_000));
  });

  // "x" has no composed form with this accent, so the accent remains alone and is reported by its
  // code point.
  it.each([
    ['Ł', 'Ł'],
    ['€', '€'],
    ['😀', '😀'],
    ['\ue000', 'U+E000'],
    ['x\u0300', 'U+0300'],
  ])('refuses %j and names it so that it can be seen', (text, character) => {
    expect(() => Base64Text.encode(`firstName\nJosé\nA${text}\n`)).toThrow(
      expect.objectContaining({ params: { character } }),
    );
  });
});
