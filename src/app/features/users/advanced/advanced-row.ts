import { yearsBetween } from '@core/days/dates';
import { emailOf, surnamesOf } from '@core/people';
import type { Day, Id, Place, UserAddress, UserDetailsRow } from '@core/records';
import { bySeason } from '../cells/cell-texts';
import type { NamedAddress } from '../cells/cell-texts';

type PlaceNames = ReadonlyMap<Id, string>;

/** Regions and towns come as two lists with overlapping ids: those of Spain, and all others. */
export interface Places {
  countries: PlaceNames;
  regions: readonly PlaceNames[];
  cities: readonly PlaceNames[];
}

export type AdvancedRow = ReturnType<typeof advancedRow>;

const spain = '724';
/** Younger users need a tutor to activate their account. */
const consentAge = 16;

export const namesOf = (places: readonly Place[] = []): PlaceNames => new Map(places.map(({ id, name }) => [id, name]));

function named(address: Partial<UserAddress>, { countries, regions, cities }: Places): NamedAddress {
  if (!address.countryId) return address;
  const list = address.countryId === spain ? 0 : 1;
  return {
    ...address,
    country: countries.get(address.countryId),
    region: regions[list]?.get(address.regionId ?? ''),
    city: cities[list]?.get(address.townId ?? ''),
  };
}

export function advancedRow(user: UserDetailsRow, places: Places, today: Day) {
  const { id, username, email, birthdate, registrationStatus, lockedStatus } = user;
  const club = user.userClub?.[0];
  const payment = user.userPaymentData?.[0];
  const requestsWith = (wanted: number) => user.userRequests?.filter(({ status }) => status === wanted).length ?? 0;
  return {
    id,
    actions: { id, username, email, locked: lockedStatus, status: registrationStatus },
    image: { id },
    firstName: user.firstName,
    surnames: surnamesOf(user),
    verified: !!club?.verified,
    username,
    dataPrivacy: !!user.dataPrivacy,
    birthdate,
    birthplace: user.birthPlace_countryName,
    email: emailOf(user) || '-',
    lastLogin: user.lastLogin,
    roles: user.userRole ?? [],
    facebook: !!user.userFacebook_token,
    twitter: !!user.userTwitter_token,
    tutor: user.Tutor ?? [],
    supervised: user.Supervised ?? [],
    ...bySeason(user),
    coachPosition: user.coachPosition ?? [],
    playerPosition: user.playerPosition ?? [],
    school: club?.school || '-',
    course: [club?.course, club?.grade].filter(Boolean).join(' '),
    phone1: club?.phone1 || '-',
    phone2: club?.phone2 || '-',
    phone3: club?.phone3 || '-',
    additionalActivities: club ? club.additionalActivities : '-',
    nif: user.userNif_identificationDocument,
    nie: user.userNie_identificationDocument,
    familyBook: user.userFamilyBook_identificationDocument,
    passport: user.userPassport_identificationDocument,
    addresses: (user.userAddress ?? []).map((address) => named(address, places)),
    owner: payment?.owner,
    iban: payment?.IBAN,
    pendingInscription: requestsWith(2),
    teamInscription: requestsWith(4),
    acceptedInscription: requestsWith(5),
    allergies: user.userMedical_allergies,
    privatePolicy: !!user.userMedical_privatePolicy,
    memberNumber: club?.memberNumber,
    state: {
      ...{ id, username, email, registrationStatus, lockedStatus },
      dataProtection: !!user.dataProtection,
      tokenActive: !!user.tokenActive,
      password: !!user.password,
      minor: !birthdate || yearsBetween(birthdate, today) < consentAge,
    },
    registrationStatus,
    lockedStatus,
    rowFromServer: user,
  };
}
