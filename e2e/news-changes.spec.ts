/*
 * Checks in a real browser how club news reads and reacts: links, alignment, pinning, and the feed
 * after changes or late banners. Before each test adm3 signs in for club 3, whose posts write
 * creates through the API, without going through the editor. A test then opens the post by the
 * returned publicationMasterId, or finds its card by title, and choose runs an action from the
 * card's menu. Where timing matters, a stub holds back an answer, so that the awkward order
 * happens on each run instead of by luck.
 */
import type { Page } from '@playwright/test';
import { call, expect, test } from './fixtures.ts';
import { runPostAction } from './news-steps.ts';

type Post = { publicationMasterId: string };

function write(page: Page, title: string, text = '<p>Os esperamos.</p>'): Promise<Post> {
  const post = { asClub: true, isPrivate: true, languageId: '31', languageCode: 'ES', title, text };
  return call(page, 'POST', '/new/clubs/3/publications', post);
}

/**
 * Some tests keep the result of write in a local variable called post, which shadows this helper.
 * There, choose still reaches it.
 */
const post = (page: Page, title: string) => page.getByRole('article', { name: title });
const choose = (page: Page, title: string, action: string) => runPostAction(post(page, title), action);

test.beforeEach(({ signIn }) => signIn('adm3', '3'));

test('links in a post open as they were typed', async ({ page }) => {
  // Each key is the address as typed, each value where the browser must end. The first gains a
  // scheme and a slash, %2F must not turn into a plain slash, and the lone % is no valid escape,
  // so decoding it would throw.
  const links = {
    'www.example.org': 'https://www.example.org/',
    'https://example.org/a?u=b%2Fc': 'https://example.org/a?u=b%2Fc',
    'https://example.org/50%': 'https://example.org/50%',
  };
  const text = [...Object.keys(links), 'club/contact'].map((link) => `<p><a href="${link}">${link}</a></p>`).join('');
  const post = await write(page, 'Enlaces', text);
  // The route is set on the context because these links open new tabs, which a route on the page
  // would not cover.
  await page.context().route(/example\.org/, (route) => route.fulfill({ body: 'Outside' }));
  await page.goto(`/es/publication/${post.publicationMasterId}`);
  for (const [name, address] of Object.entries(links)) {
    const opened = page.context().waitForEvent('page');
    await page.getByRole('link', { name }).click();
    await expect(await opened).toHaveURL(address);
  }
  // An address within the application opens in the same tab, and the language is put before it.
  await page.getByRole('link', { name: 'club/contact' }).click();
  await expect(page).toHaveURL(/\/es\/club\/contact$/);
});

test('a post is aligned as in the editor where it was pasted', async ({ page }) => {
  const table = '<table><tbody><tr><td class="ql-align-right">3</td></tr></tbody></table>';
  const post = await write(page, 'Acta', `<p class="ql-align-center">Gran victoria</p>${table}`);
  await page.goto(`/es/publication/${post.publicationMasterId}`);
  await expect(page.getByText('Gran victoria')).toHaveCSS('text-align', 'center');
  await expect(page.getByRole('cell', { name: '3' })).toHaveCSS('text-align', 'right');
});

test('pinning shows on the page of the post, and can be undone there', async ({ page }) => {
  const post = await write(page, 'Asamblea');
  await page.goto(`/es/publication/${post.publicationMasterId}`);
  // The dialog's button may be worded in several ways; "ijar" fits both "Fijar" and "Desfijar".
  const confirm = () =>
    page
      .getByRole('dialog')
      .getByRole('button', { name: /Aceptar|ijar/ })
      .click();
  await choose(page, 'Asamblea', 'Fijar publicación');
  await confirm();
  await expect(page.getByText('Publicación fijada')).toBeVisible();
  await choose(page, 'Asamblea', 'Desfijar publicación');
  await confirm();
  await expect(page.getByText('Publicación fijada')).toBeHidden();
});

test('a post stays on its page when another one has been pinned meanwhile', async ({ page, stubApi }) => {
  // This post comes first because the text of the next one links to its id.
  const bus = await write(page, 'Autobús');
  const address = `publication/${bus.publicationMasterId}`;
  const post = await write(page, 'Asamblea', `<p><a href="${address}">Cómo llegar</a></p>`);
  await page.goto(`/es/publication/${post.publicationMasterId}`);
  await stubApi(/publications/, { method: 'PUT', wait: 2000 });
  const isPinned = page.waitForResponse((response) => response.request().method() === 'PUT');
  await choose(page, 'Asamblea', 'Fijar publicación');
  await page.getByRole('dialog').getByRole('button', { name: 'Aceptar' }).click();
  await page.getByRole('link', { name: 'Cómo llegar' }).click();
  await expect(page).toHaveURL(new RegExp(address));
  // The address is already right before the late answer, so only a look after it, once the
  // requests it sets off have settled, can show that the page stayed.
  await isPinned;
  await page.waitForLoadState('networkidle');
  await expect(page.getByRole('article', { name: 'Autobús' })).toBeVisible();
});

test('the feed reads its first page again after an edit and after a deletion', async ({ page }) => {
  for (const number of [1, 2, 3, 4, 5, 6]) await write(page, `Aviso ${number}`);
  await page.goto('/es');
  // On a slow machine the banners push the news down when they come, and an open menu would close under the click.
  await expect(post(page, 'Aviso 6')).toBeVisible();
  await expect(page.locator('app-banners-top').getByRole('link').first()).toBeVisible();
  await choose(page, 'Aviso 6', 'Editar');
  // Only a new first page can bring this one.
  await write(page, 'Última hora');
  await page
    .getByRole('dialog')
    .getByRole('button', { name: /Guardar|Editar|Publicar/ })
    .last()
    .click();
  await expect(page.getByRole('article', { name: 'Última hora' })).toBeVisible();

  await choose(page, 'Última hora', 'Borrar publicación');
  // The lookahead skips requests with "from=" in the query, which ask for later pages.
  const reloaded = page.waitForResponse((answer) => /\/publications\?(?!.*from=)/.test(answer.url()));
  await page.getByRole('dialog').getByRole('button', { name: 'Borrar publicación' }).click();
  await reloaded;
  await expect(page.getByRole('article', { name: 'Última hora' })).toBeHidden();
  // Counting starts at zero, so at least five posts must be there after the deletion.
  await expect(page.getByRole('article').nth(4)).toBeAttached();
});

test('the news wait for late banners, which would push them down', async ({ page, context, stubApi }) => {
  await write(page, 'Aviso');
  const bannersMayCome = Promise.withResolvers<void>();
  await stubApi(/\/clubs\/3\/banners\?/, { until: bannersMayCome.promise });
  // No time passes for the styles, however slow the machine is.
  const devtools = await context.newCDPSession(page);
  await devtools.send('Animation.enable');
  await devtools.send('Animation.setPlaybackRate', { playbackRate: 0 });

  await page.goto('/es');
  // A search by role passes over hidden elements, so the card is found by its tag.
  const post = page.locator('article', { hasText: 'Aviso' });
  // An element that does not exist also counts as hidden, so the post must be attached first.
  await expect(post).toBeAttached();
  await expect(post).toBeHidden();
  bannersMayCome.resolve();
  await expect(post).toBeVisible();
  await expect(page.locator('app-banners-top').getByRole('link').first()).toBeVisible();
  // The next test uses this tab.
  await devtools.detach();
});
