/*
 * Checks for each catalogue language that its legal texts have the same structure as the Spanish
 * ones.
 */
import { CatalogueMap } from '@core/services/catalogue-map';
import { textsIn } from './legal-texts';
import type { LegalPage, LegalTexts } from './legal-texts';

/** What a translation must keep: the elements in their order, and the names that the page fills in. */
const frameOf = ({ pages, owner, cookies, cookieColumns, browsers }: LegalTexts) => ({
  pages: (['legal_notice', 'privacy', 'cookies'] as LegalPage[]).map((page) => ({
    elements: pages[page].html.match(/<\/?\w+/g),
    names: pages[page].html.match(/{{\w+}}/g)?.sort(),
  })),
  counts: [owner, cookieColumns, browsers].map(({ length }) => length),
  cookies: cookies.map(([name, ...values]) => [name, values.length]),
});

it.each(Object.keys(CatalogueMap))('has the whole legal texts in %s', async (code) => {
  const texts = await textsIn(code);
  // A code without a loader gets the Spanish texts and would pass here; the language tag below
  // exposes it.
  expect(frameOf(texts)).toEqual(frameOf(await textsIn('es-ES')));
  // Exceptions to the first two letters: "en-us" gives "en", but "va-ES" shares the Catalan texts,
  // tagged "ca".
  const tags: Record<string, string> = { 'nn-NO': 'nb', 'va-ES': 'ca' };
  expect(texts.lang).toBe(tags[code] ?? code.slice(0, 2));
});
