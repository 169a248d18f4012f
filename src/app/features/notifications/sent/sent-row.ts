import type { Id, RoleCode, SentNotification, SportSectionRecord, TeamListEntry } from '@core/records';

/** What a sent notification says. The notice of a publication has `id`, `title` and `images` instead of a subject. */
export interface SentData {
  subject?: string;
  message?: string;
  link?: string;
  linkText?: string;
  roles?: RoleCode[];
  teams?: Id[];
  id?: Id;
  title?: string;
  images?: Id[];
}

/** The content comes as JSON text. A record whose text is broken is still listed, without content. */
export function dataOf({ data }: Pick<SentNotification, 'data'>): SentData {
  try {
    return { ...JSON.parse(data) };
  } catch {
    return {};
  }
}

export interface TeamsOfSeason {
  season: string;
  sections: { section: string; teams: string[] }[];
}

export interface SentNotificationRow extends Pick<
  SentNotification,
  'channels' | 'users' | 'mailUsers' | 'pushUsers' | 'read'
> {
  type: string;
  typeAbv: SentNotification['type'];
  sender: SentNotification['remitter'] | null;
  data: SentData;
  date: string;
  subject: string;
  /** Push messages that reached a phone on which nobody is signed in. */
  anonymous: number;
  receivers: number;
}

export interface ClubTeams {
  sections: readonly SportSectionRecord[];
  teams: readonly TeamListEntry[];
  nameOf: (team: TeamListEntry['team']) => string;
}

export function sentRow(
  sent: SentNotification,
  typeNames: Record<SentNotification['type'], string>,
): SentNotificationRow {
  const channels = sent.channels ?? [];
  // One whose lists are missing must not keep the others from being shown.
  const [users, mailUsers, pushUsers, read] = [sent.users, sent.mailUsers, sent.pushUsers, sent.read].map(
    (list) => list ?? [],
  );
  const data = dataOf(sent);
  const anonymous = sent.numUsersPush - pushUsers.length;
  return {
    ...{ channels, users, mailUsers, pushUsers, read, data, anonymous },
    type: typeNames[sent.type],
    typeAbv: sent.type,
    sender: sent.remitter ?? null,
    date: sent.createdAt,
    subject: (sent.type === 'PUB' ? data.title : data.subject) ?? '',
    receivers: users.length + anonymous,
  };
}

/** Groups teams by season and section, in order of first appearance. Teams that no longer exist are left out. */
export function teamsBySeason(ids: readonly Id[], { teams, sections, nameOf }: ClubTeams): TeamsOfSeason[] {
  const seasons = new Map<string, Map<string, string[]>>();
  for (const id of ids) {
    const entry = teams.find(({ team }) => team.id === String(id));
    if (!entry) continue;
    const [season, section] = [
      entry.team.season?.title ?? '',
      sections.find((one) => one.id === entry.sectionId)?.name ?? '',
    ];
    const ofSeason = seasons.get(season) ?? new Map<string, string[]>();
    seasons.set(season, ofSeason.set(section, [...(ofSeason.get(section) ?? []), nameOf(entry.team)]));
  }
  return [...seasons].map(([season, ofSeason]) => ({
    season,
    sections: [...ofSeason].map(([section, names]) => ({ section, teams: names })),
  }));
}
