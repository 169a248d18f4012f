/*
 * Fills the sign-up form with each kind of answer and follows the answers into the stored request,
 * also when a response fails or comes late. Stubs and routes are set before the call they concern,
 * and promises hold a response back until the test lets it go. Tests about waiting install a fake
 * clock before the page is opened, and move it by thirty seconds once the request has left. The
 * last tests show which people and options a registration admits.
 */
import { button, choose, field, group, openList, select } from './controls.ts';
import { expect, test } from './fixtures.ts';
import {
  acceptPrivacy,
  acceptRules,
  addChild,
  departure,
  fillAndSend,
  fillPerson,
  fillTutor,
  finish,
  firstPage,
  goOn,
  inscriptionIds,
  phone,
  requestsOf,
  sendCall,
  sendForm,
  sendFromList,
  sent,
  startAsNew,
} from './sign-up-steps.ts';

/**
 * A few bytes in memory serve twice: the photo must refuse this type, and the signed authorisation
 * must accept it.
 */
const pdf = { name: 'permiso.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4 permiso') };
/**
 * The $ keeps out longer addresses that go on after "request", so only the creation of a request
 * matches.
 */
const createCall = /\/inscriptions\/request$/;

test('a new applicant fills every kind of field, and a failed send loses nothing', async ({
  page,
  callAs,
  stubApi,
}) => {
  await startAsNew(page, inscriptionIds.playerFile);
  // Sending the untouched form must put the focus on the first missing field, and tie the message
  // to it for screen readers.
  await sendForm(page);
  await expect(phone(page)).toBeFocused();
  await expect(phone(page)).toBeInViewport();
  await expect(phone(page)).toHaveAccessibleDescription('Este campo es obligatorio');
  await phone(page).fill('600123123');

  const hasDocument = page.getByRole('checkbox', { name: 'Tiene documento' });
  await hasDocument.check();
  await field(page, 'Número de documento').fill('12345678Z');
  await sendForm(page);
  await expect(page.locator('#identification').getByText('Este campo es obligatorio')).toHaveCount(3);
  // Hidden fields stop counting: their three errors no longer block the send, and the number typed
  // above is absent from the stored identification.
  await hasDocument.uncheck();
  await expect(field(page, 'Número de documento')).toBeHidden();
  // The page itself stopped both incomplete sends, so no request exists yet.
  expect(await requestsOf(callAs, inscriptionIds.playerFile)).toEqual([]);

  await choose(select(page, 'País'), 'España');
  await choose(select(page, 'Región'), 'Girona');
  await choose(select(page, 'Ciudad'), 'Olot');
  // Olot was chosen under Girona, so a change of region has to clear it. The stored address ends
  // with region 30 and no town.
  await choose(select(page, 'Región'), 'Murcia');
  await expect(page.locator('#townId')).not.toContainText('Olot');

  await button(group(page, 'Foto$'), 'Subir imagen').click();
  await page.getByRole('dialog').locator('input[type=file]').setInputFiles(pdf);
  await expect(page.getByText('Este tipo de archivo no sirve')).toBeVisible();
  await button(page, 'Cancelar').click();
  // The next step looks for a dialog by role alone, so the old one must be gone before another is
  // opened.
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await button(group(page, 'Autorización firmada'), 'Subir archivo').click();
  await page.getByRole('dialog').locator('input[type=file]').setInputFiles(pdf);
  await button(page, 'Aceptar').click();
  // The wait starts before the click, since a download that began earlier would be missed. The
  // file takes the name of its field, not of permiso.pdf.
  const download = page.waitForEvent('download');
  await button(page, 'Descargar archivo').click();
  expect((await download).suggestedFilename()).toBe('Autorización firmada.pdf');

  await page.getByRole('checkbox', { name: 'Es socio' }).check();
  await button(group(page, 'Datos de los hermanos'), 'Añadir').click();
  await fillPerson(group(page, 'Hermano 1'), 'Pau', '05/03/2021');
  await button(group(page, 'Dorsales'), 'Añadir').click();
  await field(page, 'Número').fill('7');
  await choose(select(page, 'Talla$'), '8');
  await page.getByRole('checkbox', { name: 'Lunes' }).check();
  await page.getByRole('checkbox', { name: 'Viernes' }).check();
  await page.getByRole('radio', { name: 'Derecha' }).check();
  await page.getByRole('radio', { name: '4' }).check();
  await field(page, 'Puntos por partido').fill('7,5');
  await field(page, 'Minutos').fill('1');
  // More than 59 seconds are allowed: 1 minute and 75 seconds are stored as 60,000 + 75,000 =
  // 135,000 milliseconds.
  await field(page, 'Segundos').fill('75');
  await acceptPrivacy(page);
  await acceptRules(page);

  // The first send is cut off. The form must come back as it was typed, with 75 seconds and not 2
  // minutes and 15, and the second try must not leave a second request.
  const mend = await stubApi(sendCall, { abort: true });
  await sendForm(page);
  await expect(page.getByText('No ha llegado respuesta')).toBeInViewport();
  await expect(field(page, 'Segundos')).toHaveValue('75');
  await mend();
  await sendForm(page);
  await expect(page.getByText(sent)).toBeVisible();

  const [request, ...more] = await requestsOf(callAs, inscriptionIds.playerFile);
  expect(more).toEqual([]);
  expect(request).toMatchObject({ status: 2, userData: { firstName: 'Marta', birthdate: '1985-04-03' } });
  // The whole object is compared, so a leftover of the hidden document or the cleared town would
  // fail here. The surname with "&" and "<b>" must arrive without escaping.
  expect(request.data).toEqual({
    UserClub: { phone1: '600123123', memberage: { member: true, memberNumber: '' } },
    UserDocumentation: { identification: { hasDocument: false } },
    UserAddress: { countryId: '724', regionId: '30' },
    UserMedical: { privatePolicy: false },
    Info: { brothers: [{ firstName: 'Pau', lastName: 'D’Orús & <b>', secondSurname: '', birthdate: '2021-03-05' }] },
  });
  expect(request.playerData).toEqual({ Info: { dorsalSuggested: [{ number: 7 }] } });
  expect(request.auxForm.Camiseta).toEqual({ '1119__1__Talla': 0 });
  // Choices are stored as numbers and not as labels: Monday and Friday become [0, 2], while the
  // decimal comma of "7,5" becomes a point.
  expect(Object.values(request.auxForm.Entrenamientos)).toEqual([[0, 2], 0, false, 4, '7.5', 135_000]);
  expect(Object.values(request.auxForm.Documentos)).toEqual([expect.stringContaining('.pdf')]);
});

test('a sign-up whose response is long in coming gives the form back, and ends with the response', async ({
  page,
  stubApi,
}) => {
  const response = Promise.withResolvers<void>();
  await stubApi(sendCall, { until: response.promise });
  // Timers have to be replaced before the page sets any, or fastForward() could not shorten the
  // wait.
  await page.clock.install();
  await startAsNew(page, inscriptionIds.playerFile);
  await acceptPrivacy(page);
  // Begins to watch before the send, so that the moment when the request leaves cannot be missed.
  const sending = departure(page);
  await fillAndSend(page, '600123123');
  await expect(page.getByText('Estamos enviando la inscripción')).toBeVisible();

  // Moving the clock before the request has left would use up the thirty seconds before the wait
  // for a response had begun.
  await sending;
  await page.clock.fastForward(30_000);
  await expect(page.getByText('No ha llegado respuesta')).toBeInViewport();
  await expect(phone(page)).toHaveValue('600123123');
  // The page has already given the form back, yet the late response must still count and end the
  // sign-up.
  response.resolve();
  await expect(page.getByText(sent)).toBeVisible();
});

test('whoever comes back to a sign-up that still has no response gets the form, and the outcome when it comes', async ({
  page,
  signIn,
  stubApi,
}) => {
  const response = Promise.withResolvers<void>();
  await stubApi(sendCall, { method: 'PATCH', until: response.promise });
  await signIn('mem1');
  await page.clock.install();
  const sending = departure(page);
  const card = await sendFromList(page);
  // The thirty seconds pass while the list is open, so the wait must go on although the form has
  // been left.
  await page.goBack();
  await expect(button(card, 'Continuar')).toBeVisible();
  await sending;
  await page.clock.fastForward(30_000);

  await button(card, 'Continuar').click();
  await expect(page.getByText('No ha llegado respuesta')).toBeVisible();
  // The answers have to survive leaving the form, as its outcome is still unknown when the user
  // returns.
  await expect(phone(page)).toHaveValue('600 123 123');
  response.resolve();
  await expect(page.getByText(sent)).toBeVisible();
});

test('a second try after a first response that never came signs nobody up twice', async ({ page, signIn, callAs }) => {
  let creations = 0;
  await page.route(createCall, async (route) => {
    // Other methods pass without being counted, because || stops before creations++. The first
    // POST finds 0 and goes on to the server, and the later ones fall back to the normal way.
    if (route.request().method() !== 'POST' || creations++) return route.fallback();
    // The response is dropped: the server has created the request, but the page never hears of it.
    await route.fetch();
  });
  await signIn('mem1');
  await page.clock.install();
  await page.goto(firstPage(inscriptionIds.openDay));
  await phone(page).fill('600 123 123');
  await sendForm(page);
  // Polls because the form is sent in the browser while the counter lives in the test. The clock
  // may move only after the first POST has been seen.
  await expect.poll(() => creations).toBe(1);
  await page.clock.fastForward(30_000);
  await expect(page.getByText('No ha llegado respuesta')).toBeVisible();
  // The second try must give up the first call that is still pending. The listener is set first,
  // as that failure can come right after the click.
  const givenUp = page.waitForEvent('requestfailed');
  await sendForm(page);
  expect((await givenUp).url()).toMatch(createCall);
  await expect(page.getByText(sent)).toBeVisible();
  // The office finds no empty request beside the filled one.
  expect(await requestsOf(callAs, inscriptionIds.openDay)).toMatchObject([{ status: 2 }]);
});

test('what is corrected while a response is long in coming is sent', async ({ page, signIn, callAs, stubApi }) => {
  const response = Promise.withResolvers<void>();
  await stubApi(createCall, { method: 'POST', until: response.promise });
  await signIn('mem1');
  await page.clock.install();
  await page.goto(firstPage(inscriptionIds.openDay));
  await phone(page).fill('600 123 123');
  // Watches the creation instead of the final send, because that is the call whose response is
  // held here.
  const creation = departure(page, createCall, 'POST');
  await sendForm(page);
  await creation;
  await page.clock.fastForward(30_000);
  await expect(page.getByText('No ha llegado respuesta')).toBeVisible();
  // The correction is typed while the creation is still open. When its response comes, it must
  // neither overwrite the phone nor send the old one.
  await phone(page).fill('600 456 456');
  response.resolve();
  await expect(page.getByText('No ha llegado respuesta')).toBeHidden();
  await sendForm(page);
  await expect(page.getByText(sent)).toBeVisible();
  const [{ data }] = await requestsOf(callAs, inscriptionIds.openDay);
  expect(data.UserClub.phone1).toBe('600456456');
});

test('a form that is still loading when the sign-up arrives is not offered again', async ({
  page,
  signIn,
  callAs,
  stubApi,
}) => {
  // Two gates make the order certain: the sign-up arrives first, and the schemas that the reopened
  // form needs come after it.
  const [response, schemas] = [Promise.withResolvers<void>(), Promise.withResolvers<void>()];
  await stubApi(sendCall, { until: response.promise });
  await signIn('mem1');
  const card = await sendFromList(page);
  await page.goBack();
  // Set only now, because sendFromList has to load a form of its own before it can send.
  await stubApi(/\/schemas?\b/, { until: schemas.promise });
  const loading = page.waitForRequest(/\/schemas?\b/);
  await button(card, 'Continuar').click();
  await loading;
  response.resolve();
  await expect(page.getByRole('main').getByText(sent)).toBeVisible();
  schemas.resolve();
  // Gives the late schemas time to be used. Without this wait, the check for a hidden button could
  // pass before the form had a chance to appear.
  await page.waitForLoadState('networkidle');
  await expect(button(page, 'Enviar inscripción')).toBeHidden();
  expect(await requestsOf(callAs, inscriptionIds.openDay)).toHaveLength(1);
});

test("a user's stored data come filled, and arrive unchanged even if a document cannot be shown", async ({
  page,
  signIn,
  callAs,
  stubApi,
}) => {
  await signIn('pla1');
  // One stored document fails to load. It can only be offered for another try, but the request
  // must still refer to it.
  await stubApi(/inscriptionData\/.*0001\.jpg/, { status: 500 });
  // The expected values come from the API's own answer, so the listener has to be ready before the
  // page asks for it.
  const known = page.waitForResponse(
    (response) => /inscriptionData\/user/.test(response.url()) && response.request().method() === 'POST',
  );
  await page.goto(firstPage(inscriptionIds.playerFile));
  const stored = await (await known).json();
  await expect(page.getByRole('img', { name: 'Foto' })).toHaveAttribute('src', /^blob:/);
  await expect(page.locator('#townId')).toContainText('Valmarín');
  await expect(select(page, 'Talla de camiseta')).toHaveText(stored.UserDataSeason.equipment.sizeShirt);
  await expect(button(group(page, 'Copia del documento').first(), 'Reintentar')).toBeVisible();
  await acceptRules(page);
  await sendForm(page);
  await expect(page.getByText(sent)).toBeVisible();

  const [{ data, userId }] = await requestsOf(callAs, inscriptionIds.playerFile);
  expect(userId).toBe('1006');
  const { User, UserAddress, UserDocumentation, UserClub, UserDataSeason } = stored;
  // UserDocumentation is compared as a whole, which includes the copy that could not be shown: a
  // failed preview must not erase stored data.
  expect(data).toMatchObject({ User, UserAddress, UserDocumentation });
  expect(data.UserClub).toMatchObject({ userPhoto: UserClub.userPhoto, phone1: UserClub.phone1 });
  expect(data.UserDataSeason.height).toBe(UserDataSeason.height);

  // A phone reloads a tab by itself, and a filled form would look unsent.
  await page.reload();
  // After a reload the list appears instead of the form that has just been sent.
  await expect(page.getByRole('article', { name: 'Campus del Faro' })).toBeVisible();
});

test('a parent signs up one child and a new one, and is told why the other cannot', async ({
  page,
  signIn,
  callAs,
}) => {
  const before = await requestsOf(callAs, inscriptionIds.school);
  await signIn('tut1');
  await page.goto(firstPage(inscriptionIds.school));
  await expect(page.getByRole('checkbox', { name: 'Aina' })).toBeDisabled();
  // Exactly one child is turned down for gender. Choosing "Yo" below gives the parent another
  // reason, the years of birth.
  await expect(page.getByRole('alert').filter({ hasText: 'del género que pide' })).toHaveCount(1);
  await expect(button(page, 'Siguiente')).toBeDisabled();
  await page.getByRole('radio', { name: 'Yo' }).check();
  await expect(page.getByText('No puedes inscribirte')).toContainText('nacidos entre');
  await page.getByRole('radio', { name: 'Personas a mi cargo' }).check();

  await page.getByRole('checkbox', { name: 'Leo' }).check();
  await addChild(page, 'Nora', 8);
  await button(page, 'Siguiente').click();

  // The category already ticked has to follow the child whose turn it is, so each name comes with
  // its own.
  for (const [name, category] of [
    ['Leo', 'Infantil masculino'],
    ['Nora', 'Minibasket'],
  ]) {
    await expect(page.locator('[aria-current=step]')).toContainText(name);
    await expect(page.getByRole('checkbox', { name: 'Teresa Quesada' })).toBeDisabled();
    await fillAndSend(page, '600123123');
    await expect(page.getByRole('radio', { name: category })).toBeChecked();
    await expect(page.getByRole('radio', { name: 'Cadete femenino' })).toBeDisabled();
    // The second click must not run on into the next step: "Finalizar" still has to be there to be
    // pressed.
    await goOn(page).dblclick();
    await button(page, 'Finalizar').click();
  }
  await expect(page.getByText(sent)).toBeVisible();
  // Both children get the same paying tutor. Leo is known by his user id, while Nora has none and
  // is described by her data.
  const tutorData = [{ userId: '1008', owner: true }];
  expect((await requestsOf(callAs, inscriptionIds.school)).slice(before.length)).toMatchObject([
    { status: 2, userId: '1007', tutorData, purchaseId: expect.any(String) },
    { status: 2, userId: null, tutorData, userData: { firstName: 'Nora', gender: 'female' } },
  ]);
});

test('a registration that needs two tutors says so, and offers a new one again for the next child', async ({
  page,
  signIn,
  callAs,
}) => {
  await signIn('tut1');
  await page.goto(firstPage(inscriptionIds.futsal));
  await page.getByRole('checkbox', { name: 'Leo' }).check();
  await page.getByRole('checkbox', { name: 'Aina' }).check();
  await button(page, 'Siguiente').click();
  // Used for both children, since each must accept the place anew: the button is closed until
  // "Plaza" is ticked.
  const pay = async () => {
    await expect(goOn(page)).toBeDisabled();
    await page.getByRole('checkbox', { name: 'Plaza' }).check();
    await finish(page);
  };

  await fillTutor(group(page, 'Tutor 1'));
  await acceptRules(page);
  // Takes the first phone, as the new tutor brings a phone of their own, stored as 600111222.
  await phone(page).first().fill('600123123');
  await sendForm(page);
  await pay();

  await expect(page.locator('[aria-current=step]')).toContainText('Aina');
  await fillAndSend(page, '600123123');
  // One tutor is not enough for Aina either. The tutor typed for Leo is now offered as a box to
  // tick, so nothing has to be typed again.
  await expect(page.getByText('Debes al menos introducir 2 tutores')).toBeVisible();
  await page.getByRole('checkbox', { name: 'Andrés' }).check();
  await sendForm(page);
  await pay();
  await expect(page.getByText(sent)).toBeVisible();

  const [first, second] = await requestsOf(callAs, inscriptionIds.futsal);
  // Index 1 is the tutor typed in the form. The second child's list must equal the first one's in
  // full, including the order.
  expect(first.tutorData[1]).toMatchObject({ userData: { birthdate: '1980-02-01' } });
  expect(first.tutorData[1].userClub).toEqual({ phone1: '600111222' });
  expect(second.tutorData).toEqual(first.tutorData);
});

test('a private registration admits its team, and two sports offer their positions in groups', async ({
  page,
  signIn,
}) => {
  await signIn('pla1');
  // Three registrations share one form, and the private one among them must not turn this player
  // away. The single list of positions then has one group for each sport.
  await page.goto(firstPage(inscriptionIds.privateByTeam, inscriptionIds.playerFile, inscriptionIds.futsal));
  await openList(select(page, 'Posición'));
  await expect(group(page, 'Baloncesto').getByRole('option', { name: 'Base' })).toBeVisible();
  await expect(group(page, 'Fútbol').getByRole('option', { name: 'Portero' })).toBeVisible();
});
