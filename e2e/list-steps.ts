import type { Locator, Page } from '@playwright/test';
import { expect } from './fixtures.ts';

export const rowOf = (page: Page, text: string | RegExp) => page.getByRole('row').filter({ hasText: text });

export async function choose(page: Page, row: Locator, entry: string | RegExp): Promise<void> {
  await row.getByRole('button', { name: 'Acciones' }).click();
  await page.getByRole('menuitem', { name: entry }).click();
}

export async function runOnSelected(page: Page, rows: Locator[], action: string): Promise<void> {
  for (const row of rows) await row.getByRole('checkbox').check();
  await page.getByRole('columnheader').getByRole('button', { name: 'Acciones' }).click();
  await page.getByRole('menuitem', { name: action, exact: true }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Aceptar' }).click();
  await expect(page.getByRole('dialog')).toBeHidden();
}
