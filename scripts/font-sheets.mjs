// Writes two style sheets (titles and body text) for each font that a club can select, from the font packages.
// Run from the project's root before compiling. It downloads nothing.
import { copyFileSync, existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { fallbacksFor } from './font-fallbacks.mjs';

const fonts =
  'arvo roboto lato oswald rajdhani exo-2 nunito open-sans open-sans-condensed orbitron pt-serif roboto-slab rubik russo-one titillium-web teko rokkitt encode-sans-condensed saira saira-condensed montserrat sarpanch allan chakra-petch alfa-slab-one staatliches bevan squada-one bungee graduate libre-franklin asap days-one kanit noto-sans play aldrich anton electrolize fugaz-one jura mulish oxanium poppins quantico rhodium-libre'.split(
    ' ',
  );
const output = 'src/assets/css';
const weights = { main: [400, 700], general: [400, 500, 700] };

/** This package has no licence file. Its font files name Apache 2.0, so the text comes from a package that has it. */
const borrowedLicences = {
  'open-sans-condensed': {
    from: 'roboto-slab',
    notice: 'Digitized data copyright © 2010-2011, Google Corporation.\n\n',
  },
};

/** The fonts' licences require that their text is distributed with the font files. */
function copyLicence(font) {
  const { from = font, notice = '' } = borrowedLicences[font] ?? {};
  const text = readFileSync(`node_modules/@fontsource/${from}/LICENSE`, 'utf8');
  writeFileSync(`${output}/fonts/${font}-LICENSE.txt`, notice + text);
}

const readJson = (font, name) => JSON.parse(readFileSync(`node_modules/@fontsource/${font}/${name}.json`, 'utf8'));

/** Returns the `@font-face` rules of a weight, one per script, and copies their files. */
function facesOf(font, weight) {
  const folder = `node_modules/@fontsource/${font}`;
  const { version } = readJson(font, 'package');
  return readFileSync(`${folder}/${weight}.css`, 'utf8')
    .replace(/,\s*url\([^)]*\.woff'?\) format\('woff'\)/g, '')
    .replace(/url\('?\.\/files\/([^)']*)'?\)/g, (_, file) => {
      if (!existsSync(`${output}/fonts/${file}`)) copyFileSync(`${folder}/files/${file}`, `${output}/fonts/${file}`);
      // The version lets browsers keep the file for a year.
      return `url(fonts/${file}?v=${version})`;
    })
    .match(/@font-face[^}]*\}/g);
}

/**
 * Most of the fonts have no Greek or Cyrillic letters, and borrow them. Each face names its range of characters, so a
 * browser fetches it only for a page that shows one of them.
 */
function borrowedLetters(font, weights) {
  const { subsets, category } = readJson(font, 'metadata');
  const lender = category === 'serif' ? 'roboto-slab' : 'roboto';
  const missing = ['cyrillic', 'greek'].filter((script) => !subsets.includes(script));
  const family = `'${lender} letters'`;
  const faces = weights
    .flatMap((weight) => facesOf(lender, weight))
    .filter((face) => missing.some((script) => new RegExp(`-${script}-\\d`).test(face)))
    .map((face) => face.replace(/'[^']*'/, family));
  return { families: faces.length ? [family] : [], faces };
}

/** Every first visit waits for two of these sheets. */
const compact = (css) => css.replace(/\s*([{};:,])\s*/g, '$1').replaceAll('font-style:normal;', '');

/** One face per font, with which the theme editor shows each name in its own font. */
const samples = [];

mkdirSync(`${output}/fonts`, { recursive: true });
fonts.forEach((font, index) => {
  const { weights: available, category } = readJson(font, 'metadata');
  copyLicence(font);
  const fallback = category === 'serif' ? 'serif' : 'sans-serif';

  for (const [kind, wanted] of Object.entries(weights)) {
    const chosen = wanted.filter((weight) => available.includes(weight));
    // Without a regular weight, plain text would be bold.
    if (!available.includes(400)) chosen.unshift(available[0]);
    const faces = chosen.flatMap((weight) => facesOf(font, weight));
    const latin = /fonts\/[\w-]+-latin-\d+-normal\.woff2[^)]*/.exec(faces.join())[0];
    samples[index] ??=
      `@font-face { font-family: font-sample-${index + 1}; font-display: swap; src: url(${latin}); }\n`;
    const family = /font-family: ('[^']*')/.exec(faces[0])[1];
    const others = [borrowedLetters(font, wanted), fallbacksFor(font, chosen)];
    const families = [family, ...others.flatMap((other) => other.families), fallback];
    const rules = [`:root { --font-${kind}: ${families}; }`, ...faces, ...others.flatMap((other) => other.faces)];
    writeFileSync(`${output}/zaldek_theme_font_${kind}_${index + 1}.css`, compact(rules.join('')));
  }
});
writeFileSync(`${output}/zaldek_theme_font_samples.css`, samples.join(''));
console.log(`${fonts.length} fonts written`);
