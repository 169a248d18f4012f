import type { Id } from '@core/records';
import type { LeftOut } from '@shared/zaldek-table/selection-actions';
import type { Known } from '@shared/people/who';

export interface RoleAssignData {
  users: readonly (Known & { id: Id })[];
  /** Puts the users on one team as players, without offering other roles. */
  onlyPlayer?: boolean;
  /** The season whose teams are offered first. Without it the dialog opens on the season to show. */
  seasonId?: Id;
  /** The selected rows that get no role. */
  leftOut?: LeftOut;
  /** What follows for those who have joined the team. The dialog waits for it and shows its progress. */
  afterJoining?: (users: readonly Id[], teamId: Id) => Promise<void>;
}
