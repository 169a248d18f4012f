/*
 * Runs the scripts that generate and check the text catalogues, and the one that stamps the
 * version, as processes of their own against a throwaway project. Before each test, bare
 * directories are made in a new temporary folder, whose path goes into `root`; the small helpers
 * below resolve their files against it. A test then puts its sources there, runs a script and
 * judges it by its exit status, its error output and the files it leaves.
 */
import assert from 'node:assert/strict';
import { spawnSync } from 'node:child_process';
import { cpSync, mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, test } from 'node:test';
import { pathToFileURL } from 'node:url';

const project = join(import.meta.dirname, '..');
const catalogues = 'src/assets/i18n';
const config = 'src/assets/config';
let root;

beforeEach(() => {
  root = mkdtempSync(join(tmpdir(), 'catalogues-'));
  for (const folder of [catalogues, config, 'src/app']) mkdirSync(join(root, folder), { recursive: true });
});
afterEach(() => rmSync(root, { recursive: true }));

const read = (file) => readFileSync(join(root, file), 'utf8');
const write = (file, text) => writeFileSync(join(root, file), text);
const run = (script, cwd = root) => spawnSync(process.execPath, [script], { cwd, encoding: 'utf8' });
/**
 * Node caches modules by URL, so a file that a script rewrites within one test must not be loaded
 * twice. The new folder of each test gives new URLs.
 */
const load = (file) => import(pathToFileURL(join(root, file)));

test('the generator writes a module with the catalogue as it stands, and one with what visitors need, wherever it is started from', async () => {
  const generator = join(root, catalogues, 'generate-languages.mjs');
  for (const name of ['generate-languages.mjs', 'visitor-texts.mjs']) {
    cpSync(join(project, catalogues, name), join(root, catalogues, name));
  }
  cpSync(join(project, 'tsconfig.json'), join(root, 'tsconfig.json'));
  // The import of a type must not count: global.b stands in admin.ts alone, and the visitors'
  // module is expected without it. global.a arrives through the template of app.ts, and the
  // beginning `global.roles.` brings its whole group.
  write('src/main.ts', `import { App } from '@core/app';\nimport type { Admin } from '@core/admin';`);
  mkdirSync(join(root, 'src/app/core'));
  write('src/app/core/app.ts', "templateUrl: './app.html', title: `global.roles.${role}`");
  write('src/app/core/app.html', "{{ 'global.a' | translate }}");
  write('src/app/core/admin.ts', "'global.b'");
  // The backtick with `${user}`, the escaped quotes and the backslashes would break or alter a
  // text pasted carelessly into a literal; the module must still contain this JSON verbatim.
  const json =
    '{\n\t"global": {"b": "say \\"hi\\" to `${user}`", "a": "one\\ntwo \\\\ ñ", "roles": {"ADM": "admin"} }\n}\n';
  write(`${catalogues}/en-us.json`, json);

  assert.equal(run(generator, tmpdir()).status, 0);
  const first = read(`${catalogues}/en-us.ts`);
  assert.ok(first.includes(json));
  assert.deepEqual((await load(`${catalogues}/en-us.ts`)).local, { lang: 'en-us', data: JSON.parse(json) });
  assert.deepEqual((await load(`${catalogues}/en-us.visitors.ts`)).local, {
    lang: 'en-us',
    data: { global: { a: 'one\ntwo \\ ñ', roles: { ADM: 'admin' } } },
  });

  assert.equal(run(generator, tmpdir()).status, 0);
  assert.equal(read(`${catalogues}/en-us.ts`), first);
  assert.deepEqual(readdirSync(join(root, catalogues)).sort(), [
    'en-us.json',
    'en-us.ts',
    'en-us.visitors.ts',
    'generate-languages.mjs',
    'visitor-texts.mjs',
  ]);
});

test('the version stamp is the moment of the build, beside the other settings', async () => {
  // Unlike the generator, this script is not copied: it reads and writes below the working
  // directory, which `run` sets to the temporary root.
  const stamp = join(project, config, 'appConfig.mjs');
  const settings = '{ "APP_VERSION": 1, "name": "club" }';
  write(`${config}/appConfig.json`, settings);

  const before = Date.now();
  assert.equal(run(stamp).status, 0);
  const { appConfig } = await load(`${config}/appConfig.ts`);
  assert.ok(appConfig.APP_VERSION >= before && appConfig.APP_VERSION <= Date.now());
  assert.equal(appConfig.name, 'club');
  assert.equal(read(`${config}/appConfig.json`), settings);

  const written = read(`${config}/appConfig.ts`);
  // Half a JSON text makes the script fail, and the module from the run before must survive that
  // unchanged.
  write(`${config}/appConfig.json`, '{ "name": ');
  assert.notEqual(run(stamp).status, 0);
  assert.equal(read(`${config}/appConfig.ts`), written);
});

test('the check names file and key of every fault', () => {
  for (const code of ['es-ES', 'en-GB', 'ca-ES']) {
    cpSync(join(project, catalogues, `${code}.json`), join(root, catalogues, `${code}.json`));
  }
  const check = join(project, 'scripts/check-catalogues.mjs');
  // No source file exists yet, so this run covers just the catalogues. Its silence shows that the
  // faults expected below come from the changes made here.
  assert.equal(run(check).stderr, '');

  const spoilt = JSON.parse(read(`${catalogues}/en-GB.json`));
  const { common, button, title, table, roles } = spoilt.global;
  delete common.country;
  common.county = 'County';
  button.save = '';
  button.edit = 'Edit ';
  button.send = '<b>Send</b>';
  button.cancel = 'Cancelar';
  title.season_teams = 'Teams of {{ season }}';
  table.headers.nameTutor = 'Name (Guardian {{n}})';
  roles.FAN = 'Cafe\u0301';
  spoilt.module.user.csv_model = "You can download a template<a class='link'> here</a>";
  // An object cannot hold a key twice, so the duplicate goes into the text. Parsing would keep the
  // later, original value and hide it.
  const json = JSON.stringify(spoilt, null, 2).replace('"accept":', '"accept": "Yes",\n"accept":');
  write(`${catalogues}/en-GB.json`, json);
  write(`${catalogues}/en-GB.ts`, 'export const local = { lang: "en-GB", data: {} }');
  // Club counts as a name and is dropped before the script is compared, so only the first text is
  // at fault, for its Latin word.
  write(`${catalogues}/el-GR.json`, '{ "global": { "button": { "save": "Αποθήκευση now", "link": "Club Αθήνα" } } }');
  write('src/app/page.html', `{{ 'global.button.sav' | translate }} {{ 'global.buton.' + code | translate }}`);

  write(
    'src/app/list.ts',
    "settings: TableConfigPrototype = { columns: { id: { title: 'nam' }, team: { title: 'team' } } }",
  );

  const { status, stderr } = run(check);
  assert.equal(status, 1);
  const faults = [
    'en-GB.json: global.button.accept is written twice',
    'en-GB.ts: the module is older',
    'en-GB.json: global.common.country is missing',
    'en-GB.json: global.common.county is not in',
    'en-GB.json: global.button.save has no text',
    'en-GB.json: global.button.edit begins or ends with a blank',
    'en-GB.json: global.button.send holds markup',
    'en-GB.json: global.button.cancel is still Spanish',
    'en-GB.json: global.title.season_teams must read "Teams {{season}}"',
    'en-GB.json: global.table.headers.nameTutor has not the placeholders',
    'en-GB.json: global.roles.FAN has accents',
    'en-GB.json: module.user.csv_model has not the tags',
    'el-GR.json: global.button.save is not in its own script: now',
    'src/app/page.html: global.button.sav is in no catalogue',
    'src/app/page.html: global.buton.… is not among',
    "src/app/list.ts: title: 'nam' has no text in global.table.headers",
  ];
  assert.deepEqual(
    faults.filter((fault) => !stderr.includes(fault)),
    [],
  );
  assert.ok(!stderr.includes('el-GR.json: global.button.link'));
});
