import { clubPath } from './club-link';

it.each([
  ['https://club.example/es/games?day=1#top', '/es/games?day=1#top'],
  [' https://www.club.example ', '/'],
  ['https://club.example//evil.example', '/evil.example'],
  ['https://evil.example/?x=https://club.example', null],
  ['https://club.example.evil.example/', null],
  ['https://club.example@evil.example/', null],
  ['/es/games', null],
])('%s is the path %s', (link, path) => {
  expect(clubPath(link, 'https://club.example')).toBe(path);
});
