/*
 * Describes the images that the theme editor offers, grouped as it shows them, and turns a stored
 * record into the form's values. The sections are the single list of names: the form's labels and
 * the keys that `imagesOf` returns both follow from them.
 */
import type { ClubImagesRecord, FileText, Id } from '@core/records';

/**
 * `clubTransparent` belongs to the stored record but cannot be edited here.
 */
export type ThemeImageName = Exclude<keyof ClubImagesRecord, 'clubTransparent'>;
/** The references of the stored images, the data URL of a new one, and "" where there is none. */
export type ThemeImages = Record<ThemeImageName, { id: Id | FileText }>;

interface ThemeImage {
  field: ThemeImageName;
  /** The label and the hint are catalogue keys. */
  label: string;
  hint: string;
  isWide?: boolean;
}

/**
 * Derives the hint's key from the label's: "module.club.favicon" gives
 * "module.club.favicon_subheader". Entries whose hint has a key of its own are written out in full
 * below.
 */
const image = (field: ThemeImageName, label: string, isWide = false): ThemeImage => ({
  field,
  label,
  hint: `${label}_subheader`,
  isWide,
});

export const imageSections: { title: string; images: ThemeImage[] }[] = [
  {
    title: 'global.common.header',
    images: [
      {
        field: 'navbar',
        label: 'module.club.main_logo',
        hint: 'module.club_settings.image_hints.logo',
      },
      {
        field: 'navbarApp',
        label: 'module.club.app_logo',
        hint: 'module.club_settings.image_hints.wide_logo',
      },
      image('favicon', 'module.club.favicon'),
      image('navbarTitle', 'module.club.title_logo', true),
    ],
  },
  {
    title: 'module.club.more_logos',
    images: [
      {
        field: 'splash',
        label: 'module.club.first_load_logo',
        hint: 'module.club_settings.image_hints.on_grey',
      },
      image('background', 'module.club.page_background_logo', true),
    ],
  },
  {
    title: 'global.common.users',
    images: [
      image('player', 'module.club.player_image'),
      image('coach', 'module.club.coach_image'),
      image('user', 'module.club.user_image'),
    ],
  },
  {
    title: 'module.club.teams_and_matches',
    images: [
      image('team', 'module.club.team_image'),
      image('teamHeader', 'module.club.team_header_image', true),
      image('teamBackground', 'module.club.team_tournament_image', true),
      image('gameBackground', 'module.club.match_header_image', true),
    ],
  },
];

/**
 * A missing or null reference becomes "", so `imagesOf({})` gives thirteen empty images. The cast
 * hides a name that no section lists, so a new image name must be added to a section too.
 */
export const imagesOf = (stored: ClubImagesRecord): ThemeImages =>
  Object.fromEntries(
    imageSections.flatMap(({ images }) => images.map(({ field }) => [field, { id: stored[field] || '' }])),
  ) as ThemeImages;
