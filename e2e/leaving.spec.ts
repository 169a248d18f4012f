/*
 * Checks that the application asks before unsaved input is lost, and lets the user go when nothing
 * is unsaved. The tests enter something, try to leave by a link, a tab, the back button, a key or
 * a reload, and answer the question in the page with "Cancelar" or "Aceptar". After a refusal they
 * compare the address and the very element that was typed in, since a page that was rebuilt at the
 * same address would have lost the input. The last tests cover neighbouring cases: removing a
 * block, changing the season, a fading list of options and a save that ends late.
 */
import type { Locator, Page } from '@playwright/test';
import { button, choose, field, select, turn } from './controls.ts';
import { expect, test } from './fixtures.ts';
import { expectNoQuestion, expectQuestion } from './two-people-steps.ts';

/**
 * The text tells this question from other alert dialogs, such as the one that confirms the removal
 * of a team.
 */
const questionOf = (page: Page) => page.getByRole('alertdialog').filter({ hasText: 'cambios que no has guardado' });

/**
 * Waits until the question has gone, so that the next attempt to leave cannot meet the one just
 * answered.
 */
async function answer(page: Page, name: 'Aceptar' | 'Cancelar'): Promise<void> {
  await button(questionOf(page), name).click();
  await expect(questionOf(page)).toBeHidden();
}

/** Tries to leave in each way, and expects to find the page as it was after every "no". */
async function staysThrough(page: Page, typed: Locator, ways: (() => Promise<unknown>)[]): Promise<void> {
  // Taken before the first attempt, so that each later address is compared with the same starting
  // point.
  const url = page.url();
  // A handle stays bound to this one DOM node, while a locator would look again and accept a new
  // field in its place.
  const screen = await typed.elementHandle();
  for (const leave of ways) {
    await leave();
    await answer(page, 'Cancelar');
    await expect(page).toHaveURL(url);
    // False if the page was destroyed and built again under the same URL. A missing handle gives
    // undefined, which fails the check too.
    expect(await screen?.evaluate((element) => element.isConnected)).toBe(true);
  }
}

/** The browser asks with a question of its own. */
async function staysThroughReload(page: Page): Promise<void> {
  // The wait begins before the reload and is awaited after it; otherwise the dialog could open
  // with nobody listening.
  const asked = page.waitForEvent('dialog');
  // The timer lets evaluate return before the reload starts, as the open dialog would block the
  // page's scripts. The void keeps the timer's number from being returned.
  await page.evaluate(() => void setTimeout(() => location.reload()));
  const dialog = await asked;
  // Browsers show this dialog only on a page the user has interacted with, so the typing has to
  // come first.
  expect(dialog.type()).toBe('beforeunload');
  // To dismiss it means to stay, so the page and its input are still there for the next step.
  await dialog.dismiss();
}

const sideMenu = (page: Page) => page.locator('fuse-navigation:visible');

test.describe('what was typed is asked about before it is lost', () => {
  test.beforeEach(({ signIn }) => signIn('adm1'));

  // Each entry enters something on its page and returns the locator of what must survive a "no"
  // and vanish after a "yes". Where a tab is named, a click on that tab replaces the step back as
  // the second way out.
  const pages: { name: string; url: string; tab?: string; type: (page: Page) => Promise<Locator> }[] = [
    {
      name: "a team's report",
      url: '/es/admin/teams/list/11/report',
      tab: 'Plantilla',
      async type(page) {
        // Accepts either label, but only as the whole name of the button.
        await page.getByRole('button', { name: /^(Añadir|Editar)$/ }).click();
        const editor = page.locator('.ql-editor');
        await editor.pressSequentially('Buen año');
        return editor;
      },
    },
    {
      name: 'the text of a web page',
      url: '/es/admin/content/pages/basic-edit/105',
      async type(page) {
        const editor = page.locator('.ql-editor');
        await editor.pressSequentially('Hoy cerramos. ');
        return editor;
      },
    },
    {
      name: 'a new registration',
      url: '/es/admin/registrations/add',
      async type(page) {
        await field(page, 'Título').fill('Campus');
        return field(page, 'Título');
      },
    },
    {
      name: 'the theme',
      url: '/es/admin/edit/web',
      async type(page) {
        await page.getByRole('combobox', { name: 'Títulos' }).press('Enter');
        await page.getByRole('option', { name: 'Oswald', exact: true }).click();
        // The open list would lie over the page and could take the next click, so it has to be
        // gone before leaving is tried.
        await expect(page.getByRole('listbox')).toBeHidden();
        // The chosen option no longer exists by now, so the combobox stands for what was entered.
        return page.getByRole('combobox', { name: 'Títulos' });
      },
    },
  ];
  for (const { name, url, tab, type } of pages) {
    test(name, async ({ page, open }) => {
      await open('/es/admin');
      // The first navigation has ended once the router has numbered the entry.
      await page.waitForFunction(() => history.state);
      // pushState changes the address without telling the router; the popstate event makes it
      // follow. The entry of the start page stays below in the same document, so a step back is a
      // navigation inside the application and not a page load.
      await page.evaluate((address) => {
        history.pushState(null, '', address);
        dispatchEvent(new PopStateEvent('popstate'));
      }, url);
      const typed = await type(page);
      const follow = () => sideMenu(page).getByRole('link').first().click();
      const openTab = () => page.locator('app-navbar-tabs').getByRole('link', { name: tab }).click();
      // A step back from a record tab first leads to the tab's own list.
      const step = tab ? openTab : () => page.goBack();
      await staysThrough(page, typed, [follow, step]);
      await staysThroughReload(page);
      // The same step that was refused before now gets a "yes", which shows that the earlier
      // refusals have not blocked it for good.
      await step();
      await answer(page, 'Aceptar');
      // The field itself must disappear: a closed question alone would not prove that the page was
      // left.
      await expect(typed).toHaveCount(0);
    });
  }

  test("a member's data, which are not asked about once they are saved or changed back", async ({ page, open }) => {
    await open('/es/user/pla1/settings/basics');
    await page.getByRole('link', { name: 'Datos personales' }).first().click();
    const name = field(page, 'Nombre');
    await name.fill('Olga');
    const leave = () => page.getByRole('link', { name: 'Cambiar contraseña' }).first().click();
    await staysThrough(page, name, [leave, () => page.goBack()]);
    await expect(name).toHaveValue('Olga');
    await button(page, 'Guardar cambios').click();
    await expect(page.getByText('Se han guardado los cambios.')).toBeVisible();
    // "Olga" is the saved value by now. "Olgas" differs from it and the second fill takes the
    // difference back, so the form counts as unchanged although it was edited after the save.
    for (const text of ['Olgas', 'Olga']) await name.fill(text);
    await leave();
    // Nothing answers a question here, so one that appeared would hold the page back and fail this
    // check.
    await expect(page).toHaveURL(/password$/);
  });

  // The first two strings are the name and the address; the rest, one or two here, are the labels
  // of the fields to edit.
  for (const [name, url, ...labels] of [
    ['registration', '/es/admin/registrations/add', 'Título', 'Descripción'],
    ['movement', '/es/admin/accounting/transactions/create', 'Concepto'],
  ]) {
    test(`a new ${name}, which is not asked about once all that was typed is deleted again`, async ({ page, open }) => {
      await open(url);
      for (const label of labels) {
        await field(page, label).first().fill('C');
        // Leaves the field touched but empty again, so a check that asks only whether somebody
        // typed would wrongly hold the user back.
        await field(page, label).first().press('Backspace');
      }
      await sideMenu(page).getByRole('link', { name: 'Inicio' }).first().click();
      await expect(page).toHaveURL(/admin\/home$/);
    });
  }

  test('a post, in a dialog that the back button closes before the page', async ({ page, open }) => {
    await open('/es');
    await page.getByRole('link', { name: 'Inscripciones' }).first().click();
    await expect(page).toHaveURL(/registrations/);
    const editor = page.locator('app-publish-dialog');
    const openEditor = () => button(page, 'Publicar').first().click();
    await openEditor();
    await expect(editor).toBeVisible();
    // With nothing typed, the step back closes the dialog at once and uses up only the dialog's
    // own history entry.
    await page.goBack();
    await expect(editor).toHaveCount(0);

    await openEditor();
    const title = editor.getByRole('textbox', { name: 'Título de la publicación' });
    await title.fill('Torneo');
    // Each way ends with "Cancelar", so the dialog, its title field and the address must outlast
    // all three.
    await staysThrough(page, title, [
      () => button(editor, 'Cerrar').click(),
      () => page.keyboard.press('Escape'),
      () => page.goBack(),
    ]);
    // A second step back answers the question with "no".
    await page.goBack();
    await expect(questionOf(page)).toBeVisible();
    await page.goBack();
    await expect(questionOf(page)).toBeHidden();
    await expect(title).toHaveValue('Torneo');
    // Now the question is accepted, which closes the dialog only: the address is still that of the
    // registrations.
    await page.goBack();
    await answer(page, 'Aceptar');
    await expect(editor).toHaveCount(0);
    await expect(page).toHaveURL(/registrations/);
    // One more step must reach the start page. If the refused steps had left extra history entries
    // behind, it would end somewhere else.
    await page.goBack();
    await expect(page).toHaveURL('/es');
  });
});

/** What the user enters beside the fields of a form. */
const entries: Record<string, { user?: string; at: string; enter: (page: Page) => Promise<unknown> }> = {
  'a photo that is still on its way': {
    at: '/es',
    async enter(page) {
      // The handler neither answers nor continues the request, so the upload stays pending and the
      // photo is still on its way when the question is expected.
      await page.route(/publication_images$/, () => undefined);
      await button(page, 'Publicar').first().click();
      await button(page, 'Foto').click();
      // A screenshot supplies a real JPEG without a file in the repository.
      const buffer = await page.screenshot({ type: 'jpeg' });
      await page.locator('input[type=file]').setInputFiles({ name: 'gol.jpg', mimeType: 'image/jpeg', buffer });
    },
  },
  'the teams in which attendance is taken': {
    at: '/es/admin/attendance/config',
    async enter(page) {
      await turn(page.getByRole('switch', { name: 'Activar para todos los equipos' }), 'off');
      await button(page, 'Guardar cambios').click();
      await expect(page.getByText('Se ha guardado la configuración.')).toBeVisible();
      // The saved switch no longer counts as a change, so the question at the end can come only
      // from the checkbox below.
      await expectNoQuestion(page);
      await page.getByRole('checkbox', { name: 'Baloncesto' }).click();
    },
  },
  'the name of a phase in outside data': {
    user: 'sdm',
    at: '/es/admin/competitions/scraper/phases',
    enter: (page) => page.getByRole('table').getByRole('textbox').first().fill('1ª FASE'),
  },
  'a club for outside data': {
    user: 'sdm',
    at: '/es/admin/competitions/scraper/federatio',
    enter: (page) => page.getByRole('checkbox').first().check(),
  },
  'the name of an imported team': {
    user: 'sdm',
    at: '/es/admin/teams/import',
    async enter(page) {
      await button(page, 'Baloncesto').click();
      const teams = page.locator('app-choice-list:visible').getByRole('button');
      // Waits for the whole list, so that the first team is not picked from a list that is still
      // filling.
      await expect(teams).toHaveCount(20);
      await teams.first().click();
      await expect(field(page, 'Nombre')).toBeVisible();
      // Choosing a team opens its form but is not yet something to lose.
      await expectNoQuestion(page);
      // Goes back to the first step and chooses the section again, which must not count as a
      // change either. Only the name typed at the end does.
      await page.getByRole('tab', { name: 'Elegir sección' }).click();
      await button(page, 'Baloncesto').click();
      await expect(teams).toHaveCount(20);
      await expectNoQuestion(page);
      await teams.first().click();
      await field(page, 'Nombre').fill('Cadete B');
    },
  },
};
for (const [name, { user = 'adm1', at, enter }] of Object.entries(entries)) {
  test(`${name} is asked about before it is lost`, async ({ page, open, signIn }) => {
    await signIn(user);
    await open(at);
    // Proves that the untouched page is quiet; otherwise the question at the end might not be due
    // to the entry.
    await expectNoQuestion(page);
    await enter(page);
    await expectQuestion(page);
  });
}

test("a player's data in one team stay as typed while another team is removed", async ({
  page,
  open,
  signIn,
  callAs,
}) => {
  // The page needs at least two blocks. With a single one, first() and last() would be the same,
  // and the removal would take the typed nickname with it.
  await callAs('adm1', 'PATCH', '/clubs/1/teams/14/players', { id: '1006' });
  await signIn('adm1');
  await open('/es/user/pla1/settings/userteams');
  const blocks = page.locator('app-team-block');
  const name = field(blocks.first(), 'Apodo');
  await name.fill('Faro');
  // Read before the removal, so that the test does not depend on how many teams the player has.
  const count = await blocks.count();
  await button(blocks.last(), 'Eliminar').click();
  await button(page.getByRole('alertdialog'), 'Eliminar').click();
  await expect(blocks).toHaveCount(count - 1);
  await expect(name).toHaveValue('Faro');
});

test("another season takes away a player's data only if the user agrees", async ({ page, open, signIn }) => {
  await signIn('adm1');
  await open('/es/user/pla3/settings/userteams');
  const height = field(page, 'Altura');
  await height.fill('181');
  const season = select(page, 'Temporada');
  // Remembers the season by its text, so that no particular year is written into the test.
  const shown = await season.innerText();
  const chooseOther = async () => {
    await season.press('Enter');
    await page.getByRole('option', { selected: false }).first().click();
  };
  await chooseOther();
  await answer(page, 'Cancelar');
  await expect(season).toHaveText(shown);
  // A refusal must restore both: the season in the select and the height that belongs to it.
  await expect(height).toHaveValue('181');
  await chooseOther();
  await answer(page, 'Aceptar');
  await expect(season).not.toHaveText(shown);
  await expect(height).toHaveCount(0);
});

test('a step back right after a choice leaves the page, although the list of options still fades away', async ({
  page,
  open,
}) => {
  await open('/es');
  await page.getByRole('link', { name: 'Equipos' }).first().click();
  await page.getByRole('combobox', { name: 'Sección' }).click();
  // Both calls run in one script, so the step back comes immediately after the choice. Two
  // separate Playwright actions would leave time for the list to fade away.
  await page.getByRole('option', { selected: true }).evaluate((option: HTMLElement) => {
    option.click();
    history.back();
  });
  await expect(page).toHaveURL(/\/es$/);
  await expect(page.getByRole('article').first()).toBeVisible();
});

test('a save that ends after its page was left does not call the user away', async ({
  page,
  open,
  signIn,
  stubApi,
}) => {
  await signIn('adm1');
  await open('/es/admin/teams/add');
  await choose(select(page, 'Sección'), 'Baloncesto');
  await field(page, 'Nombre').fill('Sénior C');
  // Holds the answer back for three seconds, long enough to leave the page while the save is still
  // running.
  await stubApi(/\/teams$/, { method: 'POST', wait: 3000 });
  await button(page, 'Crear equipo').click();
  await sideMenu(page).getByRole('link', { name: 'Notificaciones' }).click();
  await expect(page).toHaveURL(/notifications/);
  // The message shows that the save has ended. Only after it does the second look at the address
  // prove that the user was not taken elsewhere.
  await expect(page.getByText('Se han guardado los datos')).toBeVisible();
  await expect(page).toHaveURL(/notifications/);
});
