import type { Locator, Page, Request } from '@playwright/test';
import { hydration } from './fixtures.ts';

/** A player's inbox in the demo holds a notice about this game, which was deleted since. Looking it up must fail. */
const deletedGame = '/games/999999';
/** The calendars ask for the sheet of each training, which coming ones do not have yet. */
const missingSheet = /^404 for .*\/training\//;

/** How long nothing may load before a screen counts as complete, in milliseconds. */
const calm = 120;
const patience = 15_000;

/** Follows menus and tab bars inside one running application, and notes what goes wrong on the way. */
export class MenuWalk {
  /** Each fault starts with the link that led to it. */
  readonly faults = new Set<string>();
  readonly followed = new Set<string>();

  private readonly page: Page;
  private readonly lookFor: (page: Page) => Promise<string[]>;
  /** The path of the screen that first had each title. */
  private readonly titles = new Map<string, string>();
  private readonly loading = new Set<Request>();
  private lastLoad = 0;
  private link = 'the first page';

  /** `lookFor` may name further faults of a screen that is complete. */
  constructor(page: Page, lookFor: (page: Page) => Promise<string[]> = async () => []) {
    this.page = page;
    this.lookFor = lookFor;
    const isOwn = (url: string) => new URL(url).hostname.endsWith('localhost');
    const end = (request: Request) => {
      if (this.loading.delete(request)) this.lastLoad = Date.now();
    };
    page.on('request', (request) => {
      if (['fetch', 'xhr', 'script'].includes(request.resourceType()) && isOwn(request.url()))
        this.loading.add(request);
    });
    page.on('requestfinished', end);
    page.on('requestfailed', end);
    page.on('response', (response) => {
      if (response.status() >= 400) this.note(`${response.status()} for ${response.url()}`);
    });
    page.on('console', (message) => {
      // The browser also logs every failed response, and the files of other sites, which tests cannot reach.
      const isOfNetwork = message.text().startsWith('Failed to load resource');
      if (message.type() === 'error' && !isOfNetwork) this.note(`console: ${message.text()}`);
    });
  }

  /** Loads the application anew at a URL, and follows the tabs there. */
  async start(url: string): Promise<void> {
    this.link = url;
    await this.page.goto('about:blank');
    this.loading.clear();
    await this.page.goto(url);
    await hydration(this.page);
    await this.inspect(url);
    await this.followTabs();
  }

  /** Follows every link of a menu, and the tabs of each screen. `reveal` shows a menu that following a link hides. */
  async followMenu(menu: Locator, reveal?: () => Promise<unknown>): Promise<void> {
    await reveal?.();
    for (const href of await linksOf(menu)) {
      if (this.followed.has(href)) continue;
      if (!(await menu.locator(`a[href="${href}"]`).count())) await reveal?.();
      await this.follow(menu, href);
      await this.followTabs();
    }
  }

  /** Follows one link of a menu. Returns once its screen is complete. */
  async follow(menu: Locator, href: string): Promise<void> {
    this.link = href;
    this.followed.add(href);
    // A synthetic click also reaches the entries of a closed submenu; frame.spec.ts tests how menus open.
    await menu.locator(`a[href="${href}"]`).first().dispatchEvent('click');
    await this.inspect(href);
  }

  /** Opens the first record of the list that shows, and follows its tabs. */
  async openFirstRecord(): Promise<void> {
    this.link += ', first record';
    await this.page.locator('.content-row > .role-name').first().click();
    await this.page.locator('app-record-tab-bar:visible').waitFor({ timeout: patience });
    await this.inspect();
    await this.followTabs();
  }

  private async followTabs(): Promise<void> {
    const bars = this.page.locator('app-navbar-tabs:visible');
    for (;;) {
      // The innermost bar comes first, since it goes away with its page. An arrow that leads back has a label.
      const hrefs = await hrefsOf(bars.locator('a:not([aria-label])'));
      const open = hrefs.filter((href) => !this.followed.has(href));
      const next = open.find((href) => href.startsWith(`${this.link}/`)) ?? open[0];
      if (!next) return;
      this.link = next;
      this.followed.add(next);
      const tab = bars.locator(`a[href="${next}"]`).first();
      await tab.dispatchEvent('click');
      await this.inspect(next);
      if ((await tab.count()) && !(await tab.getAttribute('aria-current'))) this.note('the tab is not marked');
    }
  }

  /** Waits until the screen is complete, and notes what is wrong with it. */
  private async inspect(href?: string): Promise<void> {
    const deadline = (this.lastLoad = Date.now()) + patience;
    let pending: string | undefined;
    do {
      await this.page.waitForTimeout(calm / 2);
      pending = await this.whatIsPending(href);
    } while (pending && Date.now() < deadline);
    if (pending) this.note(pending);
    for (const fault of await this.page.evaluate(faultsOfScreen)) this.note(fault);
    for (const fault of await this.lookFor(this.page)) this.note(fault);
    await this.compareTitle();
  }

  /** Whoever has several tabs open, or listens, knows a screen by its title. */
  private async compareTitle(): Promise<void> {
    const title = await this.page.title();
    // The pages of a record tab do not show in the address bar.
    const open = this.page.locator('app-record-tab-bar:visible a[aria-current]');
    const address = (await open.count()) ? (await open.first().getAttribute('href'))! : this.page.url();
    const { pathname } = new URL(address, this.page.url());
    // A team has some of its pages in the admin area, too.
    const titleInArea = `${title} ${pathname.includes('/admin/')}`;
    const other = this.titles.get(titleInArea) ?? pathname;
    this.titles.set(titleInArea, other);
    if (other !== pathname) this.note(`"${title}" is also the title of ${other}`);
  }

  private async whatIsPending(href?: string): Promise<string | undefined> {
    if (this.loading.size || Date.now() - this.lastLoad < calm) return 'never stops loading';
    if (href && !(await this.isAt(href))) return `ends on ${this.page.url()}`;
    if (await this.page.locator('app-spinner:visible').count()) return 'stays on a spinner';
    return (await this.page.evaluate(isScreenEmpty)) ? 'the screen is empty' : undefined;
  }

  private async isAt(href: string): Promise<boolean> {
    // A menu names a content page by its text in one language, and is redirected to the page itself.
    const path = new URL(href, this.page.url()).pathname.replace(/\/content\/page\/.*/, '/content/pages/');
    if (new URL(this.page.url()).pathname.startsWith(path)) return true;
    // The pages of a record tab do not show in the address bar.
    return (await this.page.locator(`app-record-tab-bar a[aria-current][href^="${path}"]`).count()) > 0;
  }

  private note(fault: string): void {
    if (!fault.includes(deletedGame) && !missingSheet.test(fault)) this.faults.add(`${this.link}: ${fault}`);
  }
}

const hrefsOf = (links: Locator) => links.evaluateAll((all) => all.map((link) => link.getAttribute('href')!));

/** Returns the links of a menu that lead to a screen of the application. */
export async function linksOf(menu: Locator): Promise<string[]> {
  const links = menu.locator('a[href^="/"]:not([target], .pageless)');
  await links.first().waitFor({ state: 'attached' });
  return [...new Set(await hrefsOf(links))];
}

// The next two functions run in the page.

function faultsOfScreen(): string[] {
  const labels = ['[aria-label]', '[title]', 'input[placeholder]'].flatMap((selector) =>
    [...document.querySelectorAll(selector)].map((element) => element.getAttribute(/\[(.*)]/.exec(selector)![1])),
  );
  const texts = [document.title, document.body.innerText, ...labels].join('\n');
  const faults = (texts.match(/\b(global|module)\.[\w.-]+|\{\{.*?\}\}/g) ?? []).map((key) => `shows "${key}"`);
  return document.querySelector('app-load-failed') ? [...faults, 'a load failed'] : faults;
}

/** Looks at the innermost routed screen, since the bars and titles around it would hide that it is empty. */
function isScreenEmpty(): boolean {
  const screen = [...document.querySelectorAll<HTMLElement>('main router-outlet + *')].at(-1);
  return !screen?.innerText.trim() && !screen?.querySelector('img, iframe');
}
