import type { Type } from '@angular/core';

/** A record that opens in a tab above the list that it belongs to. */
export interface TableTab {
  title: string;
  /** Which holder keeps the tab's record. */
  type: 'user' | 'team' | 'registration' | 'request';
  data: unknown;
  /** Relative to the list. */
  url: string;
  /** Where the tab was left. */
  lastUrl: string;
  renderComponent?: Type<unknown>;
  fixed: boolean;
}

declare module '@core/services/app.service' {
  interface AppEvents {
    /** Heard by the list's tabs, once their page is open. */
    addNewTab: TableTab;
  }
}
