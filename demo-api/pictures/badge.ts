/*
 * Turns short codes into finished pictures: a notification kind becomes a line icon 24 units
 * square, an achievement code becomes a coloured medal 400 units square. Both look their code up
 * in fixed tables and pass the path they find through the same helper, which wraps it in a stroked
 * SVG element. They differ when a code is unknown: the icon falls back to the bell, while the
 * medal gives null, which the caller has to handle.
 */
import { lettering } from './lettering.ts';
import { css, repeat, shade } from './svg.ts';
import type { Colour, Picture } from './svg.ts';

/** Line icons on a 24×24 grid, drawn in the current text colour. */
const icons = {
  whistle: 'M3 10h9l3-4h6v4h-4.500M16.500 10.500a5.500 5.500 0 1 1-9.900-.5M12 13.500v0',
  calendarOff: 'M4 6h16v14H4zM4 10h16M8 3v4M16 3v4M9.500 13l5 5M14.500 13l-5 5',
  calendar: 'M4 6h16v14H4zM4 10h16M8 3v4M16 3v4M9 15l2 2 4-4',
  ball: 'M12 3a9 9 0 1 0 .010 0M12 8l4 3-1.500 4.500h-5L8 11zM12 8V3M16 11l4.500-1.500M14.500 15.500l3 4M9.500 15.500l-3 4M8 11L3.500 9.500',
  score: 'M3 6h18v12H3zM12 6v12M6.500 10v4M16 10h2v2h-2v2h2',
  edit: 'M4 20h4L19 9l-4-4L4 16zM13 7l4 4',
  shirt: 'M8 4L3 7l2 4 2-1v10h10V10l2 1 2-4-5-3c-1 2.500-7 2.500-8 0z',
  shirtEdit: 'M8 4L3 7l2 4 2-1v10h5M17 12v-2l2 1 2-4-5-3c-1 2.500-7 2.500-8 0M14 21l.500-2.500L20 13l2 2-5.500 5.500z',
  guardian: 'M8 4a3 3 0 1 0 .010 0M2.500 20c0-9 11-9 11 0M17.500 10a2.300 2.300 0 1 0 .010 0M14.500 20c0-6 7-6 7 0',
  form: 'M6 3h9l4 4v14H6zM14 3v5h5M9 12h7M9 16h7',
  bell: 'M12 3a6 6 0 0 0-6 6c0 6-2 6-2 8h16c0-2-2-2-2-8a6 6 0 0 0-6-6zM10 20.500h4',
};

/**
 * The value type is tied to the keys of the icon table, so renaming an icon there stops this from
 * compiling until it is adjusted. Several kinds may share one icon.
 */
const notificationIcons: Record<string, keyof typeof icons> = {
  NTF_FTRN: 'whistle',
  NTF_CTRN: 'calendarOff',
  NTF_NXGM: 'calendar',
  NTF_NGM: 'ball',
  NTF_EGM: 'score',
  NTF_EDGM: 'edit',
  NTF_SUM: 'shirt',
  NTF_CSUM: 'shirtEdit',
  TSK_TRN: 'whistle',
  TSK_SUM: 'shirt',
  TSK_AGM: 'score',
  TSK_RTUT: 'guardian',
  TSK_RPLA: 'ball',
  TSK_REG: 'form',
};

/**
 * The stroke follows the surrounding text colour, which is how a medal tints its icon: it sets
 * "color" on the group around it. The stroke width grows with that group too.
 */
const drawing = (path: string) =>
  `<path d="${path}" fill="none" stroke="currentColor" stroke-width="1.800" stroke-linecap="round" stroke-linejoin="round"/>`;

/** `kind` is type and schema of a notification, as in "NTF_SUM". */
export const notificationIcon = (kind: string): Picture => ({
  width: 24,
  height: 24,
  content: drawing(icons[notificationIcons[kind] ?? 'bell']),
});

/** The icon for each kind of achievement, keyed by the suffix of its code. */
const activities: Record<string, string> = {
  C: 'M4 5h16v11H11l-5 4v-4H4zM8 9h8M8 12h5',
  CO: 'M3 4h13v9H9l-3.500 3v-3H3zM19 9h2v9h-2v3l-3.500-3H9v-2',
  CT: 'M4 4h8l8 8-8 8-8-8zM8 8v.010',
  GAT: 'M6 3h12v18H6zM9 8h6M9 12h6M9 16h3',
  GBT: 'M12 4a8 8 0 1 0 .010 0M12 8v4l3 2',
  L: 'M12 20C2 13 3 5 8 5c2 0 3 1 4 3 1-2 2-3 4-3 5 0 6 8-4 15z',
  LO: 'M12 15C4 10 5 4 9 4c1.500 0 2.300.800 3 2 .700-1.200 1.500-2 3-2 4 0 5 6-3 11zM5 20h14',
  P: 'M4 10v4h3l8 5V5l-8 5zM18 9c1.500 2 1.500 4 0 6',
  PF: 'M13 2L5 14h6l-1 8 8-12h-6z',
  PH: 'M3 7h5l2-3h4l2 3h5v12H3zM12 9.500a3.500 3.500 0 1 0 .010 0',
  TT: 'M8 6a3 3 0 1 0 .010 0M16 6a3 3 0 1 0 .010 0M2.500 20c0-9 10-9 10 0M12 14c3-3.500 9.500-2 9.500 6',
};

/** Medal colours from bronze to diamond, keyed by the count that the achievement requires. */
const metals: Record<string, Colour> = {
  1: [24, 52, 46],
  5: [210, 14, 58],
  10: [43, 86, 50],
  25: [152, 58, 36],
  50: [270, 50, 50],
  100: [196, 84, 42],
};

/** The medal of an achievement: "P10C" is ten comments. */
export function medal(code: string): Picture | null {
  // A code that doesn't match leaves both parts undefined instead of throwing. "P10C" gives "10"
  // and "C", and "P5CO" gives "5" and "CO".
  const [, count, activity] = /^P(\d+)([A-Z]+)$/.exec(code) ?? [];
  const metal = metals[count ?? ''];
  const path = activities[activity ?? ''];
  // Both lookups must succeed: "P2C" has a known activity but no metal for 2, so it gives null.
  if (!metal || !path) return null;
  // Walks around the centre at 100,92 in steps of 15 degrees. Even corners lie at radius 82 and
  // odd ones at 92, which makes an edge with twelve teeth. Corner 0 gives "M182.0 92.0" and corner
  // 1 gives "L188.9 115.8".
  const points = repeat(24, (corner) => {
    const radius = corner % 2 ? 92 : 82;
    const angle = (corner * Math.PI) / 12;
    return `${corner ? 'L' : 'M'}${(100 + radius * Math.cos(angle)).toFixed(1)} ${(92 + radius * Math.sin(angle)).toFixed(1)}`;
  });
  // Later elements cover earlier ones, so the ribbons come first and the count last. The icon
  // spans 24 × 2.8 = 67.2 units from x = 66, which centres it near 100.
  return {
    width: 400,
    height: 400,
    content:
      `<g transform="scale(2)"><path d="M58 130l-16 64 30-10 14 14 14-52zM142 130l16 64-30-10-14 14-14-52z" fill="${css(shade(metal, -18))}"/>` +
      `<path d="${points}z" fill="${css(metal)}"/><circle cx="100" cy="92" r="70" fill="${css(shade(metal, -9))}"/><circle cx="100" cy="92" r="62" fill="${css(shade(metal, 34))}"/>` +
      `<g transform="translate(66 44) scale(2.800)" color="${css(shade(metal, -20))}">${drawing(path)}</g>` +
      lettering(count, { x: 100, y: 118, height: 24, fit: 60, colour: shade(metal, -20), weight: 4.6 }) +
      '</g>',
  };
}
