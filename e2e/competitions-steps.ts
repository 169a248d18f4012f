import type { Locator, Page } from '@playwright/test';
import { button, choose as chooseIn } from './controls.ts';
import { expect } from './fixtures.ts';

export const area = '/es/admin/competitions';
/** Club 1's private organizer, with a league that has games and a tournament that has none. */
export const ownOrganizer = `${area}/43`;
export const schoolLeague = `${ownOrganizer}/205`;
export const springTournament = `${ownOrganizer}/223`;

export const box = (page: Page, name: string | RegExp) => page.getByRole('region', { name, exact: true });
export const dialog = (page: Page) => page.getByRole('dialog');
export const rows = (within: Page | Locator) => within.locator('.content-row');

export async function choose(within: Locator, label: string, option: string | RegExp): Promise<void> {
  await chooseIn(within.getByRole('combobox', { name: label, exact: true }), option);
}

/** Runs an entry of the first menu inside an element. */
export async function runMenu(within: Locator, entry: string): Promise<void> {
  await within.locator('app-row-menu button').first().click();
  await within.page().getByRole('menuitem', { name: entry, exact: true }).click();
}

export async function confirmDeletion(page: Page, word = 'Eliminar'): Promise<void> {
  await dialog(page).getByRole('textbox').fill(word);
  await button(dialog(page), 'Aceptar').click();
}

export async function pickClub(page: Page, text: string, club: string): Promise<void> {
  await dialog(page).getByRole('searchbox').fill(text);
  await button(dialog(page), club).click();
}

/** Moves a box of games one week back, and waits until it names that week. */
export async function previousWeek(games: Locator): Promise<void> {
  const week = await games.locator('.week').innerText();
  await games.getByRole('button', { name: 'Semana anterior' }).click();
  await expect(games.locator('.week')).not.toHaveText(week, { useInnerText: true });
}
