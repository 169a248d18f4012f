/*
 * Checks who may open, see or change what belongs to somebody else: settings, administration
 * pages, tabs, roles, games and unpaid sums. Tables and loops declare the tests that differ only
 * in viewer and address; those written out singly depend on timing or on the order of steps. A
 * test signs in, opens an address and often judges by the `Nombre` field, whose value tells whose
 * data the form holds. Where a right has to change first, `callAs` changes it as another user,
 * either before the sign-in or between opening and saving, and the outcome rests on that order.
 */
import type { Page } from '@playwright/test';
import { field, openList } from './controls.ts';
import { demoPassword, expect, hydration, test } from './fixtures.ts';
import { bulkMenu, choose, rowOf, rowsOf } from './members.ts';
import { goInside, settings } from './people-steps.ts';

/**
 * The path is joined on as it stands, so it may bring its own query or fragment:
 * `add/user#players` becomes `/es/admin/users/add/user#players`.
 */
const office = (path: string) => `/es/admin/users/${path}`;
/**
 * Matches the end of the address, so the link is found whoever's user name stands in it. A test
 * can click it while the page is between two people and then see whose settings have opened.
 * Hidden copies are passed over, and of several visible ones the first is taken.
 */
const menuLink = (page: Page, path: string) => page.locator(`a[href$="/settings/${path}"]:visible`).first();

/** `shows` is the first name in the form that opens. Without it the viewer is refused. */
const viewers = [
  { who: 'oneself', viewer: 'pla2', address: settings('pla2', 'personalData'), shows: 'Leo' },
  { who: 'their tutor', viewer: 'tut1', address: settings('tut1', 'supervised/pla2/personalData'), shows: 'Leo' },
  { who: 'an administrator', viewer: 'adm1', address: settings('pla2', 'personalData'), shows: 'Leo' },
  { who: 'their coach, in the administration', viewer: 'coa1', address: office('edit/pla1'), shows: 'Vega' },
  { who: 'their coordinator, in the administration', viewer: 'coo1', address: office('edit/pla2'), shows: 'Leo' },
  { who: 'another tutor', viewer: 'tut1', address: settings('pla1', 'personalData') },
  { who: 'another tutor, below their own settings', viewer: 'tut1', address: settings('tut1', 'supervised/pla1') },
  { who: 'a fan, below their own settings', viewer: 'fan1', address: settings('fan1', 'supervised/pla2') },
  { who: 'a fan who names another slot', viewer: 'fan1', address: settings('pla1', 'personalData?pos=1') },
  { who: 'a child, on their tutor', viewer: 'pla2', address: settings('pla2', 'supervised/tut1/payment') },
  { who: 'their coach', viewer: 'coa1', address: settings('pla1') },
  { who: 'another coach', viewer: 'coa1', address: '/es/user/pla2/info' },
  { who: 'another coach, in the administration', viewer: 'coa1', address: office('edit/pla2/medical') },
  { who: 'another coach, as if for a client', viewer: 'coa1', address: office('clients/1007/contact') },
  { who: 'an editor, who opens the list of people', viewer: 'edi1', address: office('database') },
  { who: "another club's administrator", viewer: 'adm2', address: settings('pla1') },
  { who: 'oneself, on the pages that hand out roles', viewer: 'pla1', address: settings('pla1', 'add/user#players') },
  { who: 'a visitor', address: settings('pla1') },
];

// A row ends in one of three ways. With `shows`, the form must hold that first name; with a viewer
// alone, the address must turn into the unauthorized page; with neither, the login form must
// appear, known by its password field. A new row needs `shows` exactly when access is granted.
for (const { who, viewer, address, shows } of viewers) {
  test(`a person's pages ${shows ? 'open for' : 'refuse'} ${who}`, async ({ page, signIn }) => {
    if (viewer) await signIn(viewer, '1');
    await page.goto(address);
    if (shows) await expect(field(page, 'Nombre')).toHaveValue(shows);
    else if (viewer) await expect(page).toHaveURL(/auth\/unauthorized/);
    else await expect(field(page, 'Contraseña')).toBeVisible();
  });
}

test("a fan is refused another person's settings right after her own", async ({ page, signIn }) => {
  await signIn('fan1');
  await page.goto(settings('fan1', 'personalData'));
  await expect(field(page, 'Nombre')).toHaveValue('Miriam');
  // page.goto would load the document anew and lose what the page remembers of the fan, so the
  // second address is reached by `goInside`. Unlike in the table above, the refusal leaves her on
  // her own address.
  await goInside(page, settings('pla1', 'personalData'));
  await expect(page).toHaveURL(settings('fan1', 'personalData'));
  await expect(field(page, 'Nombre')).toHaveValue('Miriam');
});

/**
 * In each row `pos` stands in just one of the two addresses, so the move changes the slot as well
 * as the page. `shows` belongs to the person in `to`.
 */
const slotChanges = [
  { viewer: 'adm1', from: settings('pla1', 'password?pos=1'), to: settings('pla1', 'personalData'), shows: 'Vega' },
  { viewer: 'adm1', from: settings('pla1', 'password'), to: settings('pla1', 'personalData?pos=2'), shows: 'Vega' },
  { viewer: 'adm1', from: office('edit/pla1/club?pos=1'), to: office('edit/pla1/personalData'), shows: 'Vega' },
  {
    viewer: 'tut1',
    from: settings('tut1', 'supervised/pla2/club'),
    to: settings('tut1', 'supervised/pla2/personalData?pos=0'),
    shows: 'Leo',
  },
];

for (const { viewer, from, to, shows } of slotChanges) {
  test(`${to} shows the person in its URL after ${from}`, async ({ page, signIn }) => {
    await signIn(viewer);
    await page.goto(from);
    // The save bar shows that the first form is there. Moving on earlier would not test a change
    // from one slot to another.
    await expect(page.locator('app-save-bar')).toBeVisible();
    await goInside(page, to);
    await expect(field(page, 'Nombre')).toHaveValue(shows);
  });
}

test('a profile that was given up while it loaded leaves nobody behind in the settings', async ({
  page,
  signIn,
  stubApi,
}) => {
  await signIn('fan1');
  await page.goto(settings('fan1', 'password'));
  await expect(page.locator('app-save-bar')).toBeVisible();
  const isGivenUp = Promise.withResolvers<void>();
  // The answer for the tabs is held back until the test resolves the promise. The profile stays
  // half loaded for as long as the next steps need, without a guessed delay.
  await stubApi(/navtabs/, { until: isGivenUp.promise });
  // The wait starts together with the move, or a quick answer could pass before anybody listens
  // for it. Once it has come, pla1 has been read while the tabs are still outstanding.
  await Promise.all([page.waitForResponse(/users\?username=pla1/), goInside(page, '/es/user/pla1/teams')]);
  await menuLink(page, 'personalData').click();
  // Released only after the click on the settings link, so that the late answer meets a page that
  // has been left. If it still counted, the form could show Vega instead of Miriam.
  isGivenUp.resolve();
  await expect(field(page, 'Nombre')).toHaveValue('Miriam');
});

for (const path of ['payment', 'medical']) {
  test(`leaving one's ${path} page for a profile asks for none of that person's data`, async ({
    page,
    signIn,
    stubApi,
  }) => {
    await signIn('mem1');
    await page.goto(settings('mem1', path));
    await expect(page.locator('app-zaldek-table')).toBeVisible();
    const asked: string[] = [];
    // `&&` stores the address only when it matches. The member's own requests may be stored too;
    // the check below sorts them out by 1006, the id of pla1.
    page.on('request', (request) => /accounting|injur/i.test(request.url()) && asked.push(request.url()));
    // A second without tabs leaves time for the page that is being left to ask for the other
    // person's data, if it followed the change of person.
    await stubApi(/navtabs/, { wait: 1000 });
    await goInside(page, '/es/user/pla1/teams');
    // The heading proves that the profile has arrived. An empty list that was checked earlier
    // would prove little.
    await expect(page.getByRole('heading', { level: 1 })).toHaveText('Vega Sahuquillo');
    expect(asked.filter((url) => url.includes('1006'))).toEqual([]);
  });
}

test('going back after signing out shows no settings', async ({ page, signIn }) => {
  await signIn('pla1');
  await page.goto(settings('pla1', 'personalData'));
  await expect(field(page, 'Nombre')).toHaveValue('Vega');
  await page.getByRole('button', { name: /Vega/ }).click();
  await page.getByRole('button', { name: 'Cerrar sesión' }).click();
  await expect(page).toHaveURL('/es');
  await hydration(page);
  await goInside(page, settings('pla1', 'personalData'));
  await expect(page).toHaveURL('/es/auth/login');
  await expect(field(page, 'Nombre')).toBeHidden();

  await field(page, 'Nombre de usuario').fill('pla1');
  await field(page, 'Contraseña').fill(demoPassword);
  await page.keyboard.press('Enter');
  await expect(field(page, 'Nombre')).toHaveValue('Vega');
  // One step back from the settings has to be the home page, so the login page must not stay in
  // the history between them.
  await page.goBack();
  await expect(page).toHaveURL('/es');
});

test("an accountant's and a coach's tabs ask only for what they may read", async ({ page, signIn }) => {
  const refused: string[] = [];
  // Both viewers share one list. It holds addresses rather than a count, so a failure names what
  // was refused.
  page.on('response', (response) => response.status() === 403 && refused.push(response.url()));
  for (const viewer of ['acc1', 'coa1']) {
    await signIn(viewer);
    await page.goto(office('edit/pla1'));
    await expect(field(page, 'Nombre')).toHaveValue('Vega');
    // `all()` does not wait, which is why the name is awaited first: without tabs the loop would
    // pass over nothing. The first tab leads out of the person's pages and is skipped.
    for (const tab of (await page.locator('app-user-edit-admin > app-navbar-tabs a').all()).slice(1)) {
      const address = await tab.getAttribute('href');
      await tab.click();
      await expect(page).toHaveURL(address!);
      // Angular places the routed page beside its outlet, as the next sibling. Waiting for its
      // content, and then for the spinners to go, gives one tab's requests time to be answered
      // before the next click.
      await expect(page.locator('app-user-edit-admin > router-outlet + * > *').first()).toBeAttached();
      await expect(page.locator('app-user-edit-admin app-spinner')).toHaveCount(0);
    }
  }
  expect(refused).toEqual([]);
});

test('an accountant who also coaches sees what either role allows', async ({ page, signIn, callAs }) => {
  // Given before the sign-in, so that the session starts with both roles.
  await callAs('adm1', 'POST', '/clubs/1/users/1005/roles/ACC');
  await signIn('coa1');
  await page.goto(office('database/players'));
  await rowOf(page, 'pla1@').click();
  for (const name of ['Datos Médicos', 'Inscripciones', 'Roles y equipos'])
    await expect(page.getByRole('link', { name, exact: true }).last()).toBeVisible();
  await page.getByRole('button', { name: 'No pagado' }).click();
  await expect(page.getByRole('heading', { name: 'Movimientos' })).toBeVisible();

  // The office edits the data of those whom she does not coach, too.
  await page.goto(office('database/full'));
  await rowOf(page, 'mem1@').click();
  await expect(field(page, 'Nombre')).toHaveValue('Emilio');
});

test('only whoever changes a roster gives its roles, and opens its coaches', async ({ page, signIn }) => {
  await signIn('coa1');
  await page.goto(office('database/players'));
  await rowsOf(page).first().getByRole('checkbox').check();
  await page.getByRole('button', { name: '· Acciones' }).click();
  // Seeing one entry first proves that the menu is open. In a closed menu the absence of the other
  // would mean nothing.
  await expect(page.getByRole('menuitem', { name: 'Añadir etiqueta' })).toBeVisible();
  await expect(page.getByRole('menuitem', { name: 'Asignar rol' })).toHaveCount(0);

  await signIn('coo1');
  await page.goto(office('database/coaches'));
  await rowOf(page, 'coa1@').getByRole('checkbox').check();
  await bulkMenu(page, 'Asignar rol');
  await openList(page.getByRole('combobox', { name: 'Rol', exact: true }));
  // A list of texts must match in number and order, so a further role on offer fails here.
  await expect(page.getByRole('option')).toHaveText(['Entrenador', 'Jugador']);
  await page.getByRole('option', { name: 'Entrenador' }).click();
  await expect(page.getByRole('listbox')).toBeHidden();
  await choose(page, 'Equipo', 'Sénior Femenino');

  await page.goto(office('database/coaches'));
  await rowOf(page, 'coa1@').click();
  await expect(page.getByRole('heading', { name: /^Nuria Torregrosa/, level: 2 })).toBeVisible();
});

test('a coordinator gives roles in their own teams alone, whatever their section and other office', async ({
  page,
  signIn,
  callAs,
}) => {
  // 1009 is mem1, who becomes coordinator of teams 16 and 17 and then accountant. Both lists below
  // must offer just two teams, so the second office must not widen the choice.
  await callAs('adm1', 'PATCH', '/clubs/1/teams/16,17/coordinators', { id: ['1009'] });
  await callAs('adm1', 'POST', '/clubs/1/users/1009/roles/ACC');
  await signIn('mem1');
  await page.goto(office('database/players'));
  await rowsOf(page).first().getByRole('checkbox').check();
  await bulkMenu(page, 'Asignar rol');
  await choose(page, 'Rol', 'Jugador');
  await openList(page.getByRole('combobox', { name: 'Equipo', exact: true }));
  await expect(page.getByRole('option')).toHaveText(['Fútbol Sala Sénior', 'Fútbol Sala Cadete']);

  await page.goto(office('add/user#players'));
  await openList(page.getByRole('combobox', { name: 'Equipo', exact: true }));
  await expect(page.getByRole('option')).toHaveText(['Fútbol Sala Sénior', 'Fútbol Sala Cadete']);
});

for (const { viewer, width, address } of [
  { viewer: 'adm1', width: 1280, address: `${office('database/full')}?user=pla1` },
  { viewer: 'pla1', width: 390, address: settings('pla1', 'general') },
])
  test(`an unpaid sum leads ${viewer} to the movements that make it up`, async ({ page, signIn }) => {
    await page.setViewportSize({ width, height: 800 });
    await signIn(viewer);
    await page.goto(address);
    await page.getByRole('button', { name: 'No pagado: 50,00' }).click();
    await expect(page.getByRole('heading', { name: 'Movimientos', level: 2 })).toBeInViewport();
    // A failed charge of 45 € and a fine of 5 €.
    for (const concept of ['Tecnificación', 'Multa por retraso']) await expect(rowOf(page, concept)).toBeInViewport();
    // Judged once the unpaid rows are in view, so an absent row has been left out and is not
    // merely still loading.
    await expect(rowOf(page, 'Fisioterapia')).toHaveCount(0);
    // A returned one that has been paid since.
    await expect(rowOf(page, 'Licencia federativa')).toHaveCount(0);
  });

test('whoever loses a role while editing a person reads so, and not that the person is gone', async ({
  page,
  signIn,
  callAs,
}) => {
  await signIn('acc1');
  await page.goto(office('edit/pla1/personalData'));
  await field(page, 'Nombre').fill('Vega María');
  const { id } = await page.evaluate(() => JSON.parse(localStorage.getItem('currentUser')!).me);
  // The role goes after the page has opened and before it is saved, so it is the save that meets
  // the loss.
  await callAs('adm1', 'DELETE', `/clubs/1/users/${id}/roles/ACC`);
  await page.getByRole('button', { name: 'Guardar' }).click();
  const alert = page.locator('app-page-alert');
  await expect(alert).toContainText('No tiene permisos para continuar');
  await expect(alert).not.toContainText('Ya no existe');
  // The refusal must not cost the user what she has typed.
  await expect(field(page, 'Nombre')).toHaveValue('Vega María');
});

test('games are changed by those who play or organise them, and only seen by accountants', async ({ page, signIn }) => {
  // The start moves with the calendar and the end lies far ahead: a run in 2030 asks for games
  // from 2029-08-01 on. The first row used below therefore does not hang on the day of the run.
  const season = `from=${new Date().getFullYear() - 1}-08-01T12:00:00.000Z&to=2099-12-31T12:00:00.000Z`;
  for (const [viewer, entries] of [
    ['acc1', ['Ver partido']],
    ['adm1', ['Ver partido', 'Editar partido', 'Eliminar partido']],
  ] as const) {
    await signIn(viewer);
    await page.goto(`/es/admin/teams/list/15/games?${season}`);
    await rowsOf(page).first().getByRole('button', { name: 'Acciones' }).click();
    await expect(page.getByRole('menuitem')).toHaveText([...entries]);
  }
});
