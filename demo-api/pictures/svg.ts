import { randomFrom } from '../data/random.ts';

/** Hue in degrees, saturation and lightness in per cent: the form in which clubs keep their colours. */
export type Colour = readonly [number, number, number];

export const white: Colour = [0, 0, 100];
export const ink: Colour = [222, 40, 13];

export const colourOf = (text: string): Colour => text.split(',').map(Number) as unknown as Colour;
export const css = ([hue, saturation, lightness]: Colour, opacity = 1): string =>
  `hsl(${hue} ${saturation}% ${lightness}%${opacity < 1 ? ` / ${opacity}` : ''})`;
/** The same hue, lighter (or darker, with a negative step). */
export const shade = ([hue, saturation, lightness]: Colour, step: number): Colour => [
  hue,
  saturation,
  Math.min(97, Math.max(6, lightness + step)),
];

/** How bright a colour looks, from 0 to 1. */
function luminance([hue, saturation, lightness]: Colour): number {
  const [s, l] = [saturation / 100, lightness / 100];
  const channel = (offset: number) => {
    const k = (offset + hue / 30) % 12;
    const value = l - s * Math.min(l, 1 - l) * Math.max(-1, Math.min(k - 3, 9 - k, 1));
    return value <= 0.04045 ? value / 12.92 : ((value + 0.055) / 1.055) ** 2.4;
  };
  return 0.2126 * channel(0) + 0.7152 * channel(8) + 0.0722 * channel(4);
}

/** Returns white or near-black, whichever contrasts better with the colour. */
export const readableOn = (colour: Colour): Colour => (luminance(colour) > 0.3 ? ink : white);

/** Returns a random generator seeded by a name, so that an image never changes. */
export function diceOf(name: string) {
  let seed = 2166136261;
  for (const letter of name) seed = Math.imul(seed ^ letter.charCodeAt(0), 16777619);
  return randomFrom(seed);
}
export type Dice = ReturnType<typeof diceOf>;

export const repeat = (times: number, draw: (index: number) => string): string =>
  Array.from({ length: times }, (_, index) => draw(index)).join('');

export interface Picture {
  width: number;
  height: number;
  content: string;
}

export const svg = ({ width, height, content }: Picture): string =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">${content}</svg>`;
