/*
 * Checks that clubPath keeps the path, query and fragment of a link to the club's site and gives
 * null for other hosts, even when these contain its name.
 */
import { environment } from '@environments/environment';
import { clubPath } from './club-link';

it.each([
  ['https://club.example/es/games?day=1#top', '/es/games?day=1#top'],
  [' https://www.club.example ', '/'],
  ['club.example/es/games', '/es/games'],
  ['https://club.example//evil.example', '/evil.example'],
  ['https://evil.example/?x=https://club.example', null],
  ['https://club.example.evil.example/', null],
  ['https://club.example@evil.example/', null],
  ['/es/games', null],
])('%s is the path %s', (link, path) => {
  expect(clubPath(link, 'https://club.example')).toBe(path);
});

// With null as the club's address, a host that the table above accepts is refused.
it('takes a link to the shared application for a club without a site of its own', () => {
  expect(clubPath(`https://${environment.urlGeneric.URL}/es/games`, null)).toBe('/es/games');
  expect(clubPath('https://club.example/es/games', null)).toBeNull();
});
