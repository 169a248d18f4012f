/*
 * Checks `questionOf` against the real Spanish catalogue, so that a renamed key or placeholder
 * fails here. `shown` takes the key and values, looks the text up with `textOf` and fills the
 * holes, and the tests compare the resulting sentence.
 */
import catalogue from '../../../../assets/i18n/es-ES.json';
import { questionOf } from './confirm-questions';
import type { ConfirmDialogData } from './confirm-questions';
import { otherKeys, ownKeyTypes } from './confirm-types';
import type { ConfirmType } from './confirm-types';

/**
 * Descends one level for each part of the key. A path that leads nowhere gives undefined instead
 * of throwing.
 */
function textOf(key: string): string {
  return key
    .split('.')
    .reduce<unknown>((texts, part) => (texts as Record<string, unknown>)?.[part], catalogue) as string;
}

/** What the dialog shows in Spanish. */
function shown(data: ConfirmDialogData): string {
  const { key, values } = questionOf(data);
  // A placeholder that `values` does not know keeps its braces, so a mismatch of names stays
  // visible in the text.
  return (
    key &&
    textOf(key)
      .replace(/{{(\w+)}}/g, (hole, name) => values[name] ?? hole)
      .trim()
  );
}

describe('the questions of the confirm dialog', () => {
  const word = { validationValue: 'ELIMINAR' };
  const amount = { showData: { value: '12,00 €', userName: 'Ana' } };
  const link = { params: { phantomName: 'CB Azul', teamClubName: 'Sub-12' } };

  // The row with `not: 0` makes sure that a zero is printed and not taken for a missing figure.
  // The two "phantom-teams" rows differ only in `vinculate`, which picks the key.
  it.each<[ConfirmDialogData, mentioned: string[]]>([
    [{ type: 'delete-team', name: 'Sub-12', ...word }, ['Sub-12', 'ELIMINAR']],
    [{ type: 'delete-competition', ...word }, ['ELIMINAR']],
    [{ type: 'delete-user-danger', validationValue: 'Ana' }, ['Ana']],
    [{ type: 'delete-user-from-category', user: 'Ana', category: 'Socios' }, ['Ana', 'Socios']],
    [{ type: 'confirm-delete-permissions', typeData: 'Ana' }, ['Ana']],
    [{ type: 'add-rol', typeData: 'Ana' }, ['Ana']],
    [{ type: 'delete-coach', typeData: 'Ana' }, ['Ana']],
    [{ type: 'delete-superviser', typeData: 'Ana' }, ['Ana']],
    [{ type: 'confirm-delete-accounting', typeData: 'esta categoría' }, ['esta categoría']],
    [{ type: 'stripe-purchase', ...amount }, ['12,00 €', 'Ana']],
    [{ type: 'verify-users', numUsers: 12 }, ['12']],
    [{ type: 'confirm-notification-send', numUsers: { not: 0, email: 31 } }, ['notificación: 0', 'correo: 31']],
    [{ type: 'delete-menu-item' }, ['menú. ¿Seguro que quieres eliminar este enlace?']],
    [{ type: 'phantom-teams', vinculate: true, ...link }, ['vincular el equipo CB Azul a Sub-12?']],
    [{ type: 'phantom-teams', ...link }, ['importar el equipo CB Azul bajo el nombre de Sub-12?']],
    [{ type: 'merge-teams' }, ['¿Estás seguro de que quieres fusionar estos equipos?']],
  ])('%o mentions %o', (data, mentioned) => {
    for (const part of mentioned) expect(shown(data)).toContain(part);
  });

  it('has a text for every type', () => {
    const types = [...ownKeyTypes, ...Object.keys(otherKeys)] as ConfirmType[];
    // Comparing the filtered list with an empty one makes a failure name the types that lack a
    // text.
    expect(types.filter((type) => !textOf(questionOf({ type }).key))).toEqual([]);
  });

  it('leaves no hole where the opener named nobody', () => {
    // The expected text ends before the first placeholder; `shown` trims the blank that an empty
    // value leaves behind.
    expect(shown({ type: 'delete-player' })).toBe(textOf('module.shared.dialog.confirm.delete-player').split(' {{')[0]);
    expect(shown({ type: 'delete-sponsor' })).toBe(shown({ type: 'remove-sponsors' }));
  });
});
