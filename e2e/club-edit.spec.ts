/*
 * Edits the club's own data and looks: address, contact, networks, colours, fonts and images, and
 * links its social accounts. Most tests change a form, save it and then look at the running page
 * or read the club back. Several also leave without saving or have a request fail, to see that the
 * page returns to what was stored. The shared upload helper first offers a broken picture and then
 * a real one, while popups and held answers stand in for events outside the page.
 */
import type { Page } from '@playwright/test';
import { choose, closeInfo, save, saveButton, tinyPng } from './club-steps.ts';
import { field } from './controls.ts';
import { apiUrl, expect, test } from './fixtures.ts';

/**
 * The computed value counts whatever rule has set it, so it shows the theme in force and not just
 * an inline style.
 */
const styleOf = (page: Page, variable: string) =>
  page.evaluate((name) => getComputedStyle(document.documentElement).getPropertyValue(name), variable);

async function upload(page: Page): Promise<void> {
  // The file keeps the name and type of a picture but holds text, so the refusal has to come from
  // its content.
  await page.locator('input[type=file]').setInputFiles({ ...tinyPng, buffer: Buffer.from('a text') });
  await expect(page.getByRole('dialog').getByRole('alert')).toContainText('Esta imagen no es válida');
  await expect(page.getByRole('dialog').getByRole('button', { name: 'Aceptar' })).toBeDisabled();
  // The same dialog takes the second file; a refused one must not block it.
  await page.locator('input[type=file]').setInputFiles(tinyPng);
  await page.getByRole('dialog').getByRole('button', { name: 'Aceptar' }).click();
  await expect(page.getByRole('dialog')).toBeHidden();
}

test('a club moves to another country, and its other forms leave its name alone', async ({
  page,
  signIn,
  open,
  callAs,
}) => {
  await signIn('adm1');
  await open('/es/admin/edit');
  await expect(page.getByRole('combobox', { name: 'Población' })).toContainText('Valmarín');
  await choose(page, 'País', 'Francia');
  // A town belongs to its country, so the new country empties the field, which is why the save
  // below is refused.
  await expect(page.getByRole('combobox', { name: 'Población' })).not.toContainText('Valmarín');
  await saveButton(page).click();
  await expect(page.getByText('Este campo es obligatorio')).toBeVisible();
  await choose(page, 'País', 'España');
  await choose(page, 'Provincia', 'Girona');
  await choose(page, 'Población', 'Puigserena');
  const postalCode = page.getByRole('combobox', { name: 'Código Postal' });
  await postalCode.clear();
  await saveButton(page).click();
  // A refused save moves the focus to the field at fault.
  await expect(postalCode).toBeFocused();
  await postalCode.fill('179');
  await page.getByRole('option', { name: '17991' }).click();
  const place = { countryId: '724', regionId: '17', townId: '17900', postalCode: '17991' };
  // The name goes along unchanged, and the exact comparison rules out further fields.
  expect(await save(page, '/clubs/1')).toEqual({ name: 'CD Valmarín', ...place, jerseys: [] });

  await page
    .getByRole('main')
    .getByRole('link', { name: /contacto/i })
    .click();
  await field(page, 'Teléfono').fill('960000999');
  // This form sends its own part and the name, so it cannot overwrite the address saved before.
  expect(Object.keys(await save(page, '/clubs/1'))).toEqual(['name', 'contact']);
  await closeInfo(page, 'Se han guardado los datos');
  await page
    .getByRole('main')
    .getByRole('link', { name: /sociales/i })
    .click();
  await field(page, 'Twitter').clear();
  // Three ways of writing are tried: an address without a scheme gets https, a name with @ becomes
  // a full address, and a name with a space is refused.
  await field(page, 'Facebook').fill('facebook.com/valmarin');
  await field(page, 'Instagram').fill('@cd.valmarin');
  await field(page, 'Youtube').fill('cd valmarin');
  await saveButton(page).click();
  await expect(field(page, 'Youtube')).toBeFocused();
  await field(page, 'Youtube').clear();
  await saveButton(page).click();
  await closeInfo(page, 'Se han guardado los datos');
  const club = await callAs(null, 'GET', '/clubs/1');
  // Clearing Twitter must be stored as an empty text, not skipped as if it had not been touched.
  expect(club).toMatchObject({ editableName: 'CD Valmarín', twitterUrl: '', contact: { phone: '960000999' } });
  await open('/es/more');
  const networks = page.locator('app-menu-strip').getByRole('link', { name: /^(Facebook|Instagram|Twitter|YouTube)$/ });
  // The full list is compared, so networks without an address must not appear.
  expect(await networks.evaluateAll((links) => links.map((link) => link.getAttribute('href')))).toEqual([
    'https://facebook.com/valmarin',
    'https://www.instagram.com/cd.valmarin',
  ]);
});

test('a colour and a font show at once, and stay only if they are saved', async ({ page, signIn, open }) => {
  await signIn('adm1');
  await open('/es/admin/config/seo');
  const fonts = new Set<string>();
  // Listens before the editor opens, so that its first fonts are counted. The set counts a file
  // once, however often it is requested.
  page.on('request', (request) => request.url().includes('/css/fonts/') && fonts.add(request.url()));
  const openEditor = () => page.getByRole('link', { name: 'Personalización' }).click();
  const expectTheme = async (colour: string, font: RegExp) => {
    // Polls because the variables change without any element to wait for.
    await expect.poll(() => styleOf(page, '--primary-zaldek-color')).toBe(colour);
    await expect.poll(() => styleOf(page, '--font-main')).toMatch(font);
  };
  const pick = async (button: string) => {
    await page.getByRole('button', { name: 'Color primario', exact: true }).click();
    // This is the red 128, 0, 0: hue 0, saturation 100 % and lightness 128 / 255 / 2, about 25 %.
    // It is saved below as 0,100,25.
    await page.getByRole('dialog').locator('.hex-text input').fill('#800000');
    await page.getByRole('dialog').getByRole('button', { name: button }).click();
    // When it closes, the focus returns to its button, which would take the next key.
    await expect(page.getByRole('dialog')).toBeHidden();
  };

  await openEditor();
  await pick('Cancelar');
  // Cancelling the picker must undo the colour that it was showing.
  await expectTheme('hsl(214, 84%, 36%)', /Montserrat/);
  await pick('Aceptar');
  // The fonts are counted before the list is scrolled, because every sample that passes by loads its font.
  await page.getByRole('combobox', { name: 'Títulos' }).press('Enter');
  await expect(page.getByRole('listbox').locator('[style*=font-sample]').first()).toBeVisible();
  // Waits for the fonts already being loaded, so the count is not taken too early.
  await page.evaluate(() => document.fonts.ready);
  expect(fonts.size).toBeLessThan(23);
  await page.getByRole('option', { name: 'Oswald', exact: true }).click();
  await expectTheme('hsl(0, 100%, 25%)', /Oswald/);
  await page.goBack();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Aceptar' }).click();
  // Leaving without saving must take back both the colour and the font in the running page.
  await expectTheme('hsl(214, 84%, 36%)', /Montserrat/);

  await openEditor();
  await pick('Aceptar');
  await choose(page, 'Títulos', 'Oswald');
  expect(await save(page, '/clubs/1/color')).toMatchObject({ primaryZaldek: '0,100,25', fontMain: 4 });
  await page.goBack();
  // First the running page must keep the saved theme, then a reload shows that it was stored.
  await expectTheme('hsl(0, 100%, 25%)', /Oswald/);
  await page.reload();
  await expectTheme('hsl(0, 100%, 25%)', /Oswald/);
});

test('a new logo shows in the bar at once, and a removed image stays removed', async ({
  page,
  signIn,
  open,
  stubApi,
}) => {
  await signIn('adm1');
  await open('/es/admin/edit/web');
  const card = (name: string) => page.getByRole('group', { name, exact: true });
  await card('Móvil / App').getByRole('button', { name: 'Subir imagen' }).click();
  await upload(page);
  await card('Carga inicial').getByRole('button', { name: 'Eliminar imagen' }).click();
  await saveButton(page).click();
  // The width of 3 pixels shows that the small test picture has really loaded, and not merely that
  // the address has changed.
  await expect(page.locator('app-navbar-vertical img[src*="navbarApp.png"]')).toHaveJSProperty('naturalWidth', 3);
  await page.getByRole('link', { name: 'SEO' }).click();
  await expect(page).toHaveURL(/seo$/);
  await page.goBack();
  // The one button left offers an upload. A button for removal would mean that the image had come
  // back.
  await expect(card('Carga inicial').getByRole('button')).toHaveText(['Subir imagen']);

  await open('/es/admin/edit/settings');
  const crest = page.getByRole('img', { name: 'Imagen del club' });
  // The upload is refused, so the crest must not switch to a new address. Ending the stub lets the
  // same steps succeed afterwards.
  const endStub = await stubApi(/color/, { method: 'POST', status: 500 });
  await page.getByRole('button', { name: 'Subir imagen' }).click();
  await page.locator('input[type=file]').setInputFiles(tinyPng);
  await page.getByRole('button', { name: 'Aceptar' }).click();
  await closeInfo(page, 'No se han podido guardar');
  await expect(crest).not.toHaveAttribute('src', /reload/);
  await endStub();
  await page.getByRole('button', { name: 'Subir imagen' }).click();
  await upload(page);
  await expect(crest).toHaveAttribute('src', /reload/);
  await expect(crest).toHaveJSProperty('naturalWidth', 3);
});

test('a coach gets to the notifications but not to the theme', async ({ page, signIn }) => {
  await signIn('coa1');
  await page.goto('/es/admin/edit/web');
  await expect(page).not.toHaveURL(/edit\/web/);
  await page.goto('/es/admin/edit');
  // The general address leads a coach to a part that is allowed instead of turning them away.
  await expect(page).toHaveURL('/es/admin/edit/notifications/listall');
});

test('a social account that a colleague has linked shows when somebody acts or comes back', async ({
  page,
  signIn,
  open,
  stubApi,
}) => {
  await signIn('edi1');
  const account = page.getByRole('region', { name: 'Twitter' });
  const linking = page.getByRole('button', { name: /Vincular cuenta de Twitter/ });
  const actions = {
    act: () => linking.click(),
    'come back': () => page.evaluate(() => document.dispatchEvent(new Event('visibilitychange'))),
  };
  for (const [name, act] of Object.entries(actions)) {
    // The page opens before the stub exists, so it starts out with no account linked.
    await open('/es/admin/social');
    await expect(linking).toBeVisible();
    const endStub = await stubApi(/twitter\/link$/, {
      json: { oauth_token: '1', twitter: { userProfile: '@colega' } },
    });
    await act();
    await expect(account, name).toContainText('@colega');
    // Ends the stub so that the next round starts unlinked again.
    await endStub();
  }
  // Clicking must not have opened a window for linking, as the account was linked already.
  await expect.poll(() => page.context().pages()).toHaveLength(1);
});

test('social accounts are linked, unlinked and linked again', async ({ page, signIn, open }) => {
  await signIn('edi1');
  await open('/es/admin/social');
  const block = (name: string) => page.getByRole('region', { name });
  const begin = async (network: string) => {
    // The wait starts before the click, or a popup that opens at once could be missed.
    const opening = page.waitForEvent('popup');
    // Non-word characters, such as an icon, may come before the text. The anchor keeps out names
    // with other words in front.
    await page.getByRole('button', { name: new RegExp(`^\\W*Vincular cuenta de ${network}`) }).click();
    return opening;
  };
  // Runs the linking up to the given button: the code is copied from the popup, the popup is
  // closed, and the return to the page is simulated before the dialog is answered.
  const linkTwitter = async (button: string) => {
    const popup = await begin('Twitter');
    await page
      .getByRole('dialog')
      .getByRole('textbox')
      .fill(await popup.locator('code').innerText());
    await popup.close();
    await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
    await page.getByRole('dialog').getByRole('button', { name: button }).click();
    await expect(page.getByRole('dialog')).toBeHidden();
  };

  await expect(page.getByRole('button', { name: /Vincular cuenta de Twitter/ })).toBeVisible();
  let tokens = 0;
  // Counts requests for a link. Coming back to the page with the dialog open must not cause a
  // second one.
  page.on('request', (request) => request.url().endsWith('/twitter/link') && tokens++);
  await linkTwitter('Cancelar');
  // Another one might have ended the one that the code belongs to.
  expect(tokens).toBe(1);
  await expect(page.getByText('Todavía no hay ninguna red social vinculada')).toBeVisible();
  await linkTwitter('Vincular');
  await block('Twitter').getByRole('button', { name: 'Desvincular' }).click();
  await linkTwitter('Vincular');
  await expect(block('Twitter')).toContainText('@cdvalmarin');

  // No code is typed here: authorising in the popup is enough for the page to show the account.
  await (await begin('Facebook')).getByRole('link', { name: 'Autorizar' }).click();
  await expect(block('Facebook')).toContainText('CD Valmarín');
  await expect(block('Twitter')).toBeVisible();
});

test('a refused save is told although the notice of another save is open', async ({ page, signIn, open }) => {
  await signIn('adm1');
  const mayAnswer = Promise.withResolvers<void>();
  await open('/es/admin/edit/settings/contact');
  await field(page, 'Teléfono').fill('960000001');
  let saves = 0;
  await page.route(`${apiUrl}/clubs/1`, async (route) => {
    // The counter rises for PUT requests alone, because the first condition ends the check for
    // others. The first PUT finds 0 and is held; a second finds 1 and goes on to the platform.
    if (route.request().method() !== 'PUT' || saves++) return route.fallback();
    await mayAnswer.promise;
    // Without this header the browser would keep a reply from another origin from the page, which
    // would then see a network error instead of the status 422.
    return route.fulfill({ status: 422, json: {}, headers: { 'Access-Control-Allow-Origin': '*' } });
  });
  await saveButton(page).click();
  // The first save must have arrived before the second is sent, or the wrong one might be held.
  await expect.poll(() => saves).toBe(1);
  await page.getByRole('link', { name: 'Redes sociales' }).click();
  await field(page, 'Facebook').fill('https://www.facebook.com/cdvalmarin');
  await saveButton(page).click();
  await expect(page.getByRole('dialog')).toContainText('Se han guardado los datos.');
  // The refusal is released only now, while the notice of the successful save is open, so that
  // both messages meet.
  mayAnswer.resolve();
  await expect(page.getByRole('alert').filter({ hasText: 'No se han podido guardar los datos.' })).toBeVisible();
});
