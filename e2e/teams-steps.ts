/*
 * Shared steps for the tests of teams and rosters, which find rows, menus and fields by their
 * visible text. runRowAction and selectUser build on rowOf, so a text has to match a single
 * visible row.
 */
import { readFileSync } from 'node:fs';
import type { Locator, Page } from '@playwright/test';
import { choose as chooseIn } from './controls.ts';

/**
 * Read once on import, from a path relative to the working directory.
 */
export const jpeg = { name: 'team.jpg', mimeType: 'image/jpeg', buffer: readFileSync('src/assets/img/default.jpg') };

export const rowOf = (page: Page, text: string | RegExp): Locator =>
  page.locator('.content-row:visible').filter({ hasText: text });

export async function choose(page: Page, field: string, option: string | RegExp): Promise<void> {
  await chooseIn(page.getByRole('combobox', { name: field }), option);
}

export async function runRowAction(page: Page, row: string | RegExp, action: string): Promise<void> {
  await rowOf(page, row).getByRole('button', { name: 'Acciones' }).click();
  // Searched on the whole page, as the open menu is not looked for inside the row.
  await page.getByRole('menuitem', { name: action }).click();
}

export async function manageRoster(page: Page, entry: string): Promise<void> {
  await page.getByRole('button', { name: 'Gestionar plantilla' }).click();
  await page.getByRole('menuitem', { name: entry }).click();
}

export async function selectUser(page: Page, name: string): Promise<void> {
  await page.locator('app-team-members-add-user-shared thead').getByRole('textbox').first().fill(name);
  await rowOf(page, name).getByRole('button', { name: 'Seleccionar' }).click();
}
