import { test as base, expect } from '@playwright/test';
import type { APIRequestContext, BrowserContextOptions, Page } from '@playwright/test';
import type { Mail } from '../demo-api/core/mail.ts';
import { clubTimeZone, demoPassword } from '../demo-api/settings.ts';
import { worldHeader } from '../demo-api/world-header.ts';
import { deployment } from '../src/environments/deployment.ts';
import { drawLate } from './draw-late.ts';
import { moveBrowserClock } from './moved-clock.ts';

export { demoPassword, expect };
export const apiUrl = deployment.api.URL;

// The dates that tests write are those of the browser.
process.env['TZ'] = clubTimeZone;

/** `test.use` these options where many screens are only looked at, because their animations would take time. */
export const withoutMotion = { contextOptions: { reducedMotion: 'reduce' } } as const;

type Method = 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE';

interface Stub {
  /** Stubs only the calls with this method. */
  method?: Method;
  status?: number;
  json?: unknown;
  /** Delays the call by this many milliseconds. */
  wait?: number;
  /** Holds the call back until this promise resolves. */
  until?: Promise<unknown>;
  /** Fails the call the way a lost connection does. */
  abort?: boolean;
  /** Carries the call out and loses its response. */
  lost?: boolean;
}

export type CallAs = Fixtures['callAs'];

export interface Fixtures {
  /**
   * Selects the test's own copy of the demo data, so it may change anything and cleans up nothing. Every page and request
   * of the test sends this header. Playwright's option `extraHTTPHeaders` would drop it: pass other headers per request or
   * with `page.setExtraHTTPHeaders`.
   */
  worldHeaders: Record<string, string>;
  /** Signs anybody in, by user name or id, as if they had done so on an earlier visit. Call it before opening a page. */
  signIn: (username: string, clubId?: string) => Promise<void>;
  /** Opens a URL and waits until its screen is hydrated, so that typed text is not lost. */
  open: (url: string) => Promise<void>;
  /** Opens another person's browser, with a session of its own, in the test's copy of the demo data. */
  openBrowser: (options?: BrowserContextOptions) => Promise<Page>;
  /** Calls the API as anybody (null: as a visitor) and returns the JSON response. An error status fails the test. */
  callAs: <T = Json>(username: string | null, method: Method, path: string, data?: object) => Promise<T>;
  /** Returns the mails sent to an address, newest first. Their links are paths, ready for `open`, or empty. */
  mailsTo: (address: string) => Promise<(Mail & { link: string })[]>;
  /** Fails, delays or answers this page's API calls whose path and query match. Returns a function that ends the stub. */
  stubApi: (path: RegExp, stub: Stub) => Promise<() => Promise<void>>;
  /**
   * Fails or delays calls inside the demo API, so the rendering server's calls are hit too. In `path`, "*" matches any
   * text. Returns a function that ends the disturbance.
   */
  disturbApi: (path: string, how: Pick<Stub, 'method' | 'status' | 'wait'>) => Promise<() => Promise<void>>;
  /** Ends every session on the platform, as if they had expired. */
  endSessions: () => Promise<void>;
}

// eslint-disable-next-line @typescript-eslint/no-explicit-any
type Json = any;

export const test = base.extend<Fixtures>({
  // eslint-disable-next-line no-empty-pattern -- The pattern names the fixtures that this one needs.
  worldHeaders: async ({}, use) => {
    const response = await fetch(`${apiUrl}/dev/worlds`, { method: 'POST' });
    if (!response.ok) throw new Error(`The demo API created no world (${response.status}). Restart it.`);
    const { id } = await response.json();
    await use({ [worldHeader]: id });
    await fetch(`${apiUrl}/dev/worlds/${id}`, { method: 'DELETE' });
  },

  context: async ({ context, worldHeaders }, use) => {
    await context.setExtraHTTPHeaders(worldHeaders);
    await moveBrowserClock(context);
    await use(context);
  },

  /** Has no session and no cookies of the page. */
  request: async ({ playwright, baseURL, worldHeaders }, use) => {
    const request = await playwright.request.newContext({ baseURL, extraHTTPHeaders: worldHeaders });
    await use(request);
    await request.dispose();
  },

  /** An uncaught error in the page fails the test, whatever the page shows. */
  page: async ({ page }, use) => {
    const errors: Error[] = [];
    page.on('pageerror', (error) => errors.push(error));
    await drawLate(page);
    findConfirmations(page);
    await use(page);
    expect(errors, 'errors thrown in the page').toEqual([]);
  },

  signIn: ({ page, request }, use) =>
    use(async (username, clubId = '1') => {
      const session = await send(request, 'POST', '/dev/sessions', { username, clubId });
      // Local storage can only be written from a page of the same origin; an image is the cheapest one.
      await page.goto('/assets/img/icon.png');
      await page.evaluate(
        (values) => {
          sessionStorage.removeItem('current_club_id');
          Object.assign(localStorage, values);
        },
        {
          currentUser: JSON.stringify(session),
          current_club_id: clubId,
          cookies_acceptance: JSON.stringify({ status: 'accepted' }),
        },
      );
    }),

  open: ({ page }, use) =>
    use(async (url) => {
      await page.goto(url);
      await hydration(page);
    }),

  openBrowser: async ({ browser, worldHeaders }, use) => {
    const pages: Page[] = [];
    const errors: Error[] = [];
    await use(async (options) => {
      const page = await browser.newPage({ extraHTTPHeaders: worldHeaders, ...options });
      page.on('pageerror', (error) => errors.push(error));
      await moveBrowserClock(page.context());
      await drawLate(page);
      findConfirmations(page);
      pages.push(page);
      return page;
    });
    await Promise.all(pages.map((page) => page.close()));
    expect(errors, 'errors thrown in the other browsers').toEqual([]);
  },

  callAs: ({ request }, use) =>
    use(async (username, method, path, data) => {
      const session = username && (await send(request, 'POST', '/dev/sessions', { username }));
      return send(request, method, path, data, session?.token);
    }),

  mailsTo: ({ request }, use) =>
    use(async (address) => {
      const { mails }: { mails: Mail[] } = await send(request, 'GET', '/dev/state');
      return mails
        .filter(({ to }) => to === address)
        .map((mail) => ({ ...mail, link: mail.link?.slice(new URL(mail.link).origin.length) ?? '' }));
    }),

  stubApi: ({ page }, use) =>
    use(async (path, { method, json, status = json === undefined ? 0 : 200, wait = 0, until, abort, lost }) => {
      const matches = (url: URL) => url.origin === apiUrl && path.test(url.pathname + url.search);
      await page.route(matches, async (route) => {
        const called = route.request().method();
        if (called === 'OPTIONS' || (method && called !== method)) return route.fallback();
        if (wait) await new Promise((resolve) => setTimeout(resolve, wait));
        await until;
        if (lost) await route.fetch();
        if (abort || lost) return route.abort('connectionfailed');
        if (!status) return route.fallback();
        return route.fulfill({
          status,
          json: json ?? { message: 'EDISTURBED' },
          headers: { 'Access-Control-Allow-Origin': '*' },
        });
      });
      return () => page.unroute(matches);
    }),

  disturbApi: ({ request }, use) =>
    use(async (path, { method, ...how }) => {
      const { id } = await send(request, 'POST', '/dev/disturbances', { path, verb: method, ...how, once: false });
      return () => send(request, 'DELETE', `/dev/disturbances/${id}`);
    }),

  endSessions: ({ request }, use) => use(() => send(request, 'DELETE', '/dev/sessions')),
});

/** Until then a click on a link loads a new document. Angular removes `ngh` from what the server has drawn. */
export const hydration = (page: Page) =>
  page.waitForFunction(
    () => document.querySelector('router-outlet + *') && !document.querySelector('router-outlet + [ngh]'),
    undefined,
    // By default it looks once per frame, which makes the page draw all of them.
    { polling: 100 },
  );

/** Makes the role "dialog" find confirmations too, whose own role is "alertdialog". */
function findConfirmations(page: Page): void {
  const getByRole = page.getByRole.bind(page);
  page.getByRole = (role, options) =>
    role === 'dialog' ? getByRole(role, options).or(getByRole('alertdialog', options)) : getByRole(role, options);
}

/** Keeps scripts or other files of the application from arriving until the returned function is called. */
export async function holdFiles(page: Page, path: string | RegExp): Promise<() => void> {
  const { promise, resolve } = Promise.withResolvers<void>();
  await page.route(path, (route) => promise.then(() => route.fallback()));
  return resolve;
}

/** Calls the API as the person who is signed in on the page. */
export async function call<T = Json>(page: Page, method: string, path: string, data?: object): Promise<T> {
  const { token } = await page.evaluate(() => JSON.parse(localStorage.getItem('currentUser')!));
  return send(page.request, method, path, data, token);
}

async function send(request: APIRequestContext, method: string, path: string, data?: object, token?: string) {
  const response = await request.fetch(apiUrl + path, { method, data, headers: token ? { Authorization: token } : {} });
  if (!response.ok()) throw new Error(`${method} ${path}: ${response.status()} ${await response.text()}`);
  return response.json();
}
