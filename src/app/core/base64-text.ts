/** Thrown for a character that ISO-8859-1 lacks. The texts that report it take `params`. */
export class UnsupportedCharacterError extends Error {
  constructor(readonly params: { character: string }) {
    super('A text has a character outside ISO-8859-1');
  }
}

/** Returns the first character that ISO-8859-1 lacks, in a form that can be seen. */
export function unsupportedIn(plainText: string): string | undefined {
  const character = /[\u0100-\u{10ffff}]/u.exec(plainText)?.[0];
  if (!character || /[^\p{C}\p{M}\p{Z}]/u.test(character)) return character;
  return `U+${character.codePointAt(0)!.toString(16).toUpperCase().padStart(4, '0')}`;
}

/**
 * Replaces the typographic signs that office programs insert by themselves, and drops the invisible marks that come
 * along with copied text.
 */
export function plainSigns(text: string): string {
  return (
    text
      // Some systems store "é" as "e" plus an accent; composed, it fits one byte.
      .normalize('NFC')
      .replace(/\p{Default_Ignorable_Code_Point}/gu, '')
      .replace(/\u00a0/g, ' ')
      .replace(/[“”„‟″]/g, '"')
      // Takes apart what was joined or made narrower, such as "…", "ﬁ", "ŀ" and the many kinds of blank.
      .replace(/[\u0100-\u{10ffff}]/gu, (character) => character.normalize('NFKC'))
      .replace(/[‘’‚‛ʼ′]/g, "'")
      .replace(/[‐-―−]/g, '-')
      .replace(/•/g, '·')
  );
}

/** Converts between ISO-8859-1 texts and Base64, for files that are sent inside JSON. */
export const Base64Text = {
  /**
   * Encodes one byte per character, as the platform reads it. Typographic signs become plain ones; any other character
   * above 255 throws an `UnsupportedCharacterError`.
   */
  encode(text: string): string {
    const plain = plainSigns(text);
    const character = unsupportedIn(plain);
    if (character) throw new UnsupportedCharacterError({ character });
    return btoa(plain);
  },

  decode(base64: string): string {
    return atob(base64.replace(/[^A-Za-z0-9+/=]/g, ''));
  },

  base64ToArrayBuffer(base64: string): Uint8Array<ArrayBuffer> {
    return Uint8Array.from(this.decode(base64), (character) => character.charCodeAt(0));
  },

  /** Returns the subtype of a data URL, such as "png". */
  getExtension(dataUrl: string): string {
    return /\/([^;]*);/.exec(dataUrl)?.[1] ?? '';
  },
};
