/*
 * Runs the shared layout check on the application's lists and adds one check of row heights. Each
 * call of checkList declares a test of its own, which signs in, opens the address, runs the
 * optional open step and then measures the table at desktop and phone width. Lists that appear
 * only in a dialog or after some steps say how to reach them in open and where to look in within.
 * The data must give each list at least one row, or its test fails while it waits for one.
 */
import type { Page } from '@playwright/test';
import { field, pick, press } from './accounting-steps.ts';
import { expect, test, withoutMotion } from './fixtures.ts';
import { checkList } from './list-layout.ts';
import { rowOf } from './list-steps.ts';
import { goToPurchase, openRegistration, startValidation } from './requests-steps.ts';

// Holds for the whole file: positions and sizes are measured, and a running animation would change
// them.
test.use(withoutMotion);

// One line for each list: the check is the same for all of them.
checkList('/es/admin/publications/list', { user: 'adm1' });
// The same list again in another language and club, whose texts may need more room.
checkList('/ca/admin/publications/list', { user: 'adm2', club: '2' });
checkList('/es/admin/publications/categories', { user: 'adm1' });
checkList('/es/admin/publications/commentList', { user: 'adm1' });
checkList('/es/admin/publications/permissions/user', { user: 'adm1' });
// With grid the table may scroll sideways on the phone as well as on the desktop, as long as a
// shadow shows that more columns follow.
checkList('/es/admin/publications/permissions', { user: 'adm1', grid: true });
checkList('/es/admin/messages', { user: 'adm2', club: '2' });
checkList('/es/admin/sadmin', { user: 'sdm' });
checkList('/es/admin/registrations/list', { user: 'adm1' });
checkList('/es/admin/registrations/config', { user: 'adm1' });
checkList('/es/admin/stadium', { user: 'adm1' });
checkList('/es/admin/config/sections', { user: 'adm1' });
checkList('/es/admin/config/urlRedirection', { user: 'adm1' });
// With wide it may scroll at 1280 pixels, provided that no column is cut at the edge. At 390
// pixels it still has to fit without scrolling.
checkList('/es/admin/users/database/full', { user: 'adm1', wide: true });
checkList('/ca/admin/users/database/advanced-list', { user: 'adm2', club: '2', wide: true });
checkList('/es/admin/users/database/categories', { user: 'adm1' });
checkList('/es/admin/users/database/category/1', { user: 'adm1' });
checkList('/es/admin/users/database/requests', { user: 'adm1' });
checkList('/es/admin/content/pages/list', { user: 'edi1' });
checkList('/es/admin/banners/top', { user: 'edi1' });
checkList('/es/admin/sponsor/list', { user: 'adm1' });
checkList('/es/admin/competitions/dashboard', { user: 'adm1' });
checkList('/es/admin/competitions/all', { user: 'adm1' });
checkList('/es/admin/competitions/43', { user: 'adm1' });
checkList('/es/admin/competitions/43/205', { user: 'adm1' });
checkList('/es/admin/competitions/games', { user: 'adm1' });
checkList('/es/admin/teams', { user: 'adm1' });
checkList('/es/admin/teams/list/16', { user: 'adm1', wide: true });
checkList('/es/admin/teams/list/16/roster/add/user#players', { user: 'adm1' });
checkList('/es/admin/accounting/transactions/all', { user: 'adm1', wide: true });
checkList('/es/admin/accounting/general', { user: 'adm1' });
// Names the component because the check otherwise takes the first visible table on the page.
checkList('/es/admin/home', { user: 'adm1', within: 'app-last-movements' });
checkList('/es/admin/accounting/config', { user: 'adm1' });
checkList('/es/admin/accounting/sepa/list', { user: 'adm1' });
checkList('/es/admin/accounting/sepa/element/1', { user: 'adm1', wide: true });
checkList('/es/admin/accounting/clients/list/users', { user: 'adm1' });
checkList('/es/admin/edit/notifications', { user: 'adm1' });
checkList('/es/admin/store', { user: 'adm1' });
checkList('/es/admin/registrations/requests', { user: 'adm1' });
checkList('/es/admin/registrations/config/mails', { user: 'adm1' });
checkList('/es/user/tut1/settings/supervised', { user: 'tut1' });
checkList('/es/admin/injuries/list', { user: 'adm1' });
checkList('/es/admin/teams/list/11/injuries', { user: 'coa1' });
checkList('/es/admin/teams/list/11/games', { user: 'coa1' });
checkList('/es/admin/accounting/clients/list/clients', { user: 'adm1' });
checkList('/es/admin/accounting/billing/2001/general', { user: 'adm1' });
checkList('/es/admin/stadium/sadmin', { user: 'sdm' });
checkList('/es/admin/users/database/players', { user: 'coa1', wide: true });
checkList('/es/team/11/roster', { user: 'fan1' });
checkList('/es/user/tut1/settings/general', { user: 'tut1' });
checkList('/es/user/mem1/settings/registrations', { user: 'mem1' });
checkList('/es/user/pla1/settings/transactions', { user: 'pla1', wide: true });

// Lists that a dialog or a later step shows.
const within = '[role=dialog]';
/**
 * The same selector serves the check and the steps, so both look at the same dialog.
 */
const dialogOf = (page: Page) => page.locator(within);

checkList('/es/admin/registrations/list', {
  user: 'adm1',
  within: 'app-registrations-id',
  // Runs after the page has loaded and before the table is looked for, so the list inside the
  // opened registration is the one measured.
  open: (page) => openRegistration(page, 'Censo de jugadores'),
});
checkList('/es/admin/registrations/requests', {
  user: 'adm1',
  within: 'app-candidate-table',
  open: (page) => startValidation(page, 'Iria Bouzas'),
});
checkList('/es/admin/registrations/requests', {
  user: 'adm1',
  within: 'app-purchase-table',
  wide: true,
  async open(page) {
    await startValidation(page, 'Antela Rial');
    // The purchase is a later step of the validation, reached here after the user has been
    // created.
    await press(page, 'Crear usuario');
    await goToPurchase(page);
  },
});
checkList('/es/admin/registrations/add', {
  user: 'adm1',
  within: 'app-registrations-select-teams-dialog',
  async open(page) {
    await page.getByRole('switch', { name: 'Inscripción privada' }).click();
    await press(page, 'Elegir equipos');
  },
});
checkList('/es/admin/registrations/add', {
  user: 'adm1',
  within: 'app-registrations-select-registration-dialog',
  // The new form has no group yet. One named "Extras" is saved first, and its name then finds the
  // right button for adding registrations.
  async open(page) {
    await press(page, 'Añadir grupo');
    await dialogOf(page).getByRole('textbox', { name: 'Título' }).fill('Extras');
    await press(dialogOf(page), 'Guardar cambios');
    await press(page.getByRole('group', { name: 'Extras' }), 'Añadir inscripciones');
  },
});
checkList('/es/admin/users/database/category/1', { user: 'adm1', within, open: (page) => press(page, 'Añadir') });
// The request in the query opens a dialog by itself, so the button is pressed inside that dialog
// and not on the page behind it.
checkList(`/es/admin/users/database/requests?request={"requestId":3}`, {
  user: 'adm1',
  within,
  open: (page) => press(dialogOf(page), 'Mostrar todos'),
});
checkList('/es/admin/users/database/requests', {
  user: 'adm1',
  within,
  // The row is found by its text, and the click goes to the name itself rather than to the middle
  // of the row, where another control might lie.
  open: (page) => rowOf(page, 'Darío').getByText('Darío').click(),
});
checkList('/es/admin/edit/notifications/users', {
  user: 'adm1',
  within,
  async open(page) {
    // The three choices together decide who receives the notification, and the button further down
    // shows their number.
    await page.getByRole('checkbox', { name: 'Baloncesto' }).first().check();
    await page.getByRole('checkbox', { name: 'Sénior Femenino' }).first().check();
    await page.getByRole('checkbox', { name: 'Jugador' }).first().check();
    await page
      .getByRole('button', { name: /destinatarios: [1-9]/ })
      .last()
      .click();
  },
});
checkList('/es/admin/accounting/sepa/list', {
  user: 'adm1',
  within,
  async open(page) {
    // The debits that cannot be collected fall due in the spring of this season, which begins in September.
    const today = new Date();
    // getMonth counts from 0, so values below 8 are January to August. In March 2030 the season's
    // spring is that of 2030; in October 2030 it is that of 2031.
    const year = today.getFullYear() + (today.getMonth() < 8 ? 0 : 1);
    await press(page, 'Añadir remesa');
    await field(dialogOf(page), 'Nombre').fill('Torneo');
    // Day, month, year: the range runs from the first of March to the first of April.
    await field(dialogOf(page), 'Fecha de inicio').fill(`01/03/${year}`);
    await field(dialogOf(page), 'Fecha de fin').fill(`01/04/${year}`);
    await pick(dialogOf(page), 'Caja', 'Principal');
    // So far ahead that the date does not slip into the past as the years go by.
    await field(dialogOf(page), 'Fecha de cobro').fill('05/04/2099');
    await press(dialogOf(page), 'Guardar');
  },
});

test('at 1440 pixels each member takes one line, also in a long state', async ({ page, signIn }) => {
  await signIn('adm1');
  // Set before the page opens, so the list is laid out at this width from the start.
  await page.setViewportSize({ width: 1440, height: 900 });
  await page.goto('/es/admin/users/database/full');
  const rows = page.locator('.content-row');
  // evaluateAll reads the rows once and does not retry, so the list must have arrived by then.
  // This row also makes sure that the long state is among those measured.
  await expect(rows.filter({ hasText: 'Pendiente de protección de datos' }).first()).toBeVisible();
  const heights = await rows.evaluateAll((all) => all.map((row) => row.clientHeight));
  // Guards against a measurement of just a few rows, which would say little about the list.
  expect(heights.length).toBeGreaterThan(10);
  // The set keeps each height once: rows of 48 pixels leave {48}, while a single row that wraps to
  // 72 would give {48, 72} and fail.
  expect(new Set(heights)).toEqual(new Set([48]));
});
