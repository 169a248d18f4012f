import type { ClubRecord } from './records';

/** The widgets of the two side columns, and the elements around the page. */
export interface PageLayout {
  showTabs: boolean;
  twoColumns: boolean;
  left: ('games' | 'ranking' | 'teams' | 'banners' | 'footer' | 'vertical' | 'verticalUser')[];
  right: ('news' | 'footer' | 'inscriptions')[];
  sponsors: boolean;
}

const layout = (parts: Partial<PageLayout>): PageLayout => ({
  showTabs: false,
  twoColumns: false,
  left: [],
  right: [],
  sponsors: false,
  ...parts,
});

/** The layouts that a screen can name in `usePage`. */
export const pageLayouts = {
  home: layout({ twoColumns: true, left: ['games', 'ranking', 'banners', 'footer'], right: ['news'], sponsors: true }),
  teams: layout({ showTabs: true, left: ['teams', 'banners', 'footer'], sponsors: true }),
  page: layout({ showTabs: true, right: ['news', 'footer'], sponsors: true }),
  'full-width': layout({}),
  'navbar-mobile': layout({}),
  'left-games': layout({ left: ['games', 'banners', 'footer'], sponsors: true }),
  news: layout({ right: ['news', 'footer'], sponsors: true }),
  vertical: layout({ left: ['vertical'] }),
  verticalUserAdmin: layout({ left: ['verticalUser'] }),
  userVertical: layout({}),
  inscriptions: layout({ right: ['footer', 'inscriptions'], sponsors: true }),
};

export type LayoutName = keyof typeof pageLayouts;

/** The home page shows the achievements ranking only if that module is enabled. */
export const hasRanking = (club: ClubRecord | null) => club?.clubModules?.achievements === 'active';
export const hasSponsors = (club: ClubRecord | null) => (club?.sponsorCategories ?? 0) > 0;
export const hasSocialFeeds = (club: ClubRecord | null) =>
  !!(club?.clubConfig?.facebookPageId || club?.clubConfig?.twitterToken);
