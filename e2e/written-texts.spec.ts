/*
 * Stores the same hostile markup as an injury description and as a publication, then opens both as
 * an administrator. The words must be readable while the styles, the frame and the overlay around
 * them have no effect on the page.
 */
import { expect, test } from './fixtures.ts';
import { rowOf } from './list-steps.ts';

/** Each part covers the window by other means: its own styles, a style sheet, and the application's classes. */
const text =
  '<p>Duele</p><div style="position: fixed; inset: 0"><iframe src="https://sign-in.example"></iframe></div>' +
  '<style>main { display: none }</style><div class="cdk-overlay-backdrop cdk-overlay-backdrop-showing">Sesión</div>';

test('texts that people write cannot cover the page', async ({ page, signIn, open, callAs }) => {
  const [{ id }] = await callAs('coa1', 'GET', '/clubs/1/injury?teamId=11');
  await callAs('coa1', 'PATCH', `/clubs/1/injury/${id}`, { title: 'Golpe', description: text, injuryDate: new Date() });
  const post = { asClub: true, title: 'Aviso', text, languageId: '11' };
  await callAs('edi1', 'POST', '/new/clubs/1/publications', post);

  await signIn('adm1');
  for (const url of ['/es', '/es/admin/injuries/list']) {
    await open(url);
    // The description of an injury is inside a collapsed row, so the row has to be opened first.
    if (url.endsWith('injuries/list'))
      await rowOf(page, 'Golpe').first().getByRole('button', { expanded: false }).click();
    const written = page.getByText('Duele').first();
    await written.scrollIntoViewIfNeeded();
    await expect(written).toBeVisible();
    // Looks at everything stacked at a point near the top left corner, which anything covering the
    // whole window would include, even beneath other elements.
    const covering = await page.evaluate(
      () =>
        document
          .elementsFromPoint(5, 5)
          .filter((element) => element.matches('iframe, .cdk-overlay-backdrop, div[style]')).length,
    );
    expect(covering, url).toBe(0);
    await expect(page.locator('main').first()).toBeVisible();
    await expect(page.locator('iframe[src*="sign-in"]')).toHaveCount(0);
  }
});
