import type { ValidatorFn } from '@angular/forms';
import type { UrlRedirection } from '@core/records';

type Paths = Pick<UrlRedirection, 'oldUrl' | 'newUrl'>;

const firstSegment = (path: string) => path.split(/[/?#]/)[1];
const withoutEnd = (path: string) => path.trim().replace(/\/$/, '');

/** A club without a web address has none to leave out. */
export const linkValidator =
  (clubUrl: string | null | undefined): ValidatorFn =>
  ({ value }) =>
    clubUrl && value.includes(clubUrl) ? { document: true } : null;

/** Two slashes would name another site. */
export const slashValidator: ValidatorFn = ({ value }) => {
  if (value && !value.startsWith('/')) return { slash: true };
  return value.startsWith('//') ? { document: true } : null;
};

/** The visitor's language is put in front of a new path. */
export const languageValidator =
  (languages: readonly string[]): ValidatorFn =>
  ({ value }) =>
    value.startsWith('/') && languages.includes(firstSegment(value)) ? { language: true } : null;

/** Only one redirection of an old path takes effect, so a second one would be stored in vain. */
export const onlyOneValidator =
  (others: readonly Paths[]): ValidatorFn =>
  ({ value }) =>
    others.some(({ oldUrl }) => withoutEnd(oldUrl) === withoutEnd(value)) ? { duplicate: true } : null;

/** Returns whether a visitor would come back to the old path, directly or through the club's other redirections. */
export function leadsBack({ oldUrl, newUrl }: Paths, others: readonly Paths[], languages: readonly string[]): boolean {
  const pageOf = (path: string) => {
    const language = firstSegment(path);
    return withoutEnd(languages.includes(language) ? path.slice(language.length + 1) : path);
  };
  const targets = new Map(others.map((other) => [pageOf(other.oldUrl), pageOf(other.newUrl)]));
  const visited = new Set<string>();
  for (
    let page: string | undefined = pageOf(newUrl);
    page !== undefined && !visited.has(page);
    page = targets.get(page)
  ) {
    visited.add(page);
  }
  return visited.has(pageOf(oldUrl));
}
