// Cuts the icon fonts and their style sheet down to the icons that the sources name. Run from the project's root.
import { existsSync, globSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { namedAtRunTime, standIns } from './icon-names.mjs';
import { iconPackage, iconSheet, namesIn } from './icon-sheet.mjs';

const output = 'src/assets/icons';
const fonts = { solid: 'fa-solid-900', regular: 'fa-regular-400', brands: 'fa-brands-400' };

const fileOf = new Map(namedAtRunTime.map((name) => [name, 'scripts/icon-names.mjs']));
for (const file of globSync('src/{app,globals}/**/*.{ts,html,scss}', { exclude: ['**/*.spec.ts'] })) {
  for (const name of namesIn(readFileSync(file, 'utf8'))) fileOf.set(name, file);
}
const { css, characters, unknown } = iconSheet([...fileOf.keys()].sort(), standIns);

// The sheet names every icon and the package's version, so the fonts are up to date as long as it is.
const sheet = `${output}/icons.css`;
if (!existsSync(sheet) || readFileSync(sheet, 'utf8') !== css) {
  const { default: subsetFont } = await import('subset-font');
  mkdirSync(output, { recursive: true });
  for (const [style, font] of Object.entries(fonts)) {
    const whole = readFileSync(`${iconPackage}/webfonts/${font}.woff2`);
    const subset = await subsetFont(whole, characters, { targetFormat: 'woff2', noLayoutClosure: true });
    writeFileSync(`${output}/${style}.woff2`, subset);
  }
  writeFileSync(sheet, css);
}
console.log(`${[...characters].length} icons written`);

for (const name of unknown) {
  console.error(`${fileOf.get(name)}: there is no free icon "${name}". Give it a stand-in in scripts/icon-names.mjs.`);
  process.exitCode = 1;
}
