/*
 * Draws the playing field of a sport as SVG, either flat or turned and enlarged to fill a picture.
 * A table gives the measurements and the marks of one half; the flat drawing adds the other half,
 * the border and the colours, and the second function only places that result. Coordinates stay in
 * the field's own units until that last step, so line widths scale with the field.
 */
import type { Ball } from './crest.ts';
import { css } from './svg.ts';
import type { Colour } from './svg.ts';

/** Size of each playing field in decimetres, and the marks of its left half; the right half mirrors them. */
const fields: Record<
  Ball,
  { width: number; height: number; area: string; marks: string; dashes?: string; line: number }
> = {
  basketball: {
    width: 280,
    height: 150,
    area: 'M0 50.500h58v49H0z',
    marks:
      'M0 50.500h58v49H0M58 57a18 18 0 0 1 0 36M0 9h29.900a67.500 67.500 0 0 1 0 132H0M12 66v18M15.800 62.500a12.500 12.500 0 0 1 0 25M140 57a18 18 0 0 0 0 36',
    line: 1.4,
  },
  futsal: {
    width: 400,
    height: 200,
    area: 'M0 25a60 60 0 0 1 60 60v30a60 60 0 0 1-60 60z',
    marks: 'M0 25a60 60 0 0 1 60 60v30a60 60 0 0 1-60 60M60 99.500v1M100 99.500v1M200 70a30 30 0 0 0 0 60M0 85h-8v30h8',
    line: 1.8,
  },
  handball: {
    width: 400,
    height: 200,
    area: 'M0 25a60 60 0 0 1 60 60v30a60 60 0 0 1-60 60z',
    marks: 'M0 25a60 60 0 0 1 60 60v30a60 60 0 0 1-60 60M70 95v10M40 98v4M0 85h-8v30h8',
    dashes: 'M29.600 0A90 90 0 0 1 90 85v30a90 90 0 0 1-60.400 85',
    line: 1.8,
  },
  football: {
    width: 1050,
    height: 680,
    area: 'M0 138h165v404H0z',
    marks:
      'M0 138h165v404H0M0 248h55v184H0M165 267a91.500 91.500 0 0 1 0 146M110 339v2M525 248.500a91.500 91.500 0 0 0 0 183M0 10a10 10 0 0 0 10-10M0 670a10 10 0 0 1 10 10M0 303h-16v74h16',
    line: 4,
  },
  volleyball: { width: 180, height: 90, area: 'M60 0h30v90H60z', marks: 'M60 0v90', line: 1.2 },
};

export interface CourtColours {
  floor: Colour;
  /**
   * Besides the marked zones, this colours the mown stripes of a football pitch and the ground
   * beyond the field's edge.
   */
  area: Colour;
  line: Colour;
}

/** A playing field seen from above, with its upper left corner at 0,0. */
export function court(
  kind: Ball,
  { floor, area, line }: CourtColours,
): { width: number; height: number; content: string } {
  const field = fields[kind];
  const { width, height } = field;
  const stroke = `fill="none" stroke="${css(line)}" stroke-width="${field.line}"`;
  // The zone is painted before the marks so that it doesn't hide them. Some marks have negative x
  // values: these are the goals, which stand outside the field.
  const half =
    `<path d="${field.area}" fill="${css(area)}"/><path d="${field.marks}" ${stroke} stroke-linecap="round"/>` +
    (field.dashes ? `<path d="${field.dashes}" ${stroke} stroke-dasharray="9 7"/>` : '');
  // Stripes 105 wide are placed 210 apart, so stripe and bare floor alternate in equal widths.
  const mowed =
    kind === 'football'
      ? `<path d="M52 0v680M262 0v680M472 0v680M682 0v680M892 0v680" stroke="${css(area)}" stroke-opacity=".45" stroke-width="105"/>`
      : '';
  // The mirrored copy maps x to width − x, so the football spot at 110 appears again at 940. The
  // border and the halfway line belong to both halves and are drawn once, on top.
  return {
    width,
    height,
    content:
      `<rect width="${width}" height="${height}" fill="${css(floor)}"/>${mowed}${half}<g transform="translate(${width} 0) scale(-1 1)">${half}</g>` +
      `<path d="M0 0h${width}v${height}H0zM${width / 2} 0v${height}" ${stroke}/>`,
  };
}

/** Draws a slightly rotated field that fills the image, as seen from above. */
export function courtFromAbove(kind: Ball, colours: CourtColours, width: number, height: number, turn = -14): string {
  const field = court(kind, colours);
  // The larger ratio makes the field cover both dimensions, and a tenth is added for the turn. A
  // handball court in 600 × 750 compares 1.5 with 3.75 and gets 4.125.
  const scale = (Math.max(width / field.width, height / field.height) * 1.1).toFixed(3);
  // Transforms apply from right to left: the field's centre moves to the origin, is scaled and
  // turned there, and then goes to the picture's centre. The rectangle behind fills any corner
  // that the turned field leaves open.
  return (
    `<rect width="${width}" height="${height}" fill="${css(colours.area)}"/>` +
    `<g transform="translate(${width / 2} ${height / 2}) rotate(${turn}) scale(${scale}) translate(${-field.width / 2} ${-field.height / 2})">${field.content}</g>`
  );
}
