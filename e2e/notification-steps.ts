import type { Page } from '@playwright/test';

/** Ticks a section, a team or a role among the recipients. */
export const tick = (page: Page, group: string, name: string | RegExp) =>
  page
    .getByRole('group', { name: new RegExp(`${group}$`) })
    .getByRole('checkbox', { name })
    .first()
    .check();
