/** Hue in degrees, saturation and lightness in per cent. */
export type Hsl = readonly [h: number, s: number, l: number];

/** The least contrast of text with its ground, and a little more, because some texts stand on a tint of their colour. */
const leastContrast = 5;
/** The luminance of the page's ground, `--ground`. */
const pageLuminance = 0.91;

/** Returns the colour, darkened until it can be read on the page. White text can then be read on it, too. */
export function darkEnough([h, saturation, l]: Hsl): Hsl {
  // White has a hue and a saturation, too, which would show once it is darkened: it would turn red.
  const s = l > 98 ? 0 : saturation;
  let lightness = l;
  while (lightness > 0 && contrastOf(luminanceOf([h, s, lightness]), pageLuminance) < leastContrast) lightness--;
  return [h, s, Math.max(lightness, 0)];
}

/** Whether a button of this colour can be told from the white surface that it stands on. */
export const standsOut = (colour: Hsl): boolean => contrastOf(luminanceOf(colour), 1) >= 3;

/** Returns the text colour chosen for a ground, or black or white where it could not be read there. */
export function textOn(ground: Hsl, chosen: string | null): string {
  const luminance = luminanceOf(ground);
  const text = chosen && hexLuminance(chosen);
  if (typeof text === 'number' && contrastOf(text, luminance) >= 4.5) return chosen!;
  return contrastOf(0, luminance) > contrastOf(1, luminance) ? '#000000' : '#ffffff';
}

/** The ratio that WCAG defines, from 1 to 21. */
function contrastOf(a: number, b: number): number {
  return (Math.max(a, b) + 0.05) / (Math.min(a, b) + 0.05);
}

function luminanceOf([h, s, l]: Hsl): number {
  const reach = (s / 100) * Math.min(l / 100, 1 - l / 100);
  const channel = (offset: number) => {
    const k = (offset + h / 30) % 12;
    return l / 100 - reach * Math.max(-1, Math.min(k - 3, 9 - k, 1));
  };
  return relativeLuminance([channel(0), channel(8), channel(4)]);
}

/** Reads "#ffd200" and "#fd0". */
function hexLuminance(colour: string): number | null {
  const digits = /^#([\da-f]{3}|[\da-f]{6})$/i.exec(colour.trim())?.[1];
  if (!digits) return null;
  const parts = digits.match(digits.length === 3 ? /./g : /../g)!;
  return relativeLuminance(parts.map((part) => parseInt(part.length === 1 ? part + part : part, 16) / 255));
}

function relativeLuminance(channels: readonly number[]): number {
  const [r, g, b] = channels.map((value) => (value <= 0.04045 ? value / 12.92 : ((value + 0.055) / 1.055) ** 2.4));
  return 0.2126 * r + 0.7152 * g + 0.0722 * b;
}
