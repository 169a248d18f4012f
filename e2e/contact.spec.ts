/*
 * Follows a club message from the visitor's form to the administrator's inbox. The form is tested
 * through refused input, a failed call, a lost connection and a success, and once with text typed
 * before the scripts run. The inbox tests cover reading, access, paging, search and sorting. The
 * reading test posts its own message through the API first, so it does not depend on the form
 * tests.
 */
import { apiUrl, expect, holdFiles, test } from './fixtures.ts';

test('a visitor writes to the club', async ({ page, stubApi }) => {
  // Collects the body of each POST to the messages endpoint, whether it succeeds or not, because
  // the event fires when a request is issued. Attempts that validation stops must add nothing.
  const sent: unknown[] = [];
  page.on('request', (request) => {
    if (request.method() === 'POST' && request.url().includes('/club_messages')) sent.push(request.postDataJSON());
  });
  const send = () => page.getByRole('button', { name: 'Enviar mensaje' }).click();
  const field = (name: string) => page.getByRole('textbox', { name });

  await page.goto('/es/club/contact');
  // A subject of two spaces must count as empty, so this field is expected to show an error like
  // the untouched ones.
  await field('Asunto').fill('  ');
  await send();
  await expect(page.getByText('Debes aceptar la política de privacidad')).toBeVisible();
  await expect(page.getByRole('checkbox')).toHaveAccessibleDescription('Debes aceptar la política de privacidad');
  for (const name of ['Nombre', 'Correo electrónico', 'Asunto']) {
    await expect(field(name)).toHaveAccessibleDescription(/\S/);
  }
  await expect(field('Mensaje')).toHaveAccessibleDescription(/\S/);

  await field('Nombre').fill('Núria');
  // A browser's own email check accepts a domain without a dot, so this address shows that the
  // form is stricter.
  await field('Correo electrónico').fill('nuria@x');
  await field('Asunto').fill('Sudadera perdida');
  await field('Mensaje').fill('Hola:\nes azul.');
  await page.getByRole('checkbox').check();
  await send();
  await expect(field('Correo electrónico')).toHaveAccessibleDescription('Escribe un correo electrónico válido');
  await expect(field('Correo electrónico')).toBeFocused();
  expect(sent).toEqual([]);

  await field('Correo electrónico').fill('nuria@correo.example');
  const endFailure = await stubApi(/club_messages/, { status: 500 });
  await send();
  await expect(page.getByRole('alert')).toHaveText(/Ha ocurrido un error al enviar el mensaje/);
  await expect(field('Mensaje')).toHaveValue('Hola:\nes azul.');
  // The stubbed 500 ends before the next stub starts, so that the next attempt meets the broken
  // connection instead.
  await endFailure();

  // An aborted call leaves open whether the message arrived, so the alert must differ from the one
  // after a 500.
  const reconnect = await stubApi(/club_messages/, { abort: true });
  await send();
  await expect(page.getByRole('alert')).toHaveText(/no sabemos si se ha hecho/);
  await reconnect();

  await field('Teléfono').fill('600 11 22 33 / 933 44 55 66');
  await send();
  await expect(field('Teléfono')).toHaveAccessibleDescription(/solo con cifras/);
  // The number is wrapped in invisible direction marks and holds spaces. It must still be
  // accepted, and it is sent as the number 600123123.
  await field('Teléfono').fill('\u202a600 123 123\u202c');
  await send();
  await expect(page.getByRole('status')).toHaveText(/El mensaje se ha enviado con éxito/);
  await expect(field('Nombre')).toHaveValue('');
  await expect(page.getByRole('checkbox')).not.toBeChecked();
  await expect(page.getByRole('alert')).toBeHidden();

  const message = {
    firstName: 'Núria',
    email: 'nuria@correo.example',
    title: 'Sudadera perdida',
    description: 'Hola:\nes azul.',
    dataProtection: {},
  };
  // Three calls went out: the 500, the aborted one and the success. The first two carry no `phone`
  // key, as the field was still empty, and the refused pair of numbers never left the page.
  expect(sent).toEqual([message, message, { ...message, phone: 600123123 }]);
});

test('what a visitor types before the scripts have loaded stays, and counts', async ({ page }) => {
  const start = await holdFiles(page, /\/main[^/]*\.js/);
  // Waiting for the load event would hang here, because the held script delays it until `start()`
  // is called.
  await page.goto('/es/club/contact', { waitUntil: 'commit' });
  const field = (name: string) => page.getByRole('textbox', { name });
  await field('Nombre').fill('Núria');
  start();
  // Angular keeps `ngh` on server-rendered elements until it hydrates them, so its absence after
  // the outlet means that the page has come alive.
  await page.waitForFunction(() => !document.querySelector('router-outlet + [ngh]'));
  await expect(field('Nombre')).toHaveValue('Núria');
  await page.getByRole('button', { name: 'Enviar mensaje' }).click();
  await expect(field('Mensaje')).toHaveAccessibleDescription(/\S/);
  // The other empty field gets an error and this one does not: the form itself knows the early
  // text, not just the input box.
  await expect(field('Nombre')).toHaveAccessibleDescription('');
});

test('an administrator reads what visitors wrote', async ({ page, request, signIn }) => {
  const title = 'Recogida de dorsales';
  // Rendered as HTML, the broken image would change the page's title and the address in angle
  // brackets would vanish as a tag. The checks below look for both.
  const description = 'Hola:\n<img src=x onerror="document.title = \'owned\'">Soy Ana <ana@correo.example>.\nGracias.';
  await request.post(`${apiUrl}/clubs/1/club_messages/`, {
    data: { firstName: 'Ana', email: 'ana@correo.example', title, description, dataProtection: {} },
  });
  await signIn('adm1');
  await page.goto('/es/admin/menu');
  await page
    .getByRole('main')
    .getByRole('link', { name: /^Mensajes [1-9]/ })
    .first()
    .click();

  const row = page.getByRole('row', { name: title });
  const isNew = row.getByRole('img', { name: 'Pendiente' });
  await expect(isNew).toBeVisible();
  const badge = page.locator('app-navbar-vertical').getByRole('link', { name: 'Mensajes' }).locator('.badge');
  // The count is read before the row is opened, as opening marks the message as read: 7 unread
  // must become 6.
  const unread = Number(await badge.innerText());
  const marked = page.waitForResponse((response) => response.request().method() === 'PATCH');
  await row.click();
  await marked;
  await expect(badge).toHaveText(String(unread - 1));
  await expect(isNew).toBeHidden();
  const body = page.getByText('Soy Ana <ana@correo.example>.');
  await expect(body).toBeVisible();
  // `innerText` follows what is displayed, so the lines come apart here only if the line breaks
  // are visible. `textContent` would hold them even when they are collapsed into spaces.
  expect(await body.evaluate((element) => (element as HTMLElement).innerText.split('\n'))).toEqual([
    'Hola:',
    // The message is shown as plain text: no markup runs and no character is lost.
    '<img src=x onerror="document.title = \'owned\'">Soy Ana <ana@correo.example>.',
    'Gracias.',
  ]);
  await expect(page).not.toHaveTitle('owned');

  // A fresh load shows that the read mark was stored and was not just a change on the screen.
  await page.reload();
  await expect(row).toBeVisible();
  await expect(isNew).toBeHidden();
});

test('an editor does not see the messages', async ({ page, signIn }) => {
  await signIn('edi1');
  await page.goto('/es/admin/messages');
  await expect(page).toHaveURL(/unauthorized/);
  await expect(page.getByRole('table')).toBeHidden();
});

test('a long inbox is read page by page, searched and sorted', async ({ page, signIn }) => {
  await signIn('adm2', '2');
  await page.goto('/es/admin/messages');
  // Asking for a collapsed "Más información" button leaves out the rows that are no messages, such
  // as the header.
  const messages = page
    .getByRole('row')
    .filter({ has: page.getByRole('button', { expanded: false, name: 'Más información' }) });
  await expect(messages).toHaveCount(20);
  await page.getByRole('button', { name: 'Mostrar más' }).click();
  await expect(messages).toHaveCount(40);
  // Forty different texts mean that the second page repeats none of the first.
  expect(new Set(await messages.allTextContents()).size).toBe(40);

  const total = page.locator('#zaldek-table-total');
  const all = (await total.textContent())!;
  await page.getByPlaceholder('Nombre').fill('mitja');
  // The texts below are read at once, without retries, so the test first waits for the total to
  // change. The search must find "Mitjà" from "mitja", whatever the case or accent.
  await expect(total).not.toHaveText(all);
  for (const text of await messages.allTextContents()) expect(text).toContain('Mitjà');
  await page.getByRole('button', { name: /Nombre, mitja/ }).click();
  await expect(total).toHaveText(all);

  const bySubject = page.getByRole('columnheader', { name: 'Asunto' }).getByRole('button');
  await bySubject.click();
  await bySubject.click();
  await expect(messages.first()).toContainText('Quota del trimestre');
  await expect(messages).toHaveCount(20);
});
