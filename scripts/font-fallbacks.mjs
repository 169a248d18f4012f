// Scales the device's own fonts to the measures of a club's font. Text then takes the same room before and after that
// font arrives, so the page does not jump on a slow link.
import { readFileSync } from 'node:fs';
import { inflateSync } from 'node:zlib';

/** Widths are compared over running text, because letters are not equally frequent. */
const sample =
  'El primer equipo ganó el sábado su partido de liga por 3 a 1, con una gran segunda parte. Las inscripciones de la ' +
  'nueva temporada ya están abiertas para todas las familias del club. Gracias a los socios por venir al campo.';

/** The Latin letters and punctuation; other scripts have different proportions. */
const latin = 'U+0-24F, U+2000-206F, U+20AC';

/** Returns a font's tables by name. In a WOFF file each is compressed separately, if that makes it smaller. */
function tablesOf(woff) {
  const tables = {};
  for (let index = 0, at = 44; index < woff.readUInt16BE(12); index++, at += 20) {
    const [offset, storedLength, length] = [4, 8, 12].map((field) => woff.readUInt32BE(at + field));
    const stored = woff.subarray(offset, offset + storedLength);
    tables[woff.toString('latin1', at, at + 4)] = storedLength < length ? inflateSync(stored) : stored;
  }
  return tables;
}

/** Looks a character up in the character map of format 4, which every font for the web has. */
function glyphOf(cmap, code) {
  const offsets = Array.from({ length: cmap.readUInt16BE(2) }, (_, index) => cmap.readUInt32BE(8 + index * 8));
  const map = cmap.subarray(offsets.find((offset) => cmap.readUInt16BE(offset) === 4));
  const columnLength = map.readUInt16BE(6);
  let segment = 0;
  while (map.readUInt16BE(14 + segment) < code) segment += 2;
  const [startAt, deltaAt, rangeAt] = [1, 2, 3].map((column) => 16 + column * columnLength + segment);
  const [start, delta, range] = [startAt, deltaAt, rangeAt].map((at) => map.readUInt16BE(at));
  if (code < start) return 0;
  return ((range ? map.readUInt16BE(rangeAt + range + (code - start) * 2) : code) + delta) & 0xffff;
}

/** The mean letter width and the line's measures of a packaged font, as fractions of the font size. */
export function measure(font, weight) {
  const file = `node_modules/@fontsource/${font}/files/${font}-latin-${weight}-normal.woff`;
  const { head, hhea, hmtx, cmap } = tablesOf(readFileSync(file));
  const em = head.readUInt16BE(18);
  const lastWidth = hhea.readUInt16BE(34) - 1;
  const widths = [...sample].map((letter) => {
    return hmtx.readUInt16BE(4 * Math.min(glyphOf(cmap, letter.charCodeAt(0)), lastWidth));
  });
  const [ascent, descent, lineGap] = [4, 6, 8].map((at) => Math.abs(hhea.readInt16BE(at)) / em);
  return { width: widths.reduce((sum, width) => sum + width) / widths.length / em, ascent, descent, lineGap };
}

/** Android has Roboto. The other systems have Arial or a font with the same widths, given here for the sample. */
const deviceFonts = {
  Arial: {
    regular: { width: 0.4434, names: ['ArialMT', 'LiberationSans', 'Arimo-Regular', 'NimbusSans-Regular'] },
    bold: { width: 0.4757, names: ['Arial-BoldMT', 'LiberationSans-Bold', 'Arimo-Bold', 'NimbusSans-Bold'] },
  },
  Roboto: {
    regular: { width: measure('roboto', 400).width, names: ['Roboto', 'Roboto-Regular'] },
    bold: { width: measure('roboto', 700).width, names: ['Roboto Bold', 'Roboto-Bold'] },
  },
};

const percent = (fraction) => `${(fraction * 100).toFixed(2)}%`;

/** Returns the families to list after a packaged font, and their `@font-face` rules. */
export function fallbacksFor(font, weights) {
  const familyOf = (device) => `'${font} as ${device}'`;
  const faces = weights.flatMap((weight) => {
    const { width, ascent, descent, lineGap } = measure(font, weight);
    return Object.entries(deviceFonts).map(([device, { regular, bold }]) => {
      const local = weight >= 600 ? bold : regular;
      const scale = width / local.width;
      return `@font-face {
  font-family: ${familyOf(device)};
  font-weight: ${weight};
  src: ${local.names.map((name) => `local('${name}')`).join(', ')};
  size-adjust: ${percent(scale)};
  ascent-override: ${percent(ascent / scale)};
  descent-override: ${percent(descent / scale)};
  line-gap-override: ${percent(lineGap / scale)};
  unicode-range: ${latin};
}
`;
    });
  });
  return { families: Object.keys(deviceFonts).map(familyOf), faces };
}
