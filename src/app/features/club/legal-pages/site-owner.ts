import { environment } from '@environments/environment';
import type { Instant, LopdData } from '@core/records';

/** Who answers for the site in the fixed legal texts. */
export interface SiteOwner {
  clubName: string;
  clubPropietary: string;
  clubAddress: string;
  clubMail: string;
  clubCIF: string;
  clubExpeditionDate: string;
  clubExpeditionNumber: string;
}

/** Returns the club's data if they are complete, and otherwise the operator's. A mix would name nobody. */
export function siteOwner(club: Partial<LopdData> | null | undefined, formatDay: (date: Instant) => string): SiteOwner {
  const own = {
    clubName: club?.comercialName,
    clubPropietary: club?.name,
    clubAddress: club?.socialAddress,
    clubMail: club?.email,
    clubCIF: club?.nif,
    clubExpeditionDate: club?.expeditionDate && formatDay(club.expeditionDate),
    clubExpeditionNumber: club?.expeditionNumber,
  };
  if (Object.values(own).every((value) => String(value ?? '').trim())) return own as SiteOwner;
  const operator = environment.zaldek;
  return {
    clubName: operator.name,
    clubPropietary: operator.propietary,
    clubAddress: operator.address,
    clubMail: operator.email,
    clubCIF: operator.cif,
    clubExpeditionDate: operator.expeditionDate,
    clubExpeditionNumber: operator.expeditionNumber,
  };
}
