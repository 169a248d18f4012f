/*
 * Browser tests of what a tab does when the session kept in localStorage is replaced or ends while
 * the tab is in use. Pages of one browser context share that storage, so a test opens a second
 * page, signs in there and watches how the first one reacts, often with a question that has to be
 * answered. The later tests call endSessions instead, expect a message about the expired session,
 * and sign in again through a form or a dialog. Much depends on order: absence is mostly checked
 * after something visible has shown that the page reacted.
 */
import type { Page } from '@playwright/test';
import { button, field } from './controls.ts';
import { demoPassword, expect, hydration, test } from './fixtures.ts';
import { signInByPage } from './frame-steps.ts';
import { goInside, save, settings } from './people-steps.ts';
import { inscriptionIds, phone, startAsNew } from './sign-up-steps.ts';

/**
 * Has the role alertdialog, which getByRole('dialog') does not match. The sign-in dialog that
 * renewSession waits for and this question are therefore told apart by role.
 */
const question = (page: Page) => page.getByRole('alertdialog', { name: 'La sesión ha cambiado en otra pestaña' });
/** Whose session the browser keeps for its next pages. */
const sessionOf = (page: Page) => page.evaluate(() => JSON.parse(localStorage.getItem('currentUser')!).me.username);

/**
 * Submits with Enter while the password field still has the focus from fill. It returns without
 * waiting for an answer, so the caller has to await an address or an element before reading
 * anything once.
 */
async function fillInAccess(page: Page, username: string): Promise<void> {
  await field(page, 'Nombre de usuario').fill(username);
  await field(page, 'Contraseña').fill(demoPassword);
  await page.keyboard.press('Enter');
}

/** Signs in again by the first message that offers it. */
async function renewSession(page: Page): Promise<void> {
  await button(page, 'Iniciar sesión').first().click();
  // The username is left alone: this dialog signs the same person in again, unlike fillInAccess,
  // which can name somebody else.
  await field(page, 'Contraseña').fill(demoPassword);
  await page.keyboard.press('Enter');
  // Holds the caller back until the sign-in has gone through. A refused password would leave the
  // dialog open and fail here, not in some later check of the page behind it.
  await expect(page.getByRole('dialog')).toHaveCount(0);
}

test('a tab acts for the person whom it shows, whoever signs in beside it', async ({ page, signIn }) => {
  await signIn('pla1');
  await page.goto(settings('pla1', 'contact'));
  const phone = field(page, 'Teléfono 2');
  // This number is not saved yet. It serves as the mark by which the test later recognises that
  // the form has survived the change of session.
  await phone.fill('600111222');

  // A page of the same context shares localStorage with the first one, so a sign-in here changes
  // the session under the player's open form.
  const counter = await page.context().newPage();
  await signInByPage(counter, 'adm1');
  // The administrator gets a new document, which would start as the player's if the player signed in again before.
  await expect(counter).toHaveURL('/es');
  await hydration(counter);
  await expect(question(page)).toContainText('Ahora la sesión es de');
  await expect(phone).toBeHidden();
  // A string has to match the whole title, so the part that names the page must be gone while the
  // question is open. The regular expression further down finds that part again.
  await expect(page).toHaveTitle('CD Valmarín');
  // Escape must not dismiss the question, since the tab would then show one person while the
  // browser keeps the session of another.
  await page.keyboard.press('Escape');
  await expect(question(page)).toBeVisible();

  // The same person goes on with what they were typing.
  await button(question(page), /^Continuar como/)
    .first()
    .click();
  // The first of the two buttons stands for the person of this tab and needs the password, because
  // the browser now keeps the administrator's session. The last one, used below, takes over the
  // session that is already there and asks for none.
  await field(page, 'Contraseña').fill(demoPassword);
  // The page for a forgotten password would open behind the question.
  await expect(button(page, '¿Has olvidado la contraseña?')).toHaveCount(0);
  await page.keyboard.press('Enter');
  await expect(phone).toHaveValue('600111222');
  await expect(page).toHaveTitle(/Datos de contacto/);
  await save(page, /\/users\/1006$/);
  // Both tabs read the same stored session, so this sign-in has now changed it under the
  // administrator's tab, which sets up the second half of the test.
  expect(await sessionOf(page)).toBe('pla1');

  // The administrator's tab is asked in turn, and becomes the player's.
  await button(question(counter), /^Continuar como/)
    .last()
    .click();
  await expect(question(counter)).toBeHidden();
  expect(await sessionOf(counter)).toBe('pla1');
});

test('a tab that goes on as somebody else opens their club, without the sign-up of the former user', async ({
  page,
  signIn,
}) => {
  await signIn('pla1');
  await page.goto('/es');
  await expect(page).toHaveTitle(/CD Valmarín/);
  // sessionStorage belongs to a single tab, so the sign-in in the other page cannot clear this
  // entry. If it disappears, this tab has removed it while changing its user.
  await page.evaluate(() => sessionStorage.setItem('signUps', '[]'));
  const other = await page.context().newPage();
  await signInByPage(other, 'adm2');
  await expect(other).toHaveTitle(/UE Puigserena/);
  await button(question(page), /^Continuar como/)
    .last()
    .click();
  // Has to be awaited before the storage is read: evaluate looks once and does not retry, and the
  // entry may still be there until the new user's club has opened.
  await expect(page).toHaveTitle(/UE Puigserena/);
  expect(await page.evaluate(() => sessionStorage.getItem('signUps'))).toBeNull();
});

test('a tab that belongs to nobody follows whoever signs in, unless it holds something typed', async ({
  page,
  open,
}) => {
  await open('/es');
  const typed = await page.context().newPage();
  await typed.goto('/es/club/contact');
  // The text has to be typed after hydration, so that the running application takes notice of it
  // and counts the tab as one that holds something.
  await hydration(typed);
  await field(typed, 'Nombre').fill('Amaia');
  const other = await page.context().newPage();
  await signInByPage(other, 'pla1');
  await expect(button(page.getByRole('banner'), /Vega/)).toBeVisible();
  await expect(question(typed)).toContainText('Vega');
  // Checked last on purpose. By now this tab has shown the new person and the other one has asked,
  // so a question would have had its time to appear here.
  await expect(question(page)).toHaveCount(0);
});

test('what a visitor is sending arrives, although somebody signs in beside it', async ({ page, open, stubApi }) => {
  await open('/es/club/contact');
  // An e-mail address also passes as a name, a subject and a message, so one value serves all four
  // fields.
  for (const name of ['Nombre', 'Correo electrónico', 'Asunto', 'Mensaje'])
    await field(page, name).fill('ana@correo.example');
  await page.getByRole('checkbox').check();
  // Keeps the answer to the message back until resolve is called. The sign-in and the question
  // thus fall between sending and arrival; a tab that reloaded in between would lose the
  // confirmation expected at the end.
  const { promise, resolve } = Promise.withResolvers<void>();
  await stubApi(/club_messages/, { until: promise });
  await button(page, 'Enviar mensaje').click();
  await signInByPage(await page.context().newPage(), 'pla1');
  await expect(question(page)).toContainText('Vega');
  resolve();
  await expect(page.getByText('El mensaje se ha enviado con éxito')).toBeVisible();
});

test('a mailed link stays good while somebody signs in beside it, as parents do who open one for each child', async ({
  page,
  open,
  mailsTo,
}) => {
  const [{ link }] = await mailsTo('new1@correo.example');
  await open(link);
  const password = field(page, 'Nueva contraseña');
  await password.fill(demoPassword);
  const other = await page.context().newPage();
  await signInByPage(other, 'pla1');
  await expect(other).toHaveURL('/es');
  // The tab holds a form opened from a mail, and that link speaks for its own person whatever
  // session the browser keeps. No question may interrupt it, and the typed password has to stay.
  await expect(question(page)).toHaveCount(0);
  await expect(password).toHaveValue(demoPassword);
  await field(page, 'Repite la nueva contraseña').fill(demoPassword);
  await page.getByRole('checkbox').first().check();
  await page.keyboard.press('Enter');
  await expect(page).toHaveURL('/es');
  // Finishing the form replaces the session of pla1 with that of new1, the person to whom the link
  // was mailed.
  expect(await sessionOf(page)).toBe('new1');
});

test("a visitor's sign-up stays as typed when somebody signs in beside it", async ({ page }) => {
  await startAsNew(page, inscriptionIds.openDay);
  await phone(page).fill('600999888');
  await signInByPage(await page.context().newPage(), 'pla1');
  await expect(question(page)).toContainText('Vega');
  // Escape must not cost the visitor what they typed; the number is compared afterwards.
  await page.keyboard.press('Escape');
  await expect(phone(page)).toHaveValue('600999888');
});

test('private data leave every tab with the session', async ({ page, open, signIn }) => {
  await signIn('adm1');
  const other = await page.context().newPage();
  await other.goto('/es');
  await open('/es/admin/users/database');
  const list = page.getByRole('table').first();
  await expect(list).toBeVisible();
  // The browser sends a storage event to the other documents of the origin, not to the one that
  // made the change. The session is therefore removed in the second tab, so that the first one
  // hears of it.
  await other.evaluate(() => localStorage.removeItem('currentUser'));
  await expect(question(page)).toContainText('nadie tiene la sesión iniciada');
  await expect(list).toBeHidden();
  await signInByPage(other, 'pla1');
  // The question is still open from the step before, so its text has to follow the session: first
  // nobody is signed in, then the player is, and after the next removal nobody again.
  await expect(question(page)).toContainText('Vega');
  await other.evaluate(() => localStorage.removeItem('currentUser'));
  await question(page).getByRole('button', { name: 'Continuar sin sesión' }).click();
  // The list is for administrators, so whoever goes on without a session is taken to the home
  // page.
  await expect(page).toHaveURL(/\/es$/);
  await expect(page.getByRole('button', { name: /^Acceder|Iniciar sesión/ }).first()).toBeVisible();
});

test('a page of a former user that the browser has kept is loaded anew after a step back', async ({
  page,
  open,
  signIn,
}) => {
  await signIn('adm1');
  await open('/es/admin/users/database');
  await expect(page.getByRole('table').first()).toBeVisible();
  // The tests' browser keeps no pages, so the event stands in for the step back.
  await page.evaluate(() => {
    // Removing the entry in the same document raises no storage event there. The page can learn of
    // the change only from the pageshow event, whose persisted flag says that it came out of the
    // browser's cache.
    localStorage.removeItem('currentUser');
    dispatchEvent(new PageTransitionEvent('pageshow', { persisted: true }));
  });
  await expect(field(page, 'Contraseña')).toBeVisible();
  await expect(question(page)).toHaveCount(0);
});

test('an ended session says so, and signing in leads to the page that was asked for', async ({
  page,
  signIn,
  endSessions,
}) => {
  // The query is part of the check: the address is compared as a whole, so from=mail has to
  // survive the detour through the sign-in.
  const url = '/es/admin/publications/list?from=mail';
  await signIn('edi1');
  await endSessions();
  await page.goto(url);
  await expect(page.getByText('Tu sesión ha caducado')).toBeVisible();
  await fillInAccess(page, 'edi1');
  await expect(page).toHaveURL(url);
  await expect(page.getByRole('table').first()).toBeVisible();
});

test('somebody else who signs in after an ended session is not led to the page of the former user', async ({
  page,
  signIn,
  endSessions,
}) => {
  await signIn('edi1');
  await endSessions();
  await page.goto('/es/admin/publications/list');
  await fillInAccess(page, 'pla1');
  // The counterpart of the test before: with edi1 the requested list opens, with pla1 the same
  // detour ends on the home page.
  await expect(page).toHaveURL('/es');
  await expect(button(page.getByRole('banner'), /Vega/)).toBeVisible();
});

test('personal data are not shown as empty once the session has ended', async ({ page, open, signIn, endSessions }) => {
  await signIn('mem1');
  await open('/es');
  await endSessions();
  await goInside(page, settings('mem1', 'personalData'));
  await renewSession(page);
  // Without exact, the name would also match longer labels that contain it, such as the one for
  // the username.
  await expect(page.getByRole('textbox', { name: 'Nombre', exact: true })).toHaveValue('Emilio');
  await expect(page.getByRole('textbox', { name: /Fecha de nacimiento/ })).not.toHaveValue('');
});

test('one sign-in loads everything that an ended session has kept from a page', async ({
  page,
  open,
  signIn,
  endSessions,
}) => {
  for (const [username, url] of [
    ['adm1', '/es/admin/home'],
    ['pla1', settings('pla1', 'general')],
  ]) {
    await signIn(username);
    await open('/es');
    await endSessions();
    await goInside(page, url);
    // Several parts of a page may fail for the same reason, yet the person should read a single
    // message and sign in once for all of them.
    await expect(page.getByRole('alert')).toHaveCount(1);
    await renewSession(page);
    // Loading has to be over before the alerts are counted, as a part that is still loading has
    // not had the chance to fail.
    await expect(page.getByRole('progressbar')).toHaveCount(0);
    await expect(page.getByRole('alert')).toHaveCount(0);
  }
});

test('a record that only members may read is not called missing or forbidden once the session has ended', async ({
  page,
  open,
  signIn,
  endSessions,
  callAs,
}) => {
  // Hides the team from visitors, so that reading it depends on a valid session in the rounds
  // below.
  await callAs('adm1', 'PUT', '/clubs/1/teams/11', { teamClub: { visibility: false } });
  const posts = await callAs('mem1', 'GET', '/clubs/1/publications?limit=100');
  const { publicationMasterId } = posts.find((post: { isPrivate: boolean }) => post.isPrivate);
  // A locator is looked up anew at each use, so this one serves all rounds, before and after the
  // renewal.
  const ended = page.getByRole('alert').filter({ hasText: 'Tu sesión ha caducado' });
  for (const [username, url] of [
    ['adm1', '/es/user/pla1'],
    ['adm1', '/es/admin/users/edit/pla1/contact'],
    ['adm1', '/es/team/11'],
    ['mem1', `/es/publication/${publicationMasterId}`],
    ['coa1', '/es/admin/users/edit/pla1/contact'],
    ['tut1', '/es/user/pla2/settings/contact'],
  ]) {
    await signIn(username);
    // Of a person or a team that was seen before, the application knows more than visitors do.
    await open(url);
    await goInside(page, '/es');
    await expect(page).toHaveTitle(/^Inicio/);
    await endSessions();
    await goInside(page, url);
    await expect(ended, `${username} at ${url}`).toBeVisible();
    await renewSession(page);
    await expect(ended).toBeHidden();
    await goInside(page, url);
    // The address has to stand before any question mark. A page that merely carries /es/team/11 in
    // its query, as a sign-in page could, does not pass, while a query after the address does no
    // harm.
    await expect(page).toHaveURL(new RegExp(`^[^?]*${url}`));
    await expect(page.getByRole('alert')).toHaveCount(0);
  }
});

test('a page that lacks what only members see offers to sign in, and then shows it', async ({
  page,
  open,
  signIn,
  endSessions,
}) => {
  await signIn('coa1');
  // The clock has to be replaced before the application starts, so that its timers and dates
  // follow it. The 61 seconds are then skipped below without waiting.
  await page.clock.install();
  await open('/es');
  await endSessions();
  await page.clock.fastForward(61_000);
  await goInside(page, '/es/team/11/roster');
  // The games beside the page may say so, too.
  await expect(page.getByRole('alert').first()).toContainText('Tu sesión ha caducado');
  // Visitors get this text in place of a player's name. It shows that the roster has loaded
  // without the session, and it has to give way to the names after the renewal.
  await expect(page.getByText('Jugador Privado')).toBeVisible();
  await renewSession(page);
  await expect(page.getByText('Jugador Privado')).toHaveCount(0);
  await expect(page.getByRole('alert')).toHaveCount(0);
});

test('after a sign-out nobody reads that a session has ended', async ({ page, open, signIn, endSessions }) => {
  await signIn('pla1');
  await open('/es');
  await endSessions();
  await goInside(page, settings('pla1', 'contact'));
  await expect(page.getByText('Tu sesión ha caducado')).toBeVisible();
  await button(page.getByRole('banner'), /Vega/).click();
  await button(page, 'Cerrar sesión').click();
  await expect(page).toHaveURL('/es');
  await goInside(page, '/es/auth/login');
  // Wait for the form first: a count of zero would also hold on a page that has not been drawn
  // yet.
  await expect(field(page, 'Contraseña')).toBeVisible();
  await expect(page.getByText('Tu sesión ha caducado')).toHaveCount(0);
});

test('somebody else who signs in after a session has ended gets a new document', async ({
  page,
  open,
  signIn,
  endSessions,
}) => {
  await signIn('adm1');
  await open('/es');
  // A property of window lives as long as its document. If it is gone at the end, the page was
  // loaded anew and nothing held in memory for the administrator is left.
  await page.evaluate(() => Object.assign(window, { ofFormerUser: true }));
  await endSessions();
  await goInside(page, '/es/auth/login');
  await fillInAccess(page, 'pla1');
  await expect(page).toHaveURL('/es');
  await expect(button(page.getByRole('banner'), /Vega/)).toBeVisible();
  expect(await page.evaluate(() => 'ofFormerUser' in window)).toBe(false);
});

test('whoever comes back to a hidden page after their session has ended can sign in there', async ({
  page,
  signIn,
  endSessions,
  callAs,
}) => {
  await callAs('adm1', 'PUT', '/clubs/1/teams/11', { teamClub: { visibility: false } });
  await signIn('adm1');
  await endSessions();
  await page.goto('/es/team/11');
  await expect(page.getByText('Tu sesión ha caducado')).toBeVisible();
  await fillInAccess(page, 'adm1');
  await expect(page).toHaveURL(/\/team\/11/);
  await expect(page.getByRole('heading', { name: 'Sénior Femenino' }).first()).toBeVisible();
});

test('a members-only post opens after signing in, unless the person is no member', async ({ page, callAs }) => {
  const posts = await callAs('pla1', 'GET', '/clubs/1/publications');
  const post = posts.find((entry: { isPrivate: boolean }) => entry.isPrivate);
  const url = `/es/publication/${post.publicationMasterId}`;
  for (const [username, heading] of [
    ['fan1', 'No tiene permisos'],
    ['pla1', post.card.title],
  ]) {
    await page.goto('/es');
    // localStorage belongs to an origin, so a page of the site has to be open before it can be
    // cleared. In the second round this removes the session of fan1.
    await page.evaluate(() => localStorage.clear());
    await page.goto(url);
    await button(page, 'Accede a tu cuenta').click();
    await fillInAccess(page, username);
    await expect(page.getByRole('dialog')).toBeHidden();
    await expect(page.getByRole('heading', { name: heading })).toBeVisible();
  }
  await expect(page).toHaveURL(url);
});

test('a calendar says that the session has ended, and then shows what visitors may not see', async ({
  page,
  open,
  signIn,
  endSessions,
  callAs,
}) => {
  // Gives the calendar an entry that visitors do not get, so that its absence and later return
  // tell the two states apart.
  await callAs('adm1', 'PATCH', '/clubs/1/team/11/training/e3/cancel', { notes: 'Goteras', notify: false });
  await signIn('adm1');
  await open('/es/admin/publications/categories');
  await endSessions();
  await goInside(page, '/es/admin/calendar/view');
  const entries = page.locator('.calendar-entry');
  await expect(entries.first()).toBeVisible();
  await expect(page.getByText('Tu sesión ha caducado')).toBeVisible();
  await expect(entries.filter({ hasText: 'Cancelado' })).toHaveCount(0);
  await button(page, 'Selección de equipos').click();
  const hiddenTeam = page.getByRole('checkbox', { name: 'Veteranos' });
  // Shows that the list of teams has loaded; without it, the missing checkbox below would prove
  // nothing.
  await expect(page.getByRole('checkbox', { name: 'Sénior Femenino' })).toBeVisible();
  await expect(hiddenTeam).toHaveCount(0);
  await renewSession(page);
  await expect(entries.filter({ hasText: 'Cancelado' }).first()).toBeVisible();
  await expect(page.getByText('Tu sesión ha caducado')).toBeHidden();
  await expect(hiddenTeam).toBeChecked();
});

test('a sign-out lets a save of two requests end, and leaves nothing of its user', async ({
  page,
  signIn,
  stubApi,
  callAs,
}) => {
  await signIn('adm1');
  await page.goto('/es/admin/users/database/full?user=mem1');
  await page.getByRole('link', { name: 'Datos personales' }).click();
  const name = field(page, 'Nombre').first();
  await name.fill('Emiliano');
  const sent: string[] = [];
  // Records each PATCH of the page in order. The && stands for a condition: nothing is pushed for
  // other methods.
  page.on('request', (request) => request.method() === 'PATCH' && sent.push(request.url()));
  const mayAnswer = Promise.withResolvers<void>();
  await stubApi(/\/clubs\/1\/users\/\d+$/, { method: 'PATCH', until: mayAnswer.promise });
  await button(page, 'Guardar cambios').click();
  // One request is out and its answer is held back. The second has to wait for that answer, so the
  // sign-out below falls between the two.
  await expect.poll(() => sent.length).toBe(1);
  await button(page.getByRole('banner'), /Amparo/).click();
  await button(page, 'Cerrar sesión').click();
  await expect(name).toBeHidden();
  // Somebody else may open the browser before the response comes.
  const next = await page.context().newPage();
  await next.goto('/es/admin');
  await expect(field(next, 'Contraseña')).toBeVisible();
  mayAnswer.resolve();
  await expect(button(page, 'Iniciar sesión')).toBeVisible();
  // The second request went out after the sign-out had been asked for, so the save was completed
  // and not cut in half.
  expect(sent).toHaveLength(2);
  expect(await callAs('adm1', 'GET', '/users?username=mem1')).toMatchObject([{ firstName: 'Emiliano' }]);

  await hydration(page);
  // Spreading the storage turns its entries into plain properties, so the keys show everything
  // that the tab still holds: the chosen club, and nothing of the user.
  expect(await page.evaluate(() => Object.keys({ ...sessionStorage }))).toEqual(['current_club_id']);
  await page.goBack();
  await expect(field(page, 'Contraseña')).toBeVisible();
  await expect(name).toHaveCount(0);
});
