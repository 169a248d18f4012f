// Turns each JSON catalogue of this folder into the modules that the application loads when its language is first needed:
// one with the texts for visitors, and one with all texts.
import { readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { visitorTexts } from './visitor-texts.mjs';

const folder = import.meta.dirname;
const forVisitors = visitorTexts();
const moduleOf = (code, data) => `export const local = {\n  lang: '${code}',\n  data: ${data}\n}`;

console.log('Generating languages');
for (const name of readdirSync(folder)) {
  if (!name.includes('.json')) continue;
  const code = name.replace('.json', '');
  console.log(`Generating ${code}`);
  const data = readFileSync(join(folder, `${code}.json`), 'utf8');
  writeFileSync(join(folder, `${code}.ts`), moduleOf(code, data));
  writeFileSync(join(folder, `${code}.visitors.ts`), moduleOf(code, JSON.stringify(forVisitors(JSON.parse(data)))));
  console.log(`${code} generated`);
}
console.log('Languages generated');
