/*
 * Checks a club's published news as visitors, crawlers, members and staff meet it, from the served
 * source of a post to category pages, a hidden team and the media section. Several tests first
 * read the expected titles, ids or images from the API and then compare the page with them, so
 * they follow the data instead of fixed lists. Where an account is needed, signIn comes before the
 * page is loaded, and a later signIn in the same test switches to another reader.
 */
import { apiUrl, expect, test } from './fixtures.ts';

const secret = 'Solo socios: cambio de horario en la asamblea';

// Accepting cookies keeps the notice from covering the page.
test.beforeEach(({ page }) =>
  page.addInitScript(() => localStorage.setItem('cookies_acceptance', JSON.stringify({ status: 'accepted' }))),
);

test('a shared post tells crawlers its title, text and picture', async ({ request }) => {
  const [post] = await (await request.get(`${apiUrl}/clubs/1/publications?isSet=true`)).json();
  const source = await (await request.get(`/es/publication/${post.publicationMasterId}`)).text();
  // Reads one meta tag from the raw source. The pattern needs property directly before content,
  // and a missing tag gives undefined, which fails the expectation that follows.
  const meta = (name: string) => new RegExp(`property="${name}" content="([^"]*)"`).exec(source)?.[1];
  expect(meta('og:title')).toContain(post.card.title);
  expect(meta('og:description')).toMatch(/^Ven a botar, a chutar y a conocernos\. De 10:00 a 13:30/);
  expect(meta('og:image')).toBe(`${apiUrl}/publication_images/${post.card.images[0]}.large.jpg`);
  expect(source).toContain('Almuerzo popular en la explanada');
});

test('a private post is for people with a role in the club, and its words reach nobody else', async ({
  page,
  callAs,
  signIn,
}) => {
  await signIn('pla1');
  const posts = await callAs('pla1', 'GET', '/clubs/1/publications');
  const post = posts.find((entry: { isPrivate: boolean }) => entry.isPrivate);
  expect(post.card.title).toBe(secret);
  const address = `/es/publication/${post.publicationMasterId}`;

  await page.goto(address);
  await expect(page.getByRole('heading', { name: secret })).toBeVisible();

  await signIn('fan1');
  await page.goto(address);
  await expect(page).toHaveURL(/\/es\/auth\/unauthorized$/);
  // page.request shares the cookies of the page's context, so the source is fetched as the same
  // reader. The redirect alone would not show that the server kept the text out of its answer.
  expect(await (await page.request.get(address)).text()).not.toContain('asamblea');
});

test('a category: its news, only its photos while scrolling, and its address in another language', async ({ page }) => {
  await page.goto('/es');
  await page.getByRole('article').getByRole('link', { name: 'Crónicas' }).first().click();
  await expect(page).toHaveURL(/\/es\/category\/cronicas\/all$/);
  await expect(page.getByRole('heading', { level: 1 })).toHaveText('Crónicas');
  await expect(page.getByRole('article')).not.toHaveCount(0);

  await page.getByRole('link', { name: 'Fotos', exact: true }).last().click();
  const photos = page.locator('app-photo-grid').getByRole('button');
  const posts = await (await page.request.get(`${apiUrl}/clubs/1/publications?categoryLabel=101&images=true`)).json();
  // One title for each picture, in the order of the posts: a post A with two pictures and a post B
  // with one give A, A, B, and a post without pictures adds nothing.
  const titles = posts.flatMap(({ card }: { card: { title: string; images: string[] } }) =>
    card.images.map(() => card.title),
  );
  // Each try scrolls further and allows half a second for the full count. With the default timeout
  // a try would wait far longer before the next scroll could load more.
  await expect(async () => {
    await page.mouse.wheel(0, 2000);
    await expect(photos).toHaveCount(titles.length, { timeout: 500 });
  }).toPass();
  expect(await photos.evaluateAll((list) => list.map((photo) => photo.ariaLabel))).toEqual(titles);

  await page.getByRole('button', { name: /ES$/ }).click();
  await page.getByRole('button', { name: /Català|Catalán/ }).click();
  await expect(page).toHaveURL(/\/ca\/category\/croniques\/photos$/);
  await expect(page.getByRole('heading', { level: 1 })).toHaveText('Cròniques');
});

test('a hidden category opens for the staff only', async ({ page, signIn, request }) => {
  const served = await request.get('/es/category/archivo/all');
  expect(served.status()).toBe(404);
  await page.goto('/es/category/archivo');
  await expect(page).toHaveURL(/\/es$/);
  await expect(page.getByRole('alert')).toContainText('Esta página no existe o ya no está publicada');
  await signIn('edi1');
  await page.goto('/es/category/archivo');
  await expect(page.getByRole('heading', { level: 1 })).toHaveText('Archivo');
});

test("a post leads the staff to a hidden team's page, and tells visitors that there is none", async ({
  page,
  callAs,
  signIn,
  open,
}) => {
  await callAs('adm1', 'PUT', '/clubs/1/teams/11', { teamClub: { visibility: false } });
  const team = page.getByRole('article').getByRole('link', { name: 'Sénior Femenino', exact: true }).first();
  await open('/es');
  // A post further down is hydrated once it is in sight. Until then its links load a new document.
  await team.scrollIntoViewIfNeeded();
  // The rendered link keeps jsaction until hydration has taken it over, so its absence tells that
  // the click will be handled inside the page.
  await expect(team).not.toHaveAttribute('jsaction');
  await team.click();
  await expect(page.getByRole('alert')).toContainText('Este equipo no tiene página pública');
  // The refusal leaves the reader at the same place in the list.
  await expect(team).toBeInViewport();

  await signIn('coa1');
  await open('/es');
  await team.click();
  await expect(page).toHaveURL(/\/es\/team\/11\/roster$/);
});

test("the club's photos, albums and videos", async ({ page }) => {
  await page.goto('/es/media/photos');
  await expect(page).toHaveURL(/\/es\/media\/photos\/all$/);
  // nth counts from 0, so this is the third photo and the viewer must open at 3, not at the first.
  await page.locator('app-photo-grid').getByRole('button').nth(2).click();
  await expect(page.locator('.pswp')).toContainText(/3 \/ \d+/);
  await page.mouse.wheel(80, 0);
  await expect(page.locator('.pswp')).toContainText(/4 \/ \d+/);
  await page.keyboard.press('Escape');
  await expect(page.locator('.pswp')).toHaveCount(0);
  await page.getByRole('link', { name: 'Álbumes' }).last().click();
  await expect(page.getByRole('article').first()).toBeVisible();
  await page.goto('/es/media/videos');
  await expect(page.getByRole('article').first().locator('iframe')).toBeVisible();
});
