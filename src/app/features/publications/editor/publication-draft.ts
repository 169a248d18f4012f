import { webAddress } from '@core/addresses';
import { dateOf, dayOf, timeText } from '@core/days/dates';
import type { ClubLanguageRecord, Day, Id, Instant, PublicationChanges } from '@core/records';
import { watchAddress } from '../publication';
import type { PublicationRecord } from '../publication';

export type PublicationBody = Required<Omit<PublicationChanges, 'isSet' | 'video' | 'date'>> &
  Pick<PublicationChanges, 'video' | 'date'>;

/** What the editor shows of a stored publication. */
export const bodyOf = ({ card, isPrivate, userId, date }: PublicationRecord): PublicationBody => ({
  ...{ title: card.title, text: card.text ?? '', isPrivate, images: card.images },
  categories: card.categories.map(({ categoryId, id }) => categoryId ?? id),
  teams: card.teams.map(({ teamId }) => teamId),
  games: card.games.map(({ gameId }) => gameId),
  ...(card.video && { video: watchAddress(card.video) }),
  // The date of a member's post stays as it is.
  ...(!userId && { date }),
});

/** What a save sends. The platform replaces the publication whole, but adds to its teams and games those that it gets. */
export const changesTo = ({ card }: PublicationRecord, body: PublicationBody): PublicationBody => ({
  ...body,
  teams: body.teams.filter((id) => !card.teams.some(({ teamId }) => teamId === id)),
  games: body.games.filter((id) => !card.games.some(({ gameId }) => gameId === id)),
});

/** Completes the typed link of a video, and converts the many forms of a YouTube link to the URL of the watch page. */
export function canonicalVideoLink(link: string): string {
  const address = webAddress(link);
  if (!address) return link;
  const { hostname, pathname, searchParams } = new URL(address);
  if (!hostname.includes('youtu')) return address;
  const code = searchParams.get('v') || pathname.split('/').findLast(Boolean);
  return code ? watchAddress({ type: 'youtube', code }) : address;
}

/** A time of day, such as 7:05 or 23:59. */
export const timeShape = /^([01]?\d|2[0-3]):[0-5]\d$/;

export function timeOf(instant: Instant): string {
  const date = new Date(instant);
  return timeText(date.getHours(), date.getMinutes());
}

/** Moves a publication's timestamp to another day and time. If neither has changed, its seconds are kept too. */
export function movedTo(instant: Instant, day: Day | null, time: string): Instant {
  const date = new Date(instant);
  if (!day || (day === dayOf(date) && (!time || time === timeOf(instant)))) return date.toISOString();
  const [hours, minutes] = time ? time.split(':').map(Number) : [0, 0];
  const moved = dateOf(day);
  moved.setHours(hours, minutes, date.getSeconds(), date.getMilliseconds());
  return moved.toISOString();
}

/**
 * Returns the editor's initial language: for a translation the one requested, else the first one missing; otherwise the
 * language in use.
 */
export function languageToWriteIn<T extends Pick<ClubLanguageRecord, 'id' | 'default'>>(
  languages: readonly T[],
  inUse: Id | undefined,
  { translateLanguage, languagesUsed = [] }: { translateLanguage?: Id; languagesUsed?: Id[] } = {},
): T | undefined {
  const missing = languagesUsed.length ? languages.find(({ id }) => !languagesUsed.includes(id)) : undefined;
  return (
    languages.find(({ id }) => id === translateLanguage) ??
    missing ??
    languages.find(({ id }) => id === inUse) ??
    languages.find((language) => language.default)
  );
}
