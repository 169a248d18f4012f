import type { Page } from '@playwright/test';
import { readFileSync } from 'node:fs';

/** The demo club that offers every language. */
export const babel = 'http://club6.localhost:4310';

const flatten = (tree: object, prefix = ''): [string, string][] =>
  Object.entries(tree).flatMap(([name, value]) =>
    typeof value === 'string' ? [[prefix + name, value]] : flatten(value, `${prefix}${name}.`),
  );

/** Returns a catalogue's texts by key. */
export const textsOf = (code: string): Record<string, string> =>
  Object.fromEntries(flatten(JSON.parse(readFileSync(`src/assets/i18n/${code}.json`, 'utf8'))));

/** Returns a function that lists a page's keys, unfilled placeholders, and Spanish texts that have a translation. */
export function untranslatedIn(code: string): (page: Page) => Promise<string[]> {
  const own = new Set(Object.values(textsOf(code)).map((text) => text.toLowerCase()));
  const spanish = new Set(Object.values(textsOf('es-ES')).filter((text) => !own.has(text.toLowerCase())));
  return async (page) => {
    const shown = await page.evaluate(() => [
      ...document.title.split(/ [|-] /),
      ...document.body.innerText.split(/[\n\t:]/),
      ...[...document.querySelectorAll('[aria-label], [title], [placeholder]')].flatMap((element) =>
        ['aria-label', 'title', 'placeholder'].map((name) => element.getAttribute(name) ?? ''),
      ),
    ]);
    return shown.filter((text) => spanish.has(text.trim()) || /\b(global|module)\.\w|\{\{/i.test(text));
  };
}

/** Returns the texts of buttons, tabs and bars that are cut off, or that stick out of their control or the screen. */
export const cutTexts = (page: Page) =>
  page.evaluate(() => {
    const cut = new Set<string>();
    const { scrollWidth, clientWidth } = document.documentElement;
    if (scrollWidth > clientWidth) cut.add('the page scrolls sideways');

    const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
    while (texts.nextNode()) {
      const parent = texts.currentNode.parentElement!;
      const control = parent.closest('button, a, h1, h2, th, [role=tab], mat-label');
      if (!control || !parent.checkVisibility({ visibilityProperty: true })) continue;
      const range = new Range();
      range.selectNode(texts.currentNode);
      const { left, right, width } = range.getBoundingClientRect();
      for (let box: Element | null = parent; box && width; box = box.parentElement) {
        const { overflowX, display } = getComputedStyle(box);
        const frame = box.getBoundingClientRect();
        // A strip that scrolls shows the rest on demand, and a box of one pixel holds a text for screen readers.
        if (/auto|scroll/.test(overflowX) || (frame.width <= 1 && display !== 'contents')) break;
        const confines = display !== 'contents' && (box === control || overflowX !== 'visible');
        if (confines && (left < frame.left - 1 || right > frame.right + 1)) cut.add(texts.currentNode.textContent!);
      }
    }
    return [...cut];
  });
