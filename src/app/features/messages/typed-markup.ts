/** Anything in angle brackets that has the shape of a tag. */
const loneBracket = /<(?!\/?[a-z][a-z0-9-]*(?:\s[^<>]*)?\/?>)/gi;

/**
 * A message as markup: "Ana <ana@club.example>" and "3 < 4" are typed text, which a browser would take for tags and
 * drop.
 */
export const typedMarkup = (text: string): string => text.replace(loneBracket, '&lt;');
