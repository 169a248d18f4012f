import { globSync } from 'node:fs';
import { readFile, rm, writeFile } from 'node:fs/promises';
import { createRequire } from 'node:module';
import { pathToFileURL } from 'node:url';

// The very bundler that the build has used.
const { rolldown } = createRequire(import.meta.resolve('@angular/build'))('rolldown');

/** How many lazily loaded parts of the application, of about 400, need a script that the office's screens share. */
const manyParts = 30;

/**
 * Joins scripts that are nearly always needed together. The bundler writes one for each set of parts that need the same
 * code, so a screen of the office would fetch about 100 small ones. What most pages that the server draws need joins the
 * main script. What only they need stays apart, so that a first visit brings nothing that its page does not need. The rest
 * that many parts share, such as the table, menus and form fields, becomes one script.
 */
export async function joinScripts(build) {
  const folder = `${build}/browser`;
  const manifest = `${build}/server/angular-app-manifest.mjs`;
  const { default: server } = await import(pathToFileURL(manifest).href);
  const drawnPages = server.routes.filter(({ renderMode, preload }) => renderMode === 0 && preload);
  const [main] = globSync('main-*.js', { cwd: folder });

  const imports = new Map();
  const lazyParts = new Set();
  const withImports = (names) => {
    const found = new Set(names);
    for (const name of found) for (const imported of imports.get(name)) found.add(imported);
    return found;
  };
  /** Counts for each script how many of the lists need it. */
  const countUses = (lists) => {
    const uses = new Map();
    for (const list of lists) for (const name of withImports(list)) uses.set(name, (uses.get(name) ?? 0) + 1);
    return uses;
  };
  const groups = new Map();
  const bundle = await rolldown({
    input: main,
    preserveEntrySignatures: 'allow-extension',
    // The frame of all pages becomes part of the main script, which loads it when the router asks for it.
    checks: { ineffectiveDynamicImport: false },
    plugins: [
      {
        name: 'common-scripts',
        resolveId: (source) => source.replace('./', ''),
        load: (name) => readFile(`${folder}/${name}`, 'utf8'),
        moduleParsed({ id, importedIds, dynamicallyImportedIds }) {
          imports.set(id, importedIds);
          for (const part of dynamicallyImportedIds) lazyParts.add(part);
        },
        buildEnd() {
          const byPages = countUses(drawnPages.map(({ preload }) => preload));
          const byParts = countUses([...lazyParts].map((part) => [part]));
          for (const [name, uses] of byPages) if (uses > drawnPages.length / 2) groups.set(name, 'main');
          for (const [name, uses] of byParts) if (uses >= manyParts && !byPages.has(name)) groups.set(name, 'common');
          groups.set(main, 'main');
        },
      },
    ],
  });
  const { output } = await bundle.generate({
    minify: { mangle: false, compress: false },
    entryFileNames: 'main-[hash].js',
    chunkFileNames: 'chunk-[hash].js',
    codeSplitting: {
      includeDependenciesRecursively: false,
      groups: ['main', 'common'].map((group) => ({ name: group, test: (name) => groups.get(name) === group })),
    },
  });
  await bundle.close();

  const newNames = new Map(output.flatMap(({ fileName, moduleIds }) => moduleIds.map((name) => [name, fileName])));
  for (const name of imports.keys()) await rm(`${folder}/${name}`);
  for (const { fileName, code } of output) await writeFile(`${folder}/${fileName}`, code);
  for (const file of [manifest, ...globSync([`${build}/server/**/index.*.html*`, `${folder}/*.html`])]) {
    const text = await readFile(file, 'utf8');
    await writeFile(
      file,
      text.replaceAll(/[\w-]+\.js\b/g, (name) => newNames.get(name) ?? name),
    );
  }
  console.log(`${groups.size} scripts joined, ${output.length} left`);
}
