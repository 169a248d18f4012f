import type { Locator, Page } from '@playwright/test';
import { expect } from './fixtures.ts';

/** Finds the controls of any screen by their role and name. */

type Scope = Page | Locator;

export const button = (scope: Scope, name: string | RegExp) => scope.getByRole('button', { name, exact: true });
export const field = (scope: Scope, name: string) => scope.getByRole('textbox', { name, exact: true });
export const select = (scope: Scope, name: string) => scope.getByRole('combobox', { name: new RegExp(`^${name}`) });
export const group = (scope: Scope, name: string) => scope.getByRole('group', { name: new RegExp(`^${name}`) });

/** The search of the list that is open. It stands in a disabled option, so it is filled by force. */
export const searchBox = (page: Page) => page.locator('ngx-mat-select-search').getByRole('textbox');

/**
 * Opens a list by keyboard, because an empty select is covered by its label. A list whose options have not arrived yet stays
 * closed, so it is pressed again, as people do. Unlike Enter, these keys choose nothing in a list that opens late.
 */
export async function openList(list: Locator): Promise<void> {
  const options = list.page().getByRole('listbox');
  await expect(list).toBeEnabled();
  await expect(async () => {
    if (await options.isHidden()) await list.press('Alt+ArrowDown');
    await expect(options).toBeVisible({ timeout: 1000 });
  }).toPass();
}

/** Chooses an option. A long list shows only its first ones, so a text is searched for. */
export async function choose(list: Locator, option: string | RegExp): Promise<void> {
  const page = list.page();
  await openList(list);
  const isMultiple = (await page.getByRole('listbox').getAttribute('aria-multiselectable')) === 'true';
  if (typeof option === 'string' && (await searchBox(page).count())) {
    await searchBox(page).fill(option, { force: true });
  }
  await page.getByRole('option', { name: option, exact: true }).click();
  if (isMultiple) await page.keyboard.press('Escape');
  await expect(page.getByRole('listbox')).toHaveCount(0);
}

/** Flips a switch. Its state shows only after the next render, which `check()` does not wait for. */
export async function turn(toggle: Locator, state: 'on' | 'off'): Promise<void> {
  await expect(toggle).toBeChecked({ checked: state === 'off' });
  await toggle.click();
  await expect(toggle).toBeChecked({ checked: state === 'on' });
}
