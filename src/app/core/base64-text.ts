/** Texts of single-byte characters and Base64, for files that travel inside JSON. */
export const Base64Text = {
  /** Characters above 255 have no single byte: they go as UTF-8. */
  encode(text: string): string {
    // eslint-disable-next-line no-control-regex
    return btoa(/^[\x00-\xff]*$/.test(text) ? text : String.fromCharCode(...new TextEncoder().encode(text)));
  },

  decode(base64: string): string {
    return atob(base64.replace(/[^A-Za-z0-9+/=]/g, ''));
  },

  base64ToArrayBuffer(base64: string): Uint8Array<ArrayBuffer> {
    return Uint8Array.from(this.decode(base64), (character) => character.charCodeAt(0));
  },

  /** "png" of a PNG picture's data address. */
  getExtension(dataAddress: string): string {
    return /\/([^;]*);/.exec(dataAddress)?.[1] ?? '';
  },
};
