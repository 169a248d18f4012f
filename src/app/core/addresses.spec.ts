/*
 * Checks the address helpers with tables of input and expected output, one table per helper. The
 * rows share no state, so their order is free. Some helpers complete what a person typed to a full
 * link, and others turn an address or a list of segments into a path of the application. The
 * club's site and the language codes are passed in as arguments, while the fallback of `siteOf`
 * comes from the environment.
 */
import {
  insideClubSite,
  isSafeLink,
  joinSegments,
  onThisSite,
  resolveRelative,
  siteOf,
  webAddress,
  withLanguage,
  withScheme,
} from './addresses';

describe('addresses', () => {
  // "contact" has no dot and "rules.pdf" ends in an excluded file type, so neither counts as a
  // host and both stay relative.
  it.each([
    [' www.example.org ', 'https://www.example.org'],
    ['example.org:8080/a?b=c', 'https://example.org:8080/a?b=c'],
    ['//example.org', 'https://example.org'],
    ['info@example.org', 'mailto:info@example.org'],
    ['contact', 'contact'],
    ['rules.pdf', 'rules.pdf'],
    ['../roster', '../roster'],
    ['tel:600112233', 'tel:600112233'],
  ])('completes the typed link %j to %j', (typed, address) => expect(withScheme(typed)).toBe(address));

  it.each([
    ['miclub.es', 'https://miclub.es'],
    [' http://localhost ', 'http://localhost'],
    ['valmarin', null],
    ['@valmarin', null],
    ['info@example.org', null],
    ['/news', null],
    ['https://mi club.es', null],
    [null, null],
  ])('takes %j for the web address %j', (typed, address) => expect(webAddress(typed)).toBe(address));

  // The closing slash is cut so that a path with its own "/" can follow.
  it.each([
    ['https://club.example/', 'https://club.example'],
    ['www.club.example', 'https://www.club.example'],
    [null, 'https://localhost'],
  ])('builds links to the club at %j on %s', (clubUrl, site) => expect(siteOf({ clubUrl })).toBe(site));

  // A slash is added only where a segment lacks one, and none goes in front of a list that begins
  // with "/" or "../".
  it.each([
    [['team', 12, 'roster'], '/team/12/roster'],
    [['/admin', 'users'], '/admin/users'],
    [['/', 'news'], '/news'],
    [['../', 'games'], '../games'],
  ])('joins the segments %j', (segments, address) => {
    expect(joinSegments(segments)).toBe(address);
  });

  // The last segment of the current address is dropped even for "./", so "./games" and "../games"
  // give the same result. Climbing further than the root stops there: four steps up from two
  // segments leave "/x".
  it.each([
    ['../games', '/es/team/12/roster', '/es/team/12/games'],
    ['../../news', '/es/team/12/roster', '/es/team/news'],
    ['../', '/es/team/12/roster?tab=1', '/es/team/12'],
    ['./games', '/es/team/12/roster', '/es/team/12/games'],
    ['./first.last', '/es/user/other', '/es/user/first.last'],
    ['../../../../x', '/es/team', '/x'],
    ['/news?page=2', '/es/team', '/news?page=2'],
  ])('resolves %s from %s', (address, current, result) => {
    expect(resolveRelative(address, current)).toBe(result);
  });

  it.each([
    ['https://club.example/es/news?x=1', '/es/news?x=1'],
    ['https://www.club.example/es', '/es'],
    ['https://other.example/?u=https://club.example/es', 'https://other.example/?u=https://club.example/es'],
    ['https://club.example.evil.net/es', 'https://club.example.evil.net/es'],
    ['/news', '/news'],
  ])('tells whether %s is inside the club site', (address, result) => {
    expect(insideClubSite(address, 'https://club.example')).toBe(result);
  });

  // Tabs and line breaks must go before the leading slashes, or "/<tab>/host" would be left as
  // "//host". Encoded signs such as "%2f" stay, because a URL parser does not read them as
  // separators.
  it.each([
    ['/es/news?sale=50%25', '/es/news?sale=50%25'],
    ['//other.example/x', '/other.example/x'],
    ['///other.example', '/other.example'],
    ['/\\other.example', '/other.example'],
    ['\\\\other.example', '/other.example'],
    ['/\t/other.example', '/other.example'],
    ['/\r\n\\other.example', '/other.example'],
    ['//user@other.example/?sale=50%25', '/user@other.example/?sale=50%25'],
    ['https://other.example', '/https://other.example'],
    ['/%2fother.example', '/%2fother.example'],
    ['/%09/other.example', '/%09/other.example'],
    ['/.//other.example', '/.//other.example'],
  ])('keeps %j on this site as %j', (address, path) => {
    expect(onThisSite(address)).toBe(path);
    // Resolving against the club's site, as a browser does, proves that the host stays the same
    // with and without the language.
    for (const target of [path, withLanguage(address, 'es', [])]) {
      expect(new URL(target, 'https://club.example').host).toBe('club.example');
    }
  });

  // Only an active code right after the current language is dropped: "/es/en/news" loses "en", but
  // "/en/news" keeps it behind the new "es".
  it.each([
    ['/news', '/es/news'],
    ['/', '/es'],
    ['', '/es'],
    ['auth/login', '/es/auth/login'],
    ['/es/team/5', '/es/team/5'],
    ['/es?x=1', '/es?x=1'],
    ['/es/en/news', '/es/news'],
    ['/en/news', '/es/en/news'],
  ])('puts the language in front of "%s"', (address, result) => {
    expect(withLanguage(address, 'es', ['es', 'en'])).toBe(result);
  });

  // The text is trimmed before the test, so a leading blank does not hide the scheme.
  it.each([
    ['https://club.example', true],
    ['mailto:a@b.example', true],
    ['/team/1', true],
    ['//evil.example', false],
    ['javascript:alert(1)', false],
    [' data:text/html,x', false],
  ])('lets a link to %s pass: %s', (address, isSafe) => {
    expect(isSafeLink(address)).toBe(isSafe);
  });
});
