/*
 * Checks the way of the module states from the platform's answer to rows and back to the body that
 * is sent. Both cases share one answer with entries for three modules.
 */
import type { ModulesAnswer } from '@core/records';
import { moduleRowsOf, modulesBody, modulesByName } from './general-settings';

describe('the general configuration', () => {
  const answer = {
    clubModules: { publications: 'active', injuries: 'active', competition: 'blocked' },
    publicationsConfig: { prev: true, post: false },
  } as ModulesAnswer;
  // Calendar has no entry in the answer, so its active state can only come from this fallback.
  const rowsFor = (isSuperAdmin: boolean) => moduleRowsOf(answer, isSuperAdmin, (name) => name === 'calendar');

  it('keeps the modules of the platform from club administrators', () => {
    const names = rowsFor(false).map(({ column }) => column);
    expect(names).toEqual(['accounting', 'calendar', 'competition', 'injuries', 'inscriptions']);
  });

  it('sends a module without an entry only if it was switched, and each other with its state and settings', () => {
    const stored = modulesByName(rowsFor(true));
    const calendar = stored.calendar!;
    expect(calendar.status).toBe('active');
    const sent = (changes = {}) => modulesBody({ ...stored, ...changes }, answer, stored);
    const known = [
      { column: 'publications', status: 'true', config: { prev: true, post: false } },
      { column: 'competition', status: 'false' },
      { column: 'injuries', status: 'true' },
    ];
    // Blocked turns into 'false', and toEqual passes over a config that is undefined, as in the
    // last two.
    expect(sent()).toEqual(known);
    expect(sent({ calendar: { ...calendar, status: 'blocked' } })).toContainEqual({
      column: 'calendar',
      status: 'false',
    });
  });
});
