/*
 * Pairs each URL with the decodable form it must become.
 */
import { withValidCodes } from './valid-codes';

// A run of codes is converted whole: in the fifth case, %F3 makes even the valid %C3%B3 count as
// Latin-1.
it.each([
  ['/es/a%C3%B1o%20nuevo?a=%25&b=1%2C5', '/es/a%C3%B1o%20nuevo?a=%25&b=1%2C5'],
  ['/?sale=50%', '/?sale=50%25'],
  ['/?sale=50%off', '/?sale=50%25off'],
  ['/noticias/a%F1o.asp', '/noticias/a%C3%B1o.asp'],
  ['/%F3%26%C3%B3', '/%C3%B3%26%C3%83%C2%B3'],
  ['/es/T%C3%ADtul%C', '/es/T%C3%ADtul%25C'],
])('%s can be decoded as %s', (url, expected) => {
  expect(withValidCodes(url)).toBe(expected);
  expect(() => decodeURIComponent(expected)).not.toThrow();
});
