/*
 * Checks contactParts by the links it finds and by its pieces, which must join up to the original
 * text.
 */
import { contactParts } from './contact-parts';

const linksOf = (text: string) => contactParts(text).flatMap(({ href }) => href ?? []);

// A number needs at least six digits, so the five of "46001" give no link, and the comma keeps
// "12" from joining them.
it.each([
  ['+34 962 555 123', ['tel:+34962555123']],
  ['0039 02 1234567', ['tel:0039021234567']],
  ['(962) 555-123', ['tel:962555123']],
  ['+44 (0)20 7946 0018', ['tel:+442079460018']],
  ['962 555 123 / 600 111 222', ['tel:962555123', 'tel:600111222']],
  ['962555123\n600111222', ['tel:962555123', 'tel:600111222']],
  ['962 555 123 (9-14 h)', ['tel:962555123']],
  ['club@example.org', ['mailto:club@example.org']],
  ['Ana: ana+club@example.org, 600111222.', ['mailto:ana+club@example.org', 'tel:600111222']],
  ['javascript:alert(1)@x', []],
  ['Calle Mayor 12, 46001', []],
  ['-', []],
])('links what can be called or written to in "%s"', (text, links) => {
  expect(linksOf(text)).toEqual(links);
  // Guards against letters lost or doubled between two links.
  expect(
    contactParts(text)
      .map((part) => part.text)
      .join(''),
  ).toBe(text);
});

it.each(['a'.repeat(100_000), `a@${'.'.repeat(100_000)}`])('reads an endless word at once', (word) => {
  expect(contactParts(word)).toEqual([{ text: word, href: null }]);
});
