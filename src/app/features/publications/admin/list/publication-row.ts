import type { Html, Id, Instant } from '@core/records';

/** One language version of a publication, as the table query returns it. */
export interface PublicationRow {
  id: Id;
  publicationMasterId: Id;
  languageId: Id | null;
  language_languageCode: string | null;
  relatedPublications?: { id: Id; languageId: Id | null }[] | null;
  clubId: Id;
  date: Instant;
  active: boolean;
  isPrivate: boolean;
  informed: boolean;
  user_image: { id: Id | null };
  info: Html;
  likes: Html;
  comments: Html;
  informedIcon: Html;
}

/** The API sends a row's title only inside the HTML of its `info` cell. */
export function titleOf({ info }: PublicationRow): string {
  const { body } = new DOMParser().parseFromString(info, 'text/html');
  return (body.querySelector('.title') ?? body).textContent;
}

/** Whether the publication of a row has a version in that language. */
export const isWrittenIn = ({ languageId, relatedPublications }: PublicationRow, language: Id | undefined): boolean =>
  languageId === language || !!relatedPublications?.some((version) => version.languageId === language);
