import { webLink } from '../conditions/condition';

const hostOf = (link: string) => new URL(link).host.replace(/^www\./, '');

/** Whether a link is a web address on the club's own site, with or without "www". A club without one has no such link. */
export function isInsideSite(typed: string, clubUrl: string | null | undefined): boolean {
  const [link, site] = [webLink(typed), webLink(clubUrl)];
  return !!link && !!site && hostOf(link) === hostOf(site);
}
