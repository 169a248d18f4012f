// Turns each JSON catalogue of this folder into the module that the application loads when its language is first needed.
import { readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

const folder = import.meta.dirname;

console.log('Generating languages');
for (const name of readdirSync(folder)) {
  if (!name.includes('.json')) continue;
  const code = name.replace('.json', '');
  console.log(`Generating ${code}`);
  const data = readFileSync(join(folder, `${code}.json`), 'utf8');
  writeFileSync(join(folder, `${code}.ts`), `export const local = {\n  lang: '${code}',\n  data: ${data}\n}`);
  console.log(`${code} generated`);
}
console.log('Languages generated');
