/**
 * Nine to fifteen digits, with any blanks, dots, hyphens, slashes and brackets between them. Blanks alone are no number,
 * as if the field were empty.
 */
export const phoneDigits = /^\s*$|^[\s()./-]*(\d[\s()./-]*){9,15}$/;

/** Any telephone number, with or without a country's "+". */
export const anyPhone = /^\s*$|^\s*\+?[\s()./-]*(\d[\s()./-]*)+$/;

/**
 * Cleans a number of an imported list as the forms do, which take digits only: "+34 600…" becomes "0034600…". A text
 * that is no number stays as it is, and so do two numbers in one cell.
 */
export function importedPhone(text: string): string {
  const digits = compactPhone(text)?.replace(/^\+/, '00') ?? '';
  return /^\d{0,15}$/.test(digits) ? digits : text;
}

/**
 * Drops what people type between the digits, as the platform stores none of it. A "+" and leading zeros stay, but the
 * zero of "+44 (0)20" is dialled only inside the country.
 */
export function compactPhone(typed: string | null): string | null {
  return typed?.replace(/^(\s*\+.*)\(0\)/, '$1').replace(/[\s()./-]/g, '') || null;
}
