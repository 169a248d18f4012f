/*
 * Checks that people, their tutors and the office can correct accounts, personal and medical data,
 * addresses, passwords and payment data, and that nothing else is changed on the way. A test fills
 * a form, saves it and then looks at the reloaded page or asks the server through `callAs`. Many
 * put a colleague's change between opening and saving, because a page may send back just what was
 * touched in it. Others let a request fail or a session end, and check that the typed text and the
 * message fit what happened.
 */
import { button, choose as chooseIn, field, group, select } from './controls.ts';
import { demoPassword, expect, test } from './fixtures.ts';
import { choose, dialogOf, press, rowMenu, rowOf, rowsOf } from './members.ts';
import { confirm, goInside, pdfOf, pickFile, save, saved, settings } from './people-steps.ts';

test('a new user name is saved with the other fields, and the address follows it', async ({ page, signIn }) => {
  await signIn('pla1');
  await page.goto(settings('pla1', 'basics'));
  await field(page, 'Nombre de usuario').fill('adm1');
  await button(page, 'Guardar cambios').click();
  // The name belongs to somebody else, so the server refuses it and the page must stay open for
  // another try.
  await expect(page.getByText('ya está en uso').first()).toBeVisible();
  await expect(page.getByRole('link', { name: 'Roles y equipos' })).toHaveCount(0);

  await field(page, 'Nombre de usuario').fill('vega_7');
  await field(page, 'Escribe tu biografía').fill('Base & capitana');
  await page.getByRole('switch', { name: 'Privacidad' }).click();
  // Aborts just the request that carries a biography and passes others on, so a save that is split
  // into several requests fails in part. A body may be absent, hence the `?.`.
  await page.route(/\/users\/\d+$/, (route) =>
    route.request().postDataJSON()?.biography ? route.abort() : route.fallback(),
  );
  await button(page, 'Guardar cambios').click();
  await expect(page.getByRole('alert')).toBeVisible();
  await page.unroute(/\/users\/\d+$/);
  // Tried again with the way clear, this has to finish what the first attempt left undone, whether
  // or not the new name was already stored.
  await button(page, 'Guardar cambios').click();
  await expect(page).toHaveURL(settings('vega_7', 'basics'));
  // Links elsewhere on the page are built from the user name as well, so they have to follow it
  // too.
  await expect(page.locator('a[href$="/user/vega_7/settings/password"]')).toBeVisible();
  await page.reload();
  await expect(field(page, 'Escribe tu biografía')).toHaveValue('Base & capitana');
  await expect(page.getByRole('switch', { name: 'Privacidad' })).toBeChecked();
});

test("an administrator's corrections of a member's account are all kept", async ({ page, signIn }) => {
  await signIn('adm1');
  await page.goto('/es/admin/users/edit/pla2/basics');
  await field(page, 'Nombre de usuario').fill('leo_14');
  await page.locator('input[type=email]').fill('leo@correo.example');
  await field(page, 'Escribe tu biografía').fill('Base del infantil');
  await page.getByRole('switch', { name: 'Privacidad' }).click();
  await page.locator('app-image-cropper-manager input').setInputFiles('src/assets/img/default-user.jpg');
  // Cutting becomes possible once the chosen picture has been read. Saving earlier could leave it
  // out.
  await expect(button(page, 'Recortar')).toBeEnabled();
  // Listens before the save and is awaited before the reload, which would break off an upload that
  // is still running.
  const photo = page.waitForResponse((response) => response.url().endsWith('/users/1007/logo') && response.ok());
  await button(page, 'Guardar cambios').click();
  await photo;
  await expect(page).toHaveURL('/es/admin/users/edit/leo_14/basics');
  await page.reload();
  await expect(page.locator('input[type=email]')).toHaveValue('leo@correo.example');
  await expect(field(page, 'Escribe tu biografía')).toHaveValue('Base del infantil');
  await expect(page.getByRole('switch', { name: 'Privacidad' })).toBeChecked();
});

test('whoever saves an older page leaves the privacy that somebody else has set meanwhile', async ({
  page,
  signIn,
  openBrowser,
  callAs,
}) => {
  // 1008 is tut1 and 1007 is pla2. The privacy of the child can be reached by this link between
  // the two and by the child's own account.
  const link = '/clubs/1/users/1008/supervised/1007';
  await signIn('pla2');
  await page.goto(settings('pla2', 'basics'));
  // Waits until the page shows the old state, so that the change by the tutor really comes after
  // it was read.
  await expect(page.getByRole('switch', { name: 'Privacidad' })).not.toBeChecked();
  await callAs('tut1', 'PATCH', link, { dataPrivacy: true, locked: false, publicationPermissions: true });
  await field(page, 'Escribe tu biografía').fill('Hola');
  // Just the biography was touched. If the page also sent its old privacy, it would undo what the
  // tutor has set.
  await save(page, /\/users\/1007$/);
  await expect(page.getByRole('switch', { name: 'Privacidad' })).toBeChecked();
  // Reads the profile as the server delivers it, before any script runs. A text that was merely
  // hidden on the page would still be found here.
  expect(await (await (await openBrowser()).request.get('/es/user/pla2')).text()).not.toContain('Hola');

  await signIn('tut1');
  await page.goto(settings('tut1', 'supervised/pla2/basics'));
  await expect(page.getByRole('switch', { name: 'Privacidad' })).toBeChecked();
  // The same with the parts exchanged: now the child changes the privacy while the tutor's page is
  // open.
  await callAs('pla2', 'PATCH', '/users/1007', { dataPrivacy: false });
  await page.getByRole('switch', { name: 'Puede publicar' }).click();
  await save(page, /\/users\/1007$/);
  // Privacy is false because the child's change stands. Publishing was set to true above and is
  // switched off by the one click, so it is false as well.
  expect(await callAs('tut1', 'GET', link)).toMatchObject({ dataPrivacy: false, publicationPermissions: false });
});

test("an older page of a child's data leaves what somebody else has changed meanwhile", async ({
  page,
  signIn,
  callAs,
}) => {
  await signIn('tut1');
  await page.goto(settings('tut1', 'supervised/pla2/medical'));
  await field(page, 'Nutrición').fill('Sin lactosa');
  // Written while the tutor's page is open, and in another field than hers. After the save both
  // have to be there, hers from the form and this one from the server.
  await callAs('adm1', 'PATCH', '/clubs/1/users/1007/medical', { allergies: 'Frutos secos' });
  await save(page, /medical$/);
  await expect(field(page, 'Alergias o problemas de salud')).toHaveValue('Frutos secos');
  await expect(field(page, 'Nutrición')).toHaveValue('Sin lactosa');
  // The form takes over new values after the save, and the keyboard focus must not get lost in
  // that.
  await expect(button(page, 'Guardar cambios')).toBeFocused();

  await page.goto(settings('tut1', 'supervised/pla2/personalData'));
  await field(page, 'Colegio').fill('Marjal');
  // The changes lie in three different parts of the user, namely club data, address and document,
  // and each must survive a save that was about the school.
  await callAs('adm1', 'PATCH', '/users/1007', {
    clubId: '1',
    userClub: { phone1: '600333444' },
    userAddress: [{ id: '10071', address: 'Calle Nueva, 3' }],
    userDocumentation: [{ id: '10071', identificationDocument: '12345678Z' }],
  });
  await save(page, /\/users\/1007$/);
  await expect(field(page, 'Teléfono')).toHaveValue('600333444');
  await expect(field(page, 'Dirección')).toHaveValue('Calle Nueva, 3');
  await expect(field(page, 'Número de documento')).toHaveValue('12345678Z');
  await expect(field(page, 'Colegio')).toHaveValue('Marjal');

  // This page stays as it is after a save, and the next one sends only what was touched since.
  await page.goto(settings('tut1', 'supervised/pla2/club'));
  await field(page, 'Colegio').fill('Alameda');
  await save(page, /\/clubs\/1\/users\/1007$/);
  // Ribera replaces Alameda on the server while the page still shows Alameda. The next save is
  // about the class, so sending the school along would bring Alameda back.
  await callAs('adm1', 'PATCH', '/clubs/1/users/1007', { school: 'Ribera' });
  await field(page, 'Clase').fill('B');
  await save(page, /\/clubs\/1\/users\/1007$/);
  expect(await callAs('adm1', 'GET', '/clubs/1/users/1007')).toMatchObject({ school: 'Ribera', grade: 'B' });
});

test('a tutor changes no privacy of a child whose account the club has not opened', async ({ page, signIn }) => {
  await signIn('tut1');
  await page.goto(settings('tut1', 'supervised/new2/basics'));
  await expect(page.getByRole('switch', { name: 'Privacidad' })).toBeDisabled();
  await expect(page.getByRole('switch', { name: 'Puede publicar' })).toBeDisabled();
  // The rest of the account can be edited all the same, so the two locked switches must not block
  // the save.
  await field(page, 'Escribe tu biografía').fill('Hola');
  await save(page, /\/users\/\d+$/);
});

// Two addresses that are easily damaged on the way: none at all, and one with a plus sign, which
// turns into a space where a query is read without escaping.
for (const [username, email] of [
  ['nomail1', ''],
  ['plus1', 'sonia+club@correo.example'],
]) {
  test(`${username} saves the account without touching the e-mail address`, async ({ page, signIn }) => {
    await signIn(username);
    await page.goto(settings(username, 'basics'));
    await expect(page.locator('input[type=email]')).toHaveValue(email);
    await field(page, 'Escribe tu biografía').fill('Hola');
    await page.locator('app-image-cropper-manager input').setInputFiles('src/assets/img/default-user.jpg');
    await expect(button(page, 'Recortar')).toBeEnabled();
    await save(page, /\/users\/\d+$/);
    await expect(field(page, 'Escribe tu biografía')).toHaveValue('Hola');
    // Not the old photo, which the browser still holds.
    for (const place of ['app-picture-editor', 'app-navbar-vertical'])
      await expect(page.locator(`${place} img`)).toHaveAttribute('src', /^data:image/);
  });
}

test("personal data keep a new passport, and leave the club's own fields alone", async ({ page, signIn, callAs }) => {
  await signIn('pla1');
  await page.goto(settings('pla1', 'personalData'));
  await expect(page).toHaveTitle(/^Datos personales - /);
  await button(page, 'Añadir documento').click();
  // The office changes the membership after the page was opened. The player's save must not send
  // back the older value.
  await callAs('adm1', 'PATCH', '/clubs/1/users/1006', { member: true });
  const passport = group(page, 'Número de documento 2');
  await chooseIn(select(passport, 'Tipo'), 'Pasaporte');
  await field(passport, 'Número de documento').fill('PAA123456');
  await button(passport, 'Añadir imagen del anverso').click();
  await pickFile(page, 'src/assets/img/default-user.jpg');

  const exitTime = field(page, 'Hora de salida del colegio');
  // The last minute of a day is 23:59, so 24:00 is refused, and the focus goes to the field at
  // fault.
  await exitTime.fill('24:00');
  await button(page, 'Guardar cambios').click();
  await expect(exitTime).toBeFocused();
  await exitTime.fill('7:05');
  await save(page, /\/users\/1006$/);
  // Asked repeatedly, since the document may be stored a moment after the response that `save`
  // waits for.
  await expect
    .poll(async () => (await callAs('adm1', 'GET', '/users?username=pla1&expands=documentation'))[0].userDocumentation)
    .toHaveLength(2);
  // 7:05 is completed to 07:05 on the way, and the membership set by the office has stayed.
  expect(await callAs('adm1', 'GET', '/clubs/1/users/1006')).toMatchObject({ member: true, exitTime: '07:05' });

  await page.reload();
  await expect(field(page, 'Número de documento').last()).toHaveValue('PAA123456');
  // The picture is shown from a `blob:` address, made in the browser from data that it has already
  // fetched.
  await expect(page.locator('app-document-file img')).toHaveAttribute('src', /^blob:/);
  await page.locator('app-document-file img').click();
  // The event can follow the click at once, so the wait for it is set up before.
  const download = page.waitForEvent('download');
  await page.locator('.pswp').getByRole('link', { name: 'Descargar' }).click();
  // The file is named after the label of the document and not after the picture that was uploaded.
  expect((await download).suggestedFilename()).toMatch(/^Número de documento 2\.jpg$/);
  await page.keyboard.press('Escape');
  // Takes away the picture alone; the number of the passport has to outlast it.
  await button(page, 'Eliminar imagen').click();
  await save(page, /\/users\/1006$/);
  await page.reload();
  await expect(field(page, 'Número de documento').last()).toHaveValue('PAA123456');
  await expect(page.locator('app-document-file')).toHaveCount(0);
  await button(page, 'Añadir documento').click();
  // The third document is the one just added, as counting starts at 0. A passport exists already,
  // so the type can't be chosen a second time.
  await page.getByRole('combobox', { name: 'Tipo' }).nth(2).click();
  await expect(page.getByRole('option', { name: 'Pasaporte' })).toBeDisabled();
});

test('what people correct in their own data counts at once, without another sign-in', async ({ page, signIn }) => {
  await signIn('pla1');
  await page.goto(settings('pla1', 'basics'));
  await field(page, 'Escribe tu biografía').fill('Base y capitana');
  await save(page, /\/users\/1006$/);
  await page.goto(settings('pla1', 'personalData'));
  await field(page, 'Nombre').fill('Vera');
  await field(page, 'Fecha de nacimiento').fill('01/03/2001');
  await save(page, /\/users\/1006$/);
  // The menu shows the new name without a reload, so the save must also renew what the page knows
  // of the signed-in user.
  await expect(page.getByRole('button', { name: 'Vera' })).toBeVisible();
  await goInside(page, '/es/user/pla1/home');
  await expect(page.locator('app-user-home')).toContainText('Base y capitana');
  // The registrations' limits of age are held against this day.
  const { me } = await page.evaluate(() => JSON.parse(localStorage.getItem('currentUser')!));
  // Typed as 01/03/2001, the day first, and kept as 2001-03-01. Reading the month first would give
  // 3 January.
  expect(me.birthdate).toBe('2001-03-01');
});

test('an emptied postal code stays empty, and a changed country waits for its regions', async ({
  page,
  signIn,
  stubApi,
}) => {
  await signIn('pla1');
  await page.goto(settings('pla1', 'contact'));
  // Eight digits, one fewer than the shortest number allowed. The field is emptied again so that
  // it does not block the save.
  await field(page, 'Teléfono 2').fill('12345678');
  await expect(page.getByText('entre 9 y 15')).toBeVisible();
  await field(page, 'Teléfono 2').clear();
  await field(page, 'Código postal').clear();
  await save(page, /\/users\/1006$/);
  await page.reload();
  // The town can be chosen once the lists of the address have been read. Checked before that, an
  // empty postal code might just not be filled in yet.
  await expect(page.getByRole('combobox', { name: 'Ciudad' })).toBeEnabled();
  await expect(field(page, 'Código postal')).toHaveValue('');

  const writes: string[] = [];
  // Set up after the first save, so that it records nothing but the attempts made from here on.
  page.on('request', (request) => request.method() === 'PATCH' && writes.push(request.url()));
  await stubApi(/\/regions$/, { status: 500 });
  await page.getByRole('combobox', { name: 'País' }).first().click();
  await page.getByRole('option', { name: 'Francia' }).click();
  await expect(page.locator('app-address-row app-load-failed')).toBeVisible();
  // The regions could not be read, so the page can't know whether one is needed. It must hold the
  // save back instead of storing a country without its region.
  await button(page, 'Guardar cambios').click();
  await expect(page.getByRole('combobox', { name: 'Región' })).toBeDisabled();
  expect(writes).toEqual([]);
});

test('a new country needs its region and town, unless it has none', async ({ page, signIn, callAs }) => {
  await signIn('pla1');
  await page.goto(settings('pla1', 'contact'));
  await choose(page, 'País', 'Francia');
  await expect(page.getByRole('combobox', { name: 'Región' })).toBeEnabled();
  // France has regions and none is chosen, so the save stops and the focus goes to the field that
  // is lacking.
  await button(page, 'Guardar cambios').click();
  await expect(page.getByRole('combobox', { name: 'Región' })).toBeFocused();
  await page.getByRole('combobox', { name: 'País' }).first().click();
  await page.getByRole('option', { name: 'Argentina' }).click();
  // Until the page has read that there are no regions, it does not save the country.
  await expect(async () => {
    // The click is part of what is repeated, because a save refused too early is not made up for
    // by the page. Each round looks for the message for a second.
    await button(page, 'Guardar cambios').click();
    await expect(page.getByText(saved)).toBeVisible({ timeout: 1000 });
  }).toPass();
  const [user] = await callAs('pla1', 'GET', '/users?username=pla1&expands=address');
  // Region and town have to be null: what belonged to the former country must not stay behind.
  expect(user.userAddress).toMatchObject([{ countryId: '32', regionId: null, townId: null }]);
});

test("an administrator changes a client's name and tax id, and returns to the list", async ({ page, signIn }) => {
  await signIn('adm1');
  await page.goto('/es/admin/accounting/clients/list/clients');
  // Takes the first cell with a letter or digit in it, so a cell that holds just a box or a
  // picture is not the one clicked.
  await rowsOf(page).first().getByRole('cell').filter({ hasText: /\w/ }).first().click();
  await expect(page).toHaveURL(/users\/clients\/\d+\/transactions$/);
  await page.locator('app-navbar-tabs a[href$="/contact"]').click();
  const [name, taxId] = [field(page, 'Nombre'), field(page, 'CIF')];
  // A tax id in the field means that the client has been loaded. Emptying the name before that
  // could be undone by the data as they arrive.
  await expect(taxId).not.toHaveValue('');
  await name.clear();
  await button(page, 'Guardar cambios').click();
  // The name is required and the tax id is not, which is why the second can be saved empty below.
  await expect(name).toBeFocused();
  await name.fill('Náutica & Hijos');
  await taxId.clear();
  await save(page, /\/users\/\d+$/);
  await expect(name).toHaveValue('Náutica & Hijos');
  await expect(taxId).toHaveValue('');
  // The first tab leads back to the list, which has to show the new name.
  await page.locator('app-navbar-tabs a').first().click();
  await expect(rowOf(page, 'Náutica & Hijos')).toBeVisible();
});

test('the back tab leads to the page that opened the person', async ({ page, signIn }) => {
  await signIn('adm1');
  await page.goto('/es/admin/users/category/1');
  await rowMenu(rowsOf(page).first(), 'Editar perfil');
  await expect(field(page, 'Nombre')).toBeVisible();
  // The person was opened from a category and not from the usual list, so the tab has to remember
  // where the visit began.
  await page.locator('app-navbar-tabs a').first().click();
  await expect(page).toHaveURL('/es/admin/users/category/1');
});

test('the password changes only with the current one and an exact repetition', async ({ page, open, signIn }) => {
  await signIn('pla1');
  await page.goto(settings('pla1', 'password'));
  // The three fields are told apart by their order: current, new, repeated.
  const [current, next, repeated] = [0, 1, 2].map((index) => page.locator('input[type=password]').nth(index));
  await current.fill('otra');
  await next.fill('Nueva');
  // Differs from the new password by one capital letter. With that corrected, the wrong current
  // password is the next thing to be refused, and so each save gets one step further.
  await repeated.fill('nueva');
  await button(page, 'Guardar cambios').click();
  await expect(repeated).toHaveAttribute('aria-invalid', 'true');
  await repeated.fill('Nueva');
  await button(page, 'Guardar cambios').click();
  await expect(page.getByText('La contraseña actual es incorrecta')).toBeVisible();
  await current.fill(demoPassword);
  await button(page, 'Guardar cambios').click();
  await expect(page.getByText('Contraseña cambiada')).toBeVisible();

  // Removes the signed-in user that the browser keeps, so that the login form can be used with the
  // new password.
  await page.evaluate(() => localStorage.removeItem('currentUser'));
  await open('/es/auth/login');
  await page.locator('input[autocomplete=username]').fill('pla1');
  await page.locator('input[type=password]').fill('Nueva');
  await page.keyboard.press('Enter');
  await expect(page.getByRole('button', { name: 'Vega' })).toBeVisible();
});

test('a right password is not called wrong because the session has ended', async ({ page, signIn, endSessions }) => {
  await signIn('pla1');
  await page.goto(settings('pla1', 'password'));
  for (const [index, password] of [demoPassword, 'Nueva', 'Nueva'].entries())
    await page.locator('input[type=password]').nth(index).fill(password);
  // The session ends after the fields are filled, so it is the save that meets it, with a current
  // password that is right.
  await endSessions();
  await button(page, 'Guardar cambios').click();
  await expect(page.getByRole('alert').first()).toContainText('Tu sesión ha caducado');
  // Looked for after the message about the session has come; before that, its absence would prove
  // nothing.
  await expect(page.getByText('La contraseña actual es incorrecta')).toHaveCount(0);
});

test('people save their data although the office has renamed them, and given their name to somebody else', async ({
  page,
  signIn,
  callAs,
}) => {
  await signIn('pla1');
  await page.goto(settings('pla1', 'personalData'));
  await field(page, 'Nombre').fill('Vera');
  await callAs('adm1', 'PATCH', '/users/1006', { clubId: '1', username: 'vega_7' });
  // The order counts: pla1 is free only after 1006 has been renamed. From here on, the name in the
  // address of the open page belongs to fan1.
  await callAs('adm1', 'PATCH', '/users/1010', { clubId: '1', username: 'pla1' });
  // The save has to go by the id. By the name, it would reach the person who is called pla1 now.
  await save(page, /\/users\/1006$/);
  await expect(field(page, 'Primer apellido')).toHaveValue('Sahuquillo');
  const [renamed] = await callAs('adm1', 'GET', '/users?username=vega_7');
  expect(renamed).toMatchObject({ id: '1006', firstName: 'Vera' });
  // Menus and links go by this name.
  const session = () => page.evaluate(() => JSON.parse(localStorage.getItem('currentUser')!).me.username);
  // The browser's copy of the user is renewed at some point after the save, so it is asked until
  // the new name is there.
  await expect.poll(session).toBe('vega_7');
});

test('a link with the former name of a renamed user leads to their own page', async ({
  page,
  open,
  signIn,
  callAs,
}) => {
  await signIn('pla1');
  await open('/es/user/mem1/home');
  await callAs('adm1', 'PATCH', '/users/1006', { clubId: '1', username: 'vega_7' });
  // The browser still knows the user as pla1 when the link is followed. The page has to find out
  // the new name and put it into the address.
  await goInside(page, settings('pla1', 'personalData'));
  await expect(page).toHaveURL(settings('vega_7', 'personalData'));
  await expect(field(page, 'Primer apellido')).toHaveValue('Sahuquillo');
});

test('only the notice that was turned off stays off', async ({ page, signIn }) => {
  await signIn('pla1');
  await page.goto(settings('pla1', 'notifications'));
  await page.getByRole('switch', { name: 'Por correo' }).first().click();
  await save(page, /notifications$/);
  await page.reload();
  await expect(page.getByRole('switch', { name: 'Por correo' }).first()).not.toBeChecked();
  // Counts the switches that are off on the whole page, so a save that turned off a second notice
  // would be noticed.
  await expect(page.getByRole('switch', { checked: false })).toHaveCount(1);
});

test('a tutor who has lost a child meanwhile is told so, and the open list follows', async ({
  page,
  signIn,
  callAs,
}) => {
  await signIn('tut1');
  await page.goto(settings('tut1', 'supervised'));
  const child = page.getByRole('row', { name: 'Leo' });
  await expect(child).toBeVisible();
  // Ends the link between the child and the tutor while the row is still on her screen, so the
  // click below follows an outdated list.
  await callAs('adm1', 'DELETE', '/clubs/1/supervised/1007/manager/1008?force=true');
  await child.getByText('Leo').click();
  await expect(page.getByRole('alert')).toContainText('No tiene permisos');
  // After the refusal the list must be read again: Leo leaves it and Noa, who is still hers,
  // stays.
  await expect(child).toHaveCount(0);
  await expect(page.getByRole('row', { name: 'Noa' })).toBeVisible();
});

// `page` is the name of the path here, so the browser page is called `window` inside the test.
for (const page of ['basics', 'privacy']) {
  test(`a tutor who has lost a child meanwhile is not told that its ${page} is saved`, async ({
    page: window,
    signIn,
    callAs,
  }) => {
    await signIn('tut1');
    // The fragment carries the id of the child, in the same form as the address that the list of
    // children opens.
    await window.goto(`${settings('tut1', `supervised/pla2/${page}`)}#1007`);
    await window.getByRole('switch', { name: 'Puede iniciar sesión' }).click();
    await callAs('adm1', 'DELETE', '/clubs/1/supervised/1007/manager/1008?force=true');
    await button(window, 'Guardar cambios').click();
    await expect(window.getByRole('alert').first()).toContainText('No tiene permisos');
    // Part of a save might go through while the rest is refused, so the message of success must
    // not stand beside the refusal.
    await expect(window.getByText(saved)).toHaveCount(0);
  });
}

test("a tutor opens a child's account from the list, and blocks their access", async ({ page, signIn, callAs }) => {
  await signIn('tut1');
  await page.goto(settings('tut1', 'supervised'));
  await rowOf(page, 'Leo').getByText('Leo').click();
  await expect(page).toHaveURL(/supervised\/pla2\/basics#1007$/);
  await page.getByRole('switch', { name: 'Puede iniciar sesión' }).click();
  await save(page, /\/users\/1007$/);
  // The switch says that the child may sign in and the server stores the opposite, so turning it
  // off gives `locked: true`.
  expect(await callAs('tut1', 'GET', '/clubs/1/users/1008/supervised/1007')).toMatchObject({ locked: true });
  await page.locator('app-navbar-tabs a').first().click();
  await expect(page).toHaveURL(settings('tut1', 'supervised'));
});

test('a medical document is stored once, and the check keeps its day', async ({ page, signIn, callAs }) => {
  await signIn('adm1');
  await page.goto(settings('pla2', 'medical'));
  for (const name of ['Roles y equipos', 'Datos Médicos']) await expect(page.getByRole('link', { name })).toBeVisible();
  await field(page, 'Fecha del reconocimiento médico').fill('01/03/2026');
  await button(page, 'Añadir documento').click();
  await pickFile(page, pdfOf(100));
  await save(page, /medical$/);
  await expect(page.getByRole('link', { name: 'Documento médico' })).toHaveAttribute('href', /^blob:/);
  // The same page is saved a second time. The document is stored by now, and must not be sent once
  // more.
  await save(page, /medical$/);
  const [user] = await callAs('adm1', 'GET', '/users?username=pla2&clubId=1&expands=documentation,extraMedical');
  // Typed as 01/03/2026, the day first. A shift between time zones would show here as the last day
  // of February.
  expect(user.userMedical.reconDate).toBe('2026-03-01');
  // Counts the mark of a medical document in the text of the whole list. Two of them would mean
  // that the second save stored it again.
  expect(JSON.stringify(user.userDocumentation).match(/"MED"/g)).toHaveLength(1);
});

test('a person changes their bank account, cards and mandates', async ({ page, context, signIn }) => {
  // The test reads the clipboard itself, which the browser allows only with this permission.
  await context.grantPermissions(['local-network-access', 'clipboard-read']);
  await signIn('pla1');
  await page.goto(settings('pla1', 'payment'));
  const account = page.locator('#bank-account');
  // Country code, 18 stars and 4 digits make the 24 characters of a Spanish IBAN. Copying has to
  // give the number in full although it is still masked on the page.
  await expect(account).toContainText(/ES\*{18}\d{4}/);
  await button(account, 'Copiar: IBAN').click();
  expect(await page.evaluate(() => navigator.clipboard.readText())).toMatch(/^ES\d{22}$/);
  await button(account, 'Ver: IBAN').click();
  await expect(account).toContainText(/ES\d{22}/);
  await button(account, 'Cambiar datos: Datos de pago').click();
  await confirmWarning();
  await field(page, 'IBAN').fill('ES00 1234');
  await press(page, 'Confirmar datos');
  await expect(page.getByText('Revisa el IBAN')).toBeVisible();
  // Small letters and spaces are accepted and have to be gone from the number that is shown
  // afterwards.
  await field(page, 'IBAN').fill('es91 2100 0418 4502 0005 1332');
  await press(page, 'Confirmar datos');
  await expect(account).toContainText('ES9121000418450200051332');

  await button(page.locator('#card-processor'), 'Añadir: Tarjeta').click();
  await confirmWarning();
  await page.getByLabel('Caducidad').fill('12/40');
  await page.getByLabel('CVC').fill('123');
  await page.getByLabel('Número de tarjeta').fill('4000000000000341');
  await press(page, 'Confirmar datos');
  // The refusal appears at the field and leaves the dialog open, so another number can be tried in
  // it.
  await expect(dialogOf(page).locator('.field-error')).toContainText('tarjeta');
  await page.getByLabel('Número de tarjeta').fill('4242424242424242');
  await press(page, 'Confirmar datos');
  await expect(page.locator('#card-processor')).toContainText('**** 4242');

  await button(page.locator('#card-gateway'), 'Añadir: Tarjeta (TPV virtual)').click();
  await confirmWarning();
  // The gateway opens in a page of its own. The wait for it starts together with the press, so
  // that it can't be missed.
  const [gateway] = await Promise.all([page.context().waitForEvent('page'), press(page, 'Abrir la pasarela')]);
  await button(gateway, 'Pagar').click();
  await expect(gateway.getByText('autorizada')).toBeVisible();
  // The payment ends in the other page, so the user says in the dialog that it is done, and the
  // linked card is shown after that.
  await press(page, 'Ya he terminado');
  await expect(page.getByText('Hay una tarjeta vinculada.')).toBeVisible();

  await button(page, 'Añadir mandato').click();
  // 1,572,864 bytes are 1.5 × 1024 × 1024, and already too many. The file below is one byte
  // smaller and is taken, so the limit itself is excluded.
  await page.locator('#upload-input-dialog').setInputFiles(pdfOf(1_572_864));
  await expect(dialogOf(page).getByRole('alert')).toContainText(/tamaño|grande|MB/);
  await pickFile(page, pdfOf(1_572_863));
  await expect(page.locator('#mandates')).toContainText('papel.pdf');
  // The person may add a mandate but gets no button to delete one, which the accountant does have
  // in a later test.
  await expect(button(page, 'Eliminar mandato')).toHaveCount(0);

  // Declared at the end but usable above, as functions are hoisted. The warning comes before each
  // payment dialog, and has to be accepted for the dialog to open.
  async function confirmWarning() {
    await button(page.locator('app-confirm-dialog'), 'Aceptar').click();
    await expect(page.locator('app-user-edit-payment-dialog')).toBeVisible();
  }
});

test('texts that only a sign-up takes do not keep a person from changing the rest', async ({
  page,
  signIn,
  callAs,
}) => {
  const account = { owner: 'María del Carmen García-Rodríguez', ownerIdentificationDocument: 'PA1234567' };
  const iban = 'ES7921000813610123456789';
  await callAs('adm1', 'POST', '/clubs/1/users/1006/iban', { ...account, iban });
  // A text that is no time of day, stored past the form. The form must let it stand as long as
  // nobody touches it, or nothing else on the page could be saved.
  await callAs('adm1', 'PATCH', '/clubs/1/users/1006', { exitTime: 'a las cinco' });
  await signIn('pla1');
  await page.goto(settings('pla1', 'personalData'));
  await field(page, 'Teléfono').fill('+34 612 00 00 01');
  await save(page, /\/users\/1006$/);
  // The plus becomes 00 and the spaces go, so +34 612 00 00 01 is stored as 0034612000001.
  const kept = { exitTime: 'a las cinco', phone1: '0034612000001' };
  expect(await callAs('adm1', 'GET', '/clubs/1/users/1006')).toMatchObject(kept);

  await page.goto(settings('pla1', 'payment'));
  await button(page, 'Cambiar datos: Datos de pago').click();
  await press(page, 'Aceptar');
  await field(page, 'IBAN').fill('ES91 2100 0418 4502 0005 1332');
  await press(page, 'Confirmar datos');
  await expect(page.getByRole('dialog')).toHaveCount(0);
  const stored = await callAs('adm1', 'GET', '/clubs/1/users/1006/iban');
  // Compared as a whole: the IBAN is new, and the owner and the document are as they were stored
  // at the start.
  expect(stored).toEqual({ ...account, iban: 'ES9121000418450200051332' });
});

test('changing a bank account lists the pending debits that it serves, and leads to who pays the others', async ({
  page,
  signIn,
}) => {
  await signIn('tut1');
  await page.goto('/es/user/tut1/settings/supervised/pla2/payment');
  const payer = page.getByText('que paga Teresa Quesada');
  await expect(payer).toBeVisible();
  await button(page.locator('#bank-account'), 'Añadir: Datos de pago').click();
  await expect(dialogOf(page)).toContainText('que paga Teresa Quesada');
  // Seen from the child's page, the dialog points to the tutor as the payer. The list of debits
  // that would use the new account belongs to her own page.
  await expect(dialogOf(page)).not.toContainText(/se usarán también|Seguro deportivo/);
  // The link opens a second window, so the dialog with its entries stays open in the first one.
  const [own] = await Promise.all([
    page.waitForEvent('popup'),
    dialogOf(page).getByRole('link', { name: 'Datos de pago' }).click(),
  ]);
  await expect(own).toHaveURL(settings('tut1', 'payment'));
  await own.close();

  await page.goto(settings('tut1', 'payment'));
  await button(page.locator('#bank-account'), 'Cambiar datos: Datos de pago').click();
  // The dialog tells two groups apart: debits that will use the new account, and those that stay
  // with the former one. The `s` flag lets the pattern run over several lines.
  await expect(dialogOf(page)).toContainText(
    /se usarán también.*Torneo de primavera.*cuenta anterior: Seguro deportivo .35,00/s,
  );
  await expect(payer).toHaveCount(0);
  await press(page, 'Cancelar');
  await expect(page.getByRole('dialog')).toHaveCount(0);
});

test('an account can be corrected while the movements cannot be read', async ({ page, signIn, stubApi }) => {
  await signIn('tut1');
  // The list of debits can't be filled from here on, but correcting an account must not depend on
  // it.
  await stubApi(/accounting\/transactions$/, { status: 500 });
  await page.goto(settings('tut1', 'payment'));
  await expect(button(page.locator('#bank-account'), 'Cambiar datos: Datos de pago')).toBeVisible();
});

test('the office reads that debits need a mandate where no remittance has ever held one of the payer', async ({
  page,
  signIn,
}) => {
  await signIn('adm1');
  const warning = page.locator('#mandates').getByText('Sin mandato, los recibos quedan fuera');
  await page.goto('/es/admin/users/edit/mem1/payment');
  await expect(warning).toBeVisible();
  await page.goto('/es/admin/users/edit/tut1/payment');
  // Neither of the two has a mandate on the page. Waiting for this text first makes sure that the
  // list has been read before the warning is found absent.
  await expect(page.locator('#mandates')).toContainText('No hay ningún mandato de domiciliación');
  await expect(warning).toHaveCount(0);
});

test('a club without a key of the card processor takes no card', async ({ page, signIn, stubApi }) => {
  await signIn('pla1');
  await stubApi(/stripe\/public/, { json: '' });
  await page.goto(settings('pla1', 'payment'));
  await button(page.locator('#card-processor'), 'Añadir: Tarjeta').click();
  await button(page.locator('app-confirm-dialog'), 'Aceptar').click();
  await expect(page.locator('app-user-edit-payment-dialog')).toContainText('NOSTRIPEPK');
  // Without a key the dialog shows its code for that and offers nothing to confirm, so no card
  // number can be sent.
  await expect(button(page, 'Confirmar datos')).toHaveCount(0);
});

test('an accountant deletes a mandate and saves personal data', async ({ page, signIn }) => {
  await signIn('acc1');
  await page.goto('/es/admin/users/edit/pla1/payment');
  // Deletes the second of three, so the two names left below also show that the right one went and
  // that the order stayed.
  await button(page, 'Eliminar mandato').nth(1).click();
  await confirm(page, 'Mandato equipación');
  await expect(page.locator('#mandates .grow')).toHaveText(['Mandato cuota anual.pdf', 'Mandato campus.pdf']);
  await expect(page.getByRole('link', { name: 'Privacidad' })).toHaveCount(0);
  await page.locator('app-navbar-tabs a[href$="/personalData"]').click();
  // Both the address of the user and that of the user within the club end in `/users/1006`. The
  // lookbehind rules out the second, so the save of the user itself is awaited.
  await save(page, /(?<!clubs\/1)\/users\/1006$/);
});

test("every tab of a child's pages opens for the tutor", async ({ page, signIn }) => {
  const failures: string[] = [];
  // Gathers refusals and server errors. A 404 is left out, since it may simply mean that the child
  // has no such data.
  page.on(
    'response',
    (response) => response.status() >= 403 && response.status() !== 404 && failures.push(response.url()),
  );
  await signIn('tut1');
  // Parents look for their children's registrations among their own.
  await page.goto(settings('tut1', 'registrations'));
  await page.getByRole('link', { name: 'Las inscripciones de tus tutelados' }).click();
  await rowOf(page, 'Leo').getByText('Leo').click();
  for (const path of ['general', 'medical', 'calendar', 'teams', 'registrations', 'payment']) {
    await page.locator(`app-navbar-tabs a[href$="/${path}"]`).click();
    await expect(page).toHaveURL(new RegExp(`pla2/${path}$`));
    // Waiting for the spinners to go gives one tab's requests time to be answered, and counted,
    // before the next is opened.
    await expect(page.locator('app-user-view-info app-spinner')).toHaveCount(0);
  }
  expect(failures).toEqual([]);
});

test('the figures of a summary lead to a page that outlasts a reload, and a record tab stays a tab', async ({
  page,
  signIn,
}) => {
  const pending = page.getByRole('button', { name: /^Pendiente:/ });
  await signIn('tut1');
  await page.goto(settings('tut1', 'general'));
  await pending.click();
  // The choice is part of the address, which is why it outlasts the reload below.
  await expect(page).toHaveURL(`${settings('tut1', 'payment')}?status=PENDING`);
  await page.reload();
  await expect(page.getByRole('heading', { name: 'Datos de pago' }).first()).toBeVisible();
  await page.goBack();
  await expect(pending).toBeVisible();

  await signIn('adm1');
  const card = '/es/admin/users/database/full?user=pla1';
  await page.goto(card);
  await pending.click();
  // Inside the administrator's list, the same figure changes the tab of the record and leaves the
  // address alone, unlike in the settings above.
  await expect(page.locator('app-user-list-info [aria-current=page]')).toHaveText('Movimientos');
  await expect(page).toHaveURL(card);

  // The address opens the record once, so a step back shows the list and the next one leaves it.
  await page.goBack();
  await expect(page.getByText('Añadir usuario').first()).toBeVisible();
  await page.goBack();
  await expect(page).not.toHaveURL(card);
});
