import { Injectable, signal } from '@angular/core';
import type { Signal } from '@angular/core';
import { surnamesOf } from '@core/people';
import type { Day, Id, TeamMemberRecord } from '@core/records';
import type { Submission } from '@shared/forms/submission';

/** What the dialog's foot needs of the linking table, whose code is loaded on demand. */
export interface PlayerLinking {
  readonly verb: Signal<string>;
  readonly isReady: Signal<boolean>;
  /** Something speaks against the link to the ticked player. */
  readonly isDoubtful: Signal<boolean>;
  readonly sending: Submission;
  onSubmit(): Promise<void>;
}

export interface LinkablePlayerRow {
  id: Id;
  /** The club entered this player without an e-mail address, and they have never signed in. */
  checkeable: boolean;
  firstName: string;
  lastName: string;
  birthdate: Day | null;
}

export function linkableRow(member: TeamMemberRecord): LinkablePlayerRow {
  const { id, firstName = '', birthdate, lastLogin, lockedStatus } = member;
  return { id, firstName, lastName: surnamesOf(member), birthdate, checkeable: !lastLogin && lockedStatus === 1 };
}

/** Holds the one ticked player, for the linking table and its check cells. */
@Injectable()
export class PlayerChoice {
  readonly playerLinked = signal<Id | null>(null);
}
