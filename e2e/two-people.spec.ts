import type { Page } from '@playwright/test';
import { button } from './controls.ts';
import { expect, test } from './fixtures.ts';
import { choose, rowOf } from './list-steps.ts';
import { typed } from './two-people-steps.ts';
import type { Editor } from './two-people-steps.ts';

const rowAction = (page: Page, row: string, action: string) => choose(page, rowOf(page, row).first(), action);

/** A new editor joins with one line. */
const editors: Record<string, Editor> = {
  'a news category': {
    at: '/es/admin/publications/categories',
    open: (page) => rowAction(page, 'Cantera', 'Editar'),
    save: 'Guardar categoría',
    changes: [typed('Nombre de la categoría', 'La cantera'), typed('Descripción', 'Los más jóvenes')],
  },
};

for (const [name, { user = 'adm1', at, open, save = 'Guardar cambios', changes }] of Object.entries(editors)) {
  test(`two people who edit ${name} at once keep both changes`, async ({ page, signIn }) => {
    await signIn(user);
    const windows = [page, await page.context().newPage()];
    for (const window of windows) {
      await window.goto(at);
      await open(window);
    }
    for (const [i, window] of windows.entries()) {
      await changes[i].make(window);
      const saved = window.waitForResponse((response) =>
        ['POST', 'PUT', 'PATCH'].includes(response.request().method()),
      );
      await button(window, save).click();
      expect((await saved).ok()).toBe(true);
    }
    await page.goto(at);
    await open(page);
    for (const change of changes) await change.isKept(page);
  });
}
