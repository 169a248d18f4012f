/*
 * Draws the two kinds of advertising picture: sponsor logos on white and banners in a club's
 * colours. Each one makes its own dice from a label and the id, and the dice settle the details
 * that the caller doesn't give, such as layout, background or the turn of the ball. Names are
 * split into a large and a small part before they go to the lettering, which shrinks them to the
 * width left free by the symbols.
 */
import { ball } from './crest.ts';
import type { Ball } from './crest.ts';
import { inLines, lettering } from './lettering.ts';
import { bust } from './portrait.ts';
import { courtColours, shirtOf } from './scene.ts';
import type { Look } from './scene.ts';
import { courtFromAbove } from './court.ts';
import { css, diceOf, ink, readableOn, repeat, shade, white } from './svg.ts';
import type { Colour, Picture } from './svg.ts';

/**
 * Eight colours stand against nine symbols below, and both are chosen by the id modulo the length.
 * As 8 and 9 share no factor, consecutive ids repeat a pair only after 72. Changing either list
 * gives existing sponsors a different look.
 */
const houseColours: Colour[] = [
  [204, 78, 36],
  [354, 72, 46],
  [150, 58, 30],
  [28, 88, 48],
  [262, 46, 42],
  [188, 74, 32],
  [338, 66, 42],
  [222, 34, 22],
];

/** The symbols for sponsor logos, drawn on a square of 100. */
const signs: ((colour: string) => string)[] = [
  (colour) =>
    `<circle cx="50" cy="50" r="44" fill="${colour}"/><path d="M22 62q28-40 56 0M30 38h40" fill="none" stroke="#fff" stroke-width="10"/>`,
  (colour) => `<path d="M6 94V40L50 6l44 34v54z" fill="${colour}"/><path d="M38 94V60h24v34z" fill="#fff"/>`,
  (colour) => `<path d="M50 4l46 80H4z" fill="${colour}"/><path d="M50 40l24 44H26z" fill="#fff"/>`,
  (colour) =>
    `<path d="M8 8h38v38H8zM54 54h38v38H54z" fill="${colour}"/><path d="M54 8h38v38H54zM8 54h38v38H8z" fill="${colour}" opacity=".45"/>`,
  (colour) =>
    `<path d="M50 4c30 26 40 44 40 60a40 34 0 0 1-80 0C10 48 20 30 50 4z" fill="${colour}"/><path d="M30 62a20 18 0 0 0 20 18" fill="none" stroke="#fff" stroke-width="9" stroke-linecap="round"/>`,
  (colour) =>
    `<path d="M6 60C6 20 94 20 94 60z" fill="${colour}"/><path d="M2 68h96v10H2zM12 84h76v10H12z" fill="${colour}" opacity=".6"/>`,
  (colour) => `<path d="M10 50a40 40 0 1 1 40 40M50 90V50H10" fill="none" stroke="${colour}" stroke-width="16"/>`,
  (colour) => `<path d="M50 6l13 31 33 3-25 22 8 33-29-18-29 18 8-33L4 40l33-3z" fill="${colour}"/>`,
  (colour) =>
    `<path d="M12 92C10 30 50 8 92 8c0 50-26 84-80 84z" fill="${colour}"/><path d="M14 90L66 36" stroke="#fff" stroke-width="7"/>`,
];

/** A sponsor's logo on white: a symbol and the name, stacked or side by side. */
export function sponsorLogo(id: string, name: string): Picture {
  const dice = diceOf(`firm ${id}`);
  // The id must be a non-negative whole number in text form, or there is no entry to find. Id "10"
  // takes colour 10 % 8 = 2 and symbol 10 % 9 = 1.
  const colour = houseColours[Number(id) % houseColours.length];
  const sign = signs[Number(id) % signs.length](css(colour));
  const [width, height] = [600, 300];
  const words = name.split(' ');
  const base = `<rect width="${width}" height="${height}" fill="#fff"/>`;
  // The stacked layout: the symbol is 140 wide from x = 230, so it is centred on 300 like the name
  // below it.
  if (dice.chance(0.4)) {
    const style = { x: 300, height: 62, fit: 500, colour: shade(colour, -10) };
    return {
      width,
      height,
      content: `${base}<g transform="translate(230 28) scale(1.400)">${sign}</g>${lettering(name, { ...style, y: 198 })}`,
    };
  }
  // Only the first word is set large; "North Sea Bank" becomes "North" above "Sea Bank". A name of
  // one word leaves the tail empty, and the second line is then left out.
  const [first, ...rest] = words.length > 1 ? words : [name];
  const tail = rest.join(' ');
  const style = { x: 232, fit: 336, anchor: 'start' as const };
  // Without a tail the name moves down to y = 112, where its height of 76 is centred on 150, the
  // middle of the picture. The width limit of 336 from x = 232 keeps 32 units free on the right.
  return {
    width,
    height,
    content:
      `${base}<g transform="translate(40 70) scale(1.600)">${sign}</g>` +
      lettering(first, { ...style, y: tail ? 84 : 112, height: 76, colour: shade(colour, -10) }) +
      (tail ? lettering(tail, { ...style, y: 184, height: 44, colour: [220, 10, 46], weight: 3.2 }) : ''),
  };
}

/**
 * The name may hold two texts separated by a colon and a space. Left and right banners are drawn
 * alike.
 */
export interface BannerText {
  id: string;
  name: string;
  position: 'top' | 'left' | 'right';
}

/** Draws a banner with its name: wide above the news, upright beside it. */
export function banner({ id, name, position }: BannerText, kind: Ball, look: Look): Picture {
  const dice = diceOf(`banner ${id}`);
  // Only the first separator divides the text, because the rest is joined again: "Summer: Camp:
  // Now" gives the headline "Summer" and the line "Camp: Now". Without a separator the line is
  // empty and isn't drawn.
  const [headline, ...small] = name.split(': ');
  const line = small.join(': ');
  // The accent is in front either way; the draw only decides whether the background is the main
  // colour itself or a shade of it.
  const [back, front] = dice.chance(0.5) ? [look.main, look.accent] : [shade(look.main, -12), look.accent];
  const text = readableOn(back);
  if (position === 'top') {
    const [width, height] = [1600, 400];
    // The headline ends at x = 830 at most, left of the white diagonal, which is still at about
    // 870 at the foot of the letters. Widening the text means moving the diagonal, the accent area
    // and the player with it.
    return {
      width,
      height,
      content:
        `<rect width="${width}" height="${height}" fill="${css(back)}"/><path d="M1000 0h600v400H860z" fill="${css(front)}"/><path d="M960 0h40L860 400h-40z" fill="#fff"/>` +
        `<path d="${repeat(9, (stripe) => `M${stripe * 120 - 60} 400L${stripe * 120 + 80} 0h30L${stripe * 120 - 30} 400z`)}" fill="#fff" opacity=".05"/>` +
        `<g transform="translate(1010 18) scale(1.900)">${bust({ id: `banner ${id}`, gender: dice.pick(['female', 'male'] as const), age: 20 }, { shirt: shirtOf(kind), colour: look.main, trim: white })}</g>` +
        `<g transform="translate(1470 120) scale(2.300) rotate(${dice.whole(0, 60)})">${ball(kind, white, ink)}</g>` +
        lettering(headline, {
          x: 70,
          y: line ? 92 : 136,
          height: 120,
          fit: 760,
          colour: text,
          anchor: 'start',
          slant: true,
        }) +
        (line
          ? lettering(line, { x: 62, y: 252, height: 56, fit: 730, colour: front, anchor: 'start', weight: 3.6 })
          : ''),
    };
  }
  const [width, height] = [600, 750];
  // A row holds at most nine characters unless a single word is longer. "Summer camp week" gives
  // "Summer" and "camp week".
  const rows = inLines(headline, 9).split('|');
  // Up to three rows are 110 apart; more rows share 330 units, so four are 82.5 apart. The
  // headline thus stays above the accent area, whose edge rises to y = 440 on the right.
  const step = Math.min(110, 330 / rows.length);
  // The half-transparent rectangle mutes the court so that the headline stays legible. The small
  // line lies on the accent area instead, so its colour is worked out from the front colour, and
  // its limit of 280 keeps it clear of the ball.
  return {
    width,
    height,
    content:
      courtFromAbove(kind, courtColours(kind, { ...look, main: back }), width, height, 24) +
      `<rect width="${width}" height="${height}" fill="${css(back)}" opacity=".55"/><path d="M0 750V560l600-120v310z" fill="${css(front)}"/>` +
      `<g transform="translate(440 600) scale(3.400) rotate(${dice.whole(0, 60)})">${ball(kind, white, ink)}</g>` +
      rows
        .map((row, index) =>
          lettering(row, { x: 46, y: 60 + index * step, height: step * 0.78, fit: 508, colour: text, anchor: 'start' }),
        )
        .join('') +
      (line
        ? lettering(line, {
            x: 46,
            y: 664,
            height: 42,
            fit: 280,
            colour: readableOn(front),
            anchor: 'start',
            weight: 3.6,
          })
        : ''),
  };
}
