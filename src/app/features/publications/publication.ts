import type { Html, PublicationCard, PublicationRecord } from '@core/records';
import { environment } from '@environments/environment';

export type { CommentRecord, PublicationCard, PublicationCategoryRecord, PublicationRecord } from '@core/records';
export type PublicationVideo = NonNullable<PublicationCard['video']>;
export type GameTag = PublicationCard['games'][number];

/** Long texts are truncated after this many characters, markup included. */
const previewLength = 400;

export const namesOfGame = ({ localTeamName, visitorTeamName }: GameTag): string =>
  `${localTeamName} VS ${visitorTeamName}`;

/** Returns the URL of a publication, which all its language versions share. */
export const addressOfPublication = ({ publicationMasterId }: Pick<PublicationRecord, 'publicationMasterId'>): string =>
  `/publication/${publicationMasterId}`;

/** Returns the URL of the provider's player for a frame on the given host. An unknown provider has none. */
export function playerAddress({ type, code }: PublicationVideo, host: string): string | null {
  const { players, sites, facebookVideosPage } = environment.video;
  const id = encodeURIComponent(code);
  switch (type) {
    case 'youtube':
      return `${players.youtube}/embed/${id}`;
    case 'vimeo':
      return `${players.vimeo}/video/${id}`;
    case 'facebook': {
      const video = encodeURIComponent(`${sites.facebook}${facebookVideosPage}/videos/${id}/`);
      return `${players.facebook}/plugins/video.php?href=${video}&width=500&show_text=false&height=280&appId`;
    }
    case 'twitch': {
      const [key, value] = twitchParts(code);
      const parent = encodeURIComponent(host);
      return `${players.twitch}/?${encodeURIComponent(key)}=${encodeURIComponent(value)}&parent=${parent}&autoplay=false`;
    }
    default:
      return null;
  }
}

/** Returns the URL of the video's watch page, which is what editors type and the platform accepts. */
export function watchAddress({ type, code }: PublicationVideo): string {
  const { sites } = environment.video;
  switch (type) {
    case 'youtube':
      return `${sites.youtube}/watch?v=${code}`;
    case 'facebook':
      return `${sites.facebook}/videos/${code}/`;
    case 'vimeo':
      return `${sites.vimeo}/${code}`;
    case 'twitch': {
      const [key, value] = twitchParts(code);
      // A video id has a letter prefix that its page URL omits.
      return key === 'video' ? `${sites.twitch}/videos/${value.slice(1)}` : `${sites.twitch}/${value}`;
    }
  }
}

/** Splits a code such as "video=v123" or "channel=club". */
function twitchParts(code: string): [key: string, value: string] {
  const [key, ...rest] = code.split('=');
  return [key, rest.join('=')];
}

/** Whether a text is long enough to be shortened. */
export const isLong = (text: Html): boolean => text.length > previewLength;

/** Truncates a long text at the end of a word, never inside an HTML tag. */
export function beginningOf(text: Html): Html {
  const end = isLong(text) ? text.indexOf(' ', previewLength) : -1;
  if (end < 0) return text;
  const beginning = text.slice(0, end);
  const openTag = beginning.lastIndexOf('<');
  return `${openTag > beginning.lastIndexOf('>') ? beginning.slice(0, openTag) : beginning}...`;
}
