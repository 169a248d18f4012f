/*
 * Turns a person's id, gender and age into SVG markup of a head and shoulders, dressed in an
 * outfit that the caller supplies. The bust is drawn in a 200 by 200 box; a profile portrait
 * enlarges it over a tinted wall and scales the result to the wanted size. Skin, face and wall use
 * generators seeded with different prefixes before the id, so a change to the draws of one leaves
 * the others alone. Within a bust a single generator serves the features in turn and then the
 * clothes, so adding or moving a draw alters what is chosen after it.
 */
import { css, diceOf, repeat, shade, white } from './svg.ts';
import type { Colour, Dice, Picture } from './svg.ts';

export interface Sitter {
  /** Seeds the face, so that a person looks the same in every image. */
  id: string;
  gender: 'male' | 'female' | 'other';
  age: number;
}

export type Shirt = 'vest' | 'jersey' | 'polo' | 'casual';

export interface Outfit {
  shirt: Shirt;
  colour: Colour;
  trim: Colour;
}

/**
 * Ordered from light to dark. skinOf repeats the first three by position, and bust compares the
 * third number, the lightness, with 66, so a new entry can affect both.
 */
const skins: Colour[] = [
  [27, 68, 84],
  [25, 62, 77],
  [25, 52, 68],
  [24, 46, 56],
  [21, 42, 42],
  [18, 40, 30],
];
/**
 * The first two are the darkest, and bust offers just these two for dark skin by slicing the list.
 * Keep them in front.
 */
const hairs: Colour[] = [
  [22, 25, 11],
  [24, 38, 18],
  [25, 42, 27],
  [29, 44, 39],
  [41, 62, 60],
  [16, 62, 40],
];
const grey: Colour = [215, 8, 70];
const casualColours: Colour[] = [
  [210, 30, 34],
  [352, 45, 46],
  [158, 30, 36],
  [40, 55, 62],
  [222, 16, 24],
  [265, 22, 46],
  [18, 48, 56],
];

/** Hairstyles: the shapes behind the head and over the forehead. A head spans x 66 to 134 and y 48 to 130. */
const cuts: Record<string, { back?: string; front: string }> = {
  crop: {
    front:
      '<path d="M63 85C57 44 83 37 101 37c21 0 42 10 36 48l-4-1c-1-12-5-19-11-24-14 4-34 3-44 0-6 5-10 14-11 24z"/>',
  },
  parted: {
    front:
      '<path d="M63 87C55 46 82 35 104 36c25 1 39 18 33 51l-4-3c0-10-3-17-7-22-18 2-34-2-42-10-4 10-14 18-17 32z"/>',
  },
  quiff: {
    front:
      '<path d="M64 80c-4-18 0-28 6-34-1-14 26-22 44-17 18 4 26 18 22 51l-3 2c-1-12-3-18-7-23-14 1-26-1-36-5-9 5-18 10-23 27z"/>',
  },
  buzz: {
    front:
      '<path d="M65 80C61 47 82 42 100 42s39 5 35 38c-4-12-8-18-16-22-12-4-26-4-38 0-8 4-12 10-16 22z" opacity=".82"/>',
  },
  curls: {
    front: `${[
      [66, 74, 9],
      [67, 60, 11],
      [76, 49, 12],
      [90, 43, 13],
      [106, 42, 13],
      [121, 47, 12],
      [131, 58, 11],
      [134, 73, 9],
      [84, 57, 9],
      [99, 55, 10],
      [115, 57, 9],
    ]
      .map(([x, y, r]) => `<circle cx="${x}" cy="${y}" r="${r}"/>`)
      .join('')}`,
  },
  bald: { front: '<path d="M64 92c-2-10 0-20 4-25l3 3c-2 6-3 14-3 22zm72 0c2-10 0-20-4-25l-3 3c2 6 3 14 3 22z"/>' },
  long: {
    back: '<path d="M57 92C49 34 151 34 143 92l5 62c-16 10-80 10-96 0z"/>',
    front: '<path d="M62 98C53 47 82 36 100 38c18-2 47 9 38 60-3-21-14-38-36-47-22 9-36 26-40 47z"/>',
  },
  bob: {
    back: '<path d="M56 90C48 34 152 34 144 90l1 32c-12 9-78 9-90 0z"/>',
    front: '<path d="M63 86C58 46 83 37 100 37c18 0 43 9 37 49-2-9-5-15-10-20-17 5-38 5-54 0-5 5-8 11-10 20z"/>',
  },
  ponytail: {
    back: '<path d="M120 46c34-10 48 22 38 66-2 9-10 8-10-1 1-20-4-36-20-44z"/>',
    front:
      '<path d="M63 86C57 45 82 36 101 36c21 0 42 11 36 50l-4-2c-1-13-8-23-19-29-14 8-32 9-42 13-4 4-5 10-5 16z"/>',
  },
  bun: {
    back: '<circle cx="100" cy="31" r="17"/>',
    front: '<path d="M63 84C58 46 82 38 100 38s42 8 37 46l-4-1c-3-14-14-24-33-26-19 2-30 12-33 26z"/>',
  },
  braids: {
    back: [0, 1, 2, 3, 4]
      .map(
        (knot) =>
          `<ellipse cx="${58 - knot}" cy="${100 + knot * 13}" rx="9" ry="8"/><ellipse cx="${142 + knot}" cy="${100 + knot * 13}" rx="9" ry="8"/>`,
      )
      .join(''),
    front: '<path d="M61 96C54 46 82 37 100 39c18-2 46 7 39 57-3-20-15-35-38-45-23 10-36 25-40 45z"/>',
  },
  cloud: {
    back: [
      [58, 92, 17],
      [53, 72, 18],
      [62, 52, 19],
      [80, 38, 20],
      [101, 33, 21],
      [122, 39, 20],
      [138, 53, 19],
      [147, 73, 18],
      [142, 93, 17],
    ]
      .map(([x, y, r]) => `<circle cx="${x}" cy="${y}" r="${r}"/>`)
      .join(''),
    front: '<path d="M64 82c-4-34 18-42 36-42s40 8 36 42c-3-10-8-15-14-18-14 3-30 3-44 0-6 3-11 8-14 18z"/>',
  },
};
/**
 * A name may be listed twice to take up more of the choices: crop fills two of the eight male
 * places. Each name must be a key of cuts, since bust looks it up without a fallback.
 */
const cutsOf: Record<Sitter['gender'], string[]> = {
  male: ['crop', 'parted', 'quiff', 'buzz', 'curls', 'crop', 'parted', 'quiff'],
  female: ['long', 'bob', 'ponytail', 'bun', 'braids', 'cloud', 'ponytail', 'long'],
  other: ['crop', 'bob', 'curls', 'ponytail', 'cloud'],
};

/**
 * Used from age 51 on in place of cutsOf. The bald cut is in neither table, because bust chooses
 * it by a separate draw.
 */
const settledCuts: Record<Sitter['gender'], string[]> = {
  male: ['crop', 'parted', 'buzz'],
  female: ['bob', 'bun', 'long', 'bob'],
  other: ['crop', 'bob'],
};

/**
 * Draws the shoulders for one of the four shirts, with casual as the fall-through case. The id
 * serves just to name the jersey's clip path, and dice is used just by casual, so a sitter in team
 * clothes takes no further draws here.
 */
function clothes(id: string, { shirt, colour, trim }: Outfit, skin: Colour, dice: Dice): string {
  const body = 'M12 204C13 170 40 160 80 149c9 14 31 14 40 0 40 11 67 21 68 55z';
  // The whole body is painted in skin first and the vest laid over it, which leaves the shoulders
  // and arms bare.
  if (shirt === 'vest') {
    const vest = 'M44 204l5-36c11-3 19-8 24-17 12 22 42 22 54 0 5 9 13 14 24 17l5 36z';
    return (
      `<path d="${body}" fill="${css(skin)}"/><path d="${vest}" fill="${css(colour)}"/>` +
      `<path d="M73 151c12 22 42 22 54 0M49 168l-5 36M151 168l5 36" fill="none" stroke="${css(trim)}" stroke-width="5"/>`
    );
  }
  if (shirt === 'jersey') {
    // The pattern is seeded by the colours, so the whole squad wears the same shirt.
    const pattern = diceOf(css(colour) + css(trim)).whole(0, 3);
    // The position in this list is the pattern number, so 0 leaves the shirt plain. The stripes
    // run past the shoulders on purpose of simple paths and are cut to shape by the clip path
    // below.
    const stripes = [
      '',
      `<path d="M50 140v70M84 140v70M118 140v70M152 140v70" stroke="${css(trim)}" stroke-width="15"/>`,
      `<path d="M0 184h200" stroke="${css(trim)}" stroke-width="14"/>`,
      `<path d="M30 130l120 90" stroke="${css(trim)}" stroke-width="18"/>`,
    ][pattern];
    // A clip path is found by its id across the whole SVG document, so the sitter's id is part of
    // the name; a team photo holds many jerseys at once. The neckline comes last and outside the
    // clip, over the stripes.
    return (
      `<clipPath id="s${id}"><path d="${body}"/></clipPath><path d="${body}" fill="${css(colour)}"/>` +
      `<g clip-path="url(#s${id})">${stripes}</g>` +
      `<path d="M76 148l24 26 24-26" fill="${css(skin)}" stroke="${css(trim)}" stroke-width="5"/>`
    );
  }
  if (shirt === 'polo') {
    return (
      `<path d="${body}" fill="${css(colour)}"/><path d="M92 166l8 38 8-38z" fill="${css(shade(colour, -8))}"/>` +
      `<path d="M78 146l22 24-16 12-18-28zM122 146l-22 24 16 12 18-28z" fill="${css(trim)}"/>`
    );
  }
  // Casual clothes ignore the outfit's colour and trim. The colour and the choice between round
  // neck and open collar come from the sitter's own generator.
  const own = dice.pick(casualColours);
  return dice.chance(0.5)
    ? `<path d="${body}" fill="${css(own)}"/><path d="M76 147c8 20 40 20 48 0" fill="none" stroke="${css(shade(own, -9))}" stroke-width="6"/>`
    : `<path d="${body}" fill="${css(own)}"/><path d="M82 146l18 22 18-22" fill="${css(skin)}"/>` +
        `<path d="M80 144l20 24-13 11-14-28zM120 144l-20 24 13 11 14-28z" fill="${css(white)}"/>`;
}

/**
 * The list has ten entries: the first tone twice, the second three times, the third twice and the
 * last three once each. It has its own seed, so that other drawings can ask for a person's skin
 * without drawing the face.
 */
export const skinOf = (id: string): Colour =>
  diceOf(`skin ${id}`).pick([...skins, skins[0], skins[1], skins[1], skins[2]]);

/** Draws head and shoulders in a 200×200 box, without a background. */
export function bust(sitter: Sitter, outfit: Outfit): string {
  const dice = diceOf(`face ${sitter.id}`);
  const child = sitter.age < 14;
  const skin = skinOf(sitter.id);
  // Takes in lightness 56, 42 and 30, but not 68, the third of the skins.
  const darkSkin = skin[2] < 66;
  // Above 58 hair is grey without a draw; from 46 to 58 a draw decides; otherwise a colour is
  // picked. Short-circuits like this make the number of draws depend on age and gender, so the
  // same id needs the same age and gender to give the same face.
  const hair =
    sitter.age > 58 || (sitter.age > 45 && dice.chance(0.4)) ? grey : dice.pick(darkSkin ? hairs.slice(0, 2) : hairs);
  const balding = sitter.gender === 'male' && sitter.age > 38 && dice.chance(0.3);
  // Balding skips the pick altogether and overrides both tables.
  const cut = cuts[balding ? 'bald' : dice.pick(sitter.age > 50 ? settledCuts[sitter.gender] : cutsOf[sitter.gender])];
  const bearded = sitter.gender === 'male' && sitter.age > 21 && dice.chance(0.4);
  const glasses = dice.chance(sitter.age > 40 ? 0.35 : 0.13);
  const smile = dice.whole(0, 2);
  // shade stops at lightness 6, so the outline on the darkest skin is 6 rather than 30 - 42 = -12.
  const line = css(shade(skin, -42));
  const shadow = css(shade(skin, -11));
  const eyeHeight = child ? 5.4 : 4.3;

  const beard = bearded
    ? `<path d="M67 92c2 10 4 13 9 13 8-6 16-7 24-7s16 1 24 7c5 0 7-3 9-13 1 26-13 41-33 41S66 118 67 92z" fill="${css(hair, 0.9)}"/>`
    : '';
  const mouth = [
    `<path d="M88 111c7 7 17 7 24 0" fill="none" stroke="${line}" stroke-width="3" stroke-linecap="round"/>`,
    `<path d="M86 109h28c-2 10-8 13-14 13s-12-3-14-13z" fill="#fff" stroke="${line}" stroke-width="1.5"/>`,
    `<path d="M90 112c6 4 14 4 20-1" fill="none" stroke="${line}" stroke-width="3" stroke-linecap="round"/>`,
  ][smile];
  const frames = glasses
    ? `<g fill="#fff" fill-opacity=".25" stroke="${css(shade(hair, -8))}" stroke-width="2.6"><rect x="73" y="80" width="22" height="16" rx="7"/><rect x="105" y="80" width="22" height="16" rx="7"/><path d="M95 86h10"/></g>`
    : '';
  // Three dots per cheek: indexes 0 to 2 give x 77, 82 and 87, and 3 to 5 give 113, 118 and 123,
  // with y switching between 101 and 104.
  const freckles =
    !darkSkin && dice.chance(0.2)
      ? `<g fill="${shadow}">${repeat(6, (index) => `<circle cx="${index < 3 ? 77 + index * 5 : 113 + (index - 3) * 5}" cy="${101 + (index % 2) * 3}" r="1.2"/>`)}</g>`
      : '';
  // SVG paints in document order, so the sequence matters: the beard goes over the face but under
  // the mouth, the frames over the eyes, and the front hair over the forehead last.
  const head =
    `<g fill="${css(hair)}">${cut.back ?? ''}</g>` +
    `<path d="M83 116h34v36c-6 12-28 12-34 0z" fill="${shadow}"/>` +
    `<circle cx="66" cy="91" r="8" fill="${css(skin)}"/><circle cx="134" cy="91" r="8" fill="${css(skin)}"/>` +
    `<path d="M66 80c0-46 68-46 68 0 0 32-13 52-34 52S66 112 66 80z" fill="${css(skin)}"/>` +
    freckles +
    beard +
    `<g fill="${css([24, 30, 14])}"><ellipse cx="84" cy="88" rx="3.6" ry="${eyeHeight}"/><ellipse cx="116" cy="88" rx="3.6" ry="${eyeHeight}"/></g>` +
    `<path d="M77 77c4-4 10-4 14-1M123 77c-4-4-10-4-14-1" fill="none" stroke="${css(shade(hair, -4))}" stroke-width="3" stroke-linecap="round"/>` +
    `<path d="M100 90l-3 10h5" fill="none" stroke="${shadow}" stroke-width="2.6" stroke-linecap="round" stroke-linejoin="round"/>` +
    mouth +
    frames +
    `<g fill="${css(hair)}">${cut.front}</g>`;
  // Children get a larger head and narrower shoulders.
  const torso = clothes(sitter.id.replace(/\W/g, ''), outfit, skin, dice);
  const back = cut.back ? `<g fill="${css(hair)}">${cut.back}</g>` : '';
  // Both transforms keep the figure centred on x 100: 20 + 0.8 × 100 and -4 + 1.04 × 100 both give
  // 100.
  return child
    ? `${back}<g transform="translate(20 42) scale(.8)">${torso}</g><g transform="translate(-4 2) scale(1.04)">${head}</g>`
    : back + torso + head;
}

/** A portrait for a profile, on a background of the club's colours. */
export function portrait(sitter: Sitter, outfit: Outfit, background: Colour, size: number): Picture {
  const dice = diceOf(`wall ${sitter.id}`);
  // Keeps the club's hue but caps saturation at 55 and starts from lightness 78, so a strong club
  // colour becomes a pale wall.
  const wall = shade([background[0], Math.min(background[1], 55), 78], dice.whole(-6, 8));
  const shape = dice.pick([
    `<circle cx="100" cy="96" r="78" fill="${css(white, 0.35)}"/>`,
    `<path d="M0 200L120 0h80v60L116 200z" fill="${css(white, 0.28)}"/>`,
    `<path d="M0 60h200v34H0zM0 116h200v14H0z" fill="${css(white, 0.25)}"/>`,
  ]);
  // The enlarged bust stays centred, as -24 + 1.24 × 100 = 100, while its lower edge lands at -20
  // + 1.24 × 200 = 228, below the box, so the shoulders run out of the picture.
  const content = `<rect width="200" height="200" fill="${css(wall)}"/>${shape}<g transform="translate(-24 -20) scale(1.24)">${bust(sitter, outfit)}</g>`;
  return { width: size, height: size, content: `<g transform="scale(${size / 200})">${content}</g>` };
}
