/*
 * Walks through the administration of teams: ordering, hiding, creating, deleting, reporting,
 * importing and working in tabs. The grouped tests share one administrator sign-in, while those
 * after the group sign in themselves. Many of them open a page and then use `callAs` to change the
 * same data behind its back, as a colleague would, and check that the page neither overwrites nor
 * ignores that change. Where timing or failure matters, `stubApi` delays or breaks an answer, and
 * the function it returns lifts the stub again.
 */
import type { Page } from '@playwright/test';
import { expect, test } from './fixtures.ts';
import { choose, jpeg, rowOf, runRowAction } from './teams-steps.ts';

const strip = (page: Page) => page.locator('app-table-tabs > nav');
const pages = (page: Page) => page.locator('app-record-tab-bar').getByRole('link');
const basketball = (page: Page) => page.getByRole('region', { name: 'Baloncesto' });

test.describe('an administrator', () => {
  // Returning the promise makes each test in the group wait until the sign-in is done.
  test.beforeEach(({ signIn }) => signIn('adm1'));

  test('orders a section and hides several teams', async ({ page, open }) => {
    await open('/es/admin/teams');
    await basketball(page).getByRole('button', { name: 'Ordenar' }).click();
    // The label is matched only from the colon to its end, so the words before the team's name are
    // left open.
    const handle = page.getByRole('button', { name: /: Júnior Femenino$/ });
    // The target is measured before the drag starts, since rows may shift once one of them is
    // picked up.
    const top = (await page.getByRole('button', { name: /: Sénior Femenino$/ }).boundingBox())!;
    // The wait is set up before the drag and awaited after the drop. Without it, the reload could
    // overtake the save and show the old order.
    const saved = page.waitForResponse(
      (response) => response.url().endsWith('/teamsorder') && response.request().method() === 'PUT',
    );
    await handle.hover();
    await page.mouse.down();
    // Four pixels below the top edge of the first team's handle is high enough for the dragged row
    // to land before it.
    await page.mouse.move(top.x + 60, top.y + 4, { steps: 8 });
    await page.mouse.up();
    await saved;
    await page.reload();
    // After the reload the order can no longer come from the state of the dragged list.
    await expect(basketball(page).locator('.content-row').first()).toContainText('Júnior Femenino');

    const hidden = ['Júnior Femenino', 'Sénior Masculino', 'Cadete Masculino'];
    for (const team of hidden) await rowOf(page, team).getByRole('checkbox').check();
    await basketball(page).locator('app-selection-menu').getByRole('button').click();
    await page.getByRole('menuitem', { name: 'Ocultar' }).click();
    await page.getByRole('button', { name: 'Aceptar' }).click();
    for (const team of hidden) await expect(rowOf(page, team).getByRole('img', { name: 'Oculto' })).toBeVisible();
    await runRowAction(page, 'Veteranos Los jueves', 'Mostrar');
    // The three teams just hidden are the only ones left with the icon, so showing Veteranos has
    // worked and has touched no other team.
    await expect(page.getByRole('img', { name: 'Oculto' })).toHaveCount(3);

    await open('/es/team/select');
    // The array demands exactly these four cards in this order, so none of the hidden teams can
    // appear among them.
    await expect(page.locator('app-team-card')).toHaveText([/Sénior Femenino/, /Alevín/, /Veteranos/, /Filial/]);
  });

  test('hides a team without taking it back from the season to which a colleague has moved it', async ({
    page,
    open,
    callAs,
  }) => {
    await open('/es/admin/teams');
    await expect(rowOf(page, 'Sénior Femenino')).toBeVisible();
    // The list is already loaded when the team moves to season 1, so the page goes on showing it
    // in the old season. Hiding it must not send that old season back.
    await callAs('adm1', 'PUT', '/clubs/1/teams/11', { team: { seasonId: '1' } });
    await runRowAction(page, 'Sénior Femenino', 'Ocultar');
    await expect(page.getByText('Se han guardado los cambios.')).toBeVisible();
    await expect(rowOf(page, 'Sénior Femenino')).toHaveCount(0);
    // The row has also left the list by now, so the season is read from the API.
    const [team] = await callAs('adm1', 'POST', '/clubs/1/teams/all', { teams: ['11'] });
    expect(team.seasonId).toBe('1');
  });

  test('returns from a team to the list by a step back, and finds it where it was', async ({ page, open }) => {
    // So low that the list has to be scrolled: the tabs above it only take room at its top.
    await page.setViewportSize({ width: 390, height: 600 });
    await open('/es/admin/home');
    await page.getByRole('link', { name: 'Menú' }).click();
    await page.getByRole('main').getByRole('button', { name: 'Temporada' }).click();
    await page.getByRole('main').getByRole('link', { name: 'Equipos' }).click();
    await expect(strip(page)).toHaveCount(0);
    const row = rowOf(page, 'Veteranos Los jueves');
    await row.scrollIntoViewIfNeeded();
    // The position is relative to the viewport, so it is taken only after scrolling. It stands for
    // both the row and the scroll offset.
    const place = (await row.boundingBox())!.y;
    await runRowAction(page, 'Veteranos Los jueves', 'Informe');
    await expect(pages(page).filter({ hasText: 'Informe' })).toHaveAttribute('aria-current', 'page');

    await page.goBack();
    // Scrolling back can happen after the row is drawn, so the position is polled. A difference of
    // less than five pixels counts as the same place.
    await expect.poll(async () => Math.abs((await row.boundingBox())!.y - place)).toBeLessThan(5);
    await page.goForward();
    await expect(pages(page).filter({ hasText: 'Informe' })).toHaveAttribute('aria-current', 'page');

    await page.getByRole('button', { name: 'Cerrar: Veteranos' }).click();
    await expect(row).toBeInViewport();
    // One step back from the list leads straight to the menu, so the closed tab must leave no
    // entry of its own in the history.
    await page.goBack();
    await expect(page).toHaveURL('/es/admin/menu');
  });

  test('works on two teams side by side', async ({ page, open }) => {
    await open('/es/admin/teams/list/12');
    await expect(strip(page).locator('.choose')).toHaveText(['Equipos', 'Sénior Masculino']);
    await expect(page.getByRole('region', { name: 'Jugadores' }).locator('.content-row')).toHaveCount(12);
    // The team's number leaves the address once its tab is open; the tab strip alone shows which
    // team is in front.
    await expect(page).toHaveURL('/es/admin/teams/list');

    await strip(page).getByRole('button', { name: 'Equipos' }).click();
    await runRowAction(page, 'Sénior Femenino', 'Informe');
    await expect(page.getByRole('heading', { name: 'Primera vuelta' })).toBeVisible();
    await page.getByRole('button', { name: 'Cerrar: Sénior Masculino' }).click();
    await expect(strip(page).locator('.choose')).toHaveText(['Equipos', 'Sénior Femenino']);
    // Closing a tab in the background must not disturb the report in the open one.
    await expect(page.getByRole('heading', { name: 'Primera vuelta' })).toBeVisible();

    // The team is hidden while its tab is open, and stays so when the tab saves.
    await strip(page).getByRole('button', { name: 'Equipos' }).click();
    await runRowAction(page, 'Sénior Femenino', 'Ocultar');
    await expect(rowOf(page, 'Sénior Femenino').getByRole('img', { name: 'Oculto' })).toBeVisible();
    await strip(page).locator('.choose').last().click();
    await pages(page).filter({ hasText: 'Editar' }).click();
    await page.getByRole('textbox', { name: 'Nombre' }).fill('Las del Faro');
    await page.getByRole('button', { name: 'Guardar' }).click();
    // The tab was opened before the team was hidden. Had the form sent back the visibility it knew
    // then, the icon would be gone after the save.
    await expect(rowOf(page, 'Las del Faro').getByRole('img', { name: 'Oculto' })).toBeVisible();
    await expect(strip(page).locator('.choose')).toHaveText(['Equipos', 'Las del Faro']);
  });

  test('builds next season from the list of that season', async ({ page, open, callAs }) => {
    // The last season is looked up rather than written out, so the test doesn't depend on its
    // title. It does need that season to have no teams yet.
    const title: string = (await callAs(null, 'GET', '/seasons')).at(-1).title;
    await open('/es/admin/teams');
    await choose(page, 'Temporada', title);
    await expect(page.getByText('No hay equipos en esta temporada.')).toBeVisible();
    await choose(page, 'Sección', 'Fútbol sala');
    await page.getByRole('button', { name: 'Nuevo equipo' }).click();
    // The list has the same two selects, so they alone do not tell that the form is open.
    await expect(page.getByRole('button', { name: 'Crear equipo' })).toBeVisible();
    await expect(page.getByRole('combobox', { name: 'Temporada' })).toContainText(title);
    await expect(page.getByRole('combobox', { name: 'Sección' })).toContainText('Fútbol sala');
    // The step back must keep the season chosen in the list, because the next form takes its
    // season from there.
    await page.goBack();
    await expect(page.getByRole('combobox', { name: 'Temporada' })).toContainText(title);
    await page.getByRole('button', { name: 'Nuevo equipo' }).click();
    // Only the name is filled in, so the season and section have to come from the list's own
    // selects.
    await page.getByRole('textbox', { name: 'Nombre' }).fill('Sala Nueva');
    await page.getByRole('button', { name: 'Crear equipo' }).click();
    await expect(rowOf(page, 'Sala Nueva')).toBeVisible();
  });

  test('creates a team with a double click, gives it an image, and removes it', async ({ page, open, stubApi }) => {
    // The delay keeps the first creation under way while the second click of the double click
    // arrives.
    await stubApi(/\/clubs\/1\/teams$/, { method: 'POST', wait: 300 });
    let creations = 0;
    // Counts creations only: the address must end in `/teams`, so calls such as `/teams/all` are
    // left out.
    page.on('request', (request) => request.method() === 'POST' && request.url().endsWith('/teams') && creations++);
    await open('/es/admin/teams');
    await page.getByRole('button', { name: 'Nuevo equipo' }).click();
    await expect(page).toHaveURL('/es/admin/teams/add?seasonId=2');
    // The markup in the name must show up as plain text, which the deletion dialog confirms below.
    await page.getByRole('textbox', { name: 'Nombre' }).fill('Sala <b>B</b> & Co');
    await choose(page, 'Sección', 'Fútbol sala');
    await page.getByRole('button', { name: 'Crear equipo' }).dblclick();
    await expect(rowOf(page, '& Co')).toBeVisible();
    await expect(page).toHaveURL('/es/admin/teams/list');
    await expect(basketball(page)).toBeHidden();
    // Checked after the new row is visible, when a second request from the double click would
    // already have been counted.
    expect(creations).toBe(1);

    await rowOf(page, '& Co').getByText('& Co').click();
    await page.getByRole('button', { name: 'Subir imagen' }).click();
    // This locator finds whichever dialog is open, so it serves the image upload and later the
    // deletion.
    const dialog = page.getByRole('dialog');
    await dialog.locator('input[type=file]').setInputFiles(jpeg);
    // After a broken connection the page can't know whether the image arrived, which is why the
    // message asks to check before repeating.
    const endFailure = await stubApi(/\/picture$/, { abort: true });
    await dialog.getByRole('button', { name: 'Aceptar' }).click();
    await expect(dialog.getByRole('alert')).toContainText('Compruébalo antes de repetirlo');
    await endFailure();
    // The dialog has kept the chosen file, so the second attempt needs no new selection.
    await dialog.getByRole('button', { name: 'Aceptar' }).click();
    await expect(page.getByRole('img', { name: '& Co' })).toBeVisible();

    // The attendance figures fail from here to the end of the test, and the deletion must still be
    // possible without them.
    await stubApi(/\/attendance\/table/, { status: 500 });
    await runRowAction(page, '& Co', 'Eliminar equipo');
    await expect(dialog).toContainText('Sala <b>B</b> & Co');
    // A wrong word leaves the dialog open with an error, and only the expected one deletes the
    // team.
    await dialog.getByRole('textbox').fill('borrar');
    await page.keyboard.press('Enter');
    await expect(dialog).toContainText('no es correcto');
    await dialog.getByRole('textbox').fill('Eliminar');
    await page.keyboard.press('Enter');
    await expect(page.getByText('Se ha eliminado el equipo.')).toBeVisible();
    await expect(rowOf(page, '& Co')).toBeHidden();
  });

  test('is told how many people and sheets go with a team', async ({ page, open, callAs }) => {
    await open('/es/admin/teams');
    await runRowAction(page, 'El primer equipo femenino', 'Eliminar equipo');
    const dialog = page.getByRole('dialog');
    // The `s` flag lets the pattern run across line breaks between the two figures. The number of
    // sheets is left open.
    await expect(dialog).toContainText(/Usuarios afectados: 14.*asistencia registrada de \d+ entr/s);

    // A player joins while the question stands.
    const [{ id }] = await callAs('adm1', 'GET', '/clubs/1/teams/13/players');
    await callAs('adm1', 'PATCH', '/clubs/1/teams/11/players', { id });
    await dialog.getByRole('textbox').fill('Eliminar');
    await page.keyboard.press('Enter');
    // Confirming compares the count again. As it has changed, nothing is deleted yet: the dialog
    // shows the new number and empties the field, so the word has to be typed once more.
    await expect(dialog).toContainText('Usuarios afectados: 15');
    await expect(dialog.getByRole('textbox')).toHaveValue('');
  });

  test('edits a report, whose stored scripts never run', async ({ page, open, callAs, stubApi }) => {
    // Holds one script in an event attribute and another in a link, next to harmless text that
    // shows when the report has been drawn.
    const report = '<p>Bien</p><img src="x" onerror="throw 1"><a href="javascript:alert(1)">ver</a>';
    await callAs('adm1', 'POST', '/clubs/1/teams/11/report', { report });
    await open('/es/admin/teams/list/11/report');
    await expect(page.getByText('Bien', { exact: true })).toBeVisible();
    // The report is already visible here, so a count of zero means that both attributes were
    // removed and not that they are still to come.
    await expect(page.locator('app-team-report').locator('[onerror], [href]')).toHaveCount(0);

    // Another coach writes more while the page is open.
    await callAs('adm1', 'POST', '/clubs/1/teams/11/report', { report: '<p>Bien, y con ganas</p>' });
    await page.getByRole('button', { name: 'Editar' }).click();
    const editor = page.locator('.ql-editor');
    // The editor has to start from the colleague's newer text, not from the one the page showed
    // when it was opened.
    await expect(editor).toHaveText('Bien, y con ganas');
    await editor.fill('Mejor');
    // The answer is held back until the test resolves this promise. Otherwise the failure could
    // arrive before the locked editor had been seen.
    const response = Promise.withResolvers<void>();
    const end = await stubApi(/\/report\/$/, { method: 'POST', status: 500, until: response.promise });
    await page.getByRole('button', { name: 'Guardar' }).click();
    await expect(editor).toHaveAttribute('contenteditable', 'false');
    response.resolve();
    await expect(page.getByRole('alert')).toContainText('No se ha podido guardar');
    // A failed save must unlock nothing at the cost of the text: what was typed is still there to
    // be saved again.
    await expect(editor).toHaveText('Mejor');

    await end();
    // The stored report now differs from the one the editor started with: it began with "Bien, y
    // con ganas", the colleague has "Sin ganas" and the editor holds "Mejor". The save therefore
    // has to ask first.
    await callAs('adm1', 'POST', '/clubs/1/teams/11/report', { report: '<p>Sin ganas</p>' });
    await page.getByRole('button', { name: 'Guardar' }).click();
    // Either dialog role is accepted, so the test doesn't depend on which one the question uses.
    const question = page.getByRole('alertdialog').or(page.getByRole('dialog'));
    await expect(question).toContainText('Informe: Sin ganas, tú: Mejor');
    await question.getByRole('button', { name: 'Seguir editando' }).click();
    // Choosing to go on editing must leave the colleague's version stored.
    expect(await callAs('adm1', 'GET', '/clubs/1/teams/11/report')).toBe('<p>Sin ganas</p>');

    // Clears the text with the keyboard, as a person would. The question about the colleague's
    // version comes up again, and this time it is overruled.
    await editor.press('ControlOrMeta+a');
    await editor.press('Delete');
    await page.getByRole('button', { name: 'Guardar' }).click();
    await question.getByRole('button', { name: 'Guardar lo mío' }).click();
    await expect(page.getByText('Este equipo todavía no tiene informe.')).toBeVisible();
    expect(await callAs('adm1', 'GET', '/clubs/1/teams/11/report')).toBe('');
  });
});

test('the tab of a team that a colleague has deleted closes', async ({ page, open, signIn, callAs }) => {
  await signIn('adm1');
  await open('/es/admin/teams/list');
  await runRowAction(page, 'Cadete Masculino', 'Gestionar equipo');
  const tabs = page.locator('app-table-tabs nav .choose');
  await expect(tabs).toHaveCount(2);
  // Waits for the team's page to load before leaving it, so that the tab holds a complete team
  // when the deletion happens.
  await expect(page.getByRole('button', { name: 'Gestionar plantilla' })).toBeVisible();
  await tabs.first().click();
  await expect(rowOf(page, 'Cadete Masculino')).toBeVisible();
  const removal = { type: 'DEL', inverse: true, clubId: '1', clubTeamId: '14', teamData: {} };
  await callAs('adm1', 'POST', '/entity/vinculation', removal);
  // The deletion goes unnoticed until the tab is opened again; that is when the page finds the
  // team missing.
  await tabs.last().click();
  await expect(page.getByRole('alert')).toContainText('Ya no existe');
  // The count drops from two to zero, not to one: with no team open, the tab of the list
  // disappears as well.
  await expect(tabs).toHaveCount(0);
  await expect(rowOf(page, 'Cadete Masculino')).toHaveCount(0);
});

test('a coach sees only their teams and cannot change the list; an editor stays out', async ({
  page,
  open,
  signIn,
}) => {
  await signIn('coa1');
  await open('/es/admin/teams');
  // A single pattern in an array also demands that there be just one row.
  await expect(page.locator('.content-row')).toHaveText([/Sénior Femenino/]);
  await expect(page.getByRole('checkbox')).toHaveCount(0);
  await expect(page.getByRole('button', { name: /Ordenar|Nuevo equipo/ })).toHaveCount(0);
  await rowOf(page, 'Sénior').getByRole('button', { name: 'Acciones' }).click();
  await expect(page.getByRole('menuitem')).toHaveText(['Gestionar equipo', 'Informe', 'Ver equipo']);
  await page.getByRole('menuitem', { name: 'Gestionar equipo' }).click();
  // The exact list shows that the coach gets attendance and injuries but no page for editing the
  // team.
  await expect(pages(page)).toHaveText([
    'Plantilla',
    'Partidos',
    'Clasificación',
    'Calendario',
    'Asistencia',
    'Informe',
    'Lesiones',
  ]);
  // The row must be there first, as a roster still loading would have no buttons either.
  await expect(rowOf(page, 'Nuria Torregrosa')).toBeVisible();
  await expect(rowOf(page, 'Nuria Torregrosa').getByRole('button', { name: /Acciones|Editar|Eliminar/ })).toHaveCount(
    0,
  );
  await expect(page.getByRole('button', { name: 'Gestionar plantilla' })).toBeHidden();

  // Going straight to the address of another team must be refused too, not just left out of the
  // list.
  await open('/es/admin/teams/list/12/roster');
  await expect(page).toHaveURL('/es/auth/unauthorized');

  await signIn('edi1');
  await open('/es/admin/teams');
  await expect(page).not.toHaveURL(/admin\/teams/);
});

test('a section without competition has no games and no standings', async ({ page, open, signIn }) => {
  await signIn('adm2', '2');
  await open('/ca/admin/teams/list/28');
  // For the coach above, the games and standings come second and third, before the calendar. With
  // the calendar in second place, neither can be there.
  await expect(pages(page).nth(1)).toHaveText('Calendari');
});

test('a super administrator links an outside team, and then imports another', async ({
  page,
  open,
  signIn,
  callAs,
}) => {
  // Collects the body of each link request, so that the test can tell whether anything was sent
  // and not just what the page shows.
  const sent: unknown[] = [];
  page.on(
    'request',
    (request) =>
      request.method() === 'POST' && request.url().endsWith('/vinculation') && sent.push(request.postDataJSON()),
  );
  // Limited to the visible list, so that buttons in one that is hidden are not counted.
  const teams = page.locator('app-choice-list:visible').getByRole('button');
  await signIn('sdm');
  await open('/es/admin/teams/import');
  await page.getByRole('button', { name: 'Baloncesto' }).click();
  await expect(teams).toHaveCount(20);
  // Bringing the last of the 20 teams into view loads the next 20, hence 40.
  await teams.last().scrollIntoViewIfNeeded();
  await expect(teams).toHaveCount(40);
  await page.getByRole('button', { name: 'CB Marenosa Cadete Femenino' }).click();
  await page.getByRole('radio', { name: /^Sí/ }).check();
  await page.getByRole('textbox', { name: 'Buscar un equipo...' }).fill('CADETE M');
  await expect(teams).toHaveCount(1);
  await teams.click();
  await page.getByRole('button', { name: 'Cancelar' }).click();
  await expect(page.getByRole('dialog')).toBeHidden();
  // Cancelling must send nothing. This check doesn't retry, so it waits until the dialog has
  // closed.
  expect(sent).toEqual([]);
  await teams.click();
  await page.getByRole('button', { name: 'Aceptar' }).click();
  await expect(page.getByText('Equipo de destino: Cadete Masculino')).toBeVisible();
  // Team 14 keeps its own name on the page and stores that of the outside team in a separate
  // field, in capitals.
  expect((await callAs(null, 'GET', '/clubs/1/teams/14')).team.febName).toBe('CB MARENOSA CADETE FEMENINO');

  await page.getByRole('button', { name: 'Importar otro equipo' }).click();
  await page.getByRole('button', { name: 'Fútbol sala' }).click();
  // The search is typed in lower case and has to narrow the list to one team.
  await page.getByRole('textbox', { name: 'Buscar equipo' }).fill('garrofera júnior');
  await expect(teams).toHaveCount(1);
  await teams.click();
  await page.getByRole('textbox', { name: 'Nombre' }).fill('Sala Júnior');
  // Enter submits the form, but the import still waits for the confirmation that follows.
  await page.keyboard.press('Enter');
  await page.getByRole('button', { name: 'Aceptar' }).click();
  await page.getByRole('link', { name: 'Volver a la lista de equipos' }).click();
  await expect(rowOf(page, 'Sala Júnior')).toBeVisible();
});
