import type { ModulesAnswer } from '@core/records';
import { moduleRowsOf, modulesBody, modulesByName } from './general-settings';

describe('the general configuration', () => {
  const answer = {
    clubModules: { publications: 'active', injuries: 'active' },
    publicationsConfig: { prev: true, post: false },
  } as ModulesAnswer;

  it('keeps the modules of the platform from club administrators', () => {
    const names = moduleRowsOf(answer, false).map(({ column }) => column);
    expect(names).toEqual(['accounting', 'calendar', 'competition', 'injuries', 'inscriptions']);
  });

  it('sends each module with its state and settings', () => {
    const modules = modulesBody(modulesByName(moduleRowsOf(answer, true)));
    expect(modules).toContainEqual({ column: 'publications', status: 'true', config: { prev: true, post: false } });
    expect(modules).toContainEqual({ column: 'accounting', status: 'false' });
  });
});
