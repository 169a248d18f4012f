import type { ModulesAnswer } from '@core/records';
import { configChanges, moduleChanges, moduleRowsOf, settingsOf } from './general-settings';
import type { GeneralSettings } from './general-settings';

describe('the changes of the general configuration', () => {
  const automatic = settingsOf({});
  const chosen = { ...automatic, season: '2' };

  it.each<[string, GeneralSettings, Partial<GeneralSettings>, object]>([
    ['nothing', chosen, {}, {}],
    ['a switch', chosen, { registrationPermission: true }, { registrationPermission: true }],
    ['the automatic season', chosen, { season: 'none' }, { seasonId: null }],
    ['a season', automatic, { season: '3' }, { seasonId: '3' }],
    ['a type with its season', automatic, { seasonType: 'NAT' }, { seasonType: 'NAT', seasonId: null }],
    ['a first currency', automatic, { currency: '978' }, { currency: '978' }],
  ])('send %s', (_name, stored, edit, body) => {
    expect(configChanges(stored, { ...stored, ...edit })).toEqual(body);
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
    expect(moduleChanges(stored, edited)).toEqual([
      { column: 'publications', status: 'true', config: { prev: true, post: true } },
      { column: 'injuries', status: 'false' },
    ]);
  });
});
