/** Normalises a text for searching: accents and letter case are ignored. */
export function plainText(text: unknown): string {
  return String(text ?? '')
    .toLowerCase()
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '');
}

/** Normalises a list of texts. Thousands of names take much less time as one long text. */
export const plainTexts = (texts: readonly string[], normalise = plainText): string[] =>
  normalise(texts.join('\0')).split('\0');
