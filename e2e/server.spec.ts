/*
 * Tests the rendering server over HTTP: caching, redirects, refusals, failures of the platform,
 * shutdown and heavy load. Many tests use the server behind the fixtures, while those that need
 * special settings, signals, broken output or a crowd start their own process on a fixed port.
 * Such processes are collected in one shared list, which is emptied and killed after each test.
 * The platform is slowed or broken through disturbApi, and its own record of requests shows what a
 * page has cost.
 */
import type { APIRequestContext } from '@playwright/test';
import { spawn } from 'node:child_process';
import type { ChildProcess, ChildProcessWithoutNullStreams, StdioOptions } from 'node:child_process';
import { once } from 'node:events';
import { cpSync, openSync, rmSync, symlinkSync } from 'node:fs';
import { request as send } from 'node:http';
import { resolve } from 'node:path';
import { setTimeout } from 'node:timers/promises';
import { expect, test } from './fixtures.ts';

const started: ChildProcess[] = [];
// A test that fails must not leave its port taken.
test.afterEach(() => started.splice(0).forEach((server) => server.kill()));

/** Starts another rendering server, which reads the test's copy of the demo data. */
function startProcess(folder: string, port: number, settings = {}, stdio?: StdioOptions) {
  // The imported module runs before the server's own code. The port comes last in the environment,
  // so neither the inherited variables nor the settings can replace it.
  const server = spawn('node', ['--import', './e2e/forward-world.ts', `${folder}/server/server.mjs`], {
    env: { ...process.env, ...settings, PORT: String(port) },
    stdio,
  });
  // Registered at once, before anybody waits for output, so that a server that never becomes ready
  // is killed as well.
  started.push(server);
  return server;
}

/**
 * Resolves with the first output on stdout, which serves as the sign that the server is ready. It
 * passes no stdio, so Node creates the pipes that the cast relies on. A process with other outputs
 * has to use startProcess and find out by itself when it can ask.
 */
async function startServer(folder: string, port: number, settings = {}) {
  const server = startProcess(folder, port, settings) as ChildProcessWithoutNullStreams;
  await once(server.stdout, 'data');
  return server;
}

/**
 * Redirects are not followed, so that the tests see the status and the location of the first
 * answer instead of the page behind it.
 */
const get = (request: APIRequestContext, address: string, headers = {}) =>
  request.get(address, { maxRedirects: 0, headers });

test('pages and scripts are compressed, and only versioned files are kept', async ({ request }) => {
  const home = await get(request, '/es', { 'Accept-Encoding': 'gzip' });
  expect(home.headers()).toMatchObject({ 'content-encoding': 'gzip', 'cache-control': 'no-cache' });
  // The names of the built files change with their content, so they are read from the page and
  // from its Link header rather than written here.
  const main = '/' + /main-[\w-]+\.js/.exec(await home.text())![0];
  const font = /<([^>]+)>; rel=preload; as=font/.exec(home.headers()['link'])![1];
  expect((await get(request, main, { 'Accept-Encoding': 'gzip' })).headers()['content-encoding']).toBe('gzip');

  // The script itself may be kept for a year, but a refusal under the same address may not, or a
  // cache could go on serving the error in place of the file.
  for (const [name, value, status] of [
    ['If-Match', '"other"', 412],
    ['Range', 'bytes=99999999-', 416],
  ] as const) {
    const refusal = await get(request, main, { [name]: value });
    expect([refusal.status(), refusal.headers()['cache-control']]).toEqual([status, 'no-cache']);
  }

  // The same style sheet is in both lists: with a version in its query it may be kept for a year
  // (31536000 seconds), and without one it must be checked again.
  for (const address of [main, font, '/rich-text.css?v=1']) {
    expect((await get(request, address)).headers()['cache-control'], address).toContain('max-age=31536000');
  }
  for (const address of ['/rich-text.css', '/assets/img/icon.png', '/favicon.ico', '/index.csr.html', '/robots.txt']) {
    const file = await get(request, address);
    expect([file.status(), file.headers()['cache-control']], address).toEqual([200, 'no-cache']);
  }
});

for (const [path, shown] of [
  ['/es/admin/accounting/transactions/all', '.content-row'],
  ['/es/admin/calendar/view', '.calendar-entry'],
]) {
  test(`the source of ${path} names the scripts that it needs`, async ({ page, signIn }) => {
    await signIn('adm1');
    const fetched: string[] = [];
    // The match has no groups, so spreading it adds just the file name, and a request for anything
    // else adds nothing. A script with a query behind its name is not counted.
    page.on('request', (request) => fetched.push(...(/[\w-]+\.js$/.exec(request.url()) ?? [])));
    const source = await (await page.goto(path))!.text();
    await expect(page.locator(shown).first()).toBeVisible();
    // The texts of the language, and what the page itself loads later.
    const others = fetched.filter((name) => !source.includes(name));
    // Some scripts may be absent from the source, but fewer than half: of 40 fetched, 19 may be
    // missing and 20 may not.
    expect(others.length, others.join(' ')).toBeLessThan(fetched.length / 2);
  });
}

for (const { user, path, shown, reads } of [
  {
    user: 'adm1',
    path: '/es/admin/accounting/transactions',
    shown: '.content-row',
    reads: ['/clubs/1', '/clubs/1/filter/tableModel/Transactions'],
  },
  { user: 'adm1', path: '/es/admin/teams', shown: '.content-row', reads: ['/clubs/1', '/seasons'] },
  {
    user: 'adm1',
    path: '/es/admin/calendar',
    shown: '.calendar-entry',
    reads: ['/games', '/clubs/1/calendar/events/optimize/final', '/clubs/1/users_birthday'],
  },
  {
    user: 'coa1',
    path: '/es/team/11/attendance/e3/create',
    shown: 'main [role=radiogroup]',
    reads: ['/clubs/1', '/clubs/1/teams/11/players'],
  },
]) {
  test(`${path} asks the platform before its scripts have arrived, and for none of that twice`, async ({
    page,
    signIn,
  }) => {
    await page.setViewportSize({ width: 390, height: 844 });
    await signIn(user);
    const asked: string[] = [];
    page.on('request', (request) => {
      if (['fetch', 'xhr'].includes(request.resourceType())) asked.push(request.url());
    });
    // The promise runs its function immediately, so the empty function has been replaced by the
    // real resolver before the route is set up.
    let letArrive = () => {};
    const mayArrive = new Promise<void>((resolve) => (letArrive = resolve));
    await page.route('**/main-*.js', async (route) => {
      await mayArrive;
      await route.continue();
    });
    // The load event would wait for the main script, which is held until the early calls have been
    // seen, so the test goes on as soon as the answer begins.
    const response = await page.goto(path, { waitUntil: 'commit' });
    expect(response!.request().redirectedFrom()).toBeNull();
    const paths = () => asked.map((url) => new URL(url).pathname);
    await expect.poll(paths).toEqual(expect.arrayContaining(reads));
    // Takes out the early calls and leaves the list empty for those that follow. Whole addresses
    // are kept, so that below a call counts as repeated only if its query is the same too.
    const early = asked.splice(0);
    letArrive();
    await expect(page.locator(shown).first()).toBeVisible();
    expect(asked.filter((url) => early.includes(url))).toEqual([]);
  });
}

test('a missing file is missing, and other addresses lead to a page of this site', async ({ request, baseURL }) => {
  for (const [address, status, location] of [
    ['/chunk-NOPE1234.js', 404],
    ['/assets/img/nope.png', 404],
    ['/assets/nope.js', 404],
    ['/wp-login.php', 404],
    ['/.env', 404],
    ['/es/sitemap.xml', 404],
    ['/index.php', 302, '/es'],
    ['/antigua', 301, '/es/registrations/public/list'],
    ['/noticias.html', 302, '/es'],
    ['/es/content', 302, '/es'],
    ['/(x://y)', 302, '/es'],
    ['/es/games(aux:a)', 302, '/es'],
    ['//elsewhere.example/x', 301, '/elsewhere.example/x'],
    ['/team/11?x=1', 302, '/es/team/11/roster?x=1'],
    ['/games/20001', 302, '/es/games/20001/stadistics'],
    ['/?utm_campaign=50%', 301, '/?utm_campaign=50%25'],
    ['/a%F1o.html', 301, '/a%C3%B1o.html'],
  ] as const) {
    // The address is joined to the base as text. Passed alone, one that starts with two slashes
    // would be taken for another host and never reach this server. For the entries without a
    // location, the expected value is undefined, which means that the answer must not carry that
    // header.
    const answer = await get(request, baseURL + address);
    const { location: target, 'cache-control': caching } = answer.headers();
    expect([answer.status(), target, caching], address).toEqual([status, location, 'no-cache']);
  }
});

test('crawlers learn each page’s own address, its picture, and whether the club wants to be found', async ({
  request,
  callAs,
}) => {
  const head = async (address: string) => {
    const source = await (await request.get(address)).text();
    // Takes the first group of the pattern and cuts off the local host with its port, so that the
    // expected values do not depend on where the server runs. A missing tag gives undefined and
    // fails the comparison.
    const found = (shape: RegExp) => shape.exec(source)?.[1].replace(/^http:\/\/localhost(:\d+)?/, '');
    return {
      canonical: found(/<link class="urlCanonical"[^>]* href="([^"]*)"/),
      image: found(/property="og:image" content="([^"]*)"/),
      robots: found(/name="robots" content="([^"]*)"/),
    };
  };
  const image = '/clubs/1/seo/image.jpg';
  const robots = 'index,follow';
  for (const [address, canonical] of [
    ['/es/more', '/es/more'],
    ['/es/registrations/public/list', '/es/registrations/public/list'],
  ]) {
    expect(await head(address), address).toEqual({ canonical, image, robots });
  }
  expect(await head('/es/user/pla1')).toMatchObject({ canonical: '/es/user/pla1/teams', robots });
  expect(await head('/es/user/private1')).toMatchObject({ robots: 'noindex' });
  // This comes last because it changes the setting for the whole club, and the pages above must
  // still be open to crawlers.
  await callAs('adm1', 'PATCH', '/clubs/1/seo', { index: false });
  expect(await head('/es')).toMatchObject({ canonical: '/es', robots: 'noindex' });
});

test('an address that stands for another page shows it at once, and the browser changes the address', async ({
  page,
  callAs,
}) => {
  const pages = {
    '/?utm_source=poster': '/es?utm_source=poster',
    '/es/team?x=1': '/es/team/select?x=1',
    '/es/team/11': '/es/team/11/roster',
    '/es/games/20001?x=1': '/es/games/20001/stadistics?x=1',
  };
  for (const [address, target] of Object.entries(pages)) {
    const response = await page.goto(address);
    // The first answer must already be the page, with no redirect before it. The new address that
    // is expected next can therefore come only from the browser.
    expect([response!.status(), response!.request().redirectedFrom()], address).toEqual([200, null]);
    await expect(page).toHaveURL(target);
  }
  const { requests } = await callAs<{ requests: { path: string }[] }>(null, 'GET', '/dev/state');
  // One call for the club per visit, so four here. More would mean that the server had started a
  // page twice or that the browser had repeated the call.
  expect(requests.filter(({ path }) => path === '/club')).toHaveLength(Object.keys(pages).length);
});

test('a redirect costs no page', async ({ request, callAs }) => {
  await get(request, '/noticias.html');
  const { requests } = await callAs<{ requests: { path: string }[] }>(null, 'GET', '/dev/state');
  // The home page, where this redirect leads, cannot be drawn without the publications. That
  // nobody asked for them shows that the answer was given without drawing it.
  expect(requests.map(({ path }) => path)).not.toContain('/clubs/1/publications');
});

test('a server tells whether it can draw pages without asking the platform', async ({ request, callAs }) => {
  expect((await get(request, '/healthz')).status()).toBe(200);
  const { requests } = await callAs<{ requests: object[] }>(null, 'GET', '/dev/state');
  expect(requests).toEqual([]);
});

test('a passing failure gets no lasting answer', async ({ request, disturbApi }) => {
  // Without the club's list of redirects this address still leads somewhere, but with 302 instead
  // of its usual 301, which browsers may remember and which would outlast the failure.
  await disturbApi('/clubs/1/redirects*', { status: 500 });
  expect((await get(request, '/antigua')).status()).toBe(302);

  const end = await disturbApi('/clubs/1/publications*', { status: 500 });
  expect((await get(request, '/es')).status()).toBe(503);
  // The redirect does not depend on the publications, so it still works while the home page itself
  // answers 503.
  expect((await get(request, '/noticias.html')).status()).toBe(302);
  // The publications must work again before the next failure is set, so that the 503 answers below
  // come from the missing club alone.
  await end();
  await disturbApi('/club*', { status: 500 });
  for (const address of ['/es', '/es/club/contact', '/es/publication/7001']) {
    expect((await get(request, address)).status(), address).toBe(503);
  }
});

test('what does not exist is not found', async ({ request }) => {
  for (const page of ['publication/999999', 'registrations/public/999999', 'team/999999/roster', 'category/none/all']) {
    expect((await get(request, `/es/${page}`)).status(), page).toBe(404);
  }
});

test('requests that no browser makes are refused without an error', async () => {
  // The forwarded headers count only when they are named here, which is why this test needs a
  // server of its own.
  const env = { NG_TRUST_PROXY_HEADERS: 'x-forwarded-host,x-forwarded-proto' };
  await startServer('dist/club', 4313, env);
  for (const [method, headers, status, path = '/es'] of [
    ['TRACE', {}, 405],
    ['GET', { host: 'local host' }, 400],
    ['GET', { host: 'me@localhost' }, 400],
    ['GET', { 'x-forwarded-host': 'local host' }, 400],
    ['GET', { 'x-forwarded-proto': 'ftp' }, 400],
    ['GET', {}, 400, 'http://elsewhere.example/x'],
  ] as const) {
    // Node's plain client sends the method, the host and even a whole address as the path just as
    // they are given. Entries without a path ask for the Spanish home page.
    const sent = send({ port: 4313, path, method, headers }).end();
    const [answer] = await once(sent, 'response');
    expect(answer.statusCode, `${method} ${path} ${JSON.stringify(headers)}`).toBe(status);
    // The body is of no interest, but it has to be consumed, or the response would never end and
    // its connection would stay open.
    answer.resume();
  }
});

test('no link to this site leads to another', async ({ baseURL }) => {
  for (const [path, location] of [
    ['//elsewhere.example/%', '/elsewhere.example/%25'],
    ['/\\elsewhere.example/%', '/elsewhere.example/%25'],
    ['/\\elsewhere.example/x', '/elsewhere.example/x'],
    ['//user@elsewhere.example/?sale=50%', '/user@elsewhere.example/?sale=50%25'],
    ['/es/%2e%2e//elsewhere.example/x', '/elsewhere.example/x'],
    ['http://elsewhere.example/%', '/http://elsewhere.example/%25'],
  ]) {
    // A client of a higher level would tidy the address up.
    const [answer] = await once(send({ port: new URL(baseURL!).port, path }).end(), 'response');
    // Browsers read a location that starts with two slashes, or with a slash and a backslash, as
    // another host. Each expected one therefore starts with a single slash, which keeps the rest
    // as a path of this site. A lone percent sign comes back as %25.
    expect([answer.statusCode, answer.headers.location], path).toEqual([301, location]);
    answer.resume();
  }
});

test('a server draws every page although a new version has taken the place of its scripts', async ({
  worldHeaders,
}) => {
  const folder = test.info().outputPath('club');
  // The server's part is a real copy because it is deleted below, while the browser's part is only
  // linked. The link needs an absolute target, since a relative one would be resolved from the
  // folder of the link.
  cpSync('dist/club/server', `${folder}/server`, { recursive: true });
  symlinkSync(resolve('dist/club/browser'), `${folder}/browser`, 'junction');
  const server = await startServer(folder, 4398);
  let errors = '';
  server.stderr.on('data', (text) => (errors += text));
  // The server is already running at this point. From here on, a page that needed a script not yet
  // loaded would fail to import it.
  rmSync(`${folder}/server`, { recursive: true });
  for (const page of ['games', 'team/select', 'team/11/roster', 'registrations/public/1101']) {
    const answer = await fetch(`http://localhost:4398/es/${page}`, { headers: worldHeaders });
    expect(answer.status, page).toBe(200);
    // The status alone is not enough: a problem that was only logged would show up here.
    expect(errors, page).toBe('');
  }
});

test('a visitor who leaves is no error, and a server that is stopped finishes its pages', async ({
  worldHeaders,
  disturbApi,
}) => {
  const port = 4399;
  // Many deployments name the version in use by a link.
  const current = test.info().outputPath('current');
  symlinkSync(resolve('dist/club'), current, 'junction');
  const server = await startServer(current, port);
  // The listener is added long before the signal, so that the exit cannot happen unheard.
  const ended = once(server, 'exit');
  const ask = (url: string, signal?: AbortSignal) =>
    fetch(`http://localhost:${port}${url}`, { headers: worldHeaders, signal });
  let errors = '';
  server.stderr.on('data', (text) => (errors += text));
  // One visitor leaves before the club is known, the other before its news are.
  for (const call of ['/club*', '/clubs/1/publications*']) {
    const end = await disturbApi(call, { wait: 1500 });
    // The visitor gives up after 500 ms while the platform's answer takes 1500 ms, so the server
    // is left in the middle of its work. The delay is lifted before the next round, which then
    // waits at its own call alone.
    await expect(ask('/es', AbortSignal.timeout(500))).rejects.toThrow();
    await end();
  }
  await disturbApi('/clubs/1/publications*', { wait: 1500 });
  const page = ask('/es');
  // Half a second lets the page get under way, and about a second of the platform's delay is left
  // when the signal arrives. Without this pause the server could stop before it had accepted the
  // request.
  await setTimeout(500);
  server.kill('SIGTERM');
  const isOpen = () =>
    ask('/favicon.ico').then(
      () => true,
      () => false,
    );
  // New connections have to be refused while the page asked for above is still being finished.
  await expect.poll(isOpen).toBe(false);
  // Some supervisors tell the whole group, whose first process passes it on.
  server.kill('SIGTERM');
  expect((await page).status).toBe(200);
  // Code 0 without a signal means that the process ended by itself. One that the second signal had
  // killed would give null and SIGTERM.
  expect(await ended).toEqual([0, null]);
  expect(errors).toBe('');
});

test('a log that loses its reader or fills its disk stops no page', async ({ worldHeaders }) => {
  const unread = await startServer('dist/club', 4396);
  // With the reading ends closed, whatever this server writes to its outputs from now on fails.
  unread.stdout.destroy();
  unread.stderr.destroy();
  // On Linux, each write to this device fails as if the disk were full.
  const fullDisk = openSync('/dev/full', 'w');
  // The outputs go to a file here, so there is no pipe whose first line could be awaited. The poll
  // below finds out when the server is ready.
  startProcess('dist/club', 4395, {}, ['ignore', fullDisk, fullDisk]);
  for (const port of [4396, 4395]) {
    // A connection that fails counts as status 0 instead of throwing, so that the poll can go on
    // until the server listens.
    const ask = (path: string) =>
      fetch(`http://localhost:${port}${path}`, { headers: worldHeaders, redirect: 'manual' }).then(
        ({ status }) => status,
        () => 0,
      );
    await expect.poll(() => ask('/healthz')).toBe(200);
    // Each of these writes a line.
    for (let line = 0; line < 4; line++) expect(await ask(`/missing/${line}`)).toBe(302);
    expect(await ask('/es')).toBe(200);
  }
});

test('a burst gets its pages, and the browser draws those that would take the server too long', async ({
  page,
  worldHeaders,
  disturbApi,
}) => {
  await startServer('dist/club', 4394);
  const visit = (path: string, signal?: AbortSignal) =>
    fetch(`http://localhost:4394${path}`, { headers: worldHeaders, redirect: 'manual', signal });
  // Each page now waits two seconds for the club, so the visits pile up instead of being finished
  // one after another.
  const endWait = await disturbApi('/club*', { wait: 2000 });
  let body = '';
  for (const address of ['/', '/es/admin/missing']) {
    const crowd = new AbortController();
    const visits = Array.from({ length: 400 }, (_, visitor) => visit(`${address}?visitor=${visitor}`, crowd.signal));
    // Resolves with the first visit that is refused with 503. Other answers are turned into
    // rejections, which Promise.any passes over, and if nobody is refused, it rejects and the test
    // fails.
    const refused = await Promise.any(
      visits.map(async (visited) => ((await visited).status === 503 ? visited : Promise.reject())),
    );
    expect(refused.headers.get('retry-after'), address).toBe('10');
    // The body has to be read before the crowd is aborted, because the same signal would also cut
    // off this answer.
    body = await refused.text();
    crowd.abort();
    // Aborted visits reject. Waiting for all of them handles those rejections and keeps this crowd
    // from running into the next one.
    await Promise.allSettled(visits);
  }
  await endWait();

  const laterCrowd = new AbortController();
  let drawn = 0;
  // The counter rises as each visit is answered, which allows the check below to see how far the
  // crowd has come. The differing queries make each visit an address of its own.
  const pages = Array.from({ length: 250 }, (_, visitor) =>
    visit(`/es?visitor=${visitor}`, laterCrowd.signal).then(() => drawn++),
  );
  // A balancer would give up a server that responds only after its visitors.
  expect((await visit('/healthz')).status).toBe(200);
  // The health check has to overtake the crowd: when its answer is there, fewer than half of the
  // 250 visits may have been served.
  expect(drawn).toBeLessThan(125);
  laterCrowd.abort();
  await Promise.allSettled(pages);

  // Here 300 visitors ask for one and the same address with the platform at normal speed, and none
  // of them may be refused.
  const answers = await Promise.all(Array.from({ length: 300 }, () => visit('/')));
  expect(new Set(answers.map(({ status }) => status))).toEqual(new Set([200]));

  // The refusal's body, taken from the last round above, is served for a different page. It must
  // therefore be general enough for the browser to draw whatever page the address names, despite
  // the status 503.
  await page.route('**/es/club/sponsors', (route) => route.fulfill({ status: 503, contentType: 'text/html', body }));
  await page.goto('/es/club/sponsors');
  await expect(page.locator('#main-content')).toContainText('Patrocinadores');
});
