/*
 * Works through dialogs opened from a person's page and from a team's player list, including those
 * that create a tutor or a category on the way to linking it. Each test ends by looking at what
 * was really kept: the section on the person's page, the mailbox or the record in the API. Where
 * stubApi breaks a request, the dialog has to stay usable, so that pressing the same button again
 * finishes the job.
 */
import { button, field } from './controls.ts';
import { expect, test } from './fixtures.ts';
import { choose, database, dialogOf, press, rowMenu, rowOf } from './members.ts';

test('a tutor is created on the spot, with a phone that keeps its zeros', async ({ page, signIn, mailsTo }) => {
  await signIn('adm1');
  await page.goto(`${database}/full?user=pla2`);
  await button(page, 'Añadir tutor').click();
  const dialog = dialogOf(page);
  await dialog.getByRole('button', { name: /Crear/ }).click();
  await expect(dialog.getByRole('heading', { name: 'Nuevo usuario' })).toBeVisible();
  await field(dialog, 'Nombre').fill('Chiara');
  // The label may be "Primer apellido" or "Apellido", and the pattern takes either. The curly
  // apostrophe typed here comes back as a straight one in the row of the new tutor.
  await dialog.getByRole('textbox', { name: /^(Primer a|A)pellido/ }).fill('D’Amico');
  await field(dialog, 'Teléfono').fill('00390612');
  // The number broken off after 00390612 is an error, while the longer one below passes and must
  // keep both leading zeros.
  await expect(dialog.locator('mat-error')).toContainText(/teléfono/i);
  await field(dialog, 'Teléfono').fill('0039061234567');
  await field(dialog, 'Correo electrónico').fill('chiara@correo.example');
  await dialog.getByRole('checkbox').first().check();
  await press(page, 'Confirmar');
  await expect(rowOf(page.locator('#tutors'), "Chiara D'Amico")).toContainText('0039061234567');
  // The mail may come later than the row, so the mailbox is polled until it holds one.
  await expect.poll(() => mailsTo('chiara@correo.example')).toHaveLength(1);
});

test('a new tutor is created once and linked, whichever response gets lost', async ({ page, signIn, stubApi }) => {
  await signIn('adm1');
  await page.goto(`${database}/full?user=pla2`);
  await button(page, 'Añadir tutor').click();
  const dialog = dialogOf(page);
  await dialog.getByRole('button', { name: /Crear/ }).click();
  await field(dialog, 'Nombre').fill('Chiara');
  await dialog.getByRole('textbox', { name: /^(Primer a|A)pellido/ }).fill('D’Amico');
  // The first attempt ends in an alert because its response is lost. The second must not stumble
  // over a person who may have been created already.
  const undo = await stubApi(/registrationcsv/, { lost: true });
  await press(page, 'Confirmar');
  await expect(dialog.getByRole('alert')).toBeVisible();
  await undo();

  // Creating works now and linking fails. The person exists from here on, which is why the name
  // field ends up locked.
  const mend = await stubApi(/\/supervised\//, { method: 'POST', status: 500 });
  await press(page, 'Confirmar');
  await expect(page.getByText('¿Quieres repetirlo?')).toBeVisible();
  // The repeat runs into the same stub, so it fails as well and the alert shows in the dialog.
  await press(page, 'Aceptar');
  await expect(field(dialog, 'Nombre')).toBeDisabled();
  await expect(dialog.getByRole('alert')).toBeVisible();
  await mend();
  await stubApi(/\/supervised\//, { method: 'POST', lost: true });
  await press(page, 'Confirmar');
  await expect(rowOf(page.locator('#tutors'), "Chiara D'Amico")).toBeVisible();
});

test('one user joins a category that is created on the way', async ({ page, signIn }) => {
  await signIn('adm1');
  await page.goto(`${database}/full?user=ana.lopez`);
  await button(page, 'Añadir etiqueta').click();
  // The entry for a new category is an option of the select itself and opens a second dialog over
  // the first.
  await choose(page, 'Etiqueta', 'Añadir etiqueta');
  await field(dialogOf(page), 'Título').fill('Coro & baile');
  await page.keyboard.press('Enter');
  // One dialog left means that the inner one has closed and the outer one still waits for a
  // choice.
  await expect(page.getByRole('dialog')).toHaveCount(1);
  await choose(page, 'Etiqueta', 'Coro & baile');
  await press(page, 'Confirmar');
  await expect(page.locator('#categories')).toContainText('Coro & baile');
});

test('a height is saved without losing positions that are not on offer', async ({ page, signIn, stubApi, callAs }) => {
  const stored = async () => (await callAs('adm1', 'GET', '/clubs/1/teams/11/players/1006'))[0];
  const { position, number } = (await stored()).playerOne;
  // Without a stored position, the comparison at the end would prove nothing.
  expect(position).toBeTruthy();
  await signIn('adm1');
  // With an empty list of positions the form cannot offer the stored one, and saving must still
  // leave it alone.
  await stubApi(/positions/, { json: [] });
  await page.goto('/es/admin/teams/list/11');
  const shirt = page.getByRole('cell', { name: String(number), exact: true });
  await rowMenu(rowOf(page, 'Vega').filter({ has: shirt }), 'Editar datos del jugador');
  await dialogOf(page).getByRole('textbox', { name: 'Altura' }).fill('191,5');
  await press(page, 'Guardar cambios');
  await press(page, 'Aceptar');
  // 191,5 is typed with a decimal comma and stored as 191: the fraction is cut off, not rounded up
  // to 192.
  expect(await stored()).toMatchObject({ playerOne: { position }, userDataSeason: { height: 191 } });
});
