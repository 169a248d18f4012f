import type { ClubStylesRecord, Hsl } from '@core/records';

export interface ThemeColour {
  field: Exclude<keyof ClubStylesRecord, 'fontMain' | 'fontGeneral'>;
  /** The catalogue key of its name. With "-tooltip" appended it is the key of its description. */
  label: string;
}

/** The editor's two columns of colours. */
export const themeColours: ThemeColour[][] = [
  [
    { field: 'primaryZaldek', label: 'global.common.primary-color' },
    { field: 'primaryZaldekText', label: 'global.common.primary-text-color' },
    { field: 'linkColor', label: 'global.common.link-color' },
    { field: 'navbarMenuBg', label: 'global.common.navbar-color' },
    { field: 'navbarMenuText', label: 'global.common.navbar-text-color' },
  ],
  [
    { field: 'secondaryZaldek', label: 'global.common.secondary-color' },
    { field: 'secondaryZaldekText', label: 'global.common.secondary-text-color' },
    { field: 'linkSecondaryColor', label: 'global.common.secondary-link-color' },
    { field: 'navbarSubmenuBg', label: 'global.common.subnavbar-color' },
    { field: 'navbarSubmenuText', label: 'global.common.subnavbar-text-color' },
  ],
];

export const fixColors = ['#ff0000', '#00ff00', '#0000ff', '#ff00ff', '#00ffff', '#ffff00'];

const defaults: ClubStylesRecord = {
  primaryZaldek: '220,90,56',
  secondaryZaldek: '220,90,56',
  primaryZaldekText: '#000000',
  secondaryZaldekText: '#333333',
  navbarMenuBg: '220,90,56',
  navbarMenuText: '#ffffff',
  navbarSubmenuBg: '220,90,56',
  navbarSubmenuText: '#ffffff',
  linkColor: '220,90,56',
  linkSecondaryColor: '220,90,56',
  fontGeneral: 5,
  fontMain: 1,
};

/** Text colours are stored as hexadecimal codes, the others as hue, saturation and lightness. */
export const isHex = (field: ThemeColour['field']) => field.endsWith('Text');

/** "hsl(220, 90%, 56%)" becomes "220,90,56". */
export const formatHSLColor = (text: string): Hsl => text.replace(/[hsla()\s%]/g, '');

/** "131,59,87" becomes "hsl(131,59%,87%)". */
export function encodeHSLColor(colour: Hsl): string {
  const [hue, saturation, lightness] = formatHSLColor(colour).split(',');
  return `hsl(${hue},${saturation}%,${lightness}%)`;
}

/** Returns the ten colours and two fonts of a record, with the editor's default for each that it lacks. */
export function completeTheme(record: Partial<ClubStylesRecord>): ClubStylesRecord {
  const fields = Object.keys(defaults) as (keyof ClubStylesRecord)[];
  const theme = Object.fromEntries(fields.map((field) => [field, record[field] || defaults[field]]));
  return {
    ...theme,
    fontGeneral: Number(theme['fontGeneral']),
    fontMain: Number(theme['fontMain']),
  } as ClubStylesRecord;
}
