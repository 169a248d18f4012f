import { environment } from '@environments/environment';

/** Helpers that build and resolve the application's URLs. They change the path and keep the query and fragment. */

/** Stands for the language in the address with which the rendering server draws "/". The club and the visitor decide. */
export const anyLanguage = '-';

/** Separates the path from the query and the fragment, which keep their signs. */
export function splitAddress(address: string): [path: string, rest: string] {
  const end = address.search(/[?#]/);
  return end < 0 ? [address, ''] : [address.slice(0, end), address.slice(end)];
}

const isRelative = (address: string) => /^\.\.?(\/|$)/.test(address);

/** `['team', 12, 'roster']` → "/team/12/roster" */
export function joinSegments(segments: readonly (string | number)[]): string {
  const texts = segments.map(String);
  const start = /^(\/|\.\.?\/|https?:\/\/)/.test(texts[0] ?? '') ? '' : '/';
  return (
    start + texts.map((text, i) => (i < texts.length - 1 && text && !text.endsWith('/') ? `${text}/` : text)).join('')
  );
}

/** "../games" and "./games" from "/es/team/12/roster" → "/es/team/12/games" */
export function resolveRelative(address: string, current: string): string {
  if (!isRelative(address)) return address;
  const [path, rest] = splitAddress(address);
  const segments = splitAddress(current)[0].split('/').filter(Boolean);
  const steps = path.split('/');
  const up = steps.filter((step) => step === '..').length;
  const kept = segments.slice(0, Math.max(segments.length - Math.max(up, 1), 0));
  const added = steps.filter((step) => step && step !== '.' && step !== '..');
  return `/${[...kept, ...added].join('/')}${rest}`;
}

/**
 * Turns an absolute link to the club's own site, with or without "www", into an internal URL. Other links are
 * unchanged.
 */
export function insideClubSite(address: string, clubUrl: string | null | undefined): string {
  const link = parseUrl(address);
  const site = link && parseUrl(webAddress(clubUrl));
  if (!link || !site || hostOf(link) !== hostOf(site)) return address;
  // The platform may share the site's host, and the files that it serves are not pages.
  if (address.startsWith(`${environment.api.URL}/`)) return address;
  return link.pathname + link.search + link.hash;
}

/** Makes a path of an address. Browsers take "//host", "/\host" and "/<tab>/host" for the address of another site. */
export function onThisSite(address: string): string {
  return `/${address.replace(/[\t\n\r]/g, '').replace(/^[/\\]+/, '')}`;
}

/** Prefixes a URL with the language in use, and drops a previous language segment that follows it. */
export function withLanguage(address: string, code: string, activeCodes: readonly string[]): string {
  const [path, rest] = splitAddress(onThisSite(address));
  const segments = path.split('/').slice(1);
  if (segments[0] !== code) return `/${code}${path}`.replace(/\/$/, '') + rest;
  if (segments.length < 2 || !activeCodes.includes(segments[1])) return path + rest;
  return `/${[code, ...segments.slice(2)].join('/')}`.replace(/\/$/, '') + rest;
}

const hostOf = ({ hostname }: URL) => hostname.replace(/^www\./, '');

function parseUrl(address: string | null | undefined): URL | null {
  return address && /^https?:\/\//i.test(address) && URL.canParse(address) ? new URL(address) : null;
}

/** Whether a link that a user wrote has an allowed target. */
export function isSafeLink(address: string): boolean {
  return /^(https?:\/\/|mailto:|tel:|\/(?!\/)|\.\.?\/|#)/i.test(address.trim());
}

const bareHost = /^[\p{L}\d-]+(\.[\p{L}\d-]+)*\.(?!(html?|php|pdf)\b)\p{L}{2,}(:\d+)?([/?#]|$)/iu;

/** Completes a link that a person typed without a scheme: "www.example.org" → "https://www.example.org". */
export function withScheme(typed: string): string {
  const address = typed.trim();
  if (/^https?:\/\//i.test(address)) return address;
  if (address.startsWith('//')) return `https:${address}`;
  if (/^[^\s/:@]+@[^\s/:@]+$/.test(address)) return `mailto:${address}`;
  return bareHost.test(address) ? `https://${address}` : address;
}

/** Completes a typed link to a web site, and returns null for what is no web address: "valmarin" or an e-mail address. */
export function webAddress(typed: string | null | undefined): string | null {
  const address = withScheme(typed ?? '');
  return parseUrl(address) ? address : null;
}

/** Clubs type a whole address, one without its scheme, or the name of their account, with or without "@". */
export function profileAddress(typed: string | null | undefined, accounts: string): string | null {
  const text = typed?.trim() ?? '';
  const [, account] = /^@([\w.-]+)$/.exec(text) ?? /^(\w[\w-]*)$/.exec(text) ?? [];
  return account ? accounts + account : webAddress(typed);
}

/** Returns the start of the links to a club's pages. A club without a site of its own has them in the shared application. */
export function siteOf(club: { clubUrl?: string | null } | null): string {
  return (webAddress(club?.clubUrl) ?? `https://${environment.urlGeneric.URL}`).replace(/\/+$/, '');
}

/** Whether an address names a scheme or a host, and so is not relative to the application. */
export function isAbsolute(address: string): boolean {
  return /^([a-z][a-z0-9+.-]*:|\/\/)/i.test(address);
}
