/*
 * Defines the kinds of notices and the channels they go out on, and converts opt-outs between
 * three shapes. A stored list becomes a record of switches for editing (`switchesOf`), the record
 * becomes a list again (`optOutsIn`), and that list is widened to a full set of preferences for
 * sending (`preferencesOf`). In all of them a true value means that the notice is not wanted.
 */
import type { NotificationPreference } from '@core/records';

export const channels = [
  { type: 'PUSH', label: 'module.user.push_notifications' },
  { type: 'EMAIL', label: 'module.user.mail_notifications' },
] as const;

export const noticeGroups = [
  'club',
  'publications',
  'my_publications',
  'comments',
  'games',
  'achievements',
  'trainings',
  'accounting',
];

/**
 * A null `group` matches no name in `noticeGroups`, so such a kind is left out of rows chosen by
 * group but still takes part in the conversions.
 */
const kind = (section: string, group: string | null, key: string) => ({ section, group, key });

/** In the order in which they are shown and sent. */
export const noticeKinds = [
  kind('CLUB_NOTIFICATIONS', 'club', 'club_notifications'),
  kind('CLUB_PUBLICATIONS', 'publications', 'club_publications'),
  kind('PUBLICATIONS_TEAMS_FAVORITES', 'publications', 'team_tag_publications'),
  kind('NEW_COM_OWN_PUBLICATIONS', 'my_publications', 'comment_my_publications'),
  kind('NEW_COM_PUBLICATIONS_LIKE', 'comments', 'liked_publications'),
  kind('NEW_COM_PUBLICATION_TEAM_FAVORITE', 'comments', 'comment_publication_team_favorite'),
  kind('SOMEONE_LIKE_OWN_PUBLICATION', 'my_publications', 'liked_my_publications'),
  kind('ACHIEVEMENTS', 'achievements', 'achievements'),
  kind('NEXT_GAMES_CLUB', 'games', 'next_games_club'),
  kind('FINISHED_GAMES_CLUB', 'games', 'finished_games_club'),
  kind('NEXT_GAMES_OWN', 'games', 'game_proximity'),
  kind('FINISHED_GAMES_OWN', 'games', 'your_finished_games'),
  kind('FINISHED_GAMES_GROUP', 'games', 'finished_games_your_groups'),
  kind('TRAININGS', 'trainings', 'trainings'),
  kind('SUMMONINGS', 'trainings', 'summonings'),
  kind('TRANSACTIONS_NOTIFICATIONS', 'accounting', 'transactions_notifications'),
  kind('NONE', null, 'none_notifications'),
];

export type OptOut = Pick<NotificationPreference, 'type' | 'section'>;

const isListed = (optOuts: readonly OptOut[], section: string, type: string): boolean =>
  optOuts.some((entry) => entry.section === section && entry.type === type);

/** Returns a field for each opt-out, so that two lists can be compared and joined. */
export const switchesOf = (optOuts: readonly OptOut[]): Record<string, boolean> => {
  // All 17 kinds on both channels start as false, which gives 34 fields whatever is listed.
  // Opt-outs are spread over them: with TRAININGS and EMAIL listed, "TRAININGS EMAIL" is true and
  // "TRAININGS PUSH" stays false.
  const known = noticeKinds.flatMap(({ section }) =>
    channels.map(({ type }) => [`${section} ${type}`, false] as const),
  );
  return {
    ...Object.fromEntries(known),
    ...Object.fromEntries(optOuts.map((entry) => [`${entry.section} ${entry.type}`, true])),
  };
};

export const optOutsIn = (switches: Record<string, boolean>): OptOut[] =>
  Object.keys(switches)
    .filter((name) => switches[name])
    .map((name) => {
      // Undoes the joining in `switchesOf`, which relies on neither part containing a space.
      const [section, type] = name.split(' ');
      return { section, type } as OptOut;
    });

/** Returns every kind on every channel, where `active` means "not wanted". Opt-outs of other channels go back too. */
export const preferencesOf = (optOuts: readonly OptOut[]): NotificationPreference[] =>
  noticeKinds.flatMap(({ section }) => {
    const listed = optOuts.filter((entry) => entry.section === section);
    // The set keeps the known channels first and drops repeated ones. If a section is listed for
    // EMAIL and for another type X, the result is PUSH false, EMAIL true and X true.
    const types = new Set([...channels, ...listed].map(({ type }) => type));
    return [...types].map((type) => ({ type, section, active: isListed(listed, section, type) }));
  });
