import type { Locator, Page } from '@playwright/test';
import { expect } from './fixtures.ts';

/** Finds the controls of any screen by their role and name. */

type Scope = Page | Locator;

export const button = (scope: Scope, name: string | RegExp) => scope.getByRole('button', { name, exact: true });
export const field = (scope: Scope, name: string) => scope.getByRole('textbox', { name, exact: true });
export const select = (scope: Scope, name: string) => scope.getByRole('combobox', { name: new RegExp(`^${name}`) });
export const group = (scope: Scope, name: string) => scope.getByRole('group', { name: new RegExp(`^${name}`) });

/** Chooses an option by keyboard, because an empty select is covered by its label. */
export async function choose(list: Locator, option: string | RegExp): Promise<void> {
  await expect(list).toBeEnabled();
  const isMultiple = (await list.getAttribute('class'))?.includes('mat-mdc-select-multiple');
  await list.press('Enter');
  await list.page().getByRole('option', { name: option, exact: true }).click();
  if (isMultiple) await list.page().keyboard.press('Escape');
  await expect(list.page().getByRole('listbox')).toHaveCount(0);
}

/** Flips a switch. Its state shows only after the next render, which `check()` does not wait for. */
export async function turn(toggle: Locator, state: 'on' | 'off'): Promise<void> {
  await expect(toggle).toBeChecked({ checked: state === 'off' });
  await toggle.click();
  await expect(toggle).toBeChecked({ checked: state === 'on' });
}
