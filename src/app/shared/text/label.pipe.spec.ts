/*
 * Checks how labelled joins its two texts; when one is missing, the other stands without a colon.
 */
import { labelled } from './label.pipe';

describe('labelled', () => {
  it.each([
    ['Eliminar', 'Leo', 'es-ES', 'Eliminar: Leo'],
    ['Supprimer', 'Leo', 'fr-FR', 'Supprimer\u00a0: Leo'],
    ['Eliminar', null, 'es-ES', 'Eliminar'],
    ['', 'Leo', 'fr-FR', 'Leo'],
  ])('joins "%s" and %s in %s', (label, value, language, expected) => {
    expect(labelled(label, value, language)).toBe(expected);
  });
});
