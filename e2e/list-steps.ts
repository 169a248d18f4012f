/*
 * Steps shared by tests of lists: they find a row by its text and run an action on one row or on
 * several selected ones.
 */
import type { Locator, Page } from '@playwright/test';
import { expect } from './fixtures.ts';

export const rowOf = (page: Page | Locator, text: string | RegExp) => page.getByRole('row').filter({ hasText: text });

export async function runRowAction(row: Locator, entry: string | RegExp): Promise<void> {
  await row.getByRole('button', { name: 'Acciones' }).click();
  // The menu is looked for in the whole page, as it need not lie inside the row.
  await row.page().getByRole('menuitem', { name: entry }).click();
}

export async function runOnSelected(page: Page, rows: Locator[], action: string, verb = 'Aceptar'): Promise<void> {
  for (const row of rows) await row.getByRole('checkbox').check();
  await page.getByRole('button', { name: '· Acciones' }).click();
  await page.getByRole('menuitem', { name: action, exact: true }).click();
  await page.getByRole('dialog').getByRole('button', { name: verb }).click();
  // Returns only once the dialog has closed, so that callers find the list free.
  await expect(page.getByRole('dialog')).toBeHidden();
}
