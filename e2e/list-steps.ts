import type { Locator, Page } from '@playwright/test';
import { expect } from './fixtures.ts';

export const rowOf = (page: Page, text: string | RegExp) => page.getByRole('row').filter({ hasText: text });

export async function choose(page: Page, row: Locator, entry: string | RegExp): Promise<void> {
  await row.getByRole('button', { name: 'Acciones' }).click();
  await page.getByRole('menuitem', { name: entry }).click();
}

export async function runOnSelected(page: Page, rows: Locator[], action: string, verb = 'Aceptar'): Promise<void> {
  for (const row of rows) await row.getByRole('checkbox').check();
  await page.getByRole('button', { name: '· Acciones' }).click();
  await page.getByRole('menuitem', { name: action, exact: true }).click();
  await page.getByRole('dialog').getByRole('button', { name: verb }).click();
  await expect(page.getByRole('dialog')).toBeHidden();
}

/** Chooses an option by keyboard, because an empty select is covered by its label. */
export async function select(scope: Page | Locator, name: string | RegExp, option: string): Promise<void> {
  const page = 'page' in scope ? scope.page() : scope;
  await scope.getByRole('combobox', { name }).press('Enter');
  await page.getByRole('option', { name: option, exact: true }).click();
  await expect(page.getByRole('listbox')).toBeHidden();
}
