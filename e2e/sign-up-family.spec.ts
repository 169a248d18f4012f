/*
 * Sends sign-ups for children and adults on a screen of phone size and interrupts them on the way:
 * reloads, ended sessions, refused or unanswered calls, and clubs that act in between. The usual
 * path is the first page, the form with sendForm, the payment step with goOn, and the final send
 * with finish or "Finalizar". Afterwards the tests read the stored requests through requestsOf, so
 * that what the screen says is compared with what has arrived. Tests on a registration that may
 * already have requests count them first and look only at what was added.
 */
import type { Page } from '@playwright/test';
import { button, choose, field, select } from './controls.ts';
import { demoPassword, expect, test } from './fixtures.ts';
import {
  acceptPrivacy,
  acceptRules,
  addChild,
  fillAccount,
  fillAndSend,
  finish,
  firstPage,
  goOn,
  inscriptionIds,
  method,
  pages,
  phone,
  requestsOf,
  sendCall,
  sendForm,
  sendFromList,
  sent,
  startAsNew,
  total,
} from './sign-up-steps.ts';

// Families sign up on a phone, which reloads a tab by itself.
test.use({ viewport: { width: 390, height: 800 } });

/**
 * Presses the button of the page itself, which leads one step back in the sign-up, unlike
 * page.goBack(), which moves in the browser's history.
 */
const goBack = (page: Page) => button(page.getByRole('main'), 'Volver').click();

/** Chooses the son of the parent who is signed in, and a new child if it is named, and opens the son's form. */
async function startWithLeo(page: Page, newChild?: string): Promise<void> {
  // Needs a parent's session, since the boxes to tick are the children of whoever is signed in.
  // Leo's form comes first, and that of the new child follows once his is sent.
  await page.goto(firstPage(inscriptionIds.school));
  await page.getByRole('checkbox', { name: 'Leo' }).check();
  if (newChild) await addChild(page, newChild, 8);
  await button(page, 'Siguiente').click();
}

/** Collects the bodies with which sign-ups are sent. */
function sentBodies(page: Page) {
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  const bodies: any[] = [];
  // Bodies are noted when a request is issued, whatever becomes of it, so refused sends count too.
  // Call this before the first send.
  page.on('request', (request) => {
    if (sendCall.test(request.url()) && request.method() === 'PATCH') bodies.push(request.postDataJSON());
  });
  // The same array goes on filling after it is returned, so read it only when the sends are over.
  return bodies;
}

test('a parent goes on after a reload, a correction and a failed send, and buys what the screen shows', async ({
  page,
  signIn,
  callAs,
  stubApi,
}) => {
  // The registration may have requests from before. Their number is the offset from which slice()
  // below takes the ones made here, which relies on new requests coming last.
  const before = await requestsOf(callAs, inscriptionIds.school);
  const bodies = sentBodies(page);
  await signIn('tut1');
  await startWithLeo(page, 'Nora');

  await expect(page.getByRole('group', { name: /^Leo.*Escuela Municipal/ })).toBeFocused();
  await fillAndSend(page, '600 000 001');
  await choose(select(page, 'Elige una opción'), 'Por meses');
  await goOn(page).click();
  await expect(page.getByRole('group', { name: 'Método de pago' })).toBeFocused();
  await expect(page.getByText('IBAN guardado')).toBeVisible();

  // The reload happens in Leo's payment step. The total, the saved account, the chosen option and,
  // two steps back, the phone must all still be there.
  await page.reload();
  await expect(total(page)).toHaveText(/240,00/);
  await expect(page.getByText('IBAN guardado')).toBeVisible();
  await goBack(page);
  await expect(select(page, 'Elige una opción')).toHaveText('Por meses');
  await goBack(page);
  await expect(phone(page)).toHaveValue('600 000 001');
  // Shows how a phone is normalised: the plus becomes 00, and spaces, hyphen and dot go, so that
  // "+33 6 12-34.56 78" is stored as 0033612345678.
  await phone(page).fill('+33 6 12-34.56 78');
  await sendForm(page);
  await finish(page);

  await expect(page.locator('[aria-current=step]')).toContainText('Nora');
  await phone(page).fill('600 000 002');
  await acceptRules(page);
  // Nothing of Nora's form has been sent yet, so her step and phone can only come back if answers
  // are kept while they are typed.
  await page.reload();
  await expect(page.locator('[aria-current=step]')).toContainText('Nora');
  await expect(phone(page)).toHaveValue('600 000 002');
  await goBack(page);
  // Leo has been sent by now. His box is locked so that going back cannot take him out or send him
  // again, and Nora is not marked.
  await expect(page.getByRole('checkbox', { name: 'Leo' })).toBeDisabled();
  await expect(page.getByText('Ya enviada')).toHaveCount(1);
  await button(page, 'Siguiente').click();
  await sendForm(page);
  await choose(select(page, 'Elige una opción'), 'Por meses');
  await goOn(page).click();
  // Only the PATCH is refused, so the step before it still works. Calling mend() ends the refusal,
  // and the second try can succeed.
  const mend = await stubApi(sendCall, { method: 'PATCH', status: 403 });
  await button(page, 'Finalizar').click();
  await expect(page.getByText('No tiene permisos para continuar')).toBeInViewport();
  await mend();
  // After the refusal the form returns with its answers, and Nora is sent again from there.
  await expect(phone(page)).toHaveValue('600 000 002');
  await sendForm(page);
  // Leo's total was 240,00. Nora has her own price, which must not be taken over from him.
  await expect(total(page)).toHaveText(/200,00/);
  await finish(page);
  await expect(page.getByRole('group', { name: sent })).toBeFocused();

  const requests = (await requestsOf(callAs, inscriptionIds.school)).slice(before.length);
  // Matching an array also checks its length: three sends, one of them refused, have left exactly
  // two new requests.
  expect(requests).toMatchObject([
    { status: 2, userId: '1007', data: { UserClub: { phone1: '0033612345678' } } },
    { status: 2, userData: { firstName: 'Nora' }, data: { UserClub: { phone1: '600000002' } } },
  ]);
  // Leo's send, Nora's refused one and her second try make three bodies, and each must carry the
  // payment method of the option on the screen.
  const methods = bodies.map(({ purchaseData }) => purchaseData.purchases[0].prices[0].paymentMethod);
  expect(methods).toEqual([['DOM'], ['DOM'], ['DOM']]);

  // Nobody has the new child's request yet, and the parent would look for it here.
  const whereItWillBe = page.getByText('verás su inscripción en su perfil cuando el club la acepte');
  await expect(whereItWillBe).toBeVisible();
  await page.goto('/es/user/tut1/settings/registrations');
  await expect(whereItWillBe).toBeVisible();
});

test('an ended session loses no answer, and a reload in mid-send tells that the outcome is unknown', async ({
  page,
  signIn,
  callAs,
  endSessions,
}) => {
  const before = await requestsOf(callAs, inscriptionIds.school);
  await signIn('tut1');
  await startWithLeo(page);
  await phone(page).fill('600 000 001');
  await acceptRules(page);
  // The first session ends while the form is filled but unsent. After the reload and a new login,
  // the phone must be back.
  await endSessions();
  await page.reload();
  await expect(page.getByText('Tu sesión ha caducado')).toBeVisible();
  await field(page, 'Nombre de usuario').fill('tut1');
  await field(page, 'Contraseña').fill(demoPassword);
  await page.keyboard.press('Enter');
  await expect(phone(page)).toHaveValue('600 000 001');

  await sendForm(page);
  await goOn(page).click();
  // This time the session ends just before the final send, so the page has to ask for the password
  // in a dialog, without being left.
  await endSessions();
  await button(page, 'Finalizar').click();
  await button(page.getByRole('group', { name: 'Tu sesión ha caducado' }), 'Iniciar sesión').click();
  const dialog = page.getByRole('dialog');
  // The keyboard types into whatever has the focus, so the password would go astray if this were
  // not awaited.
  await expect(dialog.getByLabel('Contraseña')).toBeFocused();
  await page.keyboard.type(demoPassword);
  await page.keyboard.press('Enter');
  await expect(dialog).toBeHidden();
  await sendForm(page);
  await goOn(page).click();
  // The handler lets the server process the send but never passes the response on, so the page
  // keeps waiting. With times: 1 the next send goes through untouched.
  const arrived = Promise.withResolvers<void>();
  await page.route(sendCall, (route) => route.fetch().then(() => arrived.resolve()), { times: 1 });
  await button(page, 'Finalizar').click();
  // Reloading sooner could cut the request off before the server had it, and the test needs a
  // sign-up that has arrived without the page knowing.
  await arrived.promise;
  await page.reload();
  await expect(page.getByText('No ha llegado respuesta')).toBeVisible();
  await sendForm(page);
  await finish(page);
  await expect(page.getByText(sent)).toBeVisible();
  // The same sign-up was sent again after the unknown outcome, and there must still be one new
  // request.
  expect((await requestsOf(callAs, inscriptionIds.school)).slice(before.length)).toMatchObject([{ status: 2 }]);
});

test('a visitor types the account for two new children once', async ({ page, callAs }) => {
  await startAsNew(page, inscriptionIds.supporter);
  await page.getByRole('radio', { name: 'Personas a mi cargo' }).check();
  await addChild(page, 'Nora', 8);
  await addChild(page, 'Pau', 6);
  await button(page, 'Siguiente').click();
  for (const name of ['Nora', 'Pau']) {
    await expect(page.locator('[aria-current=step]')).toContainText(name);
    await acceptPrivacy(page);
    await sendForm(page);
    await goOn(page).click();
    // Only the first child brings up the account. Pau's turn must find it saved, without typing it
    // again.
    if (name === 'Nora') {
      await button(page, 'Añadir IBAN').click();
      await fillAccount(page, 'ES91 2100 0418 4502 0005 1332', 'Marta Orús');
    }
    await expect(page.getByText('IBAN guardado')).toBeVisible();
    await button(page, 'Finalizar').click();
  }
  await expect(page.getByText(sent)).toBeVisible();
  const requests = await requestsOf(callAs, inscriptionIds.supporter);
  // The account belongs to the tutor who pays, with the spaces taken out of the IBAN. Both
  // requests carry this one tutor, and neither has the account in the child's own data.
  const payer = { owner: true, UserPaymentData: { owner: 'Marta Orús', IBAN: 'ES9121000418450200051332' } };
  expect(requests).toMatchObject([{ tutorData: [payer] }, { tutorData: [payer] }]);
  for (const { data } of requests) expect(data.UserPaymentData).toBeUndefined();
});

// Makes two tests: one with Nora waiting behind Leo, and one with Leo alone, where undefined makes
// startWithLeo skip the new child.
for (const next of ['Nora', undefined]) {
  test(`a family ${next ? 'goes on to the next child' : 'is not told a success'} when the club has reviewed a child whose response was lost`, async ({
    page,
    signIn,
    callAs,
    stubApi,
  }) => {
    await signIn('tut1');
    await startWithLeo(page, next);
    await fillAndSend(page, '600 000 001');
    await goOn(page).click();
    const mend = await stubApi(sendCall, { method: 'PATCH', lost: true });
    await button(page, 'Finalizar').click();
    await expect(page.getByText('No ha llegado respuesta')).toBeVisible();
    await mend();
    // Leo's request is the newest one, hence at(-1). The club handles it before the parent tries
    // again, so the second try meets a request that is no longer open.
    const { id } = (await requestsOf(callAs, inscriptionIds.school)).at(-1);
    await callAs('adm1', 'DELETE', `/clubs/1/inscription/${inscriptionIds.school}/request/${id}`);

    await sendForm(page);
    await finish(page);
    await expect(page.getByText('El club ya ha revisado esta inscripción')).toBeVisible();
    // The message above is awaited first, because toBeHidden() passes at once on a page that has
    // not answered yet.
    if (next) await expect(page.locator('[aria-current=step]')).toContainText(next);
    else await expect(page.getByText(sent)).toBeHidden();
  });
}

test('a child is signed up although the club has rejected the request before it was filled', async ({
  page,
  signIn,
  callAs,
}) => {
  await signIn('tut1');
  await startWithLeo(page);
  await fillAndSend(page, '600 000 001');
  await goOn(page).click();
  // The request already exists once the form has been sent, before "Finalizar" is pressed. The
  // club deletes it in that gap.
  const { id } = (await requestsOf(callAs, inscriptionIds.school)).at(-1);
  await callAs('adm1', 'DELETE', `/clubs/1/inscription/${inscriptionIds.school}/request/${id}`);
  await button(page, 'Finalizar').click();
  await expect(page.getByText(sent)).toBeVisible();
  const requests = await requestsOf(callAs, inscriptionIds.school);
  // The deleted request stays with status 3 under its id, and the final send has made a second one
  // with status 2 behind it.
  expect(requests.slice(-2)).toMatchObject([{ id, status: 3 }, { status: 2 }]);
});

test('an adult needs no tutor, and the account changed last is the one that is sent', async ({
  page,
  signIn,
  callAs,
  stubApi,
}) => {
  await signIn('fan1');
  // Two registrations go through one sign-up, with one form for both.
  await page.goto(firstPage(inscriptionIds.futsal, inscriptionIds.supporter));
  await phone(page).fill('600 123 123');
  await field(page, 'Titular de la cuenta').fill('Miriam Zamorano');
  await field(page, 'IBAN').fill('ES91 2100 0418 4502 0005 1332');
  await acceptRules(page);
  await sendForm(page);
  await page.getByRole('checkbox', { name: 'Plaza' }).check();
  await goOn(page).click();
  await choose(method(page).last(), 'Domiciliación');
  // The screen shows the country and the last four digits only, which is enough to tell the first
  // account from the one that replaces it.
  await expect(page.getByText('IBAN guardado: ES******************1332')).toBeVisible();
  await button(page, 'Cambiar IBAN').click();
  await button(page, 'Aceptar').click();
  await fillAccount(page, 'ES79 2100 0813 6101 2345 6789');
  await expect(page.getByText('IBAN guardado: ES******************6789')).toBeVisible();
  // The send is cut off, so the page cannot know the outcome and returns to the form. There the
  // IBAN must be the changed one, not the one typed first.
  const mend = await stubApi(sendCall, { method: 'PATCH', abort: true });
  await button(page, 'Finalizar').click();
  await expect(page.getByText('No ha llegado respuesta')).toBeInViewport();
  await expect(field(page, 'IBAN')).toHaveValue('ES7921000813610123456789');
  await mend();
  await sendForm(page);
  await finish(page);
  await expect(page.getByText(sent)).toBeVisible();

  const [request, ...more] = await requestsOf(callAs, inscriptionIds.futsal);
  expect(more).toEqual([]);
  // Here the applicant pays, so the account stands in the request's own data and the list of
  // tutors is empty, the reverse of the children above.
  expect(request).toMatchObject({ status: 2, tutorData: [] });
  expect(request.data.UserPaymentData.IBAN).toBe('ES7921000813610123456789');
});

test('a page that is left while it sends still empties the basket, and says once that it has arrived', async ({
  page,
  signIn,
  stubApi,
}) => {
  // Holds the response back until the test resolves it, which leaves time to go away from the page
  // in the middle of the send.
  const response = Promise.withResolvers<void>();
  await signIn('mem1');
  await stubApi(sendCall, { method: 'PATCH', until: response.promise });
  const card = await sendFromList(page);
  await page.goBack();
  // While the outcome is open the registration stays in the basket. Only the response below may
  // take it out.
  await expect(button(card, 'Continuar')).toBeVisible();
  response.resolve();
  await expect(page.getByText(sent)).toHaveCount(1);
  await expect(button(card, 'Añadir inscripción')).toBeVisible();
  // The card must offer the registration anew after a reload as well, so the emptied basket has to
  // be stored and not just shown.
  await page.reload();
  await expect(button(card, 'Añadir inscripción')).toBeVisible();
});

test('the outcome of a sign-up is told while another one is being sent', async ({ page, signIn }) => {
  // One gate for each of the two sends. The copy is used up by shift(), while the original still
  // gives access to responses[0]. A third send would find the copy empty and pass without waiting.
  const responses = [Promise.withResolvers<void>(), Promise.withResolvers<void>()];
  const waiting = [...responses];
  await page.route(sendCall, async (route) => {
    if (route.request().method() === 'PATCH') await waiting.shift()?.promise;
    await route.fallback();
  });
  await signIn('mem1');
  const card = await sendFromList(page);
  await page.goBack();
  // The first sign-up is still being sent when it leaves the basket, so the second one contains
  // the other registration alone.
  await button(card, 'Eliminar: Jornada de puertas abiertas').click();
  const other = page.getByRole('article', { name: 'Carné de simpatizante' });
  await button(other, 'Añadir inscripción').click();
  await button(other, 'Continuar').click();
  await sendForm(page);
  await finish(page);
  await expect(page.getByText('Estamos enviando la inscripción')).toBeVisible();
  // Only the first gate opens. Its success appears among the alerts, while the page must go on
  // saying that the second is being sent.
  responses[0].resolve();
  await expect(page.locator('#page-alerts')).toContainText(sent);
  await expect(page.getByText('Estamos enviando la inscripción')).toBeVisible();
});

test("a club whose records have null in place of empty lists takes a child's first sign-up", async ({
  page,
  signIn,
  callAs,
}) => {
  const privateData = { teams: ['13'], roles: [], dates: [] };
  await callAs('adm1', 'PATCH', `/clubs/1/inscription/${inscriptionIds.privateByTeam}`, {
    inscription: { privateData },
  });
  // The records are changed before the parent signs in, so every page opened below works with the
  // altered club.
  await callAs(null, 'POST', '/dev/old-club', { lack: 'null' });
  await signIn('tut1');
  await page.goto(`${pages}/${inscriptionIds.openDay}`);
  await expect(button(page, 'Añadir inscripción')).toBeEnabled();
  await page.goto(firstPage(inscriptionIds.privateByTeam));
  await expect(page.getByRole('checkbox', { name: 'Aina' })).toBeDisabled();
  await page.getByRole('checkbox', { name: 'Noa' }).check();
  await button(page, 'Siguiente').click();
  await sendForm(page);
  await expect(page.getByText(sent)).toBeVisible();
  await page.goto('/es/user/tut1/settings/registrations');
  await expect(page.getByText('No se han encontrado inscripciones')).toBeVisible();
});

test('a child who signs up can tick a tutor whose name the platform keeps private', async ({
  page,
  signIn,
  callAs,
}) => {
  // Done as the tutor and before the child signs in, so that the child's page already gets the
  // private name.
  await callAs('tut1', 'PATCH', '/users/1008', { dataPrivacy: true });
  const bodies = sentBodies(page);
  await signIn('pla2');
  await page.goto(firstPage(inscriptionIds.openDay));
  await page.getByRole('checkbox', { name: 'Usuario Privado' }).check();
  await sendForm(page);
  await expect(page.getByText(sent)).toBeVisible();
  // The body names the tutor by id, so the hidden name is not needed for sending.
  expect(bodies[0].inscriptionData.tutorData).toEqual([{ userId: '1008', owner: false }]);
});

test('a child who was sent for a part of the basket is marked with that part', async ({ page, signIn }) => {
  await signIn('tut1');
  await startWithLeo(page, 'Nora');
  await fillAndSend(page, '600 000 001');
  await finish(page);
  // Nora's turn shows that Leo's send is complete. Leaving earlier would make the mark below a
  // matter of timing.
  await expect(page.locator('[aria-current=step]')).toContainText('Nora');
  // The basket now holds two registrations, and Leo has been sent for the school only, so the mark
  // has to name that part.
  await page.goto(firstPage(inscriptionIds.school, inscriptionIds.supporter));
  await expect(page.getByText('Ya enviada: Escuela Municipal')).toBeVisible();
});

test('parents are asked before they sign up a child whom somebody else has just signed up', async ({
  page,
  signIn,
  callAs,
}) => {
  await signIn('tut1');
  // A page of the same context shares the login. Both reach the payment step before either sends,
  // so neither could have been warned at the start.
  const other = await page.context().newPage();
  for (const parent of [page, other]) {
    await startWithLeo(parent);
    await fillAndSend(parent, '600 000 001');
    await expect(goOn(parent)).toBeVisible();
  }
  // Counts Leo's requests with status 2 alone. The difference from the first count is what
  // matters, as some may exist beforehand.
  const sentFor = async () => {
    const requests = await requestsOf(callAs, inscriptionIds.school);
    return requests.filter(({ userData, status }) => userData.firstName === 'Leo' && status === 2).length;
  };
  const before = await sentFor();
  await finish(page);
  await expect(page.getByText(sent)).toBeVisible();

  const question = other.getByRole('alertdialog', { name: 'Atención' });
  await finish(other);
  // The s flag lets the dots match line breaks, since the question may spread over several lines.
  await expect(question).toContainText(/ya ha recibido esta inscripción.*Leo.*: Escuela Municipal/s);
  await button(question, 'Cancelar').click();
  await expect(phone(other)).toHaveValue('600 000 001');
  // Only the first page's send has been added: cancelling the question must send nothing and give
  // the form back.
  expect(await sentFor()).toBe(before + 1);

  await sendForm(other);
  // The question now comes with the form, before payment. Once accepted, it must not return at the
  // final send, which adds the second request.
  await button(question, 'Aceptar').click();
  await finish(other);
  await expect(other.getByText(sent), 'nobody is asked twice').toBeVisible();
  expect(await sentFor()).toBe(before + 2);
});
