import type { Page } from '@playwright/test';
import { button, choose, field, group, select, turn } from './controls.ts';
import { expect } from './fixtures.ts';

/** One field of an editor: how somebody changes it, and how it looks once that is stored. */
export interface Change {
  make: (page: Page) => Promise<unknown>;
  isKept: (page: Page) => Promise<unknown>;
  /** The button that answers the question before the save. */
  confirm?: string;
}

export interface Editor {
  /** Who edits, `adm1` if left out. */
  user?: string;
  at: string;
  open: (page: Page) => Promise<unknown>;
  /** The button that saves, if it is not "Guardar cambios". */
  save?: string;
  /** The address that the save is sent to, if a POST before it only reads. */
  sends?: RegExp;
  /** Two people have the editor open at once, and each changes one of these and saves. */
  changes: [Change, Change];
  /** Both people change this one field. */
  same?: Same;
  /** What else of the demo's records one of these changes rightly changes, by its path. */
  goesAlong?: RegExp;
}

/** Two values of one field, and how the question names them to the second person. */
export interface Same {
  changes: [Change, Change];
  asks: string;
}

/** Another tab of the same browser. Because the first one opens it, they share a process and its compiled scripts. */
export async function openTab(page: Page): Promise<Page> {
  const tab = page.waitForEvent('popup');
  await page.evaluate(() => void open(location.href));
  return tab;
}

/** The application hears of this event before the page goes, and prevents it while something would be lost. */
const mayGo = (page: Page) => page.evaluate(() => dispatchEvent(new Event('beforeunload', { cancelable: true })));
export const expectQuestion = (page: Page) => expect.poll(() => mayGo(page)).toBe(false);
export const expectNoQuestion = (page: Page) => expect.poll(() => mayGo(page)).toBe(true);

export const typed = (label: string, text: string): Change => ({
  make: (page) => field(page, label).fill(text),
  isKept: (page) => expect(field(page, label)).toHaveValue(text),
});
export const typedNumber = (label: string, number: string): Change => {
  const box = (page: Page) => page.getByRole('spinbutton', { name: label, exact: true });
  return { make: (page) => box(page).fill(number), isKept: (page) => expect(box(page)).toHaveValue(number) };
};
export const chosen = (label: string, option: string): Change => ({
  make: (page) => choose(select(page, label), option),
  isKept: (page) => expect(select(page, label)).toContainText(option),
});
/** Several groups of a page may have a switch of this name. */
export const turned = (label: string | RegExp, state: 'on' | 'off', groupName?: string): Change => {
  const toggle = (page: Page) => {
    const scope = groupName ? group(page, groupName) : page;
    return scope.getByRole('switch', { name: label }).or(scope.getByRole('checkbox', { name: label }));
  };
  return {
    make: (page) => turn(toggle(page), state),
    isKept: (page) => expect(toggle(page)).toBeChecked({ checked: state === 'on' }),
  };
};
/** An entry of a list, which its own button removes. */
export const removed = (entry: string): Change => ({
  make: (page) => button(page, `Eliminar: ${entry}`).click(),
  isKept: (page) => expect(button(page, `Eliminar: ${entry}`)).toHaveCount(0),
});

const same =
  (change: (label: string, value: string) => Change) =>
  (label: string, first: string, second: string): Same => {
    // "Price (€): 30, you: 40" reads "Price: 30 €, you: 40 €".
    const [, name, unit = ''] = /^(.*?)( \([^)]{1,3}\))?$/.exec(label)!;
    const [theirs, own] = [first, second].map((value) => `${value}${unit.replace(/[()]/g, '')}`);
    return { changes: [change(label, first), change(label, second)], asks: `${name}: ${theirs}, tú: ${own}` };
  };
export const bothTyped = same(typed);
export const bothTypedNumber = same(typedNumber);
export const bothChosen = same(chosen);
