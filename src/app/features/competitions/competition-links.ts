import type { Id } from '@core/records';

export const dashboardLink = '/admin/competitions/dashboard';

/** Returns the URL of an organizer's page, or with further ids that of its competition or group. */
export const competitionLink = (...ids: Id[]): string =>
  ['/admin/competitions', ...ids.map(encodeURIComponent)].join('/');
