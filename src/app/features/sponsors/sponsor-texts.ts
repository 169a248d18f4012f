import { inject } from '@angular/core';
import { ClubsService } from '@core/services/clubs.service';

export const sponsorsList = '/admin/sponsor/list';

interface SponsorTexts {
  title: string;
  create: string;
  edit: string;
  add: string;
  none: string;
  /** Names the rows in the table and in the questions about the selected ones. */
  rows: 'sponsors' | 'federations';
  notFound: string;
  saved: string;
  deletion: 'delete-sponsor' | 'delete-federation';
  deleted: string;
}

const sponsorTexts: SponsorTexts = {
  title: 'global.title.sponsors',
  create: 'global.title.create_sponsor',
  edit: 'global.title.edit_sponsor',
  add: 'module.sponsors.add_sponsor',
  none: 'module.sponsors.no_sponsors',
  rows: 'sponsors',
  notFound: 'no_sponsors_found',
  saved: 'module.sponsors.saved',
  deletion: 'delete-sponsor',
  deleted: 'module.sponsors.deleted',
};

const federationTexts: SponsorTexts = {
  title: 'global.title.federations',
  create: 'global.title.create_federation',
  edit: 'global.title.edit_federation',
  add: 'module.sponsors.add_federation',
  none: 'module.sponsors.no_federation',
  rows: 'federations',
  notFound: 'no_federations_found',
  saved: 'module.sponsors.federation_saved',
  deletion: 'delete-federation',
  deleted: 'module.sponsors.federation_deleted',
};

/** A club of type "KVO" keeps its federations in the records that other clubs use for sponsors. */
export const listsFederations = (): boolean => inject(ClubsService).getClubData()?.type === 'KVO';

export const injectSponsorTexts = () => (listsFederations() ? federationTexts : sponsorTexts);
