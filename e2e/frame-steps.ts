import type { Page } from '@playwright/test';
import { field } from './controls.ts';
import { demoPassword, expect } from './fixtures.ts';

/** Steps through the frame that all areas share: signing in, the admin menu and a record's views. */

export async function signInByPage(page: Page, username: string, password = demoPassword): Promise<void> {
  await page.goto('/es/auth/login');
  await field(page, 'Nombre de usuario').fill(username);
  await field(page, 'Contraseña').fill(password);
  await page.keyboard.press('Enter');
}

/** Follows an entry of the admin menu, or one inside a section. The page is not reloaded, so outdated caches show. */
export async function goToAdmin(page: Page, entry: string, inner?: string): Promise<void> {
  const menu = page.getByRole('navigation', { name: 'Administración' });
  if (inner) {
    const section = menu.getByRole('button', { name: entry });
    if ((await section.getAttribute('aria-expanded')) !== 'true') await section.click();
  }
  const link = menu.getByRole('link', { name: inner ?? entry, exact: true });
  await link.click();
  await expect(link).toHaveAttribute('aria-current', 'page');
}

export const openRecordView = (page: Page, name: string) =>
  page.locator('app-record-tab-bar').getByRole('link', { name }).click();
