// Builds the site or the phone application of one club: node scripts/build-for-club.mjs club|phone CLUB_ID
// The club's meta tag goes into a copy of the host page, so the sources are the same for every club.
import { spawnSync } from 'node:child_process';
import { mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';

const outputs = { club: 'dist/single-club', phone: 'dist/phone' };
const [setting, clubId = ''] = process.argv.slice(2);

if (!Object.hasOwn(outputs, setting) || !/^\d+$/.test(clubId)) {
  console.error('Name the club by its id: "npm run build:club -- 42" or "npm run build:phone -- 42".');
  process.exit(2);
}

function run(...command) {
  const { status } = spawnSync(process.execPath, command, { stdio: 'inherit' });
  if (status !== 0) process.exit(status ?? 1);
}

const folder = `tmp/host-page-${setting}`;
const page = readFileSync('src/index.html', 'utf8');
mkdirSync(folder, { recursive: true });
process.on('exit', () => rmSync(folder, { recursive: true }));
writeFileSync(
  `${folder}/index.html`,
  page.replace('</head>', `  <meta name="clubId" content="${clubId}" />\n  </head>`),
);

run('node_modules/@angular/cli/bin/ng.js', 'build', '--configuration', setting, '--index', `${folder}/index.html`);
run('scripts/publish-licences.mjs', outputs[setting]);
// A phone reads its files from disk, and Android's packager refuses "x.js" beside "x.js.gz" as a duplicate.
if (setting !== 'phone') {
  run('scripts/preload-scripts.mjs', outputs[setting]);
  run('scripts/compress.mjs', outputs[setting]);
}
