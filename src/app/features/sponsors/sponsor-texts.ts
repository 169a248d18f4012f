import { inject } from '@angular/core';
import { ClubsService } from '@core/services/clubs.service';

export const sponsorsList = '/admin/sponsor/list';

const sponsorTexts = {
  title: 'global.title.sponsors',
  create: 'global.title.create_sponsor',
  edit: 'global.title.edit_sponsor',
  add: 'module.sponsors.add_sponsor',
  none: 'module.sponsors.no_sponsors',
  rows: 'sponsors',
  notFound: 'no_sponsors_found',
  saved: 'module.sponsors.saved',
  deleted: 'module.sponsors.deleted',
};

const federationTexts: typeof sponsorTexts = {
  title: 'global.title.federations',
  create: 'global.title.create_federation',
  edit: 'global.title.edit_federation',
  add: 'module.sponsors.add_federation',
  none: 'module.sponsors.no_federation',
  rows: 'federations',
  notFound: 'no_federations_found',
  saved: 'module.sponsors.federation_saved',
  deleted: 'module.sponsors.federation_deleted',
};

/** A club of type "KVO" keeps its federations in the records that other clubs use for sponsors. */
export const listsFederations = (): boolean => inject(ClubsService).getClubData()?.type === 'KVO';

export const injectSponsorTexts = () => (listsFederations() ? federationTexts : sponsorTexts);
