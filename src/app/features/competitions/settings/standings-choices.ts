import type { ClassificationSettings } from '@communications/api-organizations.service';
import type { CompetitionRecord, Id, OrganizationRecord, SeasonRecord } from '@core/records';
import { seasonToShow } from '@core/days/season-to-show';
import { changedFields } from '@shared/forms/changes';
import { merge } from '@shared/forms/merge';

export interface SeasonChoice {
  id: Id;
  title: string;
  showSeason: boolean;
  competitions: { id: Id; name: string; hasClass: boolean }[];
}

/** Which standings of one organizer the club shows. */
export interface OrganizerChoice {
  id: Id;
  name: string;
  allActive: boolean;
  /** The id of the season on screen. */
  season: Id;
  seasons: SeasonChoice[];
}

/** Returns an organizer's stored choices for `shown` or its latest season, or null if it has no competition at all. */
export function organizerChoice(
  { id, name, showClassification, organizationSeasonClassification: hidden }: OrganizationRecord,
  bySeason: { season: SeasonRecord; competitions: CompetitionRecord[] }[],
  shown?: Id,
): OrganizerChoice | null {
  const played = bySeason.filter(({ competitions }) => competitions.length);
  const season = seasonToShow(
    played.map((entry) => entry.season),
    shown,
  )?.id;
  const seasons = played.map(({ season, competitions }) => ({
    id: season.id,
    title: season.title,
    showSeason: !hidden?.some(({ seasonId }) => seasonId === season.id),
    competitions: competitions.map((one) => ({ id: one.id, name: one.name, hasClass: !!one.showClassification })),
  }));
  return season ? { id, name, allActive: !!showClassification, season, seasons } : null;
}

const flagsOf = (seasons: SeasonChoice[]) =>
  seasons.flatMap(({ competitions }) => competitions.map(({ hasClass }) => hasClass));

const areAllOn = (seasons: SeasonChoice[]) => !flagsOf(seasons).includes(false);

export const isMixed = (seasons: SeasonChoice[]): boolean => new Set(flagsOf(seasons)).size > 1;

const changeSeason = (choice: OrganizerChoice, change: (season: SeasonChoice) => SeasonChoice): OrganizerChoice => ({
  ...choice,
  seasons: choice.seasons.map((season) => (season.id === choice.season ? change(season) : season)),
});

const switched = (season: SeasonChoice, isOn: boolean): SeasonChoice => ({
  ...season,
  showSeason: isOn,
  competitions: season.competitions.map((competition) => ({ ...competition, hasClass: isOn })),
});

/** Lets the master box and the box of the season on screen follow the competitions. Other seasons keep theirs. */
export const derived = (choice: OrganizerChoice): OrganizerChoice => ({
  ...changeSeason(choice, (season) => ({ ...season, showSeason: areAllOn([season]) })),
  allActive: areAllOn(choice.seasons),
});

export const changeActive = (choice: OrganizerChoice, isOn: boolean): OrganizerChoice => ({
  ...choice,
  seasons: choice.seasons.map((season) => switched(season, isOn)),
});

export const changeActiveSeason = (choice: OrganizerChoice, isOn: boolean): OrganizerChoice =>
  changeSeason(choice, (season) => switched(season, isOn));

export const changeCompetition = (choice: OrganizerChoice, id: Id, hasClass: boolean): OrganizerChoice =>
  changeSeason(choice, (season) => ({
    ...season,
    competitions: season.competitions.map((one) => (one.id === id ? { ...one, hasClass } : one)),
  }));

/** Returns all boxes of an organizer by the ids of what they show. */
function boxesOf({ allActive, seasons }: OrganizerChoice): Record<string, boolean> {
  const boxes = seasons.flatMap(({ id, showSeason, competitions }) => [
    [`season ${id}`, showSeason] as const,
    ...competitions.map((one) => [`competition ${one.id}`, one.hasClass] as const),
  ]);
  return { all: allActive, ...Object.fromEntries(boxes) };
}

export const isChanged = (before: OrganizerChoice, after: OrganizerChoice): boolean =>
  Object.keys(changedFields(boxesOf(before), boxesOf(after))).length > 0;

/** Returns the stored choice as it is now, with the boxes that the user has changed. */
export function onTopOf(present: OrganizerChoice, before: OrganizerChoice, after: OrganizerChoice): OrganizerChoice {
  const known = boxesOf(before);
  const boxes = merge({ stored: known, shown: known, typed: boxesOf(after), present: boxesOf(present) }).values;
  const seasons = present.seasons.map((season) => ({
    ...season,
    showSeason: boxes[`season ${season.id}`],
    competitions: season.competitions.map((one) => ({ ...one, hasClass: boxes[`competition ${one.id}`] })),
  }));
  return { ...present, season: after.season, allActive: boxes['all'], seasons };
}

export const classificationSettings = ({ id, allActive, seasons }: OrganizerChoice): ClassificationSettings => ({
  organizationId: id,
  hasFullClass: allActive,
  competitionSeasons: seasons.map((season) => ({
    seasonId: season.id,
    showSeason: season.showSeason,
    competition: season.competitions.map((one) => ({ hasClass: one.hasClass, competitionId: one.id })),
  })),
});
