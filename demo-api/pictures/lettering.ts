import { css } from './svg.ts';
import type { Colour } from './svg.ts';

/**
 * Block letters with cut corners, as on a sports shirt. They are paths, because an image cannot rely on the fonts of
 * the device. Points lie on a grid 20 units high; "|" starts a new stroke and "z" closes one.
 */
const glyphs: Record<string, [width: number, strokes: string]> = {
  A: [12, '0,20 0,4 4,0 8,0 12,4 12,20|0,12 12,12'],
  B: [12, '0,10 0,0 8,0 11,3 11,7 8,10 0,10 0,20 9,20 12,17 12,13 9,10'],
  C: [12, '12,5 12,4 8,0 4,0 0,4 0,16 4,20 8,20 12,16 12,15'],
  D: [12, '0,0 8,0 12,4 12,16 8,20 0,20 z'],
  E: [10, '10,0 0,0 0,20 10,20|0,10 8,10'],
  F: [10, '10,0 0,0 0,20|0,10 8,10'],
  G: [12, '12,5 12,4 8,0 4,0 0,4 0,16 4,20 8,20 12,16 12,11 7,11'],
  H: [12, '0,0 0,20|12,0 12,20|0,10 12,10'],
  I: [0, '0,0 0,20'],
  J: [9, '9,0 9,16 5,20 4,20 0,16 0,14'],
  K: [12, '0,0 0,20|11,0 11,2 2,10 0,10|2,10 12,18 12,20'],
  L: [10, '0,0 0,20 10,20'],
  M: [15, '0,20 0,0 1,0 7.5,10 14,0 15,0 15,20'],
  N: [12, '0,20 0,0 1,0 11,20 12,20 12,0'],
  O: [12, '4,0 8,0 12,4 12,16 8,20 4,20 0,16 0,4 z'],
  P: [12, '0,20 0,0 8,0 12,4 12,7 8,11 0,11'],
  Q: [12, '4,0 8,0 12,4 12,16 8,20 4,20 0,16 0,4 z|7,13 13,21'],
  R: [12, '0,20 0,0 8,0 12,4 12,7 8,11 0,11|6,11 12,18 12,20'],
  S: [12, '12,5 12,4 8,0 4,0 0,4 0,6 4,10 8,10 12,14 12,16 8,20 4,20 0,16 0,15'],
  T: [12, '0,0 12,0|6,0 6,20'],
  U: [12, '0,0 0,16 4,20 8,20 12,16 12,0'],
  V: [12, '0,0 0,4 5,20 7,20 12,4 12,0'],
  W: [17, '0,0 0,4 3,20 5,20 8.5,8 12,20 14,20 17,4 17,0'],
  X: [12, '0,0 0,2 12,18 12,20|12,0 12,2 0,18 0,20'],
  Y: [12, '0,0 0,3 6,11 12,3 12,0|6,11 6,20'],
  Z: [12, '0,0 12,0 12,3 0,17 0,20 12,20'],
  0: [11, '4,0 7,0 11,4 11,16 7,20 4,20 0,16 0,4 z'],
  1: [5, '0,4 4,0 5,0 5,20'],
  2: [11, '0,5 0,4 4,0 7,0 11,4 11,8 0,18 0,20 11,20'],
  3: [11, '0,4 4,0 7,0 11,4 11,6 7,10 4,10|7,10 11,14 11,16 7,20 4,20 0,16'],
  4: [12, '9,20 9,0 7,0 0,12 0,14 12,14'],
  5: [11, '10,0 0,0 0,9 7,9 11,13 11,16 7,20 4,20 0,16'],
  6: [11, '11,4 7,0 4,0 0,4 0,16 4,20 7,20 11,16 11,13 7,9 0,9'],
  7: [11, '0,0 11,0 11,3 4,20'],
  8: [11, '4,10 0,6 0,4 4,0 7,0 11,4 11,6 7,10 4,10 0,14 0,16 4,20 7,20 11,16 11,14 7,10'],
  9: [11, '0,16 4,20 7,20 11,16 11,4 7,0 4,0 0,4 0,7 4,11 11,11'],
  '&': [13, '13,20 2,6 2,3 5,0 7,0 9,3 9,5 0,13 0,16 4,20 7,20 13,13'],
  '-': [5, '0,11 5,11'],
  '·': [0, '0,10 0,10.1'],
  '.': [0, '0,20 0,20.1'],
  ',': [1, '1,20 0,23'],
  ':': [0, '0,5 0,5.1|0,15 0,15.1'],
  '!': [0, '0,0 0,11|0,20 0,20.1'],
  '¡': [0, '0,0 0,0.1|0,9 0,20'],
  '/': [8, '0,20 8,0'],
  "'": [0, '0,0 0,3'],
  '€': [12, '12,4 10,0 6,0 3,4 3,16 6,20 10,20 12,16|0,8 8,8|0,13 8,13'],
  '+': [8, '0,10 8,10|4,6 4,14'],
  ' ': [5, ''],
};

/** Diacritics, drawn on the preceding letter; x = 6 is the centre of a letter. */
const marks: Record<string, string> = {
  '\u0300': '4.5,-7.5 7,-6',
  '\u0301': '7.5,-7.5 5,-6',
  '\u0302': '3,-5 6,-8 9,-5',
  '\u0303': '3,-6.5 9,-6.5',
  '\u0308': '2.5,-6.5 2.5,-6.4|9.5,-6.5 9.5,-6.4',
  '\u0327': '6,22 6,25',
};

interface Style {
  x: number;
  /** The top of the capitals. */
  y: number;
  height: number;
  colour: Colour;
  opacity?: number;
  /** Thickness of the strokes, on the grid. */
  weight?: number;
  gap?: number;
  anchor?: 'start' | 'middle' | 'end';
  /** The maximum width. Longer text is scaled down and stays vertically centred. */
  fit?: number;
  slant?: boolean;
}

const strokesOf = (strokes: string, offset: number): string =>
  strokes
    .split('|')
    .filter(Boolean)
    .map((stroke) =>
      stroke
        .split(' ')
        .map((point, index) => {
          if (point === 'z') return 'Z';
          const [x, y] = point.split(',').map(Number);
          return `${index ? 'L' : 'M'}${x + offset} ${y}`;
        })
        .join(''),
    )
    .join('');

export function lettering(text: string, style: Style): string {
  const { weight = 4, gap = 3.2, anchor = 'middle' } = style;
  let path = '';
  let x = weight / 2;
  let letterStart = x;
  let letterWidth = 0;
  for (const sign of text.replaceAll('’', "'").toUpperCase().normalize('NFD')) {
    const mark = marks[sign];
    if (mark) {
      path += strokesOf(mark, letterStart + letterWidth / 2 - 6);
      continue;
    }
    const [width, strokes] = glyphs[sign] ?? glyphs['-'];
    path += strokesOf(strokes, x);
    letterStart = x;
    letterWidth = width;
    x += width + weight + gap;
  }
  const length = Math.max(1, x - gap - weight / 2);
  // The strokes reach half their thickness beyond the grid, above and below.
  const grid = 20 + weight;
  const scale = Math.min(style.height / grid, (style.fit ?? Infinity) / length);
  const left = style.x - (anchor === 'middle' ? (length * scale) / 2 : anchor === 'end' ? length * scale : 0);
  const top = style.y + (style.height - grid * scale) / 2 + (weight / 2) * scale;
  return (
    `<path transform="translate(${left.toFixed(2)} ${top.toFixed(2)}) scale(${scale.toFixed(4)})${style.slant ? ' skewX(-10)' : ''}" ` +
    `d="${path}" fill="none" stroke="${css(style.colour, style.opacity)}" stroke-width="${weight}" stroke-linejoin="miter" stroke-linecap="square"/>`
  );
}

/** Wraps a title into lines of about `letters` characters, joined by "|" as the scenes expect. */
export const inLines = (text: string, letters: number): string =>
  text.split(' ').reduce((lines, word) => {
    const last = lines.slice(lines.lastIndexOf('|') + 1);
    return `${lines}${last.length + word.length < letters ? ' ' : '|'}${word}`;
  });
