import type { Id } from '@core/records';

/** What a cell received from its table. The screen that hosts the table carries the action out. */
export interface UserRowEvent {
  value: unknown;
  rowData: { id: Id };
}

declare module '@core/services/user.service' {
  interface UserEvents {
    delete: UserRowEvent;
    lock: UserRowEvent;
    /** An activation mail has been sent to this user. */
    validate: UserRowEvent;
  }
}
