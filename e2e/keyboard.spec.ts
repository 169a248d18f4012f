/*
 * Works the pages by keyboard and checks where the focus is, whether the focused element is in
 * sight and what the live regions tell a screen reader. Two helpers carry much of this: isCovered
 * asks the browser what lies over the middle of an element, and enter holds a key back until a
 * menu or dialog has the focus. Many steps wait for a sign that a page or script is ready, since a
 * key pressed too early goes to the wrong element. Delayed answers stretch the moments in which
 * the focus could get lost, and small viewports stand for a high zoom.
 */
import type { Locator } from '@playwright/test';
import { expect, test } from './fixtures.ts';
import { rowOf, runRowAction } from './list-steps.ts';
import { handleOf } from './ordering.ts';
import { firstPage, inscriptionIds, pages } from './sign-up-steps.ts';

/** Whether something else lies over the middle of an element, or the element is out of sight. */
const isCovered = (place: Locator) =>
  place.evaluate((element) => {
    // Both calls count from the corner of the viewport, outside of which elementFromPoint returns
    // null. No element contains null, so one that is out of sight counts as covered, while an icon
    // inside a button does not cover it. The answer holds for one moment, which is why callers
    // poll it while the page may still be scrolling.
    const { x, y, width, height } = element.getBoundingClientRect();
    return !element.contains(document.elementFromPoint(x + width / 2, y + height / 2));
  });

/** Presses Enter in a menu or a dialog, which takes the focus a moment after it has opened, even if something was pressed by then. */
async function enter(control: Locator): Promise<void> {
  // Looks for the focus in the very layer that holds the control, because a dialog may open while
  // the menu before it is still closing.
  const layer = control.page().locator('.cdk-overlay-pane').filter({ has: control });
  await expect(layer.locator(':focus')).toBeVisible();
  // Pressing a key does not wait for a disabled button, so this has to.
  await expect(control).toBeEnabled();
  await control.press('Enter');
}

test('buttons and checkboxes show that they have the focus', async ({ page, open }) => {
  await open('/es/club/contact');
  // A key comes first because browsers draw the focus ring after keyboard use, and the focus calls
  // below are made by script.
  await page.keyboard.press('Tab');
  await page.getByRole('checkbox').focus();
  await expect(page.locator('.mdc-checkbox__background')).toHaveCSS('outline-style', 'solid');
  const send = page.getByRole('button', { name: 'Enviar mensaje' });
  await send.focus();
  await expect(send).toHaveCSS('outline-style', 'solid');
});

test('Tab leaves the text editor, whose buttons speak the language of the page', async ({ page, signIn }) => {
  await signIn('edi1');
  await page.goto('/es');
  await page.getByRole('button', { name: 'Publicar' }).click();
  const text = page.getByRole('textbox', { name: 'Contenido de la publicación' });
  await text.fill('Torneo');
  // An editor that took Tab for a character would hold keyboard users inside it and change the
  // text.
  await text.press('Tab');
  await expect(text).not.toBeFocused();
  await expect(text).toHaveText('Torneo');
  // The eight buttons show icons and hold no text, so their names must come from labels such as
  // "Negrita".
  await expect(page.getByRole('toolbar').getByRole('button')).toHaveText(Array(8).fill(''));
  await expect(page.getByRole('button', { name: 'Negrita' })).toBeVisible();
});

test('a colour can be typed at once', async ({ page, open, signIn }) => {
  await signIn('adm1');
  await open('/es/admin/edit/web');
  await page.getByRole('button', { name: 'Color primario', exact: true }).press('Enter');
  // The field has the focus as soon as the dialog opens, so the keys typed next arrive there
  // without a click.
  await expect(page.getByRole('textbox', { name: 'Hex' })).toBeFocused();
  await page.keyboard.type('#800000');
  await page.keyboard.press('Enter');
  await expect(page.getByRole('dialog')).toBeHidden();
  // In #800000 red is 128 of 255 and the others are 0. The lightness is the mean of the highest
  // and the lowest share, (50 % + 0) / 2 = 25 %, at full saturation and hue 0.
  await expect(page.locator('html')).toHaveAttribute('style', /--primary-zaldek-color: hsl\(0, 100%, 25%\)/);
});

test('a list is put in order without dragging, and the new place is told', async ({ page, open, signIn }) => {
  await signIn('adm1');
  await open('/es/admin/injuries/config');
  const handles = page
    .locator('app-order-tree')
    .first()
    .getByRole('button', { name: /^Arrastra/ });
  // Takes the part after the colon from each handle's label. evaluateAll does not wait for
  // elements, so the list has to be there before the first call.
  const names = async () => (await handles.evaluateAll((all) => all.map((one) => one.ariaLabel!.split(': ')[1]))) ?? [];
  await expect(handles.nth(1)).toBeVisible();
  const [first, second] = await names();
  await handleOf(page, first).click();
  // The first entry has nothing above it. Moving it down swaps it with the second, and the focus
  // has to travel with it.
  await expect(page.getByRole('menuitem', { name: 'Subir' })).toBeDisabled();
  await page.getByRole('menuitem', { name: 'Bajar' }).click();
  await expect.poll(async () => (await names()).slice(0, 2)).toEqual([second, first]);
  await expect(handleOf(page, first)).toBeFocused();
  // Looks for the message in the document and not in sight, as it is meant for screen readers.
  await expect(page.getByText(new RegExp(`^${first}: puesto 2 de \\d+$`))).toBeAttached();
});

test('the search in the top bar says how many people it has found', async ({ page, signIn }) => {
  await signIn('adm1');
  await page.goto('/es/admin/home');
  const search = page.getByRole('textbox', { name: 'Buscar usuario' });
  const found = page.locator('app-search-bar').getByRole('status');
  // The status stands there before the first result, or else nobody would hear of that.
  await expect(found).toHaveText('');
  await search.fill('Leo Ribelles');
  await expect(found).toHaveText('2 usuarios');
  // One more letter matches nobody, and that has to be told as well instead of leaving the old
  // number.
  await search.fill('Leo Ribellesx');
  await expect(found).toHaveText('0 usuarios');
});

test('a confirmation is read out whole, and so is what comes of it', async ({ page, signIn, stubApi }) => {
  await signIn('adm1');
  await page.goto('/es/admin/stadium');
  // Set once the page is open, and for DELETE alone, so that the list itself still loads.
  await stubApi(/stadium/, { method: 'DELETE', status: 500 });
  await runRowAction(rowOf(page, 'Anexo del Puerto'), 'Eliminar');
  const question = page.getByRole('alertdialog');
  await expect(question).toHaveAccessibleDescription(/Anexo del Puerto/);
  // The region was there before the message, and no dialog hides it.
  await expect(page.locator('#page-alerts[aria-live]:not([aria-hidden])')).toBeAttached();
  await question.getByRole('button', { name: 'Eliminar' }).click();
  await expect(page.locator('#page-alerts').getByRole('alert')).toContainText('Inténtalo de nuevo');
});

test('the focus goes on from the next row after a removal, and back to the row whose record was open', async ({
  page,
  open,
  signIn,
}) => {
  await signIn('adm1');
  await open('/es/admin/stadium');
  // Read before the removal: the second row is the one that moves up to first place.
  const name = await page.locator('.content-row .role-name').nth(1).innerText();
  await runRowAction(page.locator('.content-row').first(), 'Eliminar');
  await enter(page.getByRole('dialog').getByRole('button', { name: 'Eliminar' }));
  await expect(page.locator('.content-row .role-name').first()).toHaveText(name);
  // The exact name matters, since the focus must be on the button of that row and not on one that
  // merely stands in the same place.
  await expect(page.getByRole('button', { name: `Acciones ${name}`, exact: true })).toBeFocused();

  await open('/es/admin/users/database/full');
  const member = page.getByRole('row').getByRole('button', { name: 'Celia Pardiñas Soriano', exact: true });
  await member.press('Enter');
  await expect(page).toHaveTitle(/^Celia Pardiñas Soriano - Resumen - /);
  await expect(page.getByRole('main')).toBeFocused();
  await page.goBack();
  // Going back has to find the member's button again, although the list was left for another page.
  await expect(member).toBeFocused();
});

for (const width of [1280, 390]) {
  test(`after selected rows are removed the next one has the focus, at ${width} pixels`, async ({
    page,
    open,
    signIn,
    stubApi,
  }) => {
    await page.setViewportSize({ width, height: 800 });
    await signIn('adm1');
    await open('/es/admin/publications/list');
    // The script that keeps the focus loads with the first key, and may come late.
    await page.route(/\.js$/, async (route) => {
      await page.waitForTimeout(1000);
      await route.continue();
    });
    const boxes = page.locator('.content-row').getByRole('checkbox');
    // Rows 0 and 2 are ticked and removed, while row 1 stays. The focus should go to the row after
    // the last one removed, which is row 3.
    const next = await page.locator('.content-row .role-name').nth(3).innerText();
    // parseInt stops at the word after the number, which leaves the count to compare with total -
    // 2 below.
    const total = parseInt(await page.locator('#zaldek-table-total').innerText());
    for (const place of [0, 2]) await boxes.nth(place).press('Space');
    await expect(boxes.nth(2)).toBeFocused();
    // The menu's button is far from the rows. It comes a moment after the tick.
    await expect(page.getByRole('button', { name: '2 seleccionados · Acciones' })).toBeVisible();
    // The focus is still on a checkbox, from where Enter opens the menu of the selected rows.
    // Escape has to lead back to that checkbox.
    await page.keyboard.press('Enter');
    await expect(page.getByRole('menuitem').first()).toBeFocused();
    await page.keyboard.press('Escape');
    await expect(boxes.nth(2)).toBeFocused();
    // The narrow run opens the menu from the checkbox and the wide one from its button. Both must
    // end on the same row.
    if (width === 390) await page.keyboard.press('Enter');
    else await page.getByRole('button', { name: '2 seleccionados · Acciones' }).press('Enter');
    await enter(page.getByRole('menuitem', { name: 'Eliminar', exact: true }));
    // Delays the new list by half a second, so that the focus has to outlast the time between the
    // old rows and the new ones.
    await stubApi(/tableModel/, { wait: 500 });
    await enter(page.getByRole('dialog').getByRole('button', { name: 'Aceptar' }));
    await expect(page.getByRole('button', { name: '· Acciones' })).toBeHidden();
    // Control silences a screen reader.
    await page.keyboard.press('Control');
    // The key just pressed moves no focus, so it must not count as a user who has gone elsewhere.
    await expect(page.locator('#zaldek-table-total')).toHaveText(`${total - 2} publicaciones`);
    await expect(page.getByRole('checkbox', { name: next })).toBeFocused();
  });
}

test('whoever scrolls on while a row is being removed is not carried back', async ({ page, open, signIn, stubApi }) => {
  // A low window, so that there is enough of the list to scroll through.
  await page.setViewportSize({ width: 1280, height: 500 });
  await signIn('adm1');
  await open('/es/admin/publications/list');
  const row = page.locator('.content-row').first();
  const next = await page.locator('.content-row .role-name').nth(1).innerText();
  await runRowAction(row, 'Borrar publicación');
  // Two seconds leave time to scroll while the deletion is under way.
  await stubApi(/publications/, { method: 'DELETE', wait: 2000 });
  await page.getByRole('dialog').getByRole('button', { name: 'Borrar publicación' }).click();
  // The dialog has given the focus back to a button that disappears together with its row.
  await expect(row.getByRole('button', { name: 'Acciones' })).toBeFocused();
  await page.mouse.move(600, 300);
  // Adds up the scrolling of the window and of the table, so it does not matter which of them
  // moves.
  const scrolled = () => page.locator('#zaldek-table-container').evaluate((table) => scrollY + table.scrollTop);
  await expect
    .poll(async () => {
      await page.mouse.wheel(0, 300);
      return scrolled();
    })
    .toBeGreaterThan(500);
  // The next row gets the focus, but without the scrolling that normally goes with it; the
  // position is checked once more below.
  await expect(page.getByRole('button', { name: `Acciones ${next}`, exact: true })).toBeFocused();
  expect(await scrolled()).toBeGreaterThan(500);
});

test('the next step of a sign-up starts in sight at 400 % zoom', async ({ page, signIn }) => {
  // 1280 by 1024 pixels at 400 % leave 320 by 256.
  await page.setViewportSize({ width: 320, height: 256 });
  await signIn('tut1');
  await page.goto(firstPage(inscriptionIds.school));
  await page.getByRole('checkbox', { name: 'Leo' }).press('Space');
  const next = page.getByRole('button', { name: 'Siguiente' });
  await expect(next).toBeEnabled();
  await next.press('Enter');
  const heading = page.getByRole('heading', { name: /^Leo/ });
  // Polled, because the new step may still be scrolling into place when its heading appears.
  await expect.poll(() => isCovered(heading)).toBe(false);
});

test('the bars leave room for the page on a laptop at 400 % zoom', async ({ page, open }) => {
  // Times four this is 1364 by 640, about what a browser window on a small laptop has.
  await page.setViewportSize({ width: 341, height: 160 });
  await open(`${pages}/list`);
  await page.getByRole('button', { name: 'Añadir inscripción' }).first().press('Enter');
  // The summary bar comes with the first sign-up and takes room from the page, so it must stand
  // before the link gets the focus.
  await expect(page.locator('app-fixed-summary').getByRole('button', { name: 'Continuar' })).toBeVisible();
  const link = page.getByRole('article').nth(1).getByRole('link', { name: 'Más información' });
  await link.focus();
  await expect.poll(() => isCovered(link)).toBe(false);
});

test('a dialog can be filled in on a laptop at 400 % zoom', async ({ page, signIn }) => {
  await page.setViewportSize({ width: 341, height: 160 });
  await signIn('adm1');
  await page.goto('/es/admin/injuries/config');
  await page.getByRole('button', { name: 'Añadir servicio médico' }).press('Enter');
  const field = page.getByRole('dialog').locator('.mat-mdc-text-field-wrapper').first();
  // At least 70 % of the first field must be in the window, not just an edge of it.
  await expect(field).toBeInViewport({ ratio: 0.7 });
});

test('a saved form leaves the focus in its field', async ({ page, open, signIn, stubApi }) => {
  await signIn('pla1');
  await open('/es/user/pla1/settings/personalData');
  // Set after the form has loaded, so that what it slows down is the loading that follows the
  // save.
  await stubApi(/\/users\//, { method: 'GET', wait: 500 });
  const phone = page.getByRole('textbox', { name: 'Teléfono', exact: true });
  await phone.fill('600 111 222');
  await phone.press('Enter');
  await expect(page.getByText('Se han guardado los cambios')).toBeVisible();
  // The form is loading again, and this silences a screen reader.
  await page.keyboard.press('Control');
  // Typed with spaces and shown without them: the value has come back from the saved record, and
  // the focus must have survived that.
  await expect(phone).toHaveValue('600111222');
  await expect(phone).toBeFocused();
});

test('a row has the focus again each time its record was edited', async ({ page, open, signIn }) => {
  await signIn('adm1');
  await open('/es/admin/accounting/transactions/all');
  const actions = page.getByRole('row').getByRole('button', { name: 'Acciones' }).first();
  // The second round shows that the first has left nothing behind that keeps the focus from
  // returning.
  for (let i = 0; i < 2; i++) {
    await actions.press('Enter');
    await enter(page.getByRole('menuitem', { name: 'Editar' }));
    await enter(page.getByRole('dialog').getByRole('button', { name: 'Guardar' }));
    await expect(page.getByRole('dialog')).toBeHidden();
    await expect(actions).toBeFocused();
  }
});

test('after a dialog for selected rows the page has not moved, and a row has its focus again', async ({
  page,
  open,
  signIn,
}) => {
  await page.setViewportSize({ width: 1280, height: 600 });
  await signIn('adm1');
  await open('/es/admin/accounting/transactions/all');
  // The tenth row lies below the edge of a window 600 pixels high, so ticking it scrolls the page.
  const row = page.getByRole('row').getByRole('checkbox').nth(9);
  await row.check();
  const top = await page.evaluate(() => scrollY);
  // Without this the last check, that the page has not moved, could pass on a page that never
  // scrolled.
  expect(top).toBeGreaterThan(0);
  // It comes a moment after the tick, and the key opens its menu.
  const button = page.getByRole('button', { name: '· Acciones' });
  await expect(button).toBeVisible();
  const cancel = async () => {
    await enter(page.getByRole('menuitem', { name: 'Descripción' }));
    await expect(page.getByRole('dialog')).toBeVisible();
    // A change of the window's size while the dialog is open must not cost the page its place
    // either.
    await page.evaluate(() => dispatchEvent(new Event('resize')));
    await enter(page.getByRole('dialog').getByRole('button', { name: 'Cancelar' }));
    await expect(page.getByRole('dialog')).toBeHidden();
  };
  for (let i = 0; i < 2; i++) {
    // The menu is opened from the row here and from its own button further down. Closing the
    // dialog gives the focus back to whichever of them was used.
    await row.press('Enter');
    await cancel();
    await expect(row).toBeFocused();
  }
  // The test's own click would move the page.
  const { x, y } = (await button.boundingBox())!;
  await page.mouse.click(x + 20, y + 20);
  await cancel();
  await expect(button).toBeFocused();
  expect(await page.evaluate(() => scrollY)).toBe(top);
});

test('Firefox hides the page from screen readers only after a dialog has taken the focus', async ({ page, open }) => {
  // Runs before the page's own scripts, which then take the browser for Firefox. The engine itself
  // stays the same.
  await page.addInitScript(() => Object.defineProperty(navigator, 'userAgent', { value: 'Firefox/150.0' }));
  await open('/es');
  await page.evaluate(() => {
    const isHidden = () => !!document.querySelector('app-root')!.closest('[inert], [aria-hidden=true]');
    // Measured inside the page, since a question from the test would arrive too late for a span of
    // 50 ms. It settles after the first focus inside a dialog.
    const moment = new Promise<boolean>((resolve) => {
      document.addEventListener('focusin', ({ target }) => {
        if ((target as Element).closest('mat-dialog-container')) setTimeout(() => resolve(isHidden()), 50);
      });
    });
    // Kept on window and not returned, because evaluate would wait for a returned promise, and the
    // key that settles it is pressed afterwards.
    Object.assign(window, { moment });
  });
  await page.getByRole('button', { name: 'Iniciar sesión' }).press('Enter');
  // 50 ms after the dialog has taken the focus the page is not hidden yet. The next line waits
  // until it is.
  expect(await page.evaluate(() => (window as unknown as { moment: Promise<boolean> }).moment)).toBe(false);
  await expect(page.locator('app-root')).toHaveAttribute('inert');
});

test('a dialog keeps the focus when its content changes', async ({ page, open, signIn }) => {
  await signIn('coa1');
  await open('/es/team/11/calendar');
  await page.locator('.calendar-entry', { hasText: 'Sesión de tiro' }).press('Enter');
  await page.getByRole('button', { name: 'Pasar lista' }).press('Enter');
  // The dialog now shows the list in place of the button that was pressed, so the focus needs a
  // new home inside it.
  await expect(page.getByRole('radio', { name: '1 / 5' })).toBeFocused();
  // Three more steps must stay within the dialog instead of reaching the page behind it.
  for (let i = 0; i < 3; i++) await page.keyboard.press('Tab');
  await expect(page.getByRole('dialog').locator(':focus')).toBeVisible();
});

test('a page whose name loads late is told by that name', async ({ page, open, stubApi }) => {
  await open('/es/club/contact');
  // Matches any path and is set after the first page has loaded, so the delay hits the page that
  // is opened next.
  await stubApi(/./, { wait: 700 });
  await page.getByRole('banner').locator('a[href*="/content/page"]').first().press('Enter');
  // Waits for a title that no longer begins with the old page's name and has some text before the
  // bar. Only then is it read and compared with the live region.
  await expect(page).toHaveTitle(/^(?!Contacto).+ \| /);
  await expect(page.locator('body > [aria-live]', { hasText: await page.title() })).toBeAttached();
});

test('a page that opens takes the focus, and its name is told', async ({ page, open }) => {
  await open('/es');
  await page.getByRole('banner').getByRole('link', { name: 'Inscripciones' }).press('Enter');
  await expect(page.getByRole('main')).toBeFocused();
  await expect(page.locator('body > [aria-live]', { hasText: /^Inscripciones/ })).toBeAttached();
  // Goes back to the start page and then to a page visited before, as a repeated visit has to be
  // told, too.
  for (const name of ['Inicio', 'Inscripciones']) {
    await page.getByRole('banner').getByRole('link', { name }).first().press('Enter');
    await expect(page.locator('body > [aria-live]', { hasText: new RegExp(`^${name}`) })).toBeAttached();
    await expect(page.getByRole('main')).toBeFocused();
  }
  await page.getByRole('button', { name: 'Añadir inscripción' }).first().press('Enter');
  await expect(page.getByRole('status').filter({ hasText: /^\s*Añadida: / })).toBeAttached();
});

test('a step back right after a reload gives the page the focus', async ({ page, open }) => {
  await open('/es');
  await page.getByRole('banner').getByRole('link', { name: 'Inscripciones' }).press('Enter');
  await expect(page).toHaveTitle(/^Inscripciones/);
  await page.reload();
  // Angular marks server-drawn elements with ngh and removes the mark when it takes them over.
  // With none left, the page is ready to handle Back itself.
  await expect(page.locator('main [ngh]')).toHaveCount(0);
  await page.goBack();
  await expect(page.locator('body > [aria-live]', { hasText: /^Inicio/ })).toBeAttached();
  await expect(page.getByRole('main')).toBeFocused();
});

test('each page that is opened through a submenu takes the focus', async ({ page, open }) => {
  await open('/es');
  const menu = page
    .getByRole('banner')
    .getByRole('listitem')
    .filter({ has: page.getByRole('link', { name: 'Galería' }) });
  // "Vídeos" comes twice, so that a page already visited is opened again through the same menu.
  for (const name of ['Vídeos', 'Álbumes', 'Vídeos']) {
    await menu.getByRole('button').press('Enter');
    await menu.getByRole('link', { name, exact: true }).press('Enter');
    await expect(page).toHaveTitle(new RegExp(`^${name}`));
    await expect(page.getByRole('main')).toBeFocused();
  }
});

test('an empty required field counts as invalid once it shows an error', async ({ page, open }) => {
  await open('/es/auth/login');
  const name = page.getByRole('textbox', { name: 'Nombre de usuario' });
  // Firefox tells screen readers of its own check, too.
  const isInvalid = () => name.evaluate((field) => field.matches(':invalid, [aria-invalid=true]'));
  await expect(name).toHaveAttribute('aria-required', 'true');
  // An empty field with the required attribute would match :invalid from the start. The field has
  // to announce that it is required without that.
  expect(await isInvalid()).toBe(false);
  await name.press('Enter');
  await expect.poll(isInvalid).toBe(true);
  // Another try changes nothing in sight, but is answered.
  const told = page.locator('body > [aria-live=assertive]', { hasText: 'Este campo es obligatorio' });
  // Makes sure that no such message is left, so the one found after the second Enter is new.
  await expect(told).not.toBeAttached();
  await name.press('Enter');
  await expect(told).toBeAttached();
});

test('the photo viewer keeps the focus on the photo in sight, and gives it back', async ({ page, open }) => {
  await open('/es/media/photos/all');
  const photo = page.locator('app-photo-grid').getByRole('button').nth(2);
  await photo.press('Enter');
  const viewer = page.getByRole('dialog');
  await expect(viewer).toBeFocused();
  for (const name of ['Descargar', 'Compartir', 'Pantalla completa', 'Cerrar', 'Foto anterior', 'Foto siguiente']) {
    await page.keyboard.press('Tab');
    // One other stop comes before the download button, so the first name takes two presses and the
    // others one.
    if (name === 'Descargar') await page.keyboard.press('Tab');
    const control = viewer.locator(':focus');
    await expect(control).toHaveAccessibleName(name);
    expect(await isCovered(control), name).toBe(false);
  }
  // The focus is on "Foto siguiente", the last name of the loop. The third photo was opened, so
  // this leads to number 4.
  await page.keyboard.press('Enter');
  await expect(page.locator('body > [aria-live]', { hasText: /\S 4 \/ \d+$/ })).toBeAttached();
  await page.keyboard.press('Escape');
  // The focus returns to the photo from which the viewer was opened, although another one was in
  // view last.
  await expect(photo).toBeFocused();
});

test('a banner that gets the focus comes into sight and stays there', async ({ page, open }) => {
  await open('/es');
  const banners = page.locator('app-banners-top a');
  // The first one has been given its place in the row once the carousel works.
  await expect(banners.first()).toHaveAttribute('style', /order/);
  await banners.first().focus();
  await page.keyboard.press('Tab');
  await expect(banners.nth(1)).toBeFocused();
  // Ten looks, 50 ms apart, cover at least half a second in which the carousel must not move the
  // focused banner away.
  for (let look = 0; look < 10; look++) {
    await page.waitForTimeout(50);
    expect(await isCovered(banners.nth(1))).toBe(false);
    await expect(banners.nth(1)).toHaveCSS('order', '1');
  }
});

test('on a phone the lower bar comes before the news, which stay where they are', async ({ page, open }) => {
  await page.setViewportSize({ width: 390, height: 844 });
  await open('/es');
  const entries = page.locator('app-navbar-bottom-primary a');
  await page.getByRole('banner').getByRole('link').last().focus();
  // Allows up to four presses for whatever stands between the banner's last link and the bar. If
  // the bar is not reached by then, the next check fails.
  for (let press = 0; press < 4 && !(await entries.first().evaluate((one) => one.matches(':focus'))); press++)
    await page.keyboard.press('Tab');
  await expect(entries.first()).toBeFocused();
  await page.keyboard.press('Tab');
  await expect(entries.nth(1)).toBeFocused();
  // Reaching the bar must not have scrolled the news above it.
  expect(await page.evaluate(() => window.scrollY)).toBe(0);

  await page.setViewportSize({ width: 844, height: 390 });
  await expect(entries.first(), 'no endless page lies above it in landscape').toBeInViewport();

  await page.setViewportSize({ width: 390, height: 450 });
  await entries.first().focus();
  await page.keyboard.press('Tab');
  await expect(entries.nth(1)).toBeInViewport({ ratio: 1 });
  expect(await page.evaluate(() => window.scrollY)).toBe(0);
});

test('the lower bar leaves its room to a phone keyboard, and is in sight again when it gets the focus', async ({
  page,
  open,
}) => {
  await page.setViewportSize({ width: 390, height: 450 });
  await open('/es/club/contact');
  const last = page.locator('app-navbar-bottom-primary a').last();
  await expect(last).toBeInViewport();
  await page.getByRole('textbox', { name: 'Nombre' }).focus();
  // Text is typed here, so the bar gives up its place in the low window. It returns when it gets
  // the focus itself.
  await expect(last).not.toBeInViewport();
  await last.focus();
  await expect(last).toBeInViewport({ ratio: 1 });
});

test('the save button that stays in view on a phone covers nothing that gets the focus', async ({ page, signIn }) => {
  await page.setViewportSize({ width: 390, height: 844 });
  await signIn('mem1');
  await page.goto('/es/user/mem1/settings/notifications');
  const switches = page.getByRole('main').getByRole('switch');
  await switches.first().focus();
  for (let place = 1; place < (await switches.count()); place++) {
    await page.keyboard.press('Tab');
    // One press must lead to exactly the next switch, which also shows that the save button does
    // not come in between.
    await expect(switches.nth(place)).toBeFocused();
    expect(await isCovered(switches.nth(place)), `switch ${place}`).toBe(false);
  }
});

test('a menu closes when the focus goes on in either direction, but not within it', async ({ page, open, signIn }) => {
  await signIn('adm1');
  await open('/es');
  const menus = [
    page.locator('header').getByRole('button', { name: 'Amparo' }),
    page.locator('app-publication').first().getByRole('button', { name: 'Compartir' }),
  ];
  for (const button of menus) {
    // The button names its menu in popovertarget, which tells this menu from the others on the
    // page.
    const menu = page.locator(`[id="${await button.getAttribute('popovertarget')}"]`);
    const entries = menu.locator('a, button');
    await button.press('Enter');
    // The way out stands there alone until the roles of the user are known.
    await expect(entries.nth(1)).toBeVisible();
    // The script that closes menus loads with the first press, and then adds this region.
    await expect(page.locator('body > .visually-hidden[aria-live]')).toBeAttached();
    await page.keyboard.press('Tab');
    await expect(entries.first()).toBeFocused();
    // The button belongs to its menu, so going back to it keeps the menu open. One more step back
    // leaves both and closes it.
    await page.keyboard.press('Shift+Tab');
    await expect(button).toBeFocused();
    await expect(menu).toBeVisible();
    await page.keyboard.press('Shift+Tab');
    await expect(menu).toBeHidden();

    await button.press('Enter');
    await page.keyboard.press('ArrowDown');
    await expect(entries.first()).toBeFocused();
    // From the first entry the arrow goes round to the last. Tab from there leaves the menu
    // forwards, which has to close it as well.
    await page.keyboard.press('ArrowUp');
    await expect(entries.last()).toBeFocused();
    await page.keyboard.press('Tab');
    await expect(menu).toBeHidden();
  }
});

test('a heading below a pinned column comes into sight when it gets the focus', async ({ page, open, signIn }) => {
  await signIn('adm1');
  await open('/es/admin/accounting/transactions/all');
  const headings = page.locator('thead').getByRole('columnheader').getByRole('button');
  await headings.first().focus();
  // The first heading already has the focus, so one press leads to each of the others in turn.
  for (const heading of (await headings.all()).slice(1)) {
    await page.keyboard.press('Tab');
    await expect(heading).toBeFocused();
    // A heading that had stayed under the pinned column would have that column over its middle and
    // count as covered.
    expect(await isCovered(heading), await heading.innerText()).toBe(false);
  }
});
