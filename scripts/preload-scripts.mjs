// Finishes a web build: the source of each page that the browser draws names all scripts of its route, so that they are
// fetched at once. Angular names ten at most, and the browser would find each of the others only in a script that imports
// it. The bundler's statistics tell which script imports which, and are not needed any more.
import { readFileSync, rmSync, writeFileSync } from 'node:fs';
import { resolve } from 'node:path';
import { pathToFileURL } from 'node:url';
// The server's scripts expect the compiler to be there.
import '@angular/compiler';

const [build = 'dist/club'] = process.argv.slice(2);
const manifestFile = resolve(build, 'server/angular-app-manifest.mjs');
const load = (file) => import(pathToFileURL(resolve(build, 'server', file)).href);
const { default: manifest } = await load('angular-app-manifest.mjs');
const { ɵextractRoutesAndCreateRouteTree: extractRoutes } = await load('main.server.mjs');
const { outputs } = JSON.parse(readFileSync(`${build}/browser-stats.json`, 'utf8'));
/** The value of `RenderMode.Client`. */
const drawnInBrowser = 1;

/** The script of each source file that is loaded by `import()`. */
const scripts = new Map(
  Object.entries(outputs)
    .filter(([name, { entryPoint }]) => entryPoint && name.endsWith('.js'))
    .map(([name, { entryPoint }]) => [entryPoint, name]),
);

/** What a source file loads by `import()` as soon as it is shown. Without it, the page would stay empty. */
const neededAtOnce = {
  'src/app/features/calendar/shared/grid/calendar-grid.component.ts': 'src/app/features/calendar/grid/calendar-kit.ts',
};

/** Adds a script and all that it needs to run. */
function addWithImports(name, found) {
  if (found.has(name)) return;
  found.add(name);
  const { imports, inputs } = outputs[name];
  for (const { kind, path } of imports) if (kind === 'import-statement') addWithImports(path, found);
  for (const [source, needed] of Object.entries(neededAtOnce)) {
    if (source in inputs) addWithImports(scripts.get(needed), found);
  }
}

/** Returns the source files that each route loads, those of the outer routes first. */
async function sourcesByRoute() {
  // Angular lists for each source file of a route what stands here, which is then the file itself.
  const entryPointToBrowserMapping = Object.fromEntries([...scripts.keys()].map((source) => [source, [source]]));
  const { routeTree, errors } = await extractRoutes({
    url: new URL('http://localhost'),
    manifest: { ...manifest, entryPointToBrowserMapping },
  });
  if (errors.length) throw new Error(errors.join('\n'));
  return new Map(routeTree.toObject().map(({ route, preload = [] }) => [route, preload]));
}

const sources = await sourcesByRoute();
const byRoute = new Map(manifest.routes.map((route) => [route.route, route]));

/** The browser's router changes the address by itself, which saves the way to the server and back. */
function behindRedirects(route) {
  const target = byRoute.get(route.redirectTo);
  return target?.renderMode === drawnInBrowser ? behindRedirects(target) : route;
}

const routes = manifest.routes.map((route) => {
  if (route.renderMode !== drawnInBrowser) return route;
  const { redirectTo, relativeRedirect, ...shown } = behindRedirects(route);
  // Members need these texts before anything is drawn. The rendering server looks for them in the first place.
  const preload = new Set([scripts.get('src/assets/i18n/es-ES.ts')]);
  for (const source of sources.get(shown.route)) addWithImports(scripts.get(source), preload);
  return { ...shown, redirectTo, relativeRedirect, route: route.route, preload: [...preload] };
});

const written = (list) => JSON.stringify(list, undefined, 2);
const content = readFileSync(manifestFile, 'utf8');
if (!content.includes(written(manifest.routes))) throw new Error('Has Angular changed how it writes the routes?');
writeFileSync(
  manifestFile,
  content.replace(written(manifest.routes), () => written(routes)),
);
for (const name of ['browser', 'server']) rmSync(`${build}/${name}-stats.json`);
console.log(`${routes.filter(({ preload }) => preload?.length > 10).length} pages name all of their scripts`);
