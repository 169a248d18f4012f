/*
 * Browser tests of the ways into the application: signing in, choosing a club, giving consent,
 * following mailed links, recovering a password and opening an account. They run against the demo
 * API, where stubApi makes single calls fail or wait and returns a function that lifts the fault
 * again. A typical test provokes an error, checks the message, lifts the fault and repeats the
 * step without filling everything in again. Links come from mailsTo, which has to be called after
 * the step that sends the mail. What the browser keeps of the person is read through storedMe.
 */
import type { Page } from '@playwright/test';
import { apiUrl, demoPassword, expect, test } from './fixtures.ts';
import { signInByPage } from './frame-steps.ts';
import { encipher } from '../src/app/core/encipher.ts';
import { userKey } from '../demo-api/settings.ts';

/**
 * Looks at the end of the address alone, so it holds on any host, such as that of another club,
 * but not when a query follows.
 */
const home = /\/es$/;

/**
 * Fills the fields in the order of the record. The names are matched exactly, because 'Nueva
 * contraseña' is also contained in 'Repite la nueva contraseña' once case is ignored, and an
 * ambiguous locator makes fill fail.
 */
async function fillIn(page: Page, fields: Record<string, string>): Promise<void> {
  for (const [name, text] of Object.entries(fields)) await page.getByRole('textbox', { name, exact: true }).fill(text);
}

/** Returns the person stored in the browser's session. */
const storedMe = (page: Page) => page.evaluate(() => JSON.parse(localStorage.getItem('currentUser') ?? '{}').me);

test('signs in to the club of the person, by keyboard', async ({ page, stubApi }) => {
  await page.goto('/es/auth/login');
  await page.getByRole('button', { name: 'Iniciar sesión' }).press('Enter');
  // One message for each empty field: username and password.
  await expect(page.getByText('Este campo es obligatorio')).toHaveCount(2);

  // The keyboards of phones put a blank after a suggested word.
  await signInByPage(page, 'adm1 ', 'wrong');
  await expect(page.getByRole('alert')).toContainText('No has podido iniciar sesión');

  // A server that does not answer properly must not be reported as a wrong password, so the
  // message differs from the one above.
  const end = await stubApi(/^\/auth\/localEncrypt/, { status: 503 });
  // The username stays as typed, with its blank. The sign-in that succeeds below therefore shows
  // that the blank does no harm, and the stored name is compared without it.
  await fillIn(page, { Contraseña: demoPassword });
  await page.keyboard.press('Enter');
  await expect(page.getByRole('alert')).toContainText('Inténtalo de nuevo');
  await end();
  await page.keyboard.press('Enter');
  await expect(page).toHaveURL(home);
  expect(await storedMe(page)).toMatchObject({ username: 'adm1' });
});

test('opens on a phone without the bars of other pages, from the first moment', async ({ page }) => {
  await page.setViewportSize({ width: 390, height: 844 });
  // Runs before the scripts of the page. Bars that are drawn for a moment and then removed would
  // escape a check at the end, so the observer leaves a lasting mark on the root element as soon
  // as it sees one.
  await page.addInitScript(() => {
    const bars = 'app-navbar-zaldek, app-navbar-bottom-primary';
    const look = () => document.querySelector(bars) && document.documentElement.setAttribute('data-had-bars', '');
    // Observes the document itself, which exists already when the root element may not.
    new MutationObserver(look).observe(document, { childList: true, subtree: true });
  });
  await page.goto('/es/auth/login');
  await expect(page.getByRole('textbox', { name: 'Contraseña' })).toBeVisible();
  await expect(page.locator('[data-had-bars]')).toHaveCount(0);
});

test('leads from a refused page to the sign-up and the new password of the open club', async ({ page, open }) => {
  for (const [link, address] of [
    ['¿Has olvidado la contraseña?', 'pass-recovery'],
    ['Crear una cuenta nueva', 'user-registration'],
  ]) {
    // Nobody is signed in, so this page is refused and the sign-in takes its place; the links are
    // tried from there, afresh in each round.
    await open('/es/admin/home');
    await page.getByRole('button', { name: link }).click();
    await expect(page).toHaveURL(`/es/auth/${address}`);
  }
});

test('offers the clubs of someone who has several', async ({ page, stubApi }) => {
  await signInByPage(page, 'multi1');
  const clubs = page.getByRole('listitem').getByRole('button');
  await expect(clubs).toHaveText(['CD Valmarín', 'UE Puigserena']);
  // The choice has to outlast a reload, when what the application held in memory is gone.
  await page.reload();
  await expect(clubs).toHaveText(['CD Valmarín', 'UE Puigserena']);
  // The leading blank and the capitals are deliberate: the search has to find the club in spite of
  // both.
  await fillIn(page, { Buscar: ' PUIG' });
  await expect(clubs).toHaveText(['UE Puigserena']);
  // Fails one of the calls that a change of club needs. The choice stays open with its search
  // applied, so the single button left can be pressed again.
  const end = await stubApi(/^\/clubs\/2\/color/, { status: 500 });
  await clubs.click();
  await expect(page.getByRole('alert')).toContainText('No se ha podido cambiar de club');
  await end();
  // Holds the answer back long enough to see the progress bar inside the button; without this the
  // change could be over before the check.
  const response = Promise.withResolvers<void>();
  await stubApi(/^\/clubs\/2\/color/, { until: response.promise });
  await clubs.click();
  await expect(clubs.getByRole('progressbar', { name: 'Cargando' })).toBeVisible();
  response.resolve();
  await expect(page).toHaveTitle(/UE Puigserena/);
  // Storage keeps strings, hence '2' and not the number.
  expect(await page.evaluate(() => localStorage.getItem('current_club_id'))).toBe('2');
});

test('leads on a host of no club to the page that was asked for', async ({ page, baseURL }) => {
  // Names below localhost lead to the same machine, so the same server is reached under a host
  // that belongs to no club. The club then has to come from the person who signs in.
  const address = `${baseURL!.replace('localhost', 'app.localhost')}/es/user/pla1/in_app_notifications`;
  await page.goto(address);
  await fillIn(page, { 'Nombre de usuario': 'pla1', Contraseña: demoPassword });
  await page.keyboard.press('Enter');
  // The requested address goes on to its subpage, so the whole path is still the one that was
  // asked for, with /notifications added.
  await expect(page).toHaveURL(`${address}/notifications`);
  await expect(page).toHaveTitle(/^Notificaciones/);
});

test('offers the choice of a club again to whoever has left it, and then leads on', async ({ page, baseURL }) => {
  const site = baseURL!.replace('localhost', 'app.localhost');
  const clubs = page.getByRole('listitem').getByRole('button');
  const inbox = '/es/user/multi1/in_app_notifications/notifications';
  await page.goto(site + inbox);
  await fillIn(page, { 'Nombre de usuario': 'multi1', Contraseña: demoPassword });
  await page.keyboard.press('Enter');
  await clubs.filter({ hasText: 'UE Puigserena' }).click();
  await expect(page).toHaveURL(site + inbox);
  await expect(page).toHaveTitle(/^Notificaciones.*UE Puigserena$/);

  // Opening the choice counts as leaving the club chosen before.
  await page.goto(`${site}/es/auth/select-club`);
  await expect(clubs.first()).toBeVisible();
  // With no club chosen, both addresses lead to the choice. The inbox comes last because the page
  // asked for last is the one that opens after the choice below.
  for (const address of [`${site}/es`, site + inbox]) {
    await page.goto(address);
    await expect(clubs).toHaveText(['CD Valmarín', 'UE Puigserena']);
  }
  await clubs.first().click();
  await expect(page).toHaveTitle(/^Notificaciones.*CD Valmarín$/);
});

test('leaves a club that cannot be read out of the choice, and loads a failed choice again', async ({
  page,
  stubApi,
}) => {
  const end = await stubApi(/^\/clubs\/app/, { status: 500 });
  // The pattern ends after the number, so it hits the club itself and not calls below it. This
  // fault is never lifted: one unreadable club must not keep the others from being offered.
  await stubApi(/^\/clubs\/2$/, { status: 500 });
  await page.goto('/es/auth/select-club');
  await expect(page.getByText('No se ha podido cargar')).toBeVisible();
  await end();
  await page.getByRole('button', { name: 'Reintentar' }).click();
  // Awaited first, so that the missing second club is checked in a list that has loaded.
  await expect(page.getByRole('listitem').filter({ hasText: 'CD Valmarín' })).toBeVisible();
  await expect(page.getByRole('listitem').filter({ hasText: 'UE Puigserena' })).toHaveCount(0);
});

test('asks for consent before anything else', async ({ page, stubApi }) => {
  await signInByPage(page, 'noconsent1');
  await expect(page).toHaveURL(/\/auth\/dataprotection$/);
  // Consent that could not be saved must not let the person in; the page stays and the same button
  // works once the fault is lifted.
  const end = await stubApi(/^\/users\//, { status: 500 });
  const accept = page.getByRole('button', { name: 'Aceptar y continuar' });
  await accept.click();
  await expect(page.getByRole('alert')).toContainText('Inténtalo de nuevo');
  await end();
  await accept.click();
  await expect(page).toHaveURL(home);
  // The stored person has to change along with the saved one, or the application would go on
  // working with the old answer.
  expect(await storedMe(page)).toMatchObject({ dataProtection: true });
});

test('tells whoever has no role in the club any more, and nobody else, why they are asked for a new account', async ({
  page,
  open,
  signIn,
}) => {
  await signInByPage(page, 'noroles1');
  await expect(page).toHaveURL(/\/auth\/user-registration$/);
  const notice = page.getByRole('alert');
  await expect(notice).toContainText('Has iniciado sesión como noroles1, pero esa cuenta no tiene ningún rol');
  await expect(notice.getByRole('link', { name: 'Contacto' })).toHaveAttribute('href', '/es/club/contact');

  // The counterpart: pla1 has a role in the club, so the same page comes without the notice.
  await signIn('pla1');
  await open('/es/auth/user-registration');
  await expect(notice).toHaveCount(0);
});

test('signs in for a link from outside, which leads nowhere but into the application', async ({ page }) => {
  const dialog = page.getByRole('dialog');
  // Gives the password alone, as the username comes from the link and its field is disabled.
  const signIn = async () => {
    await dialog.getByLabel('Contraseña').fill(demoPassword);
    await page.keyboard.press('Enter');
  };
  await page.goto('/es/auth/redirect?url=/es/games&username=adm1');
  await expect(dialog.getByLabel('Nombre de usuario')).toHaveValue('adm1');
  await expect(dialog.getByLabel('Nombre de usuario')).toBeDisabled();
  await signIn();
  // The page may add a query of its own to the address, so both forms pass.
  await expect(page).toHaveURL(/\/es\/games(\?|$)/);

  // An address on another site is not followed. The person can still sign in, and the link that is
  // offered leads to the home page of the application.
  await page.goto('/es/auth/redirect?url=https://example.org&username=adm1');
  await signIn();
  await expect(page.getByRole('link', { name: 'ábrela desde aquí' })).toHaveAttribute('href', '/es');
});

test('gives one of the accounts of an e-mail address a new password', async ({ page, mailsTo, stubApi }) => {
  // Several accounts share this address, so the mailed link first leads to a choice between them.
  const address = 'familia.monzo@correo.example';
  const password = 'new secret';
  await page.goto('/es/auth/pass-recovery');
  const end = await stubApi(/^\/reset_password_token/, { status: 500 });
  await fillIn(page, { 'Correo electrónico o nombre de usuario': address });
  const send = page.getByRole('button', { name: 'Recuperar contraseña' });
  await send.click();
  await expect(page.getByRole('alert')).toContainText('No hemos podido enviar el correo');
  await end();
  await send.click();
  await expect(page.getByRole('heading', { name: '¡Correo enviado!' })).toBeVisible();

  const [{ link }] = await mailsTo(address);
  const addresses: string[] = [];
  // Collects the address of each navigation, including those made within the application, so that
  // the check further down can tell whether the token ever came back into view.
  page.on('framenavigated', (frame) => addresses.push(frame.url()));
  await page.goto(link);
  await expect(page).toHaveURL(/\/auth\/select-user-recover$/);
  // A wrong choice can be taken back.
  await page.getByRole('main').getByRole('button').filter({ hasNotText: 'Carla' }).first().click();
  await expect(page).toHaveURL(/\/auth\/pass-reset/);
  // Stepping back has to bring the choice again, although the token is no longer in the address.
  await page.goBack();
  await page.getByRole('button', { name: 'Carla Monzó' }).click();
  await fillIn(page, { 'Nueva contraseña': password, 'Repite la nueva contraseña': 'another' });
  await page.keyboard.press('Enter');
  await expect(page.getByRole('alert')).toHaveText('Las contraseñas no coinciden');
  // Only the repetition is corrected; the new password has to be still in its field after the
  // refusal.
  await fillIn(page, { 'Repite la nueva contraseña': password });
  await page.keyboard.press('Enter');
  await expect(page.getByRole('heading', { name: 'Contraseña cambiada' })).toBeVisible();
  // The first one is the request for the page itself.
  expect(addresses.slice(1).join()).not.toContain('token');

  await signInByPage(page, 'twin1', password);
  await expect(page).toHaveURL(home);
  // The second account still gets in without the new password being named, so the change has
  // touched the chosen account alone.
  await signInByPage(page, 'twin2');
  await expect(page).toHaveURL(home);
});

test('leaves alone whoever has gone elsewhere before the mail for a new password is on its way', async ({
  page,
  stubApi,
}) => {
  const left = Promise.withResolvers<void>();
  await stubApi(/^\/reset_password_token/, { until: left.promise });
  await page.goto('/es/auth/pass-recovery');
  await fillIn(page, { 'Correo electrónico o nombre de usuario': 'pla1' });
  await page.getByRole('button', { name: 'Recuperar contraseña' }).click();
  // Starts to listen before the answer is released, so that it cannot be missed. The promise is
  // awaited inside the route below.
  const response = page.waitForResponse(/reset_password_token/);
  // The next page is still loading when the response comes.
  await page.route(/\.js$/, async (route) => {
    // Holds each script of the next page until the answer has arrived in full, which puts the
    // answer in the middle of the navigation.
    await (await response).finished();
    await route.fallback();
  });
  await page.getByRole('main').getByRole('link', { name: 'Volver' }).click();
  left.resolve();
  await expect(page).toHaveURL(home);
  await expect(page.getByText('¡Correo enviado!')).toBeVisible();
  // Repeated after the message has appeared: the late answer may report success, but it must not
  // pull the person away from the page they went to.
  await expect(page).toHaveURL(home);
});

test('says that a link is too old, and that another one is on its way', async ({ page, mailsTo }) => {
  const [{ link }] = await mailsTo('pla1@correo.example');
  await page.goto(link);
  await expect(page.getByText('Su token ha expirado')).toBeVisible();
  // With an expired token there is nothing to fill in, so no form may be offered.
  await expect(page.getByRole('textbox')).toHaveCount(0);
  // The first visit removed the token from the URL.
  await page.reload();
  await expect(page.getByRole('alert')).toContainText('pide uno nuevo');
});

test('confirms an e-mail address', async ({ page, mailsTo, stubApi }) => {
  const [{ link }] = await mailsTo('fan1@correo.example');
  // The link also works without its language.
  await page.goto(link.replace('/es/', '/'));
  // Starts to wait before the click that opens the window, since the event would otherwise be over
  // before anybody listens.
  const policy = page.waitForEvent('popup');
  await page.getByRole('link', { name: 'política de privacidad' }).click();
  await expect(await policy).toHaveURL(/\/es\/static\/politica-de-privacidad$/);
  // The API refuses the token with 401, which has to be told as an expired link and not as a
  // general failure.
  const end = await stubApi(/\/mailvalidation$/, { status: 401 });
  const accept = page.getByRole('button', { name: 'Aceptar y continuar' });
  await accept.click();
  await expect(page.getByRole('alert')).toContainText('Este enlace ha caducado');
  await end();
  await page.getByRole('main').getByRole('link', { name: 'Inicio' }).click();
  await expect(page).toHaveURL(home);
  // Coming back by history has to restore a page that can still confirm, with the values of the
  // link intact.
  await page.goBack();
  const sent = page.waitForRequest(/\/mailvalidation$/);
  await accept.click();
  // The base is needed only in case the link is relative; of the result, the parameters alone are
  // used. They must arrive unchanged as the body of the request.
  const { searchParams } = new URL(link, apiUrl);
  expect((await sent).postDataJSON()).toEqual(Object.fromEntries(searchParams));
  await expect(page).toHaveURL(home);
});

test('signs a new member up under an address that is in use', async ({ page, mailsTo, stubApi }) => {
  const email = 'fan1@correo.example';
  // The two parameters say for which team and role the account is wanted. They have to travel
  // through all the steps and come out in the role request at the end.
  await page.goto('/es/auth/user-registration?focusId=11&role=PLA');
  const create = page.getByRole('button', { name: 'Crear cuenta' });
  await create.click();
  await expect(page.getByText('Este campo es obligatorio')).toHaveCount(4);
  await expect(page.getByText('Debes aceptar la política de privacidad')).toBeVisible();
  await fillIn(page, {
    Nombre: 'Marta',
    'Primer apellido': 'Ruiz',
    'Fecha de nacimiento': '5/3/2001',
    'Correo electrónico': email,
  });
  await page.getByRole('checkbox', { name: 'política de privacidad' }).check();
  const sent = page.waitForRequest((call) => call.method() === 'POST' && call.url().endsWith('/registration'));
  await create.click();
  // The date is typed with the day first, so 5/3/2001 is the fifth of March and is sent as
  // 2001-03-05. The second surname was left empty and goes out as an empty string.
  expect((await sent).postDataJSON()).toMatchObject({ birthdate: '2001-03-05', secondSurname: '' });
  // The dialog appears because the address belongs to an account already. Declining it goes on
  // with a separate account under the same address.
  await page.getByRole('dialog').getByRole('button', { name: 'No, crear una cuenta nueva' }).click();

  await expect(page).toHaveURL(/\/auth\/user-validation\?focusId=11&role=PLA$/);
  const finish = page.getByRole('button', { name: 'Finalizar registro' });
  // Two characters, one of them a hyphen: the name breaks the rule on length and the rule on
  // letters at once, so both messages are due.
  await fillIn(page, { 'Nombre de usuario': 'a-', Contraseña: 'secret', 'Repite la contraseña': 'secret' });
  await finish.click();
  await expect(page.getByText('al menos 3 caracteres')).toBeVisible();
  await expect(page.getByText('Usa solo letras')).toBeVisible();
  // This name is well formed but taken, so the refusal comes as an alert and not as a message of
  // the field rules checked above.
  await fillIn(page, { 'Nombre de usuario': 'adm1' });
  await finish.click();
  await expect(page.getByRole('alert')).toContainText('ya está en uso');

  // Fails the mail alone, while the other calls of the registration still reach the API. The retry
  // is offered outside the form and needs no new input.
  const end = await stubApi(/\/registration\/mail$/, { status: 500 });
  const username = 'marta_nueva';
  await fillIn(page, { 'Nombre de usuario': username });
  await finish.click();
  await expect(page.getByRole('alert')).toContainText('No se ha podido enviar el correo');
  await end();
  await page.getByRole('button', { name: 'Reintentar' }).click();
  await expect(page.getByRole('heading', { name: 'Registro completado' })).toBeVisible();

  // The mailed link activates the account and leads to the role request.
  await page.goto((await mailsTo(email))[0].link);
  const dialog = page.getByRole('dialog');
  await dialog.getByLabel('Nombre de usuario').fill(username);
  await dialog.getByLabel('Contraseña').fill('secret');
  const asked = page.waitForRequest(/\/clubs\/1\/request$/);
  await page.keyboard.press('Enter');
  // The team number comes from the address and stays a string, '11', all the way to the API.
  expect((await asked).postDataJSON()).toEqual({ role: 'PLA', focusId: '11' });
  await expect(page.getByText('Hemos enviado tu solicitud para ser jugador')).toBeVisible();
  await page.getByRole('link', { name: 'Continuar a CD Valmarín' }).click();
  await expect(page).toHaveURL(home);
  expect(await storedMe(page)).toMatchObject({ username });
});

test('lets the owner of a new account ask to be verified', async ({ page, callAs, mailsTo, stubApi }) => {
  const username = 'nora_ruiz';
  const email = `${username}@correo.example`;
  const person = { firstName: 'Nora', lastName: 'Ruiz', birthdate: '1990-01-01', email, dataProtection: true };
  // The account is made through the API to spare the forms, which the test before covers. The
  // order matters: the first call yields the id and token that the next two need.
  const { id, token } = await callAs(null, 'POST', '/clubs/1/registration', person);
  // The API is sent the password enciphered, so the test has to encipher it with the same key
  // before calling it directly.
  const access = { id, token, username, password: encipher(demoPassword, userKey) };
  await callAs(null, 'PUT', '/clubs/1/newregistration', access);
  await callAs(null, 'POST', '/clubs/1/registration/mail', { ids: [id], token });
  const [{ link }] = await mailsTo(email);

  const endValidation = await stubApi(/\/registration\/validation$/, { status: 500 });
  await page.goto(link);
  await expect(page.getByText('No se ha podido cargar')).toBeVisible();
  await endValidation();
  await page.getByRole('button', { name: 'Reintentar' }).click();
  const finished = page.getByRole('heading', { name: 'Registro finalizado' });
  await expect(finished).toBeVisible();
  // The link has been used by now. Loading its page again has to show the finished registration
  // and not an error.
  await page.reload();
  await expect(finished).toBeVisible();

  await page.getByRole('button', { name: 'Inicia sesión' }).click();
  const dialog = page.getByRole('dialog');
  await dialog.getByLabel('Nombre de usuario').fill(username);
  await dialog.getByLabel('Contraseña').fill(demoPassword);
  await page.keyboard.press('Enter');

  // Takes the action as a function, so that the wait for the request begins before the action
  // sends it. Returns the body that was sent, whatever the answer is.
  const sentBody = async (send: () => Promise<void>) => {
    const sent = page.waitForRequest(/\/clubs\/1\/request$/);
    await send();
    return (await sent).postDataJSON();
  };
  await page.getByRole('button', { name: 'Soy jugador' }).click();
  const chooseTeam = async (name: string) => {
    await dialog.getByRole('combobox', { name: 'Equipo' }).click();
    // Looked up in the whole page, not in the dialog, because the list of options need not be
    // drawn inside it.
    await page.getByRole('option', { name }).click();
  };
  await chooseTeam('Continuar sin elegir equipo');
  const end = await stubApi(/\/clubs\/1\/request$/, { status: 500 });
  const send = dialog.getByRole('button', { name: 'Enviar solicitud' });
  // The stub answers with 500, but the request still leaves the page, so its body can be checked.
  // Without a team it carries the role alone and no focusId.
  expect(await sentBody(() => send.click())).toEqual({ role: 'PLA' });
  await expect(page.getByRole('alert')).toContainText('No se ha podido enviar la solicitud');
  await end();

  await page.getByRole('button', { name: 'Soy tutor de jugador' }).click();
  // The error belonged to the other request and has to go once a different role is picked.
  await expect(page.getByRole('alert')).toHaveCount(0);
  const ask = page.getByRole('button', { name: 'Solicitar ser Tutor' });
  await ask.click();
  await expect(page.getByText('Este campo es obligatorio')).toHaveCount(3);
  await fillIn(page, { Nombre: 'Leo', Apellidos: 'Ruiz', 'Fecha de nacimiento': '5/3/2010' });
  const supervised = { firstName: 'Leo', lastName: 'Ruiz', birthdate: '2010-03-05' };
  expect(await sentBody(() => ask.click())).toEqual({ role: 'TUT', supervised });
  await expect(page.getByText('Su solicitud para ser tutor ha sido enviada')).toBeVisible();

  // Here no response arrives at all, so the page cannot know whether the request was carried out.
  await stubApi(/\/clubs\/1\/request$/, { method: 'POST', lost: true });
  // Two rounds with the same steps but different places for the answer: first an alert says that
  // no response came, then the dialog itself answers the repeated request.
  for (const answer of [page.getByRole('alert'), dialog]) {
    await page.getByRole('button', { name: 'Soy jugador' }).click();
    await chooseTeam('Continuar sin elegir equipo');
    await send.click();
    await expect(answer).toContainText(/No ha llegado respuesta|Puede que ya se haya hecho/);
  }
});

test('lets a child open an account, which then waits for the guardian', async ({ page, callAs, mailsTo }) => {
  const email = 'leo.ruiz@correo.example';
  // Registered with an adult's date, so that the account exists before the child's real date is
  // entered in the form below.
  const born = { firstName: 'Leo', lastName: 'Ruiz', birthdate: '2000-01-01', email, dataProtection: true };
  const { id } = await callAs(null, 'POST', '/clubs/1/registration', born);
  // Takes the consent back, so that the mailed link asks for the data again and does not merely
  // set a password.
  await callAs('adm1', 'PATCH', `/users/${id}`, { dataProtection: false, clubId: '1' });
  await callAs(null, 'POST', '/reset_password_token', { search: email, clubId: '1' });

  await page.goto((await mailsTo(email))[0].link);
  await expect(page.getByRole('heading', { name: 'Confirma tus datos' })).toBeVisible();
  // The year is computed so that the owner stays a child whenever the test runs: in 2030 it gives
  // 1/1/2017, a person who has turned 13 on the first day of that year.
  await fillIn(page, {
    'Fecha de nacimiento': `1/1/${new Date().getFullYear() - 13}`,
    'Nueva contraseña': 'secret',
    'Repite la nueva contraseña': 'secret',
  });
  await page.getByRole('checkbox').check();
  await page.getByRole('button', { name: 'Confirmar' }).click();
  await expect(page.getByText('tu tutor tiene que activar tu cuenta')).toBeVisible();
  // With nothing stored, storedMe falls back to an empty object and returns undefined: the child
  // has not been signed in.
  expect(await storedMe(page)).toBeUndefined();
  expect(await mailsTo(email)).toHaveLength(2);
});

test('leads home where a club takes no sign-ups', async ({ page, baseURL }) => {
  const club = new URL('/es/auth/user-registration', baseURL);
  // Replaces the host name alone, so the port and the path remain those of the test server.
  club.hostname = 'club3.localhost';
  await page.goto(club.href);
  await expect(page).toHaveURL(home);
});
