import type { TranslateService } from '@ngx-translate/core';

/** A question names so many people and counts the others. */
const namedPeople = 10;

export function listNames(translate: TranslateService, names: readonly string[]): string {
  const all = [...new Set(names)].filter(Boolean);
  const others = all.splice(namedPeople).length;
  if (others) all.push(translate.instant('global.state.and_more', { count: others }));
  return all.join(', ');
}
