import type { Page } from '@playwright/test';
import { button } from './controls.ts';
import { expect } from './fixtures.ts';
import { rowOf } from './list-steps.ts';

export const receivedPage = '/es/admin/registrations/requests';
export const tabs = (page: Page) => page.locator('app-table-tabs nav .choose');
export const rowWith = (page: Page, first: string, second: string) => rowOf(page, first).filter({ hasText: second });

/** Opens the validation of a request by its chip. */
export async function startValidation(page: Page, name: string): Promise<void> {
  await page.goto(receivedPage);
  await button(rowOf(page, name).first(), /^Validar/).click();
}

/** Confirms the answers. What the family has chosen to buy is handed on as it is. */
export async function goToPurchase(page: Page): Promise<void> {
  await button(page, 'Validar inscripción').click();
  await expect(page.getByRole('switch', { name: 'Agrupar movimientos' })).toBeVisible();
}

export async function openRegistration(page: Page, title: string): Promise<void> {
  await page.goto('/es/admin/registrations/list');
  await page.getByRole('textbox', { name: 'Inscripción' }).fill(title);
  await expect(page.locator('.content-row')).toHaveCount(1);
  await page.locator('.content-row').getByText(title).click();
}
