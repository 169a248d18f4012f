/*
 * Checks what happens to writes whose response is lost, with the proxy of `line` between the
 * browser and the servers. Each test lets the proxy hold back one response, acts as a person
 * would, and then closes the held connection with `comeBack`, the moment at which a browser may
 * repeat the request by itself.
 */
import { button, field } from './controls.ts';
import { expect } from './fixtures.ts';
import { test } from './bad-line.ts';

const creation = 'POST /clubs/1/publications/categories';

// `writes` is the full list expected at the end, and its length also tells whether a confirmation
// appears and how many rows there are.
for (const [what, verb, writes] of [
  ['cancels', 'Cancelar', [creation]],
  ['sends it again', 'Crear categoría', [creation, creation]],
] as const) {
  test(`the browser repeats no save of somebody who ${what} when no response comes`, async ({ page, signIn, line }) => {
    await signIn('edi1');
    // Installed before the page loads, so that the page's timers run on this clock.
    await page.clock.install();
    await page.goto('/es/admin/publications/categories');
    await button(page, 'Añadir categoría').click();
    const dialog = page.getByRole('dialog');
    await field(dialog, 'Nombre de la categoría').fill('Veteranos');
    // Forgets earlier writes, such as those of signing in. The array is emptied in place because
    // the proxy keeps adding to the same one.
    line.writes.length = 0;
    line.goDead();
    await button(dialog, 'Crear categoría').click();
    // The write must have left before the clock jumps 21 seconds, which brings up the alert
    // without a real wait.
    await expect.poll(() => line.writes).toEqual([creation]);
    await page.clock.fastForward(21_000);
    await expect(dialog.getByRole('alert')).toContainText('No ha llegado respuesta');

    await button(dialog, verb).click();
    if (writes.length > 1) await button(page.getByRole('alertdialog'), 'Aceptar').click();
    await expect(dialog).toHaveCount(0);
    // The server carried out the write although its response was lost: cancelling still leaves one
    // row, and sending again makes two.
    await expect(page.getByRole('row', { name: /Veteranos/ })).toHaveCount(writes.length);
    line.comeBack();
    // Gives a repeated request time to reach the proxy, as its absence cannot be awaited.
    await page.waitForTimeout(500);
    expect(line.writes).toEqual(writes);
  });
}

test('a comment that the browser has sent twice is seen twice, so that its author can remove one', async ({
  page,
  signIn,
  callAs,
  line,
}) => {
  const [{ publicationMasterId }] = await callAs('mem1', 'GET', '/clubs/1/publications');
  await signIn('mem1');
  await page.goto(`/es/publication/${publicationMasterId}`);
  const post = page.getByRole('article');
  await button(post, 'Comentar').first().click();
  await field(post, 'Escribe un comentario').fill('¡Enhorabuena!');
  // The button that sends the comment appears beside the one that has opened the field.
  await expect(button(post, 'Comentar')).toHaveCount(2);
  line.goDead();
  // Tab moves from the field to the button that sends, and Enter presses it.
  await field(post, 'Escribe un comentario').press('Tab');
  await page.keyboard.press('Enter');
  // True only once the server has answered, so the first comment is stored before the connection
  // closes and the browser sends it again.
  await expect.poll(() => line.isDead).toBe(true);
  line.comeBack();
  await expect(post.getByRole('listitem').filter({ hasText: '¡Enhorabuena!' })).toHaveCount(2);
});
