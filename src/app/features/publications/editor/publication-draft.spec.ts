/*
 * Checks the pure helpers of the publication editor with tables of inputs and expected results:
 * video links, the shape of a time, moving a date, and the choice of language.
 */
import { canonicalVideoLink, languageToWriteIn, movedTo, timeShape } from './publication-draft';

// The first link has no v parameter, so its last path segment is the code and t=30 is dropped. The
// Twitch link mentions youtube in its query alone; the host decides, so it stays unchanged.
it.each([
  ['https://youtu.be/a1B2?t=30', 'https://www.youtube.com/watch?v=a1B2'],
  ['https://www.youtube.com/watch?time_continue=4&v=a1B2&feature=x', 'https://www.youtube.com/watch?v=a1B2'],
  ['m.youtube.com/shorts/a1B2', 'https://www.youtube.com/watch?v=a1B2'],
  ['https://vimeo.com/7777', 'https://vimeo.com/7777'],
  ['https://www.twitch.tv/videos/123?from=youtube', 'https://www.twitch.tv/videos/123?from=youtube'],
])('sends the video %s as %s', (typed, sent) => {
  expect(canonicalVideoLink(typed)).toBe(sent);
});

it.each([
  ['7:05', true],
  ['23:59', true],
  ['24:00', false],
  ['7:5', false],
  ['07:05 h', false],
])('takes the hour %s: %s', (time, isTaken) => {
  expect(timeShape.test(time)).toBe(isTaken);
});

describe('the date of a publication', () => {
  // Built from local parts, so the expected hours hold in any time zone. Month 2 is March. The odd
  // seconds and milliseconds reveal whether they survive a move.
  const stored = new Date(2026, 2, 5, 18, 30, 12, 345);
  const on = (...parts: [number, number, number, number, number]) => new Date(...parts, 12, 345).toISOString();

  // A missing hour means no change on the same day but midnight on another one, still with 12.345
  // seconds. Without a day, the hour is ignored.
  it.each([
    ['untouched', '2026-03-05', '18:30', stored.toISOString()],
    ['without its hour', '2026-03-05', '', stored.toISOString()],
    ['at another hour', '2026-03-05', '7:05', on(2026, 2, 5, 7, 5)],
    ['on another day', '2026-02-28', '18:30', on(2026, 1, 28, 18, 30)],
    ['on another day without an hour', '2026-02-28', '', on(2026, 1, 28, 0, 0)],
    ['without a day', null, '18:30', stored.toISOString()],
  ])('%s', (_case, day, time, expected) => {
    expect(movedTo(stored.toISOString(), day, time)).toBe(expected);
  });
});

// With es used, en is the first one missing, ahead of ca. An explicit translateLanguage overrides
// that order. Since it is not offered, the last case falls back to the default, es.
it.each([
  ['a new text in the language in use', 'ca', {}, 'ca'],
  ['a translation into the first language that is missing', 'es', { languagesUsed: ['es'] }, 'en'],
  ['a translation into the language asked for', 'es', { languagesUsed: ['es'], translateLanguage: 'ca' }, 'ca'],
  ['a text that exists everywhere in the one in use', 'en', { languagesUsed: ['es', 'en', 'ca'] }, 'en'],
  ['a text in the club’s own language, when the one in use is not the club’s', 'it', {}, 'es'],
])('begins %s', (_case, inUse, data, expected) => {
  const languages = ['es', 'en', 'ca'].map((id) => ({ id, default: id === 'es' }));
  expect(languageToWriteIn(languages, inUse, data)?.id).toBe(expected);
});
