import { siteOf } from '@core/addresses';
import { webLink } from '../conditions/condition';

const hostOf = (link: string) => new URL(link).host.replace(/^www\./, '');

/** Whether a link is a web address on the club's site, with or without "www". */
export function isInsideSite(typed: string, clubUrl: string | null | undefined): boolean {
  const [link, site] = [webLink(typed), webLink(siteOf({ clubUrl }))];
  return !!link && !!site && hostOf(link) === hostOf(site);
}
