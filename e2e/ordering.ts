import type { Page } from '@playwright/test';

export const handleOf = (page: Page, name: string) =>
  page.getByRole('button', { name: `Arrastra para ordenar: ${name}`, exact: true });

/** Drags a line of an order view onto another one; `depth` is the fraction of the target's height. */
export async function drag(page: Page, name: string, onto: string, depth: number): Promise<void> {
  await handleOf(page, name).hover();
  const { x, y } = (await handleOf(page, name).boundingBox())!;
  await page.mouse.move(x + 9, y + 9);
  await page.mouse.down();
  await page.mouse.move(x + 20, y + 20);
  // Near an edge of the window the page would follow the pointer, and the target would move away.
  await page.mouse.move(x + 20, page.viewportSize()!.height / 2);
  await handleOf(page, onto).evaluate((handle) => handle.scrollIntoView({ block: 'center', behavior: 'instant' }));
  const target = (await handleOf(page, onto).boundingBox())!;
  await page.mouse.move(target.x + 60, target.y + target.height * depth, { steps: 5 });
  await page.mouse.up();
}
