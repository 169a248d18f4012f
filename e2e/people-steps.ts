import type { Page } from '@playwright/test';
import { button } from './controls.ts';
import { expect } from './fixtures.ts';
import { press } from './members.ts';

export const settings = (username: string, page = '') => `/es/user/${username}/settings${page && `/${page}`}`;
export const saved = 'Se han guardado los cambios.';

/** Opens a URL inside the running application, as the browser's back and forward buttons do. */
export const goInside = (page: Page, url: string) =>
  page.evaluate((address) => {
    history.pushState(null, '', address);
    dispatchEvent(new PopStateEvent('popstate'));
  }, url);

/** Saves the form and waits for the write that ends it. */
export async function save(page: Page, lastWrite: RegExp): Promise<void> {
  const response = page.waitForResponse(
    (one) => one.request().method() !== 'GET' && one.request().method() !== 'OPTIONS' && lastWrite.test(one.url()),
  );
  await button(page, 'Guardar cambios').click();
  expect((await response).ok()).toBe(true);
  await expect(page.getByText(saved)).toBeVisible();
}

export const pdfOf = (bytes: number) => ({
  name: 'papel.pdf',
  mimeType: 'application/pdf',
  buffer: Buffer.from('%PDF-1.4'.padEnd(bytes)),
});

export async function pickFile(page: Page, file: ReturnType<typeof pdfOf> | string): Promise<void> {
  await page.locator('#upload-input-dialog').setInputFiles(file);
  await press(page, 'Aceptar');
  await expect(page.getByRole('dialog')).toBeHidden();
}

/** Presses the main button of the dialog on top. */
export async function confirm(page: Page, question: string | RegExp): Promise<void> {
  const dialog = page.getByRole('dialog').or(page.getByRole('alertdialog')).filter({ hasText: question });
  await dialog.getByRole('button', { name: /^(Aceptar|Eliminar)$/ }).click();
  await expect(dialog).toBeHidden();
}
