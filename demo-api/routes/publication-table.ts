/*
 * Supplies the rows behind the editors' table of publications and the lookups that feed its
 * filters. Table and lookup start from the same club-wide list, hidden and private posts included,
 * and both are limited to the same two roles.
 */
import { roles } from '../core/api.ts';
import type { Call } from '../core/api.ts';
import { db } from '../core/store.ts';
import { lookupModel, tableModel } from '../core/tables.ts';

const editors = roles('ADM', 'EDI');

/**
 * Replaces all five signs in a single pass, so the ampersands it inserts are not escaped again.
 */
const escaped = (text: string) => text.replace(/[&<>"']/g, (sign) => `&#${sign.charCodeAt(0)};`);

/**
 * `filter` returns a new array, so sorting it leaves the order of the store alone.
 */
const ofClub = ({ club }: Call) =>
  db.publications.filter(({ clubId }) => clubId === club.id).sort((a, b) => b.date.localeCompare(a.date));

/** One row for each language version, newest first. */
tableModel('Publication', {
  right: editors,
  rows: (call) => {
    const all = ofClub(call);
    // Grouped once for all rows; each row then lists the other members of its own group.
    const versions = Map.groupBy(all, ({ publicationMasterId }) => publicationMasterId);
    return all.map((publication) => {
      const { id, publicationMasterId, languageId, active, isPrivate, informed, clubId, date } = publication;
      const comments = db.publicationComments.filter((comment) => comment.publicationId === id && comment.active);
      return {
        ...{ id, publicationMasterId, languageId, active, isPrivate, informed, clubId, date },
        language_languageCode: call.club.languages.find((language) => language.id === languageId)?.languageCode ?? null,
        relatedPublications: versions
          .get(publicationMasterId)!
          .filter((other) => other !== publication)
          .map((other) => ({ id: other.id, languageId: other.languageId })),
        user_image: { id: publication.userId },
        info: `<div class="title">${escaped(publication.title)}</div>`,
        likes: `<i class="fas fa-heart"></i> ${publication.likes.length}`,
        comments: `<i class="fas fa-comments"></i> ${comments.length}`,
        informedIcon: informed ? '<i class="fas fa-triangle-exclamation"></i>' : '.',
      };
    });
  },
});

lookupModel('Publication', {
  right: editors,
  // The title stays unescaped here, so a search for an angle bracket matches what the author
  // typed.
  rows: (call) => ofClub(call).map(({ id, title, date, informed }) => ({ id, info: title, date, informed })),
  choices: ['informed'],
});
lookupModel('ClubLanguage', {
  right: editors,
  rows: ({ club }) => club.languages.map(({ id }) => ({ id })),
  choices: ['id'],
});
