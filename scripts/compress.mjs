// Lays a Brotli twin beside every script and style sheet of a build, for the rendering server to send.
import { globSync, readFileSync, writeFileSync } from 'node:fs';
import { brotliCompressSync } from 'node:zlib';

const files = globSync('dist/*/browser/**/*.{js,css,svg}');
for (const file of files) writeFileSync(`${file}.br`, brotliCompressSync(readFileSync(file)));
console.log(`${files.length} files compressed`);
