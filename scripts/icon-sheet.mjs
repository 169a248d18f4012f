import { readFileSync } from 'node:fs';

export const iconPackage = 'node_modules/@fortawesome/fontawesome-free';

const styleClasses = ['solid', 'regular', 'light', 'brands'];

// The regular style has few free icons, so it falls back to the solid one.
const baseRules = `
.fa, .fas, .far, .fal, .fab, .fa-solid, .fa-regular, .fa-light, .fa-brands {
  display: var(--fa-display, inline-block);
  width: var(--fa-width, 1.25em);
  font-family: 'Icons solid';
  font-style: normal;
  font-synthesis: none;
  font-variant: normal;
  font-weight: 400;
  line-height: 1;
  text-align: center;
  text-rendering: auto;
  -webkit-font-smoothing: antialiased;
  -moz-osx-font-smoothing: grayscale;
}
.far, .fal, .fa-regular, .fa-light { font-family: 'Icons regular', 'Icons solid'; }
.fab, .fa-brands { font-family: 'Icons brands'; }
:is(.fa, .fas, .far, .fal, .fab, .fa-solid, .fa-regular, .fa-light, .fa-brands)::before {
  content: var(--fa);
  content: var(--fa) / '';
}`;

/** The names in a source file: classes such as `fa-user`, and the bare names of menu entries (`icon: 'user'`). */
export function namesIn(source) {
  const asClass = /(?<![\w-])fa-([a-z0-9]+(?:-[a-z0-9]+)*)(?![\w-])/g;
  const asMenuIcon = /\bicon: '(?!fa-)([a-z0-9-]+)'/g;
  return [...source.matchAll(asClass), ...source.matchAll(asMenuIcon)].map(([, name]) => name);
}

/**
 * The style sheet for the given names, the characters that its fonts must hold, and the names that do not exist. The
 * icons of `homeNames` get font files of their own, so that a first visit does not pay for the other areas.
 */
export function iconSheet(names, standIns, homeNames = []) {
  const { glyphs, helpers, keyframes, licence } = readPackage();
  const glyphOf = (name) => glyphs.get(standIns[name] ?? name);
  const isHelper = (name) => helpers.some(({ classes }) => classes.includes(name));

  const icons = names.filter(glyphOf);
  const others = names.filter((name) => !glyphOf(name) && !styleClasses.includes(name));
  const helperRules = helpers.filter(({ classes }) => classes.some((name) => others.includes(name)));
  const helperCss = helperRules.map(({ css }) => css).join('\n');
  const charactersOf = (list) => [...new Set(list.filter(glyphOf).map(glyphOf))];
  const home = charactersOf(homeNames);
  const rest = charactersOf(icons).filter((character) => !home.includes(character));

  return {
    css: [
      licence,
      ...['solid', 'regular', 'brands'].map((style) => fontFaces(style, home)),
      baseRules,
      helperCss,
      ...keyframes.filter(({ name }) => helperCss.includes(`animation-name: ${name};`)).map(({ css }) => css),
      ...icons.map((name) => `.fa-${name} { --fa: '\\${hexOf(glyphOf(name))}'; }`),
    ].join('\n'),
    characters: { home: home.join(''), rest: rest.join('') },
    unknown: others.filter((name) => !isHelper(name)),
  };
}

const hexOf = (character) => character.codePointAt(0).toString(16);

/** The later face wins for its range. It also claims the space, since browsers load that face for the line's metrics. */
function fontFaces(style, homeCharacters) {
  const face = (part, range) =>
    `@font-face { font-family: 'Icons ${style}'; font-display: block; unicode-range: ${range}; ` +
    `src: url('${style}-${part}.woff2') format('woff2'); }`;
  const homeRange = [' ', ...homeCharacters].map((character) => `U+${hexOf(character)}`).join(', ');
  return `${face('rest', 'U+21-FFFF')}\n${face('home', homeRange)}`;
}

/** Sorts the package's rules into icons, helper classes (`fa-spin`, `fa-fw`) and animations. */
function readPackage() {
  const [main, brands] = ['fontawesome', 'brands'].map((name) =>
    readFileSync(`${iconPackage}/css/${name}.css`, 'utf8'),
  );
  const found = { glyphs: new Map(), helpers: [], keyframes: [], licence: /\/\*![^]*?\*\//.exec(main)[0] };

  // The package's sheets close every top-level rule at the start of a line.
  for (const [css] of `${main}\n${brands}`.replace(/\/\*[^]*?\*\//g, '').matchAll(/^[.@:][^]*?^\}/gm)) {
    const classes = [...css.matchAll(/\.fa-([a-z0-9-]+)/g)].map(([, name]) => name);
    const glyph = /--fa: "(.+)";/.exec(css)?.[1];
    const animation = /^@keyframes (\S+)/.exec(css)?.[1];
    if (glyph) for (const name of classes) found.glyphs.set(name, unescapeCss(glyph));
    else if (animation) found.keyframes.push({ name: animation, css });
    else found.helpers.push({ classes, css });
  }
  return found;
}

const unescapeCss = (text) =>
  text.replace(/\\(?:([0-9a-f]+) ?|(.))/i, (_, hex, plain) => plain ?? String.fromCodePoint(parseInt(hex, 16)));
