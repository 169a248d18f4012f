/*
 * Checks the exact text that `misfitOf` returns for a table of bodies, so the wording and order of
 * faults count too.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { either, flag, misfitOf, nullable, number, text } from './shapes.ts';
import type { Shape } from './shapes.ts';

test('names what keeps a body from the closest form', () => {
  // For an empty body both forms give one fault, and the stable sort keeps the first, so `edited`
  // must precede `hidden`.
  const forms: Record<string, Shape> = {
    edited: {
      name: text,
      'place?': nullable(text),
      kind: either('club', 'team'),
      prices: [{ id: text, value: number }],
    },
    hidden: { active: flag },
  };
  const whole = { name: 'Cantera', kind: 'club', prices: [{ id: '1', value: 5 }] };
  // With only a name, each form has two faults, but `hidden` does not know `name`, so `edited` is
  // closer.
  const cases: [body: unknown, misfit: string | undefined][] = [
    [whole, undefined],
    [{ ...whole, place: null, prices: [] }, undefined],
    [{ active: false }, undefined],
    [{ name: 'Cantera' }, 'edited: body.kind is missing, body.prices is missing'],
    [{ ...whole, active: true }, 'edited: body.active is unknown'],
    [{ ...whole, place: 3, kind: 'user' }, 'edited: body.place is of the wrong type, body.kind is of the wrong type'],
    [{ ...whole, prices: [{ id: '1' }, { id: '2' }] }, 'edited: body.prices[].value is missing'],
    [{ ...whole, prices: { id: '1' } }, 'edited: body.prices is of the wrong type'],
    [{}, 'edited: body is empty'],
  ];
  for (const [body, misfit] of cases) assert.equal(misfitOf(forms, body), misfit, JSON.stringify(body));
});
