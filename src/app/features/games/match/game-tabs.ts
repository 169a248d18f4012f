/** The paths of a game's tabs in the order of the tab bar, and the ids by which the platform hides them. */
const tabIds = {
  stadistics: 'statistics',
  competition: 'standings',
  map: 'map',
  publications: 'publications',
  photos: 'photos',
  album: 'albumes',
  videos: 'videos',
};

export type GameTab = keyof typeof tabIds;

export interface TabFacts {
  hasStatistics: boolean;
  showsStandings: boolean;
  hiddenIds: readonly string[];
}

/** Returns the wanted tab if it has something to show, and otherwise the tab to forward to, which never forwards. */
export function pickTab(wanted: GameTab | null, { hasStatistics, showsStandings, hiddenIds }: TabFacts): GameTab {
  const open = (Object.keys(tabIds) as GameTab[]).filter(
    (tab) =>
      !hiddenIds.includes(tabIds[tab]) &&
      (tab !== 'stadistics' || hasStatistics) &&
      (tab !== 'competition' || showsStandings),
  );
  if (wanted && open.includes(wanted)) return wanted;
  if (wanted === 'competition' && !showsStandings && open.includes('map')) return 'map';
  return open[0] ?? 'map';
}

/** Returns how a statistics link may be shown. Any other scheme could run a script, so it counts as no link. */
export function statisticsOf(link: string | null | undefined): { url: string; isFramed: boolean } | null {
  if (!link || !URL.canParse(link)) return null;
  const { href, protocol } = new URL(link);
  return protocol === 'https:' || protocol === 'http:' ? { url: href, isFramed: protocol === 'https:' } : null;
}
