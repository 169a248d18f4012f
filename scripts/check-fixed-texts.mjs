// Finds texts that stand fixed in the code, and so stay Spanish in every language, instead of in the catalogues.
// Prints the file, line and text of each and fails if there are any. Run from the project's root.
import { globSync, readFileSync } from 'node:fs';
import { parseTemplate } from '@angular/compiler';
import ts from 'typescript';

/** Names, formats and abbreviations that are the same in every language. */
const names = new Set(
  `Chrome Club Cookies Copyright Facebook Federatio HH IBAN mm OptimalWay postImportUrl Powered by Scraper Twitch
  Twitter Vimeo VS Whatsapp xlsx YouTube Zaldek`.split(/\s+/),
);
/** These files hold names that are stored or sent, or that the platform's interface fixes. */
const stored = [
  'src/globals/code-tables.ts',
  'src/app/communications/api-social-networks.service.ts',
  'src/app/core/records/users.ts',
  'src/app/core/services/banners.service.ts',
  'src/app/features/accounting/clients/client-form.component.ts',
  'src/app/features/accounting/payment-methods/method-list.ts',
  'src/app/features/calendar/event/team-calendars.service.ts',
  'src/app/features/calendar/shared/entries.ts',
  'src/app/features/publications/media/club-media.routes.ts',
  'src/app/features/publications/media/publication-category.component.ts',
  'src/app/features/publications/shared/media/category-media.component.ts',
  'src/app/features/registrations/admin/registration/answer-columns.ts',
  'src/app/features/registrations/schema/option-lists.ts',
  'src/app/features/users/settings/forms/user-forms.ts',
  'src/app/layout/navbar-tabs/tab-schemas.ts',
];
/** The attributes and inputs whose value people read or hear. */
const readAttribute =
  /^(alt|mensaje|title|placeholder|heading|hint|label|aria-label|data-label|.*(?<!float|show)(Text|Label|Title))$/;
const isKey = (text) => /^(global|module)\.[\w.-]+$/.test(text);

const textsOf = (tree) => Object.values(tree).flatMap((value) => (typeof value === 'string' ? value : textsOf(value)));
const wordsOf = (text) => text.match(/\p{L}{2,}/gu) ?? [];
const vocabularyOf = (code) =>
  new Set(
    wordsOf(
      textsOf(JSON.parse(readFileSync(`src/assets/i18n/${code}.json`, 'utf8')))
        .join(' ')
        .toLowerCase(),
    ),
  );
const english = vocabularyOf('en-GB');
/** Spanish words that are words of the code, too. */
const shared = ['center', 'cif', 'color', 'control', 'email', 'login', 'mail', 'rol'];
const spanish = new Set([...vocabularyOf('es-ES')].filter((word) => word.length > 2 && !english.has(word)));
shared.forEach((word) => spanish.delete(word));

/** Whether a text of the code, where most texts are identifiers, is written for people and Spanish. */
const isSpanish = (text) =>
  /^[\p{Lu}¿¡]|\p{L} \p{L}/u.test(text) &&
  !/[{};=<]|--|^[A-Z_]+$/.test(text) &&
  wordsOf(text.toLowerCase()).some((word) => spanish.has(word) || /[áéíóúñ]/.test(word));

let problems = 0;
function report(file, line, text) {
  problems++;
  console.error(`${file}:${line}: "${text.trim().replace(/\s+/g, ' ')}" belongs into the catalogues`);
}

function checkTemplate(file, html, firstLine) {
  const seen = new Set();
  let line = firstLine;
  const check = (text, isFixed = wordsOf(text).some((word) => !names.has(word))) => {
    if (isFixed && !isKey(text.trim())) report(file, line, text);
  };
  const visit = (node) => {
    if (!node || typeof node !== 'object' || seen.has(node)) return;
    seen.add(node);
    if (typeof node.sourceSpan?.start?.line === 'number') line = firstLine + node.sourceSpan.start.line;
    const kind = node.constructor.name.replace(/\$\d+$/, '');
    if (kind === 'Text') check(node.value);
    else if (kind === 'TextAttribute')
      check(node.value, readAttribute.test(node.name) ? undefined : isSpanish(node.value));
    else if (kind === 'LiteralPrimitive' && typeof node.value === 'string') check(node.value, isSpanish(node.value));
    else if (kind === 'BoundText') node.value.ast.strings?.forEach((part) => check(part));
    for (const [name, value] of Object.entries(node)) {
      if (!/span|i18n|source/i.test(name)) [value].flat().forEach(visit);
    }
  };
  parseTemplate(html, file, { preserveWhitespaces: false }).nodes.forEach(visit);
}

function checkScript(file) {
  const source = ts.createSourceFile(file, readFileSync(file, 'utf8'), ts.ScriptTarget.Latest, true);
  const visit = (node) => {
    if (ts.isImportDeclaration(node)) return;
    const line = source.getLineAndCharacterOfPosition(node.getStart(source)).line + 1;
    if (ts.isPropertyAssignment(node) && node.name.getText(source) === 'template') {
      if (ts.isStringLiteralLike(node.initializer)) checkTemplate(file, node.initializer.text, line);
      return;
    }
    if (typeof node.text === 'string' && !ts.isIdentifier(node) && isSpanish(node.text)) report(file, line, node.text);
    ts.forEachChild(node, visit);
  };
  ts.forEachChild(source, visit);
}

/** Texts in a language of their own. */
const exempt = ['src/app/core/services/date-locales/**', 'src/app/features/club/legal-pages/**'];
for (const file of globSync('src/{app,globals}/**/*.{ts,html}', { exclude: exempt })) {
  if (file.endsWith('.spec.ts') || stored.includes(file)) continue;
  if (file.endsWith('.html')) checkTemplate(file, readFileSync(file, 'utf8'), 1);
  else checkScript(file);
}
if (problems) process.exitCode = 1;
console.log(`Fixed texts: ${problems || 'none'}`);
