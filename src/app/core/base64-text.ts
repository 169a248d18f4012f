/** Thrown for a character that ISO-8859-1 lacks. Show it with `translate.instant(error.key, error.params)`. */
export class UnsupportedCharacterError extends Error {
  readonly key = 'global.validator.unsupported_character';

  /** `line` counts from 1. */
  constructor(readonly params: { character: string; line: number }) {
    super(`Line ${params.line} has a character outside ISO-8859-1`);
  }
}

/** Converts between ISO-8859-1 texts and Base64, for files that are sent inside JSON. */
export const Base64Text = {
  /**
   * Encodes one byte per character, as the platform reads it. Typographic apostrophes and quotes become plain ones;
   * any other character above 255 throws an `UnsupportedCharacterError`.
   */
  encode(text: string): string {
    // Some systems store "é" as "e" plus an accent; composed, it fits one byte.
    const plain = text
      .normalize('NFC')
      .replace(/[‘’‚‛ʼ]/g, "'")
      .replace(/[“”„‟]/g, '"');
    const unsupported = /[\u0100-\u{10ffff}]/u.exec(plain);
    if (!unsupported) return btoa(plain);
    const line = plain.slice(0, unsupported.index).split('\n').length;
    throw new UnsupportedCharacterError({ character: unsupported[0], line });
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
