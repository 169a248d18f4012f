import { test as base, expect } from '@playwright/test';
import type { Page } from '@playwright/test';
import { demoPassword, userKey } from '../demo-api/settings.ts';
import { deployment } from '../src/environments/deployment.ts';
import { encipher } from '../src/app/core/encipher.ts';

export { demoPassword, expect };
export const apiUrl = deployment.api.URL;

interface Fixtures {
  /** Signs a demo person in before the first page opens, as if they had done so on an earlier visit. */
  signIn: (username: string, clubId?: string) => Promise<void>;
  /** Lets the calls whose path matches fail, wait or answer something else, in this page only. Gives back how to end it. */
  stubApi: (path: RegExp, how: { status?: number; wait?: number; json?: unknown }) => Promise<() => Promise<void>>;
}

/** A page that throws fails its test, whatever it shows. */
export const test = base.extend<Fixtures>({
  page: async ({ page }, use) => {
    const errors: Error[] = [];
    page.on('pageerror', (error) => errors.push(error));
    await use(page);
    expect(errors, 'errors thrown in the page').toEqual([]);
  },
  signIn: async ({ page, request }, use) => {
    await use(async (username, clubId = '1') => {
      const credentials = { username, password: encipher(demoPassword, userKey) };
      const answer = await request.post(`${apiUrl}/auth/localEncrypt/token`, { data: { clubId, credentials } });
      const { token, user, userPermissions } = await answer.json();
      const me = { ...user, permissions: userPermissions ?? user.permissions };
      await page.goto('/assets/img/icon.png');
      await store(page, {
        currentUser: JSON.stringify({ me, token }),
        current_club_id: clubId,
        cookies_acceptance: JSON.stringify({ status: 'accepted' }),
      });
    });
  },
  stubApi: async ({ page }, use) => {
    await use(async (path, { json, status = json === undefined ? 0 : 200, wait = 0 }) => {
      const isMeant = (url: URL) => url.origin === apiUrl && path.test(url.pathname + url.search);
      await page.route(isMeant, async (route) => {
        if (route.request().method() === 'OPTIONS') return route.continue();
        if (wait) await new Promise((resolve) => setTimeout(resolve, wait));
        if (!status) return route.continue();
        return route.fulfill({
          status,
          json: json ?? { message: 'EDISTURBED' },
          headers: { 'Access-Control-Allow-Origin': '*' },
        });
      });
      return () => page.unroute(isMeant);
    });
  },
});

/** Speaks to the platform as the person whose session the page has. */
export async function call<T>(page: Page, method: string, path: string, data?: object): Promise<T> {
  const { token } = await page.evaluate(() => JSON.parse(localStorage.getItem('currentUser')!));
  const answer = await page.request.fetch(apiUrl + path, { method, data, headers: { Authorization: token } });
  expect(answer.ok(), `${method} ${path}`).toBe(true);
  return answer.json();
}

async function store(page: Page, values: Record<string, string>): Promise<void> {
  await page.evaluate((entries) => {
    for (const [key, value] of entries) localStorage.setItem(key, value);
  }, Object.entries(values));
}
