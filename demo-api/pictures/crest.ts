/*
 * Composes club crests from an outline, a patterned field, an emblem and a band of letters, and
 * draws the balls that other pictures use as well. A crest is described by plain data, either
 * given by the caller or derived from a club id, and one function turns that description into SVG.
 * Helpers supply the pattern and the emblem as loose pieces; they may overrun the shield, because
 * the final step clips them to the outline. Balls and emblems are drawn around 0,0, so whoever
 * uses them has to move them into place.
 */
import { lettering } from './lettering.ts';
import { css, diceOf, ink, readableOn, repeat, shade, white } from './svg.ts';
import type { Colour } from './svg.ts';

/**
 * The field table for courts is keyed by this type, so a new kind doesn't compile until it has
 * measurements there. The ball drawing below gives no such warning and would fall back to the
 * football.
 */
export type Ball = 'basketball' | 'futsal' | 'football' | 'handball' | 'volleyball';
type Field = 'plain' | 'pale' | 'bend' | 'stripes' | 'chevron' | 'quarters' | 'waves' | 'hoops';
/**
 * Derived crests never get the lighthouse or an empty emblem; those two must be asked for
 * explicitly.
 */
type Emblem = 'ball' | 'star' | 'tower' | 'peaks' | 'tree' | 'bridge' | 'bird' | 'sun' | 'lighthouse' | 'none';

export interface Crest {
  outline: keyof typeof outlines;
  field: Field;
  emblem: Emblem;
  main: Colour;
  second: Colour;
  /**
   * Drawn on the band and also used in the id of the clip path.
   */
  letters: string;
  ball: Ball;
}

/** All shapes are drawn on a square of 200. */
const outlines = {
  classic: 'M24 22c26 6 52 2 76-10 24 12 50 16 76 10 4 72-8 130-76 166C32 152 20 94 24 22z',
  swiss: 'M20 18h160v84c0 44-32 72-80 88-48-16-80-44-80-88z',
  round: 'M100 10a90 90 0 1 0 .1 0z',
  hexagon: 'M100 8l80 46v92l-80 46-80-46V54z',
  pennant: 'M22 14h156l-10 104-68 74-68-74z',
};

/** Draws a ball with a diameter of 60. */
export function ball(kind: Ball, colour: Colour, line: Colour): string {
  const seam = `fill="none" stroke="${css(line)}" stroke-width="3.4" stroke-linecap="round"`;
  const skin = `<circle r="30" fill="${css(colour)}"/>`;
  switch (kind) {
    case 'basketball':
      return `${skin}<path d="M-30 0h60M0-30v60M-21-21c14 12 14 30 0 42M21-21c-14 12-14 30 0 42" ${seam}/>`;
    case 'volleyball':
      // One group of three seams is drawn three times, turned by 120 degrees each time.
      return `${skin}${[0, 120, 240]
        .map(
          (turn) =>
            `<path transform="rotate(${turn})" d="M0 0Q1-17 15-26M-9.500 1.500Q-9-16 2-29M-18 5Q-20-10-12-27" ${seam}/>`,
        )
        .join('')}`;
    case 'handball':
      return `${skin}<path d="M0-14l13 9-5 15H-8l-5-15zM0-14v-16M13-5l15-6M8 10l10 13M-8 10l-10 13M-13-5l-15-6" ${seam}/>`;
    // Football and futsal share this design. The seam colour also fills the patches, so it has to
    // contrast with the skin.
    default:
      return (
        `${skin}<path d="M0-11l10.500 7.500-4 12.500h-13l-4-12.500z" fill="${css(line)}"/>` +
        `<path d="M0-11v-9M10.500-3.500l9-3M6.500 9l6 8M-6.500 9l-6 8M-10.500-3.500l-9-3" ${seam}/>` +
        `<path d="M-8-28L0-20l8-8zM27-12l-7 5 4 9 6-2zM20 22l-8-5-7 7 5 5zM-20 22l8-5 7 7-5 5zM-27-12l7 5-4 9-6-2z" fill="${css(line)}"/>`
      );
  }
}

/**
 * Returns the pattern in the second colour, to be laid over a ground of the main colour. Shapes
 * run past the square of 200 so that no stroke end shows inside the shield.
 */
function fieldOf(kind: Field, colour: Colour): string {
  const fill = `fill="${css(colour)}"`;
  const stroke = `fill="none" stroke="${css(colour)}"`;
  // All patterns are built on each call and one is picked by key. A new kind that is missing here
  // fails the type check.
  return {
    plain: '',
    pale: `<path d="M100 0h100v200H100z" ${fill}/>`,
    bend: `<path d="M0 20L150 200h50v-20L30 0H0z" ${fill}/>`,
    stripes: `<path d="M58 0v200M100 0v200M142 0v200" ${stroke} stroke-width="20"/>`,
    chevron: `<path d="M-10 150L100 66l110 84" ${stroke} stroke-width="30"/>`,
    quarters: `<path d="M100 0h100v100H0v100h100z" ${fill}/>`,
    waves: `<path d="${repeat(3, (row) => `M-20 ${132 + row * 22}q15-13 30 0t30 0 30 0 30 0 30 0 30 0 30 0 30 0`)}" ${stroke} stroke-width="9"/>`,
    hoops: `<path d="M0 72h200M0 112h200M0 152h200" ${stroke} stroke-width="20"/>`,
  }[kind];
}

/**
 * The first colour fills the figure, the second draws details on it, such as the snow on the peaks
 * or the seams of the ball. Pass the ground colour as the second one to make the details look cut
 * out.
 */
function emblemOf({ emblem, ball: kind }: Crest, colour: Colour, line: Colour): string {
  const fill = `fill="${css(colour)}"`;
  return {
    none: '',
    ball: ball(kind, colour, line),
    star: `<path d="M0-30l8.800 19.400 21.200 2.400-15.700 14.400 4.300 20.800L0 16.400-18.600 27l4.300-20.800L-30-8.200l21.200-2.400z" ${fill}/>`,
    tower: `<path d="M-22-28h9v8h8v-8h10v8h8v-8h9v18l-5 4v34H6V14a6 6 0 0 0-12 0v14h-11V-6l-5-4z" ${fill}/>`,
    peaks: `<path d="M-36 26L-12-20l11 20 9-14 28 40z" ${fill}/><path d="M-12-20l-8 15 8-4 6 5 2-3z" fill="${css(line)}"/>`,
    lighthouse:
      `<path d="M-9-12H9l6 42h-30z" ${fill}/><path d="M-11-6h22l2 8h-26zM-14 14h28l1 8h-30z" fill="${css(line)}"/><path d="M-8-26H8v11H-8zM-12-15h24v4h-24zM0-34l9 7H-9z" ${fill}/>` +
      `<path d="M12-22l24-8v16zM-12-22l-24-8v16z" fill="${css(colour, 0.6)}"/>`,
    tree: `<path d="M-4 8h8v22h-8z" ${fill}/><circle cy="-12" r="17" ${fill}/><circle cx="-15" cy="2" r="12" ${fill}/><circle cx="15" cy="2" r="12" ${fill}/>`,
    bridge: `<path d="M-38-6h76v8h-4v22h-9V16a9 9 0 0 0-18 0v8h-14v-8a9 9 0 0 0-18 0v8h-9V2h-4z" ${fill}/>`,
    bird: `<path d="M-38-16C-20-20-8-12 0 0 8-12 20-20 38-16 28-8 22 2 14 8c-4 4-8 8-14 18C-6 16-10 12-14 8-22 2-28-8-38-16z" ${fill}/>`,
    sun: `<circle r="14" ${fill}/><path d="${repeat(12, (ray) => {
      const [x, y] = [Math.cos((ray * Math.PI) / 6), Math.sin((ray * Math.PI) / 6)];
      return `M${(x * 19).toFixed(1)} ${(y * 19).toFixed(1)}L${(x * 29).toFixed(1)} ${(y * 29).toFixed(1)}`;
    })}" stroke="${css(colour)}" stroke-width="5" stroke-linecap="round"/>`,
  }[emblem];
}

/** Draws a club's crest on a transparent square of 200. */
export function crest(arms: Crest): string {
  const outline = outlines[arms.outline];
  // The id ties the clip path to its use, so it may contain only characters that work in a url
  // reference; all others are removed from the letters. "CDV" with a classic outline and waves
  // gives "cCDVclassicwaves". As the outline is part of the id, crests that share an id on one
  // page also share the clip shape.
  const id = `c${arms.letters.replace(/\W/g, '')}${arms.outline}${arms.field}`;
  const onMain = readableOn(arms.main);
  // The letters get their own band, so that they are legible on any background.
  const bandTop = arms.outline === 'round' || arms.outline === 'hexagon' ? 124 : 40;
  // Both positions are matched to the band, so change them together. With its centre at 72 the
  // disc behind the emblem reaches down to 72 + 41 × 1.16 = 119.6, just above the band at 124.
  const emblemAt = bandTop === 40 ? 'translate(100 124) scale(1.160)' : 'translate(100 72) scale(1.160)';
  // On a plain field a band in the main colour would vanish into the ground, so it takes the
  // second colour, as it does with waves. On the other patterns the main colour interrupts the
  // shapes of the second.
  const band = arms.field === 'plain' || arms.field === 'waves' ? arms.second : arms.main;
  // Any pattern, waves included, puts a disc and a ring behind the emblem, which shrinks to 84 per
  // cent to fit inside them.
  const busy = arms.field !== 'plain';
  // The two outlines come after the clipped group, since clipping would cut off the outer half of
  // the thick stroke. The inner line is scaled by 0.93 and moved by 7, which keeps the centre: 100
  // × 0.93 + 7 = 100. The test against white compares references, so it holds only when readableOn
  // returns that very array.
  return (
    `<clipPath id="${id}"><path d="${outline}"/></clipPath>` +
    `<g clip-path="url(#${id})"><rect width="200" height="200" fill="${css(arms.main)}"/>${fieldOf(arms.field, arms.second)}` +
    (busy && arms.emblem !== 'none'
      ? `<g transform="${emblemAt}"><circle r="41" fill="${css(arms.main)}"/><circle r="37" fill="none" stroke="${css(arms.second)}" stroke-width="3"/><g transform="scale(.84)">${emblemOf(arms, onMain, arms.main)}</g></g>`
      : `<g transform="${emblemAt}">${emblemOf(arms, onMain, arms.main)}</g>`) +
    `<path d="M0 ${bandTop}h200v38H0z" fill="${css(band)}"/>` +
    lettering(arms.letters, { x: 100, y: bandTop + 7, height: 24, fit: 118, colour: readableOn(band), weight: 4.6 }) +
    `<path d="M0 0h100v200H0z" fill="${css(white, 0.07)}"/></g>` +
    `<path d="${outline}" fill="none" stroke="${css(readableOn(arms.main) === white ? shade(arms.main, -14) : ink)}" stroke-width="7" stroke-linejoin="round"/>` +
    `<path d="${outline}" transform="translate(7 7) scale(.93)" fill="none" stroke="${css(white, 0.85)}" stroke-width="3" stroke-linejoin="round"/>`
  );
}

/**
 * Pairs of main and second colour, in that order. They are picked as a pair so that a derived
 * crest never mixes two colours that weren't matched.
 */
const clothOf: [Colour, Colour][] = [
  [[355, 74, 42], white],
  [
    [146, 62, 27],
    [46, 92, 56],
  ],
  [
    [222, 24, 16],
    [4, 78, 52],
  ],
  [
    [276, 44, 34],
    [45, 80, 62],
  ],
  [[199, 82, 40], white],
  [
    [16, 84, 48],
    [214, 42, 20],
  ],
  [
    [340, 66, 32],
    [200, 62, 70],
  ],
  [[172, 68, 26], white],
  [
    [48, 94, 52],
    [220, 50, 18],
  ],
  [
    [214, 64, 22],
    [14, 86, 56],
  ],
];

/** Derives a crest from the name of a club that has none. */
export function crestFor(id: string, letters: string, kind: Ball): Crest {
  // Only the id feeds the dice; the letters and the ball are passed through unchanged, so renaming
  // a club alters its initials at most.
  const dice = diceOf(`arms ${id}`);
  const [main, second] = dice.pick(clothOf);
  // Some entries appear twice to give them more weight: classic and round each hold two of seven
  // places, the ball two of nine.
  return {
    outline: dice.pick(['classic', 'swiss', 'round', 'hexagon', 'pennant', 'classic', 'round']),
    field: dice.pick(['plain', 'pale', 'bend', 'stripes', 'chevron', 'quarters', 'waves', 'hoops']),
    emblem: dice.pick(['ball', 'star', 'tower', 'peaks', 'tree', 'bridge', 'bird', 'sun', 'ball']),
    main,
    second,
    letters,
    ball: kind,
  };
}
