/** Writes a number as the forms do. A text that is no number stays as it is, and so do two numbers in one cell. */
export function importedPhone(text: string): string {
  const digits = compactPhone(text) ?? '';
  return /^\d{0,15}$/.test(digits) ? digits : text;
}

/**
 * Returns what the platform stores of a typed number, which are its digits: "+34 600…" becomes "0034600…". The zero of
 * "+44 (0)20" is dialled only inside the country. The invisible marks (`\p{Cf}`) come along with a number that is copied
 * from a contact.
 */
export function compactPhone(typed: string | null): string | null {
  const visible = typed?.replace(/\p{Cf}/gu, '').replace(/^(\s*\+.*)\(0\)/, '$1');
  return visible?.replace(/[\s()./\p{Pd}]/gu, '').replace(/^\+/, '00') || null;
}

/** Whether the platform takes a typed number, also with a country's "+". An empty field is right, too. */
export const isPhone = (typed: string | null): boolean => /^(\d{9,15})?$/.test(compactPhone(typed) ?? '');
