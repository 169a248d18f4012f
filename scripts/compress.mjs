// Finishes a web build: its scripts learn to ask again for each other, and every script, style sheet and drawing gets a
// Brotli and a gzip copy for the rendering server to send.
import { globSync } from 'node:fs';
import { readFile, writeFile } from 'node:fs/promises';
import { promisify } from 'node:util';
import { brotliCompress, gzip } from 'node:zlib';

const [build = 'dist/club'] = process.argv.slice(2);
const files = globSync(`${build}/browser/**/*.{js,css,svg}`);
let imports = 0;

/** The bundler has no setting for this. `importPatiently` is in src/app/core/page-scripts.ts. */
function makePatient(script) {
  const patient = script.replaceAll(/\bimport(?=\(`\.\/[\w-]+\.js`\))/g, 'importPatiently');
  imports += patient.split('importPatiently(`').length - 1;
  return patient;
}

async function compress(file) {
  let content = await readFile(file);
  if (file.endsWith('.js')) {
    content = makePatient(content.toString());
    await writeFile(file, content);
  }
  await writeFile(`${file}.br`, await promisify(brotliCompress)(content));
  await writeFile(`${file}.gz`, await promisify(gzip)(content, { level: 9 }));
}

// Several workers share one queue, which keeps the number of open files low.
const queue = files.values();
async function work() {
  for (const file of queue) await compress(file);
}
await Promise.all([work(), work(), work(), work()]);
if (!imports) throw new Error('No import() was found in the scripts: has the bundler changed how it writes them?');
console.log(`${files.length} files compressed, ${imports} imports made patient`);
