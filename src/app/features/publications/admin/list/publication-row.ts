import type { Html, Id, Instant } from '@core/records';
import { escapeHtml } from '@shared/text/escape-html';
import type { PublicationRecord } from '../../publication';

/** One language version of a publication, as the table query returns it. */
export interface PublicationRow {
  id: Id;
  publicationMasterId: Id;
  languageId: Id | null;
  language_languageCode: string | null;
  relatedPublications: { id: Id; languageId: Id | null }[];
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

/**
 * Returns the row values of a publication that has just been saved. `active` is omitted, because the editor does not
 * change it.
 */
export function shownOf({ card, likes, countComments, userId, ...publication }: PublicationRecord) {
  const { isPrivate, informed, date } = publication;
  return {
    isPrivate,
    date,
    ...reportShown(informed),
    user_image: { id: userId },
    info: `<div class="title">${escapeHtml(card.title)}</div>`,
    likes: `<i class="fas fa-heart"></i> ${likes.length}`,
    comments: `<i class="fas fa-comments"></i> ${countComments ?? 0}`,
  } satisfies Partial<PublicationRow>;
}

/** The API sends a row's title only inside the HTML of its `info` cell. */
export function titleOf({ info }: PublicationRow): string {
  const { body } = new DOMParser().parseFromString(info, 'text/html');
  return (body.querySelector('.title') ?? body).textContent;
}

export const reportShown = (informed: boolean): Pick<PublicationRow, 'informed' | 'informedIcon'> => ({
  informed,
  informedIcon: informed ? '<i class="fas fa-triangle-exclamation"></i>' : '.',
});

/** Whether the publication of a row has a version in that language. */
export const isWrittenIn = ({ languageId, relatedPublications }: PublicationRow, language: Id | undefined): boolean =>
  languageId === language || relatedPublications.some((version) => version.languageId === language);
