import type { Page } from '@playwright/test';
import { choose as chooseIn } from './controls.ts';
import { apiUrl } from './fixtures.ts';

/** This image is three pixels wide, which tells it apart from all others. */
export const tinyPng = {
  name: 'logo.png',
  mimeType: 'image/png',
  buffer: Buffer.from(
    'iVBORw0KGgoAAAANSUhEUgAAAAMAAAACCAIAAAASFvFNAAAAEElEQVR4nGMQStgAQQxwFgBAWAbNL7KXewAAAABJRU5ErkJggg==',
    'base64',
  ),
};

export const saveButton = (page: Page) => page.getByRole('button', { name: 'Guardar cambios' });

/** Presses the save button and returns the body that it sends to the path. */
export async function save(page: Page, path: string): Promise<Record<string, unknown>> {
  const answered = page.waitForResponse(
    (response) => response.url() === apiUrl + path && !['GET', 'OPTIONS'].includes(response.request().method()),
  );
  await saveButton(page).click();
  return (await answered).request().postDataJSON();
}

export async function choose(page: Page, select: string, option: string | RegExp): Promise<void> {
  await chooseIn(page.getByRole('combobox', { name: select }), option);
}

export async function closeInfo(page: Page, text: string): Promise<void> {
  const dialog = page.getByRole('dialog').filter({ hasText: text });
  await dialog.getByRole('button', { name: 'Aceptar' }).click();
  await dialog.waitFor({ state: 'hidden' });
}
