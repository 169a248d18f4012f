/*
 * Steps for working with sign-up requests, both in the office's pages and straight through the
 * API. The page steps build on each other: goToPurchase needs a validation that startValidation
 * has opened. signUpStranger touches no page and makes two calls, the second of which completes
 * the requests created by the first.
 */
import type { Page } from '@playwright/test';
import { button } from './controls.ts';
import { expect } from './fixtures.ts';
import type { CallAs } from './fixtures.ts';
import { rowOf } from './list-steps.ts';

export const receivedPage = '/es/admin/registrations/requests';
export const tabs = (page: Page) => page.locator('app-table-tabs nav .choose');
export const rowWith = (page: Page, first: string, second: string) => rowOf(page, first).filter({ hasText: second });

/** Opens the validation of a request by its chip. */
export async function startValidation(page: Page, name: string): Promise<void> {
  await page.goto(receivedPage);
  // Several requests may match the name; the topmost one is taken.
  await button(rowOf(page, name).first(), /^Validar/).click();
}

/** Confirms the answers. What the family has chosen to buy is handed on as it is. */
export async function goToPurchase(page: Page): Promise<void> {
  await button(page, 'Validar inscripción').click();
  // The next step has a button of the same name, so a caller who presses it must be sure that the
  // step has changed.
  await expect(page.getByRole('switch', { name: 'Agrupar movimientos' })).toBeVisible();
}

export async function openRegistration(page: Page, title: string): Promise<void> {
  await page.goto('/es/admin/registrations/list');
  await page.getByRole('textbox', { name: 'Inscripción' }).fill(title);
  // Waits until the filter has worked; the title must therefore leave exactly one row.
  await expect(page.locator('.content-row')).toHaveCount(1);
  await page.locator('.content-row').getByText(title).click();
}

/** Signs somebody without an account up for the league and, maybe, more registrations. */
export async function signUpStranger(
  callAs: CallAs,
  userData: object,
  priced: { method: string; data?: object; tutorData?: object[] },
  ...others: string[]
): Promise<void> {
  const creation = { userData, inscriptionIds: ['1131', ...others] };
  const created = await callAs<{ id: string }[]>(null, 'POST', '/clubs/1/inscriptions/request', creation);
  // A UserClub in priced.data replaces the default one whole, telephone included, as the spread is
  // not deep.
  const inscriptionData = {
    zaldekForm: { UserClub: { phone1: '600990341' }, ...priced.data },
    playerForm: {},
    auxForm: { Camiseta: { '1101__1__Talla': 2 } },
    tutorData: priced.tutorData ?? [],
    checkForms: [{ inscriptionCheckFormId: '1', checked: true }],
    conditionsAccepted: true,
    inscriptionRequestIds: created.map(({ id }) => id),
  };
  // However many registrations are added, only this one product is bought.
  const purchases = [{ productId: '71131', prices: [{ priceId: '7006', paymentMethod: [priced.method] }] }];
  const body = { inscriptionData, purchaseData: { purchases } };
  await callAs(null, 'PATCH', '/clubs/1/shop/inscriptions/requests', body);
}
