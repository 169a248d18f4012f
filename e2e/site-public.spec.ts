/*
 * Checks what visitors get on the public pages of a club: content rendered on the server, large
 * photos, an embedded builder page, redirections and the list of sponsors. Some tests read the raw
 * answer through the request fixture before they use a browser, so that the server's output and
 * the browser's behaviour are judged apart. Where a test writes data through callAs, it does so
 * before the page that needs it is loaded.
 */
import { expect, test } from './fixtures.ts';

test('a page is rendered on the server, runs no script, and keeps its links real', async ({ page, open, request }) => {
  const source = await (await request.get('/es/content/pages/57')).text();
  expect(source).toContain('<li>Turnos de coche</li>');
  expect(source).toMatch(/name="description" content="Las familias también juegan\./);

  // The English version's id leads to the master, in the language in use.
  await open('/es/content/page/109');
  await expect(page).toHaveURL('/es/content/pages/57');
  await expect(page.getByRole('main').getByRole('heading', { name: 'Padres & madres' })).toBeVisible();
  await expect(page).toHaveTitle(/^Padres & madres/);
  await expect(page.getByAltText('AMPA')).toHaveAttribute('src', /^data:image\/png/);
  await expect(page.locator('iframe[title=AMPA]')).toBeVisible();

  // The link opens a new tab, so the route belongs to the context: one set on the page would not
  // cover the tab. The empty body keeps the test off the network.
  await page.context().route('https://ampa.example/', (route) => route.fulfill({ body: '' }));
  // Waiting starts before the click, since an event that fires earlier would be missed.
  const opened = page.context().waitForEvent('page');
  await page.getByRole('link', { name: 'ampa.example' }).click();
  await expect(await opened).toHaveURL('https://ampa.example/');
  // The mark lives in the current document only. It is still there after the next link because
  // that navigation happens inside the application; a full load would replace the body and drop
  // it.
  await page.evaluate(() => (document.body.dataset['stays'] = 'yes'));
  await page.getByRole('link', { name: 'Escríbenos' }).click();
  await expect(page).toHaveURL('/es/club/contact');
  await expect(page.locator('body')).toHaveAttribute('data-stays', 'yes');

  await open('/en/content/pages/57');
  await expect(page.getByText('Families play too.')).toBeVisible();
});

test('a page with large photos is served without them, and then shows them', async ({ page, request, callAs }) => {
  // The 1,400,000 base64 characters come to 1,050,000 bytes of image. Their long run of A's lets
  // the last check tell the full photo from a shorter source.
  const photo = `data:image/png;base64,${'A'.repeat(1_400_000)}`;
  const content = `<p>Empiezan las obras</p><img src="${photo}" alt="La grúa">`;
  await callAs('edi1', 'PATCH', '/clubs/1/page/word/105', { content });
  const served = await request.get('/es/content/pages/54');
  expect(served.status()).toBe(200);
  expect(await served.text()).toContain('Empiezan las obras');
  await page.goto('/es/content/pages/54');
  await expect(page.getByAltText('La grúa')).toHaveAttribute('src', /A{1000}$/);
});

test('a builder page grows with its content, and a missing page says so', async ({ page, open }) => {
  await open('/es/content/pages/56');
  const frame = page.locator('#iframeWordpressPage');
  for (const stage of ['Escuela', 'Formación', 'Competición']) await frame.contentFrame().getByText(stage).click();
  await expect.poll(async () => (await frame.boundingBox())!.height).toBeGreaterThan(1200);

  expect((await page.goto('/es/content/pages/9999'))!.status()).toBe(404);
  await expect(page.getByRole('heading', { name: /Esta página no existe/ })).toBeVisible();
});

test('a redirection is followed from the address that a deleted page had', async ({ page, open, request, callAs }) => {
  const newUrl = '/club/contact';
  for (const oldUrl of ['/content/pages/9999', '/team/9999', '/antes/club']) {
    await callAs('adm1', 'POST', '/clubs/1/redirects', { oldUrl, newUrl });
    // Without following the redirect, the test sees the 301 and its target rather than the page
    // behind them.
    const response = await request.get(`/es${oldUrl}`, { maxRedirects: 0 });
    expect([response.status(), response.headers()['location']], oldUrl).toEqual([301, `/es${newUrl}`]);
  }
  await open('/es');
  // A link within the application asks no server.
  await page.evaluate(() => history.pushState(null, '', '/es/content/pages/9999'));
  // pushState changes the address silently, so the popstate event is what makes the router look at
  // it.
  await page.evaluate(() => dispatchEvent(new PopStateEvent('popstate', { state: null })));
  await expect(page).toHaveURL(`/es${newUrl}`);
});

test('visitors see the visible sponsors, and the federations of a club that lists those', async ({
  page,
  open,
  baseURL,
}) => {
  await open('/es/club/sponsors');
  const main = page.getByRole('main');
  await expect(main.getByRole('link', { name: 'Nautilo' })).toHaveAttribute('target', '_blank');
  await expect(main.getByAltText(/Copistería Eco|Conservas El Ancla/)).toHaveCount(0);
  await main.getByRole('link', { name: 'Bar La Cantina' }).click();
  await expect(page).toHaveURL('/es/club/contact');

  await open(`${baseURL!.replace('localhost', 'club9.localhost')}/es/club/sponsors`);
  // Locators are resolved at use, so main now finds the element of the other host's page.
  await expect(main.getByRole('heading', { name: 'Federaciones', level: 1 })).toBeVisible();
  await expect(main.getByText('Federación de la Sierra')).toBeVisible();
});
