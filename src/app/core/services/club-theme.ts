import type { ClubStylesRecord } from '../records';
import { darkEnough, standsOut, textOn } from './readable-colours';
import type { Hsl } from './readable-colours';

/** The theme that applies until a club is loaded. */
export const neutralTheme: Theme = {
  fontMain: '2',
  fontGeneral: '9',
  primaryZaldek: '0,0,0',
  primaryZaldekText: '#ffffff',
  secondaryZaldek: '0,0,0',
  secondaryZaldekText: '#ffffff',
  navbarMenuBg: '0,0,0',
  navbarMenuText: '#ffffff',
  navbarSubmenuBg: '0,0,0',
  navbarSubmenuText: '#ffffff',
  linkColor: '0,0,0',
  linkSecondaryColor: '0,0,0',
};

export type Theme = Record<keyof ClubStylesRecord, string | null>;

/** The theme's CSS variables. With `parts`, a colour also gets hue, saturation and lightness variables. */
const variables: [variable: string, key: keyof Theme, parts: boolean][] = [
  ['--primary-zaldek-color', 'primaryZaldek', true],
  ['--primary-zaldek-text', 'primaryZaldekText', false],
  ['--secondary-zaldek-color', 'secondaryZaldek', true],
  ['--secondary-zaldek-text', 'secondaryZaldekText', false],
  ['--navbar-menu-bg-color', 'navbarMenuBg', true],
  ['--navbar-menu-text', 'navbarMenuText', false],
  ['--navbar-submenu-bg-color', 'navbarSubmenuBg', true],
  ['--navbar-submenu-text', 'navbarSubmenuText', false],
  ['--link-color', 'linkColor', true],
  ['--link-secondary-color', 'linkSecondaryColor', true],
];

const partsOf = (colour: string | null | undefined) => (colour || '220,90,56').split(',').map((part) => part.trim());
const hslOf = (colour: string | null | undefined) => partsOf(colour).map(Number) as unknown as Hsl;
const cssOf = ([h, s, l]: Hsl) => `hsl(${h}, ${s}%, ${l}%)`;

/** Returns the four CSS variables for a colour written as "220,90,56". */
export function colourVariables(variable: string, colour: string | null | undefined): [string, string][] {
  const [h, s, l] = partsOf(colour);
  return [
    [variable, `hsl(${h}, ${s}%, ${l}%)`],
    [`${variable}-h`, h],
    [`${variable}-s`, `${s}%`],
    [`${variable}-l`, `${l}%`],
  ];
}

/**
 * What a club chooses may be hard to read: yellow links, or white on a yellow bar. Texts, icons and lines take these
 * colours, which are the chosen ones wherever those can be read.
 */
function readableVariables(theme: Theme): [string, string][] {
  const primary = hslOf(theme.primaryZaldek);
  return [
    ['--link-ink', cssOf(darkEnough(hslOf(theme.linkColor)))],
    ['--on-primary', textOn(primary, theme.primaryZaldekText)],
    ['--button-edge', standsOut(primary) ? 'none' : `inset 0 0 0 1px ${cssOf(darkEnough(primary))}`],
    ['--on-menu', textOn(hslOf(theme.navbarMenuBg), theme.navbarMenuText)],
    ['--on-submenu', textOn(hslOf(theme.navbarSubmenuBg), theme.navbarSubmenuText)],
  ];
}

export function themeVariables(theme: Theme): [string, string][] {
  const chosen = variables.flatMap(([variable, key, parts]) =>
    parts ? colourVariables(variable, theme[key]) : [[variable, theme[key] ?? ''] as [string, string]],
  );
  return [...chosen, ...readableVariables(theme)];
}
