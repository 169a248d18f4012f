// Publishes the licences of the bundled packages as /3rdpartylicenses.txt. Angular writes that file beside the folder
// that is served, and leaves out the icon fonts because they are generated rather than imported.
import { readFileSync, writeFileSync } from 'node:fs';

const icons = '@fortawesome/fontawesome-free';
const iconLicence = `Package: ${icons}\n\n${readFileSync(`node_modules/${icons}/LICENSE.txt`, 'utf8')}`;

const [build = 'dist/club'] = process.argv.slice(2);
const licences = readFileSync(`${build}/3rdpartylicenses.txt`, 'utf8');
writeFileSync(`${build}/browser/3rdpartylicenses.txt`, `${licences}\n${iconLicence}`);
