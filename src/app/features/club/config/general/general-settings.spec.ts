import type { ModulesAnswer } from '@core/records';
import { changedFields } from '@shared/forms/changes';
import { moduleRowsOf, modulesBody, settingsBody, settingsOf } from './general-settings';
import type { GeneralSettings } from './general-settings';

describe('the changes of the general configuration', () => {
  const chosen = { ...settingsOf({}), season: '2' };

  it.each<[string, Partial<GeneralSettings>, object]>([
    ['nothing', {}, {}],
    ['a switch', { registrationPermission: true }, { registrationPermission: true }],
    ['the automatic season', { season: 'none' }, { season: { seasonId: null, seasonType: 'SAP' } }],
    ['a type with its season', { seasonType: 'NAT' }, { season: { seasonId: '2', seasonType: 'NAT' } }],
  ])('send %s', (_name, edit, body) => {
    expect(changedFields(settingsBody(chosen, true), settingsBody({ ...chosen, ...edit }, true))).toEqual(body);
  });

  it('leave the type of season to super administrators', () => {
    expect(settingsBody(chosen, false).season).toEqual({ seasonId: '2' });
  });

  const answer = {
    clubModules: { publications: 'active', injuries: 'active' },
    publicationsConfig: { prev: true, post: false },
  } as ModulesAnswer;

  it('keep the modules of the platform from club administrators', () => {
    const names = moduleRowsOf(answer, false).map(({ column }) => column);
    expect(names).toEqual(['accounting', 'calendar', 'competition', 'injuries', 'inscriptions']);
  });

  it('send the modules whose state or settings differ', () => {
    const stored = moduleRowsOf(answer, true);
    const edited = structuredClone(stored);
    edited[1].config!['post'] = true;
    edited[5].status = 'blocked';
    expect(changedFields(modulesBody(stored), modulesBody(edited))).toEqual({
      publications: { column: 'publications', status: 'true', config: { prev: true, post: true } },
      injuries: { column: 'injuries', status: 'false' },
    });
  });
});
