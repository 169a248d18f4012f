// Writes a Brotli and a gzip copy of every script, style sheet and drawing of a build, for the rendering server to send.
import { globSync } from 'node:fs';
import { readFile, writeFile } from 'node:fs/promises';
import { promisify } from 'node:util';
import { brotliCompress, gzip } from 'node:zlib';

const [build = 'dist/club'] = process.argv.slice(2);
const files = globSync(`${build}/browser/**/*.{js,css,svg}`);
async function compress(file) {
  const content = await readFile(file);
  await writeFile(`${file}.br`, await promisify(brotliCompress)(content));
  await writeFile(`${file}.gz`, await promisify(gzip)(content, { level: 9 }));
}

// Several workers share one queue, which keeps the number of open files low.
const queue = files.values();
async function work() {
  for (const file of queue) await compress(file);
}
await Promise.all([work(), work(), work(), work()]);
console.log(`${files.length} files compressed`);
