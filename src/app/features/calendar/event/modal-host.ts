import type { WritableSignal } from '@angular/core';
import type { CalendarEventRecord, Id } from '@core/records';
import type { Training } from '../shared/entries';

/** How much of a series a change reaches: this event, this and the following ones, or all. */
export type Scope = 'one' | 'multiple' | 'all';

export interface ScopeQuestion {
  message: string;
  type: 'edit' | 'delete';
}

export interface EditorData {
  /** The user chooses the team first. */
  noTeam: boolean;
  teamId: Id;
  type?: 'training';
  /** Absent for a new event. */
  event?: Training;
  editType?: Scope;
}

/** The season is that of the team, if the user has chosen one. */
export type ModalResult = { changed: true } | { status: 'created'; event: CalendarEventRecord; seasonId: Id | null };

export type ModalStep =
  [kind: 'view'] | [kind: 'select', data: ScopeQuestion] | [kind: 'edit' | 'delete', data: { type: Scope }];

/** What the inner screens of the event dialog may ask of it. */
export interface ModalHost {
  /**
   * What the opener gets, however the dialog is closed. Set it before a change is sent: the change may be carried out
   * without a response.
   */
  readonly result: WritableSignal<ModalResult | undefined>;
  open(...step: ModalStep): void;
  close(): void;
}
