/*
 * Builds, changes and sends the standings choices of an organizer, using functions that return
 * copies and leave their input as it is. `organizerChoice` makes the nested choice from records,
 * the exported `change` functions pass their result through `derived`, and
 * `classificationSettings` shapes it for the API. For comparing and merging, `boxesOf` flattens
 * choices into booleans by key, and `withBoxes` writes such booleans back into the same structure.
 */
import type { ClassificationSettings } from '@communications/api-organizations.service';
import type { CompetitionRecord, Id, OrganizationRecord, SeasonRecord } from '@core/records';
import { seasonToShow } from '@core/days/seasons';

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
  // Every season in a choice therefore has at least one competition, and an organizer left with no
  // season gives null below.
  const played = bySeason.filter(({ competitions }) => competitions.length);
  const season = seasonToShow(
    played.map((entry) => entry.season),
    shown,
  )?.id;
  // The record lists the hidden seasons, not the shown ones: if it names only season 1, season 1
  // gets false and season 2 true. Without a list, all are shown.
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

/**
 * An empty list would count as all on, since it contains no false.
 */
const areAllOn = (seasons: SeasonChoice[]) => !flagsOf(seasons).includes(false);

/**
 * The set has two entries only if both values occur: on, off, on gives size 2, while on, on gives
 * 1.
 */
export const isMixed = (seasons: SeasonChoice[]): boolean => new Set(flagsOf(seasons)).size > 1;

/**
 * Applies the change to the season on screen and passes the others through untouched.
 */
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

/**
 * Switches the seasons that are not on screen too, including their `showSeason`, which `derived`
 * alone would leave as it was.
 */
export const changeActive = (choice: OrganizerChoice, isOn: boolean): OrganizerChoice =>
  derived({ ...choice, seasons: choice.seasons.map((season) => switched(season, isOn)) });

export const changeActiveSeason = (choice: OrganizerChoice, isOn: boolean): OrganizerChoice =>
  derived(changeSeason(choice, (season) => switched(season, isOn)));

/**
 * Looks for the id only in the season on screen, so the id of a competition in another season
 * changes no competition.
 */
export const changeCompetition = (choice: OrganizerChoice, id: Id, hasClass: boolean): OrganizerChoice =>
  derived(
    changeSeason(choice, (season) => ({
      ...season,
      competitions: season.competitions.map((one) => (one.id === id ? { ...one, hasClass } : one)),
    })),
  );

/** All boxes by the ids of what they show. */
export type Boxes = Record<string, boolean>;

/**
 * The prefixes keep equal ids of different kinds apart. A season's key also names the organizer,
 * because several organizers can play in the same season, each with its own box. A competition's
 * key is its id alone, so that id must be unique across organizers.
 */
const keys = {
  organizer: ({ id }: OrganizerChoice) => `organizer ${id}`,
  season: ({ id }: OrganizerChoice, season: SeasonChoice) => `season ${season.id} of ${id}`,
  competition: ({ id }: { id: Id }) => `competition ${id}`,
};

/**
 * An organizer 7 with competition `a` in season 1 gives the keys `organizer 7`, `season 1 of 7`
 * and `competition a`.
 */
export const boxesOf = (choices: readonly OrganizerChoice[]): Boxes =>
  Object.fromEntries(
    choices.flatMap((choice) => [
      [keys.organizer(choice), choice.allActive],
      ...choice.seasons.map((season) => [keys.season(choice, season), season.showSeason]),
      ...choice.seasons.flatMap(({ competitions }) => competitions.map((one) => [keys.competition(one), one.hasClass])),
    ]),
  );

/**
 * The structure comes from `choices` and only the flags from `boxes`, so boxes for anything that
 * is not in `choices` are ignored.
 */
export const withBoxes = (choices: readonly OrganizerChoice[], boxes: Boxes): OrganizerChoice[] =>
  choices.map((choice) => ({
    ...choice,
    allActive: boxes[keys.organizer(choice)],
    seasons: choice.seasons.map((season) => ({
      ...season,
      showSeason: boxes[keys.season(choice, season)],
      competitions: season.competitions.map((one) => ({ ...one, hasClass: boxes[keys.competition(one)] })),
    })),
  }));

export const classificationSettings = ({ id, allActive, seasons }: OrganizerChoice): ClassificationSettings => ({
  organizationId: id,
  hasFullClass: allActive,
  competitionSeasons: seasons.map((season) => ({
    seasonId: season.id,
    showSeason: season.showSeason,
    competition: season.competitions.map((one) => ({ hasClass: one.hasClass, competitionId: one.id })),
  })),
});
