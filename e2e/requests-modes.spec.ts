/*
 * Browser tests of how received requests look and behave for different roles, and of signing
 * people up from the office. The first ones check what each role may open or do. The bulk tests
 * select rows, run an action in a dialog and watch the calls it sends, with stubApi breaking or
 * delaying some of them. The last two fill in the sign-up form for somebody else. The select used
 * here only finds a combobox, which openList or choose then operates.
 */
import { button, choose, openList, select } from './controls.ts';
import { expect, test } from './fixtures.ts';
import { rowOf } from './list-steps.ts';
import { settings } from './people-steps.ts';
import { openRegistration, receivedPage, rowWith, tabs } from './requests-steps.ts';
import { inscriptionIds, requestsOf, sendForm } from './sign-up-steps.ts';

test('a coordinator may not see the received requests', async ({ page, signIn }) => {
  await signIn('coo1');
  await page.goto('/es/admin/registrations');
  await expect(page).toHaveURL(/auth\/unauthorized/);
});

test('the dashboard lists pending requests, and a row opens its tab among the received ones', async ({
  page,
  signIn,
}) => {
  await signIn('adm1');
  await page.goto('/es/admin');
  const table = page.locator('app-registrations-requests');
  // Waiting for a row comes first, because the two checks for absence below would pass at once on
  // a table that is still empty.
  await expect(table.locator('.role-name', { hasText: 'Iria Bouzas Outeiro' })).toBeVisible();
  await expect(table.getByRole('columnheader', { name: 'Estado' })).toHaveCount(0);
  await expect(table.getByText('Censo de jugadores')).toHaveCount(0);
  await table.locator('.role-name', { hasText: 'Iria Bouzas Outeiro' }).click();
  await expect(page.getByRole('heading', { name: 'Tutores' })).toHaveCount(3);
  await expect(tabs(page)).toHaveCount(2);
});

test('a member reads their own requests, but cannot choose their team', async ({ page, signIn }) => {
  await signIn('mem1');
  await page.goto(settings('mem1', 'registrations'));
  const waiting = rowOf(page, 'Equipo de promoción');
  await expect(waiting).toContainText('Pendiente asignar equipo');
  // For somebody who may decide, this state leads to choosing a team. For the member, a click on
  // it has to open the request itself.
  await waiting.locator('app-status-chip').click();
  await expect(page.getByRole('heading', { name: 'Información general' })).toBeVisible();
  // The heading above shows that the click has taken effect. Only then does the absence of a
  // dialog mean anything.
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await expect(button(page, 'Asignar equipo')).toHaveCount(0);
  await button(page, 'Volver').click();
  await button(rowOf(page, 'Liga de otoño'), /^Ver inscripción/).click();
  await expect(page.getByText('Talla: 12')).toBeVisible();
});

test('only who may decide on a request is offered its next step', async ({ page, signIn }) => {
  await signIn('acc1');
  await page.goto(receivedPage);
  await expect(button(rowOf(page, 'Iria Bouzas'), /^Validar/)).toBeVisible();
  // Signing in again on the same page changes the user, so both roles are compared on the same
  // request.
  await signIn('edi1');
  await page.goto(receivedPage);
  // The state appears as plain text to this user, where the previous one had a button to validate.
  await expect(rowOf(page, 'Iria Bouzas')).toContainText('Pendiente validar');
  await rowOf(page, 'Iria Bouzas')
    .getByRole('button', { name: /acciones/i })
    .click();
  // Comparing with a list of one also fixes the number of entries, so no deciding action can hide
  // among them.
  await expect(page.getByRole('menuitem')).toHaveText(['Ver inscripción']);
  await expect(page.getByRole('checkbox')).toHaveCount(0);
});

test('a bulk action takes each chosen user once, and no new applicant', async ({ page, signIn }) => {
  await signIn('adm1');
  await page.goto(receivedPage);
  const dialog = page.getByRole('dialog');
  // Each run ticks one row of either registration again, since the selection is expected to be
  // empty after an action has finished.
  const run = async (action: string) => {
    await rowOf(page, 'Trofeo de Navidad').getByRole('checkbox').check();
    await rowWith(page, 'Censo de jugadores', 'Aceptada').first().getByRole('checkbox').check();
    await page.getByRole('button', { name: '· Acciones' }).click();
    await page.getByRole('menuitem', { name: action }).click();
  };
  // An applicant who is not yet a user cannot be ticked, so no bulk action can reach them.
  await expect(rowOf(page, 'Iria Bouzas').getByRole('checkbox')).toBeDisabled();

  await run('Asignar equipo');
  await openList(select(dialog, 'Equipo'));
  await page.getByRole('option').first().click();
  await page.keyboard.press('Tab');
  await dialog.getByRole('button', { name: /^Asignar/ }).click();
  // Listening has to begin before the click, or a quick request would be missed. The promise is
  // awaited only afterwards.
  const sent = page.waitForRequest((request) => request.method() === 'PATCH');
  // The confirmation opens on top of the first dialog, so the last one in the page is meant.
  await button(dialog.last(), 'Aceptar').click();
  expect((await sent).url()).toMatch(/\/players$/);
  // Two rows are ticked but one id is sent, because both requests belong to the same user.
  expect((await sent).postDataJSON().id).toHaveLength(1);
  await expect(dialog.getByText('Se han guardado')).toBeVisible();
  await button(dialog.last(), 'Aceptar').click();
  // A dialog hides the list from screen readers, and so from this test.
  await expect(dialog).toHaveCount(0);
  await expect(page.getByRole('checkbox', { checked: true })).toHaveCount(0);

  await run('Añadir etiqueta');
  await choose(select(dialog, 'Etiqueta'), 'Viaje de fin de temporada');
  await button(dialog, 'Confirmar').click();
  await expect(dialog.getByText('Se han guardado')).toBeVisible();
});

test('players who get their team together no longer wait for it', async ({ page, signIn, callAs, stubApi }) => {
  await signIn('acc1');
  await page.goto(receivedPage);
  const waiting = rowWith(page, 'Equipo de promoción', 'Asignar equipo');
  // all() does not wait for rows to appear, so the count has to be settled before the loop takes
  // them.
  await expect(waiting).toHaveCount(2);
  for (const row of await waiting.all()) await row.getByRole('checkbox').check();
  await page.getByRole('button', { name: '· Acciones' }).click();
  await page.getByRole('menuitem', { name: 'Asignar equipo' }).click();
  const dialog = page.getByRole('dialog');
  await openList(select(dialog, 'Equipo'));
  await page.getByRole('option').first().click();
  await page.keyboard.press('Tab');
  // These locators are resolved anew at each use, so the same two serve all three rounds of
  // assigning and confirming.
  const assign = dialog.getByRole('button', { name: /^Asignar/ });
  const accept = button(dialog.last(), 'Aceptar');
  const requestPath = /\/inscription\/.*\/request\//;
  // Only PUT calls to single requests fail. Assigning the team is a different call and goes
  // through, which leads to the half-done state that the message describes.
  const mendAll = await stubApi(requestPath, { method: 'PUT', status: 500 });
  await assign.click();
  await accept.click();
  await expect(dialog.getByText('El equipo ya está asignado, pero las solicitudes siguen pendientes.')).toBeVisible();
  await mendAll();

  await assign.click();
  // Answers are held until this promise is resolved, which keeps the progress at "0 de 2" long
  // enough to be seen.
  const endWait = Promise.withResolvers<void>();
  // The last request is singled out to fail in this round, while the other may succeed.
  const last = (await requestsOf(callAs, '1133')).at(-1)!;
  const mend = await stubApi(new RegExp(`/request/${last.id}$`), { method: 'PUT', status: 500 });
  await stubApi(requestPath, { method: 'PUT', until: endWait.promise });
  await accept.click();
  await expect(dialog.getByText('Hecho: 0 de 2')).toBeVisible();
  // A reload would drop the requests that have not been sent.
  const asked = page.waitForEvent('dialog');
  // The timer lets evaluate return before the reload begins. Otherwise the call could hang on the
  // question that the reload brings up.
  await page.evaluate(() => void setTimeout(() => location.reload()));
  // Dismissing the question means staying on the page, so the calls under way are kept.
  await (await asked).dismiss();
  endWait.resolve();
  // The place of the failed one depends on the order of the selection, so any digit is accepted.
  await expect(dialog.getByText(/^Hecho: 1 de 2\. Ha fallado: n\.º \d de la selección\./)).toBeVisible();
  await expect(page.locator('#page-alerts')).toHaveText('');

  // Meanwhile a colleague has put the other player into a team.
  await mend();
  // The request that failed now gets a team from elsewhere. The next round has to end well
  // although there is nothing left to mend in it.
  await callAs('adm1', 'PUT', `/clubs/1/inscription/1133/request/${last.id}`, { player: { teamId: '12' } });
  await assign.click();
  await accept.click();
  await expect(dialog.getByText('Se han guardado')).toBeVisible();
  await accept.click();
  await expect(dialog).toHaveCount(0);
  await expect(waiting).toHaveCount(0);
  // Of the three requests the first keeps its state. It was not among the two waiting rows, so the
  // action must not have touched it.
  expect((await requestsOf(callAs, '1133')).map(({ status }) => status)).toEqual([2, 5, 5]);
});

test('the counter proposes the price for the age and gender of the person', async ({ page, signIn }) => {
  // The button of each step lies below the window.
  await page.setViewportSize({ width: 1280, height: 480 });
  await signIn('adm1');
  await openRegistration(page, 'Escuela Municipal');
  await button(page, 'Rellenar inscripción').click();
  await openList(select(page, 'Buscar usuarios'));
  await page.getByRole('option', { name: 'Leo Ribelles Quesada' }).click();
  await page.keyboard.press('Escape');
  await button(page, 'Continuar').click();
  await expect(page.getByRole('checkbox', { name: /^Teresa/ })).toBeVisible();
  // In so low a window the button of the previous step is reached by scrolling down, so the page
  // has to scroll back up for the stepper to be seen.
  await expect(page.locator('app-people-stepper')).toBeInViewport();
  // The focus has to move to the new step as well, or the keyboard would be left at a button that
  // is gone.
  await expect(page.getByRole('group', { name: /Escuela Municipal/ })).toBeFocused();
  for (const name of [/^Teresa/, /reglamento/]) await page.getByRole('checkbox', { name }).check();
  await sendForm(page);
  await expect(page.getByRole('radio', { name: /^Infantil masculino/ })).toBeChecked();
  // An option without places is marked as such but stays open to the office, which may still
  // choose it.
  await expect(page.getByRole('radio', { name: /^Cadete femenino.*sin plazas/ })).toBeEnabled();
});

test('the office signs a user up for a registration and one of its options', async ({ page, signIn, callAs }) => {
  // The counts are taken before and after, so the test does not depend on how many requests exist
  // at the start.
  const requestCount = async (id: string) => (await requestsOf(callAs, id)).length;
  const { clinic, insurance } = inscriptionIds;
  const covered = [clinic, insurance, '1111', '1112', '1116'];
  const before = await Promise.all(covered.map(requestCount));
  await signIn('adm1');
  await openRegistration(page, 'Semana de tecnificación');
  await button(page, 'Rellenar inscripción').click();
  for (const name of ['Taller de bote', 'Taller de tiro', 'Comedor'])
    await page.getByRole('checkbox', { name }).check();
  await button(page.locator('app-registration-public-widget'), 'Continuar').click();
  // The page has a button of the same name for the next step. Waiting for this one to go keeps the
  // next click from meeting both.
  await expect(button(page.locator('app-registration-public-widget'), 'Continuar')).toBeHidden();

  await button(page, 'Continuar').click();
  await openList(select(page, 'Buscar usuarios'));
  await page.getByRole('option', { name: /^Leo / }).first().click();
  await page.keyboard.press('Escape');
  await button(page, 'Continuar').click();
  await expect(tabs(page)).toHaveCount(3);
  await sendForm(page);
  // Each of the five registrations has to gain exactly one request: one missing or sent twice
  // fails. The counts are read again until they match, as the requests may be stored after the
  // form is sent.
  await expect.poll(() => Promise.all(covered.map(requestCount))).toEqual(before.map((count) => count + 1));
});
