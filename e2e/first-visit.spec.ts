import { expect, test } from './fixtures.ts';

/** What a visitor's phone fetches before the club's home works, the language's texts apart. */
const budget = 190_000;

test('the first visit fetches little script', async ({ page }) => {
  const scripts: Promise<number>[] = [];
  page.on('requestfinished', (request) => {
    if (!/\.js(\?|$)/.test(request.url())) return;
    scripts.push(
      Promise.all([request.sizes(), request.response()]).then(async ([sizes, response]) =>
        (await response?.text())?.includes('achievement_descriptions') ? 0 : sizes.responseBodySize,
      ),
    );
  });
  await page.goto('/', { waitUntil: 'networkidle' });
  const sizes = await Promise.all(scripts);
  const total = sizes.reduce((sum, size) => sum + size, 0);
  console.log(`First visit: ${(total / 1000).toFixed(1)} kB of compressed script in ${sizes.length} files`);
  expect(total).toBeGreaterThan(budget / 2);
  expect(total).toBeLessThan(budget);
});
