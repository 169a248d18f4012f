/*
 * Steps shared by browser tests of the accounting pages: ways to find rows, fields and dialogs,
 * actions on them, and data to send or compare. The finders return lazy locators, which look at
 * the page anew at each use, so they can be made before the element exists. Nothing is remembered
 * between calls. The steps that act on a dialog take the last one in the document, through
 * `dialogOf`.
 */
import { readFile } from 'node:fs/promises';
import type { Download, Locator, Page } from '@playwright/test';
import { choose, select } from './controls.ts';
import { expect } from './fixtures.ts';

export { select };

export const area = '/es/admin/accounting';
export const api = '/clubs/1/accounting';

/**
 * `:visible` leaves out rows that are in the document but not shown, so a count matches what
 * people see.
 */
export const rowsOf = (within: Page | Locator) => within.locator('.content-row:visible');
export const rowOf = (within: Page | Locator, text: string | RegExp) => rowsOf(within).filter({ hasText: text });
export const dialogOf = (page: Page) => page.getByRole('dialog').last();
export const field = (within: Page | Locator, label: string) => within.getByLabel(label, { exact: true });
export const press = (within: Page | Locator, name: string) =>
  within.getByRole('button', { name, exact: true }).click();

export const pick = (within: Locator, label: string, option: string | RegExp) => choose(select(within, label), option);

/** Presses a button of the dialog, waits until it has closed, and returns the body of the write that it sent. */
export async function submit(page: Page, verb = 'Guardar') {
  // The wait has to begin before the press, or a request sent during the click would be missed.
  // Requests with "tableModel" in their address are passed over, so that one of them is not taken
  // for the save.
  const sent = page.waitForRequest(
    (request) => /^(POST|PUT|PATCH)$/.test(request.method()) && !/tableModel/.test(request.url()),
  );
  await press(dialogOf(page), verb);
  await expect(page.getByRole('dialog')).toBeHidden();
  return (await sent).postDataJSON();
}

export async function menuOf(row: Locator): Promise<string[]> {
  await row.getByRole('button', { name: 'Acciones' }).click();
  const entries = row.page().getByRole('menuitem');
  await expect(entries.first()).toBeVisible();
  // This call does not wait by itself: without the check before it, a menu still opening could
  // give an empty list.
  const texts = await entries.allInnerTexts();
  await row.page().keyboard.press('Escape');
  // The next call looks for menu items in the whole page, so these must be gone first.
  await expect(entries).toHaveCount(0);
  return texts.map((text) => text.trim());
}

export async function bulkAction(page: Page, name: string): Promise<void> {
  await page.getByRole('button', { name: '· Acciones' }).click();
  // Waits until the last entry is entirely in view, so that the click does not meet a menu still
  // unfolding.
  await expect(page.getByRole('menuitem').last()).toBeInViewport({ ratio: 1 });
  await page.getByRole('menuitem', { name, exact: true }).click();
}

/** The body that creates a pending transfer in club 1. */
export const movement = (changes: object = {}) => ({
  ...{ concept: 'Cuota extra', value: 1000, date: '2024-03-05T00:00:00.000+00:00', savingId: '1', seasonId: '2' },
  ...{ sectionId: '101', paymentStatus: 'PENDING', paymentMethod: 'TRA', ...changes },
});

/**
 * COUNT includes the first day: `dailySeries(3)` stands for 1, 2 and 3 January 2024.
 */
export const dailySeries = (count: number) => `RRULE:FREQ=DAILY;COUNT=${count};DTSTART=20240101T000000Z\n`;

export async function startRemittance(
  page: Page,
  { name, start, end, payDay }: Record<'name' | 'start' | 'end' | 'payDay', string>,
): Promise<void> {
  await press(page, 'Añadir remesa');
  const dialog = dialogOf(page);
  await field(dialog, 'Nombre').fill(name);
  await field(dialog, 'Fecha de inicio').fill(start);
  await field(dialog, 'Fecha de fin').fill(end);
  await pick(dialog, 'Caja', 'Principal');
  await field(dialog, 'Fecha de cobro').fill(payDay);
  // Unlike `submit`, this does not wait for the dialog to close, so callers must wait for what
  // they expect next.
  await press(dialog, 'Guardar');
}

/** Returns the debits in a downloaded remittance. */
export async function debitsIn(page: Page, download: Download) {
  // The text is parsed inside the page because Node has no `DOMParser`. A debit without an account
  // or amount gives undefined there instead of failing.
  return page.evaluate(
    (xml) =>
      [...new DOMParser().parseFromString(xml, 'text/xml').querySelectorAll('DrctDbtTxInf')].map((debit) => ({
        iban: debit.querySelector('DbtrAcct IBAN')?.textContent,
        amount: debit.querySelector('InstdAmt')?.textContent,
      })),
    await readFile(await download.path(), 'utf8'),
  );
}
