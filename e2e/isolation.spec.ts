import { expect, test } from './fixtures.ts';

// Both tests publish a post, and each must find only its own, whether they run side by side or one after the other.
for (const [own, other] of [
  ['Cena de verano', 'Cena de invierno'],
  ['Cena de invierno', 'Cena de verano'],
]) {
  test(`"${own}" exists in its own test only, also for the rendering server`, async ({ page, open, callAs }) => {
    await callAs('edi1', 'POST', '/new/clubs/1/publications', { asClub: true, title: own, languageId: '11' });

    const source = await (await page.request.get('/es')).text();
    expect(source).toContain(own);
    expect(source).not.toContain(other);

    // The browser fetches the posts itself when it comes from another page.
    await open('/es/club/contact');
    await page.locator('a[href="/es"]').first().click();
    await expect(page.getByRole('article', { name: own })).toHaveCount(1);
    await expect(page.getByRole('article', { name: other })).toHaveCount(0);
  });
}
