import type { Locator, Page, Request } from '@playwright/test';
import { openList } from './controls.ts';

const underWay = new WeakMap<Page, Set<Request>>();

/** Returns the requests of the page that have begun since the first call and have not ended. */
function requestsOf(page: Page): Set<Request> {
  const known = underWay.get(page);
  if (known) return known;
  const open = new Set<Request>();
  page.on('request', (request) => open.add(request));
  for (const end of ['requestfinished', 'requestfailed'] as const)
    page.on(end as 'requestfinished', (request) => open.delete(request));
  underWay.set(page, open);
  return open;
}

/** Waits until nothing changes on the page any more, whatever it was waiting for. */
export async function settled(page: Page): Promise<void> {
  const requests = requestsOf(page);
  const stateOf = () =>
    page.evaluate(() => {
      const isBusy = document.querySelector('app-spinner, app-loading-bar, [aria-busy=true]');
      return isBusy ? '' : document.body.innerText;
    });
  let [former, calm] = ['', 0];
  for (let i = 0; i < 200 && calm < 3; i++) {
    const state = requests.size ? '' : await stateOf();
    calm = state && state === former ? calm + 1 : 0;
    former = state;
    await page.waitForTimeout(50);
  }
}

/** Gives every field of a dialog a value, as far as it has none, and in every turn another one. */
async function fill(dialog: Locator, turn: number): Promise<void> {
  const page = dialog.page();
  const lists = dialog.getByRole('combobox');
  for (let i = 0; i < (await lists.count()); i++) {
    const list = lists.nth(i);
    if (!(await list.isEnabled()) || !(await list.locator('.mat-mdc-select-placeholder').count())) continue;
    await openList(list);
    await page.getByRole('option', { disabled: false }).nth(turn).click();
    await page.keyboard.press('Tab');
    await settled(page);
  }
  for (const field of await dialog.getByRole('textbox').all()) {
    if (!(await field.isEditable()) || (await field.inputValue())) continue;
    const kind = await field.evaluate((one: HTMLInputElement) => {
      if (one.closest('app-confirm-dialog')) return 'word';
      return one.closest('app-day-field') ? 'day' : one.inputMode;
    });
    await field.fill(
      { word: 'Eliminar', day: `0${turn + 5}/12/2026`, decimal: `${turn + 5}` }[kind] ?? `Texto ${turn}`,
    );
  }
}

interface Answers {
  /** What was asked last. */
  asked: string;
  /** What was reported afterwards. */
  told: string;
  /** Whether a value had to be chosen or typed. */
  hasFields: boolean;
}

/** Says yes to every dialog. */
export async function answerDialogs(page: Page, turn: number): Promise<Answers> {
  const dialogs = page.getByRole('dialog');
  let [asked, hasFields] = ['', false];
  const told: string[] = [];
  await settled(page);
  for (let i = 0; i < 8 && (await dialogs.count()); i++) {
    const dialog = dialogs.last();
    await fill(dialog, turn);
    await settled(page);
    const text = await dialog.innerText();
    // A dialog that can only be closed reports.
    const canCancel = (await dialog.getByRole('button', { name: 'Cancelar' }).count()) > 0;
    if (canCancel) asked = text;
    else told.push(text);
    hasFields ||= canCancel && !(await dialog.locator('app-confirm-dialog').count());
    await dialog.locator('.mat-mdc-unelevated-button').last().click();
    await settled(page);
  }
  const alerts = await page.locator('#page-alerts > *').allInnerTexts();
  told.push(alerts.at(-1) ?? '');
  return { asked, told: told.join(' '), hasFields };
}

const textsOf = (list: unknown[]) => {
  const counts = new Map<string, number>();
  for (const one of list) counts.set(JSON.stringify(one), (counts.get(JSON.stringify(one)) ?? 0) + 1);
  return counts;
};

/**
 * Returns how many entries have changed, appeared or gone in each list of the records, however deep it lies, and in all of
 * them together, because records of one kind may be stored in two lists.
 */
export function amountsOfChange(before: object, after: object): Set<number> {
  const amounts = Object.keys(before).map((list) => changesIn(Reflect.get(before, list), Reflect.get(after, list)));
  const total = amounts.reduce((sum, [first = 0]) => sum + first, 0);
  return new Set([total, ...amounts.flat()]);
}

/** The first number is that of the outermost list. */
function changesIn(before: unknown, after: unknown, amounts: number[] = []): number[] {
  if (JSON.stringify(before) === JSON.stringify(after)) return amounts;
  if (Array.isArray(before) && Array.isArray(after)) {
    const [former, present] = [textsOf(before), textsOf(after)];
    const lost = before.filter((one) => !present.has(JSON.stringify(one)));
    const added = after.filter((one) => !former.has(JSON.stringify(one)));
    amounts.push(Math.max(lost.length, added.length));
    for (const one of lost) {
      const same = added.find((other) => isRecord(one) && isRecord(other) && 'id' in one && other['id'] === one['id']);
      if (same) changesIn(one, same, amounts);
    }
  } else if (isRecord(before) && isRecord(after)) {
    for (const key of Object.keys({ ...before, ...after })) changesIn(before[key], after[key], amounts);
  }
  return amounts;
}

const isRecord = (value: unknown): value is Record<string, unknown> => !!value && typeof value === 'object';
