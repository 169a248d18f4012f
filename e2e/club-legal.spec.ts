/*
 * Browser tests of the pages where a club edits its legal texts, and of the public pages that show
 * them. Most of them sign in, change a form or call the API directly, and then open a page under
 * /es/static to see what a visitor gets. The save helper hands back the body that was sent, so a
 * test can check both the request and the rendered result.
 */
import { choose, save, saveButton } from './club-steps.ts';
import { field } from './controls.ts';
import { expect, test } from './fixtures.ts';

// New York lies behind UTC. A day stored as midnight UTC would show as the day before if it were
// read in local time, so 05/05/2020 would turn into 04/05/2020.
test.use({ timezoneId: 'America/New_York' });

test("the owner's data need all nine fields, serve both texts and keep their day", async ({
  page,
  signIn,
  open,
  stubApi,
}) => {
  await signIn('edi1');
  // An empty answer makes the form start without owner data, whatever the club has stored.
  const endStub = await stubApi(/legalConfig\/admin/, { json: {} });
  await open('/es/admin/config/lopd');
  await field(page, 'Nombre del titular').fill('Asociación Faro');
  await field(page, 'NIF').fill('  ');
  await expect(page.getByText('Rellena todos los datos del titular')).toBeVisible();
  await saveButton(page).click();
  // Of the nine fields only the holder's name counts as filled. The NIF holds nothing but spaces,
  // so it is one of the eight that are missing.
  await expect(page.getByText('Este campo es obligatorio')).toHaveCount(8);

  // These seven and the date below are the eight fields that were reported.
  for (const name of [
    'Nombre comercial',
    'Domicilio social',
    'NIF',
    'Número de expedición',
    'Teléfono',
    'Correo electrónico',
    'Dominio de la web',
  ]) {
    await field(page, name).fill(`${name} nuevo`);
  }
  await field(page, 'Fecha de expedición').fill('05/05/2020');
  const owner = await save(page, '/clubs/1/lopd');
  expect(owner).toMatchObject({ domainUrl: 'Dominio de la web nuevo', expeditionDate: '2020-05-05T00:00:00.000Z' });
  // The stub has to go before the next page opens, since that page must show the stored holder.
  await endStub();

  await page
    .getByRole('main')
    .getByRole('link', { name: /privacidad/i })
    .click();
  await expect(page.getByText('Usamos tus datos')).toBeVisible();
  await choose(page, 'Plantilla', 'Zaldek');
  await expect(field(page, 'Nombre del titular')).toHaveValue('Asociación Faro');
  // The privacy page saves the same owner data to the same path, so going through it must not
  // alter a field.
  expect(await save(page, '/clubs/1/lopd')).toEqual(owner);

  await open('/es/static/condiciones-de-uso');
  await expect(page.locator('#static-page')).toContainText('Fecha de expedición: 05/05/2020');
});

test('an own cookie text replaces the fixed one, and nothing in it runs', async ({
  page,
  signIn,
  open,
  request,
  callAs,
}) => {
  // This reads the HTML as the server sends it, before a browser has run or changed anything in
  // it.
  const rendered = async () => (await request.get('/es/static/politica-de-cookies')).text();
  expect(await rendered()).toMatch(/<th[^>]*>language<\/th>/);

  await signIn('adm1');
  await open('/es/admin/config/lopd/cookies');
  await choose(page, 'Plantilla', 'Club');
  await expect(page.getByText('Escribe el texto del club')).toBeVisible();
  await page.locator('.ql-editor').fill('   ');
  await saveButton(page).click();
  await expect(page.getByText('Escribe el texto del club')).toBeVisible();
  await page.locator('.ql-editor').fill('Solo técnicas');
  // The strict comparison also proves that the other legal texts are not sent along.
  expect(await save(page, '/clubs/1/legalConfig')).toEqual({ cookiesPol: true, cookiesText: '<p>Solo técnicas</p>' });

  const cookiesText = '<p onclick="alert(1)">Solo técnicas</p><script>alert(2)</script>';
  // The call goes past the editor, which would not produce such markup from typed text.
  await callAs('adm1', 'PATCH', '/clubs/1/legalConfig', { cookiesText });
  // The paragraph must have lost its attribute, and no script may follow it directly. The pattern
  // stops after the first letters, so it does not matter how the accented letter is written in the
  // HTML.
  expect(await rendered()).toMatch(/id="static-page"[^>]*><p>Solo t[^<]*<\/p>(?!<script)/);
  await open('/es/static/politica-de-cookies');
  await expect(page.locator('#static-page')).toHaveText('Solo técnicas');
  await expect(page.locator('#static-page :is(script, [onclick])')).toHaveCount(0);
});

test('a text that somebody has typed is not lost because a colleague has chosen the template', async ({
  page,
  signIn,
  open,
  callAs,
}) => {
  await signIn('edi1');
  await open('/es/admin/config/lopd/privacy_policy');
  await page.locator('.ql-editor').fill('Nuevo texto');
  // The colleague's change comes after the page has loaded and the text is typed, so the form
  // still rests on the older state when it is saved.
  await callAs('adm1', 'PATCH', '/clubs/1/legalConfig', { privacyPol: false });
  await saveButton(page).click();
  const question = page.getByRole('alertdialog');
  await expect(question.getByRole('listitem')).toHaveText(['Texto propio del club: vacío, tú: Nuevo texto']);
  await question.getByRole('button', { name: 'Guardar lo mío' }).click();
  await expect(question).toBeHidden();
  // The save begins once the question has closed.
  await expect(page.getByText('Se han guardado los cambios.')).toBeVisible();
  await open('/es/static/politica-de-privacidad');
  await expect(page.locator('#static-page')).toHaveText('Nuevo texto');
});

test("the operator answers for a club without a tax number, and when the club's texts fail to load", async ({
  page,
  open,
  disturbApi,
  baseURL,
}) => {
  const text = page.locator('#static-page');
  await open(`${baseURL!.replace('localhost', 'club2.localhost')}/ca/static/politica-de-privacidad`);
  await expect(text).toContainText('Titular: Club Platform Demo S.L.');
  await expect(text).not.toContainText(/puigserena/i);

  // From here on the club's own texts cannot be loaded, and the page has to fall back on the
  // operator.
  await disturbApi('/clubs/*/legalConfig', { status: 500 });
  await open('/es/static/condiciones-de-uso');
  await expect(text).toContainText('Titular: Club Platform Demo S.L.');
});
