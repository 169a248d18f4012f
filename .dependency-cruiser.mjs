// The layering of the application, checked by `npm run lint`. docs/architecture.md explains it.

/** From the bottom up: a floor imports only from itself and from the floors before it. */
const floors = [
  'src/app/core',
  'src/app/communications',
  'src/globals',
  'src/app/shared',
  'src/app/layout',
  'src/app/features',
];

/** These files start the application and wire the floors together, so they may import from any of them. */
const rootFiles = '^src/app/core/(start/|requests/app-http\\.interceptor\\.ts$)';
/**
 * Files matching this are left out as importers in the layering, layout and area rules. The rules
 * on native code and on circles don't use it, so those hold for tests too.
 */
const specs = '\\.spec\\.ts$';
const routeFiles = '\\.routes\\.ts$';
/**
 * Kept out of the general downward rule because it has a looser one of its own below, which lets
 * import() reach higher floors.
 */
const authService = '^src/app/core/services/auth\\.service\\.ts$';
/**
 * Used as `dependencyTypesNot`, so a rule carrying it overlooks import() and still reports static
 * imports.
 */
const lazy = ['dynamic-import'];
const doors = '^src/app/features/[^/]+/shared/';
const dialogOpeners = `${doors}open-dialogs\\.ts$`;

/**
 * The closing slash ends the folder name: `^(src/globals)/` doesn't match a neighbour such as
 * src/globals-old.
 */
const inside = (folders) => `^(${folders.join('|')})/`;
const rule = (name, comment, from, to) => ({ name, comment, severity: 'error', from, to });

/**
 * Makes one rule for each floor from core to shared. For src/app/communications, index 1, the
 * forbidden targets are the four floors from index 2 on. Features has nothing above it, and the
 * layout gets a rule of its own.
 */
const downwards = floors
  .slice(0, 4)
  .map((floor, index) =>
    rule(
      'imports-run-downwards',
      `${floor} must not import from a floor above it: move the code down, or let the caller pass the value in.`,
      { path: inside([floor]), pathNot: [specs, rootFiles, authService] },
      { path: inside(floors.slice(index + 1)) },
    ),
  );

/**
 * `$1` in a target stands for the area captured by the importer's path, so an area may import
 * itself freely. `tsPreCompilationDeps` makes type-only imports count, which the rule on circles
 * relies on.
 */
export default {
  forbidden: [
    ...downwards,
    rule(
      'imports-run-downwards',
      'Signing out loads the push client on demand; the session imports nothing else from above.',
      { path: authService },
      { path: inside(floors.slice(1)), dependencyTypesNot: lazy },
    ),
    rule(
      'layout-knows-only-dialog-openers',
      "The layout may import an area's shared/open-dialogs.ts, and nothing else of it: offer a function there.",
      { path: '^src/app/layout/', pathNot: [specs, routeFiles] },
      { path: '^src/app/features/', pathNot: dialogOpeners },
    ),
    rule(
      'areas-use-the-door',
      'Import from another area only what it offers in its shared/ folder, or move the file there.',
      { path: '^src/app/features/([^/]+)/', pathNot: [specs, routeFiles] },
      { path: '^src/app/features/', pathNot: ['^src/app/features/$1/', doors] },
    ),
    rule(
      'routes-mount-other-areas-lazily',
      "A route file may mount another area's screen, but only through import(): use loadComponent or loadChildren.",
      { path: `^src/app/(?:features/([^/]+)|layout)/.*${routeFiles}` },
      { path: '^src/app/features/', pathNot: ['^src/app/features/$1/', doors], dependencyTypesNot: lazy },
    ),
    rule(
      'native-code-stays-in-the-phone-build',
      "Only the phone's entry point may import src/phone; everything else injects Phone, which src/phone implements.",
      { pathNot: '^src/(phone/|main\\.phone\\.ts$)' },
      { path: '^src/phone/' },
    ),
    rule(
      'no-circles',
      'Files must not import each other in a circle, not even for types: move what both need to one of them, or to a third.',
      {},
      { circular: true, viaOnly: { dependencyTypesNot: lazy } },
    ),
  ],
  options: {
    includeOnly: '^src/',
    tsConfig: { fileName: 'tsconfig.json' },
    tsPreCompilationDeps: true,
  },
};
