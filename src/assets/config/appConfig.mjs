// Gives every build a version of its own: the moment of the build. Run from the project's root before compiling.
import { readFileSync, writeFileSync } from 'node:fs';

const config = JSON.parse(readFileSync('src/assets/config/appConfig.json', 'utf8'));
config.APP_VERSION = Date.now();
console.log(`APP VERSION: ${config.APP_VERSION}`);
const margin = ' '.repeat(8);
writeFileSync(
  'src/assets/config/appConfig.ts',
  `\n${margin}export const appConfig = ${JSON.stringify(config)};\n${margin}`,
);
console.log('done');
