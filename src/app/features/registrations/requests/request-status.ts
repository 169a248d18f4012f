import type { Status } from '@shared/zaldek-table/cells/status-chip.component';
import type { FilterOption } from '@shared/zaldek-table/table-settings';
import type { InscriptionRequestRow } from './request-row';

export const RequestStatus = { incomplete: 1, pending: 2, rejected: 3, awaitsTeam: 4, accepted: 5 } as const;

const looks: Record<number, Omit<Status, 'text'> | undefined> = {
  1: { tone: 'danger', icon: 'fas fa-xmark' },
  2: { tone: 'warning', icon: 'fas fa-hourglass-half' },
  3: { tone: 'danger', icon: 'fas fa-xmark' },
  4: { tone: 'info', icon: 'fas fa-user-plus' },
  5: { tone: 'success', icon: 'fas fa-check' },
};

/** Despite their names, the "no_permission" texts are for those who may decide on requests: they name the next step. */
export function statusLabel(status: number, mayDecide: boolean): string {
  return mayDecide
    ? `global.inscription.inscription_state.no_permission.${status}`
    : `global.inscription.inscription_state.permission.${status}`;
}

type Decided = Pick<InscriptionRequestRow, 'status' | 'seasonId'>;

export const awaitsTeam = ({ status }: Pick<Decided, 'status'>): boolean => status === RequestStatus.awaitsTeam;

/** Only whom the club has accepted joins a team. Whoever waits for one does so in the season of the request. */
export function teamRefusal(row: Decided, selected: readonly Decided[]): string | null {
  if (!awaitsTeam(row)) return row.status === RequestStatus.accepted ? null : statusLabel(row.status, false);
  const isAlone = selected.every((other) => !awaitsTeam(other) || other.seasonId === row.seasonId);
  return isAlone ? null : 'module.registrations.several_seasons';
}

export function statusChip(status: number, mayDecide: boolean): Status {
  return { tone: 'neutral', ...looks[status], text: statusLabel(status, mayDecide) };
}

export function statusOptions(mayDecide: boolean): FilterOption[] {
  return [2, 3, 4, 5].map((status) => ({ nameValue: statusLabel(status, mayDecide), searchValue: status }));
}
