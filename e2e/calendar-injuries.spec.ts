/*
 * These tests cover the injuries of a club: the lists and their filters, the dialog that adds and
 * edits, treatments, images and the medical services, each as the role that may use them. The file
 * input takes images made up in memory, and several tests hold back, cut off or refuse an upload
 * to see what the page does with a late or missing answer. Others change an injury through
 * `callAs` while the page is open, as a colleague would. Rows are folded at first, and their
 * buttons and images can be used only once they are opened.
 */
import { expect, test } from './fixtures.ts';
import { rowOf, runRowAction } from './list-steps.ts';
import { drag } from './ordering.ts';

test.use({ viewport: { width: 1280, height: 900 } });

/**
 * All uploads share this content, so only the name and the type tell the refused text file from
 * the images.
 */
const pixel = Buffer.from('R0lGODlhAQABAAAAACH5BAEKAAEALAAAAAABAAEAAAICTAEAOw==', 'base64');

test('an injury is added, treated and given images', async ({ page, signIn, open }) => {
  const dialog = page.getByRole('dialog');
  await signIn('coa1');
  await open('/es/admin/injuries/list');
  await expect(rowOf(page, 'Esguince de tobillo').first()).toBeVisible();
  // The absence is checked only after another row is in sight, since a list that is still loading
  // would pass as well.
  await expect(rowOf(page, 'Fractura de muñeca')).toHaveCount(0);

  await page.getByRole('button', { name: 'Añadir lesión' }).click();
  await dialog.getByRole('textbox', { name: 'Lesión', exact: true }).fill('Contusión');
  await dialog.getByRole('combobox', { name: 'Persona lesionada' }).click();
  await page.getByRole('option', { name: /Vega Sahuquillo/ }).click();
  // A discharge in 2020 lies before the injury, which is dated today unless changed, so saving
  // must mark the field and keep the dialog open.
  await dialog.getByRole('textbox', { name: 'Fecha del alta médica' }).fill('01/01/2020');
  await dialog.getByRole('button', { name: 'Guardar' }).click();
  await expect(dialog.getByRole('textbox', { name: 'Fecha del alta médica' })).toHaveAttribute('aria-invalid', 'true');
  // In this dialog "Eliminar" empties the date of the discharge. The injury can then be saved
  // without one.
  await dialog.getByRole('button', { name: 'Eliminar' }).click();
  await dialog.getByRole('button', { name: 'Guardar' }).click();
  await expect(dialog).toBeHidden();

  await rowOf(page, 'Contusión').first().getByRole('button', { expanded: false }).click();
  await page.getByRole('button', { name: 'Añadir tratamiento' }).click();
  await dialog.getByLabel('Título').fill('Vendaje');
  await dialog.getByRole('button', { name: 'Guardar' }).click();
  await expect(page.getByRole('heading', { name: 'Vendaje' })).toBeVisible();
  // Only one upload is cut off, whichever comes first. The other image goes through, and the text
  // file is turned down by its type.
  await page.route(/injury\/\d+\/image$/, (route) => route.abort(), { times: 1 });
  await page.locator('#file-uploader_6').setInputFiles([
    { name: 'a.gif', mimeType: 'image/gif', buffer: pixel },
    { name: 'notas.txt', mimeType: 'text/plain', buffer: pixel },
    { name: 'b.gif', mimeType: 'image/gif', buffer: pixel },
  ]);
  await page.getByText('No se ha podido subir: notas.txt.').scrollIntoViewIfNeeded();
  // It is not fixed which of the two images met the broken request, so the pattern takes either
  // name.
  await page.getByRole('button', { name: /^Reintentar: [ab].gif/ }).click();
  // A button to cancel exists as long as an upload is under way, so none left means that all have
  // ended.
  await expect(page.getByRole('button', { name: /^Cancelar: / })).toHaveCount(0);
  // Images just sent are shown from the browser's own memory, under blob: addresses. Two of them
  // are the first image and the one sent again.
  await expect(page.locator('img[src^="blob:"]')).toHaveCount(2);
});

test('an image that has arrived is shown even if the platform does not say so', async ({ page, signIn }) => {
  const arrival = Promise.withResolvers<void>();
  await page.route(/injury\/\d+\/image$/, async (route) => {
    // The upload is passed on to the server, but the route never answers the page. So the image is
    // stored while the page cannot know it.
    await route.fetch();
    arrival.resolve();
  });
  await signIn('coa1');
  // The clock must be installed before the page loads, so that the page's timers are the ones that
  // can be moved forward.
  await page.clock.install();
  await page.goto('/es/admin/injuries/list');
  await rowOf(page, 'Esguince de tobillo').first().getByRole('button', { expanded: false }).click();
  // Each image has its own button to remove it, and the injury has one too. Only the difference
  // between two counts is used, so the extra one does no harm.
  const removals = page.getByRole('button', { name: 'Eliminar', exact: true });
  await expect(page.getByText('Añadir imagen')).toBeVisible();
  const before = await removals.count();
  await page.locator('[id^="file-uploader_"]').setInputFiles({ name: 'a.gif', mimeType: 'image/gif', buffer: pixel });
  await expect(page.getByRole('progressbar', { name: 'a.gif' })).toBeVisible();

  // Time may move only once the server has the image, or the page would look for it in vain after
  // giving up.
  await arrival.promise;
  // Skips 21 seconds, long enough for the page to give up waiting for the answer.
  await page.clock.fastForward(21_000);
  await expect(page.getByRole('button', { name: 'Reintentar: a.gif' })).toBeVisible();
  // The page still offers to try again, but the image is also listed: one more button than before.
  await expect(removals).toHaveCount(before + 1);
});

test('an image that arrives once its panel was folded and opened again is shown', async ({
  page,
  signIn,
  open,
  stubApi,
}) => {
  const isOpenAgain = Promise.withResolvers<void>();
  // The answer to the upload is held back until the promise is resolved, which lets the test fold
  // and change the panel in the meantime.
  await stubApi(/injury\/\d+\/image$/, { until: isOpenAgain.promise });
  await signIn('coa1');
  await open('/es/admin/injuries/list');
  const row = rowOf(page, 'Esguince de tobillo').first();
  // Limited to the tiles, because the opened injury has a button "Eliminar" of its own and the
  // counts below have to reach zero.
  const removals = page.locator('.tiles').getByRole('button', { name: 'Eliminar', exact: true });
  await row.getByRole('button', { expanded: false }).click();
  await expect(page.getByText('Añadir imagen')).toBeVisible();
  const before = await removals.count();
  // The wait is set up before the file is chosen, as a request that has already gone out would not
  // be noticed. The panel is folded only after the upload has started.
  const sent = page.waitForRequest(/injury\/\d+\/image$/);
  await page.locator('[id^="file-uploader_"]').setInputFiles({ name: 'a.gif', mimeType: 'image/gif', buffer: pixel });
  await sent;

  await row.getByRole('button', { expanded: true }).click();
  await expect(removals).toHaveCount(0);
  await row.getByRole('button', { expanded: false }).click();
  // The panel is built anew and shows the images it had, while the new one is still on its way.
  await expect(removals).toHaveCount(before);
  // The other image is removed before the new one arrives, and must not come back with it.
  await removals.first().click();
  await page
    .getByRole('dialog')
    .getByRole('button', { name: /Eliminar|Aceptar/ })
    .click();
  await expect(removals).toHaveCount(before - 1);
  isOpenAgain.resolve();
  // With 2 images at first, the removal leaves 1 and the arrival makes it 2. If the late answer
  // brought back the old list, there would be 3.
  await expect(removals).toHaveCount(before);
  // Folding and opening once more shows that the result is kept and was not only drawn in the open
  // panel.
  await row.getByRole('button', { expanded: true }).click();
  await expect(removals).toHaveCount(0);
  await row.getByRole('button', { expanded: false }).click();
  await expect(removals).toHaveCount(before);
});

test('an image that is refused once its panel was folded says so', async ({ page, signIn, open, stubApi }) => {
  const isFolded = Promise.withResolvers<void>();
  // The refusal waits for the promise too, so that it reaches the page when the panel is already
  // gone.
  await stubApi(/injury\/\d+\/image$/, { until: isFolded.promise, status: 400 });
  await signIn('coa1');
  await open('/es/admin/injuries/list');
  const row = rowOf(page, 'Esguince de tobillo').first();
  await row.getByRole('button', { expanded: false }).click();
  const sent = page.waitForRequest(/injury\/\d+\/image$/);
  await page.locator('[id^="file-uploader_"]').setInputFiles({ name: 'a.gif', mimeType: 'image/gif', buffer: pixel });
  await sent;
  await row.getByRole('button', { expanded: true }).click();
  // The refusal is let through only when the panel has surely closed, so the message has to appear
  // outside of it.
  await expect(page.getByText('Añadir imagen')).toBeHidden();
  isFolded.resolve();
  await expect(page.getByText('No se ha podido guardar')).toBeVisible();
});

test('each tab lists the injuries of its state, and the services keep their order', async ({ page, signIn, open }) => {
  await signIn('adm1');
  for (const [tab, title] of [
    ['medical', 'Rotura de fibras'],
    ['recovered', 'Luxación de un dedo'],
  ]) {
    await open(`/es/admin/injuries/list-${tab}`);
    await expect(rowOf(page, title).first()).toBeVisible();
    // This injury is in the general list but in neither of these states, so it shows whether a tab
    // filters at all.
    await expect(rowOf(page, 'Esguince de tobillo')).toHaveCount(0);
  }

  await open('/es/admin/injuries/config');
  await page.getByRole('button', { name: 'Añadir servicio médico' }).click();
  await page.getByRole('button', { name: 'Guardar' }).click();
  // Saving without a name must explain the error in the field's description, where screen readers
  // find it.
  await expect(page.getByLabel('Nombre del servicio médico')).toHaveAccessibleDescription(/obligatorio/);
  await page.getByLabel('Nombre del servicio médico').fill('Podología');
  await page.getByRole('button', { name: 'Guardar' }).click();
  await expect(page.getByRole('dialog')).toBeHidden();
  // The wait for the response starts together with the drag, since the new order is saved as soon
  // as the item is dropped. Opening the page again before the answer could show the old order.
  await Promise.all([
    page.waitForResponse(/healthcareorder/),
    drag(page, 'Podología', 'Fisioterapeuta del club', -0.5),
  ]);
  // The page is loaded anew, so the order comes from the server and not from what the drag left on
  // screen.
  await open('/es/admin/injuries/config');
  const first = page.locator('app-order-tree').getByRole('listitem').first();
  await expect(first).toContainText('Podología');

  await runRowAction(first, 'Eliminar');
  // The deletion must be confirmed by typing its name. The wrong word leaves the dialog open, or
  // the next line would find no field to fill.
  await page.getByRole('dialog').getByRole('textbox').fill('borrar');
  await page.keyboard.press('Enter');
  await page.getByRole('dialog').getByRole('textbox').fill('Eliminar');
  await page.keyboard.press('Enter');
  // With the new service gone, the former first one takes its place again.
  await expect(first).toContainText('Fisioterapeuta del club');
});

// Both lists offer the same button, dialog and filter, so one test is made for each address.
for (const [list, url] of [
  ["the club's list", '/es/admin/injuries/list'],
  ["a team's list", '/es/admin/teams/list/11/injuries'],
]) {
  test(`the date filter of ${list} finds the injury added today`, async ({ page, signIn, open }) => {
    const dialog = page.getByRole('dialog');
    await signIn('adm1');
    await open(url);
    await page.getByRole('button', { name: 'Añadir lesión' }).click();
    await dialog.getByRole('textbox', { name: 'Lesión', exact: true }).fill('Contusión');
    await dialog.getByRole('combobox', { name: 'Persona lesionada' }).click();
    await page.getByRole('option', { name: /Vega Sahuquillo/ }).click();
    await dialog.getByRole('button', { name: 'Guardar' }).click();
    await expect(rowOf(page, 'Contusión').first()).toBeVisible();

    await page.getByRole('textbox', { name: 'Fecha de la lesión' }).click();
    // The calendar of the filter marks today with aria-current. The injury was added without
    // touching its date, so it has to fall on that day.
    await page.locator('[aria-current=date]').click();
    await expect(rowOf(page, 'Esguince de tobillo')).toHaveCount(0);
    await expect(rowOf(page, 'Contusión').first()).toBeVisible();
  });
}

test('a player sees only the own injuries, and adds one', async ({ page, signIn, open }) => {
  const dialog = page.getByRole('dialog');
  await signIn('pla1');
  await open('/es/user/pla1/settings/medical');
  // With an array, the expectation asks for exactly one row with this text, so the injury of
  // another player would fail it.
  await expect(page.locator('app-general-injuries-view .content-row')).toHaveText([/Esguince de tobillo/]);
  await page.getByRole('button', { name: 'Añadir lesión' }).click();
  await expect(dialog.getByRole('combobox', { name: 'Persona lesionada' })).toContainText('Vega Sahuquillo');
  // Players may add injuries for themselves only: the person is filled in and cannot be changed.
  await expect(dialog.getByRole('combobox', { name: 'Persona lesionada' })).toBeDisabled();
  await dialog.getByRole('textbox', { name: 'Lesión', exact: true }).fill('Tirón');
  await dialog.getByRole('button', { name: 'Guardar' }).click();
  await expect(rowOf(page, 'Tirón').first()).toBeVisible();
});

test('a later injury date invalidates a discharge, and an injury is edited and deleted', async ({
  page,
  signIn,
  open,
}) => {
  const dialog = page.getByRole('dialog');
  // Opens the folded row of an injury. It looks for a button that is not expanded, so it would
  // find none in a row that is already open.
  const unfold = (title: string) => rowOf(page, title).first().getByRole('button', { expanded: false }).click();
  await signIn('adm1');
  await open('/es/admin/injuries/list');
  await unfold('Rotura de fibras');
  await page.getByRole('button', { name: 'Editar', exact: true }).click();
  // The value can arrive after the field, and reading it does not wait. Without this line `day`
  // might be empty.
  await expect(dialog.getByRole('textbox', { name: 'Fecha de la lesión' })).toHaveValue(/\d/);
  const day = await dialog.getByRole('textbox', { name: 'Fecha de la lesión' }).inputValue();
  await dialog.getByRole('textbox', { name: 'Fecha de la lesión' }).fill('01/01/2099');
  await dialog.getByRole('button', { name: 'Guardar' }).click();
  const discharge = dialog.getByRole('textbox', { name: 'Fecha del alta médica' });
  // The date of the injury was changed, but the error belongs to the discharge, which now lies
  // before it.
  await expect(discharge).toHaveAttribute('aria-invalid', 'true');
  await dialog.getByRole('textbox', { name: 'Fecha de la lesión' }).fill(day);
  // Putting the date back has to clear the error at once, without another attempt to save.
  await expect(discharge).toHaveAttribute('aria-invalid', 'false');
  await dialog.getByRole('textbox', { name: 'Lesión', exact: true }).fill('Microrrotura');
  await dialog.getByRole('button', { name: 'Guardar' }).click();
  await expect(rowOf(page, 'Microrrotura').first()).toContainText(day);

  // Opening the list again proves that the new title was stored, and folds the row that `unfold`
  // expects to be closed.
  await open('/es/admin/injuries/list');
  await unfold('Microrrotura');
  await page.getByRole('button', { name: 'Eliminar', exact: true }).click();
  await dialog.getByRole('button', { name: /Eliminar|Aceptar/ }).click();
  await expect(rowOf(page, 'Microrrotura')).toHaveCount(0);
});

test('an edit keeps the discharge that a colleague has entered since the list was opened', async ({
  page,
  signIn,
  open,
  callAs,
}) => {
  const dialog = page.getByRole('dialog');
  await signIn('adm1');
  await open('/es/admin/injuries/list');
  await rowOf(page, 'Rotura de fibras').first().getByRole('button', { expanded: false }).click();
  // The second injury of the demo data is the "Rotura de fibras" opened above, so the page already
  // has its record when the colleague changes it.
  const injury = '/clubs/1/injury/2';
  const sportDischargeDate = new Date().toISOString();
  // The record is read first and sent back whole with the new date, so the colleague's change
  // touches nothing else.
  await callAs('coa1', 'PATCH', injury, { ...(await callAs('coa1', 'GET', injury)), sportDischargeDate });

  await page.getByRole('button', { name: 'Editar', exact: true }).click();
  await dialog.getByRole('textbox', { name: 'Lesión', exact: true }).fill('Microrrotura');
  await dialog.getByRole('button', { name: 'Guardar' }).click();
  await expect(rowOf(page, 'Microrrotura').first()).toBeVisible();
  // Both must be there: the title from the page and the date from the colleague. A dialog that
  // sent the older record from the list would have wiped out the date.
  expect(await callAs('coa1', 'GET', injury)).toMatchObject({ title: 'Microrrotura', sportDischargeDate });
});

test('the question before an injury is deleted counts the treatment that a colleague has added since', async ({
  page,
  signIn,
  open,
  callAs,
}) => {
  await signIn('adm1');
  await open('/es/admin/injuries/list');
  await rowOf(page, 'Rotura de fibras').first().getByRole('button', { expanded: false }).click();
  const treatment = { title: 'Masaje', description: '', medicalManagerId: null, healthcareId: null, finalDate: null };
  const initDate = new Date().toISOString();
  // The treatment is added while the injury is open on screen, so the page's own copy does not
  // contain it.
  await callAs('coa1', 'POST', '/clubs/1/injury/treatment', { ...treatment, initDate, injuryId: '2' });
  await page.getByRole('button', { name: 'Eliminar', exact: true }).click();
  // The number is 1 only if the page asks the server again before it puts the question.
  await expect(page.getByRole('alertdialog')).toContainText('sus tratamientos (1)');
});

test('an editor reads that the injuries are not for them', async ({ page, signIn }) => {
  await signIn('edi1');
  // An editor can still reach the page by its address, which has to answer with a message about
  // permissions in place of the list.
  await page.goto('/es/admin/injuries/list-medical');
  await expect(page.getByRole('heading', { name: 'No tiene permisos' })).toBeVisible();
});
