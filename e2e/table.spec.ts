/*
 * Checks the tables of the administration: fetching by scroll, selection, filters, sorting, the
 * return from another page, and printing. Many tests read texts or places first, act, and compare
 * them with what they find afterwards. Reads such as allTextContents and boundingBox do not wait
 * for a list to finish changing, so a retrying expectation or settled comes first where that
 * matters.
 */
import type { Page } from '@playwright/test';
import { call, expect, test } from './fixtures.ts';
import { goToAdmin } from './frame-steps.ts';
import { openRegistration } from './requests-steps.ts';
import { settled } from './selection-steps.ts';

const list = '/es/admin/publications/list';
const rowsOf = (page: Page) =>
  page.getByRole('row').filter({ has: page.getByRole('checkbox', { name: /^Seleccionar (?!todo)/ }) });

test('a page that fails is told, and fetched by the next scroll', async ({ page, signIn, stubApi }) => {
  await signIn('adm2', '2');
  await page.goto(list);
  const rows = rowsOf(page);
  await expect(rows).toHaveCount(20);
  const endFailure = await stubApi(/\/tableModel\//, { status: 500 });
  await rows.last().scrollIntoViewIfNeeded();
  await expect(page.getByRole('alert')).toBeInViewport();
  await expect(page.getByRole('progressbar')).toBeHidden();
  await endFailure();
  // Going up first makes the second call a real scroll: with the last row already in view there
  // would be nothing to move.
  await rows.first().scrollIntoViewIfNeeded();
  await rows.last().scrollIntoViewIfNeeded();
  // Index 39 is the fortieth row, so the second 20 have arrived. Comparing with a Set then finds
  // rows fetched twice.
  await expect(rows.nth(39)).toBeAttached();
  const texts = await rows.allTextContents();
  expect(texts).toEqual([...new Set(texts)]);
  await expect(page.getByRole('alert')).toBeHidden();
});

test('rows that go shift neither the list nor what was chosen in it', async ({ page, signIn, stubApi }) => {
  await signIn('adm2', '2');
  const [{ id: languageId }] = await call<{ id: string }[]>(page, 'GET', '/clubs/2/config/language/all');
  const write = (title: string) =>
    call<{ id: string }>(page, 'POST', '/new/clubs/2/publications', { title, languageId });
  const { id } = await write('Primera');
  // Segona is written last and so stands first in the list, with Primera below it. Deleting the
  // first row therefore brings Primera to the top.
  await write('Segona');

  await page.goto(list);
  const rows = rowsOf(page);
  const titles = rows.locator('.title');
  await expect(titles).toHaveCount(20);
  const before = await titles.allTextContents();
  await rows.first().getByRole('button', { name: 'Acciones' }).click();
  await page.getByRole('menuitem', { name: 'Borrar publicación' }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Borrar publicación' }).click();
  await expect(titles.first()).toHaveText('Primera');
  await expect(titles).toHaveCount(20);
  const after = await titles.allTextContents();
  // Of 20 titles, the 19 left by the deletion move up by one, and a new title fills the last
  // place. A list that fetched by position alone could skip that row or repeat one.
  expect(after.slice(0, 19)).toEqual(before.slice(1));
  expect(before).not.toContain(after[19]);

  await page.getByRole('checkbox', { name: 'Seleccionar todo' }).check();
  await expect(rows.nth(4).getByRole('checkbox')).toBeChecked();
  // The fifth row is the exception to the full selection. When Primera goes from the top, it
  // becomes the fourth, so an exception kept by position would now fall on its neighbour.
  await rows.nth(4).getByRole('checkbox').uncheck();
  // Another user deletes a row above the deselected one.
  await call(page, 'DELETE', `/clubs/2/publications/${id}`);
  await stubApi(/\/publications\/[\d,]+$/, { json: [] });
  // Both waits begin before the clicks. The response lists the rows of the table and the PATCH
  // request names those chosen, so comparing them shows which one was left out.
  const exported = page.waitForResponse(/\/tableModel\//);
  const changed = page.waitForRequest((request) => request.method() === 'PATCH');
  await page.getByRole('button', { name: '· Acciones' }).click();
  await page.getByRole('menuitem', { name: 'Ocultar', exact: true }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Aceptar' }).click();
  // The ids end the address, separated by commas: 7,8,9 gives a set of three.
  const chosen = new Set((await changed).url().split('/').at(-1)!.split(','));
  const all: { id: string; info: string }[] = (await (await exported).json()).rows;
  expect(all.length).toBeGreaterThan(100);
  expect(chosen.size).toBe(all.length - 1);
  expect(all.find((row) => !chosen.has(row.id))!.info).toContain(after[4]);
});

test('on a phone the page scrolls a long list, and the filter button filters and sorts it', async ({
  page,
  signIn,
}) => {
  await page.setViewportSize({ width: 390, height: 844 });
  await signIn('adm2', '2');
  await page.goto(list);
  const titles = rowsOf(page).locator('.title');
  await expect(titles).toHaveCount(20);
  const newest = (await titles.first().textContent())!;

  // More than 100 rows: from there on only those in view are drawn.
  const total = Number(await page.locator('#zaldek-table-total b').textContent());
  expect(total).toBeGreaterThan(100);
  // One turn of the wheel reaches only the rows fetched so far, so it is repeated until the last
  // row is in view. Row indexes run one ahead of the rows: with 150 rows the last has index 151.
  await expect(async () => {
    await page.mouse.wheel(0, 5000);
    await expect(page.locator(`[aria-rowindex="${total + 1}"]`)).toBeInViewport({ timeout: 300 });
  }).toPass({ intervals: [100] });
  expect(await titles.count()).toBeLessThan(40);

  await page.getByRole('button', { name: 'Filtros' }).click();
  await page.getByRole('combobox', { name: 'Ordenado por' }).selectOption('Fecha ↑');
  await expect(titles).toHaveCount(20);
  await expect(titles.first()).not.toHaveText(newest);
  await page.getByRole('textbox', { name: 'Publicación' }).fill(newest);
  await expect(titles.first()).toHaveText(newest);
  await page.getByRole('button', { name: 'Filtros' }).click();
  await expect(page.locator('.filter-value')).toHaveText(newest);
});

test('a message goes only to those whom a filter typed just before it leaves', async ({ page, signIn }) => {
  await signIn('adm1');
  await page.goto('/es/admin/users/database/full');
  await expect(rowsOf(page).nth(5)).toBeVisible();
  // The request is awaited before the filter is typed, and nothing waits for the table between
  // typing and opening the menu. The action must thus apply the new filter itself, not the rows
  // still on screen.
  const counting = page.waitForRequest((request) => request.url().endsWith('/messages/advanced'));
  await page.getByRole('textbox', { name: 'Nombre' }).fill('Vega');
  await page.getByRole('button', { name: 'Opciones' }).click();
  await page.getByRole('menuitem', { name: 'Enviar notificación' }).click();
  const { userIds } = (await counting).postDataJSON();
  await expect(page.locator('#zaldek-table-total b')).toHaveText(String(userIds.length));
  expect(userIds.length).toBeLessThan(20);
});

test('two rows are ticked at the places where they were seen', async ({ page, signIn }) => {
  await signIn('adm1');
  for (const width of [390, 1000, 1280]) {
    await page.setViewportSize({ width, height: 800 });
    await page.goto('/es/admin/users/database/players');
    const boxes = page.locator('tbody .select-cell input');
    await expect(boxes.nth(3)).toBeVisible();
    // Both places are measured before the first click. If ticking one row moved the table, the
    // second click would miss its box.
    const places = [(await boxes.nth(0).boundingBox())!, (await boxes.nth(1).boundingBox())!];
    for (const { x, y } of places) await page.mouse.click(x + 5, y + 5);
    await expect(boxes.nth(0)).toBeChecked();
    await expect(boxes.nth(1)).toBeChecked();
    const actions = page.getByRole('button', { name: '2 seleccionados · Acciones' });
    await expect(actions).toBeVisible();
    expect(await headingsCutIn(page), `at ${width}`).toEqual([]);
    await actions.click();
    await expect(page.getByRole('menuitem').first()).toBeVisible();
  }
});

/** Returns the headings of which something covers one end and not the other. */
const headingsCutIn = (page: Page) =>
  page.locator('thead > tr:first-child > th:not(.select-cell, :has(.visually-hidden))').evaluateAll((headings) =>
    headings.flatMap((heading) => {
      // A range measures the words themselves, not the wider cell around them.
      const text = document.createRange();
      text.selectNodeContents(heading.querySelector('.sort') ?? heading);
      const { left, right, top, height } = text.getBoundingClientRect();
      // elementFromPoint gives what is on top, so a point under a fixed column or another layer
      // does not count as seen.
      const isSeen = (x: number) => heading.contains(document.elementFromPoint(x, top + height / 2));
      // Both ends seen, or both covered, is fine. With text from 280 to 360 and a cover reaching
      // to 300, the left probe at 281 is hidden and the right one at 359 is seen, so the heading
      // is reported.
      return isSeen(left + 1) === isSeen(right - 1) ? [] : [heading.textContent.trim()];
    }),
  );

test('nobody is chosen from the former rows while another filter is being typed', async ({ page, signIn }) => {
  await signIn('adm1');
  await page.goto('/es/admin/users/database/full');
  await expect(rowsOf(page).nth(5)).toBeVisible();
  const former = (await rowsOf(page).nth(1).boundingBox())!;
  await page.getByRole('textbox', { name: 'Nombre' }).pressSequentially('Ve');
  // Nobody presses a row sooner than the letters are drawn.
  await page.evaluate(() => new Promise((drawn) => requestAnimationFrame(() => requestAnimationFrame(drawn))));
  // The first click lands on the row's content, the second near its left edge, where the checkbox
  // is. Neither may act on a former row: the address stays and no box ends up checked.
  await page.mouse.click(former.x + 200, former.y + 20);
  await page.mouse.click(former.x + 25, former.y + 20);
  // A one-digit total tells that the filter has been applied; only then do the absences below mean
  // something.
  await expect(page.locator('#zaldek-table-total b')).toHaveText(/^\d$/);
  await expect(rowsOf(page).first()).toContainText('Ve');
  await expect(page).toHaveURL(/database\/full$/);
  await expect(page.locator('tbody :checked')).toHaveCount(0);
});

test('a filter chosen at the far side of a wide list leaves it there', async ({ page, signIn }) => {
  await signIn('adm1');
  await page.setViewportSize({ width: 1000, height: 800 });
  await page.goto('/es/admin/users/database/full');
  await expect(rowsOf(page).nth(5)).toBeVisible();
  const scroller = page.locator('.scroll-table');
  const place = () => scroller.evaluate(({ scrollLeft }) => scrollLeft);
  await scroller.evaluate((element) => element.scrollTo({ left: element.scrollWidth }));
  const before = await place();
  // Without a real distance from the left, the comparison at the end would prove nothing.
  expect(before).toBeGreaterThan(300);

  await page.locator('#filters-row').getByRole('textbox', { name: 'Usuario' }).fill('pla2');
  await expect(rowsOf(page)).toHaveCount(1);
  expect(await place()).toBe(before);
});

test('a reload and a step back show a wide list at the row and the columns where it was left', async ({
  page,
  signIn,
  open,
}) => {
  await signIn('adm1');
  await page.setViewportSize({ width: 1000, height: 800 });
  await open('/es/admin/users/database/full');
  await expect(rowsOf(page).nth(5)).toBeVisible();
  // For a moment, a step back shows the tables of both pages.
  const scroller = page.locator('#zaldek-table-container');
  const place = () => scroller.evaluate(({ scrollLeft, scrollTop }) => [scrollLeft, scrollTop]);
  await scroller.evaluate(async (element) => {
    // The page learns of it in the next frame, which a reload may forestall.
    const isTold = new Promise((resolve) => element.addEventListener('scroll', resolve, { once: true }));
    element.scrollTo(200, 150);
    await isTold;
  });
  await page.reload();
  // Polled, since the container can scroll that far only once its rows are back.
  await expect.poll(place).toEqual([200, 150]);
  await goToAdmin(page, 'Inicio');
  await page.goBack();
  await expect.poll(place).toEqual([200, 150]);
});

test('a list comes back as it was left, in whichever way people return from a row', async ({ page, signIn }) => {
  const lists = [
    {
      user: 'acc1',
      address: '/es/admin/users/database/full',
      search: ['Nombre', 'mar'],
      order: 'Apellidos',
      open: async () => {
        await rowsOf(page).last().getByRole('button', { name: 'Acciones' }).click();
        await page.getByRole('menuitem', { name: 'Ver perfil' }).click();
      },
      returns: [() => page.getByRole('link', { name: 'Volver' }).click(), () => page.goBack()],
    },
    {
      user: 'edi1',
      address: '/es/admin/content/pages/list',
      search: ['Título', 'memoria 201'],
      order: 'Título',
      open: () => rowsOf(page).last().getByRole('cell').nth(2).click(),
      returns: [() => page.getByRole('button', { name: 'Guardar cambios' }).click(), () => page.goBack()],
    },
  ];
  for (const { user, address, search, order, open, returns } of lists) {
    await signIn(user);
    await page.goto(address);
    const typed = page.getByRole('textbox', { name: search[0], exact: true });
    await settled(page);
    const all = await rowsOf(page).allTextContents();
    await typed.fill(search[1]);
    // Three states are told apart: the full list, the rows found and the same rows in the chosen
    // order. Waiting until the texts differ from the former state comes before settled, which
    // might otherwise settle on the old rows.
    await expect(rowsOf(page)).not.toHaveText(all);
    await settled(page);
    const found = await rowsOf(page).allTextContents();
    await page.getByRole('columnheader').getByRole('button', { name: order, exact: true }).click();
    await expect(rowsOf(page)).not.toHaveText(found);
    await settled(page);
    const left = await rowsOf(page).allTextContents();
    for (const comeBack of returns) {
      await open();
      // The list must be gone first, or its old rows would satisfy the checks that follow.
      await expect(rowsOf(page)).toHaveCount(0);
      await comeBack();
      await expect(rowsOf(page)).toHaveText(left);
      await expect(typed).toHaveValue(search[1]);
    }
  }
});

test('a filter for the movements of one person hides none of the next', async ({ page, signIn }) => {
  const concept = page.getByRole('textbox', { name: 'Concepto', exact: true });
  const choose = (tab: string) => page.getByRole('navigation').getByRole('button', { name: tab, exact: true }).click();
  const openPage = (name: string) => page.locator('app-record-tab-bar').getByText(name, { exact: true }).click();
  // Goes from the list to the Movimientos page of one person. It needs the list on screen, hence
  // the return to Usuarios before the second person is opened.
  const openMovements = async (person: string) => {
    await page.locator('table').getByRole('button', { name: person, exact: true }).click();
    await openPage('Movimientos');
  };
  await signIn('adm1');
  await page.goto('/es/admin/users/database/full');
  await openMovements('Teresa Quesada Folgado');
  await concept.fill('Cuota');
  await concept.press('Enter');
  await openPage('Cuenta');
  await openPage('Movimientos');
  await expect(concept).toHaveValue('Cuota');

  await choose('Usuarios');
  await openMovements('Emilio Villaplana Chillón');
  await expect(concept).toHaveValue('');
  // Returning to the first tab shows that the filter belongs to the person: Cuota for one, empty
  // for the other, in the same field.
  await choose('Teresa Quesada Folgado');
  await expect(concept).toHaveValue('Cuota');

  // The list comes back without its tabs.
  await page.getByRole('link', { name: 'Notificaciones' }).click();
  await expect(concept).toHaveCount(0);
  await page.goBack();
  await openMovements('Emilio Villaplana Chillón');
  await expect(concept).toHaveValue('');
});

test('whoever adds a row on another page and comes back to a filtered list reads that it is not shown', async ({
  page,
  signIn,
}) => {
  await signIn('edi1');
  await page.goto('/es/admin/content/pages/list');
  await page.getByRole('textbox', { name: 'Título', exact: true }).fill('memoria 201');
  await expect(page.getByRole('button', { name: /^Eliminar: Título/ })).toBeVisible();
  const notice = page.getByText('Hay un filtro puesto');
  // Memoria 201 bis matches the filter memoria 201 and appears in the list. Zapatillas does not
  // match, so the notice has to explain why its row is absent.
  for (const [title, isHidden] of [
    ['Memoria 201 bis', false],
    ['Zapatillas', true],
  ] as const) {
    await page.getByRole('button', { name: 'Nueva página' }).click();
    await page.getByRole('textbox', { name: 'Página' }).fill(title);
    await page.getByRole('button', { name: 'Crear página' }).click();
    await expect(rowsOf(page).first()).toBeVisible();
    if (!isHidden) await expect(rowsOf(page).filter({ hasText: title })).toBeVisible();
    // For Memoria 201 bis isHidden is false, and toBeVisible with visible set to false expects the
    // notice to stay hidden.
    await expect(notice).toBeVisible({ visible: isHidden });
  }
});

test('paper shows all rows that are in memory, and says when others are missing', async ({ page, signIn }) => {
  await signIn('adm1');
  await page.emulateMedia({ media: 'print' });
  const total = page.locator('#zaldek-table-total');
  // Fires the print events by hand, as no print dialog opens here. They reach the page's listeners
  // just as the browser's own events would.
  const tell = (event: 'beforeprint' | 'afterprint') => page.evaluate((name) => dispatchEvent(new Event(name)), event);

  await page.goto('/es/admin/users/database/full');
  const all = Number(await total.locator('b').textContent());
  await expect(page.locator('#zaldek-table-buttons')).toBeHidden();
  await tell('beforeprint');
  // Only rows in memory can be printed, so the total reads like 40 de 250 usuarios when 250 exist
  // and 40 are loaded.
  await expect(total).toHaveText(new RegExp(`^\\s*\\d+ de ${all} usuarios`));
  await tell('afterprint');
  await expect(total).toHaveText(new RegExp(`^\\s*${all} usuarios`));

  await page.goto('/es/admin/users/database/advanced-list');
  const rows = page.locator('.content-row');
  await expect(rows.first()).toBeVisible();
  expect(await rows.count()).toBeLessThan(all);
  await tell('beforeprint');
  // Read at once, without polling: a browser takes the paper's content as soon as the listeners
  // return, so the rows must be drawn by then. Afterwards the drawing may shrink at its own pace,
  // hence the poll below.
  expect(await rows.count()).toBe(all);
  await tell('afterprint');
  await expect.poll(() => rows.count()).toBeLessThan(all);
});

test('paper shows no buttons', async ({ page, signIn, open }) => {
  await signIn('adm1');
  await open('/es/admin/teams/list/19');
  const button = page.getByRole('button', { name: 'Gestionar plantilla' });
  await expect(button).toBeVisible();
  await page.emulateMedia({ media: 'print' });
  await expect(button).toBeHidden();
  await expect(page.getByRole('table').first()).toBeVisible();
});

test('paper has all columns of a table that is wider than a page', async ({ page, signIn }) => {
  await signIn('adm1');
  await openRegistration(page, 'Censo de jugadores');
  await page.getByRole('button', { name: /tabla avanzada/i }).click();
  await expect(page.getByRole('columnheader', { name: 'Chándal', exact: true })).toBeAttached();
  // beforeprint splits the wide table into several, and afterprint joins them into one again.
  await page.evaluate(() => dispatchEvent(new Event('beforeprint')));
  await page.emulateMedia({ media: 'print' });
  const tables = page.getByRole('table');
  const titles = (name: string) => tables.getByRole('columnheader', { name, exact: true });
  // A column such as Chándal is in one table only, while Nombre is repeated in each, so that the
  // rows of later tables can still be told apart.
  await expect(titles('Chándal')).toHaveCount(1);
  await expect(titles('Nombre')).toHaveCount(await tables.count());
  await expect(tables.last().getByRole('row', { name: /^Adriana/ })).toHaveCount(1);

  await page.evaluate(() => dispatchEvent(new Event('afterprint')));
  await expect(tables).toHaveCount(1);
});
