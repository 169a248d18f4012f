import { linkedSignal } from '@angular/core';
import type { Id } from '@core/records';

type Teams = readonly { teamId: Id }[];

/** The state of a tree of tick boxes over teams. It starts again whenever `initial` changes. */
export function tickedTeams(initial: () => Teams) {
  const ids = linkedSignal<ReadonlySet<Id>>(() => new Set(initial().map(({ teamId }) => teamId)));
  const has = ({ teamId }: Teams[number]) => ids().has(teamId);
  return {
    ids: ids.asReadonly(),
    some: (teams: Teams) => teams.some(has),
    all: (teams: Teams) => teams.every(has),
    isMixed: (teams: Teams) => teams.some(has) && !teams.every(has),
    set(teams: Teams, isOn: boolean): void {
      const next = new Set(ids());
      for (const { teamId } of teams) next[isOn ? 'add' : 'delete'](teamId);
      ids.set(next);
    },
  };
}
