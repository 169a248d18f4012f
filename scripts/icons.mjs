// Cuts the icon fonts and their style sheet down to the icons that the sources name. Run from the project's root.
import { existsSync, globSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { namedAtRunTime, standIns } from './icon-names.mjs';
import { iconPackage, iconSheet, namesIn } from './icon-sheet.mjs';

const output = 'src/assets/icons';
const fonts = { solid: 'fa-solid-900', regular: 'fa-regular-400', brands: 'fa-brands-400' };
/** The sources of a club's home and of the frame around it. */
const homeSource = /^src.app.(core|layout|shared.(feedback|images)|features.publications.(card|shared))\b/;

const homeNames = new Set();
const fileOf = new Map(namedAtRunTime.map((name) => [name, 'scripts/icon-names.mjs']));
for (const file of globSync('src/{app,globals}/**/*.{ts,html,scss}', { exclude: ['**/*.spec.ts'] })) {
  for (const name of namesIn(readFileSync(file, 'utf8'))) {
    fileOf.set(name, file);
    if (homeSource.test(file)) homeNames.add(name);
  }
}
const { css, characters, unknown } = iconSheet([...fileOf.keys()].sort(), standIns, [...homeNames].sort());

// The sheet names every icon and the package's version, so the fonts are up to date as long as it is.
const sheet = `${output}/icons.css`;
if (!existsSync(sheet) || readFileSync(sheet, 'utf8') !== css) {
  const { default: subsetFont } = await import('subset-font');
  mkdirSync(output, { recursive: true });
  for (const [style, font] of Object.entries(fonts)) {
    const whole = readFileSync(`${iconPackage}/webfonts/${font}.woff2`);
    for (const [part, text] of Object.entries(characters)) {
      const subset = await subsetFont(whole, ` ${text}`, { targetFormat: 'woff2', noLayoutClosure: true });
      writeFileSync(`${output}/${style}-${part}.woff2`, subset);
    }
  }
  writeFileSync(sheet, css);
}
console.log(`${(characters.home + characters.rest).length} icons written`);

for (const name of unknown) {
  console.error(`${fileOf.get(name)}: there is no free icon "${name}". Give it a stand-in in scripts/icon-names.mjs.`);
  process.exitCode = 1;
}
