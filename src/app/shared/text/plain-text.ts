/** Normalises a text for searching: accents and letter case are ignored. */
export function plainText(text: unknown): string {
  return String(text ?? '')
    .toLowerCase()
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '');
}
