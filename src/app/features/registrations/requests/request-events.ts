import type { Id } from '@core/records';

declare module '@core/services/app.service' {
  interface AppEvents {
    /** A user's registrations page changes between its list and the detail of one request. */
    changeView: { type: 'info'; requestId: Id; inscriptionId: Id } | { type: 'list' };
  }
}
