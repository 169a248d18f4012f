import { Base64Text } from './base64-text';

describe('Base64Text.encode', () => {
  it.each([
    ['José;Muñoz', 'José;Muñoz'],
    ['José;Muñoz\nSean;O’Neill;“Neil”', 'José;Muñoz\nSean;O\'Neill;"Neil"'],
    ['Jose\u0301', 'José'],
  ])('sends %j with one byte per character', (text, sent) => {
    expect(atob(Base64Text.encode(text))).toBe(sent);
  });

  it('takes a long import', () => {
    expect(atob(Base64Text.encode('José;O’Neill\n'.repeat(20_000)))).toBe("José;O'Neill\n".repeat(20_000));
  });

  it.each(['Ł', '€', '😀'])('refuses %s and names its line', (character) => {
    expect(() => Base64Text.encode(`firstName\nJosé\nA${character}\n`)).toThrow(
      expect.objectContaining({ params: { character, line: 3 } }),
    );
  });
});
