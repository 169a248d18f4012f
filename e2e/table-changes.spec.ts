/*
 * Follows one selection in the news desk while new posts keep arriving through the API. Posts are
 * published as edi1 between the actions of adm1, and the test checks that a bulk action reaches
 * the two ticked rows and not the third post.
 */
import { expect, test } from './fixtures.ts';

test('the news desk lists posts published elsewhere, and acts only on the ticked rows', async ({
  page,
  signIn,
  open,
  callAs,
}) => {
  const publish = (title: string) =>
    callAs('edi1', 'POST', '/new/clubs/1/publications', { asClub: true, title, languageId: '11' });
  const rows = page.getByRole('row').filter({ has: page.getByRole('checkbox', { name: /^Seleccionar (?!todo)/ }) });
  const hidden = rows.filter({ has: page.getByRole('img', { name: 'Publicación oculta' }) });
  const sortByDate = () => page.getByRole('columnheader').getByRole('button', { name: 'Fecha', exact: true }).click();

  await publish('Rifa de enero');
  await signIn('adm1');
  await open('/es/admin/publications/list');
  await page.getByRole('textbox', { name: 'Publicación' }).fill('Rifa de');
  await expect(rows).toHaveText([/Rifa de enero/]);

  await publish('Rifa de febrero');
  // Sorting makes the list fetch its rows again, which brings in the second post.
  await sortByDate();
  await expect(rows).toHaveCount(2);

  for (const row of await rows.all()) await row.getByRole('checkbox').check();
  await expect(page.getByRole('checkbox', { name: 'Seleccionar todo' })).toBeChecked();
  await publish('Rifa de marzo');
  // An edit makes the next export query look the filter up again, so it would find the third post.
  await rows.first().getByRole('button', { name: 'Acciones' }).click();
  await page.getByRole('menuitem', { name: 'Ocultar publicación' }).click();
  await expect(hidden).toHaveCount(1);
  await page.getByRole('button', { name: '· Acciones' }).click();
  await page.getByRole('menuitem', { name: 'Ocultar', exact: true }).click();
  await page
    .getByRole('dialog')
    .getByRole('button', { name: /Aceptar|Ocultar/ })
    .click();
  await expect(hidden).toHaveCount(2);

  await sortByDate();
  // The new order brings in the third post, and the count of hidden ones stays at two.
  await expect(rows).toHaveCount(3);
  await expect(hidden).toHaveCount(2);
  await expect(hidden.filter({ hasText: 'Rifa de marzo' })).toHaveCount(0);
});
