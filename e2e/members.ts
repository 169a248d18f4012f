/*
 * Locators and steps for working lists, dialogs and menus in browser tests. The locators are lazy
 * and look the page up again at each use, so they can be made before a list has loaded. The steps
 * build on them and on `openList`, and press what a person would press, finding it by the Spanish
 * name on the screen.
 */
import type { Locator, Page } from '@playwright/test';
import { openList } from './controls.ts';
import { expect } from './fixtures.ts';

export const database = '/es/admin/users/database';

export const rowsOf = (within: Page | Locator) => within.locator('.content-row:visible');
/**
 * `hasText` takes a part of the text in either case and in any column, so a short name may match
 * several rows.
 */
export const rowOf = (within: Page | Locator, text: string) => rowsOf(within).filter({ hasText: text });
export const totalOf = (page: Page) => page.locator('#zaldek-table-total:visible');
/**
 * Takes the first run of digits: "12 de 40" would give 12. A total without digits makes it throw.
 */
export const countOf = async (page: Page) => Number(/\d+/.exec(await totalOf(page).innerText())![0]);
export const dialogOf = (page: Page) => page.getByRole('dialog').last();
export const press = (page: Page, name: string) => dialogOf(page).getByRole('button', { name, exact: true }).click();

/**
 * Fills a column's filter and waits until only that many rows are left. Typed with a pause between two keys, half of the text
 * may leave as many, and the list would load again under the next click.
 */
export async function filterBy(within: Page | Locator, column: string, text: string, count: number): Promise<void> {
  await within.getByRole('textbox', { name: column, exact: true }).fill(text);
  await expect(rowsOf(within)).toHaveCount(count);
}

export async function rowMenu(row: Locator, entry: string): Promise<void> {
  await row.getByRole('button', { name: 'Acciones' }).click();
  // Looks on the whole page, not in the row, because an open menu lies outside the row that opened
  // it.
  await row.page().getByRole('menuitem', { name: entry, exact: true }).click();
}

export async function bulkMenu(page: Page, entry: string): Promise<void> {
  await page.getByRole('button', { name: '· Acciones' }).click();
  await page.getByRole('menuitem', { name: entry, exact: true }).click();
}

export async function toolbarMenu(page: Page, entry: string): Promise<void> {
  await page.locator('#zaldek-table-buttons:visible [aria-haspopup=menu]').click();
  await page.getByRole('menuitem', { name: entry, exact: true }).click();
}

export async function choose(page: Page, field: string, ...options: (string | RegExp)[]): Promise<void> {
  await openList(page.getByRole('combobox', { name: field, exact: true }).last());
  const list = page.getByRole('listbox');
  // Must be read while the list is open, as a single choice closes it.
  const isMultiple = (await list.getAttribute('aria-multiselectable')) === 'true';
  for (const name of options) await list.getByRole('option', { name, exact: true }).click();
  // A list with several choices stays open after a click. After a single choice Escape would go to
  // what lies beneath, such as a dialog.
  if (isMultiple) await page.keyboard.press('Escape');
  await expect(list).toBeHidden();
}
