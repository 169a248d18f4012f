/*
 * Reads the generated style sheets as text, so they must exist and the tests must start in the
 * project's root.
 */
import assert from 'node:assert/strict';
import { existsSync, globSync, readFileSync } from 'node:fs';
import { test } from 'node:test';

test('every font that a club may choose brings Greek and Cyrillic letters', () => {
  const sheets = globSync('src/assets/css/zaldek_theme_font_{main,general}_*.css');
  // 46 fonts with two sheets each.
  assert.equal(sheets.length, 92, 'run "npm run generate" first');
  for (const sheet of sheets) {
    const css = readFileSync(sheet, 'utf8');
    const [, families] = /--font-\w+:([^;]*)/.exec(css);
    for (const script of ['greek', 'cyrillic']) {
      // Matches only compacted CSS, without spaces. `[^}]*` keeps the family and file within one
      // face, and the captured path stops before `?v=`.
      const face = new RegExp(`font-family:('[^']*')[^}]*url\\((fonts/[\\w-]+-${script}-\\d[^?]*)`).exec(css);
      assert.ok(face && families.includes(face[1]) && existsSync(`src/assets/css/${face[2]}`), `${sheet}: ${script}`);
    }
  }
});

test('every font shows plain text in a plain weight', () => {
  for (const sheet of globSync('src/assets/css/zaldek_theme_font_{main,general}_*.css')) {
    assert.match(readFileSync(sheet, 'utf8'), /font-weight:[34]00/, sheet);
  }
});
