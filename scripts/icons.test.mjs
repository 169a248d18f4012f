/*
 * Checks the search for icon names on short snippets, and the sheet built from them against the
 * installed icon package, whose CSS is read from the project's root.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { standIns } from './icon-names.mjs';
import { iconSheet, namesIn } from './icon-sheet.mjs';

test('finds the names that are spelled out, and no halves of names', () => {
  for (const [source, names] of [
    ['<i class="fas fa-user fa-fw"></i>', ['user', 'fw']],
    ['<i [class.fa-eye-slash]="hidden()"></i>', ['eye-slash']],
    ["{ icon: 'shield-alt' }, { icon: 'fa-bell' }", ['bell', 'shield-alt']],
    ['`fa-arrow-${side}` fa-{{ icon }} --fa-width sofa-bed', []],
  ]) {
    // Order matters: classes come before menu entries, hence `bell` before `shield-alt`.
    assert.deepEqual(namesIn(source), names);
  }
});

test('keeps the icons and helpers that are named, and nothing else', () => {
  const { css, characters, unknown } = iconSheet(
    ['user', 'plus', 'whatsapp', 'paid', 'spin', 'solid', 'usr'],
    {
      paid: 'user',
    },
    ['paid'],
  );
  // `paid` is drawn as `user`, so both share one character. Being in the home set, it is left out
  // of the rest.
  assert.deepEqual(characters, { home: '\uf007', rest: '+\uf232' });
  // `spin` is a helper and `solid` a style class, so neither counts as unknown.
  assert.deepEqual(unknown, ['usr']);
  assert.match(css, /\.fa-paid \{ --fa: '\\f007'/);
  assert.match(css, /@keyframes fa-spin /);
  assert.doesNotMatch(css, /fa-bell|@keyframes fa-beat/);
});

test('every stand-in is a free icon', () => {
  assert.deepEqual(iconSheet(Object.keys(standIns), standIns).unknown, []);
});
