// Writes the two style sheets of each font that a club may choose (titles and text), from the packages of the fonts.
// Run from the project's root before compiling; no font is ever fetched from outside.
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

/** One face per font, with which the theme editor shows each name in its own font. */
const samples = [];

mkdirSync(`${output}/fonts`, { recursive: true });
fonts.forEach((font, index) => {
  const folder = `node_modules/@fontsource/${font}`;
  const { weights: available, category } = JSON.parse(readFileSync(`${folder}/metadata.json`, 'utf8'));
  copyLicence(font);
  const { version } = JSON.parse(readFileSync(`${folder}/package.json`, 'utf8'));
  const fallback = category === 'serif' ? 'serif' : 'sans-serif';

  for (const [kind, wanted] of Object.entries(weights)) {
    const chosen = wanted.filter((weight) => available.includes(weight));
    if (!chosen.length) chosen.push(available[0]);
    const faces = chosen.map((weight) =>
      readFileSync(`${folder}/${weight}.css`, 'utf8')
        .replace(/,\s*url\([^)]*\.woff'?\) format\('woff'\)/g, '')
        .replace(/url\('?\.\/files\/([^)']*)'?\)/g, (_, file) => {
          if (!existsSync(`${output}/fonts/${file}`))
            copyFileSync(`${folder}/files/${file}`, `${output}/fonts/${file}`);
          // The version lets browsers keep the file for a year.
          return `url(fonts/${file}?v=${version})`;
        }),
    );
    const latin = /fonts\/[\w-]+-latin-\d+-normal\.woff2[^)]*/.exec(faces[0])[0];
    samples[index] ??=
      `@font-face { font-family: font-sample-${index + 1}; font-display: swap; src: url(${latin}); }\n`;
    const family = /font-family: ('[^']*')/.exec(faces[0])[1];
    const standIns = fallbacksFor(font, chosen);
    const variable = `:root {\n  --font-${kind}: ${[family, ...standIns.families, fallback].join(', ')};\n}\n`;
    writeFileSync(
      `${output}/zaldek_theme_font_${kind}_${index + 1}.css`,
      [variable, ...faces, ...standIns.faces].join('\n'),
    );
  }
});
writeFileSync(`${output}/zaldek_theme_font_samples.css`, samples.join(''));
console.log(`${fonts.length} fonts written`);
