import { dueDays } from '@core/days/recurrence';
import { endOfFormerSeason, hasEnded, isEnding, isRenewed } from '@core/days/seasons';
import type { Day, Id, InscriptionRecord, SeasonRecord, ShopProductRecord, TeamRecord } from '@core/records';
import { optionTitle } from '../../payment/products';
import { hasRequests, storedDay } from '../stored-registration';

/** What the questions about a registration read. */
export interface OpeningRegistration {
  registration: InscriptionRecord;
  /** Null for a registration without prices. */
  product: ShopProductRecord | null;
  /** The teams to which a private registration is limited. */
  teams: readonly Pick<TeamRecord, 'id' | 'name' | 'seasonId'>[];
  seasons: readonly SeasonRecord[];
}

type Bounds = { min: number | null; max: number | null };

/** What may still be as it was last season. An option of a single group has no name of its own, so its group's is used. */
export interface FormerParts {
  /** The season of the registration, if it has ended or is about to. */
  season?: string;
  /** The last day on which people could sign up, if it has passed. */
  lastDay?: Day;
  /** Teams of seasons that have ended, whose members may sign up. */
  teams?: { name: string; season: string }[];
  /** The birth years to which a private registration is limited. */
  accessYears?: Bounds[];
  /** The first and the last due. */
  dues?: [first: Day, last: Day];
  places?: { name: string; stock: number }[];
  birthYears?: (Bounds & { name: string })[];
}

/**
 * Finds what a registration may have kept from the one that it was copied from. Places and birth years look the same in a
 * new registration. So they count until the first request has come, and only at the time of year when clubs copy, or where
 * something else is surely of another season.
 */
export function formerPartsOf({ registration, product, teams, seasons }: OpeningRegistration, today: Day): FormerParts {
  const seasonOf = (id: Id | undefined) => seasons.find((season) => season.id === id);
  const isOver = (season: SeasonRecord) => hasEnded(season, Date.parse(today));
  const season = seasonOf(registration.seasonId);
  const lastDay = storedDay(registration.finalDate);
  const formerTeams = teams.flatMap(({ name, seasonId }) => {
    const played = seasonOf(seasonId);
    return played && isOver(played) ? [{ name, season: played.title }] : [];
  });

  const options = (product?.productGroup ?? []).flatMap(({ name, productGroupSub }) =>
    productGroupSub.map((option) => ({ ...option, name: optionTitle(option) || name })),
  );
  const payments = options.flatMap(({ productGroupSubPrice }) => productGroupSubPrice.flatMap(({ data }) => data));
  const dues = payments
    .flatMap(({ recurrent, recurrence }) => (recurrent && recurrence ? dueDays(recurrence) : []))
    .toSorted();
  const [first, last] = [dues[0], dues.at(-1)];
  const formerEnd = season && endOfFormerSeason(seasons, season);
  const isNew = !hasRequests(registration);
  // Somebody who signs up during the season pays for the months that have passed, but nobody begins a registration so.
  const haveBegun = isNew && !!first && first.slice(0, 7) < today.slice(0, 7);
  const areFormerDues = !!last && (last < today || haveBegun || (!!formerEnd && first <= formerEnd));
  const surely: FormerParts = {
    ...(season && isOver(season) && { season: season.title }),
    ...(lastDay && lastDay < today && { lastDay }),
    ...(formerTeams.length && { teams: formerTeams }),
    ...(areFormerDues && { dues: [first, last] }),
  };
  if (!isNew) return surely;

  const isLikelyCopy = Object.keys(surely).length > 0 || (!!season && isRenewed(season, Date.parse(today)));
  const isLimited = ({ min, max }: Bounds) => isLikelyCopy && (min ?? max ?? null) !== null;
  const places = options.flatMap(({ name, stock }) =>
    typeof stock === 'number' && (isLikelyCopy || stock === 0) ? [{ name, stock }] : [],
  );
  const birthYears = options
    .map(({ name, minBirthdate: min, maxBirthdate: max }) => ({ name, min, max }))
    .filter(isLimited);
  const accessYears = ((registration.private && registration.privateData?.dates) || []).filter(isLimited);
  const parts: FormerParts = {
    ...surely,
    ...(accessYears.length && { accessYears }),
    ...(places.length && { places }),
    ...(birthYears.length && { birthYears }),
  };
  // Those who sign up get teams of this season, and their dues are booked there.
  if (!season || !isEnding(season, Date.parse(today))) return parts;
  const isPaidLater = !!first && first >= season.end.slice(0, 10);
  return isPaidLater || Object.keys(parts).length ? { season: season.title, ...parts } : parts;
}
