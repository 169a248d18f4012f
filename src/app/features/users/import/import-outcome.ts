/*
 * Turns the server's answer to a user import into one of four outcomes, and an outcome into the
 * data of the dialog that reports it. `outcomeOf` builds three of the shapes; the one with
 * `accepted: false` comes from the import dialog, when the request itself fails. `reportOf` tells
 * the shapes apart by the keys they have, and only then by `error`.
 */
import type { UserImportResult } from '@communications/api-users.service';
import type { Id, UserRecord } from '@core/records';
import type { InfoDialogData } from '@shared/dialogs/info-dialog/info-dialog.component';

export interface UserImportData {
  /** The role that every created user receives, or "". */
  rol: string;
  /** The team that they join in that role, or "-1". */
  teamId: Id;
}

type Imported = { importedUsers: UserRecord[]; numUsers: number };

export type ImportOutcome =
  | ({ error: false } & Imported)
  | ({ error: true; failedUsers: NonNullable<UserImportResult['failed']>; numUsersFailed: number } & Imported)
  | { error: true; firstRowError: unknown }
  | { accepted: false; errorFormat: unknown };

export function outcomeOf({ usersCorrect, failed, errorFormat }: UserImportResult): ImportOutcome {
  // Only null and undefined mean that there is no format error. Any other value ends here, before
  // the users are counted.
  if (errorFormat !== undefined && errorFormat !== null) return { error: true, firstRowError: errorFormat };
  const importedUsers = usersCorrect ?? [];
  const imported = { importedUsers, numUsers: importedUsers.length };
  return failed
    ? { error: true, ...imported, failedUsers: failed, numUsersFailed: failed.length }
    : { error: false, ...imported };
}

export function reportOf(outcome: ImportOutcome): InfoDialogData {
  if ('errorFormat' in outcome) return { type: 'error-format-import', errorFormat: outcome.errorFormat };
  if ('firstRowError' in outcome) return { type: 'error-format-import', errorFormat: outcome.firstRowError };
  const { numUsers } = outcome;
  if (!outcome.error) return { type: 'sucess-import-users', numUsers };
  return {
    type: 'partial-import-users',
    numUsers,
    usersFailed: outcome.failedUsers,
    numFailed: outcome.numUsersFailed,
  };
}
