import type { Locator, Page } from '@playwright/test';
import { expect, test } from './fixtures.ts';

interface ListOptions {
  user: string;
  club?: string;
  /** The table's settings have `grid`: it may scroll sideways at any width, with a shadow that shows it. */
  grid?: boolean;
  /** The default columns are too many for a desktop: it may scroll sideways there, with a shadow that shows it, and ends in a whole column. */
  wide?: boolean;
  /** Selects the component that holds the list, if that is not the first one on its page. */
  within?: string;
  /** Opens the list, if its URL alone does not. */
  open?: (page: Page) => Promise<unknown>;
}

/** Declares the layout test of one list, which must have at least one row. */
export function checkList(url: string, { user, club, grid, wide, within, open }: ListOptions): void {
  test(`${url}${within ? `, ${within}` : ''} fits a phone and a desktop (${user})`, async ({ page, signIn }) => {
    await signIn(user, club);
    await page.goto(url);
    await open?.(page);
    const table = page.locator(`${within ?? ''} app-zaldek-table:visible`).first();
    await expect(table.locator('.content-row').first()).toBeVisible();

    await page.setViewportSize({ width: 1280, height: 800 });
    await expect
      .poll(() => faultsOf(table, { mayScroll: wide ? 'by columns' : !!grid, target: 24 }), 'at 1280')
      .toEqual([]);
    await page.setViewportSize({ width: 390, height: 844 });
    await expect.poll(() => faultsOf(table, { mayScroll: !!grid, target: 44 }), 'at 390').toEqual([]);
  });
}

/** Returns what is wrong with the layout, in words. */
const faultsOf = (table: Locator, limits: { mayScroll: boolean | 'by columns'; target: number }) =>
  table.evaluate((host, { mayScroll, target }) => {
    const faults = new Set<string>();
    const page = document.documentElement;
    const scroller = host.querySelector('.scroll-table')!;
    const frame = scroller.getBoundingClientRect();
    const overflowsX = (element: Element) => element.scrollWidth > element.clientWidth + 1;
    const overflowsY = (element: Element) => element.scrollHeight > element.clientHeight + 1;

    if (overflowsX(page)) faults.add('the page scrolls sideways');
    if (overflowsY(page) && overflowsY(scroller)) faults.add('both the page and the table scroll vertically');
    if (overflowsX(scroller)) {
      if (!mayScroll) faults.add(`the table is ${scroller.scrollWidth} px wide in ${scroller.clientWidth}`);
      else if (!host.querySelector('.more-right')) faults.add('no shadow shows that more columns lie aside');
      const headings = Array.from(host.querySelectorAll<HTMLElement>('thead > tr:first-child > th'));
      const isPinned = (heading: HTMLElement) => heading.matches('.chevron, .pinned-end');
      const edge = Math.min(scroller.clientWidth, ...headings.filter(isPinned).map(({ offsetLeft }) => offsetLeft));
      for (const heading of mayScroll === 'by columns' ? headings : []) {
        const { offsetLeft, offsetWidth } = heading;
        const isCut = offsetLeft < edge - 1 && offsetLeft + offsetWidth > edge + 1;
        if (isCut && !isPinned(heading)) faults.add(`the column "${heading.innerText.trim()}" is cut`);
      }
    }

    const names = host.querySelectorAll('.content-row > .role-name');
    if (!names.length) faults.add('no column names the rows');
    for (const row of host.querySelectorAll('.content-row.stacked')) {
      const name = row.querySelector('.role-name')!.getBoundingClientRect();
      const key = row.querySelector('.role-key')?.getBoundingClientRect();
      const isBeside = !!row.querySelector('.beneath') || (key?.top ?? 0) <= name.bottom;
      if (key && (!isBeside || key.right > frame.right)) faults.add('a key value is not beside its text');
      // A name of more than 120 letters fills more lines than that in any column.
      const isLong = row.querySelector<HTMLElement>('.role-name')!.innerText.length > 120;
      if (row.clientHeight > 150 && !isLong) faults.add(`a row is ${row.clientHeight} px high`);
      const { top, height } = row.getBoundingClientRect();
      const isAlone = !row.querySelector('.role-line, .role-key, .role-detail');
      const offset = (name.top + name.bottom) / 2 - (top + height / 2);
      if (isAlone && Math.abs(offset) > 3) faults.add(`a lone name is ${offset} px off the middle of its row`);
    }
    const buttons = host.querySelectorAll(
      '.content-row > :is(.role-menu, .chevron) button, #zaldek-table-buttons button',
    );
    for (const element of [...names, ...buttons]) {
      const { left, right } = element.getBoundingClientRect();
      const isCut = left < frame.left - 2 || right > frame.right + 2 || (element.matches('td') && overflowsX(element));
      if (isCut) faults.add(`"${element.ariaLabel ?? element.textContent.trim()}" is cut off`);
    }
    for (const button of buttons) {
      const { width, height } = button.getBoundingClientRect();
      if (Math.min(width, height) < target) faults.add(`"${button.ariaLabel}" is smaller than ${target} px`);
    }
    return [...faults];
  }, limits);
