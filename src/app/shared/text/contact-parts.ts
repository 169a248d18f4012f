/** A piece of a text, with the link that writes to the e-mail address or calls the phone number that it is. */
export interface ContactPart {
  text: string;
  href: string | null;
}

// Without limits, an endless word that a visitor has sent would stop the office's browser.
const sign = String.raw`[^\s,;:/?#&()<>@]`;
const email = String.raw`${sign}{1,64}@${sign}{1,190}\.${sign}{0,62}(?!\.)${sign}`;
// A country or area code may stand in brackets. One sign between digits still belongs to the number.
const code = String.raw`\(\+?\d{1,4}\)|\+\d{1,3} ?\(0\)|\+?\d`;
const phone = String.raw`(?:${code})(?:[ \u00a0.-]?\d){5,14}`;
const contacts = new RegExp(`(${email})|(${phone})`, 'gu');

/** Finds the e-mail addresses and phone numbers in a text: "962 555 123 (9 to 14 h)" → a link and a remark. */
export function contactParts(text: string): ContactPart[] {
  const parts: ContactPart[] = [];
  let end = 0;
  for (const { 0: found, 1: address, index } of text.matchAll(contacts)) {
    if (index > end) parts.push({ text: text.slice(end, index), href: null });
    parts.push({ text: found, href: address ? `mailto:${address}` : `tel:${dialled(found)}` });
    end = index + found.length;
  }
  if (end < text.length) parts.push({ text: text.slice(end), href: null });
  return parts;
}

/** The zero of "+44 (0)20" is dialled only inside the country. */
const dialled = (number: string) => number.replace(/(\+.*)\(0\)/, '$1').replace(/[^\d+]/g, '');
