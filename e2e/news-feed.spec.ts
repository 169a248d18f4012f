/*
 * Reads the news as visitors, members and administrators do, on the home feed, on the page of a
 * single post and on screens the size of a phone. Posts are found by their title or picked from
 * the API by a property the test needs, and changes made by other people go through `callAs`. Many
 * tests hold back a script or an answer, act in that gap, let it go, and compare counts, positions
 * or heights with those from before. For these the order matters: the delay is set up before the
 * page is opened or reloaded.
 */
import type { Page } from '@playwright/test';
import { apiUrl, demoPassword, expect, holdFiles, test } from './fixtures.ts';
import { runPostAction } from './news-steps.ts';

const openDay = 'El sábado, puertas abiertas en el Pabellón del Faro';
const interview = /^Vega Sahuquillo/;
const album = 'Álbum: la jornada del fin de semana en imágenes';

/**
 * A string matches any part of the article's name, while a pattern with ^ ties the match to its
 * beginning.
 */
const card = (page: Page, name: string | RegExp) => page.getByRole('article', { name });
/**
 * `.pswp` is the class of the root element of the PhotoSwipe viewer.
 */
const fullScreen = (page: Page) => page.locator('.pswp');

// Accepting cookies keeps the notice from covering the page.
test.beforeEach(({ page }) =>
  page.addInitScript(() => localStorage.setItem('cookies_acceptance', JSON.stringify({ status: 'accepted' }))),
);

/** Opens the page of the post with this title. */
async function openPost(page: Page, title: string): Promise<void> {
  // The title must match exactly and be in the list the API returns by default; otherwise `post`
  // is undefined and the next line throws.
  const posts = await (await page.request.get(`${apiUrl}/clubs/1/publications`)).json();
  const post = posts.find((entry: { card: { title: string } }) => entry.card.title === title);
  await page.goto(`/es/publication/${post.publicationMasterId}`);
}

test('the home comes with its news, pinned ones first, and shows more when asked', async ({ page }) => {
  // Fetches the HTML without running any script, so the two checks below hold for what the server
  // delivers.
  const source = await (await page.request.get('/es')).text();
  expect(source).toContain(openDay);
  expect(source.match(/<article/g)).toHaveLength(5);

  await page.goto('/es');
  const cards = page.getByRole('article');
  await expect(cards).toHaveCount(5);
  await expect(cards.first()).toContainText(openDay);
  await expect(cards.first()).toContainText('Publicación fijada');
  await page.getByRole('button', { name: 'Mostrar más' }).click();
  await expect(cards).toHaveCount(10);
  const names = await cards.getByRole('heading', { level: 2 }).allTextContents();
  // Ten different headings on ten cards mean that the second batch repeats nothing from the first,
  // not even a pinned post.
  expect(new Set(names).size).toBe(10);
});

test('a reload and a step back return to the post in a feed, also below a new one', async ({ page, open, callAs }) => {
  await open('/es');
  const cards = page.getByRole('article');
  await page.getByRole('button', { name: 'Mostrar más' }).click();
  await expect(cards).toHaveCount(10);
  // The eighth card belongs to the second batch. A feed that came back with its first five posts
  // alone would not contain it.
  const title = (await cards.nth(7).getByRole('heading', { level: 2 }).textContent())!.trim();
  // Found by title and not by position, because the new post moves it one place down.
  const post = cards.getByRole('heading', { level: 2, name: title, exact: true });
  await post.evaluate((heading) => heading.scrollIntoView({ block: 'center' }));
  const before = (await post.boundingBox())!.y;
  // The position is measured from the top of the window, so it depends on the scrolling as well as
  // on the posts above. Less than 5 pixels of difference counts as the same place.
  const isWhereItWas = async () => {
    await expect(cards).toHaveCount(10);
    await expect.poll(async () => Math.abs((await post.boundingBox())!.y - before)).toBeLessThan(5);
  };
  const news = { asClub: true, isPrivate: false, title: 'Nuevo horario', languageId: '11', publicationMasterId: '-1' };
  // With a new post above, the eighth becomes the ninth, which still fits into the ten cards that
  // are expected after the reload.
  await callAs('adm1', 'POST', '/new/clubs/1/publications', news);
  await page.reload();
  await isWhereItWas();
  await expect(cards.filter({ hasText: 'Nuevo horario' })).toHaveCount(1);
  await post.getByRole('link').click();
  await expect(page).toHaveURL(/\/publication\//);
  await expect.poll(() => page.evaluate(() => scrollY)).toBe(0);

  // The reload clears what the page's scripts held in memory, so the way back has to work from
  // what outlasts a page load.
  await page.reload();
  await page.goBack();
  await isWhereItWas();
});

test('a reload returns to a post that the page has from the start, although a new one stands above', async ({
  page,
  open,
  callAs,
}) => {
  await open('/es');
  // The third post is among the five that the page has from the start, so no further batch is
  // needed to get back to it.
  const post = page.getByRole('article').nth(2).getByRole('heading', { level: 2 });
  const title = (await post.textContent())!.trim();
  await post.evaluate((heading) => heading.scrollIntoView({ block: 'center' }));
  const before = (await post.boundingBox())!.y;
  const news = { asClub: true, isPrivate: false, title: 'Nuevo horario', languageId: '11', publicationMasterId: '-1' };
  await callAs('adm1', 'POST', '/new/clubs/1/publications', news);
  await page.reload();
  // After the reload, `post` would point to whichever card is third by then, so the title is used
  // to find the same one again.
  const same = page.getByRole('heading', { level: 2, name: title, exact: true });
  await expect.poll(async () => Math.abs((await same.boundingBox())!.y - before)).toBeLessThan(5);
});

test('more news that are asked for while members get theirs follow', async ({ page, signIn, stubApi }) => {
  await signIn('mem1');
  const end = Promise.withResolvers<void>();
  // Keeps the reading of the members' news open until the test has pressed the button for more.
  await stubApi(/\/publications\?/, { until: end.promise });
  const isRead = page.waitForRequest(/\/publications\?/);
  await page.goto('/es');
  // From here on the members' request is known to be under way, so the press below falls between
  // its start and its answer.
  await isRead;
  await page.getByRole('button', { name: 'Mostrar más' }).click();
  end.resolve();
  // Five posts would mean that the late answer for members had replaced the list and swallowed the
  // request for more.
  await expect(page.getByRole('article')).toHaveCount(10);
});

test('who steps back while a page starts finds the list as long as it was', async ({ page, signIn, stubApi }) => {
  await signIn('mem1');
  await page.goto('/es');
  const cards = page.getByRole('article');
  await page.getByRole('button', { name: 'Mostrar más' }).click();
  await expect(cards).toHaveCount(10);
  await cards.nth(7).getByRole('heading', { level: 2 }).getByRole('link').click();
  await expect(page).toHaveURL(/\/publication\//);

  // The start waits for them.
  await stubApi(/\/user\/\w+\/permissions/, { wait: 1500 });
  const isStarting = page.waitForRequest(/\/permissions$/);
  // Returns as soon as the new document begins to arrive. Waiting for the whole load could use up
  // the start in which the step back has to happen.
  await page.reload({ waitUntil: 'commit' });
  // The request for the permissions has left and its answer is delayed by 1500 ms, so going back
  // now hits the page in the middle of its start.
  await isStarting;
  await page.goBack();
  await expect(cards).toHaveCount(10);
});

test('a menu that is opened while the page starts stays with its post when members get more news', async ({
  page,
  signIn,
  callAs,
  stubApi,
}) => {
  const post = { asClub: true, isPrivate: true, title: 'Cena de socios', languageId: '11', publicationMasterId: '-1' };
  // A private post is what members see besides the public ones. Once it appears, the feed has
  // taken in the news for members.
  await callAs('adm1', 'POST', '/new/clubs/1/publications', post);
  await signIn('adm1');
  // Leaves 1500 ms in which the menu can be opened before the longer list arrives.
  await stubApi(/\/clubs\/1\/publications\?/, { wait: 1500 });
  await page.goto('/es', { waitUntil: 'commit' });
  const first = card(page, 'Previa');
  await first.getByRole('button', { name: 'Opciones' }).click();
  await expect(card(page, 'Cena de socios')).toBeVisible();
  // The list has grown by now. The entry must still be open and on the screen, not closed or
  // pushed away along with its post.
  await expect(first.getByRole('button', { name: 'Denunciar publicación' })).toBeInViewport();
});

test('what a phone does while the page still starts is not lost', async ({ page }) => {
  await page.setViewportSize({ width: 390, height: 844 });
  // Holds back the main script, so the page is there to be seen and pressed before its code runs.
  // Calling `start` lets the script through.
  const start = await holdFiles(page, /\/main[^/]*\.js/);
  await page.goto('/es', { waitUntil: 'commit' });
  const fifth = page.locator('article').nth(4);
  // Pressed while the main script is still held back. The sign-in dialog expected after `start`
  // shows that the press was kept and carried out later.
  await fifth.getByRole('button', { name: 'Me gusta' }).click();
  start();
  await expect(page.getByRole('dialog')).toContainText('Iniciar sesión');
  await expect(fifth).toBeInViewport();
});

test('posts keep their height when a started page adds what members get besides', async ({ page, signIn }) => {
  await signIn('adm1');
  await page.setViewportSize({ width: 390, height: 844 });
  const start = await holdFiles(page, /\/main[^/]*\.js/);
  await page.goto('/es', { waitUntil: 'commit' });
  const posts = page.locator('article');
  await expect(posts).toHaveCount(5);
  // Off screen, the browser would estimate the heights.
  await page.addStyleTag({ content: 'app-publication { content-visibility: visible !important }' });
  const heights = async () => {
    // Text can wrap differently once its font has loaded, which would change the heights for a
    // reason that has nothing to do with the start.
    await page.evaluate(() => document.fonts.ready);
    return posts.evaluateAll((elements) => elements.map((element) => Math.round(element.clientHeight)));
  };
  const before = await heights();
  // Counted before the start from the posts that already show comments; as many comment fields are
  // expected afterwards.
  const commented = await posts.filter({ has: page.locator('app-publication-comments li') }).count();
  start();
  // The translate button and the comment fields show that the additions have arrived. Measured
  // earlier, the heights would match simply because nothing had changed yet.
  await expect(posts.first().getByRole('button', { name: 'Traducir' })).toBeVisible();
  // How many of the latest posts have comments depends on the hour.
  await expect(page.getByRole('textbox', { name: 'Escribe un comentario' })).toHaveCount(commented);
  expect(await heights()).toEqual(before);
});

test('a phone loads the next news while it scrolls, also after a page that failed', async ({ page, stubApi }) => {
  await page.setViewportSize({ width: 390, height: 844 });
  // Just the requests that carry `from=` fail, so the first posts still load and the error arises
  // while scrolling.
  const endFailure = await stubApi(/publications\?.*from=/, { status: 500 });
  await page.goto('/es');
  const retry = page.getByRole('main').getByRole('button', { name: 'Reintentar' });
  // One turn of the wheel may not reach the end of the list, so scrolling and looking are repeated
  // together. The short timeout of 500 ms makes the next turn come soon.
  await expect(async () => {
    await page.mouse.wheel(0, 2000);
    await expect(retry).toBeInViewport({ timeout: 500 });
  }).toPass();
  await endFailure();
  await retry.click();
  // As long as the end of the list is near, it loads more.
  await expect(page.getByRole('article').nth(9)).toBeVisible();
});

test('banners take turns until somebody stops them', async ({ page }) => {
  // Must come before the page is opened, so that the timer of the banners runs on the clock the
  // test controls.
  await page.clock.install();
  await page.goto('/es');
  const banner = page.locator('app-banners-top');
  const [first, second] = [banner.getByRole('link').first(), banner.getByRole('link').nth(1)];
  // With a ratio of 0.9, a banner that is still sliding in or out does not count as the one on
  // show.
  await expect(first).toBeInViewport({ ratio: 0.9 });
  await page.clock.runFor(5100);
  await expect(second).toBeInViewport({ ratio: 0.9 });
  await banner.getByRole('button', { name: 'Pausar' }).click();
  // Takes the pointer off the banner, so that resting on it cannot be what keeps it still.
  await page.mouse.move(0, 0);
  // The first change came within 5100 ms, so 12 seconds would be enough for two more if the pause
  // did not hold.
  await page.clock.runFor(12_000);
  await expect(second).toBeInViewport({ ratio: 0.9 });
});

test('a carousel knows its slide where the browser does not tell the end of scrolling', async ({ page }) => {
  // Runs before the page's own scripts. Deleting the property makes a check for scrollend support
  // fail, and the capturing listener on the window stops the event before it reaches listeners
  // further in. The carousel then has to work out its slide in another way.
  await page.addInitScript(() => {
    delete (HTMLElement.prototype as Partial<HTMLElement>).onscrollend;
    addEventListener('scrollend', (event) => event.stopImmediatePropagation(), true);
  });
  await page.goto('/es');
  const post = card(page, 'una copa por decidir');
  await post.locator('app-publication-game-widget').scrollIntoViewIfNeeded();
  const second = post.getByRole('button', { name: '2 / 3' });
  await second.click();
  await expect(second).toHaveAttribute('aria-current', 'true');
});

test('a post is as tall before the details of its games have come as afterwards', async ({ page, callAs, stubApi }) => {
  await page.setViewportSize({ width: 390, height: 844 });
  const posts = await callAs(null, 'GET', '/clubs/1/publications?limit=5');
  // Takes a post with at least two games, the case in which the widget has several of them to lay
  // out.
  const { card: content } = posts.find((post: { card: { games: unknown[] } }) => post.card.games.length > 1);
  const name = 'Selección Femenina de Veteranas de la Comarca';
  // The next game may be away, and a club renames only its own teams.
  const { localTeamId, visitorTeamId } = content.games[0];
  const teams = await callAs<{ teamId: string }[]>('adm1', 'GET', '/clubs/1/teams?seasonId=2');
  // Of the two teams in the first game, picks the one in the club's own list, since that is the
  // one it may rename.
  const own = teams.find(({ teamId }) => [localTeamId, visitorTeamId].includes(teamId))!;
  await callAs('adm1', 'PUT', `/clubs/1/teams/${own.teamId}`, { team: { name } });
  // The delay of a second leaves time to measure the post with its names but without the details.
  await stubApi(/\/games\/\d+/, { wait: 1000 });
  await page.goto('/es');
  const post = card(page, content.title);
  const games = post.locator('app-publication-game-widget');
  await games.evaluate((element) => element.scrollIntoView({ block: 'center' }));
  await expect(games).toContainText(name);
  // The long name is on show by now while the details are still held back, so this is the height
  // before they come.
  const before = (await post.boundingBox())!.height;
  // Two pictures for each game, so six for a post with three games. Their presence shows that the
  // details have arrived before the second measurement.
  await expect(games.locator('img')).toHaveCount(2 * content.games.length);
  expect((await post.boundingBox())!.height).toBe(before);
});

test('the score of a post’s game is read out as two numbers', async ({ page, callAs }) => {
  const posts = await callAs(null, 'GET', '/clubs/1/publications?limit=25');
  // A post with a single game reports on it. In the middle of a week, none of the latest does.
  const { publicationMasterId } = posts.find((post: { card: { games: unknown[] } }) => post.card.games.length === 1);
  await page.goto(`/es/publication/${publicationMasterId}`);
  const game = page.locator('app-publication-game-widget').first();
  await game.evaluate((element) => element.scrollIntoView({ block: 'center' }));
  // The pattern wants spaces around both numbers: a name with ' 2 - 1 ' in it passes, one in which
  // the figures run together as '21' does not.
  await expect(game.getByRole('link')).toHaveAccessibleName(/ \d+ - \d+ /);
});

test('a post whose game was deleted still names the teams, and offers no other try', async ({
  page,
  callAs,
  stubApi,
}) => {
  const posts = await callAs(null, 'GET', '/clubs/1/publications?limit=5');
  const { card: content } = posts.find((post: { card: { games: unknown[] } }) => post.card.games.length);
  // The ^ limits the stub to addresses that begin with /games/. One such as /clubs/1/games/7 would
  // not match and would be answered as usual.
  await stubApi(/^\/games\/\d+/, { status: 404 });
  await page.goto('/es');
  const games = card(page, content.title).locator('app-publication-game-widget');
  await games.evaluate((element) => element.scrollIntoView({ block: 'center' }));
  await expect(games.getByRole('link')).toHaveCount(0);
  // The name comes from the card of the post itself, so it can be shown although the game is gone.
  await expect(games).toContainText(content.games[0].localTeamName);
  // A 404 is final. An alert that offers another try would promise something that cannot work.
  await expect(games.getByRole('alert')).toHaveCount(0);
});

test('who likes a post signs in first, and comes back to the same page', async ({ page }) => {
  await page.goto('/es');
  const like = card(page, openDay).getByRole('button', { name: 'Me gusta' });
  // Takes the first number in the button's text. If there were none, `count` would be NaN and the
  // comparisons below would fail.
  const count = Number(await like.innerText().then((text) => /\d+/.exec(text)?.[0]));
  await like.click();
  const dialog = page.getByRole('dialog');
  await dialog.getByLabel('Usuario').fill('mem1');
  await dialog.getByLabel('Contraseña', { exact: true }).fill(demoPassword);
  await dialog.getByRole('button', { name: 'Iniciar sesión' }).click();
  await expect(dialog).toBeHidden();
  await expect(page).toHaveURL(/\/es$/);
  // Read after signing in, because this member may like the post already. From a count of 7, the
  // press then leads to 6; otherwise it leads to 8.
  const isLiked = (await like.getAttribute('aria-pressed')) === 'true';
  await like.click();
  await expect(like).toHaveAttribute('aria-pressed', String(!isLiked));
  await expect(like).toContainText(String(isLiked ? count - 1 : count + 1));
  // The new number shows at once, but until it is saved another press does nothing.
  await expect(async () => {
    await like.click();
    await expect(like).toContainText(String(count), { timeout: 1000 });
  }).toPass();
});

test('a like that is not saved goes back', async ({ page, signIn, stubApi }) => {
  await signIn('pla1');
  await page.goto('/es');
  await stubApi(/\/likes$/, { status: 500 });
  const like = card(page, /^Convocatoria abierta/).getByRole('button', { name: 'Me gusta' });
  const before = (await like.textContent())!.trim();
  const refused = page.waitForResponse(/\/likes$/);
  await like.click();
  // Before the press the text already equals `before`. Waiting for the refusal makes the
  // comparison cover the state after the attempt.
  await refused;
  await expect(like).toHaveText(before);
  await expect(page.getByRole('alert')).toBeVisible();
});

test('comments: all earlier ones, each once, and one of your own', async ({ page, signIn, stubApi }) => {
  await signIn('mem1');
  await openPost(page, album);
  const comments = page.getByRole('article').getByRole('listitem');
  const previous = page.getByRole('button', { name: 'Ver comentarios anteriores' });
  await expect(comments).toHaveCount(3);
  const own = 'Yo también estuve allí';
  const field = page.getByRole('textbox', { name: 'Escribe un comentario' });
  const send = page.locator('form', { has: field }).getByRole('button', { name: 'Comentar' });
  await field.fill(own);
  const endFailure = await stubApi(/\/comments$/, { status: 500 });
  await send.click();
  await expect(page.getByRole('alert')).toBeVisible();
  // A comment that could not be sent stays in the field, so that nobody has to write it again.
  await expect(field).toHaveValue(own);
  await endFailure();
  const typing = Promise.withResolvers<void>();
  // The second attempt is held open so that the writer can go on typing before the answer is
  // there.
  await stubApi(/\/comments$/, { until: typing.promise });
  await send.click();
  await field.fill(`${own}. Y otra cosa`);
  typing.resolve();
  await expect(comments.last()).toContainText(own);
  // Just the part that was sent is taken out of the field. From 'Yo también estuve allí. Y otra
  // cosa' the words typed in the meantime remain, beginning with the full stop.
  await expect(field).toHaveValue('. Y otra cosa');
  // These regions speak to screen readers and need not be visible, so the checks ask whether they
  // are attached, not whether they are seen.
  const told = page.locator('body > [aria-live]');
  await expect(told.filter({ hasText: 'Comentario publicado.' })).toBeAttached();

  await previous.click();
  // Three comments and the new one make 4. This press adds five, the next one the last four, which
  // gives 13 and hides the button.
  await expect(comments).toHaveCount(9);
  await previous.click();
  await expect(comments).toHaveCount(13);
  await expect(previous).toBeHidden();
  // The comment added in between must not shift the earlier ones so that one of them is loaded
  // twice: 13 comments need 13 different texts.
  expect(new Set(await comments.locator('.words').allTextContents()).size).toBe(13);

  // The member's own comment is the newest and therefore the last in the list.
  await comments.last().getByRole('button', { name: 'Eliminar comentario' }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Eliminar' }).click();
  await expect(comments).toHaveCount(12);
  await expect(told.filter({ hasText: 'Hecho: Eliminar comentario.' })).toBeAttached();
});

test('visitors see neither name, picture nor page of private people', async ({ page, request, open, callAs }) => {
  interface Person {
    id: string;
    username: string;
    firstName: string;
    lastName: string;
  }
  interface Post {
    card: object;
    user?: Person;
    comments: { user?: Person }[];
  }
  const posts = await callAs<Post[]>(null, 'GET', '/clubs/1/publications');
  // Keeps the content of all the cards as one text. A name that a post itself mentions is not a
  // leak and is left out of the search below.
  const ownWords = JSON.stringify(posts.map(({ card }) => card));
  const ranking = await callAs<{ user: Person }[]>(null, 'GET', '/clubs/1/user/achievements?limit=10');
  // Puts the author of a post and those of its comments into one list; `?? []` drops entries that
  // have no user.
  const writers = posts.flatMap(({ user, comments }) => [{ user }, ...comments]).flatMap(({ user }) => user ?? []);
  // Keyed by id, so somebody who wrote several comments or is also in the ranking appears once.
  const people = new Map([...writers, ...ranking.map(({ user }) => user)].map((person) => [person.id, person]));
  // Without a post by a person, the search for names in the posts would prove little, so the data
  // is checked first.
  expect(posts.some(({ user }) => user)).toBe(true);
  // Must be finished before the pages are fetched, as they are to be built with everybody set to
  // private.
  for (const id of people.keys()) await callAs('adm1', 'PATCH', `/users/${id}`, { dataPrivacy: true });

  const source = await (await request.get('/es')).text();
  await open('/es');
  await expect(page.locator('app-ranking-box li').first()).toContainText('Usuario Privado');
  await expect(page.getByRole('article').getByText('Usuario Privado').first()).toBeVisible();
  // Looks at the HTML from the server and at the document after the scripts have run, since either
  // could show a name that the other hides.
  for (const shown of [source, await page.content()]) {
    expect(shown).toContain('Usuario Privado');
    // A name that is held back must not leave a link or a text behind that is built from missing
    // values.
    expect(shown).not.toContain('/user/undefined');
    expect(shown).not.toContain('undefined undefined');
    for (const { id, username, firstName, lastName } of people.values()) {
      // Covers the folder of the pictures, the link to the person's page and the full name. The
      // closing quote ends the username, so 'ana' is not found in a link to 'anabel'.
      const traces = [`/users/${id}/`, `/user/${username}"`, `${firstName} ${lastName}`];
      // An interview of the club names whom it is about.
      for (const trace of traces.filter((text) => !ownWords.includes(text))) expect(shown).not.toContain(trace);
    }
  }
});

test('pictures open over the whole screen, at the one that was touched', async ({ page }) => {
  await openPost(page, album);
  const address = page.url();
  const pictures = page.locator('app-publication-images').getByRole('button');
  await expect(pictures).toHaveCount(3);
  // Three of the seven pictures are shown, and the last one announces the other four. Touching it
  // opens number 3, not the first that is hidden.
  await expect(pictures.last()).toHaveText('+ 4');
  await pictures.last().click();
  await expect(fullScreen(page)).toContainText('3 / 7');
  await page.keyboard.press('ArrowRight');
  await expect(fullScreen(page)).toContainText('4 / 7');
  const saved = page.waitForEvent('download');
  await fullScreen(page).getByRole('link', { name: 'Descargar' }).click();
  expect((await saved).suggestedFilename()).toMatch(/\.large\.jpg$/);
  await page.keyboard.press('Escape');
  await expect(fullScreen(page)).toHaveCount(0);

  await pictures.first().click();
  await expect(fullScreen(page)).toContainText('1 / 7');
  // The step back has to close the viewer and leave the post where it is, which the unchanged
  // address confirms.
  await page.goBack();
  await expect(fullScreen(page)).toHaveCount(0);
  expect(page.url()).toBe(address);
});

test('a long text unfolds, and its links lead on', async ({ page }) => {
  await page.goto('/es');
  const long = card(page, interview);
  await page.getByRole('button', { name: 'Mostrar más' }).click();
  // `toContainText` reads hidden text as well, so the end of the interview must be absent from the
  // card, not merely out of sight, until it is unfolded.
  await expect(long).not.toContainText('El mejor pase');
  await long.getByRole('button', { name: 'Ver más' }).click();
  await expect(long).toContainText('El mejor pase');
  await expect(long.getByRole('button', { name: 'Ver más' })).toBeHidden();

  await card(page, /^Previa/)
    .getByRole('link', { name: 'calendario de partidos' })
    .click();
  await expect(page).toHaveURL(/\/es\/games(\?|$)/);
});

test('an administrator pins a post of one language, whose text stays as it is', async ({ page, signIn }) => {
  const posts = await (await page.request.get(`${apiUrl}/clubs/2/publications?limit=5`)).json();
  // Looks for a post that no user signed and whose `isSet` is false, as the first action below
  // pins it.
  const { card: content } = posts.find(
    (post: { userId: string | null; isSet: boolean }) => !post.userId && !post.isSet,
  );
  await signIn('adm2', '2');
  await page.goto('/ca');
  const post = card(page, content.title);
  const text = (await post.locator('.text').textContent()) ?? '';
  // Pinning and unpinning both ask for a confirmation, so the entry in the menu and the button in
  // the dialog belong together.
  const choose = async (entry: string) => {
    await runPostAction(post, entry);
    await page.getByRole('dialog').getByRole('button', { name: 'Acceptar' }).click();
  };
  await choose('Fixar la publicació');
  await expect(post).toContainText('Publicació fixada');
  // The page is in Catalan while the post exists in one language. The answer to the pinning must
  // not replace its text with an empty or different one.
  await expect(post.locator('.text')).toHaveText(text);
  await choose('Deixar de fixar la publicació');
  await expect(post).not.toContainText('Publicació fixada');
});

test('what is pressed in a post is large enough on a phone', async ({ page, open, signIn }) => {
  await signIn('adm1');
  await page.setViewportSize({ width: 390, height: 800 });
  await open('/es');
  // `evaluateAll` does not wait for elements. On an empty list `Math.min` gives Infinity, and the
  // check at the end would pass without having measured anything.
  await expect(page.locator('article .tags a').first()).toBeVisible();
  const heights = await page
    .locator('article .tags a, article .quiet, app-publication-comments button, app-carousel .pause')
    .filter({ visible: true })
    .evaluateAll((targets) => targets.map((target) => Math.round(target.getBoundingClientRect().height)));
  // The smallest target decides: with heights of 48, 44 and 40 the result is 40, and the test
  // fails.
  expect(Math.min(...heights)).toBeGreaterThanOrEqual(44);
});
