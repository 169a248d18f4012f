import type { Html, Id, Instant } from './base';
import type { UserRecord } from './users';

/**
 * One language version of a publication. `userId` is null if the club is the author. `comments` holds the latest ones,
 * newest first.
 */
export type PublicationRecord = {
  id: Id;
  publicationMasterId: Id;
  clubId: Id;
  userId: Id | null;
  user?: UserRecord;
  date: Instant;
  isSet: boolean;
  isPrivate: boolean;
  active: boolean;
  informed: boolean;
  /** Neither stands in a publication that is shown in every language. */
  languageId?: Id | null;
  languageCode?: string | null;
  likes: { userId: Id }[];
  comments?: CommentRecord[];
  countComments?: number;
  relatedPublications?: { id: Id; languageId: Id }[];
  card: PublicationCard;
};
export type PublicationCard = {
  title: string;
  text: Html | null;
  images: Id[];
  video: { type: 'youtube' | 'vimeo' | 'facebook' | 'twitch'; code: string } | null;
  games: {
    gameId: Id;
    idLabel: Id;
    localTeamId: Id;
    localTeamName: string;
    visitorTeamId: Id;
    visitorTeamName: string;
  }[];
  teams: { teamId: Id; idLabel: Id; editableName: string; name?: string; febName?: string }[];
  categories: {
    id: Id;
    categoryId: Id;
    idLabel: Id;
    publicationCategoryLanguage: { id: Id; name: string; lastSlug: string };
    /** Merged in by the client, in the language shown. */
    name?: string;
    lastSlug?: string;
  }[];
};
export type CommentRecord = {
  id: Id;
  publicationId: Id;
  userId: Id;
  user?: UserRecord;
  text: string;
  date: Instant;
  informed: boolean;
  active: boolean;
};
export type PublicationCategoryRecord = {
  id: Id;
  name: string;
  description: string | null;
  lastSlug: string;
  active: boolean;
  image?: Id;
  publicationlabel?: unknown[];
  /** Set on a sub-category that is listed beside its parent instead of inside it. */
  categoryParent?: Id | null;
  publicationCategory: PublicationCategoryRecord[];
  publicationCategoryLanguage: { id: Id; name: string; description: string; lastSlug: string }[];
  allPublicationCategoryLanguage?: { languageId: Id; lastSlug: string }[];
};
/** The request body that creates a publication. */
export interface PublicationDraft {
  asClub: boolean;
  isPrivate: boolean;
  title: string;
  text: Html;
  /** The video's public URL, or "" for none. */
  video: string;
  games: Id[];
  categories: Id[];
  teams: Id[];
  images: Id[];
  emailNotification: boolean;
  pushNotification: boolean;
  postOnFacebook: boolean;
  textForFacebook: string;
  postOnTwitter: boolean;
  textForTwitter: string;
  languageId: Id;
  languageCode: string;
  /** The publication that this one translates, "-1" for none. */
  publicationMasterId?: Id;
}

/** The request body that changes a publication. From the editor it lists only the teams and games that are new. */
export interface PublicationChanges extends Partial<
  Pick<PublicationDraft, 'text' | 'video' | 'isPrivate' | 'images' | 'teams' | 'categories' | 'games'>
> {
  title: string;
  isSet?: boolean;
  date?: Instant;
}
export type PublicationCategoryChanges = Partial<Pick<PublicationCategoryRecord, 'name' | 'description' | 'active'>>;
