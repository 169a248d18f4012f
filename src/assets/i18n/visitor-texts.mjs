// Finds the texts that visitors need: the ones named by the code of the pages that open without signing in. Dialogs, and
// whatever else such a page loads on demand, wait for all texts.
import { existsSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';

const root = join(import.meta.dirname, '../../..');
const textOf = (file) => readFileSync(join(root, file), 'utf8');

/** Only signed-in people get to see these, though the routes and templates of public pages mention some of them. */
const forSignedIn = new RegExp(
  [
    '/features/(admin|accounting|calendar|messages|notifications|payments)/',
    '/features/users/(general|profile/info|sports-data)/',
    '/features/registrations/(requests|shared/requests)/',
    '/features/teams/basics/',
    '/shared/(feedback/done-rows|zaldek-table/selection-actions)',
    '/(admin|settings|roles|info-dialog)/',
  ].join('|'),
);

const aliases = Object.entries(JSON.parse(textOf('tsconfig.json')).compilerOptions.paths).map(([alias, [folder]]) => [
  alias.replace('*', ''),
  folder.replace('*', ''),
]);

function resolve(from, imported) {
  const alias = aliases.find(([name]) => imported.startsWith(name));
  const path = alias ? join(alias[1], imported.slice(alias[0].length)) : join(dirname(from), imported);
  return existsSync(join(root, `${path}.ts`)) ? `${path}.ts` : undefined;
}

/** Returns a file's text with its template, and the files that are loaded together with it. */
function read(file) {
  const source = textOf(file);
  const template = source.match(/templateUrl: '([^']+)'/)?.[1];
  const isRoutes = /(\.module|\.routes|pages)\.ts$/.test(file);
  const imports = [
    ...source.matchAll(/^(?:import|export) (?!type)[^;]*? from '([^']+)'/gm),
    ...(isRoutes ? source.matchAll(/import\('([^']+)'\)/g) : []),
  ];
  return {
    text: template ? source + textOf(join(dirname(file), template)) : source,
    imports: imports.map(([, imported]) => resolve(file, imported)).filter(Boolean),
  };
}

/** Returns the keys, and the beginnings of keys, that the code of the public pages holds, and the titles in its tables. */
function namedTexts() {
  const named = new Set();
  const titles = new Set();
  const files = new Set(['src/main.ts']);
  for (const file of files) {
    if (forSignedIn.test(file) || file.startsWith('src/assets/')) continue;
    const { text, imports } = read(file);
    for (const [, key] of text.matchAll(/['"`]((?:global|module)\.[\w.-]*)/g)) named.add(key);
    for (const [line] of text.matchAll(/title: .*/gi)) {
      for (const [, title] of line.matchAll(/'([\w-]+)'/g)) titles.add(title);
    }
    for (const imported of imports) files.add(imported);
  }
  return { named: [...named], titles };
}

/** Returns a function that takes the texts for visitors out of a catalogue. */
export function visitorTexts() {
  const { named, titles } = namedTexts();
  /** A table puts its keys together from the titles in its settings. Other codes come from the platform. */
  const mayFollow = (start, rest) => !start.startsWith('global.table.') || titles.has(rest);
  const isNamed = (key) => {
    // Code names a noun that follows a count without its forms for 1 and for 2 to 4.
    const bare = key.replace(/_(one|few)$/, '');
    return named.some(
      (name) =>
        key === name ||
        bare === name ||
        (/[._]$/.test(name) && key.startsWith(name) && mayFollow(name, bare.slice(name.length))),
    );
  };
  const pick = (tree, path) =>
    Object.fromEntries(
      Object.entries(tree).flatMap(([name, value]) => {
        const key = path + name;
        if (isNamed(key)) return [[name, value]];
        const part = typeof value === 'object' ? pick(value, `${key}.`) : {};
        return Object.keys(part).length ? [[name, part]] : [];
      }),
    );
  return (catalogue) => pick(catalogue, '');
}
