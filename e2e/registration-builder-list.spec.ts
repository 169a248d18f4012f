/*
 * Browser tests that drive the registration list, the tabs opened from it and the page of
 * conditions as a signed-in user. Clicks go through the shared builder steps, while callAs
 * prepares or reads stored records and stubApi makes chosen calls fail or answer differently.
 * Records that a test changes through the API are written before the list is opened, so the page
 * loads the prepared state. Many checks wait for a visible result first, because a check that
 * something is hidden also passes before the page has reacted.
 */
import { seasonIds } from '../demo-api/data/clubs.ts';
import { button, field } from './controls.ts';
import { expect, test } from './fixtures.ts';
import {
  confirmDialog,
  listUrl,
  pickMonth,
  rowAction,
  rowOf,
  unfold,
  uploadPicture,
  viewTabs,
} from './registration-builder.ts';
import { openRegistration } from './requests-steps.ts';

test('registrations are hidden together, duplicated and removed', async ({ page, signIn, stubApi }) => {
  await signIn('adm1');
  await page.goto(listUrl);
  const rows = ['Campus del Faro', 'Curso de anotadores', 'Torneo 3x3'].map((title) => rowOf(page, title));
  // Checking a box that is already ticked changes nothing, so this can run a second time whether
  // or not the failed attempt kept the selection.
  const hideSelected = async () => {
    for (const row of rows) await row.getByRole('checkbox').check();
    await page.getByRole('button', { name: '· Acciones' }).click();
    await page.getByRole('menuitem', { name: 'Ocultar', exact: true }).click();
    await confirmDialog(page, 'Aceptar');
  };
  // Although built from the page, this locator is looked up inside a row when it is passed to
  // row.locator, so each row is judged by its own mark.
  const mark = page.getByRole('img', { name: 'Oculto' });

  // The pattern ends after digits and commas, so it matches one call for several ids, such as
  // /inscription/12,15, but not a longer path such as /inscription/12/duplicate.
  const endFailure = await stubApi(/\/inscription\/[\d,]+$/, { status: 500 });
  await hideSelected();
  await expect(page.getByRole('alert')).toContainText('No se ha podido');
  // The alert has to come first: before the answer arrives the marks are hidden anyway, and this
  // loop would prove nothing.
  for (const row of rows) await expect(row.locator(mark)).toBeHidden();
  await endFailure();
  await hideSelected();
  for (const row of rows) await expect(row.locator(mark)).toBeVisible();

  await button(rowOf(page, 'Campus del Faro'), /^Acciones/).click();
  // The reason for the refusal is part of the item's own name, so finding it by that text also
  // checks that the user is told why.
  const removal = page.getByRole('menuitem', { name: /que ya tiene solicitudes no se puede eliminar/ });
  await expect(removal).toBeDisabled();
  await page.keyboard.press('Escape');
  // rowAction looks for its menu item in the whole page, so the old menu must be gone before the
  // next one opens.
  await expect(removal).toBeHidden();

  await rowAction(page, 'Campus del Faro', 'Duplicar inscripción');
  // Two characters are one short of the minimum of 3. The dialog has to survive the refused Enter,
  // since the next title is typed into it.
  await field(page.getByRole('dialog'), 'Título').fill('Ca');
  await page.keyboard.press('Enter');
  await expect(page.getByText('Escribe entre 3 y 80 caracteres')).toBeVisible();
  await field(page.getByRole('dialog'), 'Título').fill('Campus de Pascua');
  await confirmDialog(page, 'Guardar cambios');
  await expect(field(page, 'Título')).toHaveValue('Campus de Pascua');
  await button(page, 'Editar formulario').click();
  await expect(page.getByRole('heading', { name: 'Campos personalizados' })).toBeVisible();
  // The form opens in a tab within the list page, so the address stays that of the list.
  await expect(page).toHaveURL(listUrl);

  await button(page, 'Formularios').click();
  await page.locator('#filters-row input').first().fill('Pascua');
  await rowAction(page, 'Campus de Pascua', 'Eliminar');
  await confirmDialog(page, 'Eliminar');
  await expect(page.getByText('Se ha eliminado el formulario de inscripción correctamente')).toBeVisible();
  await expect(rowOf(page, 'Campus de Pascua')).toBeHidden();
  // Each open registration has a tab with a close button named after it. Removing the registration
  // has to take its tab along, not only its row.
  await expect(button(page, 'Cerrar: Campus de Pascua')).toBeHidden();
});

test('a copy stays hidden until the office shows it', async ({ page, signIn, callAs }) => {
  await signIn('adm1');
  await page.goto(listUrl);
  await rowAction(page, 'Jornada de puertas', 'Duplicar inscripción');
  await field(page.getByRole('dialog'), 'Título').fill('Puertas abiertas de primavera');
  await confirmDialog(page, 'Guardar cambios');
  await expect(page.getByText('La copia está lista y oculta')).toBeVisible();
  const all = await callAs<{ title: string; active: boolean }[]>('adm1', 'GET', '/clubs/1/inscriptions?status=ALL');
  // If the copy is not found, the optional chaining gives undefined, which is not false, so a
  // missing copy fails the test as well.
  expect(all.find(({ title }) => title === 'Puertas abiertas de primavera')?.active).toBe(false);
});

test('before a copy is shown, it names what it has kept of last season, and leads there', async ({
  page,
  signIn,
  callAs,
}) => {
  const school = '/clubs/1/inscription/1102';
  const { id } = await callAs<{ id: string }>('adm1', 'POST', `${school}/duplicate`, { title: 'Escuela nueva' });
  // The copy's product is read under the id of the copy itself, so no second id has to be looked
  // up.
  const product = await callAs('adm1', 'GET', `/clubs/1/shop/product/${id}`);
  // Monthly from 5 October 2020 until 5 June 2021 makes nine payments, all in the past. The dialog
  // is later expected to name this span as "octubre 2020 – junio 2021".
  const recurrence = {
    initDate: '2020-10-05',
    rrule: 'DTSTART:20201005T100000Z\nRRULE:FREQ=MONTHLY;INTERVAL=1;UNTIL=20210605T100000Z',
  };
  const options = product.productGroup[0].productGroupSub;
  // Only the second price of each option gets the old months, in its first payment. This needs at
  // least two prices per option. Sharing one object is harmless here, as the product is sent as
  // JSON.
  for (const { productGroupSubPrice } of options) productGroupSubPrice[1].data[0].recurrence = recurrence;
  await callAs('adm1', 'POST', '/clubs/1/shop/product', product);
  const fields = { active: false, seasonId: seasonIds.last };
  await callAs('adm1', 'PATCH', `/clubs/1/inscription/${id}`, { inscription: fields });

  await signIn('adm1');
  await page.goto(listUrl);
  await page.locator('#filters-row input').first().fill('Escuela nueva');
  const question = page.getByRole('dialog', { name: 'Escuela nueva' });
  await rowAction(page, 'Escuela nueva', 'Mostrar');
  await expect(question).toContainText('octubre 2020 – junio 2021');
  // The count kept by each option has to be named too, even where it is 0.
  await expect(question).toContainText('Minibasket: 20, Infantil masculino: 8, Cadete femenino: 0');
  // This button leaves the question without showing the copy, and must land on its prices, not
  // merely on its tab.
  await button(question, 'Configurar precios').click();
  await expect(button(page, 'Cerrar: Escuela nueva')).toBeVisible();
  await expect(page.locator('app-registrations-add-price')).toBeVisible();

  const plan = await unfold(await unfold(page, 'Minibasket'), 'Por meses');
  const payment = await unfold(plan, 'Mensualidad');
  // Counting from the current year keeps the chosen months in the future whenever the test runs.
  // Months in a Date start at 0, so 8 is September and 11 is December.
  const nextYear = new Date().getFullYear() + 1;
  await pickMonth(payment, 'Mes del primer pago', new Date(nextYear, 8));
  // The stored last month, June 2021, lies before the new first one, so the field has to be
  // emptied instead of keeping a range that ends before it starts.
  await expect(field(payment, 'Mes del último pago')).toHaveValue('');
  await pickMonth(payment, 'Mes del último pago', new Date(nextYear, 11));
  // September, October, November and December give four payments, both end months included.
  await expect(payment).toContainText('Número de pagos: 4');
  await button(page, 'Guardar cambios').click();
  await expect(page.getByText('Inscripción guardada')).toBeVisible();

  await button(page, 'Formularios').click();
  await rowAction(page, 'Escuela nueva', 'Mostrar');
  // Showing the copy still brings up a dialog after the months are mended, and this time it is
  // accepted.
  await confirmDialog(page, 'Mostrar');
  await expect(rowOf(page, 'Escuela nueva').getByRole('img', { name: 'Oculto' })).toBeHidden();
});

test('whoever removes the last day of a copy and shows it is not asked about that day', async ({
  page,
  signIn,
  callAs,
}) => {
  const tournament = '/clubs/1/inscription/1132';
  const { id } = await callAs<{ id: string }>('adm1', 'POST', `${tournament}/duplicate`, { title: 'Trofeo nuevo' });
  // Both days lie in the past, so the copy starts out with a last day that has gone by.
  const fields = { active: false, initialDate: '2020-09-01', finalDate: '2020-09-30' };
  await callAs('adm1', 'PATCH', `/clubs/1/inscription/${id}`, { inscription: fields });
  await signIn('adm1');
  await openRegistration(page, 'Trofeo nuevo');
  await viewTabs(page).getByText('Editar', { exact: true }).click();
  // The day is cleared and the switch turned in the same unsaved form, so the decision whether to
  // ask has to use the form's values and not the stored day.
  await field(page, 'Fecha de fin').fill('');
  await page.getByRole('switch', { name: 'Inscripción visible' }).click();
  await button(page, 'Guardar cambios').click();
  // No step here answers a dialog, so this message can appear only if saving was not held up by a
  // question.
  await expect(page.getByText('Inscripción guardada')).toBeVisible();
});

test('the views of a registration depend on its requests and on the club’s books', async ({
  page,
  signIn,
  stubApi,
}) => {
  await signIn('edi1');
  await page.goto(listUrl);
  await page.locator('.role-name', { hasText: 'Renovación de socios' }).click();
  await expect(viewTabs(page)).toHaveCount(4);
  await viewTabs(page).getByText('Editar', { exact: true }).click();
  await expect(page.getByRole('heading', { name: 'Campos personalizados' })).toBeVisible();
  await expect(page).toHaveURL(listUrl);

  // One rejected request is enough to freeze the form.
  await stubApi(/accounting\/taxes/, { json: [] });
  await button(page, 'Formularios').click();
  await page.locator('#filters-row input').first().fill('Cena');
  await rowAction(page, 'Cena de fin de temporada', 'Editar información');
  await expect(page.getByText('El formulario ya no se puede cambiar')).toBeVisible();
  await expect(viewTabs(page)).toHaveCount(2);

  await stubApi(/accounting\/savings/, { status: 500 });
  await button(page, 'Renovación de socios').click();
  // Both registrations show two views at this point, so the count below would also pass on the
  // previous tab. The title proves that the switch has happened.
  await expect(field(page, 'Título')).toHaveValue('Renovación de socios');
  await expect(viewTabs(page)).toHaveCount(2);
});

test('a condition takes only a web link, and one in use cannot be removed', async ({ page, signIn }) => {
  await signIn('adm1');
  await page.goto('/es/admin/registrations/config');
  await button(page, 'Nueva condición').click();
  await field(page, 'Texto de la condición').fill('Acepto viajar en autobús');
  // This is a well-formed address with a scheme, but not a web link, so a check for a mere colon
  // or scheme would let it through.
  await field(page, 'Enlace a más información').fill('javascript:alert(1)');
  await page.keyboard.press('Enter');
  await expect(page.getByText('Escribe la dirección completa')).toBeVisible();
  await field(page, 'Enlace a más información').fill('www.club.example/viajes');
  await confirmDialog(page, 'Añadir condición');
  await expect(page.getByText('Condición creada con éxito')).toBeVisible();
  await expect(rowOf(page, 'autobús')).toBeVisible();

  await rowOf(page, 'reglamento').getByRole('button', { name: 'Acciones' }).click();
  // A list of texts is compared by number and order as well, so this also proves that the
  // condition in use offers no removal.
  await expect(page.getByRole('menuitem')).toHaveText([/Ver documento/, /Editar condición/]);
  await page.keyboard.press('Escape');
  await expect(page.getByRole('menu')).toBeHidden();
  await rowOf(page, 'autobús').getByRole('button', { name: 'Acciones' }).click();
  await expect(page.getByRole('menuitem', { name: 'Ver enlace' })).toHaveAttribute(
    'href',
    'https://www.club.example/viajes',
  );
  await page.getByRole('menuitem', { name: 'Eliminar condición' }).click();
  await confirmDialog(page, 'Eliminar');
  await expect(rowOf(page, 'autobús')).toBeHidden();
});

test('a condition keeps its document when only its text is edited', async ({ page, signIn }) => {
  await signIn('adm1');
  await page.goto('/es/admin/registrations/config');
  await button(page, 'Nueva condición').click();
  await field(page, 'Texto de la condición').fill('Acepto el plano');
  await uploadPicture(page, 'Subir imagen o documento', 'plano.png');
  // A document takes the place of the link, so the link field has to go once a file is chosen.
  await expect(field(page, 'Enlace a más información')).toBeHidden();
  await confirmDialog(page, 'Añadir condición');
  await rowAction(page, 'Acepto el plano', 'Editar condición');
  await field(page, 'Texto de la condición').fill('Acepto la ruta');
  await confirmDialog(page, 'Editar condición');

  await rowOf(page, 'Acepto la ruta').getByRole('button', { name: 'Acciones' }).click();
  // The address is read only after the edit and then fetched, so a menu entry that outlived its
  // file would not be enough to pass.
  const url = await page.getByRole('menuitem', { name: 'Ver documento' }).getAttribute('href');
  expect((await page.request.get(url!)).headers()['content-type']).toBe('image/png');
});
