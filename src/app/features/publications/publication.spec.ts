/*
 * Checks the pure helpers behind a publication card: video addresses, shortened texts, paging of
 * comments, links to games, slides and column placement. Each case passes plain values in and
 * compares the result, so no Angular test bed is set up.
 */
import { environment } from '@environments/environment';
import { placeInColumns } from './feed/masonry.directive';
import { previousComments } from './card/previous-comments';
import { addressOfGame } from './card/game-header';
import { photoSlides } from './card/photo-slides';
import { beginningOf, isLong, playerAddress, watchAddress } from './publication';
import type { CommentRecord, PublicationVideo } from './publication';

describe('a publication', () => {
  it.each<[PublicationVideo, player: string, watch: string]>([
    [{ type: 'youtube', code: 'aB3' }, '/embed/aB3', 'https://www.youtube.com/watch?v=aB3'],
    [{ type: 'vimeo', code: '12' }, '/video/12', 'https://vimeo.com/12'],
    [
      { type: 'facebook', code: '12' },
      '/plugins/video.php?href=https%3A%2F%2Fwww.facebook.com%2Ffacebook%2Fvideos%2F12%2F&width=500&show_text=false&height=280&appId',
      'https://www.facebook.com/videos/12/',
    ],
    [
      { type: 'twitch', code: 'video=v123' },
      '/?video=v123&parent=club.example&autoplay=false',
      'https://www.twitch.tv/videos/123',
    ],
    [
      { type: 'twitch', code: 'channel=club&muted=x' },
      '/?channel=club%26muted%3Dx&parent=club.example&autoplay=false',
      'https://www.twitch.tv/club&muted=x',
    ],
  ])('plays and shows the video %j', (video, player, watch) => {
    // Player hosts come from the environment, so the table holds only what follows them. The last
    // Twitch case shows that an ampersand in a code is encoded as %26 and cannot add a parameter
    // of its own.
    const { players } = environment.video;
    expect(playerAddress(video, 'club.example')).toBe(players[video.type] + player);
    expect(watchAddress(video)).toBe(watch);
  });

  // The repeated word has 8 characters with its blank, so lengths must be multiples of 8:
  // `words(400)` is 50 words, exactly the limit and not yet long.
  const words = (length: number) => 'palabra '.repeat(length / 8);

  it.each([
    ['short enough', words(400), words(400)],
    ['between words', `${words(400)}mitad final`, `${words(400)}mitad...`],
    ['without a blank to cut at', 'x'.repeat(900), 'x'.repeat(900)],
    ['inside a tag', `${words(392)}<p>ab</p><a href="/x">y</a>`, `${words(392)}<p>ab</p>...`],
  ])('begins with a text that is cut %s', (_case, text, beginning) => {
    // In the tag case the first blank from 400 on is at 403, inside `<a href`, so the cut moves
    // back to 401, where that tag opens.
    expect(beginningOf(text)).toBe(beginning);
    expect(isLong(text)).toBe(text.length > 400);
  });

  it('shows the next five comments before the oldest shown, none twice', () => {
    // Adding 10 keeps the day at two digits, so the date strings sort in the order of the days.
    const comment = (day: number) => ({ id: String(day), date: `2026-01-${day + 10}` }) as CommentRecord;
    const all = [1, 2, 3, 4, 5, 6, 7, 8, 9].map(comment);
    const ids = (comments: CommentRecord[]) => comments.map(({ id }) => Number(id));
    // Comment 20 has just been added locally.
    expect(ids(previousComments(all, [7, 8, 9, 20].map(comment)))).toEqual([2, 3, 4, 5, 6]);
    expect(ids(previousComments(all, [2, 3, 4].map(comment)))).toEqual([1]);
    // With nothing shown yet, the newest five come first.
    expect(ids(previousComments(all, []))).toEqual([5, 6, 7, 8, 9]);
  });

  // Statistics count only for a finished game, and an empty address counts as none.
  it.each([
    ['pending', '3', null, '/games/7/map'],
    ['deferred', null, 'http://x', '/games/7'],
    ['finished', '3', 'http://x', '/games/7/stadistics'],
    ['finished', '3', '', '/games/7'],
    ['finished', '3', null, '/games/7'],
  ] as const)('leads from a %s game (venue %s, statistics %s) to %s', (status, stadiumId, statistics, address) =>
    expect(addressOfGame({ id: '7', status, stadiumId, statistics })).toBe(address),
  );

  it('writes a title with markup as it is into the viewer', () => {
    const [{ html }] = photoSlides([{ large: '/a.jpg', title: '<b>5 & 6</b>', link: '/publication/1' }]);
    const page = new DOMParser().parseFromString(html, 'text/html');
    // Had the title been inserted as markup, the text would read `5 & 6`, without the tags.
    expect(page.querySelector('a .title')?.textContent).toBe('<b>5 & 6</b>');
  });

  it('fills columns from left to right', () => {
    // The gap is 24: the second column starts at 200 + 24. The third card goes below the shorter
    // first one, at 100 + 24, and ends at 174, so the second column's 300 sets the height.
    const { places, height } = placeInColumns([100, 300, 50], 2, 200);
    expect(places).toEqual([
      { left: 0, top: 0 },
      { left: 224, top: 0 },
      { left: 0, top: 124 },
    ]);
    expect(height).toBe(300);
  });
});
