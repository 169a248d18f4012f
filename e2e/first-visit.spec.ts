import { gzipSync } from 'node:zlib';
import { expect, test } from './fixtures.ts';

/** What a visitor's phone has to fetch before the club's home works, the language's texts apart. */
const budget = 190_000;

test('the first visit fetches little script', async ({ page }) => {
  const scripts: Promise<Buffer>[] = [];
  page.on('response', (response) => {
    if (response.request().resourceType() === 'script' || /\.js(\?|$)/.test(response.url()))
      scripts.push(response.body());
  });
  await page.goto('/', { waitUntil: 'networkidle' });
  const sizes = (await Promise.all(scripts))
    .filter((body) => !body.includes('achievement_descriptions'))
    .map((body) => gzipSync(body).length);
  const total = sizes.reduce((sum, size) => sum + size, 0);
  console.log(`First visit: ${(total / 1000).toFixed(1)} kB of compressed script in ${sizes.length} files`);
  expect(total).toBeLessThan(budget);
});
