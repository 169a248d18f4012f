/*
 * Browser tests, run with Playwright, for the accounting settings: categories, accounts, taxes,
 * billing profiles and the payment methods by card, direct debit and bank link. They type into a
 * dialog, send it with `submit` and compare the data that it returns with what the platform should
 * receive. Several use `callAs` as a colleague who changes the same data while a dialog stands
 * open, so the order of opening, changing and saving is the point of the test. Others read the
 * stored state back through the same API to prove that a refused change left no trace.
 */
import type { Page } from '@playwright/test';
import {
  api,
  area,
  dialogOf,
  field,
  menuOf,
  movement,
  pick,
  press,
  rowOf,
  rowsOf,
  select,
  submit,
} from './accounting-steps.ts';
import { expect, test } from './fixtures.ts';
import { runRowAction } from './list-steps.ts';
import { drag } from './ordering.ts';

/**
 * Role names match on part of the text by default; `exact` keeps a block from being mistaken for
 * another whose title contains the same words.
 */
const block = (page: Page, name: string) => page.getByRole('region', { name, exact: true });
/**
 * The name is matched in part here, so a button may carry more text than the method's name.
 */
const openMethod = (page: Page, name: string) => block(page, 'Métodos de pago').getByRole('button', { name }).click();

test.beforeEach(({ signIn }) => signIn('adm1'));

test('a category is added, shown, dragged under another, and leads to its movements', async ({ page, callAs }) => {
  await page.goto(`${area}/config`);
  await press(page, 'Añadir categoría');
  await field(dialogOf(page), 'Nombre').fill('Becas');
  // A new category is sent without a parent and as inactive, which is why its line first carries
  // the `Oculto` icon.
  expect(await submit(page)).toEqual({ name: 'Becas', categoryParent: null, active: false });
  const line = (name: string) => block(page, 'Categorías').locator('.line', { hasText: name });
  await expect(line('Becas').getByRole('img', { name: 'Oculto' })).toBeVisible();
  await runRowAction(line('Becas'), 'Mostrar');
  await expect(line('Becas').getByRole('img', { name: 'Oculto' })).toBeHidden();

  // The wait starts before the drag, and the reload comes only after the answer; reloading sooner
  // could cut off the request and show the old order.
  const saved = page.waitForResponse(/accountingorder/);
  await drag(page, 'Becas', 'Equipaciones', 0.5);
  await saved;
  await page.reload();
  const children = block(page, 'Categorías').locator('li', { hasText: 'Equipaciones' }).locator('li');
  await expect(children).toHaveText([/Becas/]);
  // `Equipaciones` now has a child of its own, and dropping it on `Patrocinios` must not nest it:
  // no second-level item may contain its name.
  await drag(page, 'Equipaciones', 'Patrocinios', 0.6);
  await expect(block(page, 'Categorías').locator('li li', { hasText: 'Equipaciones' })).toHaveCount(0);

  await runRowAction(line('Varios').first(), 'Eliminar');
  await expect(dialogOf(page)).toContainText('sin categoría: 6');
  // A colleague books another movement while the question stands.
  await callAs('adm1', 'POST', `${api}/transaction`, movement({ categoryId: '4' }));
  // Accepting a question whose count is out of date deletes nothing. It is asked again with the
  // new figure, 7 instead of 6, and can still be cancelled.
  await press(dialogOf(page), 'Aceptar');
  await expect(dialogOf(page)).toContainText('sin categoría: 7');
  await press(dialogOf(page), 'Cancelar');

  await press(block(page, 'Categorías'), 'Viajes, dietas y arbitrajes');
  // Waiting for a known movement first matters, because the next check, that no row lacks the
  // category, would also pass on an empty list.
  await expect(rowOf(page, 'Autobús').first()).toBeVisible();
  await expect(rowsOf(page).filter({ hasNotText: 'Viajes, dietas y arbitrajes' })).toHaveCount(0);
});

test('accounts and taxes change only when the platform agrees', async ({ page, stubApi }) => {
  await page.goto(`${area}/config`);
  await press(page, 'Añadir caja');
  await field(dialogOf(page), 'Nombre').fill('Torneos');
  await pick(dialogOf(page), 'Perfil de facturación', 'Fundación Valmarín');
  await field(dialogOf(page), 'IBAN').fill('hola');
  await press(dialogOf(page), 'Guardar');
  await expect(dialogOf(page)).toContainText('Revisa el IBAN: no es válido');
  // The IBAN may be typed in small letters and with spaces; it is sent in capitals without them,
  // as `box` shows.
  await field(dialogOf(page), 'IBAN').fill('es91 2100 0418 4502 0005 1332');
  const box = { name: 'Torneos', IBAN: 'ES9121000418450200051332', facturactionProfile: '2002', active: false };
  expect(await submit(page)).toEqual(box);
  const hidden = rowOf(page, 'Torneos').getByRole('img', { name: 'Oculto' });
  // With the request cut off, the account must stay marked as hidden and not pretend to be active.
  // After `restart()` the same action goes through.
  const restart = await stubApi(/savings\/\d+$/, { abort: true });
  await runRowAction(rowOf(page, 'Torneos'), 'Activar');
  await expect(page.getByRole('alert')).toContainText('Puedes repetirlo sin problema');
  await expect(hidden).toBeVisible();
  await restart();
  await runRowAction(rowOf(page, 'Torneos'), 'Activar');
  await expect(hidden).toBeHidden();

  // `IVA` offers only editing, whereas `Exento` can also be deleted, after a warning.
  expect(await menuOf(rowOf(page, 'IVA'))).toEqual(['Editar']);
  await rowOf(page, 'Exento').getByText('Exento').click();
  const percent = field(dialogOf(page), 'Porcentaje');
  // `215` lies outside 0 to 100 and is refused in the form. `4,5` is read with a decimal comma and
  // sent as the number 4.5.
  await percent.fill('215');
  await press(dialogOf(page), 'Guardar');
  await expect(percent).toHaveAccessibleDescription(/entre 0 y 100/);
  await percent.fill('4,5');
  await expect(dialogOf(page)).toContainText('cambia también los precios de inscripción');
  expect(await submit(page)).toEqual({ title: 'Exento', percent: 4.5 });
  await expect(rowOf(page, 'Exento')).toContainText(/4[.,]5/);
  await runRowAction(rowOf(page, 'Exento'), 'Eliminar');
  await expect(dialogOf(page)).toContainText('nadie podrá inscribirse');
  await press(dialogOf(page), 'Aceptar');
  await expect(rowOf(page, 'Exento')).toHaveCount(0);
});

test('billing profiles are removed, added and given addresses', async ({ page, callAs }) => {
  await page.goto(`${area}/config`);
  // The accounts show their billing profile only while there is more than one to tell apart: once
  // the second is deleted, the name disappears from this block.
  const profileColumn = block(page, 'Cajas').getByText('Club Deportivo Valmarín').first();
  await expect(profileColumn).toBeVisible();
  await runRowAction(rowOf(page, 'Fundación Valmarín'), 'Eliminar');
  await press(dialogOf(page), 'Aceptar');
  await expect(block(page, 'Perfiles de facturación')).toContainText('Año fiscal: 1 de septiembre');
  await expect(profileColumn).toBeHidden();

  await press(page, 'Añadir perfil de facturación');
  const dialog = dialogOf(page);
  // Day 31 is chosen before the month on purpose: picking February must take 31 out of the list of
  // days, so a valid day has to be chosen again.
  await pick(dialog, 'Día', '31');
  await pick(dialog, 'Mes', 'febrero');
  await expect(select(dialog, 'Día')).not.toContainText('31');
  await pick(dialog, 'Día', '28');
  await field(dialog, 'Nombre').fill('Ω Escuela');
  await field(dialog, 'Correo electrónico').fill('escuela@valmarin.example');
  await expect(dialog).toContainText('no se admite el carácter «Ω»');
  await field(dialog, 'Nombre').fill('Escuela Náutica');
  // This tax id is refused by the platform, not by the form, and the dialog must stay open so that
  // another can be tried.
  await field(dialog, 'CIF').fill('G00000141');
  await press(dialog, 'Guardar');
  await expect(dialog.getByRole('alert')).toContainText('No se ha creado el perfil');
  await field(dialog, 'CIF').fill('G00000999');
  await submit(page);
  await rowOf(page, 'G00000999').getByText('Escuela Náutica').click();
  await expect(page.getByText('28 de febrero')).toBeVisible();

  // The id is the last but one part of the address: a path ending in `/7/x` gives `7`. It is read
  // now because the test later leaves this page, and is used for the colleague's account at the
  // end.
  const profile = { facturactionProfile: page.url().split('/').at(-2), active: true };
  await press(page, 'Editar');
  await field(dialog, 'CIF').fill('G00000998');
  await pick(dialog, 'Día', '27');
  // `toEqual` compares keys literally, so the spelling `facturationProfile` here and
  // `facturactionProfile` in the account data must each stay as they are. The code isn't typed by
  // the user, so only its form of four characters is checked.
  expect(await submit(page)).toEqual({
    ...{ firstName: 'Escuela Náutica', email: 'escuela@valmarin.example', userCif: [{ cif: 'G00000998' }] },
    facturationProfile: { fiscalDay: 27, fiscalMonth: 2, code: expect.stringMatching(/^\w{4}$/) },
    clubId: '1',
  });
  await expect(page.getByText('G00000998')).toBeVisible();

  await press(page, 'Añadir dirección');
  await field(dialog, 'Dirección').fill('Muelle, 1');
  await pick(dialog, 'País', 'España');
  await field(dialog, 'Código postal').fill('46991');
  await submit(page);
  await runRowAction(rowOf(page, 'Muelle, 1'), 'Editar');
  await field(dialog, 'Dirección').fill('Muelle, 2');
  await submit(page);
  // One row with the new street proves that editing changed the address and didn't add a second
  // one.
  await expect(rowsOf(page)).toHaveText([/Muelle, 2/]);
  await runRowAction(rowsOf(page), 'Eliminar');
  await press(dialog, 'Aceptar');
  await expect(page.getByText('Todavía no hay direcciones')).toBeVisible();
  await page.locator('app-navbar-tabs a').first().click();
  await expect(page).toHaveURL(`${area}/config`);
  await runRowAction(rowOf(page, 'Escuela Náutica'), 'Eliminar');
  // A colleague opens an account for it while the question stands.
  await callAs('adm1', 'POST', `${api}/savings`, { name: 'Escuela', ...profile });
  // The deletion was offered while no account used the profile; the platform must still refuse it
  // now that one does, and the page must say why.
  await press(dialog, 'Aceptar');
  await expect(page.getByRole('alert')).toContainText('No se puede eliminar porque todavía se usa');
});

test('the card processor is connected with keys that never come back', async ({ page, callAs }) => {
  const answers: Promise<string>[] = [];
  // The listener is set before the page opens so that it also gathers the first answers. A body
  // that can't be read any more counts as empty text, so it doesn't fail the test.
  page.on('response', (answer) => /payment/.test(answer.url()) && answers.push(answer.text().catch(() => '')));
  await callAs('adm1', 'POST', '/clubs/1/payment/config', { allowStripe: true, stripePublic: '' });
  await page.goto(`${area}/config`);
  await openMethod(page, 'Pago con tarjeta');
  const dialog = dialogOf(page);
  await field(dialog, 'Clave publicable').fill('pk_new');
  await field(dialog, 'Clave secreta').fill('sk_bad');
  await press(dialog, 'Conectar con Stripe');
  await expect(dialog).toContainText('no acepta estas claves');
  await field(dialog, 'Clave secreta').fill('sk_good');
  await press(dialog, 'Conectar con Stripe');
  await dialog.getByRole('checkbox', { name: 'Bar' }).check();
  await pick(dialog.getByRole('group', { name: 'Bar' }), 'Cuenta de Stripe', 'Tienda del club');
  // `savings[1]` is the `Bar` account with id 2. The exact comparison also shows that nothing else
  // is sent for it.
  expect((await submit(page)).savings[1]).toEqual({ allowStripe: true, stripeClientId: 'acct_shop', id: '2' });

  await openMethod(page, 'Pago con tarjeta');
  await expect(dialog.getByRole('checkbox', { name: 'Bar' })).toBeChecked();
  // On reopening, the secret is left blank and only a note says that one is stored. The last line
  // then searches the text of the gathered answers for the key itself.
  await expect(field(dialog, 'Clave secreta')).toHaveValue('');
  await expect(dialog).toContainText('Hay una clave guardada');
  await submit(page);
  expect((await Promise.all(answers)).join()).not.toContain('sk_good');
});

test('card keys that do not work leave the earlier ones in place', async ({ page, callAs, stubApi }) => {
  // Takes a picture of the three things a failed save could spoil: the payment method, the
  // accounts and the answer of the processor for the stored keys.
  const stored = async () => ({
    method: (await callAs('adm1', 'GET', '/clubs/1/payment/config'))[0],
    accounts: await callAs('adm1', 'GET', `${api}/savings`),
    processor: await callAs('adm1', 'GET', '/clubs/1/payment/config/stripe/accounts'),
  });
  const before = await stored();
  // The earlier keys must work at the start, or finding the same state afterwards would prove
  // little.
  expect(before.processor.error).toBe(false);
  await page.goto(`${area}/config`);
  await openMethod(page, 'Pago con tarjeta');
  const dialog = dialogOf(page);
  await field(dialog, 'Nombre').fill('Tarjeta');
  await field(dialog, 'Clave secreta').fill('sk_bad');
  await press(dialog, 'Guardar');
  await expect(dialog).toContainText('no acepta estas claves');
  expect(await stored()).toEqual(before);

  const data = [{ id: 'acct_other', business_profile: { name: 'Otro club' } }];
  // Now the keys are accepted but lead to another Stripe client, whose accounts don't match the
  // stored ones. The stub reaches only the page, as `stored()` still gives the earlier answer.
  // Saving waits until an account of the new client is picked.
  await stubApi(/stripe\/accounts$/, { json: { error: false, data } });
  await field(dialog, 'Clave secreta').fill('sk_other');
  await press(dialog, 'Guardar');
  await expect(dialog).toContainText('otro cliente de Stripe');
  expect(await stored()).toEqual(before);
  await pick(dialog.getByRole('group', { name: 'Principal' }), 'Cuenta de Stripe', 'Otro club');
  expect(await submit(page)).toMatchObject({ name: 'Tarjeta', stripeSecret: 'sk_other' });
});

// Makes two tests, one with both keys typed and one with the secret alone. The joined labels keep
// their titles apart, as Playwright needs.
for (const typed of [['Clave publicable', 'Clave secreta'], ['Clave secreta']]) {
  test(`whoever leaves a colleague's card keys in place does not store: ${typed.join()}`, async ({ page, callAs }) => {
    await page.goto('/es/admin/payment');
    for (const key of typed) await field(page, key).fill('own_key');
    const theirs = { allowStripe: true, stripePublic: 'pk_1', stripeSecret: 'sk_1' };
    // The colleague saves after the fields were filled and before the page is saved, which makes
    // the two versions collide.
    await callAs('adm1', 'POST', '/clubs/1/payment/config', theirs);
    await press(page, 'Guardar');
    // The dialog shows both publishable keys, but the typed secret only as dots.
    await expect(dialogOf(page)).toContainText(/Claves de pago: pk_1, tú: \S+ ••••/);
    const sent = page.waitForRequest(
      (request) => request.method() === 'POST' && /payment\/config$/.test(request.url()),
    );
    await press(dialogOf(page), 'Dejar lo guardado');
    // Keeping the stored data sends the colleague's publishable key and no `stripeSecret` at all.
    // Sending `own_key` here would pair one person's secret with the other's public key.
    expect((await sent).postDataJSON()).toEqual({ allowStripe: true, stripePublic: 'pk_1' });
  });
}

test('direct debit needs an account with an IBAN, and keeps its mandate', async ({ page, callAs }) => {
  await page.goto(`${area}/config`);
  await openMethod(page, 'Domiciliación');
  // The upload and the questions open above this dialog, so `first()` keeps pointing at the
  // payment method while `dialogOf(page)` reaches the one on top.
  const dialog = page.getByRole('dialog').first();
  // `Bar` can't be ticked, having no IBAN. With `Principal` unticked no account is left, and
  // saving must ask for one.
  await expect(dialog.getByRole('checkbox', { name: 'Bar' })).toBeDisabled();
  await dialog.getByRole('checkbox', { name: 'Principal' }).uncheck();
  await press(dialog, 'Guardar');
  await expect(dialog).toContainText('Elige al menos una caja.');

  await dialog.getByRole('checkbox', { name: 'Antigua' }).check();
  await press(dialog, 'Guardar');
  await expect(dialog).toContainText('Este campo es obligatorio');
  await field(dialog, 'Identificador bancario').fill('0049');
  const upload = async (buffer: Buffer) =>
    page.locator('input[type=file]').setInputFiles({ name: 'mandato.pdf', mimeType: 'application/pdf', buffer });
  await press(dialog, 'Subir documento');
  // 1,572,864 bytes are 1.5 × 1024 × 1024, or 1.5 MiB, which is over the limit. The few bytes that
  // follow are accepted in the same dialog.
  await upload(Buffer.alloc(1_572_864));
  await expect(dialogOf(page)).toContainText('pesa demasiado');
  await upload(Buffer.from('%PDF-1.4'));
  await press(dialogOf(page), 'Aceptar');
  const viewer = page.waitForEvent('popup');
  await press(dialog, 'Descargar archivo');
  await (await viewer).close();
  // The request leaves only after the question below is accepted, so the wait is started here and
  // its result read later.
  const sent = page.waitForRequest((request) => /dom\/config$/.test(request.url()));
  await press(dialog, 'Guardar');
  await expect(dialogOf(page), 'who can still choose a debit into the other account').toContainText('Campus del Faro');
  await press(dialogOf(page), 'Aceptar');
  await expect(page.getByRole('dialog')).toHaveCount(0);
  const { savings } = (await sent).postDataJSON();
  // The account that can't be debited is still in the list but carries no `allowDom`.
  expect(savings[1]).not.toHaveProperty('allowDom');
  // Asked with `null` in place of a user, the platform confirms that the mandate was stored.
  expect(await callAs(null, 'GET', `${api}/savings/3/hasdomfile`)).toBe(true);

  await openMethod(page, 'Domiciliación');
  await press(dialog, 'Eliminar archivo');
  // Removing the file has to be sent explicitly; `hasFile: false` with an empty `file` tells it
  // apart from an untouched one.
  expect((await submit(page)).savings[2].file).toEqual({ hasFile: false, file: '' });
});

/**
 * Found by its title, because the payment method's dialog is open at the same time.
 */
const bankWizard = (page: Page) => page.getByRole('dialog', { name: 'Conexión con el banco' });

/**
 * Expects the wizard to stand at the list of banks. The user field must start empty each time, so
 * that nothing typed for one bank is carried to the next.
 */
async function enterBank(page: Page, bank: string): Promise<void> {
  const wizard = bankWizard(page);
  await press(wizard, bank);
  await expect(field(wizard, 'Usuario')).toHaveValue('');
  await field(wizard, 'Usuario').fill('club');
  await field(wizard, 'Clave de acceso').fill('1234');
  await press(wizard, 'Confirmar');
}

test("a colleague's new link to the bank is only replaced after a question", async ({ page, callAs }) => {
  await page.goto(`${area}/config`);
  await openMethod(page, 'Pago desde tu banco');
  await press(dialogOf(page), 'Conectar con el banco');
  // The colleague links the account while the wizard is already open, so the page knows nothing of
  // `AUT-COLEGA` until it tries to store its own link.
  await callAs('adm1', 'PUT', `${api}/savings/1/globaTalent/update`, { globaTalentId: 'AUT-COLEGA' });
  await enterBank(page, 'Banco Inmediato');
  await expect(dialogOf(page)).toContainText('Código de autorización: AUT-COLEGA, tú: vacío');
  await press(dialogOf(page), 'Dejar lo guardado');
  await expect(dialogOf(page)).toContainText('Código de autorización: AUT-COLEGA');
  expect(await callAs('adm1', 'GET', `${api}/savings/1`)).toMatchObject({ globaTalentId: 'AUT-COLEGA' });
});

test('a late answer of the bank that was left does not link the account', async ({ page, callAs }) => {
  await page.goto(`${area}/config`);
  await openMethod(page, 'Pago desde tu banco');
  await press(dialogOf(page), 'Conectar con el banco');
  const wizard = bankWizard(page);
  const { promise: released, resolve: release } = Promise.withResolvers<void>();
  // Holds the request with the credentials until `release()`, then passes it on with `fallback()`.
  // The promise stays resolved, so the requests of the later banks aren't delayed.
  await page.route(/sendCredentials/, (route) => released.then(() => route.fallback()));
  await enterBank(page, 'Banco Inmediato');
  await press(wizard, 'Volver');
  // The first bank is let go only after the user has gone back. Its late answer must change
  // nothing, which the code of the second bank, `AUT-COAST-141`, proves further down.
  release();

  await enterBank(page, 'Caja del Litoral');
  // A blocked account is refused with a message, and the list stays open for choosing another.
  await press(wizard, 'Cuenta bloqueada');
  await expect(wizard.getByRole('alert')).toContainText('no admite cobros');
  await press(wizard, 'Cuenta de empresa');
  await wizard.getByRole('button', { name: 'Cuenta corriente' }).click();
  await expect(dialogOf(page)).toContainText('Código de autorización: AUT-COAST-141');
  await press(dialogOf(page), 'Desconectar del banco');
  await press(dialogOf(page), 'Aceptar');
  await expect(page.getByText('AUT-COAST-141')).toHaveCount(0);
  expect(await callAs('adm1', 'GET', `${api}/savings/1`)).toMatchObject({ globaTalentId: null });

  await press(dialogOf(page), 'Conectar con el banco');
  await enterBank(page, 'Banco Inmediato');
  await expect(dialogOf(page)).toContainText('Cuenta conectada con el banco');
  // The dialog is closed without saving; finding the link again on reopening shows that connecting
  // stores it by itself.
  await press(dialogOf(page), 'Cerrar');
  await openMethod(page, 'Pago desde tu banco');
  await expect(dialogOf(page)).toContainText('Cuenta conectada con el banco');
});

test('a blank secret keeps the stored key, which a test payment then uses', async ({ page }) => {
  const purchases: string[] = [];
  page.on('request', (request) => request.url().includes('/shop/') && purchases.push(request.url()));
  await page.goto('/es/admin/payment');
  await expect(field(page, 'Clave secreta')).toHaveValue('');
  // The stored key is remembered because the field is cleared next to show that, unlike the
  // secret, it can't be left blank.
  const publishable = await field(page, 'Clave publicable').inputValue();
  await field(page, 'Clave publicable').clear();
  await press(page, 'Guardar');
  await expect(field(page, 'Clave publicable')).toHaveAccessibleDescription('Este campo es obligatorio');
  await field(page, 'Clave publicable').fill(publishable);
  await field(page, 'Clave secreta').fill('sk_bad');
  await press(page, 'Guardar');
  await expect(page.getByRole('alert')).toContainText('no acepta estas claves');
  // The refused `sk_bad` must be cleared, or it would be sent again. Saving with the field blank
  // succeeds, and the payment at the end works only if the earlier secret is still stored.
  await field(page, 'Clave secreta').clear();
  await press(page, 'Guardar');
  await expect(page.locator('app-page-alert')).toContainText('guardad');

  const pay = async (number: string) => {
    await field(page, 'Número de tarjeta').fill(number);
    await field(page, 'Caducidad').fill('12/60');
    await field(page, 'CVC').fill('123');
    await press(page, 'Pago Prueba');
  };
  await pay('4242 4242');
  await expect(page.getByRole('alert')).toContainText('El número de la tarjeta está incompleto.');
  // The incomplete number, 8 digits long, is stopped in the page: no request to `/shop/` has been
  // recorded.
  expect(purchases).toEqual([]);
  // A complete number whose payment fails comes before the one that succeeds, so the form must
  // remain usable after a failure.
  await pay('4000 0000 0000 0341');
  await expect(page.getByRole('alert')).toContainText('no se ha completado');
  await pay('4242 4242 4242 4242');
  await expect(page.getByText('El pago de prueba se ha completado')).toBeVisible();
});
