/*
 * Each row of the table sets an organizer against a viewer, starting from a manager of club 1 and
 * overriding single flags, to pin down which combinations `canEdit` grants.
 */
import { canEdit } from './organizer-rights';

describe('canEdit', () => {
  const manager = { clubId: '1', isSuper: false, isManager: true };

  it.each([
    ['private', '1', manager, true],
    ['private', '2', manager, false],
    ['community', '1', manager, false],
    ['zaldek', '1', manager, false],
    ['private', '1', { ...manager, isManager: false }, false],
    ['zaldek', '2', { ...manager, isSuper: true }, true],
  ] as const)('a %s organizer of club %s, for %o: %s', (type, ownerClubId, viewer, expected) => {
    expect(canEdit({ type, ownerClubId }, viewer)).toBe(expected);
  });
});
