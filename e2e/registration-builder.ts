import type { Locator, Page } from '@playwright/test';
import { button, field, openList } from './controls.ts';
import { expect } from './fixtures.ts';

/** Steps that the tests of the registration builder share. */

export const listUrl = '/es/admin/registrations/list';

export const amountField = (scope: Page | Locator, name: string) => scope.getByRole('textbox', { name });
export const numberField = (scope: Page | Locator, name: string) => scope.getByRole('spinbutton', { name });
export const box = (scope: Page | Locator, name: string) => scope.getByRole('checkbox', { name, exact: true });
export const panel = (scope: Page | Locator, name: string) => scope.getByRole('group', { name, exact: true });
export const rowOf = (scope: Page | Locator, text: string) => scope.getByRole('row').filter({ hasText: text });
export const viewTabs = (page: Page) => page.locator('app-record-tab-bar').getByRole('link');

export async function unfold(scope: Page | Locator, name: string): Promise<Locator> {
  await button(scope, name).click();
  return panel(scope, name);
}

export async function select(page: Page, combobox: Locator, option: string): Promise<void> {
  await openList(combobox);
  await page.getByRole('option', { name: option, exact: true }).click();
  await expect(page.getByRole('listbox')).toBeHidden();
}

export const choose = (page: Page, scope: Page | Locator, label: string, option: string) =>
  select(page, scope.getByRole('combobox', { name: label }), option);

export async function confirmDialog(page: Page, verb: string): Promise<void> {
  await button(page.getByRole('dialog'), verb).click();
  await expect(page.getByRole('dialog')).toBeHidden();
}

export async function rowAction(page: Page, title: string, action: string): Promise<void> {
  await rowOf(page, title).getByRole('button', { name: 'Acciones' }).click();
  await page.getByRole('menuitem', { name: action }).click();
}

/** Opens a registration from the list, on one of its editing views. */
export async function openView(page: Page, title: string, view: string): Promise<void> {
  await page.locator('.role-name', { hasText: title }).click();
  await viewTabs(page).getByText(view, { exact: true }).click();
  // A tab remembers its view only once that is shown.
  await page.locator('app-registrations-edit, app-registrations-id-info, app-registrations-add-price').waitFor();
}

export async function drag(page: Page, name: string, over: string): Promise<void> {
  const handle = (text: string) => button(page, `Arrastra para ordenar: ${text}`);
  await handle(name).hover();
  const target = (await handle(over).boundingBox())!;
  await page.mouse.down();
  await page.mouse.move(target.x + target.width / 2, target.y + 4, { steps: 12 });
  await page.mouse.up();
  await expect(page.locator('.cdk-drag-preview')).toBeHidden();
}

/** Returns the bodies of the page's calls with this method from now on. The list grows as they are sent. */
// eslint-disable-next-line @typescript-eslint/no-explicit-any
export function sentBodies(page: Page, method: string, path: RegExp): any[] {
  const bodies: unknown[] = [];
  page.on('request', (request) => {
    if (request.method() === method && path.test(request.url())) bodies.push(request.postDataJSON());
  });
  return bodies;
}

/** Presses a button that asks for a file, and answers with a picture. */
export async function uploadPicture(page: Page, buttonName: string, name: string): Promise<void> {
  const buffer = await page.screenshot({ clip: { x: 0, y: 0, width: 60, height: 40 } });
  await button(page, buttonName).click();
  const dialog = page.locator('app-files-import-dialog');
  await dialog.locator('input[type=file]').setInputFiles({ name, mimeType: 'image/png', buffer });
  await button(dialog, 'Aceptar').click();
  await expect(dialog).toBeHidden();
}

/** Adds a section, and leaves the dialog of its first field open. */
export async function startCustomField(page: Page, section: string, name: string, type: string): Promise<void> {
  await button(page, 'Añadir sección').click();
  await field(page.getByRole('dialog'), 'Título').fill(section);
  await confirmDialog(page, 'Crear sección');
  await button(page, `Añadir campo: ${section}`).click();
  await field(page, 'Nombre').fill(name);
  await choose(page, page, 'Tipo', type);
}

/** Fills the empty row among the conditions with a new one. */
export async function createCondition(page: Page, text: string): Promise<void> {
  await choose(page, page, 'Condición', 'Crear una condición nueva...');
  await field(page, 'Texto de la condición').fill(text);
  await confirmDialog(page, 'Añadir condición');
}

/** Sets up a required option that is paid monthly. Returns its payment, which still lacks its months and methods. */
export async function startMonthlyDues(page: Page, { saving, price, day }: Record<'saving' | 'price' | 'day', string>) {
  await choose(page, page, 'Elige una caja', saving);
  await field(page, 'Título').fill('Curso');
  await box(page, 'Opción obligatoria').check();
  await choose(page, page, 'Tipo de opción', 'Opción única');
  await choose(page, page, 'Tipo de pago', 'Planes de pago');
  await field(await unfold(page, 'Plan de pago 1'), 'Título').fill('Por meses');
  const payment = await unfold(page, 'Pago 1');
  await choose(page, payment, 'Cuándo se cobra', 'En pagos periódicos programados');
  await amountField(payment, 'Precio sin impuestos').fill(price);
  await choose(page, payment, 'Día de pago', day);
  await choose(page, payment, 'Repetir cada', '1 mes');
  await choose(page, payment, 'Fin de los pagos', 'En un mes concreto');
  await field(payment, 'Nombre').fill('Cuota');
  // The panel takes the name of its payment.
  return panel(page, 'Cuota');
}

export async function pickMonth(scope: Locator, label: string, month: Date): Promise<void> {
  const page = scope.page();
  await scope.getByText(label).click();
  await button(page, String(month.getFullYear())).click();
  await button(page, new RegExp(`^${month.toLocaleDateString('es-ES', { month: 'long' })}`)).click();
  await expect(page.locator('mat-calendar')).toBeHidden();
}
