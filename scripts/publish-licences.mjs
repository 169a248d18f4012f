// Publishes the licences of the bundled packages as /3rdpartylicenses.txt. Angular writes that file beside the folder
// that is served, and leaves out the icon fonts because they are generated rather than imported.
import { globSync, readFileSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';

const icons = '@fortawesome/fontawesome-free';
const iconLicence = `Package: ${icons}\n\n${readFileSync(`node_modules/${icons}/LICENSE.txt`, 'utf8')}`;

for (const file of globSync('dist/*/3rdpartylicenses.txt')) {
  writeFileSync(join(dirname(file), 'browser/3rdpartylicenses.txt'), `${readFileSync(file, 'utf8')}\n${iconLicence}`);
}
