const segmentsOf = (address: string) => address.split(/[?#]/)[0].split('/').filter(Boolean);

/** Tabs of one record count as the same page, so that the back button leaves the record at once. */
export function isSamePage(address: string, other: string): boolean {
  const [a, b] = [segmentsOf(address), segmentsOf(other)];
  if (a.length > 3 && b.length > 3) return a.length === b.length && a.at(-3) === b.at(-3);
  return a.at(-1) === b.at(-1);
}

/** Sign-in and payment pages, with or without a language in front, carry tokens: their addresses are neither kept nor counted. */
export function isSecretPage(address: string): boolean {
  const start = segmentsOf(address).slice(0, 2);
  return start.includes('auth') || (start.includes('store') && !start.includes('admin'));
}

/** Returns a URL without its query and fragment, which may contain user input. */
export const pathOf = (address: string) => address.split(/[?#]/)[0];

/** By this private member of an entry's state, the router counts the entries of the browser's history. */
export const entryNumber = 'ɵrouterPageId';
