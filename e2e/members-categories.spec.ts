/*
 * Drives the category list and the request list of the member database through a browser, signed
 * in as adm1. The first test creates one entry, Tesorería, and then moves, edits and deletes it,
 * so each step starts from what the one before has left. stubApi makes matching requests fail, and
 * calling the function it returns ends that, so a test can look at the failed state and then carry
 * on. The names, positions and counts expected here rest on the data the app starts with.
 */
import type { Page } from '@playwright/test';
import { expect, test } from './fixtures.ts';
import { bulkMenu, database, dialogOf, filterBy, press, rowMenu, rowOf, rowsOf } from './members.ts';

const namesOf = (page: Page) => rowsOf(page).locator('.role-name');

test('categories are created, nested, renamed and removed', async ({ page, signIn, stubApi }) => {
  await signIn('adm1');
  await page.goto(`${database}/categories`);
  await page.getByRole('button', { name: 'Añadir etiqueta' }).click();
  await dialogOf(page).getByRole('textbox', { name: 'Título' }).fill('Tesorería');
  await page.keyboard.press('Enter');
  await expect(rowOf(page, 'Tesorería')).toBeVisible();

  await page.getByRole('button', { name: 'Ordenar', exact: true }).click();
  const lines = page.locator('app-order-tree [data-id]');
  const dragUnder = async (parent: string) => {
    // The pointer goes down on the handle, moves in 8 steps to the middle of the target's line and
    // lets go there. One jump would give the drag code a single move to react to.
    await lines.getByRole('button', { name: /Arrastra.*Tesorería/ }).hover();
    await page.mouse.down();
    const { x, y, width, height } = (await lines.filter({ hasText: parent }).boundingBox())!;
    await page.mouse.move(x + width / 2, y + height / 2, { steps: 8 });
    await page.mouse.up();
  };
  // The wait starts before the drag, because the answer could otherwise arrive before anybody
  // listens for it.
  const saved = page.waitForResponse((response) => response.request().method() === 'PUT');
  await dragUnder('Junta directiva');
  await saved;
  // Saving the order fails from here on. The second drag has to raise an alert and put Tesorería
  // back at index 4, the fifth line, and the reload shows that the server has the same order.
  await stubApi(/categoriesorder/, { status: 500 });
  await dragUnder('Becas');
  await expect(page.getByRole('alert')).toBeVisible();
  await expect(lines.nth(4)).toContainText('Tesorería');
  await page.reload();
  await expect(namesOf(page).nth(4)).toHaveText('— Tesorería');

  // Who is in the category cannot be read, and the question is asked without it.
  const endFailure = await stubApi(/users_categor/, { method: 'GET', status: 500 });
  await rowMenu(rowOf(page, 'Tesorería'), 'Eliminar');
  await press(page, 'Cancelar');
  await endFailure();

  await rowMenu(rowOf(page, 'Tesorería'), 'Editar');
  await expect(dialogOf(page).getByRole('textbox', { name: 'Título' })).toHaveValue('Tesorería');
  await dialogOf(page).getByRole('textbox', { name: 'Descripción' }).fill('Cuentas');
  const edit = page.waitForRequest((request) => request.method() === 'PUT');
  await press(page, 'Guardar cambios');
  // The body holds just the field that was changed. The title stood in the form too, but nobody
  // touched it.
  expect((await edit).postDataJSON()).toEqual({ description: 'Cuentas' });
  // The row is found by its new description, so the list has taken over the edit without a reload.
  await rowMenu(rowOf(page, 'Cuentas'), 'Eliminar');
  await press(page, 'Eliminar');

  // Both rows are ticked but only Bar goes. Voluntariado stays in the expected list, with Mesa de
  // anotación still nested under it.
  for (const name of ['Voluntariado', '— Bar']) await rowOf(page, name).getByRole('checkbox').check();
  await bulkMenu(page, 'Eliminar');
  await press(page, 'Aceptar');
  await expect(namesOf(page)).toHaveText(['Voluntariado', '— Mesa de anotación', 'Junta directiva', 'Becas', /Viaje/]);
});

test('members are added to a category and leave the one that lists them', async ({ page, signIn }) => {
  await signIn('adm1');
  await page.goto(`${database}/categories`);
  await namesOf(page).first().click();
  await expect(rowsOf(page)).toHaveCount(12);
  await rowMenu(rowOf(page, 'tut1'), 'Eliminar usuario');
  await expect(dialogOf(page)).toContainText('Mesa de anotación');
  await press(page, 'Eliminar');
  await expect(rowsOf(page)).toHaveCount(11);

  await page.getByRole('button', { name: 'Añadir', exact: true }).click();
  await expect(rowOf(dialogOf(page), 'Zamorano Bañuls')).toBeVisible();
  // The row awaited above proves that the table is filled. On a table that is still loading, a
  // count of 0 would pass for the wrong reason.
  await expect(rowOf(dialogOf(page), 'Villaplana Chillón')).toHaveCount(0);
  // Typed without accent, tilde or capital, the filter still has to find Núñez.
  await filterBy(dialogOf(page), 'Apellidos', 'nunez', 1);
  await dialogOf(page).getByRole('button', { name: 'Seleccionar: Íñigo Núñez' }).click();
  await expect(page.getByText('Usuario añadido con éxito')).toBeVisible();
  await expect(rowOf(page, 'inigo_nunez')).toContainText('Voluntariado');
});

test('a tutor is linked to a minor only, and requests are rejected together', async ({ page, signIn }) => {
  await signIn('adm1');
  // The address claims a role and a first name for request 3. The dialog is expected to show Elisa
  // and Nil, and the parameter has to be gone from the address afterwards.
  const forged = JSON.stringify({ requestId: 3, role: 'TUT', firstName: 'Falsa' });
  await page.goto(`${database}/requests?request=${encodeURIComponent(forged)}`);
  const dialog = dialogOf(page);
  await expect(dialog).toContainText(/Elisa.*Nil/s);
  await expect(page).toHaveURL(`${database}/requests`);
  await expect(dialog.locator('app-zaldek-table')).toBeVisible();
  await expect(rowsOf(dialog)).toHaveCount(0);

  await press(page, 'Mostrar todos');
  const link = async (surnames: string) => {
    await rowOf(dialog, surnames).getByRole('button', { name: 'Vincular tutor' }).click();
    const question = page.getByRole('alertdialog').filter({ hasText: /Elisa.*Tutor de: .*/s });
    await question.getByRole('button', { name: 'Aceptar' }).click();
  };
  await expect(rowOf(dialog, 'Ribelles Quesada').getByRole('link', { name: /^Ver perfil/ })).toHaveAttribute(
    'href',
    `${database}/full?user=pla2`,
  );
  // An adult is refused with an alert inside the dialog, which stays open for the second attempt
  // with a minor.
  await link('Tejedor Marzal');
  await expect(dialog.getByRole('alert')).toContainText('mayor de edad');
  await link('Ribelles Quesada');
  await expect(page.getByText('El tutor ha sido vinculado con éxito.')).toBeVisible();
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await expect(rowsOf(page)).toHaveCount(5);

  await page.getByRole('checkbox', { name: 'Seleccionar todo' }).check();
  await bulkMenu(page, 'Rechazar solicitudes');
  const sent = page.waitForRequest((request) => request.method() === 'PATCH');
  await press(page, 'Rechazar');
  // One PATCH carries the ids of all five remaining rows. Number 3 is not among them, because
  // linking the tutor has already taken that request off the list.
  expect((await sent).url()).toMatch(/\/request\/1,2,4,5,6$/);
  await expect(rowsOf(page)).toHaveCount(0);
});
