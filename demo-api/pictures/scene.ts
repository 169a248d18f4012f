/*
 * Draws news images and team photos as SVG markup from a club's two colours and a kind of ball. A
 * news image is looked up by name in a table of drawing functions, which receive a generator
 * seeded by the caller; a team photo seeds its own from the first player. The drawings join
 * strings from back to front, often a hall or ground first, then people, then balls or confetti,
 * so the order of the pieces decides what covers what. The generator is shared by the helpers of
 * one picture, so the order of calls matters too.
 */
import { courtFromAbove } from './court.ts';
import type { CourtColours } from './court.ts';
import { ball } from './crest.ts';
import type { Ball } from './crest.ts';
import { lettering } from './lettering.ts';
import { bust, skinOf } from './portrait.ts';
import type { Outfit, Shirt, Sitter } from './portrait.ts';
import { css, diceOf, ink, readableOn, repeat, shade, white } from './svg.ts';
import type { Colour, Dice, Picture } from './svg.ts';

/** The colours used in a club's images. */
export interface Look {
  main: Colour;
  accent: Colour;
}

export const shirtOf = (kind: Ball): Shirt => (kind === 'basketball' ? 'vest' : 'jersey');
/**
 * Both colours are spread into ball after the kind, so the order within a pair matters.
 */
const ballColours: Record<Ball, [Colour, Colour]> = {
  basketball: [
    [22, 84, 54],
    [18, 60, 16],
  ],
  futsal: [white, ink],
  football: [white, ink],
  handball: [
    [52, 88, 58],
    [214, 60, 24],
  ],
  volleyball: [
    [48, 92, 62],
    [214, 70, 34],
  ],
};
/**
 * Transforms apply from right to left: the ball turns about its own origin, is scaled, and then
 * moves to x and y. A size of 150 scales by 2.5.
 */
const ballAt = (kind: Ball, x: number, y: number, size: number, turn = 0) =>
  `<g transform="translate(${x} ${y}) scale(${size / 60}) rotate(${turn})">${ball(kind, ...ballColours[kind])}</g>`;

const outdoors = (kind: Ball) => kind === 'football';
/**
 * Outdoors the club's colours are ignored and the ground stays green. Indoors the floor takes the
 * main colour, with the area nine points darker.
 */
export const courtColours = (kind: Ball, { main }: Look): CourtColours =>
  outdoors(kind)
    ? { floor: [118, 42, 38], area: [122, 44, 33], line: [0, 0, 96] }
    : { floor: main, area: shade(main, -9), line: [0, 0, 96] };

/**
 * Scatters small four-sided scraps. The bounds hold for the starting corner, so a scrap near an
 * edge can stick out.
 */
const confetti = (dice: Dice, { accent, main }: Look, width: number, height: number, count = 70) =>
  repeat(count, () => {
    const colour = dice.pick([accent, white, shade(main, 30), shade(accent, 14)]);
    const [x, y] = [dice.whole(0, width), dice.whole(0, height)];
    // The minus before the third width is literal and also separates the numbers: "8-12" is read
    // as 8 and -12, which leads the outline back to the left.
    return `<path d="M${x} ${y}l${dice.whole(6, 15)} ${dice.whole(-5, 5)} ${dice.whole(-4, 4)} 8-${dice.whole(6, 15)} ${dice.whole(-4, 4)}z" fill="${css(colour)}"/>`;
  });

/** Rows of people on a stand, small and out of focus. */
function stand(dice: Dice, look: Look, width: number, top: number, rows: number): string {
  // Five of the six tones are shades of the main colour and one is the accent, so the crowd leans
  // towards the club's main colour.
  const tones = [
    shade(look.main, 12),
    shade(look.main, 22),
    look.accent,
    shade(look.main, -6),
    shade(look.main, 30),
    shade(look.main, 16),
  ];
  // Rows go from top to bottom, so a nearer row covers the one behind it. The bench behind the
  // people gets one point lighter per row.
  return repeat(rows, (row) => {
    const y = top + row * 34;
    return (
      `<path d="M0 ${y + 16}h${width}v22H0z" fill="${css(shade(look.main, -14 + row))}"/>` +
      repeat(Math.ceil(width / 36), (seat) => {
        // Leaves some seats empty. Returning here also skips the draws for position, skin and
        // clothes, so a change to this chance reshuffles the seats that follow.
        if (dice.chance(0.12)) return '';
        // Odd rows shift by 18, half of the 36 between seats, so heads appear in the gaps of the
        // row above.
        const x = seat * 36 + (row % 2) * 18 + dice.whole(-4, 4);
        const skin = dice.pick<Colour>([
          [27, 50, 74],
          [25, 45, 66],
          [23, 42, 50],
          [20, 40, 34],
        ]);
        return `<path d="M${x - 14} ${y + 26}c0-22 28-22 28 0z" fill="${css(dice.pick(tones))}"/><circle cx="${x}" cy="${y}" r="8.500" fill="${css(skin)}"/>`;
      })
    );
  });
}

/** Draws the background: an indoor hall with its stand, or an outdoor ground. */
function place(dice: Dice, kind: Ball, look: Look, width: number, height: number): string {
  // The horizon, where the ground or floor begins: 544 in a picture 800 high.
  const ground = height * 0.68;
  // Sky, sun, hills, trees and grass, painted in that order. The 16 trees divide the width by 15,
  // so the first and last stand on the two edges. The mown stripes start at the square of their
  // row number and grow in height, which makes them spread towards the viewer.
  if (outdoors(kind)) {
    return (
      `<rect width="${width}" height="${height}" fill="${css([204, 62, 80])}"/>` +
      `<circle cx="${dice.whole(width * 0.15, width * 0.85)}" cy="${height * 0.2}" r="${height * 0.09}" fill="${css([48, 96, 84])}"/>` +
      `<path d="M0 ${ground}L${width * 0.18} ${height * 0.4} ${width * 0.34} ${height * 0.55} ${width * 0.56} ${height * 0.34} ${width * 0.78} ${height * 0.56} ${width * 0.9} ${height * 0.46} ${width} ${height * 0.58}V${ground}z" fill="${css([166, 26, 58])}"/>` +
      repeat(
        16,
        (tree) =>
          `<circle cx="${(tree * width) / 15}" cy="${ground - 8}" r="${dice.whole(height * 0.05, height * 0.09)}" fill="${css([140, 34, dice.whole(28, 36)])}"/>`,
      ) +
      `<path d="M0 ${ground}h${width}v${height - ground}H0z" fill="${css([112, 44, 42])}"/>` +
      repeat(
        5,
        (row) =>
          `<path d="M0 ${ground + row * row * height * 0.022}h${width}v${(row + 0.6) * height * 0.02}H0z" fill="${css([116, 44, 37])}"/>`,
      )
    );
  }
  // The stand gets as many rows as fit between 20% of the height and the floor: in an 800 high
  // picture (544 - 160) / 34 rounds to 11. The plank lines are spaced wider at the bottom than at
  // the top, which gives the floor its depth.
  return (
    `<rect width="${width}" height="${height}" fill="${css(shade(look.main, -20))}"/>` +
    stand(dice, look, width, height * 0.2, Math.round((ground - height * 0.2) / 34)) +
    `<path d="M0 0h${width}v${height * 0.1}H0z" fill="${css(shade(look.main, -24))}"/>` +
    repeat(4, (lamp) => {
      const x = (width * (lamp + 0.5)) / 4;
      // The beam widens by a tenth of the width on both sides. At width 1200 it goes from 68 to 68
      // + 240 = 308, and the closing edge returns by exactly that much to stay symmetrical.
      return `<path d="M${x - 34} ${height * 0.08}h68l${width * 0.1} ${height * 0.6}h-${68 + width * 0.2}z" fill="#fff" opacity=".06"/><rect x="${x - 34}" y="${height * 0.06}" width="68" height="9" rx="4" fill="#fff" opacity=".9"/>`;
    }) +
    `<path d="M0 ${ground}h${width}v${height - ground}H0z" fill="${css([32, 52, 62])}"/>` +
    `<path d="M0 ${ground}h${width}v10H0z" fill="${css(look.accent)}"/>` +
    repeat(
      7,
      (plank) =>
        `<path d="M${(width * plank) / 6} ${ground + 10}L${width / 2 + (plank - 3) * width * 0.32} ${height}" stroke="${css([30, 48, 55])}" stroke-width="3"/>`,
    )
  );
}

/**
 * Invents a person whose id is the name, which fixes the face. Gender and age are drawn in that
 * order; callers that replace the age afterwards still use up its draw.
 */
const sitterFrom = (dice: Dice, name: string): Sitter => ({
  id: name,
  gender: dice.pick(['female', 'male'] as const),
  age: dice.pick([12, 16, 19, 23, 27, 31]),
});

/** A squad in two rows, tall ones behind, coaches at the ends. */
export function teamPhoto(
  players: Sitter[],
  coaches: Sitter[],
  kind: Ball,
  look: Look,
  [width, height]: [number, number],
): Picture {
  // The generator affects just the background here, because faces are seeded by the sitters' ids.
  // With no players the kind of ball takes the place of the id.
  const dice = diceOf(`squad ${players[0]?.id ?? kind}`);
  const outfit: Outfit = { shirt: shirtOf(kind), colour: look.main, trim: look.accent };
  const staff: Outfit = { shirt: 'polo', colour: shade(look.main, -10), trim: look.accent };
  // The first half of the list stands at the back, so the caller's order decides who does. Of 11
  // players, 6 go behind and 5 in front.
  const half = Math.ceil(players.length / 2);
  const back: [Sitter, Outfit][] = players.slice(0, half).map((player) => [player, outfit]);
  // The first coach goes to the left end of the back row and any others to the right end.
  const [first, ...others] = coaches;
  if (first) back.unshift([first, staff]);
  for (const coach of others) back.push([coach, staff]);
  const front: [Sitter, Outfit][] = players.slice(half).map((player) => [player, outfit]);
  // The bust ends at the chest, so the back row needs a longer torso.
  const trunk = ({ shirt, colour }: Outfit) => {
    const [left, right] = shirt === 'vest' ? [45, 155] : [20, 180];
    const edge = css(shade(colour, -7));
    // Starts at 199, inside the 200 high bust, so no gap shows between chest and trunk.
    return `<path d="M${left} 199h${right - left}v160H${left}z" fill="${css(colour)}"/><path d="M${left} 199v160M${right} 199v160" stroke="${edge}" stroke-width="5"/>`;
  };
  const row = (people: [Sitter, Outfit][], bottom: number, size: number) => {
    // People normally stand 0.72 of their size apart and move closer when the row is too long. At
    // width 1200 with 8 people of size 243, the second limit gives (1152 - 72.9) / 8, about 134.9,
    // instead of 175. The maximum with 1 avoids a division by zero for an empty row.
    const step = Math.min(size * 0.72, (width * 0.96 - size * 0.3) / Math.max(1, people.length));
    // The centre of the first person. In the example above it is about 127.9, so the row spans
    // roughly 6 to 1194.
    const left = (width - step * (people.length - 1)) / 2;
    return people
      .map(
        ([sitter, clothes], index) =>
          `<g transform="translate(${(left + index * step - size / 2).toFixed(1)} ${(bottom - size).toFixed(1)}) scale(${(size / 200).toFixed(3)})">${bust(sitter, clothes)}${trunk(clothes)}</g>`,
      )
      .join('');
  };
  // Counting at least 6 people keeps a small squad from growing huge: at width 1200 they get at
  // most 324, and never more than half the height.
  const size = Math.min(height * 0.5, (width / Math.max(back.length, 6)) * 1.62);
  // The front row is painted after the back row, stands lower and is 6% larger. Its bottom lies
  // just under the picture's edge, and the ball covers it in the middle.
  return {
    width,
    height,
    content:
      place(dice, kind, look, width, height) +
      row(back, height * 0.74, size) +
      row(front, height * 1.01, size * 1.06) +
      ballAt(kind, width / 2, height * 0.97, height * 0.085),
  };
}

/** Arms raised behind somebody's head. */
function armsUp({ id }: Sitter, sleeve: Colour): string {
  // Looked up by id, so the arms match the face that bust draws for the same sitter. Callers put
  // this markup before the bust, which hides where the arms begin.
  const skin = css(skinOf(id));
  return (
    '<g fill="none" stroke-linecap="round" stroke-linejoin="round">' +
    `<path d="M34 178L4 112 22 34M166 178l30-66-18-78" stroke="${skin}" stroke-width="24"/>` +
    `<path d="M36 184l-14-30M164 184l14-30" stroke="${css(sleeve)}" stroke-width="36"/></g>` +
    `<circle cx="22" cy="28" r="16" fill="${skin}"/><circle cx="178" cy="28" r="16" fill="${skin}"/>`
  );
}

/**
 * Just the scoreboard and the poster read the words; the other scenes leave the parameter out,
 * which the type allows.
 */
type Draw = (dice: Dice, kind: Ball, look: Look, words: string) => string;
/**
 * Many coordinates below are written for this size, so changing it alone would not move them.
 */
const [W, H] = [1200, 800];

/**
 * Using satisfies checks the functions against Draw yet keeps the exact keys, from which SceneName
 * is derived.
 */
const scenes = {
  celebration: (dice, kind, look) => {
    const outfit: Outfit = { shirt: shirtOf(kind), colour: look.main, trim: look.accent };
    const crew = [0, 1, 2].map((member) => {
      // The member number keeps the three ids different even if the draws are equal.
      const sitter = sitterFrom(dice, `crew ${dice.whole(1, 9999)} ${member}`);
      // Age 22 rules out a child's proportions and is just old enough for bust to allow a beard.
      return {
        sitter: { ...sitter, age: 22 },
        x: 60 + member * 360 + dice.whole(-18, 18),
        y: member === 1 ? 300 : 356,
      };
    });
    return (
      place(dice, kind, look, W, H) +
      crew
        .map(
          ({ sitter, x, y }) =>
            `<g transform="translate(${x} ${y}) scale(2.200)">${armsUp(sitter, look.main)}${bust(sitter, outfit)}</g>`,
        )
        .join('') +
      confetti(dice, look, W, H)
    );
  },
  star: (dice, kind, look) => {
    const number = String(dice.whole(4, 23));
    const outfit: Outfit = { shirt: shirtOf(kind), colour: look.main, trim: look.accent };
    return (
      `<rect width="${W}" height="${H}" fill="${css(look.accent)}"/><path d="M0 ${H}L520 0h680v250L760 ${H}z" fill="${css(look.main)}"/>` +
      `<path d="M-40 ${H}L480 0h26L-10 ${H}z" fill="#fff"/>` +
      lettering(number, { x: 290, y: 150, height: 470, fit: 470, colour: white, opacity: 0.92, weight: 5 }) +
      `<g transform="translate(380 88) scale(3.600)">${bust({ ...sitterFrom(dice, `star ${dice.whole(1, 9999)}`), age: 24 }, outfit)}</g>`
    );
  },
  target: (dice, kind, look) => {
    if (kind === 'basketball') {
      return (
        place(dice, kind, look, W, H) +
        `<rect x="330" y="70" width="540" height="330" rx="10" fill="#fff" fill-opacity=".92" stroke="${css(look.accent)}" stroke-width="14"/><path d="M500 210h200v130H500z" fill="none" stroke="${css(look.main)}" stroke-width="12"/>` +
        `<path d="M486 408l44 210q70 22 140 0l44-210M520 408l60 216M560 408l62 216M600 408l40 216M680 408l-60 216M640 408l-62 216M600 408l-40 216M494 470q106 34 212 0M506 530q94 30 188 0M518 584q82 26 164 0" fill="none" stroke="#fff" stroke-width="6"/>` +
        `<ellipse cx="600" cy="406" rx="118" ry="24" fill="none" stroke="${css([14, 86, 52])}" stroke-width="15"/>` +
        ballAt(kind, 600 + dice.whole(-30, 30), 300, 190, dice.whole(0, 90))
      );
    }
    // The 28 upright strings stand 40 apart, from 60 to 60 + 27 × 40 = 1140, where the horizontal
    // ones end.
    if (kind === 'volleyball') {
      return (
        place(dice, kind, look, W, H) +
        `<path d="M60 330h1080v190H60z" fill="#fff" fill-opacity=".16"/><path d="${repeat(28, (mesh) => `M${60 + mesh * 40} 330v190`)}M60 378h1080M60 426h1080M60 474h1080" stroke="#fff" stroke-width="4"/><path d="M60 330h1080M60 520h1080" stroke="#fff" stroke-width="16"/><path d="M52 270v470M1148 270v470" stroke="${css(look.accent)}" stroke-width="20"/>` +
        ballAt(kind, dice.whole(380, 820), 200, 170, dice.whole(0, 90))
      );
    }
    // Futsal and handball share this goal with football. For them, white dashes of 50 with gaps of
    // 50 over red posts give the striped frame.
    return (
      place(dice, kind, look, W, H) +
      `<g stroke="#fff" stroke-opacity=".75" stroke-width="4">${repeat(24, (mesh) => `<path d="M${200 + mesh * 35} 180v430M200 ${180 + mesh * 18.7}h800"/>`)}</g><path d="M200 620V180h800v440" fill="none" stroke="${kind === 'football' ? '#fff' : css([356, 76, 48])}" stroke-width="24"/>` +
      (kind === 'football'
        ? ''
        : '<path d="M200 620V180h800v440" fill="none" stroke="#fff" stroke-width="24" stroke-dasharray="50 50"/>') +
      ballAt(kind, dice.whole(330, 870), dice.whole(270, 400), 150, dice.whole(0, 90))
    );
  },
  tactics: (dice, kind, look) => {
    const mark = css(white);
    return (
      courtFromAbove(kind, courtColours(kind, look), W, H, dice.whole(-20, 20)) +
      `<g fill="none" stroke="${mark}" stroke-width="11" stroke-linecap="round">` +
      repeat(3, () => {
        const [x, y] = [dice.whole(160, 1040), dice.whole(140, 660)];
        return `<path d="M${x - 24} ${y - 24}l48 48M${x + 24} ${y - 24}l-48 48"/>`;
      }) +
      repeat(
        3,
        () =>
          `<circle cx="${dice.whole(160, 1040)}" cy="${dice.whole(140, 660)}" r="28" stroke="${css(look.accent)}"/>`,
      ) +
      `<path d="M300 620C420 420 560 640 640 430S860 260 900 250" stroke="${css(look.accent)}" stroke-dasharray="34 26"/><path d="M862 226l44 22-22 44" stroke="${css(look.accent)}"/></g>` +
      ballAt(kind, 280, 650, 120, 20)
    );
  },
  fans: (dice, kind, look) => {
    const row = (y: number, size: number, count: number) =>
      repeat(count, (seat) => {
        // The ages are chosen to vary the crowd: 10 gives a child's proportions and 66 gives grey
        // hair.
        const sitter = { ...sitterFrom(dice, `fan ${dice.whole(1, 9999)}`), age: dice.pick([10, 20, 34, 48, 66]) };
        // Centres a fan in an equal share of the width. Six fans get 200 each but are 230 wide, so
        // neighbours overlap.
        const x = (W / count) * (seat + 0.5) - size / 2 + dice.whole(-14, 14);
        const arms = dice.chance(0.45) ? armsUp(sitter, look.accent) : '';
        return `<g transform="translate(${x} ${y}) scale(${size / 200})">${arms}${bust(sitter, { shirt: dice.pick(['casual', 'jersey', 'polo'] as const), colour: look.main, trim: look.accent })}</g>`;
      });
    const flag = (x: number, turn: number) =>
      `<g transform="translate(${x} 330) rotate(${turn})"><path d="M0 0v-300" stroke="${css([30, 30, 40])}" stroke-width="9"/><path d="M4-300c60-30 110 30 190 0v120c-80 30-130-30-190 0z" fill="${css(look.accent)}"/><path d="M4-256c60-30 110 30 190 0v36c-80 30-130-30-190 0z" fill="${css(look.main)}"/></g>`;
    // The rows further down hold fewer and larger fans and are painted later, so they appear
    // closer.
    return (
      `<rect width="${W}" height="${H}" fill="${css(shade(look.main, -22))}"/>${stand(dice, look, W, 40, 7)}${flag(250, -8)}${flag(790, 6)}` +
      row(200, 230, 6) +
      row(352, 270, 5) +
      row(520, 320, 4)
    );
  },
  trophy: (dice, _kind, look) => {
    const gold: Colour = [44, 88, 54];
    // The 16 rays start 22.5 degrees apart and are 0.2 radians, about 11.5 degrees, wide, which
    // leaves gaps of similar width. Their length of 1100 carries them past the corners.
    return (
      `<rect width="${W}" height="${H}" fill="${css(look.main)}"/>` +
      repeat(
        16,
        (ray) =>
          `<path d="M600 360L${600 + 1100 * Math.cos((ray * Math.PI) / 8)} ${360 + 1100 * Math.sin((ray * Math.PI) / 8)} ${600 + 1100 * Math.cos((ray * Math.PI) / 8 + 0.2)} ${360 + 1100 * Math.sin((ray * Math.PI) / 8 + 0.2)}z" fill="#fff" opacity=".08"/>`,
      ) +
      `<path d="M440 200C300 190 300 380 470 400M760 200c140-10 140 180-30 200" fill="none" stroke="${css(shade(gold, -10))}" stroke-width="30"/>` +
      `<path d="M424 140h352c0 190-50 310-140 340v86c60 8 90 30 96 64H468c6-34 36-56 96-64v-86c-90-30-140-150-140-340z" fill="${css(gold)}"/><path d="M600 140h176c0 190-50 310-140 340v86c60 8 90 30 96 64H600z" fill="${css(shade(gold, -9))}"/>` +
      `<path d="M424 630h352v80H424z" fill="${css(shade(look.main, -20))}"/><path d="M600 220l24 52 57 6-42 39 12 56-51-28-51 28 12-56-42-39 57-6z" fill="#fff"/>` +
      confetti(dice, look, W, H, 90)
    );
  },
  scoreboard: (dice, kind, look, words) => {
    // Missing parts become empty strings, so "A|3:1" leaves the guest blank. Parts after the third
    // are ignored.
    const [home = '', score = '', guest = ''] = words.split('|');
    const amber: Colour = [40, 100, 58];
    return (
      place(dice, kind, look, W, H) +
      `<path d="M360 0v110M840 0v110" stroke="${css([220, 10, 30])}" stroke-width="14"/><rect x="180" y="104" width="840" height="480" rx="26" fill="${css([222, 36, 9])}" stroke="${css(look.accent)}" stroke-width="10"/>` +
      lettering(home, { x: 385, y: 160, height: 58, fit: 320, colour: white }) +
      lettering(guest, { x: 815, y: 160, height: 58, fit: 320, colour: white }) +
      lettering(score, { x: 600, y: 270, height: 230, fit: 740, colour: amber, weight: 4.4 })
    );
  },
  training: (dice, kind, look) =>
    place(dice, kind, look, W, H) +
    repeat(6, (cone) => {
      // Odd cones stand 70 lower, which makes two staggered rows.
      const [x, y] = [120 + cone * 190 + dice.whole(-20, 20), 640 + (cone % 2) * 70];
      return `<path d="M${x - 50} ${y}h100l-34-112h-32z" fill="${css([18, 92, 54])}"/><path d="M${x - 34} ${y - 44}h68l-7-24h-54z" fill="#fff"/><path d="M${x - 62} ${y - 4}h124v16H${x - 62}z" fill="${css([18, 92, 44])}"/>`;
    }) +
    ballAt(kind, 330, 590, 150, dice.whole(0, 90)) +
    ballAt(kind, 620, 668, 190, dice.whole(0, 90)) +
    ballAt(kind, 905, 596, 150, dice.whole(0, 90)),
  poster: (dice, kind, look, words) => {
    const lines = words.split('|');
    // Splitting gives at least one line, even for empty text, so the divisor is never zero. Up to
    // two lines get the full 220; three get 510 / 3 = 170, with letters 140 high.
    const step = Math.min(220, 510 / lines.length);
    // The lines are spread around y 415: three of them start at 160, 330 and 500. Their colours
    // alternate between one readable on the main colour and the accent.
    return (
      `<rect width="${W}" height="${H}" fill="${css(look.main)}"/><circle cx="1110" cy="100" r="300" fill="${css(shade(look.main, 8))}"/><circle cx="1110" cy="100" r="190" fill="${css(look.accent)}"/>` +
      ballAt(kind, 1110, 100, 260, dice.whole(0, 60)) +
      `<path d="M0 ${H}h${W}v-70H0z" fill="${css(look.accent)}"/><path d="${repeat(40, (stripe) => `M${stripe * 60 - 200} ${H}l70-70h26l-70 70z`)}" fill="${css(look.main, 0.28)}"/>` +
      lines
        .map((line, index) =>
          lettering(line, {
            x: 250,
            y: 415 + (index - lines.length / 2) * step,
            height: step - 30,
            fit: 730,
            colour: index % 2 ? look.accent : readableOn(look.main),
            anchor: 'start',
            slant: true,
          }),
        )
        .join('')
    );
  },
} satisfies Record<string, Draw>;

export type SceneName = keyof typeof scenes;

/**
 * A 3:2 news image. Pages also cut it square or twice as wide, so its text keeps to the middle.
 *
 * `words` is the text of the scoreboard ("home|score|guest") or the poster (one per line).
 */
export function scene(name: SceneName, seed: string, kind: Ball, look: Look, words = ''): Picture {
  // A fresh generator per call keeps pictures independent of the order in which they are
  // requested.
  return { width: W, height: H, content: scenes[name](diceOf(seed), kind, look, words) };
}
